/*
 * Checks which tabs and pages the menu of a building offers, what is counted on them, and how it
 * changes tabs and closes. The menu code reads the shared player, so SetUp gives it a character
 * and one structure for each building number before any menu is made. The tests change grade,
 * guild or counts there and then list the tabs or open a menu, whose closed callback adds to
 * closings.
 */
#include "core/Screens.h"
#include "model/Player.h"
#include "village/MenuLayer.h"

#include "model/Character.h"
#include "model/Guild.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "support/game/ServerData.h"
#include "toolkit/CountBubble.h"
#include "village/MenuPages.h"

namespace game {
namespace {

class MenuLayerTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        show(EmptyScreen::create(ScreenRole::Village));
        me = Character::create();
        player().setCharacter(me);
        std::vector<RefPtr<Structure>> list;
        for (int no = STRUCTURE_CHARACTER; no <= STRUCTURE_FRING; ++no) {
            list.emplace_back(Structure::create());
            list.back()->setNo(no);
            list.back()->setSubTabList({"a|b", "one", "two", "three", "four", "five"});
        }
        player().setStructureList(list);
    }
    void TearDown() override {
        GameTest::TearDown();
        player().setStructureList({});
        player().clearVillageCounts();
    }
    // Takes the number as an index, so the list has to start with number 0 and be in order without
    // gaps.
    static Structure* structure(int no) { return player().getStructureList()[static_cast<size_t>(no)]; }
    static std::string labelsOf(int no) {
        std::string labels;
        // One piece for each tab, its number before its label: tab 1 with the label "one" gives
        // "1one ".
        for (const MenuTab& tab : listMenuTabs(no)) labels += std::to_string(tab.tab) + tab.label + " ";
        return labels;
    }
    MenuLayer* open(int no, int tab = -1) {
        MenuLayer* menu = show(MenuLayer::create({.structureNo = no, .tab = tab, .closed = [this] { ++closings; }}));
        run(1);
        return menu;
    }

    RefPtr<Character> me;
    int closings = 0;
};

TEST_F(MenuLayerTest, HasATabForWhatThePlayerMayUse) {
    structure(STRUCTURE_STORAGE)->setGrade(2);
    EXPECT_EQ(labelsOf(STRUCTURE_STORAGE), "0a|b 1one 2two ");
    // A tab's number isn't always the index of its label: without a guild there is a tab 6,
    // labelled with entry 2 of the list.
    EXPECT_EQ(labelsOf(STRUCTURE_GUILD), "0a|b 4four 6two ");
    me->getGuild()->setNo(3);
    EXPECT_EQ(labelsOf(STRUCTURE_GUILD), "0a|b 1one 2two 3three 4four 5five ");
    // Two buildings have no menu at all, and numbers that belong to no building have none either.
    for (const int no : {int{STRUCTURE_DUNGEON}, int{STRUCTURE_ARENA}, 13, -1})
        EXPECT_EQ(MenuLayer::create({.structureNo = no}), nullptr) << no;
}

TEST_F(MenuLayerTest, HasAPageForEachTabThatTheServerNames) {
    const JsonDocument reply = JsonDocument::parse(getStructureList());
    player().setStructureList(readRecords<Structure>(reply));
    // Tabs can depend on the grade, so the highest one is set to have them all checked.
    structure(STRUCTURE_STORAGE)->setGrade(structure(STRUCTURE_STORAGE)->getMaxGrade());
    // Guild number 0 stands for no guild, which gives other tabs than membership does.
    for (const int guildNo : {0, 3}) {
        me->getGuild()->setNo(guildNo);
        for (int no = STRUCTURE_CHARACTER; no <= STRUCTURE_FRING; ++no) {
            if (!findMenuKind(no)) continue;
            EXPECT_GT(listMenuTabs(no).size(), 1U) << no;
            for (const MenuTab& tab : listMenuTabs(no))
                EXPECT_NE(findMenuPage(no, tab.tab), nullptr) << no << tab.label;
        }
    }
}

TEST_F(MenuLayerTest, CountsWhatIsNewOnItsTabs) {
    me->setSkillPoint(46);
    MenuLayer* menu = open(STRUCTURE_CHARACTER);
    EXPECT_NE(findText(menu, "46"), nullptr);
    me->setSkillPoint(0);
    // The open menu takes over the changed count when the news are refreshed.
    screens().refreshNews();
    EXPECT_EQ(findText(menu, "46"), nullptr);
    EXPECT_EQ(countNews(STRUCTURE_HONOR, 4), 0);
    player().setPrivateEventRunning(true);
    // ATTENTION is a mark in place of a number.
    EXPECT_EQ(countNews(STRUCTURE_HONOR, 4), CountBubble::ATTENTION);
}

TEST_F(MenuLayerTest, ChangesPagesOnceTheServerHasAnswered) {
    MenuLayer* menu = open(STRUCTURE_POST);
    Node* second = findText(menu, "two");
    // Opened without a tab, the menu starts on tab 1. A tap on "two" is ignored while loading is
    // shown and leads to tab 2 afterwards.
    network()->showLoading();
    tap(second);
    EXPECT_EQ(menu->getTab(), 1);
    network()->removeLoading();
    run(1);
    tap(second);
    EXPECT_EQ(menu->getTab(), 2);
}

TEST_F(MenuLayerTest, LeavesOnce) {
    MenuLayer* menu = open(STRUCTURE_AUCTION, 2);
    EXPECT_EQ(menu->getTab(), 2);
    menu->close();
    menu->close();
    pressBackKey();
    // A finger may still be on its way to a tab.
    network()->removeLoading();
    // Loading is no longer shown, so only the closing itself can be the reason why this tap has no
    // effect.
    tap(findText(menu, "three"));
    EXPECT_EQ(menu->getTab(), 2);
    run(1);
    // Two calls and the back key during one closing make a single callback.
    EXPECT_EQ(closings, 1);
}

}  // namespace
}  // namespace game
