/*
 * Composes an icon on a base node that the caller chooses: a plain sprite or one that can be
 * stretched. `fillIcon` does the work for both, adding the picture and the frame and then the
 * marks that the item's type, owner and state call for. Positions are reckoned from
 * `ITEM_ICON_SIZE`, and the z orders decide what covers what.
 */
#include "toolkit/ItemIcon.h"

#include <algorithm>

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "core/DownloadedPicture.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "model/Item.h"
#include "model/Me.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Layout.h"

// How an item is drawn: a dark place, the picture, a frame in the colour of its grade, and marks upon them.
namespace game {
namespace {

constexpr const char* PLACE_PICTURE = "item_empty2.png";
constexpr const char* EMPTY_FRAME = "item_bg.png";
constexpr Vec2 CENTRE{ITEM_ICON_SIZE.width / 2, ITEM_ICON_SIZE.height / 2};

// The gaps matter: the red cover lies over the labels, while the owner's mark and the unknown mark
// stay visible above it.
enum IconZOrder { Z_PICTURE = 1, Z_FRAME = 2, Z_LABEL = 10, Z_CANT_EQUIP = 50, Z_OWNED = 52, Z_UNKNOWN = 100 };

// What a potion strengthens, by its "buffGroup".
constexpr const char* BUFF_MARKS[] = {"",    "HP",   "MP",   "ATK",  "PDEF", "MDEF", "CRP",
                                      "CRD", "ASPD", "CSPD", "MSPD", "RHP",  "RMP",  "AVOID"};

// Grades outside the range use the nearest frame: grade 0 without a magic enchant gives
// "item_bg1_2.png", and with one "item_bg1.png".
std::string getFrameName(int grade, int magicEnchant) {
    return "item_bg" + std::to_string(std::clamp(grade, 1, Item::MAX_GRADE)) + (magicEnchant < 1 ? "_2.png" : ".png");
}

void addEnchant(Node* icon, int level) {
    auto* label =
        BitmapLabel::create({.text = "+" + std::to_string(level), .font = BM_FONT_PRICE, .color = COLOR_GOLD});
    addAt(icon, label, {0, ITEM_ICON_SIZE.height - label->getHeight()}, ANCHOR_BOTTOM_LEFT, Z_LABEL);
}

void addCount(Node* icon, int count) {
    auto* label = BitmapLabel::create({.text = std::to_string(count), .font = BM_FONT_PRICE});
    // Placed by its own width, so that a longer number grows to the left and keeps 3 units from
    // the edge.
    addAt(icon, label, {ITEM_ICON_SIZE.width - label->getWidth() - 3, 0}, ANCHOR_BOTTOM_LEFT, Z_LABEL);
}

void addBuffMark(Node* icon, int buffGroup) {
    // Group 0 has no mark, and the check keeps the index within the table: 1 to 13 are shown.
    if (buffGroup < 1 || buffGroup >= static_cast<int>(std::size(BUFF_MARKS))) return;
    constexpr Color3B PALE_GOLD{255, 250, 194};
    auto* label = Label::create({.text = BUFF_MARKS[buffGroup], .font = FONT_NUMBER, .size = 7, .color = PALE_GOLD});
    addAt(icon, label, {4, ITEM_ICON_SIZE.height - label->getHeight() / 2 - 4}, ANCHOR_LEFT, Z_LABEL);
}

void addOwnedMark(Node* icon) {
    addAt(icon, Sprite::create("item_bg_owned.png"), {-1, -1}, ANCHOR_BOTTOM_LEFT, Z_OWNED);
}

void addCantEquipCover(Node* icon) {
    auto* cover = Sprite::create("item_bg_cover2.png");
    cover->setPosition(CENTRE);
    cover->setOpacity(64);
    // A red veil at a quarter of full opacity, which leaves the item recognisable. The tag lets
    // `removeCantEquipCover` find it later.
    cover->setColor({255, 0, 0});
    icon->addChild(cover, Z_CANT_EQUIP, CANT_EQUIP_TAG);
}

void addUnknownMark(Node* icon, const Item& item) {
    // A "CONSUME" gets a question mark. Other items show the currency of their price, but only for
    // gold and diamonds; the rest get no mark.
    if (item.getType() == "CONSUME") {
        addAt(icon, Sprite::create("gamble_qmark.png"), CENTRE, ANCHOR_CENTER, Z_UNKNOWN);
        return;
    }
    const Currency currency = item.getPriceType();
    if (currency != Currency::Gold && currency != Currency::Diamond) return;
    Sprite* mark = makeCurrencyIcon(currency);
    // Ends any action that the currency icon came with, so the small mark stands still.
    mark->stopAllActions();
    mark->setScale(0.56f);
    addAt(icon, mark, {ITEM_ICON_SIZE.width - 9, 8}, ANCHOR_CENTER, Z_UNKNOWN);
}

Node* fillIcon(Node* icon, const Item& item, bool showCount, bool showEnchant) {
    const bool isStandIn = item.isStandIn();
    icon->setColor(BLACK);
    auto* picture = createSpriteOrEmpty("item/" + item.getImageFileName(), ITEM_ICON_SIZE);
    if (isStandIn) picture->setOpacity(70);
    addAt(icon, picture, CENTRE, ANCHOR_CENTER, Z_PICTURE);
    addAt(icon, Sprite::create(isStandIn ? EMPTY_FRAME : getFrameName(item.getGrade(), item.getMagicEnchant())), CENTRE,
          ANCHOR_CENTER, Z_FRAME);

    // An enchanted piece of equipment shows its level and no count. With the enchant at 0 or not
    // wanted, equipment goes on to the next branch, where it may show a count. A recipe gets
    // neither.
    if (item.getType() == "EQUIP" && showEnchant && item.getEnchant() > 0) {
        addEnchant(icon, item.getEnchant());
    } else if (item.getType() != "RECIPE") {
        if (item.isStackable() && showCount) addCount(icon, item.getCount());
        // The strengthening is shown only for a real "USE" item that has been identified, so the
        // icon does not give away an unknown one.
        if (item.getType() == "USE" && !item.isUnidentified() && !isStandIn)
            addBuffMark(icon, item.getDesc()["buffGroup"].asInt());
    }
    if (item.getOwnerNo() != 0) addOwnedMark(icon);
    // While there is no character, everything counts as usable; this is asked before the level and
    // the job are compared.
    const bool isForMe = !myCharacter() || (myLevel() >= item.getRequiredLevel() && item.isForJob(myJobNo()));
    // An item whose slot number is negative never gets the cover, whatever the level or job.
    if (item.getSlotNo() >= 0 && !isForMe) addCantEquipCover(icon);
    if (item.isUnidentified()) addUnknownMark(icon, item);
    return icon;
}

}  // namespace

Node* makeItemIcon(const Item& item, bool showCount, bool showEnchant) {
    return fillIcon(Sprite::create(PLACE_PICTURE), item, showCount, showEnchant);
}

// The base can be resized afterwards, but the picture, frame and marks keep the positions worked
// out for `ITEM_ICON_SIZE`.
Node* makeStretchableItemIcon(const Item& item, bool showCount, bool showEnchant) {
    return fillIcon(NinePatch::create(PLACE_PICTURE, ITEM_ICON_SIZE), item, showCount, showEnchant);
}

void removeCantEquipCover(Node* icon) {
    // An icon that was made without the cover is left as it is.
    if (Node* cover = icon->findChild(CANT_EQUIP_TAG)) cover->removeFromParent();
}

Sprite* makeEmptyItemPlace() {
    return Sprite::create(PLACE_PICTURE);
}
Sprite* makeEmptyBagPlace() {
    return Sprite::create("item_empty3.png");
}

Sprite* makeEmptyItemFrame() {
    auto* cover = Sprite::create("item_cover.png");
    cover->setColor(BLACK);
    // The frame is a child of the black cover, so the two move and disappear together.
    addAt(cover, Sprite::create(EMPTY_FRAME), CENTRE, ANCHOR_CENTER, Z_FRAME);
    return cover;
}

}  // namespace game
