/*
 * Checks what an Item reads from JSON, what its clone takes over, and which names, colours and
 * pictures it derives from its fields. Fields that are missing or out of range lead to fallbacks
 * such as "error", BLACK or a default picture, so the screens have something to show. Expected
 * names come from text(), which keeps the tests independent of the wording.
 */
#include "core/Texts.h"
#include "model/Item.h"

#include "support/game/RecordTest.h"

namespace game {
namespace {

using ItemTest = RecordTest;

TEST_F(ItemTest, ReadsListsAndTextsWithinTexts) {
    // The price is larger than 32 bits can hold, and i_desc is a text that itself contains JSON.
    auto item = make<Item>(
        "{'i_no':7,'i_price':3000000000,'i_orgAbil':'|12|0|','i_optAbil':'|3|8|','i_dura':5,"
        "'i_desc':'{\\'buffGroup\\':3}','materialList':[{'i_no':4,'i_name':'Ore','i_cnt':2}],"
        "'setItems':[{'i_no':1,'isEquip':1},{'i_no':2,'isEquip':0}]}");
    // The second object replaces the set items instead of adding to them, so there are still two,
    // now with the second one worn. Price and options are absent from it and stay.
    item->setJsonData(parse("{'setItems':[{'i_no':1,'isEquip':0},{'i_no':2,'isEquip':1}],'i_grade':3}"));
    EXPECT_EQ(item->getPrice(), 3'000'000'000);
    EXPECT_EQ(item->getOriginalOptionList(), (std::vector{12, 0}));
    EXPECT_EQ(item->getDesc()["buffGroup"].asInt(), 3);
    ASSERT_EQ(item->getMaterialList().size(), 1u);
    EXPECT_EQ(item->getMaterialList()[0].name, "Ore");
    ASSERT_EQ(item->getSetItemList().size(), 2u);
    EXPECT_TRUE(item->getSetItemList()[1].isEquip);

    // The clone takes over the options and the grade but not these values, which were set by hand.
    item->setOptionValueList({1, 2});
    const RefPtr<Item> copy = Item::clone(*item);
    EXPECT_EQ(copy->getOptionList(), (std::vector{3, 8}));
    EXPECT_EQ(copy->getGrade(), 3);
    EXPECT_TRUE(copy->getOptionValueList().empty());
    EXPECT_EQ(copy->getEnchantDurability(), -1);
}

TEST_F(ItemTest, TellsWhereItComesFromAndItsMagic) {
    auto item = make<Item>(
        "{'i_isDrop':1,'i_isSale':2,'i_belong':2,'m_grade':3,'m_name':'Wolf','m_desc':'STR +5','m_part':'HAND'}");
    EXPECT_TRUE(item->isDropped());
    // Here i_isSale is 2, which does not count as being on sale.
    EXPECT_FALSE(item->isOnSale());
    EXPECT_EQ(item->getBinding(), 2);
    EXPECT_EQ(item->getMagicGrade(), 3);
    EXPECT_EQ(item->getMagicName() + item->getMagicDesc() + item->getMagicPart(), "WolfSTR +5HAND");
    // Where the item was dropped survives cloning, but its magic does not: the grade returns to 0
    // and the three texts to "error".
    const RefPtr<Item> copy = Item::clone(*item);
    EXPECT_TRUE(copy->isDropped());
    EXPECT_EQ(copy->getMagicGrade(), 0);
    EXPECT_EQ(copy->getMagicName() + copy->getMagicDesc() + copy->getMagicPart(), "errorerrorerror");
}

TEST_F(ItemTest, NamesItself) {
    // An item that has read nothing is called "error", while one whose name arrived empty gets a
    // text of its own.
    EXPECT_EQ(Item::create()->getName(), "error");
    EXPECT_EQ(make<Item>("{'i_name':''}")->getName(), text("0068"));
    EXPECT_EQ(make<Item>("{'i_type':'EQUIP','i_part':'HAND'}")->getTypeName(),
              text("0476") + " (" + text("0262") + ")");
    // For materials the part name depends on the item number, as these two differ in nothing else.
    EXPECT_EQ(make<Item>("{'i_type':'MATERIAL','i_no':300}")->getPartName(), text("0656"));
    EXPECT_EQ(make<Item>("{'i_type':'MATERIAL','i_no':400}")->getPartName(), text("0488"));
    EXPECT_EQ(make<Item>("{'i_grade':9}")->getGradeName(), "error");
    EXPECT_EQ(make<Item>("{'i_grade':9}")->getGradeColor(), BLACK);

    // Binding blocks a sale once an owner is set: i_belong 1 alone can still be auctioned, with
    // i_ownerNo 5 it cannot. An unknown item can be sold even with i_canAuction 0 and shows no
    // text. A value of 2 is neither yes nor no, so it is not sellable and has no text either.
    struct Case {
        const char* json;
        bool sellable;
        std::string name;
    } cases[] = {
        {"{'i_canAuction':1}", true, text("0515")},
        {"{'i_canAuction':0}", false, text("0514")},
        {"{'i_canAuction':1,'i_belong':1,'i_ownerNo':5}", false, text("0514")},
        {"{'i_canAuction':1,'i_belong':1}", true, text("0515")},
        {"{'i_canAuction':0,'i_isUnknown':1}", true, ""},
        {"{'i_canAuction':2}", false, ""},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(make<Item>(c.json)->canBeAuctioned(), c.sellable) << c.json;
        EXPECT_EQ(make<Item>(c.json)->getAuctionText(), c.name) << c.json;
    }
}

TEST_F(ItemTest, ChoosesItsPicture) {
    // A picture number comes before everything else. Without one, the part chooses the picture of
    // equipment, and the unknown part TAIL falls back to the head. Two ETC numbers have gold
    // pictures of their own.
    const std::pair<const char*, const char*> cases[] = {
        {"{'i_imgNo':12,'i_type':'EQUIP'}", "item_12.png"},
        {"{'i_type':'EQUIP','i_part':'NECK'}", "item_default_neck.png"},
        {"{'i_type':'EQUIP','i_part':'TAIL'}", "item_default_head.png"},
        {"{'i_type':'ETC','i_no':1036}", "item_default_gold.png"},
        {"{'i_type':'ETC','i_no':1044}", "item_default_gold_box.png"},
        {"{'i_type':'FRING'}", "item_default_use.png"},
    };
    for (const auto& [json, picture] : cases) EXPECT_EQ(make<Item>(json)->getImageFileName(), picture) << json;
}

}  // namespace
}  // namespace game
