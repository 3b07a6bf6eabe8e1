/*
 * Checks how earned badges are announced and how their notices are used up. A server message puts
 * a notice into the player's list; an alert is shown for it, and answering the alert takes the
 * notice out. Outside the village the alerts are created together on demand, while the village
 * shows one as soon as the message arrives.
 */
#include "growth/BadgeAlertLayer.h"
#include "model/Player.h"

#include <gmock/gmock.h>

#include "core/GameSetup.h"
#include "support/game/GameTest.h"
#include "toolkit/BackKey.h"
#include "village/VillageScene.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Places on the stage where the alert's two buttons lie; a change of its layout has to be followed
// here.
constexpr Vec2 CLOSE{198, 114};
constexpr Vec2 SHARE{282, 114};

class BadgeAlertTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        setUpStage();
    }
    // Removes what a test has left unanswered, since the notices belong to the player and not to
    // the stage.
    void TearDown() override {
        for (const int badge : waitingBadges()) player().removeBadgeNotice(badge);
        GameTest::TearDown();
    }

    // Returns a copy of the numbers, so TearDown can remove notices while it walks through them.
    static std::vector<int> waitingBadges() {
        std::vector<int> badges;
        for (const BadgeNotice& notice : player().getBadgeNotices()) badges.push_back(notice.badgeNo);
        return badges;
    }
    static void earn(int badgeNo) {
        announce("achievementComplete",
                 R"({"isBadge": 1, "b_name": "badge", "b_no": )" + std::to_string(badgeNo) + "}");
        run(1);
    }
};

TEST_F(BadgeAlertTest, ShowsTheBadgesOfABattleOneAfterTheOther) {
    // Nothing pops up at this point; the three notices wait until createAll turns them into
    // alerts.
    for (const int badge : {3, 7, 9}) earn(badge);
    std::vector<bool> answers;
    for (Node* alert : BadgeAlertLayer::createAll([&](bool shared) { answers.push_back(shared); })) show(alert);
    run(1);
    tap(SHARE);
    // The first tap answers badge 3, so the alerts come up in the order in which the badges were
    // earned.
    EXPECT_THAT(waitingBadges(), ElementsAre(7, 9));
    run(0.5f);
    tap(CLOSE);
    EXPECT_THAT(waitingBadges(), ElementsAre(9));
    // The back key counts as closing: the third answer is false, just like the tap on CLOSE.
    handleBackKey();
    EXPECT_THAT(waitingBadges(), IsEmpty());
    EXPECT_THAT(answers, ElementsAre(true, false, false));
    step();
    EXPECT_FALSE(scene()->findChild<BadgeAlertLayer>());
}

TEST_F(BadgeAlertTest, TheVillageShowsABadgeAtOnce) {
    // The village has to be on stage before the badge is earned, because here the message itself
    // must bring up the alert, without createAll.
    showScene(VillageScene::scene());
    earn(4);
    const auto* village = scene()->findChild<VillageScene>();
    ASSERT_TRUE(village);
    ASSERT_TRUE(village->findChild<BadgeAlertLayer>());
    tap(CLOSE);
    EXPECT_FALSE(village->findChild<BadgeAlertLayer>());
    EXPECT_THAT(waitingBadges(), IsEmpty());
}

}  // namespace
}  // namespace game
