/*
 * Tests the choice of a character by tapping on the stage and comparing the requests that go out.
 * The server's part is played by the tests themselves: SetUp() shows the scene and answers its
 * first request with PAGE, and later answers, news and reconnections are fed in by hand. Much
 * depends on that order, as the tests check what the screen allows between a request and its
 * answer.
 */
#include "core/Screens.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "title/CharacterSelectScene.h"
#include "title/EnterGameLayer.h"

#include "core/GameSetup.h"
#include "social/RecommenderLayer.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

// Points to tap on the stage. With PAGE, the first two slots hold characters and the third is for
// sale.
constexpr Vec2 SLOTS[] = {{100, 250}, {240, 250}, {380, 250}};
constexpr Vec2 LEFT_ARROW{27, 160};
constexpr Vec2 RIGHT_ARROW{453, 160};
constexpr Vec2 DELETE{170, 18};
constexpr Vec2 ENTER{281, 18};

// Two characters, a slot to buy, and three pages.
constexpr const char* PAGE = R"({"diamond": 60,
    "addSlotPrice": 50, "maxCharacterPage": 3, "slotCnt": 2, "characters": [
        {"c_no": 5, "c_name": "one", "j_no": 1, "slotNo": 1}, {"c_no": 6, "c_name": "two", "j_no": 2, "slotNo": 2}]})";

class CharacterSelectTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        setUpStage();
        showScene(CharacterSelectScene::scene());
        receivePage();
    }

    static void receivePage() { answer("getUserCharacters", PAGE); }

    // A page that also asks who recommended the game.
    static std::string askForCode() { return addMembers(R"("isRecommenderWrite": "GARAM")", PAGE); }
    // Null once another scene is the root, so EXPECT_TRUE(screen()) checks that the player hasn't
    // left.
    static CharacterSelectScene* screen() { return dynamic_cast<CharacterSelectScene*>(screens().getRoot()); }

    // The last request and its number, for those that have one.
    std::string last(const char* parameter = "page") const {
        const JsonDocument request = lastRequest();
        return request["sKey"].asText() + " " + request[parameter].asText();
    }
};

TEST_F(CharacterSelectTest, TurnsThePagesInACircle) {
    EXPECT_EQ(last(), "getUserCharacters 0");
    // Of the pages 0 to 2, left from 0 leads to 2, and right from 2 leads back to 0.
    const std::pair<Vec2, const char*> turns[] = {
        {LEFT_ARROW, "2"}, {RIGHT_ARROW, "0"}, {RIGHT_ARROW, "1"}, {RIGHT_ARROW, "2"}, {RIGHT_ARROW, "0"}};
    for (const auto& [arrow, page] : turns) {
        tap(arrow);
        run(0.6f);
        EXPECT_EQ(last(), std::string("getUserCharacters ") + page);
        receivePage();
    }
}

TEST_F(CharacterSelectTest, DeletesTheCharacterThatWasAskedAbout) {
    tap(SLOTS[0]);
    run(0.5f);
    tap(DELETE);
    confirm();
    EXPECT_EQ(last("slotNo"), "removeCharacter 1");

    // Until the answer is here, the player chooses the other one, whom nobody may send away or out now.
    tap(SLOTS[1]);
    run(0.5f);
    // The number of requests so far. It has to stay the same until the deletion is answered,
    // whatever is tapped.
    const size_t requests = sent.size();
    tap(DELETE);
    EXPECT_FALSE(screen()->findChild<Alert>());
    tap(ENTER);
    run(0.5f);
    EXPECT_TRUE(screen());
    EXPECT_EQ(sent.size(), requests);

    // Other news says nothing of the deletion.
    announce("changedGuildNotice");
    tap(ENTER);
    tap(RIGHT_ARROW);
    run(1);
    EXPECT_TRUE(screen());
    EXPECT_EQ(sent.size(), requests);

    answer("removeCharacter");
    run(0.7f);
    EXPECT_FALSE(canRead("one"));
    EXPECT_TRUE(canRead("two"));
    // The second character is still chosen, so it can be deleted without another tap on its slot.
    tap(DELETE);
    confirm();
    EXPECT_EQ(last("slotNo"), "removeCharacter 2");
}

TEST_F(CharacterSelectTest, SellsASlotForDiamondsOnly) {
    tap(SLOTS[2]);
    confirm();
    EXPECT_EQ(last(), "addCharacterSlot 0");
    answer("addCharacterSlot");
    EXPECT_EQ(last(), "getUserCharacters 0");
    receivePage();

    // One less than the price of 50 in PAGE.
    player().setDiamond(49);
    const size_t requests = sent.size();
    tap(SLOTS[2]);
    confirm();
    EXPECT_EQ(sent.size(), requests);
    // Its one button leads to the shop.
    auto* offer = screen()->findChild<Alert>();
    // Stops the test here if there is no offer, as the back key would then act on something else.
    ASSERT_TRUE(offer);
    pressBackKey();
    EXPECT_EQ(last("type"), "getBadgeInfo purchase");
}

TEST_F(CharacterSelectTest, SellsNoSlotWhosePriceIsNotKnownYet) {
    tap(SLOTS[2]);
    confirm();
    // Sends unrelated news first, which mustn't pass for the awaited answer, then tries to buy and
    // tells whether an offer appeared. It is asked at three points: before the answer to the sale,
    // after it, and after the new page.
    const auto offersAnother = [this] {
        announce("changedGuildNotice");
        run(0.5f);
        tap(SLOTS[2]);
        run(GROWTH);
        return screen()->findChild<Alert>() != nullptr;
    };
    EXPECT_FALSE(offersAnother());
    answer("addCharacterSlot");
    EXPECT_FALSE(offersAnother()) << "the new price comes with the page";
    receivePage();
    EXPECT_TRUE(offersAnother());
}

TEST_F(CharacterSelectTest, FetchesAChapterOnce) {
    // With a second chapter in the game data, a page brings up the offer to fetch it.
    gameData().setChapters({{.no = 1}, {.no = 2}});
    receivePage();
    EXPECT_TRUE(screen()->findChild<Alert>()) << "it offers to";
    closeAlerts();
    // From here on the entry layer is on the screen, and the same page must not offer the download
    // again.
    network()->setState(NetworkManager::RETURN_ROOM);
    screen()->addChild(EnterGameLayer::create());
    receivePage();
    EXPECT_FALSE(screen()->findChild<Alert>()) << "it is under way";
    gameData().setChapters({});
}

TEST_F(CharacterSelectTest, AsksAgainForAPageThatWasLost) {
    tap(RIGHT_ARROW);
    run(0.6f);
    // Leaves last() nothing but what reconnecting sends.
    sent.clear();
    reconnect();
    EXPECT_EQ(last(), "getUserCharacters 1");

    // What a page asks of the player, it asks once: here for a code, and to fetch a chapter.
    gameData().setChapters({{.no = 1}, {.no = 2}});
    const std::string page = askForCode();
    answer("getUserCharacters", page);
    // Counted after the first answer has opened its popups; the same page must add none after a
    // reconnection.
    const size_t popups = screen()->getChildren().size();
    reconnect();
    answer("getUserCharacters", page);
    EXPECT_EQ(screen()->getChildren().size(), popups);
    gameData().setChapters({});
}

TEST_F(CharacterSelectTest, AsksWhoRecommendedTheGame) {
    receivePage();
    EXPECT_FALSE(screen()->findChild<RecommenderLayer>());
    answer("getUserCharacters", askForCode());
    EXPECT_TRUE(screen()->findChild<RecommenderLayer>());
}

}  // namespace
}  // namespace game
