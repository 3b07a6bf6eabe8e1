/*
 * Sets a building node on each of the player's structures that has a site, and keeps them in
 * `_buildings`, which the searches, the news and the upgrades go through. `init` fills that list
 * once, so structures gained later get no node here. Buildings, gardens, light and count bubbles
 * hang below this node, and their z-order follows from how far down the island they stand.
 */
#include "village/MapBuildings.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/action/Action.h"
#include "engine/render/ParticleSystem.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "toolkit/CountBubble.h"
#include "toolkit/Layout.h"
#include "village/Building.h"
#include "village/MapUpgrade.h"

namespace game {
namespace {

struct Site {
    int structureNo;
    Vec2 place;
};
constexpr Site SITES[] = {
    {STRUCTURE_STORAGE, {690, 287}},     {STRUCTURE_SHOP, {675, 354}},  {STRUCTURE_GAMBLE, {448, 285}},
    {STRUCTURE_BLACKSMITH, {448, 345}},  {STRUCTURE_GUILD, {335, 347}}, {STRUCTURE_HONOR, {714, 465}},
    {STRUCTURE_ACHIEVEMENT, {780, 460}}, {STRUCTURE_POST, {493, 235}},  {STRUCTURE_AUCTION, {599, 380}},
    {STRUCTURE_DUNGEON, {470, 445}},     {STRUCTURE_ARENA, {565, 305}}, {STRUCTURE_FRING, {625, 450}},
};

// The top of the smithy's, in its picture.
constexpr Vec2 CHIMNEY{61, 59};

constexpr float SCALE = 0.95f;
constexpr float GRASS_FREE = 0.67f;  // the part of its picture that a building fills
constexpr float PRESS_SECONDS = 0.1f;

// Subtracted from to turn a y into a z-order: with y from 0 to 500 the result stays below the
// signs at 900 and the bubbles at 1000.
constexpr float NORTH = 500;  // of all places
constexpr int Z_BUBBLE = 1000;
constexpr int TAG_BUBBLE = 900;       // plus the number of the building
constexpr Vec2 BUBBLE_OFFSET{15, 8};  // under the name

constexpr int TAG_GARDEN = 1;
constexpr int HIGHEST_GARDEN = 5;
constexpr float GARDEN_DELAY = 3;  // until an upgrade is seen

// Buildings whose pictures show their work have flowers, lanterns and gold around them, by their grade.
void plantGarden(Building* building, float delay) {
    // Grades above 5 share the richest garden: grade 7 takes structure_garden_5.png. Grade 1 has
    // none.
    const int grade = std::min(building->getStructure()->getGrade(), HIGHEST_GARDEN);
    if (building->showsGrade() || building->getNo() == STRUCTURE_GUILD || grade < 2) return;
    // Without this, each call of `showGrades` would stack another garden on the old one.
    building->removeChildByTag(TAG_GARDEN);
    Sprite* garden =
        addAt(building, Sprite::create("structure_garden_" + std::to_string(grade) + ".png"), centreOf(building));
    garden->setTag(TAG_GARDEN);
    // A delay of 0 leaves the garden visible at once; otherwise it stays unseen for the delay and
    // then fades in over half a second.
    if (delay == 0) return;
    garden->setOpacity(0);
    garden->runAction(action::sequence({action::delay(delay), action::fadeIn(0.5f)}));
}

}  // namespace

bool MapBuildings::init() {
    _light = addAt(this, Sprite::create("bg_light.png"), {});
    _light->setBlend(Blend::Additive);
    _light->setOpacity(0);
    for (const auto& structure : player().getStructureList()) {
        const auto* site = std::ranges::find(SITES, structure->getNo(), &Site::structureNo);
        if (site != std::end(SITES)) add(structure, site->place);
    }
    return Node::init();
}

// A smaller y is nearer: the storage at y 287 gets 213 and covers the honor building at y 465,
// which gets 35.
int MapBuildings::getDepth(Vec2 place) {
    return static_cast<int>(NORTH - place.y);
}

void MapBuildings::add(Structure* structure, Vec2 place) {
    const int no = structure->getNo();
    Building* building = addAt(this, Building::create(structure), place, ANCHOR_CENTER, getDepth(place));
    // Slightly below full size, which leaves `press` room to grow the building to 1.
    building->setScale(SCALE);
    // The gate is part of the island's picture.
    if (no == STRUCTURE_DUNGEON) building->setOpacity(0);
    _buildings.push_back(building);
    plantGarden(building, 0);
    if (no == STRUCTURE_BLACKSMITH) addAt(building, ParticleSystem::create("smoke.plist"), CHIMNEY);
    if (no == STRUCTURE_AUCTION) building->startWork();
}

Building* MapBuildings::find(int structureNo) const {
    const auto match = std::ranges::find(_buildings, structureNo, &Building::getNo);
    return match == _buildings.end() ? nullptr : *match;
}

// Tests whole bounding boxes, grass included; `isOn` is the stricter test. Where boxes overlap,
// the first in list order is taken.
Building* MapBuildings::findAt(Vec2 stagePoint) const {
    const Vec2 point = convertToNodeSpace(stagePoint);
    const auto match = std::ranges::find_if(
        _buildings, [point](const Building* building) { return building->getBoundingBox().contains(point); });
    return match == _buildings.end() ? nullptr : *match;
}

bool MapBuildings::isOn(const Building* building, Vec2 stagePoint) const {
    const Rect box = building->getBoundingBox();
    // Measured from the middle of the box: in one 100 wide, a point counts up to 33.5 to either
    // side.
    const Vec2 way = convertToNodeSpace(stagePoint) - centreOf(box);
    return std::abs(way.x) < box.size.width * GRASS_FREE / 2 && std::abs(way.y) < box.size.height * GRASS_FREE / 2;
}

// --- Under the finger ---

void MapBuildings::press(Building* building) {
    _pressed = building;
    building->runAction(action::scaleTo(PRESS_SECONDS, 1));
    _light->setPosition(building->getPosition());
    _light->setOpacity(255);
    // The fade of an earlier `release` may still be running and would dim the light under the held
    // building.
    _light->stopAllActions();
}

void MapBuildings::release() {
    _light->runAction(action::fadeOut(2 * PRESS_SECONDS));
    // Emptying `_pressed` while using it keeps a second release from shrinking the same building
    // again.
    if (_pressed) std::exchange(_pressed, nullptr)->runAction(action::scaleTo(PRESS_SECONDS, SCALE));
}

// --- What happens in them ---

void MapBuildings::updateNews(int structureNo, int count) {
    Building* building = find(structureNo);
    if (!building) return;
    // The bubble is a child of this node, not of the building, so that no nearer building can
    // cover it; the tag leads back to it.
    auto* bubble = findChild<CountBubble>(TAG_BUBBLE + structureNo);
    if (count == 0) {
        if (bubble) bubble->removeFromParent();
        // Ends the work even where no bubble was shown.
        building->endWork();
        return;
    }
    building->startWork();
    if (!bubble) {
        bubble = addAt(this, CountBubble::create(), building->getPosition() + BUBBLE_OFFSET, ANCHOR_CENTER, Z_BUBBLE);
        bubble->setTag(TAG_BUBBLE + structureNo);
    }
    bubble->setCount(count);
}

void MapBuildings::upgrade(int structureNo) {
    Building* building = find(structureNo);
    if (!building) return;
    showUpgrade(building);
    // The old garden goes at once; the new one waits until the upgrade has been seen.
    plantGarden(building, GARDEN_DELAY);
}

void MapBuildings::showGrades() {
    for (Building* building : _buildings) {
        building->showGrade();
        plantGarden(building, 0);
    }
}

}  // namespace game
