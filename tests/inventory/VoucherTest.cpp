/*
 * Exchanges a voucher for one item of a list, either for materials or for gear when the job
 * changes. The test opens the popup, presses the button in the row of an offer, confirms, and then
 * answers, refuses or breaks off the request. A refusal leaves the popup open, while success or an
 * interruption closes it.
 */
#include "core/Texts.h"
#include "engine/text/BitmapLabel.h"
#include "inventory/SelectItemTicketLayer.h"
#include "model/Item.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Popup.h"

namespace game {
namespace {

constexpr int VOUCHER = 77;

class VoucherTest : public EmptyScreenTest {
protected:
    SelectItemTicketLayer* open(Ticket ticket) {
        constexpr const char* OFFERS =
            R"([{"r_no": 11, "i_no": 42, "i_name": "Ore", "i_isBundle": 1}, {"r_no": 12, "i_no": 43, "i_name": "Dust"},
                {"r_no": 13, "i_no": 44, "i_name": "Gem"}])";
        ItemSlots bag(4, 1);
        // Offers and owned pieces are paired by r_no: 11 and 12 are in the bag, and 13, the Gem,
        // is not.
        bag.read(JsonDocument::parse(R"([{"r_no": 11, "i_name": "Old Ore", "i_slotNo": 1, "c_no": 1},
            {"r_no": 12, "i_name": "Old Dust", "i_enchant": 3, "i_slotNo": 2, "c_no": 1}])"));
        const bool isForJobs = ticket == Ticket::JobChange;
        auto* popup = openPopup(SelectItemTicketLayer::create(ticket, readRecords<Item>(JsonDocument::parse(OFFERS)),
                                                              VOUCHER, isForJobs ? bag : ItemSlots()));
        run(0.6f);
        return popup;
    }
    static float heightOf(const char* name) { return centreOf(findText(scene(), name)).y; }
    static void choose(const char* name, const char* button) {
        // Each row has the same button text, so the search starts from the row, two levels above
        // the name.
        Node* row = findText(scene(), name)->getParent()->getParent();
        tap(findText(row, text(button)));
        run(0.6f);
    }
};

TEST_F(VoucherTest, GivesTheChosenItemForTheVoucher) {
    // The reference keeps the popup alive after it closes, so that isRunning() can still be asked.
    const RefPtr<SelectItemTicketLayer> popup = open(Ticket::Materials);
    EXPECT_GT(heightOf("Ore"), heightOf("Dust"));
    const auto* count = findBelow<BitmapLabel>(popup);
    ASSERT_TRUE(count);
    EXPECT_EQ(count->getText(), "3") << "as many as the server gives";
    choose("Dust", "0923");
    confirm();
    EXPECT_EQ(lastKey(), "materialExchange");
    EXPECT_EQ(lastRequest()["iNo"].asInt(), 43);
    EXPECT_EQ(lastRequest()["rNo"].asInt(), VOUCHER);
    refuse("materialExchange");
    EXPECT_TRUE(popup->isRunning()) << "the player may choose again";
    root->findChild<Alert>()->removeFromParent();
    choose("Ore", "0923");
    confirm();
    answer("materialExchange");
    EXPECT_FALSE(popup->isRunning());
}

TEST_F(VoucherTest, OffersNoSecondChoiceWhenTheFirstMayHaveBeenHeard) {
    const RefPtr<SelectItemTicketLayer> popup = open(Ticket::Materials);
    choose("Dust", "0923");
    confirm();
    // The request may already have been carried out, so the popup has to close rather than offer
    // another choice.
    popup->resume();
    EXPECT_FALSE(popup->isRunning());
}

TEST_F(VoucherTest, ChangesGearByTheNumberOfThePieceAndNamesIt) {
    open(Ticket::JobChange);
    EXPECT_TRUE(findText(scene(), text("0988", "Old Ore")));
    choose("Gem", "0957");
    EXPECT_TRUE(findText(scene(), text("0955", text("0953")))) << "what lies elsewhere";
    press(Alert::BUTTON_1);
    choose("Dust", "0957");
    EXPECT_TRUE(findText(scene(), text("0955", "Old Dust +3")));
    confirm();
    EXPECT_EQ(lastKey(), "equipExchange");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), VOUCHER);
    // The piece's own number is sent, 12, and not its kind, 43.
    EXPECT_EQ(lastRequest()["targetRNo"].asInt(), 12);
}

}  // namespace
}  // namespace game
