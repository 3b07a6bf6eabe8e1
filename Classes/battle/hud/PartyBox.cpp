/*
 * Shows another unit of the battle as a small box that can be tapped. makeParts builds the nodes
 * that last, then refresh sets all that depends on the unit's state and ends with refreshHp. The
 * face, the dark cover and the count on it come and go; their pointers are null while they are
 * missing. Later changes aren't noticed here: refresh or refreshHp must be called.
 */
#include "battle/hud/PartyBox.h"

#include <algorithm>

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lib/CutText.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size FRAME{36, 36};
constexpr float FRAME_Y = PartyBox::SIZE.height - FRAME.height;
constexpr float FACE_SCALE = 0.6f;
constexpr float NAME_WIDTH = 40;
constexpr float BLINK_TIME = 2.4f;

// The cover darkens face, plate, bar and texts but leaves the crown bright. The button lies on top
// of everything and takes the touches.
enum ZOrder { Z_FACE = 1, Z_PLATE = 10, Z_BAR, Z_TEXT, Z_COVER = 20, Z_CROWN, Z_BUTTON };

struct Look {
    const char* frame;
    const char* plate;
    const char* bar;
};
constexpr Look HERE{"box_character3_top3.png", "box_character3_bot3.png", "bar3_4.png"};
constexpr Look AWAY{"box_character3_top4.png", "box_character3_bot4.png", "bar5_4.png"};
// Differs from HERE in the colour bar's picture alone.
constexpr Look OPPONENT{"box_character3_top3.png", "box_character3_bot3.png", "bar4_4.png"};

}  // namespace

bool PartyBox::init(Unit* unit, std::function<void()> onClick) {
    _unit = unit;
    setContentSize(SIZE);
    makeParts();
    addAt(this, makeButton({.size = SIZE, .onClick = std::move(onClick)}), centreOf(this), ANCHOR_CENTER, Z_BUTTON);
    // Needs the nodes from makeParts, whose pictures and texts it sets.
    refresh();
    return Node::init();
}

void PartyBox::makeParts() {
    const float middle = SIZE.width / 2;
    _frame = addAt(this, Sprite::create(HERE.frame), {middle, SIZE.height}, ANCHOR_TOP);
    _plate = addAt(this, Sprite::create(HERE.plate), {middle, FRAME_Y}, ANCHOR_TOP, Z_PLATE);
    _bar = Sprite::create(HERE.bar);
    // Centred by its full width but anchored on the left, so that scaling in refreshHp shortens it
    // from the right.
    addAt(this, _bar, {middle - _bar->getWidth() / 2, FRAME_Y - _plate->getHeight() / 2}, ANCHOR_LEFT, Z_BAR);
    _level = addAt(this, BitmapLabel::create({.font = BM_FONT_PRICE, .scale = 0.7f}), {2, FRAME_Y - 2},
                   ANCHOR_BOTTOM_LEFT, Z_TEXT);
    Label* name = makeLabel(_unit->getName(), 6);
    if (name->getWidth() > SIZE.width) name->setText(shorten(name->getText(), NAME_WIDTH));
    addAt(this, name, {middle, FRAME_Y - 9}, ANCHOR_TOP);
    _out = addAt(this, makeLabel("OUT", 10, WHITE, SHADOW_LARGE, FONT_NUMBER), {middle, FRAME_Y + FRAME.height / 2},
                 ANCHOR_CENTER, Z_TEXT);
    _crown = addAt(this, Sprite::create("crown.png"), {4, SIZE.height - 1}, ANCHOR_CENTER, Z_CROWN);
    _crown->setScale(0.6f);
    _crown->setVisible(false);
}

void PartyBox::refresh() {
    // A unit that isn't a Hero counts as present, can't have left and wears no crown.
    const auto* hero = dynamic_cast<const Hero*>(_unit.get());
    const bool isHere = !hero || hero->isConnected();
    const bool hasLeft = hero && hero->hasLeft();
    const Look& look = !hero ? OPPONENT : isHere ? HERE : AWAY;
    _frame->setPicture(look.frame);
    _plate->setPicture(look.plate);
    _bar->setPicture(look.bar);
    _level->setText(std::to_string(_unit->getLevel()));
    _out->setVisible(hasLeft);
    // Someone who has left gets a grey face even if they still count as connected.
    showFace(isHere && !hasLeft);
    showCrown(hero && hero->isOwner());
    if (_cover) _cover->removeFromParent();
    _cover = nullptr;
    // The count is a child of the cover and goes with it, so both pointers must be cleared
    // together. refreshHp may then put a new cover up.
    _count = nullptr;
    refreshHp();
}

void PartyBox::showFace(bool inColour) {
    if (_face) _face->removeFromParent();
    const std::string picture = _unit->getImageFileName();
    _face = inColour ? createSpriteFromWritablePath(picture) : makeGreyscaleSprite(getDownloadedPath(picture));
    // No picture could be made; the box then goes without a face until a later refresh.
    if (!_face) return;
    _face->setScale(FACE_SCALE);
    addAt(this, _face, {SIZE.width / 2, FRAME_Y + FRAME.height / 2 - 2}, ANCHOR_CENTER, Z_FACE);
}

void PartyBox::showCrown(bool isOwner) {
    if (isOwner == _crown->isVisible()) return;
    // A blink changes the visibility too, so it has to end before the crown is shown or hidden.
    _crown->stopAllActions();
    _crown->setVisible(isOwner);
    // Four blinks of 0.6 seconds point out a new leader.
    if (isOwner) _crown->runAction(action::blink(BLINK_TIME, 4));
}

void PartyBox::refreshHp() {
    // At least 1, to avoid a division by zero. 30 of 120 points scale the bar to 0.25, and values
    // outside the range are held at its ends.
    const auto maximum = static_cast<float>(std::max(1, _unit->getMaxHp()));
    _bar->setScaleX(std::clamp(static_cast<float>(_unit->getHp()) / maximum, 0.0f, 1.0f));
    // There, nobody comes back to life.
    if (battleData() && battleData()->isArena() && _unit->getHp() == 0) cover();
}

void PartyBox::cover() {
    if (_cover) return;
    _cover =
        addAt(this, Sprite::create("box_character3_cover.png"), {SIZE.width / 2, SIZE.height}, ANCHOR_TOP, Z_COVER);
    _cover->setColor(BLACK);
    _cover->setOpacity(130);
}

void PartyBox::showRevivalCount(int count) {
    // The count hangs on the cover, which must be there first. Later calls reuse both and change
    // just the number.
    cover();
    if (!_count) _count = addAt(_cover, BitmapLabel::create({.font = BM_FONT_PRICE}), centreOf(_cover));
    _count->setText(std::to_string(count));
}

}  // namespace game
