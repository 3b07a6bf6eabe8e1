/*
 * Gathers an item and a recipient and sends the one to the other for a price set by the server.
 * The form is made when the price arrives, and a non-null `_plate` is the sign that it stands. An
 * item taken from the bag and a name typed in are both looked up on the server first, and their
 * replies go through setItem() and setRecipient(), which also close an open question and refresh
 * the buttons. Sending needs both, asks the player once more, and clears the form when the reply
 * comes.
 */
#include "social/PostSendLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "inventory/ItemPlate.h"
#include "lib/Strings.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "network/PostRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/Layout.h"
#include "toolkit/PlayerName.h"
#include "toolkit/Price.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float MARGIN = 10;
constexpr float PLATE_Y = 215;
constexpr Size NAME{66, 21};
constexpr Size CHECK{66, 23};
constexpr Size RECIPIENT{92, 46};
constexpr float RECIPIENT_Y = 138;
constexpr Size SEND{127, 27};

}  // namespace

void PostSendLayer::build() {
    makeFrame(text("0013"), HALF_WIDTH);
}

void PostSendLayer::ask() {
    // A form that stands keeps its price. Without one, each call asks again, which is how a price
    // lost with the connection is fetched after all.
    if (!_plate) request::getSendPostPrice();
}

// --- The form ---

void PostSendLayer::makeForm(int64_t price) {
    // `_plate` tells the other methods that the form stands, while refreshButtons() uses `_name`,
    // `_check` and `_send` without a test. It can only be called at the end, when all three are
    // made.
    const float width = getFrame()->getWidth();
    _price = price;
    // Taking the item out empties the whole form, the name and the recipient included.
    _plate = addAt(getFrame(), ItemPlate::create({.prompt = text("mailPlace"), .onTakeOut = [this] { reset(); }}),
                   {width / 2, PLATE_Y}, ANCHOR_CENTER, 2);
    addAt(getFrame(), makeLabel(text("0738"), 9, COLOR_CREAM), {MARGIN, 178}, ANCHOR_LEFT);

    _name = addAt(getFrame(), makeTextField(NAME, text("0828"), LONGEST_PLAYER_NAME), {MARGIN, RECIPIENT_Y + 12},
                  ANCHOR_LEFT);
    _name->setDelegate(this);
    _check =
        makeButton({.picture = "button3.png", .size = CHECK, .text = text("0739"), .onClick = [this] { checkName(); }});
    _check->setPicture(ControlState::Disabled, "button1.png");
    addAt(getFrame(), _check, {MARGIN + CHECK.width / 2, RECIPIENT_Y - 12});
    _recipientBox =
        addAt(getFrame(), NinePatch::create("info_bg.png", RECIPIENT), {width - MARGIN, RECIPIENT_Y}, ANCHOR_RIGHT);
    Label* hint = makeLabel(text("0741"), 8, COLOR_SILVER);
    fitWidth(hint, width - 2 * MARGIN);
    addAt(getFrame(), hint, {width / 2, 100});

    _send = makePriceButton({.picture = "button3.png",
                             .size = SEND,
                             .text = text("0740"),
                             .fontSize = 10,
                             .onClick = [this] { offerToSend(); }},
                            Currency::Diamond, price);
    _send->setPicture(ControlState::Disabled, "button1.png");
    addAt(getFrame(), _send, {width / 2, 64});
    addAt(getFrame(), makeLabel(text("0743"), 8, COLOR_SILVER), {width / 2, 42});
    refreshButtons();
}

void PostSendLayer::refreshButtons() {
    // A name can be looked up once. The button comes back when the text changes, or after a
    // reconnect that found no recipient set.
    _check->setEnabled(!_name->getText().empty() && !_hasSearched);
    _send->setEnabled(_item && _recipient.character);
}

void PostSendLayer::setItem(Item* item) {
    // The question names the item that lay here before, so it must not stay open over another one.
    // Null is allowed and empties the plate.
    closeQuestion();
    _item = item;
    _plate->show(item);
    refreshButtons();
    refreshBag();
}

void PostSendLayer::setRecipient(Recipient recipient) {
    closeQuestion();
    // The parameter is moved from here, so the lines below read `_recipient`. The box is emptied
    // before the test for a character, so an empty recipient clears it.
    _recipient = std::move(recipient);
    _recipientBox->removeAllChildren();
    refreshButtons();
    if (!_recipient.character) return;
    const Character& character = *_recipient.character;
    // The 10 are the margins of 4 at both sides and 2 between the lines and the face.
    const float room = RECIPIENT.width - FACE_SIZE.width - 10;
    Label* name = makeLabel(character.getName(), 8);
    Label* level = makeLabel("LV " + std::to_string(character.getLevel()), 8, WHITE, SHADOW_SMALL, FONT_NUMBER);
    Label* job = makeLabel(character.getJob() ? character.getJob()->getName() : "", 7.5f, COLOR_SILVER);
    Node* lines = oneBelowAnother({name, level, job}, 2);
    fitWidth(lines, room);
    addAt(_recipientBox, lines, {4, RECIPIENT.height / 2}, ANCHOR_LEFT);
    addAt(_recipientBox, makeFace(character), {RECIPIENT.width - 4, RECIPIENT.height / 2}, ANCHOR_RIGHT);
}

void PostSendLayer::reset() {
    _name->setText("");
    // Cleared before setRecipient(), which refreshes the buttons by this flag.
    _hasSearched = false;
    setRecipient({});
    setItem(nullptr);
}

// --- The item ---

bool PostSendLayer::takeItem(Item* item) {
    if (!_plate) return false;
    // Nothing is put on the plate yet: onItem() does that with the item the server describes. So
    // `_item` need not be the object in the bag, and is compared with it by number and count.
    request::getPostItemInfo(item->getRNo());
    return true;
}

std::vector<TakenItem> PostSendLayer::getTakenItems() const {
    if (!_item) return {};
    return {{.rNo = _item->getRNo()}};
}

void PostSendLayer::onBagChanged() {
    if (!_item) return;
    Item* held = findInBag(_item->getRNo());
    // An unchanged stack keeps its question open. If 5 lie here and the bag now holds 3, the
    // question about 5 closes and the plate shows 3. If the stack is gone, `held` is null, the
    // plate empties and sending is disabled.
    if (held && held->getCount() == _item->getCount()) return;
    closeQuestion();
    _item = held;
    _plate->show(held);
    refreshButtons();
}

// --- The recipient ---

// Another name is another player.
void PostSendLayer::editBoxTextChanged(EditBox* box, const std::string& words) {
    TypingSound::editBoxTextChanged(box, words);
    // Takes the flag back and learns in one step whether this name had been looked up. Only then
    // can a recipient stand there that belongs to the old text. setRecipient() refreshes the
    // buttons itself, hence the other branch.
    if (std::exchange(_hasSearched, false)) {
        setRecipient({});
    } else {
        refreshButtons();
    }
}

void PostSendLayer::editBoxReturn(EditBox* box) {
    std::string name = box->getText();
    removeLineBreaks(name);
    box->setText(name);
}

void PostSendLayer::checkName() {
    const std::string& name = _name->getText();
    if (refusesName(name)) return;
    if (!_item) {
        showError(text("0742"));
    } else if (!refusesWhileBusy()) {
        // Set before the request goes out: it disables the button meanwhile, and onFound() drops a
        // reply that finds it unset.
        _hasSearched = true;
        refreshButtons();
        request::searchCharacter(name);
    }
}

// --- Sending ---

void PostSendLayer::offerToSend() {
    askAboutItem({.message = text("0744"),
                  .label1 = text("0004"),
                  .currency = Currency::Diamond,
                  .amount = _price,
                  .onButton2 = [this] { send(); },
                  .asker = this,
                  .item = _item});
}

void PostSendLayer::send() {
    // The price is checked last, so the player hears of missing diamonds only when there is
    // something to send and someone to get it.
    if (!_item || !_recipient.character || refusesWithout(Currency::Diamond, _price)) return;
    // The count is read at this moment, so the stack goes out as it is shown now.
    if (startWaiting(this, KEY_SEND_POST, _send))
        request::sendPost(_recipient.userNo, _item->getRNo(), _item->getCount());
}

// --- Replies ---

void PostSendLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<PostSendLayer> REPLIES[] = {
        {KEY_GET_SEND_POST_PRICE, &PostSendLayer::onPrice},
        {KEY_GET_POST_ITEM_INFO, &PostSendLayer::onItem},
        {KEY_SEARCH_CHARACTER, &PostSendLayer::onFound, &PostSendLayer::onNotFound},
        {KEY_SEND_POST, &PostSendLayer::onSent},
    };
    // Before the form stands, only its price is new: the rest answers a page that has gone.
    if (_plate || message.is(KEY_GET_SEND_POST_PRICE)) answer(this, REPLIES, message);
}

void PostSendLayer::onReconnect() {
    if (_plate) {
        // A name whose answer is lost can be looked up again.
        _hasSearched = _recipient.character != nullptr;
        refreshButtons();
    }
    ask();
}

void PostSendLayer::onPrice(const ServerMessage& message) {
    // A second price is ignored, so the amount on the button and the one in the question stay the
    // same.
    if (!_plate) makeForm(message["sendPostPrice"].asInt64());
}

void PostSendLayer::onItem(const ServerMessage& message) {
    setItem(Item::create(message["itemInfo"]));
}

void PostSendLayer::onFound(const ServerMessage& message) {
    // The player may have typed on, and looked that name up, too.
    if (!_hasSearched || !message.mayAnswer("targetName", _name->getText())) return;
    Character* character = Character::create();
    character->setName(message["cName"].asText());
    character->setLevel(message["cLevel"].asInt());
    character->setJob(gameData().findJob(message["jNo"].asInt()));
    character->setJobSkin(message["c_jobSkin"].asInt());
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    setRecipient({character, message["userNo"].asInt()});
}

void PostSendLayer::onNotFound(const ServerMessage& message) {
    // `_hasSearched` stays set, so the same name can't be looked up again until its text is
    // changed.
    showError(message.getText());
}

void PostSendLayer::onSent(const ServerMessage& message) {
    // The next item may lie here by now.
    if (!_item || message.mayAnswer("rNo", _item->getRNo())) reset();
    showMessage(message.getText());
}

}  // namespace game
