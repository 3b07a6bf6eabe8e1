/*
 * Runs one villager's life as a chain of timed acts. Once the pictures are loaded, the figure and
 * its name sign are put together and the first act is drawn by lot; from then on each act books
 * what follows under one timer name. Walking is an action on the person itself, while gestures
 * play on the unit inside, so an interruption must stop both. A fall does so and books its own end
 * in the same timer.
 */
#include "village/MapPerson.h"

#include <algorithm>

#include "battle/unit/Hero.h"
#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "model/Job.h"
#include "model/Me.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Shade.h"
#include "village/SpeechBubble.h"

namespace game {
namespace {

constexpr float SCALE = 0.75f;
constexpr float BODY_SCALE = 0.9f;
constexpr float SHADOW_SCALE = 0.6f;
constexpr float NAME_SIZE = 6;
constexpr float NAME_HEIGHT = 27;
constexpr float NAME_MARGIN = 4;
constexpr int NAME_SHADE = 90;
constexpr float LARGEST_SIGN = 1.15f;
constexpr float BUBBLE_HEIGHT = 12;
constexpr float BUBBLE_SCALE = 0.75f;
constexpr Rect BODY{{-11, -6}, {22, 34}};  // for fingers

constexpr int TALK_WIDTH = 100;
constexpr float TALK_SECONDS = 6;

constexpr float APPEAR_SECONDS = 0.3f;
constexpr const char* NEXT = "next";
constexpr int WALK = 1;
constexpr float STROLL_SECONDS = 1.8f;
constexpr float STEP_SECONDS = 0.9f;
constexpr float ACT_SECONDS = 0.9f;
constexpr float FALL_SECONDS = 0.9f;
constexpr float LYING_SECONDS = 5;

// That far to one side, or not at all.
float chooseDistance(int variety) {
    // A variety of 15 gives 20 to 34 to either side; the factor 0 means no move along this axis.
    return static_cast<float>(randomInt(-1, 1) * (20 + randomInt(0, variety - 1)));
}

}  // namespace

MapPerson::MapPerson() = default;
MapPerson::~MapPerson() = default;

bool MapPerson::init(Character* character, IsOpen isOpen) {
    _isOpen = std::move(isOpen);
    _unit = Hero::create();
    _unit->setVillager(character);
    _unit->setDirection(randomInt(0, 5));
    setScale(SCALE);
    return Node::init();
}

void MapPerson::appear(std::function<void()> done) {
    // The callback holds a reference, so the person outlives a removal from the map while the
    // pictures load. done() is called even when addPictures() gave up.
    _unit->loadPicturesAhead([self = RefPtr<MapPerson>(this), done = std::move(done)] {
        self->addPictures();
        done();
    });
}

void MapPerson::addPictures() {
    Sprite* body = _unit->getBody();
    if (body->getWidth() == 0) {
        // This device doesn't have these clothes yet.
        removeFromParent();
        return;
    }
    Sprite* shadow = addAt(this, Sprite::create("unit_shadow.png"), {});
    shadow->setScale(SHADOW_SCALE);
    body->setScale(BODY_SCALE);
    addAt(this, body, {});
    addName();

    setScale(0);
    runAction(action::ease(Ease::BackOut, action::scaleTo(APPEAR_SECONDS, SCALE)));
    actRandomly();
}

void MapPerson::addName() {
    Label* name = makeLabel(_unit->getName(), NAME_SIZE, isMe(getNo()) ? COLOR_YELLOW : WHITE);
    NinePatch* shade = makeShade({name->getWidth() + NAME_MARGIN, name->getHeight()});
    shade->setOpacity(NAME_SHADE);
    addAt(shade, name, centreOf(shade));
    _sign = addAt(this, Node::create(), {0, NAME_HEIGHT});
    addAt(_sign, shade, {}, ANCHOR_BOTTOM);
    setSignScale(_signScale);
}

// Before the sign exists the scale is just kept, and addName() applies it later. Dividing by SCALE
// cancels the person's own scale: the limit of 1.15 becomes 1.53 on the sign, which is 1.15 on the
// map.
void MapPerson::setSignScale(float scale) {
    _signScale = std::min(scale, LARGEST_SIGN);
    if (_sign) _sign->setScale(_signScale / SCALE);
}

// --- Who it is ---

int MapPerson::getNo() const {
    return _unit->getCharacter()->getNo();
}

bool MapPerson::looksLike(const Character& character) const {
    const JobSkin* skin = character.getJobSkin();
    return _unit->getName() == character.getName() && _unit->getSkinNo() == (skin ? skin->getNo() : 0);
}

bool MapPerson::isAt(Vec2 place) const {
    return BODY.contains(place - getPosition());
}

// --- What it does by itself ---

void MapPerson::actRandomly() {
    _unit->getBody()->stopAllActions();
    // This also replaces the Dead that fall() set, so a fallen person gets up here. Of the ten
    // choices below, two wait, four stroll, one casts, and three strike and then wait.
    _unit->setState(UnitState::Wait);
    const int choice = randomInt(0, 9);
    if (choice < 2) {
        wait(2);
    } else if (choice < 6) {
        stroll();
    } else if (choice == 6) {
        _unit->play(Unit::CAST);
        actNext(STROLL_SECONDS);
    } else {
        if (choice == 7) _unit->play(Unit::NORMAL_ATTACK, ACT_SECONDS);
        if (choice == 8) _unit->play(Unit::SKILL1, ACT_SECONDS);
        if (choice == 9) _unit->play(Unit::SKILL2, ACT_SECONDS);
        scheduleOnce(NEXT, ACT_SECONDS, [this](float) { wait(ACT_SECONDS); });
    }
}

void MapPerson::actNext(float seconds) {
    // Whatever it meant to do next has less time left.
    unschedule(NEXT);
    scheduleOnce(NEXT, seconds, [this](float) { actRandomly(); });
}

void MapPerson::wait(float seconds) {
    _unit->getBody()->stopAllActions();
    _unit->play(Unit::WAIT);
    actNext(seconds);
}

void MapPerson::stroll() {
    // _isOpen judges the goal alone, not the way to it. After twelve draws without a free goal the
    // person stands still for as long as a walk takes, so the chain of acts goes on.
    constexpr int TRIES = 12;
    for (int i = 0; i < TRIES; ++i) {
        const Vec2 way{chooseDistance(15), chooseDistance(10)};
        const Vec2 goal = getPosition() + way;
        if (way == Vec2() || !_isOpen(this, goal)) continue;
        _unit->setDirection(directionOfWay(_unit->getDirection(), way));
        _unit->play(Unit::WALK, STEP_SECONDS);
        stopActionByTag(WALK);
        runAction(action::moveTo(STROLL_SECONDS, goal), WALK);
        actNext(STROLL_SECONDS);
        return;
    }
    wait(STROLL_SECONDS);
}

// --- What happens to it ---

bool MapPerson::isLying() const {
    return _unit->isDead();
}

void MapPerson::fall() {
    if (isLying()) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button02.mp3");
    _unit->playVoice("vox12.mp3");
    // Stops the walk midway, so the person lies where it was struck. actNext() below replaces the
    // timer of the interrupted act, which would otherwise end the fall too soon.
    stopActionByTag(WALK);
    _unit->getBody()->stopAllActions();
    _unit->play(Unit::DIE, FALL_SECONDS);
    _unit->setState(UnitState::Dead);
    actNext(LYING_SECONDS);
}

// The bubble is a child of the sign, so the person must be here already.
void MapPerson::talk(const std::string& words) {
    if (_bubble) _bubble->removeFromParent();
    // Otherwise the timer of the earlier words would take the new bubble away before its six
    // seconds are over.
    unschedule("talk");
    _bubble = addAt(_sign, makeSpeechBubble(words, TALK_WIDTH, 0.5f), {0, BUBBLE_HEIGHT}, ANCHOR_BOTTOM);
    _bubble->setScale(BUBBLE_SCALE);
    scheduleOnce("talk", TALK_SECONDS, [this](float) {
        _bubble->removeFromParent();
        _bubble = nullptr;
    });
}

}  // namespace game
