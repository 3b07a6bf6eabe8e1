/*
 * Tests the bag from the inside out: first ItemSlots alone, then the bag beside a storage or
 * another page, and last the quick menu. Where a page is open, a test touches the screen, checks
 * the request that leaves and feeds the answer, because items change places with the answer and
 * not with the touch. BagTest starts from the same small bag in each test: gear 1 and 2 and a
 * stack of ten with number 3. inBag() tells what the bag holds and inSight() what it shows, which
 * differ as soon as a page has taken something.
 */
#include <climits>

#include "core/Texts.h"
#include "inventory/QuickMenu.h"
#include "inventory/SelectItemTicketLayer.h"
#include "inventory/StorageLayer.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/EnchantRequests.h"
#include "support/FindText.h"
#include "support/game/BesideBagTest.h"
#include "support/game/ItemEntry.h"
#include "toolkit/Alert.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/RoulettePopup.h"

namespace game {
namespace {

// Must agree with the c_no that SetUp() signs in with, since items carry it as their owner. Things
// in the storage have the owner 0.
constexpr int ME = 5;
// Slots in one storage page. Page 2 therefore begins at the server's slot 21.
constexpr int PAGE = 20;

// r_no, i_no, slot, count; those with a count of 1 are no stacks.
std::string item(int rNo, int no, int slotNo, int count = 1, int cNo = ME) {
    return describeItem({.rNo = rNo,
                         .no = no,
                         .type = count > 1 ? "CONSUME" : "EQUIP",
                         .slotNo = slotNo,
                         .count = count,
                         .owner = cNo,
                         .more = R"(, "i_price": 100, "i_priceType": "GOLD")"});
}

// "slot:number x count" of each item, in order.
std::string describe(const ItemSlots& items) {
    // Slots are written as places on the page, counted from 1, so slot 25 of the second storage
    // page reads as 5. Each call also checks that every item knows the slot it lies in.
    std::string text;
    for (int slot = 0; slot < items.getCount(); ++slot) {
        const Item* one = items.at(slot);
        if (!one) continue;
        EXPECT_EQ(one->getSlotNo(), items.getSlotNo(slot));
        text += (text.empty() ? "" : " ") + std::to_string(slot + 1) + ":" + std::to_string(one->getRNo());
        if (one->isStackable()) text += "x" + std::to_string(one->getCount());
    }
    return text;
}

// --- The slots themselves ---

TEST(ItemSlotsTest, MovesAsTheServerDoes) {
    // Three of the ten from stack 3 moved to slot 21 join the four of item 7: 7 remain and 7 lie
    // there. In an empty slot the split part becomes a stack of its own with number 99, and a
    // whole stack keeps its number. Gear dropped on gear changes places with it. A slot outside
    // the page, the item's own slot or an unknown number leave both sides as they were.
    const struct {
        int rNo;
        int count;
        int slotNo;  // of the storage's second page, or of the bag
        bool isToStorage;
        const char* bag;
        const char* storage;
    } CASES[] = {
        {1, 1, 4, false, "2:2 3:3x10 4:1", "1:7x4 2:8"},       {1, 1, 2, false, "1:2 2:1 3:3x10", "1:7x4 2:8"},
        {3, 3, 4, false, "1:1 2:2 3:3x7 4:99x3", "1:7x4 2:8"}, {3, 10, 4, false, "1:1 2:2 4:3x10", "1:7x4 2:8"},
        {3, 3, 21, true, "1:1 2:2 3:3x7", "1:7x7 2:8"},        {3, 10, 21, true, "1:1 2:2", "1:7x14 2:8"},
        {3, 4, 25, true, "1:1 2:2 3:3x6", "1:7x4 2:8 5:99x4"}, {1, 1, 22, true, "1:8 2:2 3:3x10", "1:7x4 2:1"},
        {1, 1, 1, false, "1:1 2:2 3:3x10", "1:7x4 2:8"},       {1, 1, 99, true, "1:1 2:2 3:3x10", "1:7x4 2:8"},
        {6, 1, 4, false, "1:1 2:2 3:3x10", "1:7x4 2:8"},
    };
    for (const auto& [rNo, count, slotNo, isToStorage, bagAfter, storageAfter] : CASES) {
        SCOPED_TRACE(std::to_string(rNo) + " to " + std::to_string(slotNo));
        ItemSlots bag(8, ME);
        // Twenty slots of owner 0 that begin after the first twenty, hence 21 to 40.
        ItemSlots storage(PAGE, 0, PAGE);
        // Items 4 and 5 lie in slots 0 and 9, outside the eight of this bag, and must not turn up
        // in any result.
        bag.read(JsonDocument::parse("[" + item(1, 10, 1) + "," + item(2, 11, 2) + "," + item(3, 50, 3, 10) + "," +
                                     item(4, 12, 0) + "," + item(5, 12, 9) + "]"));
        storage.read(JsonDocument::parse("[" + item(7, 50, 21, 4, 0) + "," + item(8, 13, 22, 1, 0) + "]"));
        bag.move(rNo, count, isToStorage ? storage : bag, slotNo, 99);
        EXPECT_EQ(describe(bag), bagAfter);
        EXPECT_EQ(describe(storage), storageAfter);
        // What comes over from the bag has to change its owner to 0 as well.
        for (int slot = 0; slot < PAGE; ++slot) EXPECT_EQ(storage.at(slot) ? storage.at(slot)->getCharacterNo() : 0, 0);
    }
}

TEST(ItemSlotsTest, LeavesOutWhatLiesOnAWorkScreen) {
    ItemSlots bag(8, ME);
    bag.read(JsonDocument::parse("[" + item(1, 10, 1) + "," + item(2, 50, 2, 10) + "," + item(3, 50, 3, 20) + "]"));
    // Of 10 and 20 pieces, 25 are taken from the front: the first stack goes whole and the second
    // keeps 5.
    EXPECT_EQ(describe(bag.without({{.rNo = 1}, {.name = "item50", .count = 25}})), "3:3x5");
    // Asking for more than there is takes what there is, and a name that isn't in the bag takes
    // nothing.
    EXPECT_EQ(describe(bag.without({{.name = "item50", .count = 99}, {.name = "item7", .count = 1}})), "1:1");
    // without() returns a copy; the bag itself still has everything.
    EXPECT_EQ(describe(bag), "1:1 2:2x10 3:3x20");
}

TEST(ItemSlotsTest, ReckonsWithCountsOfAnySize) {
    ItemSlots bag(8, ME);
    bag.read(JsonDocument::parse("[" + item(1, 50, 1, INT_MIN) + "," + item(2, 50, 2, 10) + "," +
                                 item(3, 51, 3, INT_MAX) + "]"));
    // Item 1 has the same item number but a count far below zero. It must not be added to the ten
    // of item 2.
    EXPECT_EQ(bag.countFor(*bag.at(1)), 10);
    // Item 1 drops out without paying for anything, so the full 4 come off item 2.
    EXPECT_EQ(describe(bag.without({{.name = "item50", .count = 4}})), "2:2x6 3:3x2147483647");
    // Adding what already lies in the bag must not count it twice, which would overflow at
    // INT_MAX.
    bag.add(bag.at(2));
    EXPECT_EQ(describe(bag), "1:1 2:2x10 3:3x2147483647");
}

// --- The bag and its neighbours ---

// Takes gear alone, and shows how many of item 50 there are.
class Anvil : public ListPage, public ItemTaker {
public:
    static Anvil* create() { return make<Anvil>(); }
    bool wantsItem(const Item& item) const override { return item.getType() == "EQUIP"; }
    const Node* getDropArea() const override { return this; }
    // taken is set before the bag is refreshed, since getTakenItems() reads it to say what the bag
    // should hide. Each item accepted also leaves a request behind that the test has to answer.
    bool takeItem(Item* item) override {
        if (!wantsItem(*item)) return false;
        taken = item->getRNo();
        request::getDisassembleInfo(taken);
        refreshBag();
        return true;
    }
    std::vector<TakenItem> getTakenItems() const override {
        // Number 0 stands for no item. Otherwise the page holds the gear and four of item 50,
        // wherever in the bag they come from.
        if (taken == 0) return {};
        return {{.rNo = taken}, {.name = "item50", .count = 4}};
    }
    void onBagChanged() override {
        const RefPtr<Item> need = Item::create(JsonDocument::parse(item(0, 50, 0, 4)));
        // Counts the whole bag, including the four the page has taken, so held stays 10 while the
        // bag shows 6.
        held = countInBag(*need);
    }

    int taken = 0;
    // Tells a page that has not yet heard of the bag from one that found none.
    int held = -1;
};

class BagTest : public BesideBagTest {
protected:
    void SetUp() override {
        BesideBagTest::SetUp();
        auto& config = gameData().getGameConfig();
        config.storageSlotCount = PAGE;
        config.addInvenSlotPrice = 30;
        signIn(R"({"c_no": 5, "c_level": 10, "j_no": 1})");
    }
    // The bag's list is asked for before the page's own and has to be answered first.
    template <class T>
    T* openBeside(int structureNo, T* page) {
        openBesideBag(structureNo, page);
        answerList();
        return page;
    }
    // Fills the first two places of the given page: with no = 2 the items lie in slots 21 and 22.
    StorageLayer* openStorage(int no = 1) {
        auto* storage = openBeside(STRUCTURE_STORAGE, StorageLayer::create(no));
        answer("getStorageItemList", R"({"slotCnt": 8, "storageItemList": [)" + item(7, 50, (no - 1) * PAGE + 1, 4, 0) +
                                         "," + item(8, 13, (no - 1) * PAGE + 2, 1, 0) + "]}");
        return storage;
    }
    static void answerList() {
        answer("getInvenList", R"({"slotCnt": 8, "invenItemList": [)" + item(1, 10, 1) + "," + item(2, 11, 2) + "," +
                                   item(3, 50, 3, 10) + "]}");
    }
    // Holds the item until it lifts, and drops what hangs above the finger there.
    static void carry(Vec2 from, Vec2 to) {
        finger().touchBegan(0, from);
        run(0.2f);
        // y grows upwards and the item hangs 20 above the finger, so the finger stops 20 below the
        // goal for the item to land on it.
        finger().touchMoved(0, to - Vec2{0, 20});
        lift(to - Vec2{0, 20});
    }
    void choose(int slot, const char* key) const {
        tap(slotOf(slot));
        // Looks inside the bag alone, as the page beside it can have a button with the same text.
        press(text(key), bag);
    }
    std::string inBag() const { return describe(bag->getItemTable()->getItems()); }
    // Goes by what the table shows, without the items that a page has taken.
    std::string inSight() const {
        std::string text;
        for (int slot = 0; slot < bag->getItemTable()->getOpenCount(); ++slot)
            if (const Item* one = bag->getItemTable()->getShownItem(slot)) text += std::to_string(one->getRNo()) + " ";
        return text;
    }
};

TEST_F(BagTest, CarriesAnItemIntoTheStorage) {
    StorageLayer* storage = openStorage(2);
    carry(slotOf(2), slotOf(storage->getItemTable(), 4));
    const JsonDocument request = lastRequest();
    EXPECT_EQ(request["sKey"].asText(), "storageMoveItem");
    EXPECT_EQ(request["rNo"].asInt(), 3);
    EXPECT_EQ(request["count"].asInt(), 10);
    // Place 4 of the second page, counted from 0: 20 + 4 + 1.
    EXPECT_EQ(request["targetSlotNo"].asInt(), 25);
    EXPECT_EQ(inBag(), "1:1 2:2 3:3x10");
    answer("storageMoveItem", R"({"rNo": 3})");
    EXPECT_EQ(inBag(), "1:1 2:2");
    EXPECT_EQ(describe(storage->getItemTable()->getItems()), "1:7x4 2:8 5:3x10");

    // And back, in exchange for another.
    carry(slotOf(storage->getItemTable(), 1), slotOf(0));
    EXPECT_EQ(lastKey(), "invenMoveItem");
    EXPECT_EQ(lastRequest()["storageNo"].asInt(), 2);
    EXPECT_EQ(lastRequest()["targetSlotNo"].asInt(), 1);
    // The sword from the bag lands where item 8 was, since the two change places.
    answer("invenMoveItem", R"({"rNo": 8})");
    EXPECT_EQ(inBag(), "1:8 2:2");
    EXPECT_EQ(describe(storage->getItemTable()->getItems()), "1:7x4 2:1 5:3x10");
}

TEST_F(BagTest, MovesPartOfAStackWithTwoTaps) {
    StorageLayer* storage = openStorage();
    choose(2, "0010");
    auto* pad = root->findChild<QuantityInputPopup>();
    ASSERT_TRUE(pad);
    pad->pressKey(4);
    pad->pressKey(QuantityInputPopup::KEY_OK);
    run(0.1f);
    tap(slotOf(storage->getItemTable(), 0));
    EXPECT_EQ(lastRequest()["count"].asInt(), 4);
    // The moved part joins the stack already there, so the answer names that stack, 7. Ten less 4
    // leaves 6, and 4 and 4 make 8.
    answer("storageMoveItem", R"({"rNo": 7})");
    EXPECT_EQ(inBag(), "1:1 2:2 3:3x6");
    EXPECT_EQ(describe(storage->getItemTable()->getItems()), "1:7x8 2:8");
}

TEST_F(BagTest, ItemsGoNoFurtherThanTheServerMovesThem) {
    gameData().getGameConfig().invenSlotCount = 40;
    openStorage();
    ItemTableLayer* table = bag->getItemTable();
    // Holds on to the item, because the first round reads the bag's list anew.
    const RefPtr<Item> sword = table->getItems().at(0);
    // The config allows 40 slots, yet the last one a move may go to is number 28, which is place
    // 27. Place 28 brings an alert instead of a request.
    for (const int slot : {28, 27}) {
        bag->getHand().choosePlaceFor(table, sword, 1);
        bag->getHand().putInto(table, slot);
        run(0.1f);
        EXPECT_EQ(lastKey() == "invenMoveItem", slot == 27);
        EXPECT_EQ(findText(root, text("0146")) != nullptr, slot == 28);
        if (slot != 28) continue;
        tap(findText(root, text("0001")));
        run(0.1f);
        // Closing the alert reads both sides again, the bag first.
        EXPECT_EQ(lastKey(), "getStorageItemList") << "after the bag's";
        answerList();
    }
}

// The answer to a move may have been lost with the connection.
TEST_F(BagTest, AsksForBothSidesAnewAfterAReconnect) {
    StorageLayer* storage = openStorage(2);
    carry(slotOf(0), slotOf(storage->getItemTable(), 5));
    sent.clear();
    // Each side asks for its own list, the storage for the page that is open. The hand must be
    // empty afterwards, or the player would go on waiting for the lost answer.
    storage->resume();
    EXPECT_EQ(lastKey(), "getStorageItemList");
    EXPECT_EQ(lastRequest()["storageNo"].asInt(), 2);
    bag->resume();
    EXPECT_EQ(lastKey(), "getInvenList");
    EXPECT_TRUE(bag->getHand().isEmpty());
}

TEST_F(BagTest, AMoveToNowhereAsksNobody) {
    openStorage();
    const size_t before = sent.size();
    const ItemTableLayer* table = bag->getItemTable();
    // The item's own slot, place 8 just past the eight open ones, and a point that is no slot.
    for (const Vec2 place : {slotOf(table, 0), slotOf(table, 8), Vec2{235, 300}}) {
        carry(slotOf(table, 0), place);
        run(0.5f);
        EXPECT_EQ(sent.size(), before);
        EXPECT_TRUE(bag->getHand().isEmpty());
    }
    // A finger that rests before it leaves has tapped.
    carry(slotOf(table, 0), slotOf(table, 0) + Vec2{0, 20});
    EXPECT_TRUE(findText(bag, text("0005")));
}

// Whatever the player does, a second touch does it once, a refusal leaves everything as it was, and they can go on.
TEST_F(BagTest, NothingIsLostOrDoubled) {
    const struct {
        const char* key;
        std::function<void()> act;
    } ACTIONS[] = {
        {"invenMoveItem", [this] { carry(slotOf(0), slotOf(5)); }},
        {"sellInvenItem",
         [this] {
             choose(0, "0005");
             confirm();
         }},
        {"useConsumeItem",
         [this] {
             choose(2, "0009");
             confirm();
         }},
        {"autoCleanInven",
         [this] {
             tap(bag->convertToStageSpace({13, 250}));
             confirm();
         }},
    };
    // The four actions share one bag, so whatever a refusal leaves changed would also spoil the
    // next round.
    openStorage();
    for (const auto& [key, act] : ACTIONS) {
        SCOPED_TRACE(key);
        act();
        ASSERT_EQ(lastKey(), key);
        // The answer is still due. Neither dragging, tapping nor a button that is still on screen
        // may send a second request.
        const size_t before = sent.size();
        carry(slotOf(1), slotOf(6));
        tap(slotOf(1));
        if (Node* button = findText(bag, text("0005"))) tap(button);
        EXPECT_EQ(sent.size(), before);
        refuse(key);
        // Some refusals make the bag read its list again, and the checks below need that answered.
        if (lastKey() == "getInvenList") answerList();
        EXPECT_EQ(inBag(), "1:1 2:2 3:3x10");
        EXPECT_EQ(inSight(), "1 2 3 ");
        EXPECT_TRUE(bag->getHand().isEmpty());
        EXPECT_FALSE(root->findChild<LoadingLayer>());
        closeAlerts();
    }
}

TEST_F(BagTest, AListThatOvertakesAMoveDoesNotUndoIt) {
    openStorage();
    carry(slotOf(0), slotOf(5));
    // This list still has item 1 in its old slot. The answer after it must apply to the fresh list
    // all the same and put the item into slot 6.
    answerList();
    answer("invenMoveItem", R"({"rNo": 1})");
    EXPECT_EQ(inBag(), "2:2 3:3x10 6:1");
}

TEST_F(BagTest, AnAnswerThatComesTooLateIsStillBelieved) {
    StorageLayer* storage = openStorage(2);
    carry(slotOf(0), slotOf(storage->getItemTable(), 5));
    // Longer than the hand waits for an answer. It lets go, and the item is shown in its old slot
    // again.
    run(16);
    EXPECT_TRUE(bag->getHand().isEmpty());
    EXPECT_EQ(inSight(), "1 2 3 ");
    sent.clear();
    answer("storageMoveItem", R"({"rNo": 1})");
    // The hand no longer knows what it moved, but the server has moved it. Both lists are read
    // again instead.
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(lastKey(), "getStorageItemList");
    EXPECT_EQ(lastRequest()["storageNo"].asInt(), 2);
}

TEST_F(BagTest, AMoveOutOfAnOldMenuIsLookedUp) {
    StorageLayer* storage = openStorage(2);
    // Number 9 is not in the bag's list, so the answer cannot be carried out on the slots and both
    // sides are read anew.
    const RefPtr<Item> stranger = Item::create(JsonDocument::parse(item(9, 10, 1)));
    bag->getHand().choosePlaceFor(bag->getItemTable(), stranger, 1);
    bag->getHand().putInto(storage->getItemTable(), 5);
    sent.clear();
    answer("storageMoveItem", R"({"rNo": 9})");
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(lastKey(), "getStorageItemList");
}

TEST_F(BagTest, WhateverChangesItIsSeenOnAnyPage) {
    openBeside(STRUCTURE_GAMBLE, Anvil::create());
    // The page beside the bag has nothing to do with these answers; the bag has to listen for them
    // itself.
    for (const char* key : {"buyShopItem", "buyGambleItem", "registerDevilCube", "takeoutDevilCube"}) {
        sent.clear();
        answer(key);
        EXPECT_EQ(lastKey(), "getInvenList") << key;
        answerList();
    }
}

TEST_F(BagTest, TheNextMoveDoesNotTakeTheAnswerOfTheOneBefore) {
    StorageLayer* storage = openStorage(2);
    carry(slotOf(0), slotOf(storage->getItemTable(), 5));
    push("chatMsg");
    bag->getHand().letGo();
    carry(slotOf(1), slotOf(storage->getItemTable(), 4));
    ASSERT_EQ(lastRequest()["rNo"].asInt(), 2);
    // Answers come in the order of the requests. This one belongs to item 1, which the hand has
    // let go, and the refusal to item 2. Taken for the move now in hand, it would carry item 2 out
    // of the bag.
    answer("storageMoveItem", R"({"rNo": 1})");
    refuse("storageMoveItem");
    EXPECT_EQ(inBag(), "1:1 2:2 3:3x10") << "the second one stays";
}

// A push has taken the loading icon away, and the answer is lost.
TEST_F(BagTest, TidyingUpDoesNotLockThePlayerIn) {
    openStorage();
    tap(bag->convertToStageSpace({13, 250}));
    confirm();
    ASSERT_TRUE(root->findChild<LoadingLayer>());
    network()->removeLoading();
    run(16);
    EXPECT_FALSE(root->findChild<LoadingLayer>());
}

TEST_F(BagTest, SellsFromTheStorageToo) {
    StorageLayer* storage = openStorage();
    tap(slotOf(storage->getItemTable(), 1));
    tap(findText(storage, text("0005")));
    confirm();
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 8);
    // The answer names an item that lies in the storage. With nothing remaining it leaves there,
    // and the bag is not touched.
    answer("sellInvenItem", R"({"sellCount": 1, "remainCount": 0, "sellItemList": [)" + item(8, 13, 2, 1, 0) + "]}");
    EXPECT_EQ(describe(storage->getItemTable()->getItems()), "1:7x4");
    EXPECT_EQ(inBag(), "1:1 2:2 3:3x10");
}

TEST_F(BagTest, APageTakesItemsAndCountsMaterialsInAnyOrder) {
    auto* anvil = openBeside(STRUCTURE_BLACKSMITH, Anvil::create());
    EXPECT_EQ(anvil->held, 10);
    carry(slotOf(2), {100, 150});
    run(0.5f);
    // The stack isn't gear, so the page turns it down and it goes back to its slot.
    EXPECT_EQ(anvil->taken, 0);
    EXPECT_EQ(inSight(), "1 2 3 ");

    choose(0, "0008");
    EXPECT_EQ(anvil->taken, 1);
    EXPECT_EQ(inSight(), "2 3 ");
    // The new list names item 1 again, but the page still holds it and it has to stay out of
    // sight.
    answerList();
    EXPECT_EQ(inSight(), "2 3 ");
    // Ten less the four on the page. The page's own count below still says 10, as it reckons with
    // the whole bag.
    EXPECT_EQ(bag->getItemTable()->getShownItem(2)->getCount(), 6);
    EXPECT_EQ(anvil->held, 10);
    answer("getDisassembleInfo");

    // Another one in its place brings the first one back.
    carry(slotOf(1), {100, 150});
    answer("getDisassembleInfo");
    EXPECT_EQ(anvil->taken, 2);
    EXPECT_EQ(inSight(), "1 3 ");

    anvil->removeFromParent();
    // With no page left, nothing is taken any more and the bag shows everything again.
    bag->setPage(nullptr);
    EXPECT_EQ(inSight(), "1 2 3 ");
}

TEST_F(BagTest, ASlowTapOnWhatIsLeftOfAStackOpensItsMenu) {
    openBeside(STRUCTURE_BLACKSMITH, Anvil::create());
    choose(0, "0008");
    answer("getDisassembleInfo");
    finger().touchBegan(0, slotOf(2));
    // Longer than carry() waits for an item to lift, so the stack is in the hand and is put back.
    // It must come back as the 6 that were left, not as the full 10.
    run(0.3f);
    lift(slotOf(2));
    run(0.3f);
    EXPECT_TRUE(findBelow<QuickMenu>(root));
    EXPECT_EQ(inSight(), "2 3 ");
    EXPECT_EQ(bag->getItemTable()->getShownItem(2)->getCount(), 6);
}

TEST_F(BagTest, EachAnswerCountsForTheItemItWasAskedAbout) {
    openBeside(STRUCTURE_CHARACTER, Anvil::create());
    // The answers to come are empty, so the order of the requests is all that tells them apart:
    // the first takes item 1 out, the second item 2.
    request::addQuickSlot(1, 0);
    request::addQuickSlot(2, 0);
    answer("addQuickSlot", "{}");
    EXPECT_EQ(inBag(), "2:2 3:3x10");
    answer("addQuickSlot", "{}");
    EXPECT_EQ(inBag(), "3:3x10");

    request::useConsumeItem(3);
    request::useConsumeItem(2);
    // Answers the first of the two requests, so the exchange has to be paid with item 3, although
    // item 2 was used last.
    answer("useConsumeItem", R"({"selectItemTicket": [)" + item(0, 42, 0) + "]}");
    press(text("0923"));
    confirm();
    ASSERT_EQ(lastKey(), "materialExchange");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 3);

    // Whoever doesn't wait for the answer sees in the bag what has come of it.
    findBelow<SelectItemTicketLayer>(scene())->removeFromParent();
    sent.clear();
    answer("materialExchange");
    EXPECT_EQ(lastKey(), "getInvenList");
}

TEST_F(BagTest, KnowsWhatTheCharacterPutsOnAndTakesOff) {
    openBeside(STRUCTURE_CHARACTER, Anvil::create());
    choose(0, "0543");
    // Slot -4 is no slot of the bag, so item 1 leaves it, and the released item 9 takes the slot
    // that has become free.
    answer("equipItem", R"({"equipedItem": )" + item(1, 10, -4) + R"(, "releaseItem": )" + item(9, 14, 1) + "}");
    EXPECT_EQ(inBag(), "1:9 2:2 3:3x10");
    answer("releaseItem", R"({"releaseItem": )" + item(1, 10, 4) + "}");
    EXPECT_EQ(inBag(), "1:9 2:2 3:3x10 4:1");
    // The count replaces the old one: 12, not 10 and 12 together.
    answer("removeQuickSlot", R"({"itemInfo": )" + item(3, 50, 3, 12) + "}");
    EXPECT_EQ(inBag(), "1:9 2:2 3:3x12 4:1");
}

TEST_F(BagTest, OpensSlotsForWhoeverHasDiamondsToSpare) {
    openStorage();
    // A slot costs 30, as set in SetUp(). Exactly 30 diamonds are not enough, and the request goes
    // out with 31.
    for (const int diamonds : {30, 31}) {
        player().setDiamond(diamonds);
        tap(slotOf(4) - Vec2{0, 40});
        run(0.6f);
        auto* alert = root->findChild<Alert>();
        ASSERT_TRUE(alert);
        const Vec2 priceButton{290, 110};
        tap(priceButton);
        run(0.1f);
        EXPECT_EQ(lastKey() == "addInvenSlot", diamonds > 30);
        closeAlerts();
    }
    // Just the second round has sent a request, so there is one answer to give.
    answer("addInvenSlot", R"({"slotCnt": 12})");
    EXPECT_EQ(bag->getItemTable()->getOpenCount(), 12);
}

TEST_F(BagTest, UsedItemsDoWhatTheyPromise) {
    Character* me = myCharacter();
    me->setSkillPoint(2);
    me->setUsedSkillPoint(5);
    openStorage();
    sent.clear();
    answer("useConsumeItem", R"({"skillInit": 1})");
    // The 5 points spent come back to the 2 still free.
    EXPECT_EQ(me->getSkillPoint(), 7);
    EXPECT_EQ(me->getUsedSkillPoint(), 0);
    EXPECT_EQ(lastKey(), "getInvenList");
    answerList();

    sent.clear();
    answer("useConsumeItem", R"({"miracleBoxItem": 1, "itemList": [], "itemInfo": )" + item(0, 10, 0) + "}");
    auto* prize = root->findChild<RoulettePopup>();
    ASSERT_TRUE(prize);
    // The list has to wait until the roulette is closed. It is given ten seconds to come to rest
    // before its button is pressed.
    EXPECT_TRUE(sent.empty());
    run(10);
    tap(findText(prize, text("0001")));
    run(0.1f);
    EXPECT_EQ(lastKey(), "getInvenList");
    answerList();

    // Some boxes refresh the hero as well.
    sent.clear();
    answer("useConsumeItem",
           R"({"addFatigue": 5, "miracleBoxItem": 1, "itemList": [], "itemInfo": )" + item(0, 10, 0) + "}");
    // Here the list is asked for at once, while the roulette is still on screen.
    EXPECT_EQ(lastKey(), "getInvenList");
    EXPECT_TRUE(root->findChild<RoulettePopup>());
}

// --- The menu ---

TEST_F(BagTest, TheMenuOpensWhereThereIsRoom) {
    // At 200 both menus open below the slot and at 100 both above it. At 150 the kind decides: the
    // menu for goods goes up, the one for gear beside the character goes down.
    const struct {
        QuickMenuKind type;
        float y;
        bool isAbove;
    } CASES[] = {
        {MENU_GEAR_BESIDE_CHARACTER, 150, false}, {MENU_GOODS, 150, true}, {MENU_GOODS, 200, false},
        {MENU_GEAR_BESIDE_CHARACTER, 200, false}, {MENU_GOODS, 100, true}, {MENU_GEAR_BESIDE_CHARACTER, 100, true}};
    const RefPtr<Item> sword = Item::create(JsonDocument::parse(item(1, 10, 1)));
    for (const auto& [type, y, isAbove] : CASES) {
        QuickMenu* menu = QuickMenu::open(root, {.type = type, .item = sword, .slot = {200, y, 36, 36}});
        Node* name = findText(menu, "item10");
        ASSERT_TRUE(name);
        // The name of the item stands for the whole menu; a centre higher than the slot means that
        // it opened above.
        EXPECT_EQ(centreOf(name).y > y, isAbove) << type << " at " << y;
        // A tap beside the menu closes it, so that the next case starts without one.
        tap(Vec2{470, 10});
        EXPECT_FALSE(root->findChild<QuickMenu>());
    }
}

}  // namespace
}  // namespace game
