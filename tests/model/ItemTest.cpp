#include "core/Texts.h"
#include "model/Item.h"
#include "model/Player.h"

#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/RecordTest.h"
#include "support/FindText.h"

namespace game {
namespace {

class ItemTest : public RecordTest {
protected:
    static bool shows(const Node* icon, const std::string& picture) {
        const SpriteFrame* frame = findPicture(picture);
        for (const auto& child : icon->getChildren())
            if (const auto* sprite = dynamic_cast<Sprite*>(child.get()); sprite && sprite->getFrame() == frame)
                return true;
        return false;
    }
    static std::vector<std::string> labelsOf(const Node* icon) {
        std::vector<std::string> texts;
        for (const auto& child : icon->getChildren())
            if (const std::string* shown = getShownText(child)) texts.push_back(*shown);
        return texts;
    }
};

TEST_F(ItemTest, ReadsListsAndTextsWithinTexts) {
    auto item = make<Item>(
        "{'i_no':7,'i_price':3000000000,'i_orgAbil':'|12|0|','i_optAbil':'|3|8|','i_dura':5,"
        "'i_desc':'{\\'buffGroup\\':3}','materialList':[{'i_no':4,'i_name':'Ore','i_cnt':2}],"
        "'setItems':[{'i_no':1,'isEquip':1},{'i_no':2,'isEquip':0}]}");
    item->setJsonData(parse("{'setItems':[{'i_no':1,'isEquip':0},{'i_no':2,'isEquip':1}],'i_grade':3}"));
    EXPECT_EQ(item->getPrice(), 3'000'000'000);
    EXPECT_EQ(item->getOrgAbilList(), (std::vector{12, 0}));
    EXPECT_EQ(item->getDesc()["buffGroup"].asInt(), 3);
    ASSERT_EQ(item->getMaterialList().size(), 1u);
    EXPECT_EQ(item->getMaterialList()[0].name, "Ore");
    ASSERT_EQ(item->getSetItemList().size(), 2u);
    EXPECT_TRUE(item->getSetItemList()[1].isEquip);

    item->setOptValueList({1, 2});
    const RefPtr<Item> copy = Item::clone(*item);
    EXPECT_EQ(copy->getOptAbilList(), (std::vector{3, 8}));
    EXPECT_EQ(copy->getGrade(), 3);
    EXPECT_TRUE(copy->getOptValueList().empty());
    EXPECT_EQ(copy->getEnchantDurability(), -1);
}

TEST_F(ItemTest, TellsWhereItComesFromAndItsMagic) {
    auto item = make<Item>(
        "{'i_isDrop':1,'i_isSale':2,'i_belong':2,'m_grade':3,'m_name':'Wolf','m_desc':'STR +5','m_part':'HAND'}");
    EXPECT_TRUE(item->getIsDrop());
    EXPECT_FALSE(item->getIsSale());
    EXPECT_EQ(item->getBelong(), 2);
    EXPECT_EQ(item->getMGrade(), 3);
    EXPECT_EQ(item->getMName() + item->getMDesc() + item->getMPart(), "WolfSTR +5HAND");
    const RefPtr<Item> copy = Item::clone(*item);
    EXPECT_TRUE(copy->getIsDrop());
    EXPECT_EQ(copy->getMGrade(), 0);
    EXPECT_EQ(copy->getMName() + copy->getMDesc() + copy->getMPart(), "errorerrorerror");
}

TEST_F(ItemTest, NamesItself) {
    EXPECT_EQ(Item::create()->getName(), "error");
    EXPECT_EQ(make<Item>("{'i_name':''}")->getName(), text("0068"));
    EXPECT_EQ(make<Item>("{'i_type':'EQUIP','i_part':'HAND'}")->getTypeName(),
              text("0476") + " (" + text("0262") + ")");
    EXPECT_EQ(make<Item>("{'i_type':'MATERIAL','i_no':300}")->getPartString(), text("0656"));
    EXPECT_EQ(make<Item>("{'i_type':'MATERIAL','i_no':400}")->getPartString(), text("0488"));
    EXPECT_EQ(make<Item>("{'i_grade':9}")->getGradeName(), "error");
    EXPECT_EQ(make<Item>("{'i_grade':9}")->getGradeColor(), BLACK);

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
        EXPECT_EQ(make<Item>(c.json)->getCanAuctionReal(), c.sellable) << c.json;
        EXPECT_EQ(make<Item>(c.json)->getCanAuctionName(), c.name) << c.json;
    }
}

TEST_F(ItemTest, ChoosesItsPicture) {
    const std::pair<const char*, const char*> cases[] = {
        {"{'i_imgNo':12,'i_type':'EQUIP'}", "item_12.png"},
        {"{'i_type':'EQUIP','i_part':'NECK'}", "item_default_neck.png"},
        {"{'i_type':'EQUIP','i_part':'TAIL'}", "item_default_head.png"},
        {"{'i_type':'ETC','i_no':1036}", "item_default_gold.png"},
        {"{'i_type':'ETC','i_no':1044}", "item_default_gold_box.png"},
        {"{'i_type':'FRING'}", "item_default_use.png"},
    };
    for (const auto& [json, picture] : cases) EXPECT_EQ(make<Item>(json)->getImageFilename(), picture) << json;
}

TEST_F(ItemTest, ShowsItsStateOnTheIcon) {
    const std::pair<const char*, const char*> frames[] = {
        {"{'i_grade':3}", "item_bg3_2.png"},      {"{'i_grade':3,'i_magicEnchant':2}", "item_bg3.png"},
        {"{'i_grade':0}", "item_bg1_2.png"},      {"{'i_grade':77}", "item_bg5_2.png"},
        {"{'i_ownerNo':4}", "item_bg_owned.png"}, {"{'i_type':'CONSUME','i_isUnknown':1}", "gamble_qmark.png"},
    };
    for (const auto& [json, picture] : frames)
        EXPECT_TRUE(shows(make<Item>(json)->getItemImage(true, true), picture)) << json;

    using Labels = std::vector<std::string>;
    const RefPtr<Item> sword = make<Item>("{'i_type':'EQUIP','i_enchant':5,'i_cnt':1}");
    EXPECT_EQ(labelsOf(sword->getItemImage(true, true)), Labels{"+5"});
    EXPECT_EQ(labelsOf(sword->getItemImage(true, false)), Labels{});
    const RefPtr<Item> potion = make<Item>("{'i_type':'USE','i_isBundle':1,'i_cnt':12,'i_desc':'{\\'buffGroup\\':3}'}");
    EXPECT_EQ(labelsOf(potion->getItemImage(true, true)), (Labels{"12", "ATK"}));

    potion->setIsDragging(true);
    EXPECT_EQ(potion->getItemImage(true, true, true)->getChildrenCount(), 0);
}

TEST_F(ItemTest, IsCoveredForWhomCannotUseIt) {
    const auto isCovered = [](const char* json) {
        return make<Item>(json)->getItemImage(true, true)->findChild(Item::CANT_EQUIP_TAG) != nullptr;
    };
    EXPECT_FALSE(isCovered("{'i_reqLevel':11}"));
    player().setCharacter(make<Character>("{'c_level':10}"));
    EXPECT_TRUE(isCovered("{'i_reqLevel':11}"));
    EXPECT_FALSE(isCovered("{'i_reqLevel':11,'i_slotNo':-1}"));
    EXPECT_FALSE(isCovered("{'i_reqLevel':10}"));
    EXPECT_TRUE(isCovered("{'i_useJob':2}"));

    Node* icon = make<Item>("{'i_useJob':2}")->getItemImage(true, true);
    Item::removeCantEquipLayer(icon);
    Item::removeCantEquipLayer(icon);
    EXPECT_FALSE(icon->findChild(Item::CANT_EQUIP_TAG));
}

}  // namespace
}  // namespace game
