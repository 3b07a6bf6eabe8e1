#include "core/Texts.h"
#include "engine/base/Director.h"
#include "lobby/LobbyFixture.h"
#include "lobby/QuickEnterLayer.h"

namespace game {
namespace {

class QuickEnterTest : public LobbyTest {
protected:
    void start() const {
        tap(Vec2{96, 72});
        run(0.5f);
        answerQuestion(Alert::BUTTON_2);
    }
    int attempts() const { return lastRequest()["reqCnt"].asInt(); }
};

TEST_F(QuickEnterTest, AsksForADungeonThatThePlayerCanPay) {
    QuickEnterLayer* panel = open(QuickEnterLayer::create(1));
    tap(Vec2{96, 72});
    run(0.1f);
    EXPECT_TRUE(wasTold("0834"));
    panel->removeFromParent();
    DungeonChoice{"NORMAL", 2, 5}.remember();
    open(QuickEnterLayer::create(1));
    start();
    EXPECT_TRUE(wasTold("0352"));
    EXPECT_TRUE(sent.empty());
}

TEST_F(QuickEnterTest, GivesUpAfterSixAttempts) {
    DungeonChoice{"NORMAL", 2, 2}.remember();
    open(QuickEnterLayer::create(1));
    for (int round = 0; round < 2; ++round) {
        start();
        EXPECT_EQ(attempts(), 1);
        run(1.7f);  // nobody answers
        EXPECT_EQ(attempts(), 2);
        for (int refused = 0; refused < 4; ++refused) reply("joinedQuickRoom", "", 0);
        EXPECT_EQ(attempts(), 6);
        EXPECT_TRUE(canRead(text("0835")));
        reply("joinedQuickRoom", "", 0);
        EXPECT_FALSE(canRead(text("0835")));
        EXPECT_TRUE(canRead(text("0836")));
        touch(text("0001"));
    }
}

TEST_F(QuickEnterTest, GoesStraightIntoABattle) {
    DungeonChoice{"NORMAL", 2, 2}.remember();
    open(QuickEnterLayer::create(1));
    const RefPtr<Scene> lobby = scene();
    receive(R"({"mKey": "dungeonLobby", "sKey": "checkBattleStartCount", "isGoBattle": 1})");
    run(0.1f);
    EXPECT_EQ(scene(), lobby);
    receive(R"({"mKey": "dungeonLobby", "sKey": "checkBattleStartCount", "type": "quick", "isGoBattle": 1})");
    run(0.1f);
    EXPECT_NE(scene(), lobby);
}

}  // namespace
}  // namespace game
