/*
 * Plays the server for the daily bingo board. The answer to getBingoInfo opens the board, its
 * button sends checkBingo, and a roulette turns until it reaches the number from the answer. Lines
 * completed by it are claimed in one request and then shown one after the other, each confirmed in
 * an alert. The back key must not close the board before this is over, but has to work afterwards,
 * also when the server refuses or answers nonsense.
 */
#include <gmock/gmock.h>

#include "constants/PushKeys.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "model/Player.h"
#include "records/AttendanceLayer.h"
#include "support/game/VillageTest.h"
#include "toolkit/BackKey.h"
#include "toolkit/DescriptionLayer.h"

namespace game {
namespace {

using testing::ElementsAre;

class AttendanceTest : public VillageTest {
protected:
    static constexpr float ROULETTE = 5;  // with the blinking after it

    // `received` are lines that are done; `waiting` ones have their reward still to come.
    static std::string describe(const std::string& marks, int rewards = 11, int waiting = -1) {
        // The marks are inserted as they are, so a test can also pass entries that are no valid
        // numbers. The default of -1 for `waiting` matches no line.
        std::string lines;
        for (int line = 0; line < rewards; ++line)
            lines += std::string(line ? ", " : "") + R"({"isClear": )" + (line == waiting ? "1" : "0") +
                     R"(, "isReceive": 0, "reward": {"i_name": "prize)" + std::to_string(line) + "\"}}";
        return R"({"isAvailable": 1, "bingoInfo": {"check_numbers": [)" + marks + R"(], "check_reward": [)" + lines +
               "]}}";
    }
    // Gives the board time to appear and then forgets the requests so far, including a claim made
    // while opening.
    void open(const std::string& reply) {
        answer("getBingoInfo", reply);
        run(1.5f);
        sent.clear();
    }
    // The request carries -1, as the server picks the number. The requests are cleared before the
    // answer, so that what is in `sent` afterwards follows from the draw.
    void draw(int no) {
        press("BINGO!");
        EXPECT_EQ(lastSent("selectNumber"), "checkBingo -1");
        sent.clear();
        answer("checkBingo", R"({"rewardDiamond": 3, "selectNumber": )" + std::to_string(no) + "}");
    }

    // Null when no board is open, which the tests use to ask whether there is one.
    static AttendanceLayer* board() { return dynamic_cast<AttendanceLayer*>(screens().find(ScreenRole::Attendance)); }
    // The player can always try the back key.
    static bool canLeave() {
        // This really presses the key: where the result is true, the board is gone afterwards.
        handleBackKey();
        step();
        return !board();
    }
    std::vector<int> claimed() const {
        std::vector<int> lines;
        const JsonDocument request = lastRequest();
        for (const JsonView line : request["rewardIndexList"]) lines.push_back(line.asInt());
        return lines;
    }
};

TEST_F(AttendanceTest, OpensOncePerDayAndCelebratesEachLineInTurn) {
    answer("getBingoInfo", R"({"isAvailable": 0})");
    EXPECT_FALSE(board());
    // With the guide still open, the answer opens no board. Removing the guide makes the village
    // ask again.
    Settings::getInstance()->setBool("VillageGuide", false);
    Node* guide = DescriptionLayer::show(GUIDE_VILLAGE, 1);
    answer("getBingoInfo", describe(""));
    EXPECT_FALSE(board()) << "a new player is shown around first";
    guide->removeFromParent();
    EXPECT_EQ(lastSent(), "getBingoInfo ");

    // All but the last number: its row, its column and the whole board are still open.
    std::string marks;
    // Gives "1, 2, ..., 24", with no comma after the last number.
    for (int no = 1; no < 25; ++no) marks += std::to_string(no) + (no < 24 ? ", " : "");
    open(describe(marks));
    answer("getBingoInfo", describe(marks));
    EXPECT_FALSE(canLeave());
    sent.clear();
    draw(25);
    run(0.5f);
    EXPECT_TRUE(canRead("25 / 25")) << "nothing is left to choose from";
    // The lines count the rows from 0 to 4, the columns from 5 to 9, and the whole board is 10.
    // The 25 is in the last row (4) and the last column (5 + 4 = 9) and fills the board. The
    // diagonal it completes does not count.
    EXPECT_THAT(claimed(), ElementsAre(4, 9, 10));
    EXPECT_FALSE(canLeave());
    run(2);
    EXPECT_TRUE(canRead(text("0589", 3)));
    // Confirming an alert brings up the next line's prize, in the order of the claim.
    for (const int line : {4, 9, 10}) {
        press(Alert::BUTTON_1);
        run(2);
        EXPECT_TRUE(canRead("prize" + std::to_string(line))) << line;
    }
    EXPECT_EQ(player().getUnreadPostCount(), 3);
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canLeave());
}

TEST_F(AttendanceTest, TheRouletteEndsOnTheDrawnNumber) {
    // Of these marks only 2, 3, 4 and 5 count. Numbers outside 1 to 25 and the text are skipped,
    // which gives 4 of 25.
    open(describe("2, 3, 4, 5, 99, 0, -7, \"x\"", 11, 6));
    EXPECT_TRUE(canRead("4 / 25"));
    draw(7);
    run(1);
    EXPECT_TRUE(canRead("4 / 25")) << "still turning";
    run(ROULETTE);
    EXPECT_TRUE(canRead("5 / 25"));
    EXPECT_TRUE(sent.empty()) << "no line is complete, and the one from before was claimed on opening";
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canLeave());
}

// Whatever the server answers, nobody is locked in.
TEST_F(AttendanceTest, ABoardThatGoesWrongCanBeLeft) {
    const std::string emptyBoard = describe("", 0);
    // Each try opens a board, sees it locked while the draw is under way, and ends by leaving it.
    // The next try needs that, as it opens a board of its own.
    const auto tryReply = [&](const std::string& info, const std::function<void()>& reply) {
        open(info);
        press("BINGO!");
        EXPECT_FALSE(canLeave());
        reply();
        return canLeave();
    };
    EXPECT_TRUE(tryReply(emptyBoard, [] { refuse("checkBingo"); }));
    // The numbers end at 25. The next two tries answer with a number that is already marked and
    // with an object in place of a number.
    EXPECT_TRUE(tryReply(emptyBoard, [] { answer("checkBingo", R"({"selectNumber": 26})"); }));
    EXPECT_TRUE(tryReply(describe("3"), [] { answer("checkBingo", R"({"selectNumber": 3})"); }));
    EXPECT_TRUE(tryReply(emptyBoard, [] { answer("checkBingo", R"({"selectNumber": {}})"); }));
    EXPECT_TRUE(tryReply(emptyBoard, [] { run(16); })) << "no answer at all";

    open(describe("1, 2, 3, 4", 2));
    draw(5);
    run(1 + ROULETTE);
    EXPECT_THAT(claimed(), ElementsAre(0));
    refuse("getBingoReward");
    press(Alert::BUTTON_1);
    run(2);
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canLeave());
}

TEST_F(AttendanceTest, ALostDrawIsSeenOnAnotherBoard) {
    open(describe("1"));
    press("BINGO!");
    sent.clear();
    // The answer to the draw was lost with the connection, so the board asks for its state again.
    // The reply shows 2 as marked and no draw left, which also unlocks the back key.
    board()->resume();
    EXPECT_EQ(lastSent(), "getBingoInfo ");
    answer("getBingoInfo", R"({"isAvailable": 0, "bingoInfo": {"check_numbers": [1, 2]}})");
    run(1.5f);
    EXPECT_TRUE(canRead("2 / 25"));
    EXPECT_TRUE(canLeave());
}

TEST_F(AttendanceTest, ANewDayBringsANewBoard) {
    open(describe("1"));
    draw(2);
    run(1 + ROULETTE);
    // The alert has to be open here, or its absence after the change of day would prove nothing.
    ASSERT_TRUE(village->findChild<Alert>());
    announce(KEY_CHANGE_TODAY_CHALLENGE, R"({"msg": "", "gameConfig": {}})");
    step();
    EXPECT_FALSE(board());
    EXPECT_FALSE(village->findChild<Alert>());
    EXPECT_EQ(lastSent(), "getBingoInfo ");
}

}  // namespace
}  // namespace game
