/*
 * Builds the node that shows an item, by stacking children on a base picture. getItemImage and
 * getItemImageScale9Sprite differ in that base alone; makeIcon does the rest for both, choosing
 * the marks from the item's state and from the player's own character. The stacking follows the
 * z-order values, not the order of the calls. The icon is a snapshot: later changes to the item do
 * not reach it, though removeCantEquipLayer can take one layer off again.
 */
#include <algorithm>

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "core/ResourceManager.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "model/Item.h"
#include "model/Me.h"
#include "toolkit/Layout.h"

// How an item is drawn: a dark place, the picture, a frame in the colour of its grade, and marks upon them.
namespace game {
namespace {

constexpr const char* PLACE_PICTURE = "item_empty2.png";
constexpr Vec2 CENTRE{Item::ICON_SIZE.width / 2, Item::ICON_SIZE.height / 2};

// The owned mark lies above the red cover and so is not tinted by it, and the mark for unknown
// items lies above both.
enum IconZOrder { Z_PICTURE = 1, Z_FRAME = 2, Z_LABEL = 10, Z_CANT_EQUIP = 50, Z_OWNED = 52, Z_UNKNOWN = 100 };

// What a potion strengthens, by its "buffGroup".
constexpr const char* BUFF_MARKS[] = {"",    "HP",   "MP",   "ATK",  "PDEF", "MDEF", "CRP",
                                      "CRD", "ASPD", "CSPD", "MSPD", "RHP",  "RMP",  "AVOID"};

struct PictureOfKind {
    std::string_view kind;
    const char* picture;
};
// Item.cpp has the same rows in its own unnamed namespace, so a new picture needs a row in both
// for the two file names to agree.
constexpr PictureOfKind PART_PICTURES[] = {
    {"CHEST", "chest"}, {"SHOULDER", "shoulder"}, {"WAIST", "waist"},   {"FOOT", "foot"},
    {"HAND", "hand"},   {"NECK", "neck"},         {"FINGER", "finger"}, {"RUNE", "rune"},
};
constexpr PictureOfKind TYPE_PICTURES[] = {
    {"MATERIAL", "material"},
    {"RECIPE", "recipe"},
    {"CONSUME", "consume"},
    {"ETC", "gold"},
};
constexpr int GOLD_BOX = 1044;

template <size_t COUNT>
const char* findPictureOf(const PictureOfKind (&table)[COUNT], std::string_view kind, const char* otherwise) {
    for (const PictureOfKind& row : table)
        if (row.kind == kind) return row.picture;
    return otherwise;
}

std::string getFrameName(int grade, int magicEnchant) {
    // The grade is forced into the range that has frames, so 0 uses frame 1. Grade 3 gives
    // "item_bg3_2.png" without a magic enchant and "item_bg3.png" with one.
    return "item_bg" + std::to_string(std::clamp(grade, 1, Item::MAX_GRADE)) + (magicEnchant < 1 ? "_2.png" : ".png");
}

void addEnchant(Node* icon, int level) {
    auto* label =
        BitmapLabel::create({.text = "+" + std::to_string(level), .font = BM_FONT_PRICE, .color = COLOR_GOLD});
    // The anchor is the label's bottom left corner, so its height is taken off to make its top
    // meet the icon's top.
    addAt(icon, label, {0, Item::ICON_SIZE.height - label->getHeight()}, ANCHOR_BOTTOM_LEFT, Z_LABEL);
}

void addCount(Node* icon, int count) {
    auto* label = BitmapLabel::create({.text = std::to_string(count), .font = BM_FONT_PRICE});
    addAt(icon, label, {Item::ICON_SIZE.width - label->getWidth() - 3, 0}, ANCHOR_BOTTOM_LEFT, Z_LABEL);
}

void addBuffMark(Node* icon, int buffGroup) {
    // Groups 1 to 13 have a mark, from "HP" to "AVOID". Group 0 is the table's blank first entry
    // and is turned away with the numbers outside.
    if (buffGroup < 1 || buffGroup >= static_cast<int>(std::size(BUFF_MARKS))) return;
    constexpr Color3B PALE_GOLD{255, 250, 194};
    auto* label = Label::create({.text = BUFF_MARKS[buffGroup], .font = FONT_NUMBER, .size = 7, .color = PALE_GOLD});
    // Anchored at half its height, the label needs only that half taken off; the further 4 leave a
    // gap at the top.
    addAt(icon, label, {4, Item::ICON_SIZE.height - label->getHeight() / 2 - 4}, ANCHOR_LEFT, Z_LABEL);
}

void addOwnedMark(Node* icon) {
    addAt(icon, Sprite::create("item_bg_owned.png"), {-1, -1}, ANCHOR_BOTTOM_LEFT, Z_OWNED);
}

void addCantEquipCover(Node* icon) {
    auto* cover = Sprite::create("item_bg_cover2.png");
    cover->setPosition(CENTRE);
    cover->setOpacity(64);
    cover->setColor({255, 0, 0});
    // The tag is how removeCantEquipLayer finds this cover later, so both must use the same one.
    icon->addChild(cover, Z_CANT_EQUIP, Item::CANT_EQUIP_TAG);
}

void addUnknownMark(Node* icon, const Item& item) {
    if (item.getType() == "CONSUME") {
        addAt(icon, Sprite::create("gamble_qmark.png"), CENTRE, ANCHOR_CENTER, Z_UNKNOWN);
        return;
    }
    Sprite* mark = nullptr;
    if (item.getPriceType() == "GOLD") mark = ResourceManager::createCoinImage();
    if (item.getPriceType() == "DIAMOND") mark = ResourceManager::createDiamondImage();
    if (!mark) return;
    // Ends any action that the picture came with, so that the mark stands still.
    mark->stopAllActions();
    mark->setScale(0.56f);
    addAt(icon, mark, {Item::ICON_SIZE.width - 9, 8}, ANCHOR_CENTER, Z_UNKNOWN);
}

}  // namespace

std::string Item::getImageFilename() const {
    if (_imgNo > 0) return "item_" + std::to_string(_imgNo) + ".png";
    std::string kind =
        _type == "EQUIP" ? findPictureOf(PART_PICTURES, _part, "head") : findPictureOf(TYPE_PICTURES, _type, "use");
    if (_type == "ETC" && _no == GOLD_BOX) kind += "_box";
    return "item_default_" + kind + ".png";
}

Node* Item::getItemImage(bool showCount, bool showEnchant, bool emptyWhileDragging) const {
    return makeIcon(Sprite::create(PLACE_PICTURE), showCount, showEnchant, emptyWhileDragging);
}

Node* Item::getItemImageScale9Sprite(bool showCount, bool showEnchant, bool emptyWhileDragging) const {
    return makeIcon(NinePatch::create(PLACE_PICTURE, ICON_SIZE), showCount, showEnchant, emptyWhileDragging);
}

Node* Item::makeIcon(Node* icon, bool showCount, bool showEnchant, bool emptyWhileDragging) const {
    // While the item is being dragged, its place is drawn empty, with a picture of its own when
    // the item lies in a character's bag.
    if (emptyWhileDragging && _dragging) return _cNo > 0 ? getEmptyImage_In_Inven() : getEmptyImage();

    icon->setColor(BLACK);
    auto* picture = ResourceManager::createSpriteOrEmpty("item/" + getImageFilename(), ICON_SIZE);
    // An opacity of 70 out of 255 makes the picture pale.
    if (_defaultImg) picture->setOpacity(70);
    addAt(icon, picture, CENTRE, ANCHOR_CENTER, Z_PICTURE);
    addAt(icon, Sprite::create(_defaultImg ? "item_bg.png" : getFrameName(_grade, _magicEnchant)), CENTRE,
          ANCHOR_CENTER, Z_FRAME);

    // An enchanted piece shows its level and nothing from the second branch. Equipment without an
    // enchant, or with showEnchant off, does go on to that branch and can show a count there.
    // Recipes get neither.
    if (_type == "EQUIP" && showEnchant && _enchant > 0) {
        addEnchant(icon, _enchant);
    } else if (_type != "RECIPE") {
        if (_bundle == 1 && showCount) addCount(icon, _count);
        if (_type == "USE" && !_unknown && !_defaultImg) addBuffMark(icon, _desc["buffGroup"].asInt());
    }
    if (_ownerNo != 0) addOwnedMark(icon);
    // Without a character everything counts as fitting, and the check stops there, before level
    // and job are asked for. Otherwise both must fit: level 9 is not enough for an item that needs
    // 10.
    const bool isForMe = !myCharacter() || (myLevel() >= _reqLv && isForJob(myJobNo()));
    // A negative slot number keeps the cover away, even when the item does not fit.
    if (_slotNo >= 0 && !isForMe) addCantEquipCover(icon);
    if (_unknown) addUnknownMark(icon, *this);
    return icon;
}

Sprite* Item::getEmptyImage() {
    return Sprite::create(PLACE_PICTURE);
}
Sprite* Item::getEmptyImage_In_Inven() {
    return Sprite::create("item_empty3.png");
}

Sprite* Item::getEmptyImage_withFrame() {
    auto* cover = Sprite::create("item_cover.png");
    cover->setColor(BLACK);
    addAt(cover, Sprite::create("item_bg.png"), CENTRE, ANCHOR_CENTER, Z_FRAME);
    return cover;
}

// Leaves the other layers as they are, and does nothing when the icon has no cover. Taking off one
// is enough, since makeIcon adds one at most.
void Item::removeCantEquipLayer(Node* icon) {
    if (Node* cover = icon->findChild(CANT_EQUIP_TAG)) cover->removeFromParent();
}

}  // namespace game
