#include <gtest/gtest.h>

#include "engine/storage/Settings.h"
#include "records/ClearTeamDetailPopup.h"
#include "records/EventBanner.h"
#include "records/RewardDetailPopup.h"
#include "road/Villager.h"
#include "village/MenuLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// The halls of honor and of achievements, on the real server.
class RankingRoadTest : public ::testing::Test, protected Villager {
protected:
    template <class P>
    void lookAt(const char* key) {
        ASSERT_TRUE(player.tapTextKey(key));
        ASSERT_TRUE(player.waitFor([this] { return player.find<P>() != nullptr; }));
        player.run(1);
        player.saveScreenshot(std::string("ranking ") + key);
        player.pressBackKey();
    }
};

TEST_F(RankingRoadTest, FindsCompanyAndClaimsARewardForTheLevel) {
    startWithAccount();
    for (const char* guide : {"honorGuide", "achievementGuide"}) Settings::getInstance()->setBool(guide, true);
    player.post("/test/account", R"({"id": "garam", "characters": [{"no": 905, "slotNo": 1, "name": "가람", "job": 1,
        "level": 10, "exp": 900, "fatigue": 50, "skillPoint": 1, "skills": {}, "talents": {}, "clearedDungeons": [],
        "bagSlots": 20, "items": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    player.run(1);

    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_HONOR, 1);
    ASSERT_TRUE(player.waitForTextKey("0106"));
    player.saveScreenshot("ranking clears");
    lookAt<RewardDetailPopup>("0102");
    lookAt<ClearTeamDetailPopup>("0106");

    menu->openTab(2);
    ASSERT_TRUE(player.waitForTextKey("0102"));
    player.run(1);
    player.saveScreenshot("ranking honor");
    // The hunt runs on some days only.
    menu->openTab(4);
    ASSERT_TRUE(player.waitFor([this] { return player.find<EventBanner>() != nullptr; }));
    player.run(1);
    player.saveScreenshot("ranking hunt");
    menu->close();
    player.run(1);

    VillageScene::find()->openMenu(STRUCTURE_ACHIEVEMENT, 2);
    ASSERT_NO_FATAL_FAILURE(claimAchievement());
}

}  // namespace
}  // namespace game
