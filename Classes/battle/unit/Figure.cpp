/*
 * Loads the picture sheets of a figure and plays its motions on one body sprite. Loading also sets
 * the prefix from which all frame names are built, so it has to come before makeBody(), play() and
 * lieDead(). Those three look frames up by motion, direction and number, and mirror the body for
 * directions that have no pictures.
 */
#include "battle/unit/Figure.h"

#include <utility>

#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/SpriteFrame.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Files.h"
#include "lib/JsonView.h"

namespace game {
namespace {

// Bounds the count read from packData.json, so a wrong number there can't ask for endless sheets.
constexpr int MOST_SHEETS = 100;

struct MotionLook {
    // How its pictures are named.
    const char* name;
    bool isRepeated = false;
    // The seconds that each picture stands; 0 is as long as the motion allows.
    float delay = 0;
};
// Indexed by Motion, so the order must be that of the enum. The second "walk" is REVIVAL, which
// walks once instead of repeating.
constexpr MotionLook LOOKS[] = {
    {"wait", true, 0.07f}, {"walk", true}, {"die"}, {"walk"}, {"natt"}, {"cast", true, 0.09f}, {"skill1"}, {"skill2"},
};

}  // namespace

Figure::~Figure() {
    if (_body) _body->removeFromParent();
}

// --- Pictures ---

std::vector<std::string> Figure::nameSheets(const std::string& folder, const std::string& prefix, int no) {
    const std::string number = std::to_string(no);
    const std::string path = folder + "/" + number + "/";
    // Set even when there turn out to be no sheets, since getFrameName() builds on it. For
    // "character" and 12 the first sheet is "character_12_pack(0).plist" in the figure's folder.
    _prefix = prefix + "_" + number + "_";

    // Without the file the count is 0 and the list stays empty.
    const auto packData = Files::getInstance()->readText(getDownloadedPath(path + "packData.json"));
    const int count = packData ? JsonDocument::parse(*packData)["packCount"].asInt() : 0;
    std::vector<std::string> names;
    for (int i = 0; i < std::min(count, MOST_SHEETS); ++i)
        names.push_back(path + _prefix + "pack(" + std::to_string(i) + ").plist");
    return names;
}

void Figure::loadSheets(const std::string& folder, const std::string& prefix, int no) {
    // The new ones come before the old ones go: they may be the same.
    std::vector<RefPtr<PictureSheet>> sheets;
    for (const std::string& name : nameSheets(folder, prefix, no))
        if (auto* sheet = PictureSheet::get(name)) sheets.emplace_back(sheet);
    _sheets = std::move(sheets);
}

void Figure::loadSheetsInTurn(const std::string& folder, const std::string& prefix, int no,
                              std::function<void()> done) {
    // Unlike loadSheets(), lets the old sheets go before the new ones come.
    _sheets.clear();
    loadLastOf(nameSheets(folder, prefix, no), std::move(done));
}

// Takes one sheet from the back, then posts itself with the rest. With no names left it calls
// `done`, which for an empty list happens at once, within loadSheetsInTurn(). A sheet that can't
// be had is skipped.
void Figure::loadLastOf(std::vector<std::string> sheets, std::function<void()> done) {
    if (sheets.empty()) {
        done();
        return;
    }
    if (auto* sheet = PictureSheet::get(sheets.back())) _sheets.emplace_back(sheet);
    sheets.pop_back();
    Director::getInstance()->post([this, sheets = std::move(sheets), done = std::move(done)]() mutable {
        loadLastOf(std::move(sheets), std::move(done));
    });
}

void Figure::makeBody(bool dead) {
    SpriteFrame* frame =
        SpriteFrameCache::getInstance()->find(dead ? getFrameName(DIE, FRAMES) : getFrameName(WAIT, 1));
    if (_body) _body->removeFromParent();
    // A missing frame gives an empty sprite rather than none, so turnBody() can rely on a body.
    _body = frame ? Sprite::create(frame) : Sprite::createEmpty();
    if (frame) TextureCache::getInstance()->prepare(frame->getTexture());
    turnBody();
}

void Figure::turnBody() {
    _body->setFlippedX(_direction >= DRAWN_DIRECTIONS);
}

std::string Figure::getFrameName(Motion motion, int frame) const {
    // Directions 5, 6 and 7 borrow the pictures of 3, 2 and 1; 0 to 4 use their own.
    const Direction drawn = _direction >= DRAWN_DIRECTIONS ? 8 - _direction : _direction;
    // The zeros are fixed, so the name keeps four digits only while frames have one; FRAMES is 9.
    return _prefix + LOOKS[motion].name + "_" + std::to_string(drawn) + "_000" + std::to_string(frame) + ".png";
}

// --- Motions ---

void Figure::play(Motion motion, float seconds) {
    if (!_body) return;
    const SpriteFrameCache* cache = SpriteFrameCache::getInstance();
    // Monsters have one motion for all their skills.
    if (motion == SKILL2 && !cache->find(getFrameName(SKILL2, 1))) motion = SKILL1;
    std::vector<RefPtr<SpriteFrame>> frames;
    for (int i = 1; i <= FRAMES; ++i) frames.emplace_back(cache->find(getFrameName(motion, i)));
    const MotionLook& look = LOOKS[motion];
    // Spreads the time over the frames: 0.9 seconds make 0.1 for each.
    const float delay = look.delay > 0 ? look.delay : seconds / FRAMES;
    Action* animation = action::animate({.frames = std::move(frames), .delayPerFrame = delay});
    turnBody();
    _body->runAction(look.isRepeated ? action::repeatForever(animation) : animation);
}

void Figure::lieDead() {
    if (!_body) return;
    turnBody();
    const std::string name = getFrameName(DIE, FRAMES);
    if (auto* frame = SpriteFrameCache::getInstance()->find(name)) _body->setFrame(frame);
}

}  // namespace game
