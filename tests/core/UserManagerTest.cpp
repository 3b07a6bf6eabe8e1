/*
 * Exercises the user's state, part of which lives in memory and part in the settings file. The
 * account tests write settings directly and ask the user object what it makes of them; logging out
 * is then checked in both places. The remaining tests cover the timed package offer and the small
 * lists of badges and invitations, where entries may repeat and a removal takes only one.
 */
#include "model/Character.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class UserManagerTest : public GameTest {
protected:
    static Settings* settings() { return Settings::getInstance(); }
};

TEST_F(UserManagerTest, LoggingOutForgetsTheAccountOnly) {
    settings()->setInt("userNo", 5);
    settings()->setText("userId", "G_123");
    settings()->setText("st", "token");
    settings()->setText("userCode", "code");
    settings()->setInt("characterSelectPage", 3);
    EXPECT_TRUE(user()->isGoogleUser());
    UserManager::setIsGPGSLogin(true);
    RefPtr<Character> character = Character::create();
    user()->setCharacter(character);
    // Handing back the character that is already held must leave it in place.
    user()->setCharacter(user()->getCharacter());
    // More than a 32-bit integer can hold, so a narrower type on the way would show.
    user()->setGold(3'000'000'000);
    user()->setUnreadPostCount(3);
    user()->achievementTabCnt[TAB_EVENT] = 2;
    user()->dailyMissionCnt = 1;
    user()->dailyMissionReceivedCnt = 1;
    user()->setGuildEvent(true);

    user()->cleanUserDefault();
    // Reads the file again, so the checks below see what was really stored.
    settings()->open((folder / "settings").string());
    // The fallbacks -7 and "?" would appear if the entries were merely missing, so 0 and "" show
    // that they were written.
    EXPECT_EQ(settings()->getInt("userNo", -7), 0);
    EXPECT_EQ(settings()->getText("userId", "?"), "");
    EXPECT_EQ(settings()->getText("st", "?"), "");
    EXPECT_EQ(settings()->getInt("recentEnterSlotNo"), -1);
    EXPECT_EQ(settings()->getInt("characterSelectPage", -7), 0);
    // The user code and the login flag outlive the account, as do the character, the gold and the
    // received count further down.
    EXPECT_EQ(settings()->getText("userCode"), "code");
    EXPECT_TRUE(UserManager::isGPGSLogin());
    EXPECT_FALSE(user()->isAndroidOrGoogleUser());
    EXPECT_EQ(user()->getUnreadPostCount() + user()->achievementTabCnt[TAB_EVENT] + user()->dailyMissionCnt, 0);
    EXPECT_FALSE(user()->getGuildEvent());
    EXPECT_EQ(user()->getCharacter(), character.get());
    EXPECT_EQ(user()->getGold(), 3'000'000'000);
    EXPECT_EQ(user()->dailyMissionReceivedCnt, 1);
}

TEST_F(UserManagerTest, KnowsAccountsByTheirId) {
    // A "G_" at the start marks a Google account. Any other id that is not empty still counts as
    // an account of one of the two kinds.
    const std::tuple<const char*, bool, bool> cases[] = {{"G_1", true, true}, {"12", false, true}, {"", false, false}};
    for (const auto& [id, google, any] : cases) {
        settings()->setText("userId", id);
        EXPECT_EQ(user()->isGoogleUser(), google) << id;
        EXPECT_EQ(user()->isAndroidOrGoogleUser(), any) << id;
    }
}

TEST_F(UserManagerTest, OffersThePackageEveryThreeHours) {
    // The first question is answered with yes and starts the waiting time, so it must come before
    // the loop.
    EXPECT_TRUE(user()->isShowPackageDealLayer());
    // Exactly three hours, 10800 seconds, is still too early; one second more is enough. The last
    // case sets the clock back to before the earlier offers, which must not count as time passed.
    const std::pair<int, bool> cases[] = {{3600, false}, {10800, false}, {10801, true}, {-60, false}};
    for (const auto& [seconds, offered] : cases) {
        Clock::setForTest(START_TIME + seconds * int64_t{1000});
        EXPECT_EQ(user()->isShowPackageDealLayer(), offered) << seconds;
    }
}

TEST_F(UserManagerTest, CountsStayInOrder) {
    for (const int badge : {4, 9, 4}) user()->addBadgeAlertInfo({badge, "badge"});
    // Takes one of the two 4s and leaves two entries. The loop below then asks for 4 once too
    // often, which must do nothing.
    user()->removeBadgeAlertInfo(4);
    EXPECT_EQ(user()->getBadgeAlertInfo().size(), 2u);
    for (const int badge : {4, 4, 9}) user()->removeBadgeAlertInfo(badge);
    EXPECT_TRUE(user()->getBadgeAlertInfo().empty());

    user()->setFringCompleteCnt(3);
    // A negative count is ignored and the 3 remains.
    user()->setFringCompleteCnt(-1);
    EXPECT_EQ(user()->getFringCompleteCnt(), 3);

    user()->setInviteList({});
    for (const int room : {7, 8, 7}) user()->addInviteInfo(room);
    // From 7, 8, 7 the first 7 goes, which leaves 8, 7 in order. Room 9 is not in the list and
    // changes nothing.
    user()->removeInviteInfo(7);
    user()->removeInviteInfo(9);
    EXPECT_EQ(user()->getInviteList(), (std::vector{8, 7}));
    user()->removeAllInviteInfo();
    EXPECT_TRUE(user()->getInviteList().empty());
}

}  // namespace
}  // namespace game
