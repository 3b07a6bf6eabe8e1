/*
 * Drives the blacksmith's pages beside the bag while the test plays the server. An item goes from
 * the bag to a page, the page asks for terms, the start button and a choice send the request that
 * costs something, and an outcome screen stays until the player leaves it. The bag's content is
 * read as one string, so whatever a page has taken is missing from it. WorkTest sends five kinds
 * of work along this path from one table, with success, refusal, silence and broken connections;
 * the SmithyTest cases check rules of single pages and answers that come late.
 */
#include "constants/Colours.h"
#include "core/Texts.h"
#include "inventory/DismantleLayer.h"
#include "inventory/EnchantLayer.h"
#include "inventory/EnchantPopup.h"
#include "inventory/MagicEnchantLayer.h"
#include "inventory/SynthesisLayer.h"
#include "inventory/TranscendenceLayer.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "support/FindText.h"
#include "support/game/BesideBagTest.h"
#include "support/game/ItemEntry.h"
#include "support/game/VillageSetup.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

// These are the r_no values of the items in answerList. item() uses them as slot numbers too, so
// their order is also the order of the string that inSight builds.
enum Owned { SWORD = 1, STRONG_SWORD, LINEN, RECIPE, ORE, TICKET, CAP };

// The extra fields are appended as they stand, so they must begin with a comma. Materials that are
// only named in an answer get rNo 0.
std::string item(int rNo, int no, const char* type, int count, const char* more = "") {
    return describeItem({.rNo = rNo,
                         .no = no,
                         .type = type,
                         .slotNo = rNo,
                         .count = count,
                         .more = std::string(R"(, "i_part": "HAND", "i_dura": 30, "i_grade": 1)") + more});
}

std::string sword(int level = 0) {
    // The pointer from c_str() stays valid because the temporary string lives until the whole call
    // is done.
    return item(SWORD, 10, "EQUIP", 1, (R"(, "i_enchant": )" + std::to_string(level)).c_str());
}

const std::string STRONG = item(STRONG_SWORD, 11, "EQUIP", 1, R"(, "i_enchant": 8)");
// This closes both the list and the object, so it has to be the last part of an answer. It asks
// for 4 of the 10 ore in the bag, which leaves "5x6".
const std::string NEEDS_ORE = R"("materialList": [)" + item(0, 42, "MATERIAL", 4) + "]}";

class SmithyTest : public BesideBagTest {
protected:
    void SetUp() override {
        BesideBagTest::SetUp();
        auto& config = gameData().getGameConfig();
        config.maxEnchantLevel = 12;
        config.maxEnchantDurability = 30;
        player().setCharacter(Character::create(JsonDocument::parse(R"({"c_no": 5, "c_level": 10, "j_no": 1})")));
        // MissingMaterialsAndMoneyStopTheWork relies on this sum: its price of 1001 is one more
        // than the gold here.
        player().setWallet(JsonDocument::parse(R"({"gold": 1000, "diamond": 50})"));
        loadStructures();
        // The list must be loaded before its entry can be reached. The grade matters: at 2 the
        // smith turns the +8 sword down.
        player().getStructureList()[STRUCTURE_BLACKSMITH]->setGrade(4);
    }
    void TearDown() override {
        player().setStructureList({});
        BesideBagTest::TearDown();
    }

    // Tests call this in loops, so any page left from the last round is removed first. The list is
    // answered before it returns, so items can be handed over at once.
    void open(WorkPage* shown) {
        while (const auto& old = root->findChild<ListPage>()) old->removeFromParent();
        page = shown;
        openBesideBag(STRUCTURE_BLACKSMITH, page);
        answerList();
    }
    // An empty first item is left out together with its comma. Passing sword(1) shows the bag as
    // it is after an enchantment.
    void answerList(const std::string& first = sword()) const {
        answer("getInvenList", R"({"slotCnt": 12, "invenItemList": [)" + first + (first.empty() ? "" : ",") + STRONG +
                                   "," + item(LINEN, 1, "MATERIAL", 30) + "," + item(RECIPE, 45, "RECIPE", 1) + "," +
                                   item(ORE, 42, "MATERIAL", 10) + "," + item(TICKET, 206, "ETC", 2) + "," +
                                   item(CAP, 26, "USE", 1) + "]}");
    }
    // False has two meanings here: the bag has no such item, or the page refused it.
    bool hand(int rNo) const {
        Item* given = bag->getItemTable()->getItems().find(rNo);
        return given && bag->handOver(given);
    }
    void pressStart() const {
        // The place is given in the page's own coordinates, so it holds wherever the page stands
        // on the stage.
        tap(page->convertToStageSpace({95, 41}));
        run(0.7f);
    }
    void pressInAlert(const char* key) const {
        auto* alert = root->findChild<Alert>();
        // A failed ASSERT leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(alert);
        tap(findText(alert, text(key)));
        run(0.2f);
    }
    // What the bag shows: "1 2 3x30 ...".
    std::string inSight() const {
        // Empty slots are skipped and only stackable items show a count. Each entry ends with a
        // space, so expected strings need one at the end too.
        std::string words;
        for (int slot = 0; slot < 12; ++slot)
            if (const Item* one = bag->getItemTable()->getShownItem(slot)) {
                words += std::to_string(one->getRNo());
                if (one->isStackable()) words += "x" + std::to_string(one->getCount());
                words += " ";
            }
        return words;
    }
    OutcomeScreen* outcome() const { return root->findChild<EnchantResultLayer>(); }

    WorkPage* page = nullptr;
};

// The bag with nothing taken from it, as answerList fills it.
constexpr const char* ALL = "1 2 3x30 4 5x10 6x2 7 ";

// One way through each page, up to the request that costs something.
struct Work {
    const char* name;
    std::function<WorkPage*()> make;
    int item;
    const char* question;
    // The server's answer to the question. It also decides which materials leave the bag beside
    // the item.
    std::string terms;
    const char* choice;  // what the player presses after the start button
    const char* request;
    std::string success;
    const char* during;  // what the bag still shows
};

std::vector<Work> listWorks() {
    // Enchanting takes the sword and 4 of 10 ore, so 1 disappears from the bag and 5x10 becomes
    // 5x6.
    const std::string terms = R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(1) +
                              R"(, "goldPercent": 95, "diamondPercent": 100, "gold": 50, "diamond": 3, )" + NEEDS_ORE;
    // Left open at the end, so that each user can add its own fields and the closing brace.
    const std::string strong = R"({"beforeItem": )" + STRONG + R"(, "afterItem": )" + STRONG;
    return {
        {"enchant", EnchantLayer::create, SWORD, "getEnchantInfo", terms, "0330", "enchantItem",
         R"({"condition": 1, "afterItem": )" + sword(1) + "}", "2 3x30 4 5x6 6x2 7 "},
        {"dismantle", DismantleLayer::create, SWORD, "getDisassembleInfo", R"({"materialList": []})", "0003",
         "getDisassembleValue", R"({"isJackpot": 1, "itemList": [)" + item(0, 1, "MATERIAL", 3) + "]}",
         "2 3x30 4 5x10 6x2 7 "},
        {"synthesis", SynthesisLayer::create, LINEN, "getSynthesisInfo",
         R"({"synthesisPrice": 100, "materialList": []})", "0003", "synthesisItem",
         R"({"materialList": [)" + item(0, 2, "MATERIAL", 3) + "]}", "1 2 4 5x10 6x2 7 "},
        {"options", SynthesisLayer::create, SWORD, "getSynthesisInfo", R"({"resetPrice": 6})", "0003", "synthesisItem",
         strong + R"(, "retryPrice": 4})", "2 3x30 4 5x10 6x2 7 "},
        {"transcend", TranscendenceLayer::create, STRONG_SWORD, "transcendInfo", strong + ", " + NEEDS_ORE, "0975",
         "transcendItem", R"({"afterItem": )" + STRONG + "}", "1 3x30 4 5x6 6x2 7 "},
    };
}

class WorkTest : public SmithyTest {
protected:
    // Up to the request; it is sent once, whatever else is touched.
    void start(const Work& work) {
        open(work.make());
        ASSERT_TRUE(hand(work.item));
        ASSERT_EQ(lastKey(), work.question);
        answer(work.question, work.terms);
        EXPECT_EQ(inSight(), work.during);
        pressStart();
        // Some pages ask in an Alert and others in a popup of their own, so the button is looked
        // for in the alert only if there is one.
        if (root->findChild<Alert>()) {
            pressInAlert(work.choice);
        } else {
            press(text(work.choice));
        }
        ASSERT_EQ(lastKey(), work.request);
        ASSERT_TRUE(outcome());
        // The taps go to the start button, the page and the bag. The outcome has to swallow them
        // all, or the work could be paid for twice.
        const size_t before = sent.size();
        for (const Vec2 place : {Vec2{95, 41}, Vec2{95, 140}, Vec2{300, 200}}) tap(place);
        EXPECT_EQ(sent.size(), before);
    }
};

TEST_F(WorkTest, TheOutcomeWaitsForItsAnswerAndThenTheBagIsAskedAnew) {
    for (const Work& work : listWorks()) {
        SCOPED_TRACE(work.name);
        start(work);
        // Even after five seconds without an answer there is no button to leave by, and the back
        // key does nothing.
        run(5);
        EXPECT_FALSE(findText(outcome(), text("0001")));
        outcome()->onBackKey();
        ASSERT_TRUE(outcome());
        answer(work.request, work.success);
        // The answer itself does not touch the bag. Only the new list, asked for on leaving,
        // brings the items back.
        EXPECT_EQ(inSight(), work.during);
        run(3);
        ASSERT_TRUE(findText(outcome(), text("0001")));
        outcome()->onBackKey();
        EXPECT_FALSE(outcome());
        EXPECT_EQ(lastKey(), "getInvenList");
        answerList(sword(1));
        EXPECT_EQ(inSight(), ALL);
        EXPECT_TRUE(page->getTakenItems().empty());
    }
}

TEST_F(WorkTest, ARefusalLeavesEverythingAsItWas) {
    for (const Work& work : listWorks()) {
        SCOPED_TRACE(work.name);
        start(work);
        refuse(work.request);
        EXPECT_FALSE(outcome());
        EXPECT_TRUE(findText(root->findChild<Alert>(), "no"));
        root->findChild<Alert>()->removeFromParent();
        // The page keeps the item after a refusal, so the player can start again without handing
        // it over anew.
        EXPECT_EQ(inSight(), work.during);
        EXPECT_EQ(page->getTakenItems()[0].rNo, work.item);
    }
}

// A push has taken the loading icon away, and the answer is lost or comes when the player has left.
TEST_F(WorkTest, WithoutAnAnswerThePlayerCanLeave) {
    for (const Work& work : listWorks()) {
        SCOPED_TRACE(work.name);
        start(work);
        network()->removeLoading();
        // Five seconds were not enough in the first test; after 16, with the loading state gone,
        // the back key must work.
        run(16);
        outcome()->onBackKey();
        ASSERT_FALSE(outcome());
        EXPECT_EQ(lastKey(), "getInvenList");
        answerList();
        EXPECT_EQ(inSight(), ALL);
        // Cleared so that the getInvenList below can only come from the late answer. That answer
        // must open no outcome, but the bag may have changed and is read again.
        sent.clear();
        answer(work.request, work.success);
        EXPECT_EQ(lastKey(), "getInvenList");
        answerList();
        EXPECT_EQ(inSight(), ALL);
    }
}

// Nobody will say any more how it went, but the bag shows it.
TEST_F(WorkTest, AfterABreakThePlayerCanLeaveAtOnce) {
    for (const Work& work : listWorks()) {
        SCOPED_TRACE(work.name);
        start(work);
        reconnect();
        answerList(sword(1));
        ASSERT_TRUE(outcome());
        // No time has to pass here, unlike in the test above: after a reconnection the answer is
        // no longer awaited.
        outcome()->onBackKey();
        ASSERT_FALSE(outcome());
        answerList(sword(1));
        EXPECT_EQ(inSight(), ALL);
    }
}

// As when the connection breaks: the page and the outcome know each other.
TEST_F(WorkTest, NothingIsLeftOfWorkThatTheSceneCutsShort) {
    start(listWorks().front());
    // This reference is the only one that may be left at the end. If page and outcome held each
    // other, the count would stay above 1.
    const RefPtr<WorkPage> kept = page;
    showScene(Scene::create());
    step();
    EXPECT_EQ(kept->getReferenceCount(), 1);
}

TEST_F(SmithyTest, ARiskyEnchantmentIsPaidAsChosen) {
    for (const auto& [choice, currency] : {std::pair{"0330", "GOLD"}, {"0332", "DIAMOND"}}) {
        open(EnchantLayer::create());
        ASSERT_TRUE(hand(SWORD));
        answer("getEnchantInfo", R"({"beforeItem": )" + sword(4) + R"(, "afterItem": )" + sword(5) +
                                     R"(, "gold": 50, "diamond": 3, )" + NEEDS_ORE);
        pressStart();
        press(text(choice));
        // The step from +4 to +5 brings one more question after the choice, which the step from +0
        // to +1 in listWorks does not.
        confirm();
        EXPECT_EQ(lastRequest()["priceType"].asText(), currency);
        refuse("enchantItem");
        closeAlerts();
    }
}

TEST_F(SmithyTest, PagesRefuseWhatDoesNotFit) {
    const struct {
        std::function<WorkPage*()> make;
        int item;
        const char* text;
    } CASES[] = {
        {EnchantLayer::create, LINEN, "0159"},       {EnchantLayer::create, TICKET, "0681"},
        {MagicEnchantLayer::create, RECIPE, "0161"}, {MagicEnchantLayer::create, LINEN, "0163"},
        {DismantleLayer::create, LINEN, "0626"},     {SynthesisLayer::create, ORE, "0165"},
        {TranscendenceLayer::create, CAP, "0972"},
    };
    for (const auto& [make, rNo, key] : CASES) {
        SCOPED_TRACE(key);
        open(make());
        const size_t before = sent.size();
        EXPECT_FALSE(hand(rNo));
        // The message may be in the scene or on the notification node, which is drawn outside it,
        // so both are searched.
        EXPECT_TRUE(canRead(text(key)) || findText(director()->getNotificationNode(), text(key)));
        EXPECT_EQ(sent.size(), before);
        EXPECT_EQ(inSight(), ALL);
    }
    // With grade 2 the +8 sword is too much for the smith, while the plain one is still accepted.
    player().getStructureList()[STRUCTURE_BLACKSMITH]->setGrade(2);
    open(EnchantLayer::create());
    EXPECT_FALSE(hand(STRONG_SWORD));
    EXPECT_TRUE(hand(SWORD));
}

TEST_F(SmithyTest, HelpHasATextForEachPageAndOneMore) {
    constexpr int TRANSCENDENCE = 5;
    const auto shows = [this](int textNo) {
        const std::string help = texts().getFromList("HowtoEnchant", textNo);
        // The heading is the first line of the help text, and the warning is known by its first
        // ten bytes from the asterisk on. A text without an asterisk would make substr throw.
        const Node* heading = findText(root, help.substr(0, help.find('\n')));
        const Node* warning = findText(root, help.substr(help.find('*'), 10));
        return heading && heading->getColor() == COLOR_GOLD && warning && warning->getColor() == COLOR_CORAL;
    };
    openPopup(EnchantPopup::create(TRANSCENDENCE));
    // Page 5 shows text 4, one less than its number. With the flag set it shows text 5, the one
    // beyond those of the pages.
    EXPECT_TRUE(shows(TRANSCENDENCE - 1));
    EXPECT_FALSE(shows(TRANSCENDENCE));
    openPopup(EnchantPopup::create(TRANSCENDENCE, true));
    EXPECT_TRUE(shows(TRANSCENDENCE));
}

TEST_F(SmithyTest, ATicketIsAddedToTheItemAndBothGoBack) {
    open(EnchantLayer::create());
    // The page is switched to tickets before anything is handed over.
    press(text("0673"));
    ASSERT_TRUE(hand(SWORD));
    EXPECT_EQ(inSight(), "2 3x30 4 5x10 6x2 7 ");
    ASSERT_TRUE(hand(TICKET));
    EXPECT_EQ(lastRequest()["consumeRNo"].asInt(), TICKET);
    answer("getEnchantTicketInfo", R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(7) + "}");
    // One ticket of the two leaves the bag, and only once the answer is there: 6x2 becomes 6x1.
    EXPECT_EQ(inSight(), "2 3x30 4 5x10 6x1 7 ");

    // One that is of no use gives everything back.
    ASSERT_TRUE(hand(TICKET));
    // Before and after are both +7, so the ticket would change nothing.
    answer("getEnchantTicketInfo", R"({"beforeItem": )" + sword(7) + R"(, "afterItem": )" + sword(7) + "}");
    ASSERT_TRUE(findText(root->findChild<Alert>(), text("0688")));
    run(0.6f);
    pressInAlert("0001");
    EXPECT_EQ(inSight(), ALL);
}

TEST_F(SmithyTest, MissingMaterialsAndMoneyStopTheWork) {
    open(EnchantLayer::create());
    ASSERT_TRUE(hand(SWORD));
    const std::string terms = R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(1) + R"(, "gold": 1001, )";
    // Eleven ore are needed and the bag has ten, so the start button must not even open the
    // choice.
    answer("getEnchantInfo", terms + R"("materialList": [)" + item(0, 42, "MATERIAL", 11) + "]}");
    pressStart();
    EXPECT_FALSE(findText(root, text("0330")));
    // Now the ore is enough, and the choice opens. The price of 1001 still stops the work, as the
    // purse holds 1000.
    answer("getEnchantInfo", terms + NEEDS_ORE);
    pressStart();
    press(text("0330"));
    EXPECT_FALSE(outcome());
    run(1);
    // Exactly the price is enough, and the choice is still open from before.
    player().setWallet(JsonDocument::parse(R"({"gold": 1001})"));
    press(text("0330"));
    EXPECT_TRUE(outcome());
}

TEST_F(SmithyTest, NewOptionsCanBeTriedAgain) {
    open(SynthesisLayer::create());
    ASSERT_TRUE(hand(SWORD));
    answer("getSynthesisInfo", R"({"resetPrice": 6})");
    pressStart();
    pressInAlert("0003");
    for (int tries = 0; tries < 3; ++tries) {
        ASSERT_EQ(lastKey(), "synthesisItem");
        // Only the first request is a fresh one; those sent from the outcome screen carry retry 1.
        EXPECT_EQ(lastRequest()["retry"].asInt(), tries > 0 ? 1 : 0);
        answer("synthesisItem",
               R"({"retryPrice": 4, "discount": 30, "beforeItem": )" + sword() + R"(, "afterItem": )" + sword() + "}");
        // Time for the outcome to play to its end, when the button for another try can be pressed.
        run(12);
        ASSERT_TRUE(outcome());
        tap(Vec2{195, 45});
        run(0.1f);
    }
    // The last try finds the purse empty.
    refuse("synthesisItem");
    // Earlier tries have already gone through, so this refusal closes the outcome and reads the
    // bag again. A refused first try leaves the bag unasked.
    EXPECT_FALSE(outcome());
    EXPECT_EQ(lastKey(), "getInvenList");
    answerList();
    EXPECT_EQ(inSight(), ALL);
}

TEST_F(SmithyTest, YesHoldsForTheItemThatTheQuestionWasAbout) {
    const std::string both = R"({"beforeItem": )" + STRONG + R"(, "afterItem": )" + STRONG + "}";
    const struct {
        std::function<WorkPage*()> make;
        int first;
        const char* terms;
        std::string content;
        const char* work;
        const char* yes;
    } CASES[] = {
        {DismantleLayer::create, SWORD, "getDisassembleInfo", "{}", "getDisassembleValue", "0003"},
        {SynthesisLayer::create, SWORD, "getSynthesisInfo", "{}", "synthesisItem", "0003"},
        {TranscendenceLayer::create, STRONG_SWORD, "transcendInfo", both, "transcendItem", "0975"},
    };
    for (const auto& [make, first, terms, content, work, yes] : CASES) {
        SCOPED_TRACE(work);
        open(make());
        ASSERT_TRUE(hand(first));
        answer(terms, content);
        // A second item is handed over while the first one's terms are on the page. In the last
        // case it is the same item again, and the old question must go all the same.
        ASSERT_TRUE(hand(STRONG_SWORD));
        // Without the loading state the start button can be pressed before the new terms arrive,
        // so the alert is still about the old ones.
        network()->removeLoading();
        pressStart();
        ASSERT_TRUE(root->findChild<Alert>());
        // The new terms close the alert. Otherwise a yes meant for the first item would be spent
        // on the second.
        answer(terms, content);
        EXPECT_FALSE(root->findChild<Alert>());
        EXPECT_EQ(countSent(work), 0U);
        pressStart();
        pressInAlert(yes);
        ASSERT_EQ(lastKey(), work);
        EXPECT_EQ(lastRequest()["rNo"].asInt(), STRONG_SWORD);
        refuse(work);
        closeAlerts();
    }
}

TEST_F(SmithyTest, TermsAreThoseOfTheItemThatWasHandedOverLast) {
    open(SynthesisLayer::create());
    ASSERT_TRUE(hand(SWORD));
    network()->removeLoading();
    ASSERT_TRUE(hand(STRONG_SWORD));
    // Answers come in the order of the requests, so this one is the SWORD's and must not be taken
    // for the item handed over last.
    answer("getSynthesisInfo", R"({"resetPrice": 6})");
    EXPECT_TRUE(page->getTakenItems().empty());
    answer("getSynthesisInfo", R"({"resetPrice": 33})");
    ASSERT_FALSE(page->getTakenItems().empty());
    EXPECT_EQ(page->getTakenItems()[0].rNo, STRONG_SWORD);
    EXPECT_TRUE(findText(page, "33"));
}

TEST_F(SmithyTest, TheSecondOfTwoTicketsHasItsOwnChance) {
    open(EnchantLayer::create());
    // This second list replaces the usual bag by one that holds two kinds of ticket.
    answer("getInvenList", R"({"slotCnt": 12, "invenItemList": [)" + sword() + "," +
                               item(6, 206, "ETC", 2, R"(, "i_name": "Small")") + "," +
                               item(8, 207, "ETC", 2, R"(, "i_name": "Large")") + "]}");
    press(text("0673"));
    ASSERT_TRUE(hand(SWORD));
    ASSERT_TRUE(hand(6));
    // The push takes the loading state away, so the second ticket can follow before the first is
    // answered.
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    ASSERT_TRUE(hand(8));
    answer("getEnchantTicketInfo",
           R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(3) + R"(, "diamondPercent": 11})");
    answer("getEnchantTicketInfo",
           R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(7) + R"(, "diamondPercent": 77})");
    pressStart();
    EXPECT_FALSE(canRead("11.0%")) << "the first ticket's chance beside the second ticket";
    EXPECT_TRUE(canRead("77.0%"));
}

TEST_F(SmithyTest, ALateTicketBringsNoItemBack) {
    open(EnchantLayer::create());
    press(text("0673"));
    ASSERT_TRUE(hand(SWORD));
    ASSERT_TRUE(hand(TICKET));
    push("chatMsg");
    // The other sword takes the first one's place while the ticket's question is open. The late
    // answer must neither fetch SWORD from the bag again nor take a ticket: 1 and 6x2 stay in
    // sight.
    ASSERT_TRUE(hand(STRONG_SWORD));
    answer("getEnchantTicketInfo", R"({"beforeItem": )" + sword() + R"(, "afterItem": )" + sword(7) + "}");
    EXPECT_EQ(inSight(), "1 3x30 4 5x10 6x2 7 ");
}

TEST_F(SmithyTest, AnotherTryOutlivesABreak) {
    open(SynthesisLayer::create());
    ASSERT_TRUE(hand(SWORD));
    answer("getSynthesisInfo", R"({"resetPrice": 6})");
    pressStart();
    pressInAlert("0003");
    answer("synthesisItem",
           R"({"retryPrice": 4, "discount": 30, "beforeItem": )" + sword() + R"(, "afterItem": )" + sword() + "}");
    run(12);
    reconnect();
    answerList();
    // Cleared so that the count at the end covers only the tap after the break.
    sent.clear();
    ASSERT_TRUE(outcome());
    tap(Vec2{195, 45});
    run(0.1f);
    EXPECT_EQ(countSent("synthesisItem"), 1u);
}

}  // namespace
}  // namespace game
