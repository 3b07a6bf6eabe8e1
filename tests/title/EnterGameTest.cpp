#include "title/EnterGameLayer.h"

#include "core/Doors.h"
#include "core/GameSetup.h"
#include "support/game/GameTest.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

constexpr const char* AFTER_BATTLE = R"({"mKey": "common", "sKey": "enterGame", "result": 1, "userState": "FINBATTLE",
    "userCharacter": {"c_no": 5, "c_name": "one", "j_no": 1}})";

class EnterGameTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        setUpStage();
        show(EnterGameLayer::create());
    }
    void TearDown() override {
        doors().badgeAlerts = nullptr;
        doors().runningBattle = nullptr;
        GameTest::TearDown();
    }
    // The battle that he left is still running.
    static void receiveRunningBattle() {
        std::string reply = AFTER_BATTLE;
        reply.replace(reply.find("FINBATTLE"), 9, "INBATTLE");
        receive(reply);
    }
    static bool isEntering() {
        step();
        return scene()->findChild<EnterGameLayer>() != nullptr;
    }
};

TEST_F(EnterGameTest, ShowsEachBadgeOfTheBattleBeforeTheVillage) {
    std::function<void(bool)> close;
    doors().badgeAlerts = [&](std::function<void(bool)> closed) {
        close = std::move(closed);
        return std::vector<Node*>{EmptyScreen::create(), EmptyScreen::create()};
    };
    receive(AFTER_BATTLE);
    ASSERT_TRUE(close);
    EXPECT_TRUE(scene()->findChild<EnterGameLayer>()->findChild<EmptyScreen>());

    // Both are shared, and the room is left once.
    for (const int left : {1, 0}) {
        const size_t requests = sent.size();
        close(true);
        EXPECT_EQ(sent.size() - requests, static_cast<size_t>(left));
        EXPECT_EQ(isEntering(), left > 0);
    }
    EXPECT_FALSE(UserManager::getInstance()->badgeShared);
}

TEST_F(EnterGameTest, GoesBackToABattleThatIsStillRunning) {
    const Scene* battle = nullptr;
    doors().runningBattle = [&battle] {
        Scene* entered = Scene::create();
        battle = entered;
        return entered;
    };
    receiveRunningBattle();
    EXPECT_TRUE(isEntering());
    EXPECT_EQ(lastRequest()["sKey"].asText(), "getStructureList");
    receive(R"({"mKey": "village", "sKey": "getStructureList", "result": 1, "structureList": []})");
    step();
    ASSERT_TRUE(battle);
    EXPECT_EQ(scene(), battle);
}

TEST_F(EnterGameTest, CanBeLeftWhenTheServerRefusesTheWayBack) {
    receiveRunningBattle();
    receive(R"({"mKey": "village", "sKey": "getStructureList", "result": 0, "msg": "closed"})");
    run(1);
    handleBackKey();
    EXPECT_FALSE(isEntering());
}

}  // namespace
}  // namespace game
