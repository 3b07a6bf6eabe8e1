/*
 * Feeds simulated server messages to the game and checks what they change in the player: money,
 * stamina, skill points, badge and post counts, invitations and guild. A test sends a request
 * first where the effect of the answer hangs on having asked; then the JSON is delivered and the
 * assertions read player() or myCharacter(). SetUp starts each test with a new character, 100 gold
 * and 10 diamonds. Within a test the steps build on each other, so they can't be reordered without
 * working out the expected values anew.
 */
#include "model/Me.h"
#include "model/Player.h"
#include "session/PlayerUpdates.h"

#include "model/Character.h"
#include "model/Guild.h"
#include "network/BingoRequests.h"
#include "network/CharacterSelectRequests.h"
#include "network/CommonRequests.h"
#include "network/GuildRequests.h"
#include "network/PostRequests.h"
#include "network/ShopRequests.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

// Copies the gold only when it is told to refresh, so a refresh that fails to reach this screen
// shows up as an old number in shown.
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
        // Empties the list that FollowsTheGuild fills, so that the next test doesn't begin with
        // its people.
        player().setGuildPeopleList({});
    }
};

TEST_F(PlayerUpdatesTest, ShowsWhatIsPaidAndReceivedEverywhere) {
    Wallet* shop = show(Wallet::create());
    Wallet* bag = show(Wallet::create());
    // The rows run in order on one player, and each expects the running total. A plain "gold"
    // replaces the amount and "changedGold" is then added to it: the post sets 100 and adds 5,
    // which gives 105, and the diamonds go from 10 to 12. The second copy has no request behind it
    // and adds nothing. The sale list was asked for, yet its "gold" of 1 is ignored, so the key of
    // the answer matters too.
    const struct {
        void (*ask)();
        const char* key;
        const char* content;
        bool isRefused;
        int64_t gold;
        int64_t diamond;
    } CASES[] = {
        {[] { request::buyItem(1, 1); }, "buyShopItem", R"({"gold": 70})", false, 70, 10},
        {[] { request::receivePost(1); }, "receivePost", R"({"gold": 100, "changedGold": 5, "changedDiamond": 2})",
         false, 105, 12},
        {[] {}, "receivePost", R"({"changedGold": 5})", false, 105, 12},  // a second copy
        {[] { request::checkBingo(1); }, "checkBingo", R"({"changedGold": -30})", false, 75, 12},
        {[] { request::buyItem(1, 1); }, "buyShopItem", R"({"gold": 1})", true, 75, 12},
        {[] { request::getSaleItemList(1, 1); }, "getSaleItemList", R"({"gold": 1})", false, 75, 12},
        {[] { request::useConsumeItem(1); }, "useConsumeItem", R"({"gold": 10000})", false, 10000, 12},
        {[] { request::addCharacterSlot(0); }, "addCharacterSlot", R"({"diamond": 4})", false, 10000, 4},
    };
    for (const auto& [ask, key, content, isRefused, gold, diamond] : CASES) {
        SCOPED_TRACE(key);
        ask();
        // A refusal carries the same kind of content as an answer, which proves that its gold of 1
        // is not taken over.
        receive(isRefused ? makeRefusal(key, "no", content) : makeAnswer(key, content));
        EXPECT_EQ(player().getGold(), gold);
        EXPECT_EQ(player().getDiamond(), diamond);
        // Both screens have to follow, not just the one shown last.
        EXPECT_EQ(shop->shown, gold);
        EXPECT_EQ(bag->shown, gold);
    }
}

TEST_F(PlayerUpdatesTest, RefreshesStamina) {
    Character* me = myCharacter();
    me->setFatigue(20);
    request::buyItem(1, 1);
    answer("buyShopItem", R"({"currentFatigue": 60})");
    // The answer to a purchase changes the stamina only if "addFatigue" comes with it: 20 stays
    // here and becomes 60 below. That of useConsumeItem needs no such mark.
    EXPECT_EQ(me->getFatigue(), 20);
    request::buyItem(1, 1);
    answer("buyShopItem", R"({"addFatigue": 1, "currentFatigue": 60})");
    EXPECT_EQ(me->getFatigue(), 60);
    answer("useConsumeItem", R"({"currentFatigue": 90})");
    EXPECT_EQ(me->getFatigue(), 90);
}

TEST_F(PlayerUpdatesTest, CountsThePointOfEachSkillStep) {
    Character* me = myCharacter();
    me->setSkillPoint(4);
    answer("upgradeSkill");
    // Without a number in the answer one point is taken off, 4 to 3. With one, the server's number
    // wins: counting down would give 2 below, not 1.
    EXPECT_EQ(me->getSkillPoint(), 3);
    answer("upgradeSkill", R"({"skillPoint": 1})");
    EXPECT_EQ(me->getSkillPoint(), 1);
    refuse("upgradeSkill");
    EXPECT_EQ(me->getSkillPoint(), 1);
}

TEST_F(PlayerUpdatesTest, AddsCountsOfAnySize) {
    answer("getBadgeInfo", R"({"achievementCountList": [{"ach_type": "DAILY", "cnt": 2147483647},
        {"ach_type": "JOB", "cnt": 2147483647}, {"ach_type": "COMMON", "cnt": -5}]})");
    // A negative count is kept as 0. The two largest int values must add up to more than one of
    // them, which a sum that wraps around in 32 bits would not.
    EXPECT_EQ(player().achievementTabCounts[TAB_COMMON], 0);
    EXPECT_GT(player().getCompleteAchievementCount(), player().achievementTabCounts[TAB_JOB]);
    answer("getPostList", R"({"newPostCount": 2147483647})");
    announce("news", R"({"addPost": 1})");
    // One more post on top of the largest int must not turn the count negative.
    EXPECT_GT(player().getUnreadPostCount(), 0);
    player().setUnreadPostCount(0);
}

TEST_F(PlayerUpdatesTest, KnowsWhichInvitationsStillHold) {
    player().setInvitations({3, 4, 5});
    answer("enterRoom", R"({"roomInfo": {"roomNo": 4}})");
    // Entering room 4 uses up its invitation and leaves the others. A list from the server then
    // replaces what is known: 3 goes, 5 stays, 6 is new.
    EXPECT_EQ(player().getInvitations(), (std::vector<int>{3, 5}));
    answer("getInviteList", R"({"inviteList": [{"roomNo": 5}, {"roomNo": 6}]})");
    EXPECT_EQ(player().getInvitations(), (std::vector<int>{5, 6}));
    answer("getInviteList", R"({"inviteList": []})");
    EXPECT_TRUE(player().getInvitations().empty());
}

TEST_F(PlayerUpdatesTest, HearsOfTheGuildOnEnteringTheVillage) {
    answer("enterVillage", R"({"guildInfo": {"g_no": 7}})");
    EXPECT_EQ(myCharacter()->getGuild()->getNo(), 7);
    answer("enterVillage", R"({"isTutorial": 1})");
    // An answer without "guildInfo" says nothing about the guild, so 7 stays. Number 0 is what
    // takes the player out, and even then getGuild() gives an object to ask.
    EXPECT_EQ(myCharacter()->getGuild()->getNo(), 7);
    answer("enterVillage", R"({"guildInfo": {"g_no": 0}})");
    EXPECT_EQ(myCharacter()->getGuild()->getNo(), 0);
}

TEST_F(PlayerUpdatesTest, FollowsTheGuild) {
    // Strings the numbers of those online together in list order: "56" means characters 5 and 6.
    const auto online = [] {
        std::string numbers;
        for (const GuildPerson& person : player().getGuildPeopleList())
            if (person.isOnline) numbers += std::to_string(person.character->getNo());
        return numbers;
    };
    answer("getGuildPeopleForVillageMap",
           R"({"guildPeople": [{"c_no": 5, "is_online": 1}, {"c_no": 6, "is_online": 0}]})");
    EXPECT_EQ(online(), "5");
    answer("updateGuildPeople", R"({"type": "update", "cNo": 6, "isOnline": 1, "channelNo": 2})");
    EXPECT_EQ(online(), "56");
    answer("updateGuildPeople", R"({"type": "add", "cNo": 7, "cName": "Naru", "isOnline": 1})");
    EXPECT_EQ(online(), "567");
    // Number 8 is not in the list; removing it must leave the others alone.
    answer("updateGuildPeople", R"({"type": "remove", "cNo": 8})");
    answer("updateGuildPeople", R"({"type": "remove", "cNo": 5})");
    EXPECT_EQ(online(), "67");
    player().guildRequestCount = 2;
    // Leaving clears the people as well as the count of requests, which was set to 2 just to see
    // it fall.
    answer("dropOutGuild");
    EXPECT_EQ(online(), "");
    EXPECT_EQ(player().guildRequestCount, 0);
    request::createGuild("g", "{}");
    answer("createGuild", R"({"gold": 3, "guildInfo": {"g_no": 7}})");
    EXPECT_EQ(myCharacter()->getGuild()->getNo(), 7);
    EXPECT_EQ(lastKey(), "getGuildPeopleForVillageMap") << "the founder is one of them";
    EXPECT_EQ(player().getGold(), 3);
}

}  // namespace
}  // namespace game
