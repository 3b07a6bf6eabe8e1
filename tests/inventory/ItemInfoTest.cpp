/*
 * Drives the item popup, the detail view and the talk board on an empty screen while the test
 * plays the server. A test opens a view, checks the request it sent, feeds in an answer or a
 * refusal and then looks for texts, colours and positions. Answers are given by request key, so
 * several tests feed one that belongs to another item or an older request and expect it to be
 * passed over. The fixtures build on each other: a signed-in player first, then either a table of
 * option names or an open talk board.
 */
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/control/EditBox.h"
#include "inventory/ItemDetails.h"
#include "inventory/ItemInfoPopup.h"
#include "inventory/ItemTalkLayer.h"
#include "model/GameData.h"
#include "model/ItemOption.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

Item* makeItem(const std::string& json) {
    return Item::create(JsonDocument::parse(json));
}

class ItemTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        // The name matters later: answerPage gives "me" to odd comments, which makes them the
        // player's own.
        signIn(R"({"c_name": "me", "c_level": 10})");
    }
};

// --- The popup ---

TEST_F(ItemTest, AsksWhoeverHasTheItem) {
    // The item has slot 4 in each case, so an empty slotNo proves that the slot was left out. Only
    // ITEM_INFO_GAMBLE sends it.
    const struct {
        ItemInfoKind type;
        const char* key;
        std::string slotNo;
    } cases[] = {
        {ITEM_INFO_ANY, "getItemInfo", ""},
        {ITEM_INFO_GAMBLE, "getItemInfo", "4"},
        {ITEM_INFO_AUCTION, "getAuctionItemInfo", ""},
        {ITEM_INFO_DEVIL_CUBE, "getDevilItemInfo", ""},
    };
    for (const auto& [type, key, slotNo] : cases) {
        open(ItemInfoPopup::create(makeItem(R"({"r_no": 7, "i_no": 3, "i_slotNo": 4})"), type));
        EXPECT_EQ(lastKey(), key);
        EXPECT_EQ(lastRequest()["rNo"].asInt(), 7) << key;
        EXPECT_EQ(lastRequest()["slotNo"].asText(), slotNo) << key;
        // The request stays unanswered, so its loading state is cleared by hand before the next
        // popup opens.
        network()->removeLoading();
    }
}

TEST_F(ItemTest, ShowsWhatIsWornBesideEquipmentOnly) {
    auto* popup = open(ItemInfoPopup::create(Item::create()));
    // The last brace closes the whole answer, so this piece has to come at the end of it.
    const std::string worn = R"("equipInfo": {"i_name": "Old", "i_type": "EQUIP", "i_slotNo": -1}})";
    answer("getItemInfo", R"({"itemInfo": {"i_name": "New", "i_type": "EQUIP"}, )" + worn);
    Node* left = findText(popup, "Old");
    Node* right = findText(popup, "New");
    ASSERT_TRUE(left && right);
    // The worn piece stands left of x = 240 and the new one right of it, at the same height.
    EXPECT_LT(centreOf(left).x, 240);
    EXPECT_GT(centreOf(right).x, 240);
    EXPECT_NEAR(centreOf(left).y, centreOf(right).y, 0.1f);

    // The same popup is answered again. The worn piece is still in the answer, but a USE item must
    // not be compared with it.
    answer("getItemInfo", R"({"itemInfo": {"i_name": "Potion", "i_type": "USE"}, )" + worn);
    EXPECT_FALSE(findText(popup, "Old"));
    // An empty equipInfo counts as nothing worn, so no second column may appear.
    answer("getItemInfo", R"({"itemInfo": {"i_name": "New", "i_type": "EQUIP"}, "equipInfo": {}})");
    EXPECT_TRUE(findText(popup, "New"));
    EXPECT_FALSE(findText(popup, text("0554")));
}

TEST_F(ItemTest, TwoPopupsDoNotTakeEachOthersAnswers) {
    auto* sword = open(ItemInfoPopup::create(makeItem(R"({"i_no": 3})")));
    auto* shield = open(ItemInfoPopup::create(makeItem(R"({"i_no": 4})")));
    // Both popups wait for the same key. Each may take only the answer whose i_no is its own, 3 or
    // 4.
    for (const char* item : {R"({"i_no": 3, "i_name": "Sword"})", R"({"i_no": 4, "i_name": "Shield"})"})
        answer("getItemInfo", R"({"itemInfo": )" + std::string(item) + "}");
    run(1);
    EXPECT_TRUE(findText(sword, "Sword"));
    EXPECT_TRUE(findText(shield, "Shield"));
    EXPECT_FALSE(findText(shield, "Sword"));

    // Nor those about another piece of the same kind.
    auto* fine = open(ItemInfoPopup::create(makeItem(R"({"r_no": 7, "i_no": 5})")));
    // The kind agrees, i_no 5, but the popup asked about r_no 7 and this speaks of r_no 8.
    answer("getItemInfo", R"({"itemInfo": {"r_no": 8, "i_no": 5, "i_name": "Rusty"}})");
    run(1);
    EXPECT_FALSE(findText(fine, "Rusty"));
}

TEST_F(ItemTest, NamesThePriceOfTheShopThatShowsIt) {
    Item* onShelf = makeItem(R"({"i_no": 3, "i_price": 120})");
    // The price type set here marks the shelf's price as the one to show. The 2250 gold in the
    // answer must not replace the 120.
    onShelf->setPriceType(Currency::EventPoint);
    auto* popup = open(ItemInfoPopup::create(onShelf));
    answer("getItemInfo", R"({"itemInfo": {"i_no": 3, "i_price": 2250, "i_priceType": "GOLD"}})");
    EXPECT_TRUE(findText(popup, "120"));
    EXPECT_FALSE(findText(popup, "2,250"));
}

TEST_F(ItemTest, ClosesWithATapAlsoWhenTheServerRefuses) {
    auto* popup = open(ItemInfoPopup::create(Item::create()));
    refuse("getItemInfo", "gone");
    run(1);
    auto* alert = root->findChild<Alert>();
    ASSERT_TRUE(alert);
    EXPECT_TRUE(findText(alert, "gone"));
    // The alert goes first, so that the tap below reaches the popup itself.
    alert->removeFromParent();
    EXPECT_TRUE(popup->isRunning());
    tap({240, 160});
    EXPECT_FALSE(root->findChild<ItemInfoPopup>());
}

TEST_F(ItemTest, ScrollsLongDetailsAndClosesWithATapOnThem) {
    std::string members = R"({"i_name": "Piece"})";
    // One piece from the line above and 40 from the loop make 41. None has isEquip, so the heading
    // counts 0 of 41.
    for (int i = 0; i < 40; ++i) members += R"(, {"i_name": "Piece"})";
    auto* popup =
        open(ItemInfoPopup::createWithAllData(makeItem(R"({"i_type": "EQUIP", "setItems": [)" + members + "]}")));
    // createWithAllData shows the item as it is given and asks the server nothing.
    EXPECT_TRUE(sent.empty());
    Node* heading = findText(popup, text("0561", 0, 41));
    ASSERT_TRUE(heading);
    const float before = centreOf(heading).y;
    EXPECT_GT(before, 100);
    // The finger moves up by 60, and the text must follow by more than 40. The popup must not take
    // this for the tap that closes it.
    swipe({240, 100}, {240, 160});
    EXPECT_GT(centreOf(heading).y, before + 40);
    EXPECT_TRUE(popup->isRunning());
    run(2);

    // An arrow shows that there is more, until all has been seen.
    auto* details = findBelow<ScrollView>(popup);
    const Node* arrow = details->getParent()->findChild<Sprite>();
    EXPECT_TRUE(arrow->isVisible());
    // Offset zero is the end of the text, and the arrow has to go at once, without a frame in
    // between.
    details->setContentOffset({});
    EXPECT_FALSE(arrow->isVisible());

    tap({240, 100});
    EXPECT_FALSE(root->findChild<ItemInfoPopup>());
}

TEST_F(ItemTest, TapsBelongToTheTalkBoardWhileItIsOpen) {
    auto* popup = open(ItemInfoPopup::createWithAllData(makeItem(R"({"i_no": 3, "i_type": "USE"})")));
    tap(findText(popup, text("0932")));
    ASSERT_TRUE(popup->findChild<ItemTalkLayer>());
    EXPECT_EQ(lastKey(), "getItemTalkList");
    // This spot closes a popup that has no board open, as ClosesWithATapAlsoWhenTheServerRefuses
    // shows. Here the board must keep the tap from it.
    tap({240, 160});
    EXPECT_TRUE(popup->findChild<ItemTalkLayer>());
    // The back key closes one layer at a time: the board first, and the popup only with the second
    // press.
    handleBackKey();
    run(0.1f);
    EXPECT_FALSE(popup->findChild<ItemTalkLayer>());
    EXPECT_TRUE(popup->isRunning());
    handleBackKey();
    EXPECT_FALSE(popup->isRunning());
}

// --- Details ---

class ItemDetailsTest : public ItemTest {
protected:
    void SetUp() override {
        ItemTest::SetUp();
        std::vector<RefPtr<ItemOption>> options;
        for (const char* name : {"One", "Two", "Three", "Four"}) {
            options.emplace_back(ItemOption::create());
            // The new option is already counted in size(), so the numbers run from 1 to 4 and
            // "|1|2|3|4|" means One to Four.
            options.back()->setNo(static_cast<int>(options.size()));
            options.back()->setDesc(name);
        }
        gameData().setItemOptions(options);
    }
    void TearDown() override {
        // The game data outlives the test, so the options are taken out again before the next one.
        gameData().setItemOptions({});
        ItemTest::TearDown();
    }
    // A text that is not there gives BLACK, so a comparison with another colour fails for a
    // missing label too.
    static Color3B colorOf(Node* details, const std::string& words) {
        const Node* label = findText(details, words);
        return label ? label->getColor() : BLACK;
    }
};

TEST_F(ItemDetailsTest, EnchantingOpensTheLastOptionsFirst) {
    // Pairs of enchant level and opened options: nothing at 6, then one more with each level, so 7
    // opens one and 8 opens two. At 12 all four are open.
    for (const auto& [level, opened] : {std::pair{6, 0}, {7, 1}, {8, 2}, {12, 4}}) {
        auto* item = makeItem(R"({"i_type": "EQUIP", "i_optAbil": "|1|2|3|4|", "i_optValue": "|5|6|", "i_enchant": )" +
                              std::to_string(level) + "}");
        Node* details = makeItemDetails(*item, nullptr, 150);
        int count = 0;
        for (const char* name : {"Four", "Three", "Two", "One"})
            if (colorOf(details, name) == COLOR_ICE_BLUE) ++count;
        EXPECT_EQ(count, opened) << level;
        // As soon as one option is open, Four must be among them, which proves that the count
        // starts from the end.
        EXPECT_EQ(colorOf(details, "Four") == COLOR_ICE_BLUE, opened > 0) << level;
        // There are four options but only two values, "|5|6|". The second option gets 6, and the
        // third, which has none, shows +0.
        EXPECT_TRUE(findText(details, "Two +6"));
        EXPECT_TRUE(findText(details, "Three +0"));
    }
}

TEST_F(ItemDetailsTest, ShorterIsBetterForARune) {
    // The worn piece has ability 10, so 12 reads (+2) and 7 reads (-3). For a RUNE the signs stay
    // the same and the colours change places.
    const struct {
        const char* part;
        int ability;
        const char* words;
        Color3B color;
    } cases[] = {
        {"HEAD", 12, "(+2)", {0, 255, 0}}, {"HEAD", 7, "(-3)", COLOR_CORAL}, {"HEAD", 10, "(=)", WHITE},
        {"RUNE", 12, "(+2)", COLOR_CORAL}, {"RUNE", 7, "(-3)", {0, 255, 0}},
    };
    for (const auto& [part, ability, words, color] : cases) {
        auto* item = makeItem(R"({"i_type": "EQUIP"})");
        item->setPart(part);
        // Cloned before the abilities are set, so the two pieces differ in nothing else.
        const RefPtr<Item> worn = Item::clone(*item);
        item->setBaseAbility(ability);
        worn->setBaseAbility(10);
        EXPECT_EQ(colorOf(makeItemDetails(*item, worn, 150), words), color) << part << ability;
    }
}

TEST_F(ItemDetailsTest, SetBonusesNeedTheirPieces) {
    // Two of the three pieces are worn, so the bonus for 2 is lit and the one for 3 is not. The
    // leading digit is the number needed: "2Might2" becomes "Might[2]", and "3힘셋" becomes "힘[3]".
    // An entry without a colon keeps its words and loses the digit, and the entries ":", "" and 7
    // must do no harm to the rest.
    auto* item = makeItem(R"({"i_type": "EQUIP", "i_isUnknown": 1, "i_baseAbil": 77,
        "setItems": [{"i_name": "Ring", "isEquip": 1}, {"i_name": "Belt", "isEquip": 1}, {"i_name": "Cap"}],
        "setItemDesc": "[\"2Might2: +5\", \"3힘셋: +9\", \"3no colon\", \":\", \"\", 7]"})");
    Node* details = makeItemDetails(*item, nullptr, 150);
    EXPECT_EQ(colorOf(details, "Might[2]: +5"), COLOR_LIGHT_GREEN);
    EXPECT_EQ(colorOf(details, "힘[3]: +9"), COLOR_SILVER);
    EXPECT_EQ(colorOf(details, "no colon"), COLOR_SILVER);
    // Nobody knows more of it yet.
    EXPECT_FALSE(findText(details, item->getBaseAbilityKind() + " 77"));
}

// --- The talk board ---

class ItemTalkTest : public ItemTest {
protected:
    void SetUp() override {
        ItemTest::SetUp();
        // Opening the board sends the first getItemTalkList, so each test starts with one request
        // waiting for its answer.
        board = open(ItemTalkLayer::create(*makeItem(R"({"i_no": 3, "i_type": "USE"})")));
    }
    // Comments of these numbers, written by the player where the number is odd.
    static void answerPage(int first, int last) {
        // The full stop after the number keeps "talk 1." from being found inside "talk 10.".
        std::string rows;
        for (int no = first; no <= last; ++no)
            rows += (rows.empty() ? "" : ",") + std::string(R"({"t_no": )") + std::to_string(no) +
                    R"(, "like_cnt": 40, "talk": "talk )" + std::to_string(no) + R"(.", "c_name": ")" +
                    (no % 2 ? "me" : "you") + "\"}";
        answer("getItemTalkList", R"({"getItemTalkList": [)" + rows + "]}");
    }
    void scrollToEnd() const {
        // Three long swipes with a pause after each reach the end of a page of ten, which is what
        // makes the board ask for more.
        for (int i = 0; i < 3; ++i) {
            swipe({200, 60}, {200, 230});
            run(1);
        }
    }
    void write(const std::string& words) const {
        // setText alone sends nothing; the button below does.
        board->findChild<NinePatch>()->findChild<EditBox>()->setText(words);
        tap(findText(board, text("0936")));
        run(0.5f);
    }

    RefPtr<ItemTalkLayer> board;
};

TEST_F(ItemTalkTest, ReadsOnPageByPage) {
    answerPage(1, 10);
    EXPECT_EQ(sent.size(), 1u);
    scrollToEnd();
    ASSERT_EQ(sent.size(), 2u);
    // The limit grows with the pages: 10 for the first and 20 for the second.
    EXPECT_EQ(lastRequest()["limit"].asInt(), 20);
    // A new comment has pushed the tenth onto this page.
    answerPage(10, 14);
    // The second page held only five comments, 10 to 14, so reaching the end must not ask for a
    // third.
    scrollToEnd();
    EXPECT_EQ(sent.size(), 2u);
    EXPECT_TRUE(findText(board, "talk 14."));
    EXPECT_FALSE(findText(board, text("0073")));

    tap(findText(board, text("0934")));
    // The other tab is type 1 and starts again at its first page, with limit 10.
    EXPECT_EQ(lastRequest()["type"].asInt(), 1);
    EXPECT_EQ(lastRequest()["limit"].asInt(), 10);
    answer("getItemTalkList");
    EXPECT_TRUE(findText(board, text("0939")));
}

TEST_F(ItemTalkTest, AsksAgainWhenTheConnectionIsBack) {
    answerPage(1, 10);
    tap(findText(board, text("0934")));
    ASSERT_EQ(sent.size(), 2u);
    // The answer for the new tab is still due. The board has to repeat that request, with the tab
    // chosen last, and not go back to the first one.
    board->resume();
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_EQ(lastRequest()["type"].asInt(), 1);
    answerPage(11, 12);
    tap(findText(board, text("0933")));
    EXPECT_EQ(sent.size(), 4u) << "the tabs still wait for the lost answer";
}

TEST_F(ItemTalkTest, ShowsTheOrderThatWasChosenLast) {
    answerPage(1, 10);
    scrollToEnd();
    ASSERT_EQ(lastRequest()["limit"].asInt(), 20);
    // The push takes the loading state away, so the tab can be pressed while the second page is
    // still due.
    push("chatMsg");
    tap(findText(board, text("0934")));
    ASSERT_EQ(lastRequest()["limit"].asInt(), 10);
    // This answers the older request for page two, so it must be dropped. The next answer belongs
    // to the chosen tab and replaces the whole list.
    answerPage(11, 12);
    EXPECT_FALSE(findText(board, "talk 12."));
    answerPage(21, 22);
    EXPECT_TRUE(findText(board, "talk 21."));
    EXPECT_FALSE(findText(board, "talk 1."));
}

TEST_F(ItemTalkTest, StopsAskingWhenNothingNewComes) {
    answerPage(1, 10);
    scrollToEnd();
    ASSERT_EQ(sent.size(), 2u);
    // A full page again, but with ten comments that are already there. Without a stop here, the
    // board would ask for ever.
    answerPage(1, 10);
    scrollToEnd();
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(ItemTalkTest, DoesNotGiveAwayAnUnidentifiedItem) {
    // The text breaks off before the value, so that "0}" or "1}" can complete it.
    const std::string equipment = R"({"i_type": "EQUIP", "i_reqLevel": 30, "i_isUnknown": )";
    EXPECT_TRUE(findText(open(ItemTalkLayer::create(*makeItem(equipment + "0}"))), text("0647") + " 30"));
    EXPECT_TRUE(findText(open(ItemTalkLayer::create(*makeItem(equipment + "1}"))), text("0647") + " ?"));
}

TEST_F(ItemTalkTest, KeepsWhatWasWrittenUntilItIsPosted) {
    answerPage(1, 2);
    write("");
    EXPECT_EQ(sent.size(), 1u);
    // With this server number the Korean text is held back, while "Nice" goes out.
    Settings::getInstance()->setInt("serverNo", 1);
    write("좋아요");
    EXPECT_EQ(sent.size(), 1u);
    write("Nice");
    EXPECT_EQ(lastRequest()["talk"].asText(), "Nice");
    const auto* box = board->findChild<NinePatch>()->findChild<EditBox>();
    // A refusal leaves the words in the box for another try. Only success empties it and reads the
    // list again, as type 1.
    refuse("writeItemTalk");
    EXPECT_EQ(box->getText(), "Nice");
    write("Nice");
    EXPECT_EQ(lastKey(), "writeItemTalk");
    answer("writeItemTalk");
    EXPECT_EQ(box->getText(), "");
    EXPECT_EQ(lastKey(), "getItemTalkList");
    EXPECT_EQ(lastRequest()["type"].asInt(), 1);
}

TEST_F(ItemTalkTest, ChangesWhatTheServerHasAgreedTo) {
    answerPage(1, 3);
    // The refusal comes first, because the count must still be 40 for the second pass to find it.
    // Only the answer raises it to 41.
    for (const bool isRefused : {true, false}) {
        tap(findText(board, "40"));
        EXPECT_EQ(lastRequest()["tNo"].asInt(), 1);
        if (isRefused) {
            refuse("likeItemTalk");
            closeAlerts();
        } else {
            answer("likeItemTalk");
        }
        EXPECT_EQ(canRead("41", board), !isRefused);
    }
    // Behind the player's own comment.
    const auto* own = dynamic_cast<Label*>(findText(board, "talk 3."));
    ASSERT_TRUE(own);
    // The button has no text to look for, so it is found by its place, 10 to the right of where
    // the comment ends.
    tap(own->convertToStageSpace({own->getTextEnd().x + 10, own->getHeight() / 2}));
    // The last request is still the like: nothing is deleted before the player confirms.
    EXPECT_EQ(lastKey(), "likeItemTalk");
    confirm();
    EXPECT_EQ(lastKey(), "deleteItemTalk");
    EXPECT_EQ(lastRequest()["tNo"].asInt(), 3);
    answer("deleteItemTalk");
    EXPECT_FALSE(findText(board, "talk 3."));
    EXPECT_TRUE(findText(board, "talk 2."));
}

}  // namespace
}  // namespace game
