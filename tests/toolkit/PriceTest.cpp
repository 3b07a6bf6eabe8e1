/*
 * Checks how prices are written, how the currency icons move and which price buttons react. Tags
 * and icons are built by the toolkit's make functions and inspected as nodes, while the buttons
 * are clicked directly, against a purse set on the shared player.
 */
#include "core/Doors.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "model/Player.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Price.h"

namespace game {
namespace {

class PriceTest : public GameTest {};

TEST_F(PriceTest, WritesPricesBesideTheirCurrency) {
    setUpStage();
    const struct {
        Currency currency;
        int64_t amount;
        const char* text;
        const char* picture;
    } cases[] = {
        {Currency::Gold, 1500, "1,500", "effect_coin.png"},
        {Currency::Seal, 0, "-", "icon_seal.png"},
        {Currency::Crystal, -3, "-", "crystal.png"},
        {Currency::Diamond, 3'000'000'000, "3,000,000,000", "effect_diamond.png"},
        {Currency::None, 1, "1", "effect_coin.png"},
    };
    // Amounts of zero or less are written as a dash, and a price without a currency gets the coin.
    for (const auto& c : cases) {
        const Node* layer = makePriceTag(c.currency, c.amount);
        const auto* icon = layer->findChild<Sprite>();
        const auto* label = layer->findChild<BitmapLabel>();
        EXPECT_EQ(label->getText(), c.text);
        // Textures are compared, not frames, so it does not matter which part of the picture an
        // icon shows.
        EXPECT_EQ(icon->getTexture(), findPicture(c.picture)->getTexture()) << c.picture;
        EXPECT_FLOAT_EQ(icon->getBoundingBox().minX(), 0);
        EXPECT_NEAR(layer->getWidth(), label->getBoundingBox().maxX(), 0.01f);
        EXPECT_NEAR(layer->getHeight(), icon->getBoundingBox().maxY(), 0.01f);
    }
}

TEST_F(PriceTest, IconsMoveInTheirTime) {
    const auto frameAt = [](Sprite* icon, float seconds) {
        run(seconds);
        return icon->getFrame();
    };
    Sprite* diamond = show(makeCurrencyIcon(Currency::Diamond));
    Sprite* coin = show(makeCurrencyIcon(Currency::Gold));
    // The frames are compared by address, so they are held here to keep an address from being used
    // again.
    const RefPtr<SpriteFrame> first = diamond->getFrame();
    const RefPtr<SpriteFrame> firstOfCoin = coin->getFrame();
    EXPECT_EQ(makeArenaTicketIcon()->getTexture(), coin->getTexture());
    // Each call moves the clock for both icons. The coin is looked at after 0.5 seconds, the
    // diamond after 0.95, 1.45 and 2.45: it rests on its first frame, changes, and is back by the
    // last look.
    EXPECT_NE(frameAt(coin, 0.5f), firstOfCoin) << "at once";
    EXPECT_EQ(frameAt(diamond, 0.45f), first) << "after a second";
    EXPECT_NE(frameAt(diamond, 0.5f), first);
    EXPECT_EQ(frameAt(diamond, 1), first);
    EXPECT_EQ(coin->getFrame(), firstOfCoin);
}

TEST_F(PriceTest, AButtonWorksOnlyForThoseWhoCanPay) {
    Screen* root = show(EmptyScreen::create());
    player().setGold(100);
    player().setDiamond(5);
    int payments = 0;
    const auto press = [&](Currency currency, int64_t amount) {
        // The click handler only counts and spends nothing, so the purse stays at 100 gold and 5
        // diamonds: 100 and 5 pass, 101 and 6 do not. Seals are not checked here, so 1000 pass.
        makePriceButton({.picture = "button3.png", .onClick = [&] { ++payments; }}, currency, amount)->click();
        return payments;
    };
    EXPECT_EQ(press(Currency::Gold, 100), 1);
    EXPECT_EQ(press(Currency::Diamond, 5), 2);
    EXPECT_EQ(press(Currency::Seal, 1000), 3);
    EXPECT_EQ(press(Currency::Gold, 101), 3);
    EXPECT_TRUE(canRead(text("0144")));
    EXPECT_EQ(press(Currency::Diamond, 6), 3);
    EXPECT_TRUE(findText(root, text("0142")));
}

}  // namespace
}  // namespace game
