/*
 * Checks what the player object keeps and drops. Account data lives in Settings and the counts and
 * lists in player(), and forgetLogin() has to clear parts of both. The other tests cover how an
 * account is recognised by its id and how notices and invitations are removed one at a time. The
 * player is shared, so a list is emptied before it is counted.
 */
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class PlayerTest : public GameTest {
protected:
    static Settings* settings() { return Settings::getInstance(); }
};

TEST_F(PlayerTest, LoggingOutForgetsTheAccountOnly) {
    settings()->setInt("userNo", 5);
    settings()->setText("userId", "G_123");
    settings()->setText("st", "token");
    settings()->setText("userCode", "code");
    settings()->setInt("characterSelectPage", 3);
    EXPECT_TRUE(player().isGoogleUser());
    Player::setSignedInToGPGS(true);
    RefPtr<Character> character = Character::create();
    // The second call hands back the character already held, which must survive the exchange.
    player().setCharacter(character);
    player().setCharacter(myCharacter());
    player().setGold(3'000'000'000);
    player().setUnreadPostCount(3);
    player().achievementTabCounts[TAB_EVENT] = 2;
    player().dailyMissionCount = 1;
    player().dailyMissionReceivedCount = 1;
    player().setGuildEventRunning(true);
    player().addClosedRoom(7);

    player().forgetLogin();
    EXPECT_FALSE(player().isClosed(7));
    // Opening the file again shows that the changes were written to disk and not just made in
    // memory.
    settings()->open((folder / "settings").string());
    // The unusual defaults, -7 and "?", tell a stored 0 or empty text from a missing key.
    EXPECT_EQ(settings()->getInt("userNo", -7), 0);
    EXPECT_EQ(settings()->getText("userId", "?"), "");
    EXPECT_EQ(settings()->getText("st", "?"), "");
    EXPECT_EQ(settings()->getInt("recentEnterSlotNo"), -1);
    EXPECT_EQ(settings()->getInt("characterSelectPage", -7), 0);
    // The user code and the sign-in to GPGS are not part of the login and stay.
    EXPECT_EQ(settings()->getText("userCode"), "code");
    EXPECT_TRUE(Player::isSignedInToGPGS());
    EXPECT_FALSE(player().hasAccount());
    EXPECT_EQ(player().getUnreadPostCount() + player().achievementTabCounts[TAB_EVENT] + player().dailyMissionCount, 0);
    EXPECT_FALSE(player().isGuildEventRunning());
    // The character, the gold and the count of received missions also outlast logging out.
    EXPECT_EQ(myCharacter(), character.get());
    EXPECT_EQ(player().getGold(), 3'000'000'000);
    EXPECT_EQ(player().dailyMissionReceivedCount, 1);
}

TEST_F(PlayerTest, KnowsAccountsByTheirId) {
    // Any id that is not empty means an account, and the prefix "G_" makes it a Google one.
    const std::tuple<const char*, bool, bool> cases[] = {{"G_1", true, true}, {"12", false, true}, {"", false, false}};
    for (const auto& [id, google, any] : cases) {
        settings()->setText("userId", id);
        EXPECT_EQ(player().isGoogleUser(), google) << id;
        EXPECT_EQ(player().hasAccount(), any) << id;
    }
}

TEST_F(PlayerTest, CountsStayInOrder) {
    for (const int badge : {4, 9, 4}) player().addBadgeNotice({badge, "badge"});
    // One call removes one notice, so of 4, 9, 4 two are left.
    player().removeBadgeNotice(4);
    EXPECT_EQ(player().getBadgeNotices().size(), 2u);
    // The second 4 finds nothing to remove and must leave the 9 alone.
    for (const int badge : {4, 4, 9}) player().removeBadgeNotice(badge);
    EXPECT_TRUE(player().getBadgeNotices().empty());

    player().setFringCompleteCount(3);
    // A negative count is ignored and the 3 stays.
    player().setFringCompleteCount(-1);
    EXPECT_EQ(player().getFringCompleteCount(), 3);

    player().setInvitations({});
    for (const int room : {7, 8, 7}) player().addInvitation(room);
    // The first 7 goes and the later one stays, which gives 8, 7. Room 9 was not invited and
    // changes nothing.
    player().removeInvitation(7);
    player().removeInvitation(9);
    EXPECT_EQ(player().getInvitations(), (std::vector{8, 7}));
    player().removeAllInvitations();
    EXPECT_TRUE(player().getInvitations().empty());
}

}  // namespace
}  // namespace game
