/*
 * Checks the queue of banners that slide in from the top edge of the screen. The tests add news
 * through notify or addMessage, move the clock with run and read what the director's notification
 * node shows, since the banners hang there and not in a scene.
 */
#include "core/Texts.h"
#include "toolkit/NotificationManager.h"

#include "constants/Colours.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

constexpr int BANNER_TAG = 610;

class NotificationTest : public GameTest {
protected:
    static NotificationManager* banners() { return NotificationManager::getInstance(); }
    // Needs a notification node to be set; without one there is nothing to search.
    static Node* banner() { return director()->getNotificationNode()->findChild(BANNER_TAG); }
    // Of the banner on screen; empty when there is none.
    static std::string shownText() {
        if (!banner()) return {};
        // A mission's banner has a heading as its own label and the news in a box, so the box is
        // asked first. Plain news has no box and its label sits on the banner itself.
        const Node* box = banner()->findChild<ColorLayer>();
        return (box ? box : banner())->findChild<Label>()->getText();
    }
    static float topEdge() { return director()->getVisibleOrigin().y + director()->getVisibleSize().height; }
};

TEST_F(NotificationTest, ShowsOneBannerAfterTheOther) {
    notify("first");
    notify("second");
    banners()->addMessage({"DAILY", "third"});
    EXPECT_EQ(shownText(), "first");
    EXPECT_FLOAT_EQ(banner()->getBoundingBox().minY(), topEdge());
    run(1);
    EXPECT_NEAR(banner()->getBoundingBox().maxY(), topEdge(), 0.01f);

    // It lives above the scenes.
    showScene(Scene::create());
    // The clock stands at 2.7 seconds here. "second" takes over at 2.8 and "third" at 5.6, which
    // lasts until 9.9: it is still read at 9.8 and gone at 10.0.
    run(1.7f);
    EXPECT_EQ(shownText(), "first");
    run(0.2f);
    EXPECT_EQ(shownText(), "second") << "after 2.8 seconds";
    run(2.8f);
    EXPECT_EQ(shownText(), "third");
    run(4.1f);
    EXPECT_EQ(shownText(), "third") << "for 4.3 seconds";
    run(0.2f);
    EXPECT_FALSE(banners()->isShowing());
    notify("later");
    EXPECT_EQ(shownText(), "later");
}

TEST_F(NotificationTest, KnowsTheMissionsByTheirIcon) {
    for (const char* type : {"DAILY", "COMMON", "JOB", "HIDDEN", "EVENT", "of next year", ""}) {
        banners()->addMessage({type, "done"});
        ASSERT_EQ(shownText(), "done") << type;
        const bool known = std::string(type).size() > 1 && std::string(type) != "of next year";
        EXPECT_EQ(banner()->findChild<Sprite>()->getFrame() != nullptr, known) << type;
        EXPECT_EQ(banner()->findChild<Label>()->getText(), text("0518"));
        EXPECT_EQ(banner()->findChild<Label>()->getColor(), COLOR_LEAF_GREEN);
        run(4.4f);
        EXPECT_FALSE(banners()->isShowing()) << type;
    }
}

TEST_F(NotificationTest, LongNewsStayOnTheBanner) {
    notify(std::string(100, 'w'));
    EXPECT_LT(banner()->findChild<Label>()->getBoundingBox().size.width, banner()->getWidth());
}

TEST_F(NotificationTest, ALostStageDoesNotSilenceTheNext) {
    // Taking the node away in mid-show must not leave the queue waiting for a banner that can no
    // longer end: "heard" appears at once, before any time passes.
    notify("lost");
    director()->setNotificationNode(nullptr);
    notify("nowhere");
    director()->setNotificationNode(Node::create());
    notify("heard");
    EXPECT_EQ(shownText(), "heard");
}

}  // namespace
}  // namespace game
