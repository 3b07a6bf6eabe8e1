/*
 * Lets a rich enough character found a guild and take in a member, then checks the price and the
 * number of members on the guild's page. Founding has to come first, as there is nothing to
 * recruit for without a guild.
 */
#include <gtest/gtest.h>

#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "road/Villager.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// A lone player founds a guild on the real server, and leads those who come.
class GuildRoadTest : public ::testing::Test, protected Villager {
protected:
    void openTab(int tab) {
        gamer.find<MenuLayer>()->openTab(tab);
        gamer.run(1);
    }
};

TEST_F(GuildRoadTest, FoundsAGuildAndLeadsIt) {
    startOnOwnDevice();
    for (const char* guide : {"VillageGuide", "guildGuide"}) Settings::getInstance()->setBool(guide, true);
    gamer.post("/test/account", R"({"id": "garam", "gold": 12000, "characters": [
        {"no": 5001, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    gamer.run(1);

    VillageScene::find()->openMenu(STRUCTURE_GUILD);
    gamer.run(1);
    ASSERT_NO_FATAL_FAILURE(foundGuild("우리길드"));
    ASSERT_TRUE(gamer.waitForText("우리길드"));
    // Founding costs 10000, which leaves 2000 of the 12000 gold.
    EXPECT_EQ(player().getGold(), 2000);
    gamer.run(1);
    gamer.saveScreenshot("guild founded");

    ASSERT_NO_FATAL_FAILURE(recruitMember());
    openTab(1);
    // The founder and the one recruit make 2. The label comes from the game's own texts, so the
    // check does not depend on the language.
    ASSERT_TRUE(gamer.waitForText(text("guildMembers") + " 2"));
    gamer.saveScreenshot("guild members");
}

}  // namespace
}  // namespace game
