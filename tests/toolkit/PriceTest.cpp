#include "core/Doors.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "model/Player.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Price.h"

namespace game {
namespace {

class PriceTest : public GameTest {};

TEST_F(PriceTest, WritesPricesBesideTheirCurrency) {
    setUpStage();
    const struct {
        const char* currency;
        int64_t amount;
        const char* text;
        const char* picture;
    } cases[] = {
        {"GOLD", 1500, "1,500", "effect_coin.png"}, {"SEAL", 0, "-", "icon_seal.png"},
        {"CRYSTAL", -3, "-", "crystal.png"},        {"DIAMOND", 3'000'000'000, "3,000,000,000", "effect_diamond.png"},
        {"anything", 1, "1", "effect_coin.png"},
    };
    for (const auto& c : cases) {
        const Node* layer = makePriceTag(c.currency, c.amount);
        const auto* icon = layer->findChild<Sprite>();
        const auto* label = layer->findChild<BitmapLabel>();
        EXPECT_EQ(label->getText(), c.text);
        EXPECT_EQ(icon->getTexture(), findPicture(c.picture)->getTexture()) << c.currency;
        EXPECT_FLOAT_EQ(icon->getBoundingBox().minX(), 0);
        EXPECT_NEAR(layer->getWidth(), label->getBoundingBox().maxX(), 0.01f);
        EXPECT_NEAR(layer->getHeight(), icon->getBoundingBox().maxY(), 0.01f);
    }
}

TEST_F(PriceTest, AButtonWorksOnlyForThoseWhoCanPay) {
    Screen* root = show(EmptyScreen::create());
    player().setGold(100);
    player().setDiamond(5);
    int payments = 0;
    const auto press = [&](const char* currency, int64_t amount) {
        makePriceButton({.picture = "button3.png", .onClick = [&] { ++payments; }}, currency, amount)->click();
        return payments;
    };
    EXPECT_EQ(press("GOLD", 100), 1);
    EXPECT_EQ(press("DIAMOND", 5), 2);
    EXPECT_EQ(press("SEAL", 1000), 3);
    EXPECT_EQ(press("GOLD", 101), 3);
    EXPECT_TRUE(canRead(text("0144")));
    EXPECT_EQ(press("DIAMOND", 6), 3);
    EXPECT_TRUE(findText(root, text("0142")));
}

}  // namespace
}  // namespace game
