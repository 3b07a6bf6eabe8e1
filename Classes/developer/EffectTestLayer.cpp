/*
 * Sets up a small battlefield with a hero and three monsters on which a battle effect can be
 * watched. The LOAD button passes the typed number to showEffect, which copies the effect's
 * record, settles its height with the second field and hangs a sprite on each unit in the list.
 * The map must exist before the units, which are stood on it, and both fields before showEffect,
 * which reads them.
 */
#include "developer/EffectTestLayer.h"

#include <cstdlib>

#include "battle/model/CellPlaces.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "battle/unit/UnitEffects.h"
#include "core/DownloadedPicture.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TextField.h"

namespace game {
namespace {

// By this tag showEffect finds the effect it hung on a unit before.
constexpr int EFFECT_TAG = 1033;
constexpr int HERO = 3;  // job and skin
constexpr Size MAP{480, 320};

// The picture, tiles and units are ordered within the map node, the fields and the button within
// the layer itself.
enum { Z_PICTURE = 2, Z_TILES, Z_UNITS = 10, Z_FIELDS = 999 };

constexpr const char* MONSTERS[] = {
    R"({"m_no": 63, "m_name": "몬스터", "hp": 1000, "m_size": 2, "x": 40, "y": 41})",
    R"({"m_no": 63, "m_name": "몬스터", "hp": 1000, "m_size": 4, "x": 33, "y": 41})",
    R"({"m_no": 63, "m_name": "몬스터", "hp": 1000, "m_size": 6, "x": 42, "y": 34})",
};

}  // namespace

void EffectTestLayer::build() {
    hideChat();
    takeBackKey(this);
    coverScreen(this, 255);
    makeMap();
    makeUnits();

    const Vec2 corner = Director::getInstance()->getVisibleOrigin();
    const float y = getHeight() - corner.y - 30;
    _number = addAt(this, makeTextField({70, 20}, "이펙트번호", 5), {corner.x + 60, y}, ANCHOR_CENTER, Z_FIELDS);
    _height = addAt(this, makeTextField({70, 20}, "posY", 8), {getWidth() - corner.x - 60, y}, ANCHOR_CENTER, Z_FIELDS);
    // Text that is no number becomes 0, which showEffect ignores.
    addAt(this,
          makeButton({.picture = "button3.png",
                      .size = {60, 27},
                      .text = "LOAD",
                      .onClick = [this] { showEffect(std::atoi(_number->getText().c_str())); }}),
          {corner.x + 135, y}, ANCHOR_CENTER, Z_FIELDS);
}

void EffectTestLayer::makeMap() {
    // 26 to 54 in both directions makes 29 x 29, or 841, tiles.
    constexpr int FIRST_TILE = 26;
    constexpr int LAST_TILE = 54;
    // With a visible height of 360 the map starts 20 above the visible origin, with 280 it starts
    // 20 below.
    const Director* director = Director::getInstance();
    // The middle of the units' ground, on a low screen too.
    const Vec2 corner = director->getVisibleOrigin() + Vec2{0, (director->getVisibleSize().height - MAP.height) / 2};
    _map = addAt(this, Node::create(), corner, ANCHOR_BOTTOM_LEFT);
    addAt(_map, createSpriteOrEmpty(Dungeon::getMapFile(1, "left"), MAP), {0, 0}, ANCHOR_BOTTOM_LEFT, Z_PICTURE);
    for (int x = FIRST_TILE; x <= LAST_TILE; ++x) {
        for (int y = FIRST_TILE; y <= LAST_TILE; ++y) {
            Sprite* tile = addAt(_map, Sprite::create("tile_area.png"), positionOf({x, y}), ANCHOR_CENTER, Z_TILES);
            tile->setOpacity(60);
        }
    }
}

void EffectTestLayer::makeUnits() {
    Hero* hero = Hero::create(
        JsonDocument::parse(R"({"c_name": "글래디에이터", "hp": 1000, "maxHp": 1000, "onOff": 1, "x": 35, "y": 46})"));
    // The job and its skin are in place before addUnit has the pictures loaded.
    Job* job = Job::create();
    job->setNo(HERO);
    job->setJobSkin(HERO);
    hero->getCharacter()->setJob(job);
    addUnit(hero);
    for (const char* record : MONSTERS) {
        Monster* monster = Monster::createForBattle(JsonDocument::parse(record));
        addUnit(monster);
        monster->getFootBoard()->setVisible(true);
    }
}

void EffectTestLayer::addUnit(Unit* unit) {
    unit->loadPictures();
    unit->standOnMap(_map, Z_UNITS);
    unit->wait();
    // This reference keeps the unit for later calls of showEffect, which go through the list.
    _units.emplace_back(unit);
}

void EffectTestLayer::showEffect(int no) {
    // Zero and negative numbers are passed over in silence; an unknown positive one is reported.
    if (no <= 0) return;
    const Effect* known = gameData().findEffect(no);
    if (!known) {
        showError("There is no effect " + std::to_string(no));
        return;
    }
    // Battles go on with the effect as it was.
    Effect* effect = copyRecord(*known);
    effect->setPlaysForever(true);
    // An empty field is filled with the effect's own height and keeps it. The next effect then
    // gets that height too, unless the field is emptied first.
    if (_height->getText().empty()) {
        _height->setText(std::to_string(effect->getPosY()));
    } else {
        effect->setPosY(std::strtof(_height->getText().c_str(), nullptr));
    }
    for (const auto& unit : _units) {
        // The old effect goes even where the new one gives no sprite, so a unit never shows a
        // former number's effect.
        unit->getRoot()->removeChildByTag(EFFECT_TAG);
        // The effect's order is relative to the body: with the body at 5, an effect of -1 lands at
        // 4, behind it.
        if (Sprite* sprite = makeEffectOn(unit, effect))
            unit->getRoot()->addChild(sprite, unit->getBody()->getZOrder() + effect->getZOrder(), EFFECT_TAG);
    }
}

}  // namespace game
