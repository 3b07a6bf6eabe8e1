/*
 * Sets up a test stage with figures on foot boards of four sizes, a field for an effect number,
 * one for its height and a button to load it. onEnter() builds all this once and fills _units
 * through addUnit(). The button calls showEffect(), which looks the effect up, settles its height
 * and puts a fresh animated sprite on each figure in place of the former one.
 */
#include "toolkit/developer/AniTestLayer.h"

#include <cstdlib>

#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "model/Effect.h"
#include "model/JobSkin.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/TextField.h"

namespace game {
namespace {

constexpr int EFFECT_TAG = 1033;
constexpr int FIGURE_SKIN = 3;
constexpr Size FIGURE{60, 70};
constexpr Size MAP{480, 320};
constexpr struct {
    int size;
    Vec2 position;
} UNITS[] = {{1, {80, 120}}, {2, {180, 120}}, {4, {290, 120}}, {6, {410, 120}}};

}  // namespace

void AniTestLayer::onEnter() {
    Screen::onEnter();
    // onEnter() runs each time the layer comes onto the stage; a number field that exists means
    // everything is built already.
    if (_number) return;
    addAt(this, ResourceManager::createSpriteOrEmpty("map/1/map_1_left.png", MAP), centreOf(this));
    for (const auto& unit : UNITS) addUnit(unit.size, unit.position);

    const Vec2 corner = Director::getInstance()->getVisibleOrigin();
    const float y = getHeight() - corner.y - 30;
    _number = addAt(this, makeTextField({70, 20}, "effect", 5), {corner.x + 60, y});
    _height = addAt(this, makeTextField({70, 20}, "height", 8), {getWidth() - corner.x - 60, y});
    addAt(this,
          makeButton({.picture = "button3.png",
                      .size = {60, 27},
                      .text = "LOAD",
                      .onClick = [this] { showEffect(std::atoi(_number->getText().c_str())); }}),
          {corner.x + 135, y});
}

void AniTestLayer::addUnit(int size, Vec2 position) {
    addAt(this, Sprite::create("footBoard_" + std::to_string(size) + ".png"), position);
    JobSkin* skin = JobSkin::create();
    skin->setNo(FIGURE_SKIN);
    Sprite* figure = skin->getSpriteForFrontWait();
    // Without a picture an empty sprite of 60 by 70 takes its place, so that the effect still has
    // a parent and a size to be placed by.
    if (!figure) figure = Sprite::createEmpty(FIGURE);
    // Its feet are the middle of the picture.
    _units.push_back({size, addAt(this, figure, position, ANCHOR_CENTER, 1)});
}

void AniTestLayer::showEffect(int no) {
    Effect* effect = DataManager::getInstance()->getEffect(no);
    if (!effect) {
        ErrorAlert::getInstance()->showErrorAlert("There is no effect " + std::to_string(no));
        return;
    }
    effect->setIsTestMode(true);
    // An empty field is filled with the effect's own height. A filled one overrides it, also when
    // another effect number has been typed since.
    if (_height->getText().empty()) {
        _height->setText(std::to_string(effect->getPosY()));
    } else {
        effect->setPosY(std::strtof(_height->getText().c_str(), nullptr));
    }
    for (const Unit& unit : _units) {
        // Done before the new sprite is checked, so a figure that gets none doesn't keep the last
        // effect.
        unit.figure->removeChildByTag(EFFECT_TAG);
        Sprite* sprite = effect->getSpriteWithAnimated(1, 0);
        if (!sprite) continue;
        sprite->setTag(EFFECT_TAG);
        sprite->setScale(effect->getScaleForDraw(unit.size));
        addAt(unit.figure, sprite, effect->getPositionForDraw(unit.size, unit.figure->getContentSize()),
              sprite->getAnchorPoint(), effect->getZOrder());
    }
}

}  // namespace game
