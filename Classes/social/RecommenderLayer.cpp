/*
 * Asks for a friend's code and sends it to the server, or sends word that the player declines. A
 * code is checked here first, so an obvious mistake costs no request. Submitting waits for the
 * reply before the popup closes, while declining closes it as soon as the player has confirmed.
 */
#include "social/RecommenderLayer.h"

#include <utility>

#include "core/Texts.h"
#include "lib/TypedText.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TextField.h"

namespace game {
namespace {

constexpr Size PANEL{207, 135};
constexpr float CENTRE = PANEL.width / 2;
constexpr Size FIELD{110, 22};
constexpr float FIELD_Y = PANEL.height / 2 + 15;
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_Y = 28;
// Halfway between field and button, one up: (82.5 + 28) / 2 + 1 = 56.25.
constexpr float HINT_Y = (FIELD_Y + BUTTON_Y) / 2 + 1;
constexpr int LONGEST_CODE = 20;

}  // namespace

RecommenderLayer* RecommenderLayer::create(const std::string& ownCode, std::function<void()> closed) {
    return make<RecommenderLayer>(ownCode, std::move(closed));
}

bool RecommenderLayer::init(const std::string& ownCode, std::function<void()> closed) {
    // Both are stored before the base class starts up, so whatever runs from there finds them set.
    _ownCode = ownCode;
    _closed = std::move(closed);
    return Popup::init();
}

void RecommenderLayer::build() {
    makePanel({.size = PANEL, .title = text("0698")});
    _code = addAt(getPanel(), makeTextField(FIELD, text("0699"), LONGEST_CODE, 8), {CENTRE, FIELD_Y});
    Label* hint = makeLabel(text("0710"), 9);
    fitWidth(hint, PANEL.width - 24);
    addAt(getPanel(), hint, {CENTRE, HINT_Y});
    _submit = addAt(
        getPanel(),
        makeButton(
            {.picture = "button3.png", .size = BUTTON, .text = text("0001"), .onClick = [this] { onClickSubmit(); }}),
        {CENTRE, BUTTON_Y});
}

void RecommenderLayer::onClickSubmit() {
    const std::string code = _code->getText();
    if (const char* fault = findFault(code)) {
        showError(text(fault));
        return;
    }
    if (startWaiting(this, KEY_RECOMMENDER_WRITE, _submit)) request::recommenderWrite(code, 0);
}

const char* RecommenderLayer::findFault(const std::string& code) const {
    // The order matters: an empty field gets its own message, not the one for a malformed code.
    // The own code is well formed, so it is caught last.
    if (code.empty()) return "0701";
    if (!isCode(code)) return "0700";
    return code == _ownCode ? "0704" : nullptr;
}

void RecommenderLayer::onClickClose() {
    askPlayer(this, text("0697"), [this] {
        // An empty code with 1 declines, a real code goes with 0. No reply is awaited here.
        request::recommenderWrite("", 1);
        close();
    });
}

void RecommenderLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<RecommenderLayer> REPLIES[] = {
        {KEY_RECOMMENDER_WRITE, &RecommenderLayer::onAccepted},
    };
    answer(this, REPLIES, message);
}

void RecommenderLayer::onAccepted(const ServerMessage&) {
    showMessage(text("0703"));
    close();
}

void RecommenderLayer::close() {
    removeFromParent();
    if (_closed) _closed();
}

}  // namespace game
