/*
 * Builds what is seen of a unit on the map and keeps its HP display current. The body, shadow,
 * foot board, gauge and name hang on one root sprite, so they move and hide with it. makeRoot()
 * has to run before standOnMap(), which places the root and attaches the rest. The sounds and
 * effects of the unit's skills and normal attack can be loaded ahead as well.
 */
#include "battle/unit/Unit.h"
#include "core/ResourceManager.h"
#include "core/SoundManager.h"
#include "model/Effect.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int BODY_Z = 100;
constexpr int SHADOW_Z = 1;
constexpr float GAUGE_ABOVE_BOARD = 20;
constexpr float NAME_ABOVE_GAUGE = 1.5f;

}  // namespace

void Unit::makeRoot() {
    _root = Sprite::create("tile_area.png");
    // The root itself is not seen; its area is what the parts are centred on.
    _root->setOpacity(0);
}

void Unit::standOnCell() {
    _root->setPosition(getPositionAtIndex(_cell));
}

// Can be called again for the same map: the root is added only if it isn't there yet, and the
// board and gauge are replaced. The body and its shadow are added once, while the body has no
// parent.
void Unit::standOnMap(Node* map, int zOrder) {
    standOnCell();
    if (_root->getParent() != map) map->addChild(_root, zOrder);
    // The board comes before the gauge, whose height above the ground depends on the board's
    // picture.
    setTouchBoard();
    setHpGage();
    updateHp(_curHp);
    if (!_bodySprite || _bodySprite->getParent()) return;
    _bodySprite->setScale(getBodyScale());
    addAt(_root.get(), _bodySprite.get(), centreOf(_root), ANCHOR_CENTER, BODY_Z);
    _shadow = addAt(_root.get(), Sprite::create("unit_shadow.png"), centreOf(_root), ANCHOR_CENTER, SHADOW_Z);
    // The width wanted on the map, turned into a scale by the picture's own width. At body scale
    // 1, size 1 gives 28 and size 3 gives 44; size 0 counts as 1.
    const float width = getBodyScale() * static_cast<float>(20 + 8 * std::max(_size, 1));
    _shadow->setScale(width / _shadow->getWidth());
}

void Unit::setTouchBoard() {
    if (_touchBoard) _touchBoard->removeFromParent();
    _touchBoard = Sprite::create("footBoard_" + std::to_string(_size) + ".png");
    _touchBoard->setColor(getFootBoardColor());
    _touchBoard->setVisible(false);
    addAt(_root.get(), _touchBoard.get(), centreOf(_root));
}

Vec2 Unit::getGaugePosition() const {
    return centreOf(_root) + Vec2{0, (_touchBoard ? _touchBoard->getHeight() / 2 : 0) + GAUGE_ABOVE_BOARD};
}

void Unit::setHpGage() {
    // The gauge's parent is its frame, so this takes both away. The name hangs on the root and has
    // to go by itself.
    if (_hpGauge) _hpGauge->getParent()->removeFromParent();
    if (_nameLabel) _nameLabel->removeFromParent();

    const Vec2 position = getGaugePosition();
    Sprite* frame =
        addAt(_root.get(), Sprite::create("bar_bg" + getGaugeSize() + ".png"), position, ANCHOR_BOTTOM, GAUGE_Z);
    // Anchored at the left, so that scaling in updateHp() shortens the bar from its right end.
    _hpGauge = addAt(frame, Sprite::create(getHpBar() + getGaugeSize() + ".png"), {0, 0}, ANCHOR_BOTTOM_LEFT);
    _nameLabel = addAt(_root.get(), makeLabel(getLabelText(), 6, getLabelColor()),
                       position + Vec2{0, frame->getHeight() + NAME_ABOVE_GAUGE}, ANCHOR_BOTTOM, GAUGE_Z);
}

// The HP is kept even before there is a gauge; standOnMap() draws it later. Negative HP becomes 0.
// With 30 of 120 the bar is scaled to 0.25; HP above the maximum is kept, but the bar stops at
// full length. A maximum of 0 gives an empty bar instead of a division by zero.
void Unit::updateHp(int hp) {
    _curHp = std::max(hp, 0);
    if (!_hpGauge) return;
    const float share = _maxHp > 0 ? static_cast<float>(_curHp) / static_cast<float>(_maxHp) : 0;
    _hpGauge->setScaleX(std::min(share, 1.0f));
    ResourceManager::replaceImgWithSpriteFrame(_hpGauge, getHpBar() + getGaugeSize() + ".png");
    _nameLabel->setColor(getLabelColor());
}

void Unit::hideGauge() {
    if (!_hpGauge) return;
    // Hiding the frame hides the gauge inside it.
    _hpGauge->getParent()->setVisible(false);
    _nameLabel->setVisible(false);
}

void Unit::actionInvisible(bool invisible) {
    if (_root) _root->setVisible(!invisible);
}

void Unit::preloadSoundAndEffect() const {
    constexpr const char* SKILL_EFFECTS[] = {"action", "bullet", "blast", "blast2", "hit",     "mes",
                                             "mes2",   "mes3",   "tile",  "tile2",  "buffHit", "buffBlast"};
    // One number names both a sound and an effect; 0 and below stand for none.
    const auto preload = [](const JsonView& number) {
        if (number.asInt() <= 0) return;
        SoundManager::preloadSoundEffect(number.asInt());
        Effect::cacheEffect(number.asInt());
    };
    for (const auto& skill : getSkills()) {
        // Such a skill has one sound file named after its own number, so its effect entries are
        // not gone through.
        if (hasOwnSoundOnly(skill->getNo())) {
            SoundManager::preloadSoundEffectAsSkill("fx_skill_" + std::to_string(skill->getNo()) + ".mp3");
        } else {
            for (const char* effect : SKILL_EFFECTS) preload(skill->getEffectData()[effect]);
        }
    }
    const JsonView attack = getEffectData()["natt"];
    preload(attack["bullet"]);
    preload(attack["hit"]);
}

}  // namespace game
