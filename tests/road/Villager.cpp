/*
 * Plays the village's chores through the game's own screen: taps, drags and keys go through gamer,
 * and the steps that need the server then poll with waitFor until the page or the model shows the
 * result. Nothing is remembered between calls; pages are looked up anew with gamer.find, so the
 * right page must be open beforehand. countInBag and placeInBag tell the others whether a thing
 * has moved and where to touch it. A failed ASSERT ends only the method it stands in, so a caller
 * that must not go on wraps the call in ASSERT_NO_FATAL_FAILURE.
 */
#include "road/Villager.h"
#include "core/Texts.h"
#include "model/Me.h"
#include "model/Player.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/control/EditBox.h"
#include "fring/FringResultLayer.h"
#include "growth/CharacterLayer.h"
#include "guild/GuildCreateLayer.h"
#include "inventory/InvenLayer.h"
#include "inventory/WorkPage.h"
#include "lobby/WorldMap.h"
#include "market/ShopPage.h"
#include "model/Character.h"
#include "model/Skill.h"
#include "model/Structure.h"
#include "support/FindText.h"
#include "support/game/FindBuilding.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// In the page's own coordinates; convertToStageSpace has to turn it into a place on the stage
// before a tap.
constexpr Vec2 WORK_BUTTON{95, 41};   // of a page beside the bag
constexpr Vec2 FRING_BUTTON{96, 41};  // likewise

}  // namespace

// Returns null if the menu doesn't open or the tab isn't reached. The character page is entered by
// the portrait, the others by their building.
MenuLayer* Villager::enterBuilding(int structureNo, int tab) {
    constexpr Vec2 PORTRAIT{25, -25};
    const auto isInside = [this] { return gamer.find<MenuLayer>() != nullptr; };
    if (structureNo == STRUCTURE_CHARACTER) {
        gamer.tapAtEdge(PORTRAIT);
    } else {
        gamer.tap(findBuilding(structureNo));
    }
    // ASSERT can't be used in a function that returns a value, so the failure is noted here and
    // the next line leaves by hand.
    EXPECT_TRUE(gamer.waitFor(isInside)) << structureNo;
    if (!isInside()) return nullptr;
    gamer.run(1);
    goOnUntil([this] { return !gamer.find<DescriptionLayer>(); });
    // The condition is the whole of what stands before the question mark: with FIRST_TAB no tab is
    // touched, otherwise chooseTab must succeed.
    return tab == FIRST_TAB || chooseTab(tab) ? gamer.find<MenuLayer>() : nullptr;
}

// Finds the button by the label that the menu's list gives for the tab. A tab that isn't in the
// list matches no button, so nothing is tapped and the result is false, unless the menu is on it
// already. Needs an open menu.
bool Villager::chooseTab(int tab) {
    const MenuLayer* menu = gamer.find<MenuLayer>();
    const auto tabs = listMenuTabs(menu->getStructureNo());
    const auto chosen = std::ranges::find(tabs, tab, &MenuTab::tab);
    const auto isLabelled = [&](const Node* button) {
        const auto* label = engine::findBelow<Label>(button);
        return label && chosen != tabs.end() && label->getText() == chosen->label;
    };
    // The page before it may still wait for the server, and hold the tabs.
    return gamer.waitFor([&] {
        // Success is read from the menu, not from the tap: a tap that had no effect is simply
        // repeated at the next poll.
        if (menu->getTab() == tab) return true;
        const auto buttons = gamer.findAll<RVKControlButton>();
        const auto button = std::ranges::find_if(buttons, isLabelled);
        if (button != buttons.end()) gamer.tap(*button);
        return false;
    });
}

void Villager::leaveBuilding() {
    // A letter or a result may lie in front.
    for (int i = 0; i < 3 && gamer.find<MenuLayer>(); ++i) {
        gamer.run(1);
        gamer.pressBackKey();
        gamer.run(1);
    }
    ASSERT_FALSE(gamer.find<MenuLayer>());
}

InvenLayer* Villager::bag() const {
    return gamer.find<InvenLayer>();
}

// Adds up the stacks, so slots with 3 and 2 of a kind give 5. Without an open bag the count is 0.
int Villager::countInBag(int itemNo) const {
    int count = 0;
    const auto* things = bag() ? bag()->getItemTable() : nullptr;
    for (int slot = 0; things && slot < things->getOpenCount(); ++slot)
        if (const Item* item = things->getShownItem(slot); item && item->getNo() == itemNo) count += item->getCount();
    return count;
}

// Needs an open bag. When the item is missing the test is marked as failed but goes on with the
// origin as the place, so callers wait for countInBag first where the item may still be on its
// way.
Vec2 Villager::placeInBag(int itemNo) const {
    const auto* things = bag()->getItemTable();
    for (int slot = 0; slot < things->getOpenCount(); ++slot)
        if (const Item* item = things->getShownItem(slot); item && item->getNo() == itemNo)
            return centreOf(things->getSlotRect(slot));
    ADD_FAILURE() << "no item " << itemNo;
    return {};
}

// The count from before the drag is the measure, so it works with several of a kind: of 2 there
// must be 1 left.
void Villager::wear(int itemNo) {
    const int count = countInBag(itemNo);
    gamer.carry(placeInBag(itemNo), centreOf(getStageRect(gamer.find<CharacterLayer>()->getDropArea())));
    EXPECT_TRUE(gamer.waitForTextKey("0462"));
    EXPECT_TRUE(gamer.waitFor([&] { return countInBag(itemNo) == count - 1; }));
    gamer.run(1);
}

void Villager::buyCap() {
    constexpr int CAP = 26;
    const auto* shelf = dynamic_cast<const ItemTableLayer*>(gamer.find<ShopPage>()->getDropArea());
    // The goods may not be on the shelf yet when the page opens. The first slot is then checked to
    // be the cap, so that nothing else is bought.
    ASSERT_TRUE(gamer.waitFor([shelf] { return shelf->getShownItem(0) != nullptr; }));
    ASSERT_EQ(shelf->getShownItem(0)->getNo(), CAP);
    gamer.run(1);
    gamer.saveScreenshot("shop");
    gamer.tap(centreOf(shelf->getSlotRect(0)));
    gamer.run(0.5f);
    gamer.tapTextKey("0006");
    gamer.run(1);
    gamer.tapText("60");
}

// Asks hasBegun before each tap, so that work under way isn't tapped again, and once more after
// it, so that an immediate effect ends the wait.
void Villager::startWork(const std::function<bool()>& hasBegun) {
    // The button comes with the server's terms.
    ASSERT_TRUE(gamer.waitFor([&] {
        if (!hasBegun()) gamer.tap(gamer.find<WorkPage>()->convertToStageSpace(WORK_BUTTON));
        return hasBegun();
    }));
}

// Expects exactly one such item in the bag: it has to go down to 0 when laid on the page and come
// back to 1 at the end. With two, the first wait would stop at 1 and fail.
void Villager::enchant(int itemNo) {
    gamer.tap(placeInBag(itemNo));
    ASSERT_NO_FATAL_FAILURE(press("0008"));
    ASSERT_TRUE(gamer.waitFor([&] { return countInBag(itemNo) == 0; }));
    gamer.run(1);
    gamer.saveScreenshot("smithy");
    startWork([this] { return gamer.findText(text("0330")) != nullptr; });
    ASSERT_NO_FATAL_FAILURE(press("0330"));
    // The first level never fails.
    ASSERT_TRUE(gamer.waitForText(text("0622", 1)));
    gamer.run(2);
    gamer.saveScreenshot("smithy success");
    ASSERT_NO_FATAL_FAILURE(press("0001"));
    ASSERT_TRUE(gamer.waitFor([&] { return countInBag(itemNo) == 1; }));
}

// Judges by the model, not by the page: the first active skill must reach level 1, so it has to be
// unlearned before.
void Villager::learnSkill() {
    ASSERT_NO_FATAL_FAILURE(press("0439"));
    confirm();
    // The answer brings the skills anew.
    ASSERT_TRUE(gamer.waitFor([] { return myCharacter()->getActiveSkillList().front()->getLevel() == 1; }));
    gamer.saveScreenshot("skill learned");
}

// The key's text and the button's must both be there before the picture is taken; the back key
// then closes the layer, and its absence is waited for.
void Villager::watchFring(const char* key, const char* picture) {
    ASSERT_TRUE(gamer.waitForTextKey(key)) << key;
    ASSERT_TRUE(gamer.waitForTextKey("0001"));
    gamer.run(2);
    gamer.saveScreenshot(picture);
    gamer.pressBackKey();
    ASSERT_TRUE(gamer.waitFor([this] { return !gamer.find<FringResultLayer>(); }));
}

// Unlike the key in watchFring, answer is the shown text itself.
void Villager::giveToFrings(int itemNo, const std::string& answer) {
    ASSERT_TRUE(gamer.waitFor([&] { return countInBag(itemNo) > 0; }));
    gamer.run(0.5f);
    gamer.tap(placeInBag(itemNo));
    ASSERT_NO_FATAL_FAILURE(press("0008"));
    ASSERT_TRUE(gamer.waitForText(answer));
    gamer.run(1);
    // The point belongs to the left half of the menu, so it is converted from there.
    gamer.tap(gamer.find<MenuLayer>()->getLeft()->convertToStageSpace(FRING_BUTTON));
    confirm();
}

// The dungeon is chosen on the map first and the fring afterwards, in the window that this opens.
void Villager::sendOut(const std::string& fring) {
    ASSERT_TRUE(gamer.waitForText(fring));
    gamer.find<WorldMap>()->showChapter(1);
    const std::string dungeon = inLanguage("LV 1 햇살 들판", "LV 1 Sunny Meadow");
    ASSERT_TRUE(gamer.waitForText(dungeon));
    gamer.run(2);
    gamer.saveScreenshot("fring map");
    gamer.tapText(dungeon);
    ASSERT_TRUE(gamer.waitForTextKey("0881"));
    gamer.run(1);
    gamer.tapText(fring);
    ASSERT_NO_FATAL_FAILURE(press("0883"));
    confirm();
}

void Villager::fetchHome() {
    ASSERT_NO_FATAL_FAILURE(press("0888"));
    confirm();
    ASSERT_NO_FATAL_FAILURE(press("0892"));
    // In its own chapter it always wins.
    ASSERT_TRUE(gamer.waitFor([this] {
        // Taps again at each poll until the result's text is there; watchFring then finds it
        // already shown.
        gamer.tap({240, 176});
        return gamer.findText(text("0913")) != nullptr;
    }));
    watchFring("0913", "fring home");
}

void Villager::foundGuild(const std::string& name) {
    // The button is below its words.
    const Node* words = gamer.findText(text("0254"));
    ASSERT_TRUE(words);
    // The middle of the words, 20 below their lower edge: for words 80 wide that is (40, -20) in
    // their own coordinates.
    gamer.tap(words->convertToStageSpace({words->getWidth() / 2, -20}));
    ASSERT_TRUE(gamer.waitForTextKey("0276"));
    gamer.type(findBox("0272"), name);
    gamer.tapTextKey("0276");
    gamer.run(1);
    gamer.saveScreenshot("guild founding");
    // Searches only below the founding layer, so that the same words elsewhere on the stage aren't
    // hit.
    gamer.tap(engine::findText(gamer.find<GuildCreateLayer>(), text("0279")));
    confirm(Alert::BUTTON_1);
}

void Villager::recruitMember() {
    gamer.tapTextKey("0256");
    ASSERT_TRUE(gamer.waitForTextKey("0077"));
    gamer.tapTextKey("0077");
    gamer.run(1);
    gamer.saveScreenshot("guild recruiting");
    gamer.tapText("FREE!");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    gamer.pressBackKey();
    // The request must reach the player's data before the tab that lists it is opened. The count
    // has to be exactly 1, so none may be waiting beforehand.
    ASSERT_TRUE(gamer.waitFor([] { return player().guildRequestCount == 1; }, 40));
    gamer.find<MenuLayer>()->openTab(2);
    gamer.run(1);
    ASSERT_TRUE(gamer.waitForTextKey("0228"));
    gamer.saveScreenshot("guild request");
    gamer.tapTextKey("0228");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    EXPECT_TRUE(gamer.waitForTextKey("0224"));
}

// The whole kind must leave the bag, so it should lie in a single stack.
void Villager::offer(int itemNo) {
    ASSERT_TRUE(gamer.waitFor([&] { return countInBag(itemNo) > 0; }));
    gamer.carry(placeInBag(itemNo), {160, 150});
    ASSERT_TRUE(gamer.waitForTextKey("0095"));
    EXPECT_EQ(countInBag(itemNo), 0);
    gamer.saveScreenshot("auction sell");
    gamer.tapTextKey("0095");
    gamer.run(1);
    gamer.tapTextKey("0650");
    ASSERT_TRUE(gamer.waitForTextKey("0498"));
    gamer.tapTextKey("0001");
}

// Ends with the tap and doesn't wait for its effect; that is left to the caller.
void Villager::openLetter(const std::string& title) {
    ASSERT_TRUE(gamer.waitForText(title));
    gamer.tapText(title);
    ASSERT_TRUE(gamer.waitForTextKey("0007"));
    gamer.run(1);
    gamer.saveScreenshot("mail");
    gamer.tapTextKey("0007");
}

void Villager::claimAchievement() {
    ASSERT_TRUE(gamer.waitForTextKey("0075"));
    gamer.run(1);
    gamer.saveScreenshot("achievements");
    // One fewer must be left afterwards, 2 of 3 for example. The wait above has seen at least one,
    // which keeps the unsigned subtraction from wrapping.
    const size_t count = gamer.findTexts(text("0075")).size();
    gamer.tapTextKey("0075");
    gamer.run(2);
    EXPECT_TRUE(gamer.waitFor([&] { return gamer.findTexts(text("0075")).size() == count - 1; }));
    gamer.saveScreenshot("achievement received");
}

}  // namespace game
