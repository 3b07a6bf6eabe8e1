/*
 * Draws a village building and animates it while it is working. getWork() sorts buildings by
 * structure number, and that choice decides both the resting picture and what startWork() adds: a
 * glow, a run of frames or nothing. Buildings without such work show their grade's picture
 * instead. The guild's house stands apart, as it is animated from init() on with pictures picked
 * by the guild's level.
 */
#include "village/Building.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/StructureNo.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int GLOW_TAG = 1100;
constexpr int WORK_TAG = 1;

constexpr int GUILD_PICTURES = 6;
constexpr int GUILD_LEVELS_A_PICTURE = 6;

// How a building shows its work.
enum class Work { None, Glow, Frames, FramesThereAndBack };
// A number that isn't listed here gets no animation and therefore, except for the guild's house, a
// picture by grade. Adding a number means that its numbered pictures must exist.
Work getWork(int structureNo) {
    switch (structureNo) {
        case STRUCTURE_HONOR:
        case STRUCTURE_ACHIEVEMENT:
            return Work::Glow;
        case STRUCTURE_POST:
            return Work::Frames;
        case STRUCTURE_AUCTION:
        case STRUCTURE_FRING:
            return Work::FramesThereAndBack;
        default:
            return Work::None;
    }
}

// Keeps the order and repeats of the numbers, so {1, 2, 2, 1} gives four frames.
std::vector<RefPtr<SpriteFrame>> findPictures(int structureNo, std::initializer_list<int> pictures) {
    std::vector<RefPtr<SpriteFrame>> frames;
    for (const int picture : pictures)
        frames.emplace_back(findPicture(Structure::getPictureName(structureNo, picture)));
    return frames;
}

// The guild's house grows with its level.
std::vector<RefPtr<SpriteFrame>> findGuildPictures() {
    const Character* me = myCharacter();
    const Guild* guild = me ? me->getGuild() : nullptr;
    const bool hasGuild = guild && guild->getNo() != 0;
    // Every six levels bring the next picture: levels 0 to 5 give 1, level 6 gives 6 / 6 + 1 = 2,
    // and from level 30 on it stays at 6. Without a character or a guild, or with guild number 0,
    // it is 1.
    const int size = hasGuild ? std::clamp(guild->getLevel() / GUILD_LEVELS_A_PICTURE + 1, 1, GUILD_PICTURES) : 1;
    std::vector<RefPtr<SpriteFrame>> frames;
    for (const char* frame : {"_1.png", "_2.png", "_3.png"})
        frames.emplace_back(findPicture("structure_5_" + std::to_string(size) + frame));
    return frames;
}

}  // namespace

bool Building::init(Structure* structure) {
    _structure = structure;
    const int no = getNo();
    if (no != STRUCTURE_GUILD)
        return Sprite::init(
            findPicture(showsGrade() ? structure->getImageFileName() : Structure::getPictureName(no, 1)));
    const auto frames = findGuildPictures();
    // Runs without a tag and for the building's whole life; startWork() and endWork() leave it
    // alone, since getWork() gives None for the guild.
    runAction(action::repeatForever(action::animate({.frames = frames, .delayPerFrame = 0.15f})));
    return Sprite::init(frames.front());
}

bool Building::showsGrade() const {
    return getNo() != STRUCTURE_GUILD && getWork(getNo()) == Work::None;
}

void Building::showGrade() {
    if (showsGrade()) setPicture(_structure->getImageFileName());
}

void Building::startWork() {
    // A second start would lay another glow or animation over the first.
    if (_isWorking) return;
    _isWorking = true;
    const int no = getNo();
    switch (getWork(no)) {
        case Work::None:
            break;
        case Work::Glow: {
            setPicture(Structure::getPictureName(no, 2));
            auto* glow = Sprite::create("structure_" + std::to_string(no) + "_effect.png");
            glow->setPosition(centreOf(this));
            // One second out and one second in, over the working picture set above.
            glow->runAction(action::repeatForever(action::sequence({action::fadeOut(1), action::fadeIn(1)})));
            addChild(glow, 0, GLOW_TAG);
            break;
        }
        case Work::Frames:
            // Three frames of 0.3 seconds and a rest of 2 make a round of 2.9 seconds.
            runAction(action::repeatForever(action::sequence(
                          {action::animate({.frames = findPictures(no, {1, 2, 3}), .delayPerFrame = 0.3f}),
                           action::delay(2)})),
                      WORK_TAG);
            break;
        case Work::FramesThereAndBack:
            // Eight frames of 0.25 seconds make a round of 2 seconds, and the doubled 4 holds the
            // turning point.
            runAction(action::repeatForever(action::animate(
                          {.frames = findPictures(no, {1, 2, 3, 4, 4, 3, 2, 1}), .delayPerFrame = 0.25f})),
                      WORK_TAG);
            break;
    }
}

void Building::endWork() {
    // The auction never closes.
    if (!_isWorking || getNo() == STRUCTURE_AUCTION) return;
    _isWorking = false;
    // Such a building still shows its grade, which picture 1 below would replace.
    if (getWork(getNo()) == Work::None) return;
    // Clears by tag whichever kind of work was running, then returns to the resting picture.
    removeChildByTag(GLOW_TAG);
    stopActionByTag(WORK_TAG);
    setPicture(Structure::getPictureName(getNo(), 1));
}

}  // namespace game
