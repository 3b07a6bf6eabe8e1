#include "model/Me.h"
#include "model/Player.h"
#include "session/PlayerUpdates.h"

#include "model/Character.h"
#include "model/Guild.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class Wallet : public Screen {
public:
    static Wallet* create() { return make<Wallet>(); }
    void refreshWallet() override { shown = player().getGold(); }
    int64_t shown = 0;
};

class PlayerUpdatesTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        player().setCharacter(Character::create());
        player().setGold(100);
        player().setDiamond(10);
    }
    void TearDown() override {
        GameTest::TearDown();
        player().setGuildPoepleList({});
    }
    static void reply(const std::string& key, const std::string& more, int result = 1) {
        receive(R"({"mKey": "common", "result": )" + std::to_string(result) + R"(, "sKey": ")" + key + "\"" + more +
                "}");
    }
};

TEST_F(PlayerUpdatesTest, ShowsWhatIsPaidAndReceivedEverywhere) {
    Wallet* shop = show(Wallet::create());
    Wallet* bag = show(Wallet::create());
    constexpr struct {
        const char* key;
        const char* more;
        int result;
        int64_t gold;
        int64_t diamond;
    } CASES[] = {
        {"buyShopItem", R"(, "gold": 70)", 1, 70, 10},
        {"receivePost", R"(, "gold": 100, "changedGold": 5, "changedDiamond": 2)", 1, 105, 12},
        {"checkBingo", R"(, "changedGold": -30)", 1, 75, 12},
        {"buyShopItem", R"(, "gold": 1)", 0, 75, 12},
        {"getShopPrices", R"(, "gold": 1)", 1, 75, 12},
    };
    for (const auto& [key, more, result, gold, diamond] : CASES) {
        SCOPED_TRACE(key);
        reply(key, more, result);
        EXPECT_EQ(player().getGold(), gold);
        EXPECT_EQ(player().getDiamond(), diamond);
        EXPECT_EQ(shop->shown, gold);
        EXPECT_EQ(bag->shown, gold);
    }
}

TEST_F(PlayerUpdatesTest, RefreshesStamina) {
    Character* me = myCharacter();
    me->setFatigue(20);
    reply("buyShopItem", R"(, "currentFatigue": 60)");
    EXPECT_EQ(me->getFatigue(), 20);
    reply("buyShopItem", R"(, "addFatigue": 1, "currentFatigue": 60)");
    EXPECT_EQ(me->getFatigue(), 60);
    reply("useConsumeItem", R"(, "currentFatigue": 90)");
    EXPECT_EQ(me->getFatigue(), 90);
}

TEST_F(PlayerUpdatesTest, AddsCountsOfAnySize) {
    reply("getBadgeInfo", R"(, "achievementCountList": [{"ach_type": "DAILY", "cnt": 2147483647},
        {"ach_type": "JOB", "cnt": 2147483647}, {"ach_type": "COMMON", "cnt": -5}])");
    EXPECT_EQ(player().achievementTabCnt[TAB_COMMON], 0);
    EXPECT_GT(player().getCompleteAchievementCnt(), player().achievementTabCnt[TAB_JOB]);
}

TEST_F(PlayerUpdatesTest, FollowsTheGuild) {
    const auto online = [] {
        std::string numbers;
        for (const GuildPerson& person : player().getGuildPeopleList())
            if (person.isOnline) numbers += std::to_string(person.character->getNo());
        return numbers;
    };
    reply("getGuildPeopleForVillageMap",
          R"(, "guildPeople": [{"c_no": 5, "is_online": 1}, {"c_no": 6, "is_online": 0}])");
    EXPECT_EQ(online(), "5");
    reply("updateGuildPeople", R"(, "type": "update", "cNo": 6, "isOnline": 1, "channelNo": 2)");
    EXPECT_EQ(online(), "56");
    reply("updateGuildPeople", R"(, "type": "add", "cNo": 7, "cName": "Naru", "isOnline": 1)");
    EXPECT_EQ(online(), "567");
    reply("updateGuildPeople", R"(, "type": "remove", "cNo": 8)");
    reply("updateGuildPeople", R"(, "type": "remove", "cNo": 5)");
    EXPECT_EQ(online(), "67");
    player().guildReqCount = 2;
    reply("dropOutGuild", "");
    EXPECT_EQ(online(), "");
    EXPECT_EQ(player().guildReqCount, 0);
    reply("createGuild", R"(, "gold": 3, "guildInfo": {"g_no": 7})");
    EXPECT_EQ(myCharacter()->getGuild()->getNo(), 7);
    EXPECT_EQ(player().getGold(), 3);
}

}  // namespace
}  // namespace game
