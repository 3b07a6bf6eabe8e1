/*
 * Plays what follows a battle, with the test in the server's place: answer() and receive() deliver
 * replies, `sent` and lastKey() tell what was asked, and run() lets time pass. The usual course is
 * the request for the result, the panel with the chest, a tap that asks for the reward, the items,
 * and finishBattle on leaving. Altar, arena and a full bag vary it. The last tests take the
 * experience gauge, the strip of items, the record popup and the crystal by themselves.
 */
#include <gmock/gmock.h>

#include "battle/result/BattleRewardLayer.h"
#include "battle/result/BattleRewardRecordPopup.h"
#include "battle/result/ResultCrystal.h"
#include "battle/result/RewardStrip.h"
#include "core/Texts.h"
#include "engine/render/DrawNode.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "support/game/BattleTest.h"
#include "title/EnterGameLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "toolkit/ExpGauge.h"
#include "toolkit/ListView.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

using ClearType = BattleResult::ClearType;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr Vec2 CHEST{310, 150};
// To be run after the result has come and before CHEST is tapped, since the panel takes a while to
// appear.
constexpr float UNTIL_PANEL = 7;
constexpr float UNTIL_COUNTED = 12;

constexpr const char* VICTORY = R"({"clearState": "CLEAR", "rewardGold": 100,
    "characterInfo": {"c_no": 1001, "c_level": 1}})";
constexpr const char* REWARDS = R"({"rewardList": [
    {"i_no": 1, "i_name": "Sword", "isPrimary": 1, "i_slotNo": 1}, {"i_no": 2, "i_slotNo": 2}]})";

// A text that is in sight; the last one lies over the others.
const Node* findSeen(const Node* node, const std::string& text) {
    // A hidden or fully transparent node takes everything below it out of sight, so its children
    // are not searched.
    if (!node->isVisible() || node->getOpacity() == 0) return nullptr;
    const std::string* shown = getShownText(node);
    const Node* found = shown && *shown == text ? node : nullptr;
    // A later match replaces an earlier one, and a child's match that of its parent. With the same
    // button in two popups, press() thus taps the upper one.
    for (const auto& child : node->getChildren())
        if (const Node* match = findSeen(child, text)) found = match;
    return found;
}

class ResultTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        // The total experience at which the levels 1 to 4 begin; 4 is the highest one here. The
        // list belongs to the shared game data, so TearDown() empties it again.
        gameData().setCharacterExpList({0, 100, 250, 450});
        stage = show(EmptyScreen::create(ScreenRole::BattleScene));
        // The same number as in the replies' characterInfo, by which the player's own entry is
        // told from others.
        signIn(R"({"c_no": 1001})");
    }
    void TearDown() override {
        gameData().setCharacterExpList({});
        BattleTest::TearDown();
    }

    void open(ClearType type, const std::string& reply = R"({"clearNo": 5})") {
        rewards = BattleRewardLayer::create(type, JsonDocument::parse(reply));
        stage->addChild(rewards);
    }
    // Returns with the request for the reward sent but not answered, so that a test can choose the
    // reply.
    void openChest() {
        open(ClearType::Dungeon);
        answer("getBattleResult", VICTORY);
        run(UNTIL_PANEL);
        tap(CHEST);
    }
    static void press(const std::string& text) {
        const Node* label = findSeen(scene(), text);
        // A failed ASSERT leaves only press(), not the test that called it; the text in the
        // message tells which label was missing.
        ASSERT_TRUE(label) << text;
        tap(label);
        run(GROWTH);
    }
    static bool isSeen(const std::string& text) { return findSeen(scene(), text) != nullptr; }

    Node* stage = nullptr;
    // A plain pointer that open() sets anew. It stays null in tests that reach the screen another
    // way, and must not be used once the layer is removed.
    BattleRewardLayer* rewards = nullptr;
};

TEST_F(ResultTest, LeadsFromTheBattleToTheGamesEntry) {
    start();
    receive(makeAnswer("dungeonClear", R"({"clearNo": 5})"));
    EXPECT_EQ(lastKey(), "getBattleResult");
    // The number from dungeonClear has to come back in the request, as it tells the server which
    // battle is meant.
    EXPECT_EQ(lastRequest()["clearNo"].asInt(), 5);
    sent.clear();
    run(1.5f);
    EXPECT_THAT(sent, IsEmpty());  // the battle rests

    answer("getBattleResult", VICTORY);
    run(UNTIL_PANEL);
    // With the chest still closed, the back key only brings up a message, and the chest can be
    // tapped afterwards. Once the rewards are shown, the same key leaves.
    handleBackKey();
    EXPECT_TRUE(isSeen(text("0473")));
    tap(CHEST);
    EXPECT_EQ(lastKey(), "getBattleReward");
    answer("getBattleReward", REWARDS);
    run(4);
    EXPECT_TRUE(isSeen("Sword"));
    EXPECT_TRUE(isSeen("100"));
    handleBackKey();
    EXPECT_EQ(lastKey(), "finishBattle");
    answer("finishBattle");
    EXPECT_EQ(lastKey(), "enterGame");
    // The change of scene takes effect with the next step; before it the battle could still be
    // found.
    step();
    EXPECT_FALSE(scene()->findChild<BattleLayer>());
}

// Whatever the server refuses or leaves out, the player gets home.
TEST_F(ResultTest, AlwaysHasAWayHome) {
    // In turn: a refused result, a battle given up, a refused reward, a list that is null and one
    // that is empty. The first two have no chest, so the tap is skipped for them.
    const struct {
        std::string result;
        std::string reward;  // none when there is no chest
    } CASES[] = {
        {makeRefusal("getBattleResult", "!"), ""},
        {makeAnswer("getBattleResult", R"({"clearState": "GIVEUP"})"), ""},
        {makeAnswer("getBattleResult", VICTORY), makeRefusal("getBattleReward", "!")},
        {makeAnswer("getBattleResult", VICTORY), makeAnswer("getBattleReward", R"({"rewardList": null})")},
        {makeAnswer("getBattleResult", VICTORY), makeAnswer("getBattleReward", R"({"rewardList": []})")},
    };
    for (const auto& [result, reward] : CASES) {
        SCOPED_TRACE(result + reward);
        open(ClearType::Dungeon);
        receive(result);
        run(UNTIL_PANEL);
        if (!reward.empty()) {
            tap(CHEST);
            receive(reward);
            run(1);
        }
        // A refusal may have left an alert, which would take the back key in the layer's place.
        if (Alert* alert = stage->findChild<Alert>()) alert->removeFromParent();
        // Without this an earlier request could be mistaken for the one that the back key sends.
        sent.clear();
        handleBackKey();
        EXPECT_EQ(lastKey(), "finishBattle");
        rewards->removeFromParent();
        step();
    }
}

TEST_F(ResultTest, AsksAgainForWhatWasLostWithTheConnection) {
    open(ClearType::Dungeon);
    sent.clear();
    // resume() repeats the request that is still waiting for its reply. Between the result and the
    // tap on the chest nothing is open, so there it must stay silent.
    rewards->resume();
    EXPECT_EQ(lastKey(), "getBattleResult");
    answer("getBattleResult", VICTORY);
    run(UNTIL_PANEL);
    sent.clear();
    rewards->resume();
    EXPECT_THAT(sent, IsEmpty());
    tap(CHEST);
    sent.clear();
    rewards->resume();
    EXPECT_EQ(lastKey(), "getBattleReward");
    answer("getBattleReward", REWARDS);
    run(4);
    EXPECT_TRUE(isSeen("Sword"));
}

TEST_F(ResultTest, LeadsThroughAShopWhenTheBagIsFull) {
    Settings::getInstance()->setBool("TEMPSHOP", true);
    openChest();
    answer("getBattleReward", R"({"rewardList": null, "isInvenOpen": 1})");
    // A null list together with isInvenOpen is no failure: the items are fetched by a second
    // request and shown before the player goes to the shop.
    EXPECT_EQ(lastKey(), "getBattleRewardInvenList");
    answer("getBattleRewardInvenList", R"({"rewardList": [
        {"i_no": 1, "i_name": "Sword", "i_slotNo": 1}, {"i_no": 2, "i_slotNo": 2}]})");
    run(1);
    EXPECT_TRUE(isSeen("Sword"));
    press(text("0001"));
    auto* shop = stage->findChild<MenuLayer>();
    ASSERT_TRUE(shop);
    // The sword is taken, which the list tells after a break.
    const std::string bread = R"({"i_no": 2, "i_slotNo": 2, "rewardNo": 12}]})";
    answer("getBattleRewardInvenList", R"({"rewardList": [{"i_no": 1, "i_slotNo": 1, "rewardNo": 11}, )" + bread);
    // The request goes out anew after the break, and its reply replaces the former list. The sword
    // is missing from it and so counts as taken.
    reconnect();
    answer("getBattleRewardInvenList", R"({"rewardList": [)" + bread);
    shop->close();
    run(1);
    // What is still in the list when the shop closes was left behind and gets crossed out on the
    // strip.
    EXPECT_TRUE(findBelow<DrawNode>(findBelow<RewardStrip>(rewards))) << "the bread is crossed out";
    sent.clear();
    // The button that opened the shop before now ends the battle.
    press(text("0001"));
    EXPECT_EQ(lastKey(), "finishBattle");
}

TEST_F(ResultTest, CountsTheAltarsPointsToTheEnd) {
    open(ClearType::Altar);
    EXPECT_EQ(lastKey(), "getAltarResult");
    // No honor and no luck: the other lines count all the same.
    answer("getAltarResult", R"({"clearState": "CLEAR", "survivalPoint": 45,
                "clearTimePoint": 7, "characterInfo": {"c_no": 1001, "c_honorPoint": 1000}})");
    run(UNTIL_PANEL);
    tap(CHEST);
    run(UNTIL_COUNTED);
    // 7 and 45 make 52, and with the 1000 points the character had before, 1052.
    for (const char* number : {"7", "45", "52", "1052"}) EXPECT_TRUE(isSeen(number)) << number;
}

TEST_F(ResultTest, ShowsThePlayersStepOnTheArenasLadder) {
    constexpr struct {
        const char* me;
        const char* gain;
        const char* after;
    } CASES[] = {
        {R"("isWin": 1, "c_arenaPoint": 100, "addArenaPoint": 24)", "(+24)", "124"},
        {R"("isWin": 0, "c_arenaPoint": 100, "addArenaPoint": -12)", "(-12)", "88"},
        {R"("isWin": 0, "c_arenaPoint": 100, "addArenaPoint": 0)", "(0)", "100"},
    };
    for (const auto& [me, gain, after] : CASES) {
        SCOPED_TRACE(gain);
        // Another player's entry comes first, with a gain of 99. Taking the first entry instead of
        // the one with the player's c_no would show the wrong numbers.
        open(ClearType::Arena, std::string(R"({"clearNo": 5, "arenaUserList": [{"c_no": 7, "addArenaPoint": 99},
                                              {"c_no": 1001, )") +
                                   me + "}]}");
        const auto waitFor = [](const char* text) {
            // Looks every tenth of a second, for 20 seconds at most, as the gain comes into sight
            // at a time the test doesn't fix.
            for (int i = 0; i < 200 && !isSeen(text); ++i) run(0.1f);
            return isSeen(text);
        };
        EXPECT_TRUE(waitFor(gain));
        run(2);
        // The points before plus the gain: 100 + 24 is 124, and 100 - 12 is 88. A gain of 0 is
        // shown without a sign.
        EXPECT_TRUE(isSeen(after));
        sent.clear();
        handleBackKey();
        EXPECT_EQ(lastKey(), "finishBattle");
        rewards->removeFromParent();
        step();
    }
}

TEST_F(ResultTest, FillsTheExperienceLevelByLevel) {
    // `levels` is a function because a constexpr table can't hold vectors with elements of their
    // own. `ticks` counts tenths of a second until onDone. From 440, a reward of 3000 passes 450,
    // where the last level begins, so 4 is the only level reported.
    constexpr struct {
        int level;
        int64_t exp;
        int64_t reward;
        bool isLevelUp;
        std::vector<int> (*levels)();
        int ticks;
    } CASES[] = {
        {1, 10, 14, false, [] { return std::vector<int>{}; }, 7},
        {1, 10, 30, false, [] { return std::vector<int>{}; }, 15},
        {1, 90, 30, true, [] { return std::vector<int>{2}; }, 15},
        // Exactly to a level's beginning, and over the highest one.
        {1, 90, 160, true,
         [] {
             // 90 + 160 is 250, the very total at which level 3 begins, so it is reported along
             // with level 2.
             return std::vector<int>{2, 3};
         },
         17},
        {3, 440, 3000, true, [] { return std::vector<int>{4}; }, 2},
        {4, 450, 30, false, [] { return std::vector<int>{}; }, 1},
        // Numbers that contradict the level.
        {2, 5, 10, false, [] { return std::vector<int>{}; }, 1},
        {99, -7, -50, true, [] { return std::vector<int>{}; }, 1},
    };
    for (const auto& expected : CASES) {
        SCOPED_TRACE(testing::Message() << expected.level << ": " << expected.exp << " + " << expected.reward);
        std::vector<int> levels;
        bool isDone = false;
        ExpGauge* gauge = show(ExpGauge::create({.size = {100, 9},
                                                 .level = expected.level,
                                                 .exp = expected.exp,
                                                 .reward = expected.reward,
                                                 .isLevelUp = expected.isLevelUp,
                                                 .onLevelUp = [&](int level) { levels.push_back(level); },
                                                 .onDone = [&] { isDone = true; }}));
        gauge->start();
        int ticks = 0;
        // The limit makes a gauge that never ends fail the comparison of ticks instead of hanging
        // the test.
        for (; !isDone && ticks < 100; ++ticks) run(0.1f);
        EXPECT_EQ(levels, expected.levels());
        EXPECT_NEAR(ticks, expected.ticks, 1);
        gauge->removeFromParent();
    }
}

TEST_F(ResultTest, GlidesPastMoreItemsThanFit) {
    // One item, count times over; only the number of entries matters to the strip.
    const auto items = [](int count) { return std::vector<RefPtr<Item>>(count, Item::create()); };
    RewardStrip* strip = show(RewardStrip::create(items(3)));
    run(1);
    EXPECT_EQ(strip->findChild<ListView>()->getContentOffset().x, 0);
    strip = show(RewardStrip::create(items(4)));
    run(1.05f);
    // Three items fit and stay at 0. A fourth sets the strip gliding after about a second, until
    // it comes to rest at -24.
    EXPECT_NEAR(strip->findChild<ListView>()->getContentOffset().x, -10, 1);
    run(3);
    EXPECT_EQ(strip->findChild<ListView>()->getContentOffset().x, -24);
}

TEST_F(ResultTest, BlocksSomebodyOnceTheServerHas) {
    stage->addChild(BattleRewardRecordPopup::create(5));
    EXPECT_EQ(lastKey(), "getBattleRewardList");
    // A reply to a request that the popup has not sent must not open a message in it.
    answer("addBlackCharacter", R"({"msg": "Asked elsewhere"})");
    EXPECT_FALSE(isSeen("Asked elsewhere"));
    answer("getBattleRewardList", R"({"rewardList": [
        {"characterInfo": {"c_no": 1001, "c_name": "Garam"}},
        {"characterInfo": {"c_no": 1002, "c_name": "Naru", "dmg": 1234567}}]})");
    run(1);
    EXPECT_TRUE(isSeen("1,234,567"));
    // Asks to block the other player, agrees, delivers the reply and closes its message. The last
    // press asks once more, so what is seen afterwards tells whether blocking is still offered.
    const auto block = [this](const std::string& reply) {
        press(text("0732"));
        press(text("0003"));
        EXPECT_EQ(lastRequest()["blackCNo"].asInt(), 1002);
        receive(reply);
        run(0.5f);
        press(text("0001"));
        sent.clear();
        press(text("0732"));
    };
    block(makeRefusal("addBlackCharacter", "Full"));
    ASSERT_TRUE(isSeen(text("0729")));
    // Leaves the question that the last press opened, so that the next round can start from the
    // list.
    press(text("0004"));
    block(makeAnswer("addBlackCharacter", R"({"msg": "Done"})"));
    // After a success the popup remembers the blocked player and doesn't put the question again,
    // whereas after the refusal it did.
    EXPECT_FALSE(isSeen(text("0729")));
}

TEST_F(ResultTest, BlocksNobodyWhoIsOnAnotherList) {
    stage->addChild(BattleRewardRecordPopup::create(5));
    answer("getBattleRewardList", R"({"rewardList": [
        {"characterInfo": {"c_no": 1002, "c_name": "Naru", "isRelation": 2}}]})");
    run(1);
    press(text("0732"));
    // The relation in the entry is enough to refuse: the notice comes in place of the question.
    EXPECT_TRUE(isSeen(text("0730")));
    EXPECT_FALSE(isSeen(text("0729")));
}

TEST_F(ResultTest, TheCrystalIsAliveWonOrLost) {
    for (const bool isWon : {true, false}) {
        Sprite* crystal = show(makeResultCrystal(isWon));
        const Vec2 place = crystal->getPosition();
        // Held by a reference, so the first frame lives on and its address can't pass to a later
        // one, which would spoil the comparison of pointers.
        const RefPtr<SpriteFrame> whole = crystal->getFrame();
        run(1.1f);
        EXPECT_NE(crystal->getFrame(), whole) << isWon;
        EXPECT_NE(crystal->getPosition(), place) << isWon;
    }
}

}  // namespace
}  // namespace game
