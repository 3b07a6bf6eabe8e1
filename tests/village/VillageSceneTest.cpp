/*
 * Runs the whole village scene against scripted answers and checks which requests it sends, what
 * it draws and what can be tapped. Arrival asks for entry, then for the buildings; the first list
 * that isn't empty builds the map and sets off the remaining requests. Most of the state lives in
 * the shared player, game data, settings and network, which is why tests set these before or after
 * arrival. enter() goes straight to a finished village with no request recorded, while arrive()
 * leaves the first steps to the test.
 */
#include "core/BackKeyStack.h"
#include "core/Doors.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "village/VillageScene.h"

#include <gmock/gmock.h>

#include "market/CashLayer.h"
#include "market/PackageDealLayer.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "support/FindText.h"
#include "support/game/FindBuilding.h"
#include "support/game/GameTest.h"
#include "support/game/HideNews.h"
#include "toolkit/Alert.h"
#include "toolkit/CountBubble.h"
#include "toolkit/DescriptionLayer.h"
#include "village/MapLayer.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class VillageSceneTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // Marks the guide as already seen. Tests about newcomers set it to false again to have the
        // village explained.
        Settings::getInstance()->setBool("VillageGuide", true);
        me = Character::create();
        // Level 9 is below every threshold used here, 10 for the quest and 12 for trading.
        me->setLevel(9);
        player().setCharacter(me);
    }
    void TearDown() override {
        GameTest::TearDown();
        player().setStructureList({});
        player().setGuildPeopleList({});
        player().removeAllInvitations();
        player().clearVillageCounts();
        gameData().setGameConfig({});
        gameData().setCharacterExpList({});
    }

    void arrive(const std::string& message = {}) { village = show(make<VillageScene>(message)); }
    void enter() {
        // Has to come before arrival, or the news window would open over the village.
        hideNews();
        arrive();
        showBuildings();
        // The requests of the arrival are dropped, so tests see only what they cause themselves.
        sent.clear();
        run(1.5f);
    }
    static void showBuildings() {
        std::string list;
        for (int no = STRUCTURE_CHARACTER; no <= STRUCTURE_FRING; ++no)
            list += (no ? ", " : "") + (R"({"s_isEnable": true, "s_subTabList": ["a", "b"], "s_grade": 1, "s_no": )" +
                                        std::to_string(no) + "}");
        answer("getStructureList", R"({"structureList": [)" + list + "]}");
    }
    Node* find(const std::string& words) const { return findText(village, words); }
    int newsOf(int no) const {
        // The bubble hangs beside the building, not in it, under the tag 900 plus the building's
        // number. No bubble counts as 0. The building itself has to be on the map.
        const auto* bubble = findBuilding(no)->getParent()->findChild<CountBubble>(900 + no);
        return bubble ? bubble->getCount() : 0;
    }

    RefPtr<Character> me;
    VillageScene* village = nullptr;
};

TEST_F(VillageSceneTest, IsBuiltFromWhatTheServerTells) {
    hideNews();
    arrive("You were away too long.");
    // sentKeys() also empties the record, so each check names only what was sent since the one
    // before.
    EXPECT_THAT(sentKeys(), ElementsAre("enterVillage"));
    EXPECT_NE(find("You were away too long."), nullptr);
    answer("enterVillage");
    EXPECT_THAT(sentKeys(), ElementsAre("getStructureList"));
    answer("getStructureList", R"({"structureList": []})");
    // An empty list builds no map, but badges and board are asked for all the same.
    EXPECT_EQ(village->getMapLayer(), nullptr);
    EXPECT_THAT(sentKeys(), ElementsAre("getBadgeInfo", "getBingoInfo"));

    showBuildings();
    EXPECT_THAT(sentKeys(), ElementsAre("getGuildPeopleForVillageMap", "getQuestInfo", "getServerTime", "getBadgeInfo",
                                        "getBingoInfo"));
    // A second list takes the place of the first.
    const int children = village->getChildrenCount();
    // This answer makes the scene ask for its buildings again. The number of children must not
    // grow, or two villages would lie on top of each other.
    answer("getFreeDiamondInfo");
    EXPECT_THAT(sentKeys(), ElementsAre("getStructureList"));
    showBuildings();
    EXPECT_EQ(village->getChildrenCount(), children);
}

TEST_F(VillageSceneTest, AsksForTheRoomAfterABattle) {
    // Coming from a battle, the scene doesn't ask for entry: it resets this state, requests
    // buildings and room at once and leaves the message unshown.
    network()->setState(NetworkManager::RETURN_ROOM);
    arrive("never shown");
    EXPECT_EQ(network()->getState(), NetworkManager::SERVER_MAIN);
    EXPECT_THAT(sentKeys(), ElementsAre("getStructureList", "getRoomInfo"));
    EXPECT_EQ(village->findChild<Alert>(), nullptr);

    // The first battle had none; its fighter is shown around.
    Settings::getInstance()->setBool("VillageGuide", false);
    // An answer that tells of the tutorial instead of a room ends the tutorial and opens the
    // explanation.
    answer("getRoomInfo", R"({"isTutorial": 1})");
    EXPECT_THAT(sentKeys(), ElementsAre("endTutorial"));
    EXPECT_NE(village->findChild<DescriptionLayer>(), nullptr);
}

// The connection was lost after the first battle.
TEST_F(VillageSceneTest, ShowsThoseAroundWhoComeBackForTheFirstTime) {
    Settings::getInstance()->setBool("VillageGuide", false);
    arrive();
    // The first visit is remembered until the buildings are there; only then is the tutorial
    // ended, and just once.
    answer("enterVillage", R"({"isFirstVisit": 1})");
    sent.clear();
    showBuildings();
    EXPECT_EQ(countSent("endTutorial"), 1u);
    EXPECT_TRUE(village->findChild<DescriptionLayer>());
}

TEST_F(VillageSceneTest, TheBackKeyAnswersTheQuestionBeforeARoomThatOpensBelow) {
    hideNews();
    network()->setState(NetworkManager::RETURN_ROOM);
    arrive();
    // The first press asks whether to leave. The room opens while this question is still up.
    village->onKeyReleased(KEY_BACK);
    ASSERT_TRUE(find(text("0111")));
    showBuildings();
    answer("getRoomInfo", R"({"roomInfo": {"roomNo": 3, "channelNo": 1, "d_no": 1}})");
    // One press must take away the question only. If it went to the room, it would raise a second
    // one or close the room.
    village->onKeyReleased(KEY_BACK);
    EXPECT_FALSE(village->findChild<Alert>()) << "neither this question nor the room's";
    EXPECT_TRUE(backKeyStack().getTop()) << "the room is still open";
}

TEST_F(VillageSceneTest, CatchesUpWhenTheConnectionIsBack) {
    hideNews();
    arrive();
    sent.clear();
    // Without a map there is nothing to bring up to date, so the scene just asks for entry again.
    village->resume();
    EXPECT_THAT(sentKeys(), ElementsAre("enterVillage"));
    showBuildings();
    sent.clear();
    village->resume();
    // The lists are compared with their order, so a request sent earlier or later fails as well.
    const std::vector<std::string> always{
        "getServerTime",    "getBadgeInfo", "getCharacterSkillInfo", "getGuildPeopleForVillageMap",
        "getStructureList", "getQuestInfo", "getInviteList",         "exitRoom"};
    std::vector<std::string> withBoard = always;
    withBoard.emplace_back("getBingoInfo");
    EXPECT_EQ(sentKeys(), withBoard) << "nobody knows yet whether there is something to draw";
    // Once the board has been answered, later resumes leave its request out.
    answer("getBingoInfo");
    village->resume();
    EXPECT_EQ(sentKeys(), always);
}

TEST_F(VillageSceneTest, FindsTheRoomThoughTheConnectionBreaks) {
    hideNews();
    network()->setState(NetworkManager::RETURN_ROOM);
    arrive();
    showBuildings();
    answer("getBingoInfo");
    sent.clear();
    village->resume();
    // The room was asked for on arrival but never answered, so the request is repeated. A refusal
    // is an answer too and ends the repeating.
    EXPECT_EQ(countSent("getRoomInfo"), 1u);
    refuse("getRoomInfo");
    sent.clear();
    village->resume();
    EXPECT_EQ(countSent("getRoomInfo"), 0u);
}

TEST_F(VillageSceneTest, LeadsBackToTheSelectionWhoIsNotLetIn) {
    showScene(VillageScene::scene());
    refuse("enterVillage", "No such character.");
    ASSERT_TRUE(canRead("No such character."));
    pressBackKey();
    // Reading the message away leads out of the village, as there is nothing to return to.
    run(0.1f);
    EXPECT_TRUE(screens().find(ScreenRole::CharacterSelect));
}

TEST_F(VillageSceneTest, OffersThePackageWithTheDiamondsToThoseWhoTryTheStore) {
    for (const char* account : {"garam", "storetest"}) {
        Settings::getInstance()->setText("userId", account);
        // Takes the village of the previous round away before the next one arrives.
        showScene(Scene::create());
        enter();
        // The door is a shared function pointer, so it is set only for the tap and cleared right
        // after.
        doors().walletShop = CashLayer::openFromWallet;
        tap({384, 305});
        doors().walletShop = nullptr;
        EXPECT_NE(village->findChild<CashLayer>(), nullptr);
        EXPECT_EQ(village->findChild<PackageDealLayer>() != nullptr, account == std::string("storetest"));
    }
}

TEST_F(VillageSceneTest, TellsTheNewsOnceADay) {
    arrive();
    showBuildings();
    // The board waits until the news are closed, so that the two don't open on top of each other.
    EXPECT_THAT(sentKeys(), testing::Not(testing::Contains("getBingoInfo")));
    run(1);
    ASSERT_NE(find(text("0059")), nullptr);
    answer("getNoticeList", R"({"updateList": [{"r_subject": "New"}]})");
    // The tick is what keeps the news away from the second arrival below, where the board is asked
    // for at once.
    tap(Vec2{68, 52});  // the box to tick
    pressBackKey();
    EXPECT_EQ(find(text("0059")), nullptr);
    EXPECT_THAT(sentKeys(), ElementsAre("getBingoInfo"));

    village->removeFromParent();
    arrive();
    showBuildings();
    EXPECT_EQ(find(text("0059")), nullptr);
    EXPECT_THAT(sentKeys(), testing::Contains("getBingoInfo"));
}

TEST_F(VillageSceneTest, IsOutOfReachWhileSomethingIsOpen) {
    Settings::getInstance()->setBool("shopGuide", true);
    enter();
    const Vec2 shop = centreOf(findBuilding(STRUCTURE_SHOP));
    tap(shop);
    MenuLayer* menu = village->getMenu();
    ASSERT_NE(menu, nullptr);
    EXPECT_EQ(menu->getStructureNo(), STRUCTURE_SHOP);
    menu->close();
    run(0.2f);
    tap(shop);
    // The menu is still on its way out after 0.2 seconds. The tap must not open a second one,
    // hence the same pointer.
    EXPECT_EQ(village->getMenu(), menu);
    run(1);
    EXPECT_EQ(village->getMenu(), nullptr);
    tap(shop);
    EXPECT_NE(village->getMenu(), nullptr);
    pressBackKey();
    run(1);

    // Nothing is open any more, so only this switch can hold the tap back.
    village->setVillageTouchable(false);
    tap(shop);
    EXPECT_EQ(village->getMenu(), nullptr);
}

TEST_F(VillageSceneTest, LetsOnlyTheExperiencedTrade) {
    enter();
    const auto goThere = [this] {
        village->goToStructure(STRUCTURE_AUCTION);
        return village->getMenu() != nullptr;
    };
    // Trading starts at level 12: 11 is turned away with a text, 12 as a guest as well, and 12
    // with an account gets in.
    me->setLevel(11);
    EXPECT_FALSE(goThere());
    EXPECT_NE(find(text("0109")), nullptr);
    me->setLevel(12);
    Settings::getInstance()->setBool("isGuest", true);
    EXPECT_FALSE(goThere());
    Settings::getInstance()->setBool("isGuest", false);
    EXPECT_TRUE(goThere());
}

TEST_F(VillageSceneTest, KeepsTheServersTime) {
    // One entry for each day of the week, so the extra applies whatever day a case falls on.
    gameData().setHotTimes(std::vector<HotTimeInfo>(7, {"", "", "More Gold"}));
    enter();
    EXPECT_FALSE(village->getServerTime());
    // The display is one second ahead of the time received, and hours, weekday and discount go by
    // the displayed second. 11:59:59 is shown as 12:00:00 and is already hot, 13:59:59 as 14:00:00
    // and no longer is. On Sunday 21:00 is hot too. The discount is 50 from the first to the
    // seventh of January and 0 once the eighth begins.
    constexpr struct {
        const char* time;
        const char* shown;
        bool isHot;
        int discount;
    } CASES[] = {
        {"Sun Dec 31 2023 23:59:59", "[KOR] mon 00:00:00", false, 50},
        {"Tue Jan 02 2024 11:59:58", "[KOR] tue 11:59:59", false, 50},
        {"Tue Jan 02 2024 11:59:59", "[KOR] tue 12:00:00", true, 50},
        {"Tue Jan 02 2024 13:59:58", "[KOR] tue 13:59:59", true, 50},
        {"Tue Jan 02 2024 13:59:59", "[KOR] tue 14:00:00", false, 50},
        {"Sun Jan 07 2024 21:00:00", "[KOR] sun 21:00:01", true, 50},
        {"Sun Jan 07 2024 23:59:59", "[KOR] mon 00:00:00", false, 0},
    };
    for (const auto& [time, shown, isHot, discount] : CASES) {
        SCOPED_TRACE(time);
        receive(makeAnswer("serverTime", std::string(R"({"time": ")") + time + "\"}"));
        EXPECT_NE(find(shown), nullptr);
        EXPECT_EQ(find("More Gold") != nullptr, isHot);
        EXPECT_EQ(gameData().getGameConfig().resetSkillDiscount, discount);
    }
    run(1.1f);
    EXPECT_NE(find("[KOR] mon 00:00:01"), nullptr);
    // A time that can't be read is ignored, and the one shown goes on.
    receive(makeAnswer("serverTime", R"({"time": "soon"})"));
    EXPECT_NE(find("[KOR] mon 00:00:01"), nullptr);
    gameData().setHotTimes({});

    // Frames that take long count for less than they are.
    for (int i = 0; i < 30; ++i) {
        Clock::advanceForTest(0.1);
        step(0.1f);
    }
    // The thirty frames claim 3 seconds in all, yet the display moves by 6, from 01 to 07. It
    // follows the clock and not the length of the frames.
    EXPECT_NE(find("[KOR] mon 00:00:07"), nullptr);

    sent.clear();
    run(3);
    // Time that passes normally needs no help from the server.
    EXPECT_TRUE(sent.empty());
    // Back from the store.
    Clock::advanceForTest(60);
    run(1);
    // After a jump of a minute the scene no longer relies on its own counting and asks again.
    EXPECT_EQ(lastKey(), "getServerTime");
}

TEST_F(VillageSceneTest, CountsWhatWaits) {
    gameData().getGameConfig().maxDailyMissionCount = 2;
    enter();
    // Daily 1 and job 4 make 5 on the achievements. Of the missions only the daily ones count, so
    // one of two is complete; the finished job mission is left out.
    answer("getBadgeInfo", R"({"newPostCount": 3, "fringCompleteCnt": 1, "guildReqCount": 2, "PRIVATE": 1,
        "achievementCountList": [{"ach_type": "DAILY", "cnt": 1}, {"ach_type": "JOB", "cnt": 4}],
        "dailyMissionInfo": [{"ach_type": "DAILY", "isComplete": 1}, {"ach_type": "DAILY"}, {"ach_type": "JOB", "isComplete": 1}]})");
    EXPECT_EQ(newsOf(STRUCTURE_POST), 3);
    EXPECT_EQ(newsOf(STRUCTURE_FRING), 1);
    EXPECT_EQ(newsOf(STRUCTURE_GUILD), 2);
    EXPECT_EQ(newsOf(STRUCTURE_HONOR), CountBubble::ATTENTION);
    EXPECT_EQ(newsOf(STRUCTURE_ACHIEVEMENT), 5);
    EXPECT_NE(find(formatText(text("0837"), 1, 2)), nullptr);

    answer("getBadgeInfo", R"({"newPostCount": 0})");
    // A zero among the badges doesn't lower the count; the answer with the post itself does.
    EXPECT_EQ(newsOf(STRUCTURE_POST), 3);
    answer("getPostList", R"({"newPostCount": 0})");
    EXPECT_EQ(newsOf(STRUCTURE_POST), 0);
    answer("getAchievementReward");
    // One reward fetched takes one off the 5.
    EXPECT_EQ(newsOf(STRUCTURE_ACHIEVEMENT), 4);
    answer("getBadgeInfo", R"({"dailyMissionInfo": [{"ach_type": "DAILY", "isComplete": 1, "isReceived": 1},
        {"ach_type": "DAILY", "isComplete": 1, "isReceived": 1}]})");
    // Both missions are complete and received, so the line disappears instead of showing two of
    // two.
    EXPECT_EQ(find(formatText(text("0837"), 2, 2)), nullptr);
}

TEST_F(VillageSceneTest, ShowsTheCharacterAsItIs) {
    // The list ends long before level 30, so that level has no next goal and shows as the highest.
    gameData().setCharacterExpList({0, 100, 300});
    me->setName("Garam");
    me->setLevel(2);
    me->setExp(150);
    enter();
    EXPECT_NE(find("Garam"), nullptr);
    EXPECT_EQ(find(text("0045")), nullptr);
    me->setLevel(30);
    // Any answer with skillPoint changes the character, and the scene redraws its level along with
    // the hint about points.
    answer("upgradeSkill", R"({"skillPoint": 3})");
    EXPECT_NE(find("MAX LEVEL"), nullptr);
    run(2);
    EXPECT_NE(find(text("0045")), nullptr);
    answer("upgradeSkill", R"({"skillPoint": 0})");
    EXPECT_EQ(find(text("0045")), nullptr);
}

TEST_F(VillageSceneTest, HandsOverTheRewardOfALevel) {
    enter();
    const std::string goal = formatText(text("0810"), 10);
    answer("getQuestInfo", R"({"receive_level": 10, "itemInfo": {"i_no": 1, "i_name": "Sword"}})");
    EXPECT_NE(find("(9/10)"), nullptr);
    // Level 9 of 10 isn't enough, so the tap offers nothing.
    tap(find(goal));
    EXPECT_EQ(find(formatText(text("0811"), 10)), nullptr);

    me->setLevel(12);
    screens().refreshNews();
    // The player is at 12, but the progress stops at the goal.
    EXPECT_NE(find("(10/10)"), nullptr);
    run(1);
    tap(find(goal));
    ASSERT_NE(find(formatText(text("0811"), 10)), nullptr);
    confirm();
    EXPECT_THAT(sentKeys(), ElementsAre("receiveQuestItem"));
    // A level of -1 means that no further reward waits, so the goal is taken away.
    answer("receiveQuestItem", R"({"receive_level": -1})");
    EXPECT_NE(find(" " + text("0549")), nullptr);
    EXPECT_EQ(find(goal), nullptr);
}

TEST_F(VillageSceneTest, LearnsAfterABreakWhatHasBeenBuilt) {
    enter();
    const MapLayer* map = village->getMapLayer();
    reconnect();
    EXPECT_EQ(countSent("getStructureList"), 1U);
    // The list after a reconnection only brings the grades up to date. It names a single building,
    // and rebuilding from it would lose the others.
    answer("getStructureList", R"({"structureList": [{"s_no": 2, "s_grade": 3}]})");
    EXPECT_EQ(player().findStructure(STRUCTURE_SHOP)->getGrade(), 3);
    EXPECT_EQ(village->getMapLayer(), map) << "the same village";
}

TEST_F(VillageSceneTest, BuildsAnewThoughTheGradesWereRefused) {
    enter();
    // Keeps the old map alive, so that it can be asked afterwards whether it still runs.
    const RefPtr<MapLayer> map = village->getMapLayer();
    reconnect();
    // The refusal must also end the state in which a list only updates grades. Otherwise the next
    // one, asked for to build anew, would be taken for that answer and the old map would stay.
    refuse("getStructureList");
    answer("getFreeDiamondInfo");
    showBuildings();
    EXPECT_FALSE(map->isRunning());
}

}  // namespace
}  // namespace game
