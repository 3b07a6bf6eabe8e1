/*
 * Drives the character page and the popup about other characters without a server: a test opens a
 * page, hands in answers as JSON text, acts by taps and drags, then looks at the texts on screen
 * and the requests collected in `sent`. CharacterTest covers the player's own sheet beside the
 * bag, with gear and quick slots. OtherCharacterTest covers looking someone up, comparing gear and
 * rating. Since `sent` keeps growing, tests clear it before checking that a step sends nothing.
 */
#include "core/Texts.h"
#include "growth/CharacterLayer.h"

#include "growth/CharacterPopup.h"
#include "growth/GrowthTest.h"
#include "growth/ItemPlaces.h"
#include "inventory/InvenLayer.h"
#include "inventory/QuickMenu.h"
#include "lib/TextFormat.h"
#include "social/InquiryLayer.h"
#include "support/game/ItemEntry.h"
#include "toolkit/BackKey.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// One number serves as both record and item number, so a request's rNo tells which item was meant.
// Places in the bag are positive, worn gear has small negative numbers (-1 is HEAD here), and
// quick slots start at -101.
std::string item(int rNo, const char* type, const char* part, int slotNo) {
    return describeItem(
        {.rNo = rNo, .no = rNo, .type = type, .slotNo = slotNo, .more = std::string(R"(, "i_part": ")") + part + "\""});
}

// `more` are further members of the answer.
std::string sheet(const std::string& items, int str = 10, const std::string& more = "") {
    // Just the head passes through formatText; `items` and `more` are joined on as they are.
    // `more` lands after the closing bracket of the list, so it has to begin with a comma.
    return formatText(R"({"character": {"c_no": 5, "c_name": "Garam", "c_level": 9, "j_no": 1, "c_str": %d}, )", str) +
           R"("equipList": [)" + items + "]" + more + "}";
}

// --- One's own ---

class CharacterTest : public GrowthTest {
protected:
    // Leaves item 1 worn on the head, item 2 in the first quick slot and items 3, 4 and 5 in bag
    // places 1 to 3. With the default of 4 places one is free; with 3 the bag is full.
    void open(int slots = 4) {
        Settings::getInstance()->setBool("characterInfoGuide", true);
        openTab(1);
        answer("getCharacterDetail", sheet(item(1, "EQUIP", "HEAD", -1) + "," + item(2, "USE", "NONE", -101)));
        answer("getInvenList", formatText(R"({"slotCnt": %d, "invenItemList": [)", slots) + item(3, "USE", "NONE", 1) +
                                   "," + item(4, "EQUIP", "HAND", 2) + "," + item(5, "MATERIAL", "NONE", 3) + "]}");
        // Opening the page sends requests of its own, which would spoil the later checks for an
        // empty list.
        sent.clear();
    }
    // Null unless the left half of the menu is a character page, so call it after open().
    CharacterLayer* page() const { return dynamic_cast<CharacterLayer*>(menu->getLeft()); }
    // Drags an item of the bag to a point, given from the middle of the place that lights up for it.
    void dragFromBag(int slot, Vec2 point) const {
        auto* bag = dynamic_cast<InvenLayer*>(menu->getRight());
        // `slot` counts from 0 while slotNo counts from 1: slot 1 is the gear with slotNo 2. The
        // item has to be lifted before the drop area is asked for, as that area depends on what is
        // being dragged.
        bag->getHand().lift(bag->getItemTable(), slot, {300, 100});
        bag->getHand().drop(centreOf(page()->getDropArea()) + point - Vec2{0, 20});  // the item is above the finger
        run(0.5f);
    }

    static constexpr Vec2 HEAD{102, 246};
};

// The answer raises strength from 10 to 25, so finding "25" proves that the page was redrawn from
// the answer. The second drag takes slot 2, where open() put a MATERIAL; it can't be worn, so no
// request may go out.
TEST_F(CharacterTest, PutsOnWhatIsDroppedOnIt) {
    open();
    dragFromBag(1, {});
    EXPECT_EQ(lastKey(), "equipItem");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 4);
    answer("equipItem", sheet(item(4, "EQUIP", "HAND", -4), 25, R"(, "equipedItem": )" + item(4, "EQUIP", "HAND", -4)));
    EXPECT_TRUE(findText(menu, "25"));
    sent.clear();
    dragFromBag(2, {});
    EXPECT_TRUE(sent.empty());
}

// Text 0448 stands on the page that "2" opens. The answer is handed in without a request from this
// test, and redrawing the sheet must not jump back to the first page.
TEST_F(CharacterTest, ShowsWhatGearChangesOnThePageThatIsOpen) {
    open();
    press("2");
    EXPECT_TRUE(findText(menu, text("0448")));
    answer("equipItem", sheet(""));
    EXPECT_TRUE(findText(menu, text("0448")));
}

TEST_F(CharacterTest, StillTellsOfTheBadgeAfterAChangeOfGear) {
    constexpr Vec2 FIGURE{170, 150};
    open();
    answer("getCharacterDetail", R"({"character": {"c_no": 5, "c_badge": 1, "b_level": 3, "b_name": "Brave"}})");
    // This answer repeats c_badge but leaves out b_level and b_name. The name shown after the tap
    // must therefore be kept from the first answer instead of being wiped by the shorter one.
    answer("equipItem", R"({"character": {"c_no": 5, "c_badge": 1}})");
    tap(FIGURE);
    run(0.1f);
    EXPECT_TRUE(findText(menu, "Brave"));
}

TEST_F(CharacterTest, TakesPotionsIntoTheQuickSlotUnderTheFinger) {
    open();
    constexpr float STEP = 38;
    // A drop 60 above the middle misses the quick slots and must send nothing.
    dragFromBag(0, {0, 60});
    EXPECT_TRUE(sent.empty());
    // The two quick slots lie side by side around the middle, so their centres are half a step,
    // 19, to the left and right. Right of the middle is the second slot, -102.
    dragFromBag(0, {STEP / 2, 0});
    EXPECT_EQ(lastKey(), "addQuickSlot");
    EXPECT_EQ(lastRequest()["slotNo"].asInt(), -102);
    answer("addQuickSlot", R"({"itemInfo": )" + item(3, "USE", "NONE", -102) + "}");
    sent.clear();
    // What lies there now has a menu of its own.
    tap(centreOf(page()->getDropArea()) + Vec2{STEP / 2, 0});
    EXPECT_TRUE(findText(menu, "item3"));
}

TEST_F(CharacterTest, EmptiesTheQuickSlotThatWasAskedFor) {
    open();
    // This drag misses and sends nothing. It makes the drop area that of the potions, from which
    // openMenu measures its taps.
    dragFromBag(0, {0, 60});
    answer("addQuickSlot", R"({"itemInfo": )" + item(3, "USE", "NONE", -102) + "}");
    constexpr float STEP = 38;
    // Tells whether the slot is filled: the button with text 0544 comes up for an item, and an
    // empty slot has none.
    const auto openMenu = [this](float x) {
        tap(centreOf(page()->getDropArea()) + Vec2{x, 0});
        return findText(menu, text("0544")) != nullptr;
    };
    for (const float x : {-STEP / 2, STEP / 2}) {
        ASSERT_TRUE(openMenu(x));
        press(text("0544"));
        push("chatMsg");  // ends the waiting, too
    }
    // The second one has to wait for the first one's answer.
    EXPECT_EQ(countSent("removeQuickSlot"), 1u);
    // The answer names no slot, so the page must remember which one it asked about. If it took the
    // slot tapped last, the right one would be emptied instead of the left.
    answer("removeQuickSlot");
    EXPECT_FALSE(openMenu(-STEP / 2));
    EXPECT_TRUE(openMenu(STEP / 2));
}

TEST_F(CharacterTest, TakesOffOnlyWhatTheBagHasRoomFor) {
    // The full bag comes first: with 3 places and 3 items, the button must send nothing. With 4
    // places the request goes out, and the checks after the loop continue on that second menu.
    for (const bool hasRoom : {false, true}) {
        open(hasRoom ? 4 : 3);
        tap(HEAD);
        press(text("0544"));
        EXPECT_EQ(sent.empty(), !hasRoom);
        // open() adds a new menu to the same root, so the old one has to go first or taps and
        // searches could reach it.
        if (!hasRoom) menu->removeFromParent();
    }
    EXPECT_EQ(lastKey(), "releaseItem");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 1);
    // The answer moves item 1 to bag place 4, the free one, and its equipList is empty. A tap on
    // the head must then find nothing to describe.
    answer("releaseItem", sheet("", 10, R"(, "releaseItem": )" + item(1, "EQUIP", "HEAD", 4)));
    tap(HEAD);
    EXPECT_FALSE(findText(menu, "item1"));
}

// What the server tells of a character's looks need not tell of its skills.
TEST_F(GrowthTest, TheSheetWithSkillsAsksForThem) {
    openTab(0);
    // The sheet arrives first and may not bring up the skills by itself. The last step sends it
    // again, once the skills are known, to check that it doesn't remove them either.
    answer("getCharacterDetail", sheet(""));
    EXPECT_FALSE(findText(menu, "방패 강타"));
    answer("getCharacterSkillInfo");
    EXPECT_TRUE(findText(menu, "방패 강타"));
    answer("getCharacterDetail", sheet(""));
    EXPECT_TRUE(findText(menu, "방패 강타"));
}

// What was asked last may have been heard, though the answer is lost.
TEST_F(GrowthTest, EveryPageAsksAgainAfterABreak) {
    // The position in this list is the number of the tab, so the order matters.
    const char* const KEYS[] = {"getCharacterSkillInfo", "getCharacterDetail",   "getCharacterSkillInfo",
                                "getCharacterSkillInfo", "getCharacterSkinList", "getBadgeList"};
    int tab = 0;
    for (const std::string key : KEYS) {
        openTab(tab++);
        // The request made on opening has the same key and would otherwise count as the one made
        // after the break.
        sent.clear();
        reconnect();
        EXPECT_GT(countSent(key), 0u) << key;
        menu->removeFromParent();
    }
}

// --- Others' ---

class OtherCharacterTest : public GrowthTest {
protected:
    static constexpr const char* RATED = R"({"targetRate": 3, "targetVoteCount": 2, "myRate": 0, "isVaild": 1})";

    // Null once the popup has closed, which the tests use as the sign of that.
    CharacterPopup* popup() const { return root->findChild<CharacterPopup>(); }
};

// The popup opens before it is known whether the name exists. A refusal must take it away and
// leave an alert in its place.
TEST_F(OtherCharacterTest, ClosesWhenThereIsNoSuchCharacter) {
    showCharacter({.name = "Nobody"});
    EXPECT_EQ(lastRequest()["searchName"].asText(), "Nobody");
    refuse("getCharacterDetail");
    EXPECT_FALSE(popup());
    EXPECT_TRUE(root->findChild<Alert>());
}

// The request is still open when the back key is pressed, and the popup must not hold the player
// until it is answered.
TEST_F(OtherCharacterTest, CanBeLeftWithoutAnAnswer) {
    showCharacter({.no = 7});
    handleBackKey();
    EXPECT_FALSE(popup());
}

TEST_F(OtherCharacterTest, IsTheOneWhoseFaceWasTappedLast) {
    showCharacter({.no = 7});
    handleBackKey();
    showCharacter({.no = 8});
    // This belongs to the popup that was closed, yet it arrives while the second one waits for the
    // same key. The popup has to compare c_no with the character it asked for, 8, and ignore 7.
    answer("getCharacterDetail", R"({"character": {"c_no": 7, "c_name": "Haneul"}, "equipList": []})");
    EXPECT_FALSE(canRead("Haneul"));
    answer("getCharacterDetail", R"({"character": {"c_no": 8, "c_name": "Byeol"}, "equipList": []})");
    EXPECT_TRUE(canRead("Byeol"));
}

// With a clearNo the gear comes from getRankCharacterDetailInfo, whose answer is shaped
// differently: characterInfo instead of character, with the items inside it as itemList. The popup
// must read both shapes, and here it goes on to ask for the rating.
TEST_F(OtherCharacterTest, ShowsAFighterAsInItsBattle) {
    showCharacter({.no = 7, .clearNo = 31});
    EXPECT_EQ(lastRequest()["clearNo"].asInt(), 31);
    EXPECT_EQ(lastRequest()["request_cNo"].asInt(), 7);
    answer("getRankCharacterDetailInfo", R"({"characterInfo": {"c_no": 7, "c_name": "Haneul", "itemList": []}})");
    EXPECT_TRUE(findText(popup(), "Haneul"));
    EXPECT_EQ(lastKey(), "getCharacterRate");
}

// A clearNo of 0 is not the same as leaving it out: both ask for getCharacterDetail, but with 0 no
// rating follows.
TEST_F(OtherCharacterTest, StandsAloneAfterABattleThatWasNotRecorded) {
    showCharacter({.no = 7, .clearNo = 0});
    answer("getCharacterDetail", sheet(""));
    EXPECT_TRUE(findText(popup(), "Garam"));
    EXPECT_EQ(lastKey(), "getCharacterDetail") << "asks for no rating";
}

TEST_F(OtherCharacterTest, LetsItsGearBeCompared) {
    showCharacter({.no = 7, .clearNo = 0});
    answer("getCharacterDetail", sheet(item(31, "EQUIP", "HEAD", -1)));
    tap(findBelow<ItemPlaces>(popup())->findChild<RVKControlButton>());
    EXPECT_EQ(lastKey(), "getItemInfo");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 31);
    // itemInfo is the item tapped and equipInfo the one it is compared with, so the difference
    // shown is 9 - 4 = +5.
    answer("getItemInfo", R"({"itemInfo": {"r_no": 31, "i_no": 31, "i_type": "EQUIP", "i_baseAbil": 9},
                              "equipInfo": {"r_no": 1, "i_no": 1, "i_type": "EQUIP", "i_baseAbil": 4, "i_slotNo": -1}})");
    EXPECT_TRUE(canRead("(+5)"));
}

TEST_F(OtherCharacterTest, IsRatedNowAndThen) {
    constexpr Vec2 FOURTH_STAR{363, 174};
    showCharacter({.no = 7});
    answer("getCharacterDetail", sheet(""));
    answer("getCharacterRate", RATED);
    // Both rounds vote with the same star, but the first is thanked with text 0726 and the second,
    // when myRate is already 4, with 0727. After each vote the rating is asked for again, so that
    // the new count of 3 can be shown.
    for (const char* thanks : {"0726", "0727"}) {
        sent.clear();
        tap(FOURTH_STAR);
        EXPECT_EQ(lastKey(), "voteCharacterRate");
        EXPECT_EQ(lastRequest()["rate"].asInt(), 4);
        answer("voteCharacterRate", R"({"rate": 4})");
        EXPECT_TRUE(findText(root, text(thanks)));
        EXPECT_EQ(lastKey(), "getCharacterRate");
        answer("getCharacterRate", R"({"targetRate": 3.5, "targetVoteCount": 3, "myRate": 4, "isVaild": 1})");
        EXPECT_TRUE(findText(popup(), text("0723", 3)));
        sent.clear();
        // A tap right after the vote sends nothing. After the run(10) below, the same star is
        // accepted again, so it is time that reopens voting and not a different rate.
        tap(FOURTH_STAR);
        EXPECT_TRUE(sent.empty());
        run(10);
    }
}

TEST_F(OtherCharacterTest, IsLookedUpByNameAndJob) {
    constexpr Vec2 SEARCH{376, 245};
    constexpr Vec2 SECOND_JOB{139, 170};
    auto* inquiry = show(InquiryLayer::create());
    run(1);
    EXPECT_EQ(lastRequest()["targetJNo"].asInt(), 1);
    answer("getTopRateCharacter", R"({"topCharacterList": [{"c_name": "Haneul", "rateAvg": 3.5, "count": 2}]})");
    EXPECT_TRUE(findText(inquiry, "Haneul"));
    tap(SECOND_JOB);
    EXPECT_EQ(lastRequest()["targetJNo"].asInt(), 2);
    // An answer without a list has to clear the rows of the job before and show text 0728 in their
    // place.
    answer("getTopRateCharacter");
    EXPECT_FALSE(findText(inquiry, "Haneul"));
    EXPECT_TRUE(findText(inquiry, text("0728")));

    sent.clear();
    // No name has been typed, so the search is refused on the spot with text 0415.
    tap(SEARCH);
    EXPECT_TRUE(findText(root, text("0415")));
    EXPECT_TRUE(sent.empty());
}

}  // namespace
}  // namespace game
