/*
 * Opens the menus for honor and achievements and checks that their tabs fill and their popups
 * appear. The account is posted and the guide settings are written before the village is entered.
 * The tabs of the first menu are then visited through one menu pointer, which is closed before the
 * second menu opens and a reward is claimed.
 */
#include <gtest/gtest.h>

#include "engine/storage/Settings.h"
#include "model/StructureNo.h"
#include "records/ClearTeamDetailPopup.h"
#include "records/EventBanner.h"
#include "records/RewardDetailPopup.h"
#include "road/Villager.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// The halls of honor and of achievements, on the real server.
class RankingRoadTest : public ::testing::Test, protected Villager {
protected:
    // P is the popup that a tap on the text must open. It is left with the back key, so the menu
    // below is there for the next call. The key also names the screenshot: "0102" gives "ranking
    // 0102".
    template <class P>
    void lookAt(const char* key) {
        ASSERT_TRUE(gamer.tapTextKey(key));
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<P>() != nullptr; }));
        gamer.run(1);
        gamer.saveScreenshot(std::string("ranking ") + key);
        gamer.pressBackKey();
    }
};

TEST_F(RankingRoadTest, FindsCompanyAndClaimsARewardForTheLevel) {
    startOnOwnDevice();
    for (const char* guide : {"honorGuide", "achievementGuide"}) Settings::getInstance()->setBool(guide, true);
    gamer.post("/test/account", R"({"id": "garam", "characters": [{"no": 905, "slotNo": 1, "name": "가람", "job": 1,
        "level": 10, "exp": 900, "fatigue": 50, "skillPoint": 1, "skills": {}, "talents": {}, "clearedDungeons": [],
        "bagSlots": 20, "items": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    gamer.run(1);

    // The returned menu is kept to switch tabs without reopening the building; it is not used
    // after close().
    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_HONOR, 1);
    ASSERT_TRUE(gamer.waitForTextKey("0106"));
    gamer.saveScreenshot("ranking clears");
    lookAt<RewardDetailPopup>("0102");
    lookAt<ClearTeamDetailPopup>("0106");

    menu->openTab(2);
    ASSERT_TRUE(gamer.waitForTextKey("0102"));
    gamer.run(1);
    gamer.saveScreenshot("ranking honor");
    // The hunt runs on some days only.
    menu->openTab(4);
    // The banner is the sign that the tab has filled, as it can be expected even when no hunt is
    // running.
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<EventBanner>() != nullptr; }));
    gamer.run(1);
    gamer.saveScreenshot("ranking hunt");
    menu->close();
    gamer.run(1);

    VillageScene::find()->openMenu(STRUCTURE_ACHIEVEMENT, 2);
    ASSERT_NO_FATAL_FAILURE(claimAchievement());
}

}  // namespace
}  // namespace game
