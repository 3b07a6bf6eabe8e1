/*
 * Plays a character's menu and rating of others through the real interface, against a server whose
 * account is set up by a posted JSON state. The dressing test moves things from the bag onto the
 * character sheet and back, and judges by what the bag and the sheet then show. The rating test
 * goes by the words that appear. Screen points are either derived from the open layers or fixed,
 * so the screens must stand still before they are tapped.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "engine/storage/Settings.h"
#include "growth/CharacterLayer.h"
#include "growth/ItemPlaces.h"
#include "inventory/InvenLayer.h"
#include "model/StructureNo.h"
#include "road/Villager.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// One's own character and those of others, on the real server.
class CharacterRoadTest : public ::testing::Test, protected Villager {
protected:
    void enter() {
        startOnOwnDevice();
        Settings::getInstance()->setBool("characterInfoGuide", true);
        gamer.post("/test/account", R"({"id": "garam", "gold": 100, "characters": [
            {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20, "items": [
                {"rNo": 501, "no": 34, "count": 1, "slotNo": 1}, {"rNo": 502, "no": 51, "count": 12, "slotNo": 2}]}]})");
        // An ASSERT only leaves the function it stands in, so calls that may fail are wrapped for
        // the caller to stop as well.
        ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    }
    // The inventory must be open, as the layer is used without a check; waiting code asks for the
    // layer first.
    const ItemTableLayer* things() const { return gamer.find<InvenLayer>()->getItemTable(); }
    Vec2 slotOf(int slot) const { return centreOf(things()->getSlotRect(slot)); }
};

TEST_F(CharacterRoadTest, DressesAndIsPreparedForTheBattle) {
    ASSERT_NO_FATAL_FAILURE(enter());
    VillageScene::find()->openMenu(STRUCTURE_CHARACTER);
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<InvenLayer>() && things()->getShownItem(1); }));
    gamer.run(1);
    const Rect sheet = getStageRect(gamer.find<CharacterLayer>()->getDropArea());

    ASSERT_NO_FATAL_FAILURE(wear(34));
    gamer.saveScreenshot("dressed");

    constexpr Vec2 THIRD_QUICK_SLOT{111, 42};
    const Vec2 quickSlot = sheet.origin + THIRD_QUICK_SLOT;
    gamer.carry(slotOf(1), quickSlot - Vec2{0, 20});
    // The button must both cover the slot's point and hang directly below an ItemPlaces, so other
    // buttons at that point don't count.
    const auto isPrepared = [&] {
        const auto buttons = gamer.findAll<RVKControlButton>();
        return std::ranges::any_of(buttons, [&](const RVKControlButton* button) {
            return dynamic_cast<const ItemPlaces*>(button->getParent()) && button->containsStagePoint(quickSlot);
        });
    };
    ASSERT_TRUE(gamer.waitFor(isPrepared));
    EXPECT_FALSE(things()->getShownItem(1));
    gamer.saveScreenshot("prepared");
    gamer.tap(quickSlot);
    gamer.run(1);
    EXPECT_TRUE(gamer.tapTextKey("0544"));
    // Slots count from 0 here: the twelve pieces began in slot 1 and return to slot 0, which
    // became free when item 34 was put on.
    EXPECT_TRUE(
        gamer.waitFor([this] { return things()->getShownItem(0) && things()->getShownItem(0)->getCount() == 12; }));
}

TEST_F(CharacterRoadTest, FindsAndRatesOthers) {
    ASSERT_NO_FATAL_FAILURE(enter());
    ASSERT_TRUE(gamer.tapTextKey("0716"));
    ASSERT_TRUE(gamer.waitForText("참여"));
    gamer.run(1);
    gamer.saveScreenshot("best rated");
    gamer.tapText("참여");
    ASSERT_TRUE(gamer.waitForTextKey("0725"));
    gamer.run(1);
    gamer.tap(Vec2{363, 174});  // the fourth star
    EXPECT_TRUE(gamer.waitForTextKey("0724"));
    gamer.saveScreenshot("rated");
}

}  // namespace
}  // namespace game
