/*
 * Checks when the news window lets the player out and what it reports. open() puts a fresh window
 * on an empty screen, and the answered list then decides whether it stays. Its callback adds the
 * state of the check box to closings, so the size tells how often it closed and the value what was
 * chosen.
 */
#include "core/Screens.h"
#include "core/Texts.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "village/NoticeLayer.h"

namespace game {
namespace {

class NoticeTest : public GameTest {
protected:
    static constexpr Vec2 CLOSE{429, 281};
    static constexpr Vec2 CHECK_BOX{68, 52};

    void open(bool offersToHide = true) {
        closings.clear();
        Screen* root = show(EmptyScreen::create());
        popup = NoticeLayer::create({offersToHide, [this](bool hidesToday) { closings.push_back(hidesToday); }});
        root->addChild(popup);
        run(1);
    }
    static void answerList(int count) {
        std::string list;
        for (int i = 0; i < count; ++i)
            list += (i > 0 ? "," : "") + std::string(R"({"r_subject": "entry )") + std::to_string(i) + "\"}";
        answer("getNoticeList", R"({"updateList": [)" + list + "]}");
    }

    RefPtr<NoticeLayer> popup;
    std::vector<bool> closings;
};

TEST_F(NoticeTest, LetsThePlayerOutOnceHeHasSeenTheEnd) {
    open();
    answerList(9);
    EXPECT_TRUE(findText(popup, text("0646")));
    EXPECT_FALSE(findText(popup, text("0130")));
    tap(CLOSE);
    EXPECT_TRUE(closings.empty());
    // Scrolls the list to its end. Until then the close button did nothing, as nine entries don't
    // fit into the view.
    popup->findChild<NinePatch>()->findChild<NinePatch>()->findChild<ListView>()->setContentOffset({});
    run(1);
    tap(CHECK_BOX);
    tap(CLOSE);
    EXPECT_EQ(closings, std::vector{true});
    EXPECT_FALSE(popup->isRunning());

    open();
    answerList(2);  // all in view
    tap(CHECK_BOX);
    run(1);
    // The second tap takes the tick away, hence false below.
    tap(CHECK_BOX);
    tap(CLOSE);
    EXPECT_EQ(closings, std::vector{false});

    open();
    answerList(9);
    // The back key works although the end of the list hasn't been seen.
    handleBackKey();
    EXPECT_EQ(closings.size(), 1u);

    // Without the offer to hide the news, the button works at once, even with nine entries.
    open(false);
    answerList(9);
    tap(CLOSE);
    EXPECT_EQ(closings.size(), 1u);
}

TEST_F(NoticeTest, LeavesByItselfWithoutNews) {
    open();
    answerList(0);
    EXPECT_EQ(closings.size(), 1u);
    EXPECT_FALSE(popup->getParent());
    open();
    // A refusal closes the window just as an empty list does, but an alert tells about it.
    refuse("getNoticeList");
    EXPECT_EQ(closings.size(), 1u);
    EXPECT_TRUE(screens().getRoot()->findChild<Alert>());
}

}  // namespace
}  // namespace game
