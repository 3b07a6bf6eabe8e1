/*
 * Checks what the game does with messages from the server: which screens are told and in what
 * order, what changes in the player, and what is sent back without anyone asking. Listener screens
 * write each call into the shared list heard, while sentKeys, lastRequest and sent show the
 * outgoing side. The tests open screens with particular roles, because the role decides who is
 * told and which requests follow.
 */
#include <gmock/gmock.h>

#include "battle/unit/BattleManager.h"
#include "engine/text/Label.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/CommonRequests.h"
#include "network/GuildRequests.h"
#include "session/TestTimer.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "toolkit/NotificationManager.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shared by all listeners, so that it keeps the order between them. SetUp empties it, as it
// outlives a single test.
std::vector<std::string> heard;

// Writes down what it is offered.
class Listener : public Screen {
public:
    ScreenRole getRole() const override { return role; }
    // The sign after the name tells the calls apart: "shop:c" is a callback, "shop!c" a
    // notification, "shop waits" a timeout. The leaver goes while the message is still being
    // handed round, to test that the round survives a change among the screens.
    void onNetworkCallback(const ServerMessage& message) override {
        heard.push_back(name + ":" + message.getKey());
        if (leaver) leaver->removeFromParent();
    }
    void onNotification(const ServerMessage& message) override { heard.push_back(name + "!" + message.getKey()); }
    void onReplyTimeout() override { heard.push_back(name + " waits"); }

    std::string name;
    ScreenRole role = ScreenRole::Other;
    // Another screen to take away during a callback; null leaves the screens as they are. Not
    // owned.
    Node* leaver = nullptr;
};

class PushTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        heard.clear();
        Character* me = Character::create();
        // guild() is read through the character, so the guild has to be there before a test asks
        // for it.
        me->setGuild(Guild::create());
        player().setCharacter(me);
    }
    void TearDown() override {
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }

    // Name and role are set before the screen is shown, so that it is complete by the time a
    // message can reach it.
    static Listener* open(const std::string& name, ScreenRole role = ScreenRole::Other) {
        Listener* screen = make<Listener>();
        screen->name = name;
        screen->role = role;
        return show(screen);
    }
    static Guild* guild() { return myCharacter()->getGuild(); }
};

TEST_F(PushTest, OffersEachMessageInOrder) {
    open("battle", ScreenRole::Battle);
    Listener* shop = open("shop");
    shop->leaver = open("bag");
    open("chat");
    answer("buyShopItem");
    // The battle was opened first but hears an answer last. The bag is gone by its turn, and the
    // chat behind it is still reached.
    EXPECT_THAT(heard, ElementsAre("shop:buyShopItem", "chat:buyShopItem", "battle:buyShopItem"));

    heard.clear();
    receive(R"({"mKey":"alert","sKey":"a","msg":"m"})");
    EXPECT_THAT(heard, IsEmpty());
    network()->setReopens(true);
    // Unlike the plain alert before it, this one passes its "sKey" on, to the battle alone, and
    // stops the network from reopening. An announcement goes to all three screens as a
    // notification, in the order they were opened, and then to the battle once more as a callback.
    receive(R"({"mKey":"alertDisconnect","sKey":"b","msg":"m"})");
    EXPECT_FALSE(network()->reopens());
    announce("c");
    EXPECT_THAT(heard, ElementsAre("battle:b", "battle!c", "shop!c", "chat!c", "battle:c"));
}

TEST_F(PushTest, ChangesWhatThePlayerHas) {
    open("village", ScreenRole::Village);
    // The counts are compared with what they were, since nothing here sets them to a known value.
    const int daily = player().dailyMissionCount;
    const int posts = player().getUnreadPostCount();
    announce("achievementComplete", R"({"achievementType": "DAILY", "addPost": 0})");
    EXPECT_THAT(sentKeys(), ElementsAre("getBadgeInfo"));
    EXPECT_EQ(player().dailyMissionCount, daily + 1);
    // One post more is counted although "addPost" is 0.
    EXPECT_EQ(player().getUnreadPostCount(), posts + 1);

    announce("acceptGuildCharacter", R"({"guildInfo": {"g_no": 7, "g_name": "길드"}})");
    EXPECT_EQ(guild()->getNo(), 7);
    EXPECT_EQ(lastRequest()["guildInfo"]["g_no"].asInt(), 7);
    // Joining has two consequences: the people of the guild are fetched, and the socket is told of
    // the new guild. Each list of keys names only what went out since the previous look.
    EXPECT_THAT(sentKeys(), ElementsAre("getGuildPeopleForVillageMap", "updateSocketForGuild"));
    announce("changedGuildNotice", R"({"guildNotice": "모여라", "addFring": 1})");
    EXPECT_EQ(guild()->getNotice(), "모여라");
    EXPECT_THAT(sentKeys(), ElementsAre("getBadgeInfo"));
    player().guildRequestCount = 2;
    announce("exileGuildMyCharacter");
    EXPECT_EQ(guild()->getNo(), 0);
    EXPECT_EQ(player().guildRequestCount, 0);
    // After the exile the socket is told again, this time without a guild.
    EXPECT_FALSE(lastRequest()["guildInfo"]);
    EXPECT_THAT(sentKeys(), ElementsAre("updateSocketForGuild"));

    announce("changeTodayChallenge", R"({"gameConfig": {"todayChallenge": {"d_no": 5}}})");
    // The config holds the dungeon as a plain Ref, so its number can be read only after a cast.
    const Ref* dungeon = gameData().getGameConfig().todayChallengeDungeon;
    EXPECT_EQ(static_cast<const Dungeon*>(dungeon)->getNo(), 5);
    EXPECT_THAT(sentKeys(), ElementsAre("getBadgeInfo", "getBingoInfo")) << "the day's contests and its board";
    open("attendance", ScreenRole::Attendance);
    announce("changeTodayChallenge", R"({"gameConfig": {"todayChallenge": {"d_no": 5}}})");
    // The same announcement after the attendance screen has opened asks for the badges but not for
    // the board.
    EXPECT_THAT(sentKeys(), ElementsAre("getBadgeInfo"));
}

// An accepted entry without a room screen is answered with exitRoom, or the seat would stay taken.
// A refusal gave no seat, so nothing is sent.
TEST_F(PushTest, GivesASeatBackThatNobodySees) {
    open("village", ScreenRole::Village);
    refuse("enterRoom");
    EXPECT_THAT(sentKeys(), IsEmpty());
    answer("enterRoom");
    EXPECT_THAT(sentKeys(), ElementsAre("exitRoom"));
    open("room", ScreenRole::Room);
    answer("enterRoom");
    EXPECT_THAT(sentKeys(), IsEmpty());
}

TEST_F(PushTest, TellsABannedPlayer) {
    Listener* battle = open("battle", ScreenRole::BattleScene);
    announce("banPlayer", R"({"end_date": "2020-02-01"})");
    EXPECT_THAT(sentKeys(), ElementsAre("battleDisconnectAlert"));
    // The alert hangs on the battle screen itself and no notification shows. The message ends
    // there: the listener is not offered it.
    EXPECT_TRUE(battle->findChild<Alert>());
    EXPECT_FALSE(NotificationManager::getInstance()->isShowing());
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(PushTest, LetsOthersJoinABattleThatIsOpen) {
    // Hides the answer() of the fixture. It plays a request to join, checks that the reply names
    // the same room and player, and returns the verdict: 1 for yes, 0 for no.
    const auto answer = [this] {
        push("checkQuickRoom", R"({"roomNo": 7, "targetUserNo": 8})");
        EXPECT_EQ(lastRequest()["roomNo"].asInt(), 7);
        EXPECT_EQ(lastRequest()["targetUserNo"].asInt(), 8);
        return lastRequest()["result"].asInt();
    };
    EXPECT_EQ(answer(), 1);

    Dungeon* dungeon = Dungeon::create();
    dungeon->setNo(1);
    // The same number as the monster below, which makes that monster the boss whose health is
    // looked at.
    dungeon->setBossNo(9);
    gameData().setDungeons({dungeon});
    BattleData* battle =
        BattleSetup{.players = std::vector<BattleSetup::Player>(4), .monsters = {{.no = 9, .hp = BattleSetup::MAX_HP}}}
            .start();
    EXPECT_EQ(answer(), 1);
    battle->getHero(2)->setVotesSurrender(true);
    // Each obstacle is set and taken back by itself, so a 0 has just one cause: first a vote to
    // surrender, then a boss that has lost a single point.
    EXPECT_EQ(answer(), 0);
    battle->getHero(2)->setVotesSurrender(false);
    battle->getMonster(9)->updateHp(BattleSetup::MAX_HP - 1);
    EXPECT_EQ(answer(), 0);
    battle->getMonster(9)->updateHp(BattleSetup::MAX_HP);
    EXPECT_EQ(answer(), 1);
    battle->addMembers(JsonDocument::parse(R"({"userData":{"4":{"c_no":6}}})"));
    EXPECT_EQ(answer(), 0) << "the party is full";

    // Without the battle and its full party, the 0 below can come only from the screen for
    // entering one.
    BattleManager::getInstance()->removeBattleData();
    open("entry", ScreenRole::EnterBattle);
    EXPECT_EQ(answer(), 0);
}

TEST_F(PushTest, ShowsNoMoreThanFitsOnAScreen) {
    const Listener* screen = open("screen");
    std::string endless;
    while (endless.size() < (5u << 20)) endless += "끝없는 글";
    receive(R"({"mKey":"alert","msg":")" + endless + "\"}");
    const std::string shown = screen->findChild<Label>()->getText();
    EXPECT_LT(shown.size(), 5000u);
    // From its first "끝" on, the label must match the beginning of the message, so it is cut short
    // with nothing put after it.
    EXPECT_EQ(endless.find(shown.substr(shown.find("끝"))), 0u);
}

TEST_F(PushTest, EndsATestByTheClock) {
    Listener* village = open("village", ScreenRole::Village);
    const auto isCounting = [&] {
        run(3);  // until the last line has faded
        return village->findChild<Label>() != nullptr;
    };
    TestTimer::toggle(village);
    EXPECT_TRUE(isCounting());
    // A value of 78 lets the clock run on and 79 stops it. Neither message is offered to the
    // screen.
    receive(R"({"mKey":"test","value":78})");
    EXPECT_TRUE(isCounting());
    receive(R"({"mKey":"test","value":79})");
    EXPECT_FALSE(isCounting());
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(PushTest, SendsNoTextThatEndsARequestEarly) {
    request::searchGuild("#E#E#");
    ASSERT_EQ(sent.size(), 1u);
    // "#E#" closes a request, so its first occurrence has to be the last three characters. The
    // searched text holds it twice and must still read back unchanged.
    EXPECT_EQ(sent.back().find("#E#"), sent.back().size() - 3);
    EXPECT_EQ(lastRequest()["searchText"].asText(), "#E#E#");
}

TEST_F(PushTest, CountsTheTimeFromTheLastRequest) {
    open("earlier", ScreenRole::EnterBattle);
    Listener* entry = open("entry", ScreenRole::EnterBattle);
    request::getInvenList();
    run(10);
    request::getInvenList();
    // The second request starts the wait anew: 24.9 seconds after the first one the game still
    // loads, and 15.1 seconds after the second it gives up. Only the screen opened last hears of
    // it, and it stays open.
    run(14.9f);
    EXPECT_TRUE(network()->isLoading());
    run(0.2f);
    EXPECT_FALSE(network()->isLoading());
    EXPECT_TRUE(entry->isRunning());
    EXPECT_THAT(heard, ElementsAre("entry waits"));

    network()->setConnected(false);
    request::getInvenList();
    EXPECT_FALSE(network()->isLoading()) << "nothing was sent";
}

}  // namespace
}  // namespace game
