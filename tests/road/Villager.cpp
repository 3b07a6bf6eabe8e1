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
#include "inventory/ShopPage.h"
#include "inventory/WorkPage.h"
#include "lobby/WorldMap.h"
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

constexpr Vec2 WORK_BUTTON{95, 41};   // of a page beside the bag
constexpr Vec2 FRING_BUTTON{96, 41};  // likewise

}  // namespace

MenuLayer* Villager::enterBuilding(int structureNo, int tab) {
    constexpr Vec2 PORTRAIT{25, -25};
    const auto isInside = [this] { return player.find<MenuLayer>() != nullptr; };
    if (structureNo == STRUCTURE_CHARACTER) {
        player.tapAtEdge(PORTRAIT);
    } else {
        player.tap(findBuilding(structureNo));
    }
    EXPECT_TRUE(player.waitFor(isInside)) << structureNo;
    if (!isInside()) return nullptr;
    player.run(1);
    goOnUntil([this] { return !player.find<DescriptionLayer>(); });
    return tab == FIRST_TAB || chooseTab(tab) ? player.find<MenuLayer>() : nullptr;
}

bool Villager::chooseTab(int tab) {
    const MenuLayer* menu = player.find<MenuLayer>();
    const auto tabs = listMenuTabs(menu->getStructureNo());
    const auto chosen = std::ranges::find(tabs, tab, &MenuTab::tab);
    const auto isLabelled = [&](const Node* button) {
        const auto* label = engine::findBelow<Label>(button);
        return label && chosen != tabs.end() && label->getText() == chosen->label;
    };
    // The page before it may still wait for the server, and hold the tabs.
    return player.waitFor([&] {
        if (menu->getTab() == tab) return true;
        const auto buttons = player.findAll<RVKControlButton>();
        const auto button = std::ranges::find_if(buttons, isLabelled);
        if (button != buttons.end()) player.tap(*button);
        return false;
    });
}

void Villager::leaveBuilding() {
    // A letter or a result may lie in front.
    for (int i = 0; i < 3 && player.find<MenuLayer>(); ++i) {
        player.run(1);
        player.pressBackKey();
        player.run(1);
    }
    ASSERT_FALSE(player.find<MenuLayer>());
}

InvenLayer* Villager::bag() const {
    return player.find<InvenLayer>();
}

int Villager::countInBag(int itemNo) const {
    int count = 0;
    const auto* things = bag() ? bag()->getItemTable() : nullptr;
    for (int slot = 0; things && slot < things->getOpenCount(); ++slot)
        if (const Item* item = things->getShownItem(slot); item && item->getNo() == itemNo) count += item->getCount();
    return count;
}

Vec2 Villager::placeInBag(int itemNo) const {
    const auto* things = bag()->getItemTable();
    for (int slot = 0; slot < things->getOpenCount(); ++slot)
        if (const Item* item = things->getShownItem(slot); item && item->getNo() == itemNo)
            return centreOf(things->getSlotRect(slot));
    ADD_FAILURE() << "no item " << itemNo;
    return {};
}

void Villager::wear(int itemNo) {
    const int count = countInBag(itemNo);
    player.carry(placeInBag(itemNo), centreOf(getStageRect(player.find<CharacterLayer>()->getDropArea())));
    EXPECT_TRUE(player.waitForTextKey("0462"));
    EXPECT_TRUE(player.waitFor([&] { return countInBag(itemNo) == count - 1; }));
    player.run(1);
}

void Villager::buyCap() {
    constexpr int CAP = 26;
    const auto* shelf = dynamic_cast<const ItemTableLayer*>(player.find<ShopPage>()->getDropArea());
    ASSERT_TRUE(player.waitFor([shelf] { return shelf->getShownItem(0) != nullptr; }));
    ASSERT_EQ(shelf->getShownItem(0)->getNo(), CAP);
    player.run(1);
    player.saveScreenshot("shop");
    player.tap(centreOf(shelf->getSlotRect(0)));
    player.run(0.5f);
    player.tapTextKey("0006");
    player.run(1);
    player.tapText("60");
}

void Villager::startWork(const std::function<bool()>& hasBegun) {
    // The button comes with the server's terms.
    ASSERT_TRUE(player.waitFor([&] {
        if (!hasBegun()) player.tap(player.find<WorkPage>()->convertToStageSpace(WORK_BUTTON));
        return hasBegun();
    }));
}

void Villager::enchant(int itemNo) {
    player.tap(placeInBag(itemNo));
    ASSERT_NO_FATAL_FAILURE(press("0008"));
    ASSERT_TRUE(player.waitFor([&] { return countInBag(itemNo) == 0; }));
    player.run(1);
    player.saveScreenshot("smithy");
    startWork([this] { return player.findText(text("0330")) != nullptr; });
    ASSERT_NO_FATAL_FAILURE(press("0330"));
    // The first level never fails.
    ASSERT_TRUE(player.waitForText(text("0622", 1)));
    player.run(2);
    player.saveScreenshot("smithy success");
    ASSERT_NO_FATAL_FAILURE(press("0001"));
    ASSERT_TRUE(player.waitFor([&] { return countInBag(itemNo) == 1; }));
}

void Villager::learnSkill() {
    ASSERT_NO_FATAL_FAILURE(press("0439"));
    confirm();
    // The answer brings the skills anew.
    ASSERT_TRUE(player.waitFor([] { return myCharacter()->getActiveSkillList().front()->getLv() == 1; }));
    player.saveScreenshot("skill learned");
}

void Villager::watchFring(const char* key, const char* picture) {
    ASSERT_TRUE(player.waitForTextKey(key)) << key;
    ASSERT_TRUE(player.waitForTextKey("0001"));
    player.run(2);
    player.saveScreenshot(picture);
    player.pressBackKey();
    ASSERT_TRUE(player.waitFor([this] { return !player.find<FringResultLayer>(); }));
}

void Villager::giveToFrings(int itemNo, const std::string& answer) {
    ASSERT_TRUE(player.waitFor([&] { return countInBag(itemNo) > 0; }));
    player.run(0.5f);
    player.tap(placeInBag(itemNo));
    ASSERT_NO_FATAL_FAILURE(press("0008"));
    ASSERT_TRUE(player.waitForText(answer));
    player.run(1);
    player.tap(player.find<MenuLayer>()->getLeft()->convertToStageSpace(FRING_BUTTON));
    confirm();
}

void Villager::sendOut(const std::string& fring) {
    ASSERT_TRUE(player.waitForText(fring));
    player.find<WorldMap>()->showChapter(1);
    const std::string dungeon = inLanguage("1. 햇살 들판", "1. Sunny Meadow");
    ASSERT_TRUE(player.waitForText(dungeon));
    player.run(2);
    player.saveScreenshot("fring map");
    player.tapText(dungeon);
    ASSERT_TRUE(player.waitForTextKey("0881"));
    player.run(1);
    player.tapText(fring);
    ASSERT_NO_FATAL_FAILURE(press("0883"));
    confirm();
}

void Villager::fetchHome() {
    ASSERT_NO_FATAL_FAILURE(press("0888"));
    confirm();
    ASSERT_NO_FATAL_FAILURE(press("0892"));
    // In its own chapter it always wins.
    ASSERT_TRUE(player.waitFor([this] {
        player.tap({240, 176});
        return player.findText(text("0913")) != nullptr;
    }));
    watchFring("0913", "fring home");
}

void Villager::foundGuild(const std::string& name) {
    // The button is below its words.
    const Node* words = player.findText(text("0254"));
    ASSERT_TRUE(words);
    player.tap(words->convertToStageSpace({words->getWidth() / 2, -20}));
    ASSERT_TRUE(player.waitForTextKey("0276"));
    player.type(findBox("0272"), name);
    player.tapTextKey("0276");
    player.run(1);
    player.saveScreenshot("guild founding");
    player.tap(engine::findText(player.find<GuildCreateLayer>(), text("0279")));
    confirm(Alert::BUTTON_1);
}

void Villager::recruitMember() {
    player.tapTextKey("0256");
    ASSERT_TRUE(player.waitForTextKey("0077"));
    player.tapTextKey("0077");
    player.run(1);
    player.saveScreenshot("guild recruiting");
    player.tapText("FREE!");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    player.pressBackKey();
    ASSERT_TRUE(player.waitFor([] { return player().guildReqCount == 1; }, 40));
    player.find<MenuLayer>()->openTab(2);
    player.run(1);
    ASSERT_TRUE(player.waitForTextKey("0228"));
    player.saveScreenshot("guild request");
    player.tapTextKey("0228");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    EXPECT_TRUE(player.waitForTextKey("0224"));
}

void Villager::offer(int itemNo) {
    ASSERT_TRUE(player.waitFor([&] { return countInBag(itemNo) > 0; }));
    player.carry(placeInBag(itemNo), {160, 150});
    ASSERT_TRUE(player.waitForTextKey("0095"));
    EXPECT_EQ(countInBag(itemNo), 0);
    player.saveScreenshot("auction sell");
    player.tapTextKey("0095");
    player.run(1);
    player.tapTextKey("0650");
    ASSERT_TRUE(player.waitForTextKey("0498"));
    player.tapTextKey("0001");
}

void Villager::openLetter(const std::string& title) {
    ASSERT_TRUE(player.waitForText(title));
    player.tapText(title);
    ASSERT_TRUE(player.waitForTextKey("0007"));
    player.run(1);
    player.saveScreenshot("mail");
    player.tapTextKey("0007");
}

void Villager::claimAchievement() {
    ASSERT_TRUE(player.waitForTextKey("0075"));
    player.run(1);
    player.saveScreenshot("achievements");
    const size_t count = player.findTexts(text("0075")).size();
    player.tapTextKey("0075");
    player.run(2);
    EXPECT_TRUE(player.waitFor([&] { return player.findTexts(text("0075")).size() == count - 1; }));
    player.saveScreenshot("achievement received");
}

}  // namespace game
