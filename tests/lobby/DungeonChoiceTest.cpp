#include <optional>

#include "core/Texts.h"
#include "lobby/LobbyFixture.h"
#include "lobby/SelectDungeonLayer.h"

namespace game {
namespace {

class DungeonChoiceTest : public LobbyTest {
protected:
    void choose(SelectMode mode, const DungeonChoice& choice, std::vector<RefPtr<Character>> members = {}) {
        chosen.reset();
        popup = open(SelectDungeonLayer::create({.mode = mode,
                                                 .channelNo = 1,
                                                 .choice = choice,
                                                 .members = std::move(members),
                                                 .onChoose = [this](const DungeonChoice& one) { chosen = one; },
                                                 .onClose = [this] { ++closed; }}));
    }
    void finish() { press(text("0343")); }

    RefPtr<SelectDungeonLayer> popup;
    std::optional<DungeonChoice> chosen;
    int closed = 0;
};

TEST_F(DungeonChoiceTest, LeadsOverTheMapToADungeon) {
    choose(SelectMode::Create, {});
    finish();
    EXPECT_TRUE(wasTold("0353"));
    press("Tombs");
    EXPECT_TRUE(wasTold("0348"));

    press("Marsh");
    run(2);
    EXPECT_EQ(popup->getChoice().chapter, 2);
    press("LV 0 Dungeon 2");
    finish();
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->dNo, 2);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(popup->getParent());
}

TEST_F(DungeonChoiceTest, TakesNoDungeonThatIsStillOnItsWay) {
    choose(SelectMode::Create, {});
    tap(findText(popup, "Marsh"));
    run(0.2f);
    tap(findText(popup, "LV 0 Dungeon 2"));
    EXPECT_NE(popup->getChoice().dNo, 2);
    run(1);
    press("LV 0 Dungeon 2");
    EXPECT_EQ(popup->getChoice().dNo, 2);
}

TEST_F(DungeonChoiceTest, GoesBackToTheWorldAndForgetsTheChapter) {
    choose(SelectMode::Filter, {"NORMAL", 2, 2});
    run(2);
    EXPECT_TRUE(canRead("LV 0 Dungeon 2"));
    tap(Vec2{73, 233});  // the compass
    run(2);
    EXPECT_EQ(popup->getChoice().chapter, DungeonChoice::ALL);
    EXPECT_FALSE(canRead("LV 0 Dungeon 2"));
    press(text("0343"));
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->dNo, DungeonChoice::ALL);
}

TEST_F(DungeonChoiceTest, KeepsTheCharacterOutOfWhatIsClosed) {
    struct Case {
        DungeonChoice choice;
        const char* told;
    };
    for (const auto& [choice, told] : {Case{{"NORMAL", 2, 6}, "0349"}, Case{{"HERO", 2, 4}, "0350"},
                                       Case{{"NORMAL", 3, 3}, "0351"}, Case{{"NORMAL", 2, 5}, "0352"}}) {
        choose(SelectMode::Create, choice);
        run(2);
        finish();
        EXPECT_TRUE(wasTold(told)) << told;
        EXPECT_FALSE(chosen);
        popup->removeFromParent();
    }
    choose(SelectMode::Create, {"NORMAL", 2, 2});
    press(text("0187"));
    EXPECT_TRUE(wasTold("0345"));
    EXPECT_EQ(popup->getChoice().difficulty, "NORMAL");
}

TEST_F(DungeonChoiceTest, AsksThatEveryMemberOfTheRoomMayGoThere) {
    Character* novice = Character::create(JsonDocument::parse(R"({"c_no": 8, "d_1": 0})"));
    choose(SelectMode::Edit, {"NORMAL", 2, 5}, {me, novice});
    finish();
    EXPECT_TRUE(wasTold("0356"));
    popup->removeFromParent();
    choose(SelectMode::Edit, {"HERO", 2, 4}, {me});
    finish();
    EXPECT_TRUE(wasTold("0355"));
    popup->removeFromParent();
    // What it costs is not asked before the battle.
    choose(SelectMode::Edit, {"NORMAL", 2, 5}, {me});
    finish();
    EXPECT_TRUE(chosen);
}

}  // namespace
}  // namespace game
