/*
 * Follows a job skin from the list through buying to wearing, and checks prices too large for 32
 * bits. The purse and the skin worn are expected to change when the matching answer comes, not
 * when a button is pressed.
 */
#include "core/Texts.h"
#include "growth/GrowthTest.h"
#include "model/GameData.h"
#include "model/JobSkin.h"
#include "model/Player.h"

namespace game {
namespace {

constexpr int TAB_SKINS = 4;

TEST_F(GrowthTest, BuysASkinAndThenWearsIt) {
    openTab(TAB_SKINS);
    answer("getCharacterSkinList", R"({"skinNoList": [{"skin_no": 1}, {"skin_no": 2}]})");
    EXPECT_FALSE(findText(menu, gameData().findJobSkin(2)->getName())) << "another job's is not listed";
    EXPECT_TRUE(findText(menu, text("0046")));

    const RefPtr<JobSkin> skin = gameData().findJobSkin(9);
    const Node* column = findText(menu, skin->getName())->getParent();
    // The button has no text of its own to search for here, so it is reached from the skin's name:
    // the middle of its column, 20 above the lower edge.
    const Vec2 button = column->convertToStageSpace({column->getWidth() / 2, 20});
    // One diamond short is refused, while the exact price is enough further down.
    player().setDiamond(skin->getPrice() - 1);
    tap(button);
    EXPECT_TRUE(canRead(text("0142")));
    root->findChild<Alert>()->removeFromParent();
    run(0.5f);

    player().setDiamond(skin->getPrice());
    tap(button);
    confirm();
    EXPECT_EQ(lastRequest()["skinNo"].asInt(), 9);
    // changedDiamond is a difference, not the new total. The purse must fall by just this 1;
    // taking off the price as well would charge the player twice.
    answer("buyCharacterSkin", R"({"skinNo": 9, "changedDiamond": -1})");
    EXPECT_EQ(player().getDiamond(), skin->getPrice() - 1) << "paid once";
    // Buying alone doesn't change the clothes: skin 1 stays on until equipCharacterSkin is
    // answered.
    EXPECT_EQ(me()->getJobSkin()->getNo(), 1);
    press(text("0047"));
    EXPECT_EQ(lastKey(), "equipCharacterSkin");
    answer("equipCharacterSkin", R"({"skinNo": 9})");
    EXPECT_EQ(me()->getJobSkin()->getNo(), 9);
}

TEST_F(GrowthTest, ASkinMayCostBillions) {
    gameData().findJobSkin(9)->setJsonData(JsonDocument::parse(R"({"js_price": 3000000000})"));
    player().setDiamond(3'000'000'000);
    openTab(TAB_SKINS);
    answer("getCharacterSkinList", R"({"skinNoList": [{"skin_no": 1}]})");
    press("3,000,000,000");
    EXPECT_TRUE(canRead("3000000000"));
    confirm();
    EXPECT_EQ(lastRequest()["skinNo"].asInt(), 9);
}

}  // namespace
}  // namespace game
