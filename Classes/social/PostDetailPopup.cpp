/*
 * Shows one letter and lets the player claim the item that came with it. build() only darkens the
 * screen; the panel is made in onLetter(), when the letter has arrived, and its presence is the
 * sign that the letter is there. onLetter() then asks for the bag, whose counts claim() needs to
 * decide whether the item fits. A successful claim turns the button into a mere mark and tells the
 * player what was gained.
 */
#include "social/PostDetailPopup.h"

#include <algorithm>
#include <array>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "market/Prize.h"
#include "network/CommonRequests.h"
#include "network/PostRequests.h"
#include "social/MailText.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float WIDTH = 185;
constexpr float LETTER_HEIGHT = 162;
constexpr float DELIVERY_HEIGHT = 215;
constexpr float MARGIN = 20;
constexpr Size WORDS{160, 90};
// 185 * 0.8 - 2 = 146, which leaves room at the sides within the 160 of WORDS.
constexpr float WORDS_WIDTH = WIDTH * 0.8f - 2;
constexpr float WORDS_MARGIN = 4;  // above and below them
constexpr Size CLAIM{80, 25};
constexpr float CLAIM_Y = 23;

// Money goes into the wallet, whatever the bag holds.
constexpr std::array MONEY = {7, 8, 17, 60};

Label* makeWords(const std::string& words) {
    return makeParagraph(words, 8.5f, WHITE, WORDS_WIDTH);
}

// The text hangs from the top of the row. The row is higher than the text by twice WORDS_MARGIN,
// so the same space remains below.
Node* makeWordsRow(const std::string& words, RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    addAt(row, makeWords(words), {WORDS_MARGIN, place.height - WORDS_MARGIN}, ANCHOR_TOP_LEFT);
    return row;
}

}  // namespace

bool PostDetailPopup::init(int letterNo) {
    _letterNo = letterNo;
    return Popup::init();
}

void PostDetailPopup::build() {
    coverScreen(this, 125);
    takeBackKey(this);
}

// --- What it shows ---

void PostDetailPopup::addHead(const std::string& sender, const std::string& date) {
    const float y = getPanel()->getHeight() - 35;
    Label* day = makeLabel(date, 8, COLOR_SILVER);
    Label* from = makeLabel(sender, 9, COLOR_GOLD);
    // The date keeps its size and the sender gives way: beside a date 40 wide, the sender gets 185
    // - 40 - 40 - 6 = 99.
    fitWidth(from, WIDTH - 2 * MARGIN - day->getWidth() - 6);
    addAt(getPanel(), from, {MARGIN, y}, ANCHOR_BOTTOM_LEFT);
    addAt(getPanel(), day, {WIDTH - MARGIN, y}, ANCHOR_BOTTOM_RIGHT);
}

void PostDetailPopup::addWords(float y) {
    // The height of the row is found by building the paragraph once more through makeWords(), so
    // measure and display share font and width. _words must be filled before this call.
    addListBox<std::string>(getPanel(), {(WIDTH - WORDS.width) / 2, y, WORDS.width, WORDS.height}, ListBox::Framed,
                            &_words, {.makeRow = makeWordsRow, .getRowHeight = [](const std::string& words, float) {
                                          return makeWords(words)->getHeight() + 2 * WORDS_MARGIN;
                                      }});
}

// Needs _item. The box is 43 high around y = 61, so it reaches from 39.5 to 82.5, between the
// claim button, which ends at 35.5, and the words, which begin at 85.
void PostDetailPopup::addDelivery() {
    const Size size{WIDTH - 30, 43};
    NinePatch* box = addAt(getPanel(), NinePatch::create("list_bg3.png", size), {WIDTH / 2, 61});
    RVKControlButton* icon = makeItemButton(_item);
    addAt(box, icon, {4 + icon->getWidth() / 2, size.height / 2});
    const float left = icon->getWidth() + 10;
    addAt(box, makeParagraph(_item->getName(), 10, _item->getGradeColor(), size.width - left - 4),
          {left, size.height / 2}, ANCHOR_LEFT);
}

// Replaces whatever stood there. A received item gets a plain picture that takes no click, so it
// cannot be claimed again from here.
void PostDetailPopup::showClaim(bool isReceived) {
    if (_claim) _claim->removeFromParent();
    if (isReceived) {
        _claim = NinePatch::create("button1.png", CLAIM);
        addAt(_claim, makeLabel(text("0156"), 9, COLOR_SILVER), centreOf(_claim));
    } else {
        _claim = makeButton({.picture = "button3.png",
                             .size = CLAIM,
                             .text = text("0007"),
                             .onClick = [this](const RefPtr<Control>& button) { claim(button); }});
    }
    addAt(getPanel(), _claim, {WIDTH / 2, CLAIM_Y});
}

// --- Taking what came with it ---

bool PostDetailPopup::fitsIntoBag() const {
    // Both counts are 0 until onBag() has run, and 0 > 0 is false, so up to then only the numbers
    // in MONEY pass.
    return _bagSlots > _bagItems || std::ranges::find(MONEY, _item->getNo()) != MONEY.end();
}

// A full bag is refused here without asking the server. The request is sent only if startWaiting()
// agrees.
void PostDetailPopup::claim(const RefPtr<Control>& button) {
    if (!fitsIntoBag()) {
        showError(text("0158"));
    } else if (startWaiting(this, KEY_RECEIVE_POST, button)) {
        request::receivePost(_letterNo);
    }
}

void PostDetailPopup::showPrize(const ServerMessage& message) const {
    // Only the first item of the list is announced, and only if nameAsPrize() returns true.
    const JsonView entry = message["buyItemList"][0];
    const RefPtr<Item> item = Item::create(entry);
    if (!nameAsPrize(*item, entry["rank"].asInt())) return;
    Alert::show({.message = text("0296"), .label1 = text("0001"), .item = item});
}

// An item in the answer is named in the colour of its grade. A charge shows just the server's
// text. For anything else that text takes the colour of the letter's own item, so _item must not
// be null.
void PostDetailPopup::showGain(const ServerMessage& message) const {
    if (const JsonView gain = message["itemInfo"]) {
        const RefPtr<Item> item = Item::create(gain);
        showSpeech(item->getGradeColor(), item->getName(), text("0157"));
    } else if (message["chargeInfo"]) {
        showMessage(message.getText());
    } else {
        showSpeech(_item->getGradeColor(), "", message.getText());
    }
}

// --- Replies ---

void PostDetailPopup::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<PostDetailPopup> REPLIES[] = {
        {KEY_READ_POST, &PostDetailPopup::onLetter, &PostDetailPopup::onFailure},
        {KEY_RECEIVE_POST, &PostDetailPopup::onReceived, &PostDetailPopup::onFailure},
        {KEY_GET_INVEN_LIST, &PostDetailPopup::onBag, &PostDetailPopup::onFailure},
        {KEY_ADD_INVEN_SLOT, &PostDetailPopup::onBagSlots},
    };
    // Another letter may have been closed before its answer.
    if (message.mayAnswer("rNo", _letterNo)) answer(this, REPLIES, message);
}

void PostDetailPopup::onLetter(const ServerMessage& message) {
    // A second answer for the same letter would otherwise put another panel over the first.
    if (getPanel()) return;
    const JsonView letter = message["postInfo"];
    // Stays null if nothing came with the letter. It is set before the panel is made because
    // height, position of the words and claim button depend on it.
    if (const JsonView item = letter["itemInfo"]) _item = Item::create(item);
    const auto [subject, body] = MailText::read(letter["title"].asText());
    // "Hello#Friend" becomes "Hello", an empty line and "Friend"; without a body the subject
    // stands alone.
    _words = {body.empty() ? subject : subject + "\n\n" + body};

    // `dims` is off because build() has already darkened the screen.
    makePanel({.size = {WIDTH, _item ? DELIVERY_HEIGHT : LETTER_HEIGHT}, .picture = "popup4.png", .dims = false});
    addHead(letter["sender"].asText(), letter["reg_date"].asText());
    // The words end at 85 + 90 = 175 under a head at 180, or at 30 + 90 = 120 under one at 127.
    addWords(_item ? 85 : 30);
    if (_item) {
        addDelivery();
        showClaim(letter["receive_flag"].asInt() != 0);
    }
    // The answer goes to onBag().
    request::getInvenList();
}

void PostDetailPopup::onReceived(const ServerMessage& message) {
    // A letter without an item has no claim button to change, and showGain() relies on _item.
    if (!_item) return;
    showClaim(true);
    if (message["buyItemList"]) {
        showPrize(message);
    } else {
        showGain(message);
    }
}

void PostDetailPopup::onBag(const ServerMessage& message) {
    _bagSlots = message["slotCnt"].asInt();
    _bagItems = static_cast<int>(message["invenItemList"].size());
}

void PostDetailPopup::onBagSlots(const ServerMessage& message) {
    // More slots do not change the number of items, so _bagItems stays.
    _bagSlots = message["slotCnt"].asInt();
}

// Without its letter the popup only darkens the screen.
void PostDetailPopup::onReconnect() {
    if (!getPanel()) removeFromParent();
}

// Also runs when a claim is refused, so the letter closes then too.
void PostDetailPopup::onFailure(const ServerMessage& message) {
    showRefusal(message);
    removeFromParent();
}

}  // namespace game
