/*
 * Tests the window in which a player picks a dungeon, and the layout of the signs on its map
 * pages. The first tests open the window in one of its modes, press what a player would press and
 * look at the notices shown, the current choice and what the callbacks received. The layout tests
 * redraw chapter pages for each combination of progress or frings and compare the boxes of signs
 * and buttons. They do so in two languages, as the words on the signs change with the language.
 */
#include <optional>

#include "constants/Languages.h"
#include "core/Texts.h"
#include "fring/FringSigns.h"
#include "lobby/ChapterPage.h"
#include "lobby/EntryRules.h"
#include "lobby/LobbyFixture.h"
#include "lobby/SelectDungeonLayer.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {
namespace {

class DungeonChoiceTest : public LobbyTest {
protected:
    // Forgets the earlier result first, so that a test with several rounds cannot pass on an old
    // one. The count of closings goes on. Replacing popup does not take the earlier window off the
    // scene, so a test whose window stayed open removes it before the next round.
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
    // Stays empty until the window hands over a choice, so a refusal can be told from a choice of
    // nothing.
    std::optional<DungeonChoice> chosen;
    int closed = 0;
};

TEST_F(DungeonChoiceTest, LeadsOverTheMapToADungeon) {
    choose(SelectMode::Create, {});
    // Nothing is chosen yet, so the window says so and stays open for the presses that follow.
    finish();
    EXPECT_TRUE(wasTold("0353"));
    press("Tombs");
    EXPECT_TRUE(wasTold("0348"));

    press("Marsh");
    // The chapter's page needs time to arrive before its dungeons can be pressed.
    run(2);
    EXPECT_EQ(popup->getChoice().chapter, 2);
    press("LV 0 Dungeon 2");
    finish();
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->dNo, 2);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(popup->getParent());
}

// After 0.2 seconds the page is still moving, and a tap on its dungeon must not count. A second
// later the same dungeon can be chosen.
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
    // A filter may be finished without a dungeon, where creating a room would be refused with
    // 0353. Leaving the chapter also dropped the dungeon chosen in it.
    EXPECT_EQ(chosen->dNo, DungeonChoice::ALL);
}

TEST_F(DungeonChoiceTest, KeepsTheCharacterOutOfWhatIsClosed) {
    struct Case {
        DungeonChoice choice;
        const char* told;
    };
    // Each case is closed for a different reason, which its own notice shows.
    for (const auto& [choice, told] : {Case{{"NORMAL", 2, 6}, "0349"}, Case{{"HERO", 2, 4}, "0350"},
                                       Case{{"NORMAL", 3, 3}, "0351"}, Case{{"NORMAL", 2, 5}, "0352"}}) {
        choose(SelectMode::Create, choice);
        run(2);
        finish();
        EXPECT_TRUE(wasTold(told)) << told;
        EXPECT_FALSE(chosen);
        // A refused choice leaves the window open, so it has to be taken away before the next case
        // opens another.
        popup->removeFromParent();
    }
    choose(SelectMode::Create, {"NORMAL", 2, 2});
    press(text("0187"));
    EXPECT_TRUE(wasTold("0345"));
    // The refused difficulty must not stay behind in the choice.
    EXPECT_EQ(popup->getChoice().difficulty, "NORMAL");
}

TEST_F(DungeonChoiceTest, AsksThatEveryMemberOfTheRoomMayGoThere) {
    // The novice has not cleared dungeon 1, which is enough to close dungeon 5 to the whole room.
    // The last choice below shows that the same dungeon is open when me is alone.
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

// The local server's chapters, in each language.
class MapSignTest : public DungeonChoiceTest, public testing::WithParamInterface<int> {
protected:
    // The language has to be set before the texts are reloaded, and the game document is then
    // fetched in the same language.
    void SetUp() override {
        DungeonChoiceTest::SetUp();
        Settings::getInstance()->setInt("langNo", GetParam());
        texts().reload();
        GameDocument::apply(JsonDocument::parse(getGameDocument(languageCode(GetParam()))));
    }
    // The settings and texts outlast the test, so later tests would otherwise run in the wrong
    // language.
    void TearDown() override {
        Settings::getInstance()->setInt("langNo", LANGUAGE_KOREAN);
        texts().reload();
        DungeonChoiceTest::TearDown();
    }

    // Draws the page anew, and names the dungeons whose gem lies under a sign. No sign may flee under the compass.
    static std::string findCoveredGems(ChapterPage* page) {
        constexpr float GEM_RIM = 2.1f;   // on which a sign may lean
        constexpr float COMPASS_RIM = 9;  // under which a plate has no letters
        // The signs depend on the signed-in hero or the frings, which the callers change between
        // two calls.
        page->refresh();
        // The compass goes in first, and the comparisons with buttons.front() below rely on that.
        std::vector<const Node*> buttons{page->findChild<RVKControlButton>()};
        std::vector<Rect> signParts;
        for (const auto& layer : page->getChildren())
            for (const auto& thing : layer->getChildren()) {
                // A button directly in a layer is a dungeon's gem, while a thing that contains a
                // button is a sign. The rest is passed over.
                if (dynamic_cast<RVKControlButton*>(thing.get())) buttons.push_back(thing);
                if (!thing->findChild<RVKControlButton>()) continue;
                for (const auto& part : thing->getChildren()) {
                    const Rect box = part->getBoundingBox();
                    // A part's box is relative to its sign, so the sign's origin is added. The
                    // layer's own position is not, so the comparison with the compass holds for
                    // layers that lie at the page's origin.
                    signParts.push_back({thing->getBoundingBox().origin + box.origin, box.size});
                }
            }
        // Without these two checks a page that drew no gems or no signs would count as free of
        // overlaps.
        EXPECT_GT(buttons.size(), 1u);
        EXPECT_GE(signParts.size(), buttons.size() - 1);
        std::string covered;
        for (const Node* button : buttons) {
            const float rim = button == buttons.front() ? COMPASS_RIM : GEM_RIM;
            // Shrinks the button by its rim on each side, so a gem loses 4.2 in width and height.
            // Only a sign that reaches this inner part covers it.
            const Rect heart{button->getBoundingBox().origin + Vec2{rim, rim},
                             {button->getWidth() - 2 * rim, button->getHeight() - 2 * rim}};
            if (std::ranges::any_of(signParts, [&](const Rect& part) { return part.intersects(heart); }))
                covered += button == buttons.front() ? "compass " : std::to_string(button->getTag()) + " ";
        }
        return covered;
    }
};

TEST_P(MapSignTest, NoSignCoversAGemAtAnyLevel) {
    for (const char* difficulty : {"NORMAL", "HERO"})
        for (const ChapterInfo& chapter : gameData().getChapters()) {
            choose(SelectMode::Filter, {difficulty, chapter.no, DungeonChoice::ALL});
            const auto dungeons = gameData().getDungeonsInChapter(difficulty, chapter.no);
            // Goes through each level with each set of cleared dungeons. With three dungeons that
            // is 8 sets a level, so a further dungeon doubles the work.
            for (int level = 1; level <= HERO_LEVEL; ++level)
                // Each bit is a dungeon that has been cleared.
                for (int cleared = 0; cleared < 1 << dungeons.size(); ++cleared) {
                    std::string hero = formatText(R"({"c_no": 7, "c_level": %d)", level);
                    // The text was begun without its closing brace, which is added after the last
                    // dungeon. With three dungeons, a value of 5 marks the first and the third as
                    // cleared.
                    for (size_t i = 0; i < dungeons.size(); ++i)
                        hero += formatText(R"(, "d_%d": %d)", dungeons[i]->getNo(), cleared >> i & 1);
                    signIn(hero += "}");
                    EXPECT_EQ(findCoveredGems(findBelow<ChapterPage>(popup)), "") << hero;
                }
            popup->removeFromParent();
            step();
        }
}

TEST_P(MapSignTest, NoSignCoversAGemWhereverFringsAre) {
    // The options catch this list by reference, so refilling it changes what the next refresh
    // draws, and one page serves for each chapter's whole round.
    std::vector<RefPtr<Fring>> frings;
    const WorldMapOptions options{
        .describeDungeon = [&](const Dungeon& one) { return describeForFrings(one, frings); }};
    for (const ChapterInfo& chapter : gameData().getChapters()) {
        const RefPtr<ChapterPage> page = ChapterPage::create(&options, chapter.no, {});
        const auto dungeons = gameData().getDungeonsInChapter("NORMAL", chapter.no);
        // Two bits a dungeon: whether a fring is there, and whether it is done.
        for (int ways = 0; ways < 1 << 2 * dungeons.size(); ++ways) {
            frings.clear();
            for (size_t i = 0; i < dungeons.size(); ++i)
                frings.emplace_back(Fring::create(
                    JsonDocument::parse(formatText(R"({"d_no": %d, "adv_no": %d, "is_complete": %d})",
                                                   dungeons[i]->getNo(), ways >> 2 * i & 1, ways >> (2 * i + 1) & 1))));
            EXPECT_EQ(findCoveredGems(page), "") << "chapter " << chapter.no << ", ways " << ways;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, MapSignTest, testing::Values(LANGUAGE_KOREAN, LANGUAGE_ENGLISH));

}  // namespace
}  // namespace game
