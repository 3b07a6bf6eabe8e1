/*
 * Checks what a screen does with the back key, with answers of the server and with requests that
 * overlap. ShopScreen stands in for a real one: buy sends a request and locks its button, and
 * onNetworkCallback finds the handler for an answer by its key. Its public counters tell the tests
 * how often each step ran.
 */
#include "core/Texts.h"
#include "network/CommonRequests.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reply.h"

namespace game {
namespace {

class ShopScreen : public Screen {
public:
    static ShopScreen* create() { return make<ShopScreen>(); }

    void onBackKey() override { ++backKeys; }
    void onNetworkCallback(const ServerMessage& message) override {
        static constexpr Reply<ShopScreen> REPLIES[] = {{KEY_SHARE_CODE, &ShopScreen::onBought}};
        answer(this, REPLIES, message);
    }
    bool buy() { return startWaiting(this, KEY_SHARE_CODE, button); }

    RVKControlButton* button = nullptr;
    int built = 0;
    int bought = 0;
    int backKeys = 0;

protected:
    void build() override {
        ++built;
        takeBackKey(this);
        button = makeButton({.size = {40, 30}});
        addChild(button);
    }

private:
    void onBought(const ServerMessage&) { ++bought; }
};

TEST_F(GameTest, AScreenThatReturnsIsBuiltOnceAndHearsTheBackKeyAgain) {
    Screen* root = show(EmptyScreen::create());
    // The reference keeps the screen alive between the visits, when it has no parent. The back key
    // is taken in build, which runs once, and must still work on the second visit.
    const RefPtr<ShopScreen> shop = ShopScreen::create();
    for (int visit = 1; visit <= 2; ++visit) {
        root->addChild(shop);
        step();
        handleBackKey();
        EXPECT_EQ(shop->backKeys, visit);
        shop->removeFromParent();
    }
    EXPECT_EQ(shop->built, 1);
}

TEST_F(GameTest, AButtonThatPaysWaitsForItsOwnAnswer) {
    ShopScreen* shop = show(ShopScreen::create());
    EXPECT_TRUE(shop->buy());
    EXPECT_FALSE(shop->buy());
    // Any other message from the server must leave the button locked.
    push("chatMsg", R"({"msg": "hello"})");
    EXPECT_FALSE(shop->button->isEnabled());
    answer("shareCode");
    EXPECT_TRUE(shop->button->isEnabled());
    EXPECT_EQ(shop->bought, 1);
}

TEST_F(GameTest, OneThingIsDoneAtATime) {
    ShopScreen* shop = show(ShopScreen::create());
    // This request comes from elsewhere, so the screen's own purchase is turned down and its
    // button stays usable. The answer still reaches onBought, because handlers are chosen by key
    // and not by sender; that makes 2 at the end.
    request::shareCode();
    EXPECT_FALSE(shop->buy());
    EXPECT_TRUE(canRead(text("0147")));
    EXPECT_TRUE(shop->button->isEnabled());
    answer("shareCode");
    EXPECT_TRUE(shop->buy());
    // The button may have gone from the screen meanwhile.
    shop->button->removeFromParent();
    answer("shareCode");
    EXPECT_EQ(shop->bought, 2);
}

TEST_F(GameTest, ARefusalIsShownOnceHoweverManyScreensKnowIt) {
    Screen* root = show(EmptyScreen::create());
    root->addChild(ShopScreen::create());
    root->addChild(ShopScreen::create());
    refuse("shareCode", "No");
    auto* alert = root->findChild<Alert>();
    ASSERT_TRUE(alert);
    // If the second screen had opened an alert of its own, it would be found now.
    alert->removeFromParent();
    EXPECT_FALSE(root->findChild<Alert>());
}

}  // namespace
}  // namespace game
