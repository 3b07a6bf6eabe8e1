/*
 * Builds item icons from short JSON records and looks at their direct children: the frames of the
 * sprites, the words of the labels and the cover for items that can't be used. The cover depends
 * on the character held by player(), so the order in which that test sets it matters.
 */
#include "model/Player.h"
#include "toolkit/ItemIcon.h"

#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "model/Character.h"
#include "model/Item.h"
#include "support/game/RecordTest.h"

namespace game {
namespace {

class ItemIconTest : public RecordTest {
protected:
    // Frames are compared by address and not by name, so the icon must have got its frame from the
    // same store as findPicture. Sprites nested deeper are not seen.
    static bool shows(const Node* icon, const std::string& picture) {
        const SpriteFrame* frame = findPicture(picture);
        for (const auto& child : icon->getChildren())
            if (const auto* sprite = dynamic_cast<Sprite*>(child.get()); sprite && sprite->getFrame() == frame)
                return true;
        return false;
    }
    // Icons use two kinds of labels. Their texts are listed together, in the order of the
    // children.
    static std::vector<std::string> labelsOf(const Node* icon) {
        std::vector<std::string> texts;
        for (const auto& child : icon->getChildren()) {
            if (const auto* label = dynamic_cast<Label*>(child.get())) texts.push_back(label->getText());
            if (const auto* label = dynamic_cast<BitmapLabel*>(child.get())) texts.push_back(label->getText());
        }
        return texts;
    }
};

TEST_F(ItemIconTest, ShowsItsStateOnTheIcon) {
    // Grades outside 1 to 5 take the nearest background: 0 gets the first and 77 the fifth. The
    // ending _2 goes with an item without magicEnchant, and an owner or an unknown content shows a
    // picture of its own.
    const std::pair<const char*, const char*> frames[] = {
        {"{'i_grade':3}", "item_bg3_2.png"},      {"{'i_grade':3,'i_magicEnchant':2}", "item_bg3.png"},
        {"{'i_grade':0}", "item_bg1_2.png"},      {"{'i_grade':77}", "item_bg5_2.png"},
        {"{'i_ownerNo':4}", "item_bg_owned.png"}, {"{'i_type':'CONSUME','i_isUnknown':1}", "gamble_qmark.png"},
    };
    for (const auto& [json, picture] : frames)
        EXPECT_TRUE(shows(makeItemIcon(*make<Item>(json), true, true), picture)) << json;

    using Labels = std::vector<std::string>;
    const RefPtr<Item> sword = make<Item>("{'i_type':'EQUIP','i_enchant':5,'i_cnt':1}");
    // The count of 1 is not written on the sword, which leaves the enchantment; with the last
    // argument false that goes too.
    EXPECT_EQ(labelsOf(makeItemIcon(*sword, true, true)), Labels{"+5"});
    EXPECT_EQ(labelsOf(makeItemIcon(*sword, true, false)), Labels{});
    const RefPtr<Item> potion = make<Item>("{'i_type':'USE','i_isBundle':1,'i_cnt':12,'i_desc':'{\\'buffGroup\\':3}'}");
    // The count shows because it is a bundle, and ATK comes from the buffGroup inside the JSON
    // text of i_desc. The extra parentheses keep the macro from splitting its arguments at the
    // comma between the braces.
    EXPECT_EQ(labelsOf(makeItemIcon(*potion, true, true)), (Labels{"12", "ATK"}));
}

TEST_F(ItemIconTest, IsCoveredForWhomCannotUseIt) {
    const auto isCovered = [](const char* json) {
        return makeItemIcon(*make<Item>(json), true, true)->findChild(CANT_EQUIP_TAG) != nullptr;
    };
    // No character is set yet, so there is nobody who could fail the level.
    EXPECT_FALSE(isCovered("{'i_reqLevel':11}"));
    player().setCharacter(make<Character>("{'c_level':10}"));
    EXPECT_TRUE(isCovered("{'i_reqLevel':11}"));
    // The same level 11 is asked of a character at level 10, but slot -1 leaves the icon
    // uncovered. A required level equal to the character's own is enough.
    EXPECT_FALSE(isCovered("{'i_reqLevel':11,'i_slotNo':-1}"));
    EXPECT_FALSE(isCovered("{'i_reqLevel':10}"));
    EXPECT_TRUE(isCovered("{'i_useJob':2}"));

    Node* icon = makeItemIcon(*make<Item>("{'i_useJob':2}"), true, true);
    removeCantEquipCover(icon);
    // A second removal finds no cover and must do no harm.
    removeCantEquipCover(icon);
    EXPECT_FALSE(icon->findChild(CANT_EQUIP_TAG));
}

}  // namespace
}  // namespace game
