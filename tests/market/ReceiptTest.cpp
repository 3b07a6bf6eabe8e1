/*
 * Drives a paid order through CashManager against a small Node server and watches the saved
 * receipt, the alerts and the wallet. An answer of result 0 leaves the receipt in "paidOrders" to
 * be sent at the next start(). Result 1 or a final refusal removes it. The answers form a queue
 * that each request shortens, so the order of pay() and start() calls decides which answer is
 * read.
 */
#include "core/ServerAddresses.h"
#include "core/Texts.h"
#include "market/CashManager.h"
#include "support/ChildProcess.h"
#include "support/RunUntil.h"
#include "support/game/EmptyScreenTest.h"

namespace game {
namespace {

// Gives its answers one after the other, then none.
constexpr const char* PURCHASE_SERVER = R"(
    const answers = ['{"result": 0}', '{"result": 0}', '{"result": 1, "gold": 5, "diamond": 410}',
                     '{"result": 0, "isFinal": 1, "msg": "forged"}'];
    const server = require('node:http').createServer((request, response) => {
        request.resume().on('end', () => response.end(answers.shift()));
    });
    server.listen(0, '127.0.0.1', () => console.log(server.address().port));
)";

class ReceiptTest : public EmptyScreenTest {
protected:
    ReceiptTest() : EmptyScreenTest(ScreenRole::Village) {}

    void SetUp() override {
        EmptyScreenTest::SetUp();
        // Listening on port 0 takes a free port, and the server prints it once it is listening.
        serverAddresses().game = "http://127.0.0.1:" + server.readLine();
    }
    void TearDown() override {
        // The credited order puts 410 diamonds into the wallet.
        setWallet(0, 0);
        EmptyScreenTest::TearDown();
    }

    static void pay(const char* recordNo) {
        CashManager::getInstance()->buyCashItem({.recordNo = recordNo, .secretToken = "t", .receipt = "r"});
    }
    static bool isTold(const std::string& words) {
        const bool isTold = runUntil([&] { return canRead(words); });
        // An alert left open would satisfy the next wait for the same words.
        closeAlerts();
        return isTold;
    }
    static bool isKept() { return !Settings::getInstance()->getText("paidOrders").empty(); }

    ChildProcess server{{"node", "-e", PURCHASE_SERVER}};
};

TEST_F(ReceiptTest, IsSentAtEachStartUntilItIsCreditedOrRefusedForGood) {
    CashManager::getInstance()->start();
    pay("8");
    EXPECT_TRUE(isTold(text("paymentUnconfirmed")));
    // A second request in this time would use up the answer meant for the next start.
    run(30);
    EXPECT_TRUE(isKept());

    CashManager::getInstance()->start();
    run(11);
    EXPECT_TRUE(isTold(text("paymentUnconfirmed"))) << "asked again before the next start";
    EXPECT_TRUE(isKept());

    CashManager::getInstance()->start();
    run(11);
    EXPECT_TRUE(isTold(text("0621")));
    EXPECT_FALSE(isKept());
    EXPECT_EQ(player().getDiamond(), 410);

    // The fourth answer has result 0 too, but its isFinal drops the receipt, and the server's own
    // msg is shown.
    pay("9");
    EXPECT_TRUE(isTold("forged"));
    EXPECT_FALSE(isKept());
}

}  // namespace
}  // namespace game
