/*
 * Puts one request through a series of network troubles and checks that the page comes out right
 * each time. tryEverything prepares and opens the page anew for each trouble, lets it happen,
 * settles the traffic and compares. Most troubles use hold, which keeps the answer back at the
 * server, and release, which lets it go once the page has been closed, turned or asked again. A
 * Witness among the screens counts the answers that arrive.
 */
#include "road/Unlucky.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "core/Screens.h"
#include "inventory/ItemTableLayer.h"
#include "model/Item.h"
#include "network/NetworkManager.h"
#include "network/VillageRequests.h"
#include "support/FindText.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// An invisible node hides its whole subtree. An item is written with slot, count, name and
// enchantment, such as "slot 0: 3 Potion +1", so a change in any of them shows in a comparison.
void readPage(const Node* node, std::vector<std::string>& lines) {
    if (!node->isVisible()) return;
    if (const std::string* words = engine::getShownText(node)) lines.push_back(*words);
    const auto* button = dynamic_cast<const RVKControlButton*>(node);
    if (button && !button->isEnabled()) lines.emplace_back("a button is off");
    if (const auto* table = dynamic_cast<const ItemTableLayer*>(node))
        for (int slot = 0; slot < table->getOpenCount(); ++slot)
            if (const Item* item = table->getShownItem(slot))
                lines.push_back("slot " + std::to_string(slot) + ": " + std::to_string(item->getCount()) + " " +
                                item->getName() + " +" + std::to_string(item->getEnchant()));
    for (const auto& child : node->getChildren()) readPage(child, lines);
}

}  // namespace

// Pushed messages and answers to other requests are passed over. Failed answers count in answers
// but add 0 to successes.
void Unlucky::Witness::onNetworkCallback(const ServerMessage& message) {
    if (!message.isAnswer() || !message.is(key)) return;
    ++answers;
    successes += message.isSuccess();
}

void Unlucky::tryEverything(const Request& request) {
    constexpr struct {
        const char* name;
        void (Unlucky::*suffer)();
    } TROUBLES[] = {
        {"leaves the page", &Unlucky::leaveThePage},       {"turns to another page", &Unlucky::turnToAnotherPage},
        {"hears others first", &Unlucky::hearOthersFirst}, {"asks twice", &Unlucky::askTwice},
        {"hears it twice", &Unlucky::hearItTwice},         {"loses the line", &Unlucky::loseTheLine}};
    // hold and loseTheLine read the request from here, so it is set before the first trouble.
    _request = request;
    for (const auto& [name, suffer] : TROUBLES) {
        const std::string title = std::string(request.key) + ", " + name;
        SCOPED_TRACE(title);
        ASSERT_NO_FATAL_FAILURE(prepare());
        // Popups must stand in front of it, and the scene behind.
        _witness = make<Witness>();
        _witness->key = request.answer;
        screens().add(_witness);
        ASSERT_NO_FATAL_FAILURE(open());
        ASSERT_NO_FATAL_FAILURE((this->*suffer)());
        ASSERT_NO_FATAL_FAILURE(settle());
        // One success is the least, unless the Witness has isBack set: then the answer may have
        // been lost with the line.
        EXPECT_GE(_witness->successes, _witness->isBack ? 0 : 1);
        screens().remove(_witness);
        gamer.saveScreenshot(title);
        ASSERT_NO_FATAL_FAILURE(compare());
    }
}

// A full round trip gives answers still under way time to arrive; the second round does the same
// for requests that those answers set off.
void Unlucky::settle() {
    for (int i = 0; i < 2; ++i) {
        request::getDummyData();
        ASSERT_TRUE(gamer.waitFor([] { return !NetworkManager::getInstance()->isAnswerDue(KEY_GET_DUMMY_DATA); }, 20));
    }
}

void Unlucky::waitForAnswers(int count) {
    ASSERT_TRUE(gamer.waitFor([&] { return _witness->answers >= count; }, 20));
}

// more is pasted in before the closing brace, so it must be empty or begin with a comma, as in ,
// "double": true.
void Unlucky::hold(const std::string& more) {
    gamer.breakServer(R"({"on": ")" + std::string(_request.key) + R"(", "held": true)" + more + "}");
    // A page that still waits for something refuses the first touch.
    ASSERT_TRUE(gamer.waitFor(
        [this] {
            // Checked before asking, so that no second request goes out once the first is under
            // way.
            if (NetworkManager::getInstance()->isAnswerDue(_request.key)) return true;
            ask();
            return false;
        },
        20));
}

// The game may have sent the request before the server has it, so the release is repeated until
// exactly one answer was let go.
void Unlucky::release(int answers) {
    ASSERT_TRUE(gamer.waitFor(
        [this] { return JsonDocument::parse(gamer.post("/test/release", ""))["released"].asInt() == 1; }, 20));
    waitForAnswers(answers);
}

void Unlucky::leaveThePage() {
    hold();
    ASSERT_NO_FATAL_FAILURE(close());
    release();
}

void Unlucky::hearSomething() {
    gamer.post("/test/push", R"({"message": {"mKey": "common", "sKey": "chatMsg", "result": 1, "cNo": 1,
        "cName": "?", "msgType": "NORMAL_CHAT", "msg": "!"}})");
}

void Unlucky::turnToAnotherPage() {
    hold();
    hearSomething();
    ASSERT_NO_FATAL_FAILURE(turnAway());
    release();
}

// The reopened page meets an answer that was asked for by the page before it.
void Unlucky::hearOthersFirst() {
    hold();
    hearSomething();
    ASSERT_NO_FATAL_FAILURE(close());
    ASSERT_NO_FATAL_FAILURE(open());
    release();
}

void Unlucky::askTwice() {
    hold();
    ask();
    release();
}

// One request brings two answers, and both must be heard before the trouble is over.
void Unlucky::hearItTwice() {
    hold(R"(, "double": true)");
    release(2);
}

// Nothing is held here. Reopening is switched on before the server drops the line, and the trouble
// ends when the Witness has isBack set, not with an answer.
void Unlucky::loseTheLine() {
    // As after a return to the game.
    NetworkManager::getInstance()->setReopens(true);
    gamer.breakServer(R"({"on": ")" + std::string(_request.key) + R"(", "drop": true})");
    ask();
    ASSERT_TRUE(gamer.waitFor([this] { return _witness->isBack; }, 20));
}

// Sorting makes the result independent of the order of the nodes, while equal lines all stay. The
// prefix game:: is needed because this method hides the free function of the same name.
std::string Unlucky::readPage(const Node* page) {
    std::vector<std::string> lines;
    game::readPage(page, lines);
    std::ranges::sort(lines);
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    return text;
}

}  // namespace game
