/*
 * Tests how the quick way into a dungeon picks its target, repeats its request and jumps into a
 * battle. The choice is remembered before the panel is created, and start() then touches the
 * button and confirms.
 */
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
        confirm();
    }
    int attempts() const { return lastRequest()["reqCnt"].asInt(); }
};

TEST_F(QuickEnterTest, AsksForADungeonThatThePlayerCanPay) {
    QuickEnterLayer* panel = open(QuickEnterLayer::create(1));
    tap(Vec2{96, 72});
    run(0.1f);
    EXPECT_TRUE(wasTold("0834"));
    panel->removeFromParent();
    // Dungeon 5 costs 99 fatigue and the player has 10, so nothing may be sent.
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
        // One attempt, one more after the silence and four after refusals make 6; the fifth
        // refusal ends it. The second round proves that the count starts over.
        for (int refused = 0; refused < 4; ++refused) refuse("joinedQuickRoom");
        EXPECT_EQ(attempts(), 6);
        EXPECT_TRUE(canRead(text("0835")));
        refuse("joinedQuickRoom");
        EXPECT_FALSE(canRead(text("0835")));
        EXPECT_TRUE(canRead(text("0836")));
        press(text("0001"));
    }
}

TEST_F(QuickEnterTest, GoesStraightIntoABattle) {
    DungeonChoice{"NORMAL", 2, 2}.remember();
    open(QuickEnterLayer::create(1));
    // Holding the old scene keeps its address from being reused by a new one, which would spoil
    // the comparison.
    const RefPtr<Scene> lobby = scene();
    push("checkBattleStartCount", R"({"isGoBattle": 1})");
    run(0.1f);
    EXPECT_EQ(scene(), lobby);
    push("checkBattleStartCount", R"({"type": "quick", "isGoBattle": 1})");
    run(0.1f);
    EXPECT_NE(scene(), lobby);
}

}  // namespace
}  // namespace game
