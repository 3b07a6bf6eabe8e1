/*
 * Draws a figure from picture sheets and converts between grid cells and screen points. Loading
 * comes first: it sets the prefix from which frame names are built and holds the sheets, and
 * makeBody then creates the sprite. The animationFor methods build an action for the current
 * direction through the matching getAnimateFor method and hand it to play, which does nothing as
 * long as there is no body. The grid functions are static and need no figure; they choose the
 * direction that the caller sets before playing.
 */
#include "battle/unit/AnimationProtocol.h"

#include <cmath>
#include <utility>

#include "battle/model/BattleGrid.h"
#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/SpriteFrame.h"
#include "engine/storage/Files.h"
#include "lib/JsonView.h"

namespace game {
namespace {

// Half the width and height of a cell on the screen. A step along x moves a point 16 right and 14
// up, a step along y 16 left and 14 up.
constexpr Vec2 HALF_CELL{16, 14};
constexpr float GRID_BOTTOM = -952;
constexpr float WAIT_DELAY = 0.07f;
constexpr float CAST_DELAY = 0.09f;
constexpr int MOST_SHEETS = 100;

// Indexed by Group, so the order must follow the enum. REVIVAL has no pictures of its own and
// borrows those of "walk".
constexpr const char* GROUP_NAMES[AnimationProtocol::GROUP_COUNT] = {"wait", "walk", "die",    "walk",
                                                                     "natt", "cast", "skill1", "skill2"};

// The screen point of cell (0, 0) stands in the middle of what the device shows.
float getMiddle() {
    const Director* director = Director::getInstance();
    return director->getVisibleSize().width * 0.5f + director->getVisibleOrigin().x;
}

// The cast cuts towards zero, so 2.9995 would become 2; the added 0.001 makes it 3. The sign is
// copied so that -2.9995 becomes -3 in the same way.
int truncated(float coordinate) {
    // The way to the screen and back may lose a hair.
    constexpr float ROUNDING = 1e-3f;
    return static_cast<int>(coordinate + std::copysign(ROUNDING, coordinate));
}

int signOf(int number) {
    return (number > 0) - (number < 0);
}

float perFrame(float duration) {
    return duration / AnimationProtocol::FRAMES;
}

}  // namespace

// The parent of the sprite holds it as well, so letting go of the reference alone would leave the
// picture on the screen.
AnimationProtocol::~AnimationProtocol() {
    if (_bodySprite) _bodySprite->removeFromParent();
}

// --- Pictures ---

std::vector<std::string> AnimationProtocol::nameSheets(const std::string& folder, const std::string& prefix, int no) {
    // Sets _prefix as a side effect, and getFrameName depends on it. Without packData.json the
    // count is 0 and no sheet is named, yet the prefix has changed.
    const std::string number = std::to_string(no);
    const std::string path = folder + "/" + number + "/";
    _prefix = prefix + "_" + number + "_";

    const auto packData = Files::getInstance()->readText(ResourceManager::getDocumentPath(path + "packData.json"));
    const int count = packData ? JsonDocument::parse(*packData)["packCount"].asInt() : 0;
    std::vector<std::string> names;
    for (int i = 0; i < std::min(count, MOST_SHEETS); ++i)
        names.push_back(path + _prefix + "pack(" + std::to_string(i) + ").plist");
    return names;
}

void AnimationProtocol::loadSheets(const std::string& folder, const std::string& prefix, int no) {
    // The new ones come before the old ones go: they may be the same.
    std::vector<RefPtr<PictureSheet>> sheets;
    for (const std::string& name : nameSheets(folder, prefix, no))
        if (auto* sheet = PictureSheet::get(name)) sheets.emplace_back(sheet);
    // Only now are the old sheets let go.
    _sheets = std::move(sheets);
}

void AnimationProtocol::loadSheetsAhead(const std::string& folder, const std::string& prefix, int no,
                                        std::function<void()> done) {
    // Unlike loadSheets, this drops the old sheets at once; the new ones arrive one by one, and
    // the body should be made only when done is called.
    _sheets.clear();
    loadLastOf(nameSheets(folder, prefix, no), std::move(done));
}

// One after the other, so that no frame has much to do.
void AnimationProtocol::loadLastOf(std::vector<std::string> sheets, std::function<void()> done) {
    // The end of the chain, also reached at once when there were no sheets to begin with, so that
    // done is still called.
    if (sheets.empty()) {
        done();
        return;
    }
    const std::string last = sheets.back();
    sheets.pop_back();
    PictureSheet::loadAhead(last,
                            [this, sheets = std::move(sheets), done = std::move(done)](PictureSheet* sheet) mutable {
                                // A sheet that fails to load is left out, and the chain goes on
                                // with the rest.
                                if (sheet) _sheets.emplace_back(sheet);
                                loadLastOf(std::move(sheets), std::move(done));
                            });
}

// A dead figure starts with the last frame of dying, a living one with the first of waiting. If
// the picture is missing, an empty sprite takes its place, so turnBody and later animations still
// have a body. The new sprite has no parent yet; adding it is up to the caller.
void AnimationProtocol::makeBody(bool dead) {
    SpriteFrame* frame = SpriteFrameCache::getInstance()->find(
        getFrameName(dead ? DIE : WAIT, convertMirrorDirection(_direction), dead ? FRAMES : 1));
    if (_bodySprite) _bodySprite->removeFromParent();
    _bodySprite = frame ? Sprite::create(frame) : Sprite::createEmpty();
    turnBody();
}

void AnimationProtocol::turnBody() {
    _bodySprite->setFlippedX(_direction >= DRAWN_DIRECTIONS);
}

// With the prefix "character_12_", WAIT, direction 1 and frame 3 give
// "character_12_wait_1_0003.png". The fixed "000" fits because frames have one digit, which holds
// up to FRAMES = 9. The direction has to be a drawn one, from 0 to 4.
std::string AnimationProtocol::getFrameName(Group group, Direction direction, int frame) const {
    return _prefix + GROUP_NAMES[group] + "_" + std::to_string(direction) + "_000" + std::to_string(frame) + ".png";
}

// --- Animations ---

Action* AnimationProtocol::animate(Group group, Direction direction, float delayPerFrame) const {
    const SpriteFrameCache* cache = SpriteFrameCache::getInstance();
    const Direction drawn = convertMirrorDirection(direction);
    std::vector<RefPtr<SpriteFrame>> frames;
    // Picture names count from 1, not from 0.
    for (int i = 1; i <= FRAMES; ++i) frames.emplace_back(cache->find(getFrameName(group, drawn, i)));
    return action::animate({.frames = std::move(frames), .delayPerFrame = delayPerFrame});
}

void AnimationProtocol::play(Action* animation) {
    if (!_bodySprite) return;
    // The direction may have changed since the body was made, and the frames are those of the
    // drawn side, so the flip must be renewed before they show.
    turnBody();
    _bodySprite->runAction(animation);
}

Action* AnimationProtocol::getAnimateForWait(Direction direction) const {
    return action::repeatForever(animate(WAIT, direction, WAIT_DELAY));
}
Action* AnimationProtocol::getAnimateForWalk(Direction direction, float duration) const {
    // The duration is that of one round: 0.9 seconds give each of the nine frames 0.1, and then
    // the walk begins anew until it is stopped.
    return action::repeatForever(animate(WALK, direction, perFrame(duration)));
}
Action* AnimationProtocol::getAnimateForDie(Direction direction, float duration) const {
    return animate(DIE, direction, perFrame(duration));
}
Action* AnimationProtocol::getAnimateForRevival(Direction direction, float duration) const {
    return animate(REVIVAL, direction, perFrame(duration));
}
Action* AnimationProtocol::getAnimateForNormalAttack(Direction direction, float duration) const {
    return animate(NORMAL_ATTACK, direction, perFrame(duration));
}
Action* AnimationProtocol::getAnimateForCast(Direction direction) const {
    return action::repeatForever(animate(CAST, direction, CAST_DELAY));
}
Action* AnimationProtocol::getAnimateForSkill1(Direction direction, float duration) const {
    return animate(SKILL1, direction, perFrame(duration));
}
Action* AnimationProtocol::getAnimateForSkill2(Direction direction, float duration) const {
    // Monsters have one motion for all their skills.
    const std::string first = getFrameName(SKILL2, convertMirrorDirection(direction), 1);
    // The first frame stands for the whole group; if it is missing, the motion of SKILL1 is
    // played.
    const bool hasSecond = SpriteFrameCache::getInstance()->find(first) != nullptr;
    return animate(hasSecond ? SKILL2 : SKILL1, direction, perFrame(duration));
}

void AnimationProtocol::animationForWait() {
    play(getAnimateForWait(_direction));
}
void AnimationProtocol::animationForWalk(float duration) {
    play(getAnimateForWalk(_direction, duration));
}
void AnimationProtocol::animationForDie(float duration) {
    play(getAnimateForDie(_direction, duration));
}
void AnimationProtocol::animationForRevival(float duration) {
    play(getAnimateForRevival(_direction, duration));
}
void AnimationProtocol::animationForNormalAttack(float duration) {
    play(getAnimateForNormalAttack(_direction, duration));
}
void AnimationProtocol::animationForCast() {
    play(getAnimateForCast(_direction));
}
void AnimationProtocol::animationForSkill1(float duration) {
    play(getAnimateForSkill1(_direction, duration));
}
void AnimationProtocol::animationForSkill2(float duration) {
    play(getAnimateForSkill2(_direction, duration));
}

void AnimationProtocol::animationForDied() {
    if (!_bodySprite) return;
    turnBody();
    const std::string name = getFrameName(DIE, convertMirrorDirection(_direction), FRAMES);
    if (auto* frame = SpriteFrameCache::getInstance()->find(name)) _bodySprite->setFrame(frame);
}

// --- The grid ---

Vec2 AnimationProtocol::getPositionAtIndex(Cell cell) {
    // Cell (3, 1) lies (3 - 1) * 16 = 32 right of the middle, at a height of 4 * 14 - 952 = -896.
    return {static_cast<float>(cell.x - cell.y) * HALF_CELL.x + getMiddle(),
            static_cast<float>(cell.x + cell.y) * HALF_CELL.y + GRID_BOTTOM};
}

// Undoes getPositionAtIndex: 32 right of the middle at -896 gives right = 2 and up = 4, hence x =
// (4 + 2) / 2 = 3 and y = (4 - 2) / 2 = 1. Between middles the fractions are cut off, so the
// result is a corner to search from rather than the nearest cell.
Cell AnimationProtocol::getIndexAtPosition(Vec2 point) {
    const float right = (point.x - getMiddle()) / HALF_CELL.x;
    const float up = (point.y - GRID_BOTTOM) / HALF_CELL.y;
    return {truncated((up + right) / 2), truncated((up - right) / 2)};
}

Cell AnimationProtocol::getTouchedCell(Vec2 point) {
    const Cell corner = getIndexAtPosition(point);
    Cell nearest;
    float shortest = HALF_CELL.x + HALF_CELL.y;
    // The cut-off fractions leave four candidates. A touch 10 right of the middle of (3, 1) gives
    // x = 3.31 and y = 0.69, so the corner is (3, 0); offset (0, 1) leads back to (3, 1) at
    // distance 10, while (3, 0) and (4, 1) are 20 away.
    for (const Cell offset : {Cell{0, 0}, Cell{0, 1}, Cell{1, 0}, Cell{1, 1}}) {
        const Cell cell = corner + offset;
        const Vec2 way = getPositionAtIndex(cell) - point;
        const float distance = std::abs(way.x) + std::abs(way.y);
        const bool isInside = std::abs(way.x) <= HALF_CELL.x && std::abs(way.y) <= HALF_CELL.y;
        if (!isInside || distance >= shortest || !BattleGrid::contains(cell)) continue;
        shortest = distance;
        nearest = cell;
    }
    return nearest;
}

Direction AnimationProtocol::getWalkDirection(Direction current, Cell from, Cell to) {
    const Cell step = to - from;
    // Turns the grid step into screen axes: (1, 0) becomes (1, 1), up and to the right, which is
    // direction 1.
    return getWalkDirection(current, Vec2(static_cast<float>(step.x - step.y), static_cast<float>(step.x + step.y)));
}

Direction AnimationProtocol::getWalkDirection(Direction current, Vec2 way) {
    // By row: the target is lower, level, higher; by column: it is to the left, straight, to the right.
    constexpr Direction DIRECTIONS[3][3] = {{5, 4, 3}, {6, -1, 2}, {7, 0, 1}};
    // Cut to whole numbers first, so a part of the way shorter than 1 counts as none. No way at
    // all hits the -1 in the table and keeps the current direction.
    const int up = signOf(static_cast<int>(way.y));
    const int right = signOf(static_cast<int>(way.x));
    const Direction direction = DIRECTIONS[up + 1][right + 1];
    return direction < 0 ? current : direction;
}

Direction AnimationProtocol::getDirection(Direction current, Cell from, Cell to, int tolerance) {
    const Cell way = to - from;
    // The band along y is checked first: with a tolerance of 1, a way of (1, 5) gives 7, and so
    // does (1, 1).
    if (std::abs(way.x) <= tolerance && way.y != 0) return way.y > 0 ? 7 : 3;
    if (way.x == 0) return current;
    // With a tolerance of 1, a way of (5, 1) still counts as level and gives 1, while (5, 3) gives
    // 0 and (5, -3) gives 2.
    const bool isLevel = std::abs(way.y) <= tolerance;
    if (way.x > 0) return isLevel ? 1 : way.y > 0 ? 0 : 2;
    return isLevel ? 5 : way.y < 0 ? 4 : 6;
}

Direction AnimationProtocol::convertMirrorDirection(Direction direction) {
    // 5, 6 and 7 borrow the pictures of 3, 2 and 1; turnBody flips them.
    return direction >= DRAWN_DIRECTIONS ? 8 - direction : direction;
}

}  // namespace game
