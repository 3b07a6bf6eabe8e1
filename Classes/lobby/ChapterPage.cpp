/*
 * Lays out the map of one chapter: numbered gems joined by a curved trail, each with a sign where
 * it hides the least. refresh() works in two passes, gems and trails first and signs second,
 * because findRoom() weighs a place against all the gems in _places and all the rectangles in
 * _taken. Each sign adds its own rectangles, so earlier dungeons choose first. showDungeons()
 * rebuilds the nodes before it animates them, and arrive() ends with it.
 */
#include "lobby/ChapterPage.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lobby/MapSigns.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// Signs lie over gems, which is why a badly placed sign would take a gem's touches.
enum Depth { Z_TRAIL, Z_GEM, Z_SIGN };

constexpr Size COMPASS{30.5f, 31};
constexpr float COMPASS_MARGIN = 10;
constexpr Size GEM{17, 16};
constexpr Size VISITORS{26, 16};  // with room to hop
constexpr float SIGN_HEIGHT = 12;
constexpr float SIGN_MARGIN = 9;
constexpr float SIGN_GAP = 2;        // between two signs
constexpr float STATUS_HEIGHT = 20;  // it rocks
constexpr float FREE_EDGE = 7;       // under the frame and what hangs over it
// A sign on a gem hides it and takes its touches, which is so much worse than covering anything else.
constexpr float GEM_WEIGHT = 50;

constexpr float TRAIL_STEP = 6;
// In parts of the distance between two gems: a trail of 100 bows out by 14 at its middle.
constexpr float TRAIL_BEND = 0.14f;

constexpr float DROP = 30;
constexpr float DROP_SECONDS = 0.3f;

Rect around(Vec2 centre, Size size) {
    return {centre.x - size.width / 2, centre.y - size.height / 2, size.width, size.height};
}

float getSharedArea(const Rect& a, const Rect& b) {
    const float width = std::min(a.maxX(), b.maxX()) - std::max(a.minX(), b.minX());
    const float height = std::min(a.maxY(), b.maxY()) - std::max(a.minY(), b.minY());
    // Each side is cut off at zero by itself. Otherwise two rectangles apart in both directions,
    // say by 3 and by 4, would multiply to a shared area of 12.
    return std::max(width, 0.0f) * std::max(height, 0.0f);
}

// Where the plate and the words of a sign would lie; beside the words it is empty.
std::vector<Rect> getParts(const Node& sign, Vec2 centre, Vec2 gem, float gap = 0) {
    std::vector<Rect> parts;
    for (const auto& part : sign.getChildren()) {
        // How far the part lies above the sign's middle. Under the gem it is mirrored, just as
        // addSign() will turn the sign over. In a sign of height 32 the plate's middle is at 6, so
        // its rise is -10: it lies 10 below the middle over a gem, and 10 above it under one.
        const float rise = part->getPositionY() - sign.getHeight() / 2;
        const Size size = part->getBoundingBox().size;
        parts.push_back(
            around(centre + Vec2{0, centre.y < gem.y ? -rise : rise}, {size.width + 2 * gap, size.height + 2 * gap}));
    }
    return parts;
}

}  // namespace

ChapterPage* ChapterPage::create(const WorldMapOptions* options, int chapter, std::function<void()> onBack) {
    return make<ChapterPage>(options, chapter, std::move(onBack));
}

bool ChapterPage::init(const WorldMapOptions* options, int chapter, std::function<void()> onBack) {
    // Kept as a pointer and read again at each refresh and touch, so the options must outlive the
    // page.
    _options = options;
    _chapter = chapter;
    setContentSize(WorldMap::SIZE);
    _land = addAt(this, Sprite::create("map_chapter_" + std::to_string(chapter) + ".png"), centreOf(this));
    _compass = makeButton({.picture = "btn_compass.png", .size = COMPASS, .onClick = std::move(onBack)});
    addAt(this, _compass,
          {COMPASS_MARGIN + COMPASS.width / 2, WorldMap::SIZE.height - COMPASS_MARGIN - COMPASS.height / 2},
          ANCHOR_CENTER, 2);
    // Needs the compass in place, since its rectangle is the first one taken.
    refresh();
    return Node::init();
}

// --- What stands on the land ---

void ChapterPage::refresh() {
    if (_dungeons) _dungeons->removeFromParent();
    _dungeons = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    // These pointers lead to nodes of the layer that was just removed, so they must go with it.
    _places.clear();
    const auto dungeons = gameData().getDungeonsInChapter(_options->difficulty, _chapter);
    _taken = {around(_compass->getPosition(), COMPASS)};
    std::vector<DungeonSign> signs;
    for (const auto& dungeon : dungeons) {
        signs.push_back(_options->describeDungeon ? _options->describeDungeon(*dungeon)
                                                  : DungeonSign{.name = dungeon->getName()});
        // Adds exactly one place per call, which keeps dungeons, signs and _places on the same
        // index for the second pass.
        addDungeon(*dungeon, signs.back());
    }
    // The signs take the room that all this leaves.
    for (size_t i = 0; i < dungeons.size(); ++i) addSign(*dungeons[i], signs[i], _places[i]);
}

void ChapterPage::addDungeon(const Dungeon& dungeon, const DungeonSign& sign) {
    const Vec2 place = dungeon.getPosition();
    // The first dungeon has no trail. The others take its colour from whether the dungeon it leads
    // to is reached.
    if (!_places.empty()) addTrail(_places.back().gem->getPosition(), place, sign.isReached);
    const int number = static_cast<int>(_places.size()) + 1;
    _places.push_back({.gem = addAt(_dungeons, makeGem(dungeon, sign, number), place, ANCHOR_CENTER, Z_GEM)});
    _taken.push_back(around(place, GEM));
    // Matches where makeGem() hangs the visitors: 0.15 of the gem's height under its lower edge is
    // 0.65 under its middle, or 10.4. Change both together.
    if (!sign.visitors.empty()) _taken.push_back(around(place - Vec2{0, GEM.height * 0.65f}, VISITORS));
}

void ChapterPage::addSign(const Dungeon& dungeon, const DungeonSign& sign, Place& place) {
    place.sign = makeSign(dungeon, sign);
    const Size size = place.sign->getContentSize();
    const Vec2 gem = place.gem->getPosition();
    const Vec2 centre = findRoom(gem, *place.sign, !sign.visitors.empty());
    // Takes the plate and the words singly, with a gap of 2 around each, so the empty corners
    // beside the words stay open to later signs.
    for (const Rect& part : getParts(*place.sign, centre, gem, SIGN_GAP)) _taken.push_back(part);
    // The name is always nearer to its gem than the words.
    if (centre.y < gem.y)
        for (const auto& child : place.sign->getChildren()) child->setPositionY(size.height - child->getPositionY());
    addAt(_dungeons, place.sign, centre, ANCHOR_CENTER, Z_SIGN);
}

RVKControlButton* ChapterPage::makeGem(const Dungeon& dungeon, const DungeonSign& sign, int number) {
    RVKControlButton* gem = makeButton({.picture = "map_dungeon_select" + std::to_string(sign.gem) + ".png",
                                        .size = GEM,
                                        .tag = dungeon.getNo(),
                                        .onClick = [this, no = dungeon.getNo()] { _options->onTouchDungeon(no); }});
    addAt(gem, BitmapLabel::create({.text = std::to_string(number), .font = BM_FONT_PRICE, .scale = 0.7f}),
          centreOf(gem));
    for (Node* visitor : sign.visitors) addAt(gem, visitor, {GEM.width / 2, -0.15f * GEM.height}, ANCHOR_CENTER, 6);
    return gem;
}

Node* ChapterPage::makeSign(const Dungeon& dungeon, const DungeonSign& sign) {
    std::vector<Node*> parts{makeLabel(sign.name, 7.5f, sign.color, SHADOW_MEDIUM)};
    parts.insert(parts.end(), sign.marks.begin(), sign.marks.end());
    Node* words = sideBySide(parts, 2);
    const Size plateSize{words->getWidth() + 2 * SIGN_MARGIN, SIGN_HEIGHT};
    RVKControlButton* plate = makeButton({.picture = "map_name_bg.png",
                                          .size = plateSize,
                                          .tag = dungeon.getNo(),
                                          .onClick = [this, no = dungeon.getNo()] { _options->onTouchDungeon(no); }});
    addAt(plate, words, centreOf(plate));

    Node* whole = Node::create();
    // The height is 12 without a status and 32 with one. The plate is at the bottom, as suits a
    // sign over its gem.
    whole->setContentSize({plateSize.width, SIGN_HEIGHT + (sign.status.empty() ? 0 : STATUS_HEIGHT)});
    addAt(whole, plate, {plateSize.width / 2, SIGN_HEIGHT / 2});
    if (!sign.status.empty())
        addAt(whole, makeRockingWords(sign.status), {plateSize.width / 2, SIGN_HEIGHT + STATUS_HEIGHT / 2});
    return whole;
}

// Tries ten places around the gem. The cost of each is the area outside the free edge, plus what
// it shares with everything taken, plus a heavy charge for covering other gems.
Vec2 ChapterPage::findRoom(Vec2 gem, const Node& whole, bool hasVisitors) const {
    const Size sign = whole.getContentSize();
    // The distance between the two middles. For a sign of 60 by 12 it is 36.5 sideways and 14 up
    // or down. Sideways the sign overlaps its own gem by 2, which costs 24 here, so a place above
    // or below wins if all else is equal.
    const Vec2 away{(GEM.width + sign.width) / 2 - 2, (GEM.height + sign.height) / 2};
    const Rect free{FREE_EDGE, FREE_EDGE, WorldMap::SIZE.width - 2 * FREE_EDGE, WorldMap::SIZE.height - 2 * FREE_EDGE};
    const float area = sign.width * sign.height;
    Vec2 best = gem;
    float leastCovered = std::numeric_limits<float>::max();
    const float corner = sign.width / 2;
    // Lower by the visitors' height when there are some. Without them this equals the plain place
    // below, and the repeated candidate cannot win.
    const float low = -away.y - (hasVisitors ? VISITORS.height : 0);
    for (const Vec2 side :
         {Vec2{0, away.y}, Vec2{0, -away.y}, Vec2{away.x, 0}, Vec2{-away.x, 0}, Vec2{0, low}, Vec2{corner, away.y},
          Vec2{-corner, away.y}, Vec2{corner, -away.y}, Vec2{-corner, -away.y}, Vec2{corner / 4, low}}) {
        Vec2 centre = gem + side;
        // Over or under its gem, a sign may stand a little to the side.
        if (side.x == 0) centre.x = std::clamp(centre.x, free.minX() + sign.width / 2, free.maxX() - sign.width / 2);
        const Rect box = around(centre, sign);
        // What sticks out of the free area counts as covered: a sign of height 12 with 10 of its
        // width outside costs 120.
        float covered = area - getSharedArea(box, free);
        for (const Rect& other : _taken) covered += getSharedArea(box, other);
        // The other gems are in _taken too, but there they count once and against the whole box.
        // Here the real parts count, fifty-fold: hiding 2 by 3 of a gem adds 300.
        for (const Rect& part : getParts(whole, centre, gem))
            for (const Place& other : _places)
                if (other.gem->getPosition() != gem)
                    covered += GEM_WEIGHT * getSharedArea(part, around(other.gem->getPosition(), GEM));
        // A later place must be better by at least 1, so near ties go to the earlier one and the
        // list's order is an order of preference.
        if (covered > leastCovered - 1) continue;
        leastCovered = covered;
        best = centre;
    }
    return best;
}

void ChapterPage::addTrail(Vec2 from, Vec2 to, bool isReached) {
    const Vec2 way = to - from;
    const float length = std::hypot(way.x, way.y);
    const Vec2 bend{-way.y * TRAIL_BEND, way.x * TRAIL_BEND};
    const float gap = GEM.width * 0.7f;
    // Leaves 11.9 free at either end. A distance of 60 gets seven steps, from 11.9 to 47.9. Gems
    // closer than 23.8 get none, so a length of zero never reaches the division.
    for (float walked = gap; walked <= length - gap; walked += TRAIL_STEP) {
        const float part = walked / length;
        Sprite* step = Sprite::create("map_trail.png");
        step->setColor(isReached ? COLOR_GOLD : COLOR_PALE_SILVER);
        // The factor is 0 at both gems and 1 halfway. On a way of 100 to the right, the step at a
        // quarter is raised by 0.75 * 14 = 10.5.
        const Vec2 place = from + way * part + bend * (4 * part * (1 - part));
        addAt(_dungeons, step, place, ANCHOR_CENTER, Z_TRAIL);
        // Steps count as taken, so that signs keep off the trail where they can.
        _taken.push_back(around(place, {TRAIL_STEP, TRAIL_STEP}));
    }
}

// --- Coming and going ---

void ChapterPage::arrive(float delay) {
    _land->setOpacity(0);
    fadeWithChildren(_land, delay, 0.4f, 255);
    hideWithChildren(_compass);
    fadeWithChildren(_compass, delay, DROP_SECONDS, 255);
    showDungeons(delay);
}

void ChapterPage::showDungeons(float delay) {
    // Comes first, because the fades and drops below need the new nodes, with the gems at their
    // final places.
    refresh();
    hideWithChildren(_dungeons);
    fadeWithChildren(_dungeons, delay + DROP_SECONDS, DROP_SECONDS, 255);
    // Each turn of the loop adds 0.1 before use, so with a delay of 0.1 or more the first gem
    // starts exactly at the delay.
    float wait = std::max(delay - 0.1f, 0.0f);
    for (const auto& [gem, sign] : _places) {
        wait += 0.1f;
        fadeWithChildren(gem, wait, DROP_SECONDS, 255);
        fadeWithChildren(sign, wait + DROP_SECONDS, DROP_SECONDS, 255);
        const Vec2 place = gem->getPosition();
        // The place is read before the gem is lifted by 30, so the move ends where the gem
        // belongs. Its sign begins to appear when the gem has landed.
        gem->setPositionY(place.y + DROP);
        gem->runAction(action::sequence(
            {action::delay(wait), action::ease(Ease::Out, action::moveTo(DROP_SECONDS, place), 0.25f)}));
    }
}

void ChapterPage::leave() {
    fadeWithChildren(this, 0, DROP_SECONDS, 0);
    for (const auto& [gem, sign] : _places) gem->runAction(action::moveBy(DROP_SECONDS, {0, DROP}));
    // Waits as long as the fade and the gems' rise take, so the page goes when they are done.
    runAction(action::sequence({action::delay(DROP_SECONDS), action::removeSelf()}));
}

}  // namespace game
