/*
 * Builds one of two forms: what a member sets for themselves, or what the master sets for the
 * guild. ask fetches the present values, and onMessage throws the old form away and builds a new
 * one from the reply. Each text field has three texts: the one in the box, the one last saved and
 * the one last sent, and its button is on while the first two differ. onSaved turns the sent text
 * into the saved one, and onNotSaved fetches everything again. Leaving, breaking up and recruiting
 * have buttons of their own.
 */
#include "guild/GuildSettingLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "guild/GuildMember.h"
#include "lib/Strings.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ChoicePopup.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RVKControlSlider.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

constexpr float MARGIN = 14;
constexpr float BLOCK = 58;  // a caption and what belongs to it
// Where the first caption hangs, counted from the panel's lower edge. Three blocks start at 172,
// 114 and 56, and the middles of their text boxes would be at 141, 83 and 25.
constexpr float TOP = 172;
constexpr float CONTROL_DROP = 31;  // its middle, below the caption's top
constexpr Size BOX{240, 24};
constexpr Size APPLY{60, 25};
constexpr float SLIDER_SCALE = 0.82f;  // with its limits as wide as a box
constexpr int MAX_LENGTH = 30;

}  // namespace

bool GuildSettingLayer::init(GuildSettings kind) {
    // Set before GuildOverlay::init, because build reads it to choose the title.
    _kind = kind;
    return GuildOverlay::init();
}

void GuildSettingLayer::build() {
    makeOverlay(text(_kind == GuildSettings::OfMember ? "0193" : "0194"), text("0197"));
    needsGuild();
}

// What the player has typed or chosen stays, and may be sent again.
void GuildSettingLayer::ask() {
    // Asks just while there is no form yet. A further reply would make onMessage rebuild it, and
    // what the player has typed would be lost.
    if (!_content && myGuildNo() != 0) request::getGuildMessage();
    // Sending switches a button off. Here it comes back on if its box still differs from what was
    // saved, so the text can be sent once more.
    for (const Field& field : _fields) field.apply->setEnabled(field.box->getText() != field.saved);
    // There is no slider before the first reply, nor for a member without rank, and the pointer is
    // null then.
    if (_applyRate) _applyRate->setEnabled(_rate != _savedRate);
}

// --- What it shows ---

void GuildSettingLayer::showForMember(const JsonView& member) {
    addField(TOP, {"0199", "0201", member["g_msg"].asText(), KEY_EDIT_GUILD_MESSAGE, request::editGuildMessage});
    // The guild's minimum is the lower end of the member's slider, and the note beside the caption
    // names it too.
    const float minimum = _guild->getMinTaxRate();
    // Without a rank there is no rate to set, so a note takes the slider's place.
    if (member["g_permission"].asInt() == GUILD_NO_RANK) {
        addCaption(TOP - BLOCK, "0203", text("0204"));
    } else {
        addRate(TOP - BLOCK,
                {"0203", text("0634", static_cast<double>(minimum)), minimum, member["g_taxRate"].asFloat(),
                 KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE, request::editGuildTaxRateForPrivate});
    }
    addEnd(getFrame()->getWidth() / 2, "0205", "0214", KEY_DROP_OUT_GUILD, request::dropOutGuild);
}

void GuildSettingLayer::showForMaster() {
    addField(TOP, {"0206", "0208", _guild->getNotice(), KEY_EDIT_GUILD_NOTICE, request::editGuildNotice});
    addField(TOP - BLOCK, {"0209", "0210", _guild->getIntro(), KEY_EDIT_GUILD_INTRO, request::editGuildIntro});
    // The master's slider starts at 0, and the value it sets is the minimum that showForMember
    // uses as its lower end.
    addRate(TOP - 2 * BLOCK, {"0211", text("0212"), 0, _guild->getMinTaxRate(), KEY_EDIT_GUILD_MIN_TAX_RATE,
                              request::editGuildMinTaxRate});
    // The centre lies half a button's width inside the panel, so the button's left edge meets the
    // panel's.
    addAt(_content,
          makeButton({.picture = "button3.png",
                      .size = BUTTON,
                      .text = text("0077"),
                      .onClick = [this](const RefPtr<Control>& button) { offerToRecruit(button); }}),
          {PANEL.minX() + BUTTON.width / 2, BUTTON_Y});
    addEnd(getFrame()->getWidth() / 2, "0213", "0216", KEY_BREAKUP_GUILD, request::breakupGuild);
}

void GuildSettingLayer::addCaption(float top, const char* key, const std::string& note) {
    Label* caption = makeLabel(text(key), 9.5f, COLOR_CREAM, SHADOW_SMALL, FONT_BOLD);
    addAt(_content, caption, {PANEL.minX() + MARGIN, PANEL.minY() + top}, ANCHOR_TOP_LEFT);
    Label* dim = makeLabel(note, 8, COLOR_SILVER);
    // The note starts 7 after the caption, however long that is in the player's language, and is
    // fitted to the room up to the right margin.
    const float left = caption->getBoundingBox().maxX() + 7;
    fitWidth(dim, PANEL.maxX() - MARGIN - left);
    addAt(_content, dim, {left, caption->getBoundingBox().midY()}, ANCHOR_LEFT);
}

void GuildSettingLayer::addField(float top, const FieldOptions& options) {
    addCaption(top, options.captionKey, text("0200"));
    EditBox* box = makeTextField(BOX, text(options.placeholderKey), MAX_LENGTH);
    box->setText(options.text);
    box->setDelegate(this);
    addAt(_content, box, {PANEL.minX() + MARGIN, PANEL.minY() + top - CONTROL_DROP}, ANCHOR_LEFT);
    // Taken before the push_back below, so it is the new field's own place: 0 for the first, 1 for
    // the second. The closure keeps this index and not a pointer, since a growing vector may move
    // its elements.
    const size_t index = _fields.size();
    RVKControlButton* apply = addApply(top, [this, index, request = options.request, send = options.send] {
        Field& field = _fields[index];
        // If no wait can begin, the button stays on and sent keeps its old value, as nothing has
        // gone out.
        if (!startWaiting(this, request, field.box)) return;
        field.apply->setEnabled(false);
        // Remembered because the player can go on typing while the request is under way. onSaved
        // must record what the server got, not what the box holds by then.
        field.sent = field.box->getText();
        send(field.sent);
    });
    // The text the box opens with counts as saved, so the button stays off until the player
    // changes it. Nothing has been sent yet.
    _fields.push_back({box, apply, options.text, {}, options.request});
}

void GuildSettingLayer::addRate(float top, const RateOptions& options) {
    addCaption(top, options.captionKey, options.note);
    // Both start equal, which tells ask that there is no unsaved rate.
    _rate = _savedRate = options.value;
    RVKControlSlider* slider =
        RVKControlSlider::create({.minimum = options.minimum, .value = options.value, .onChange = [this](float value) {
                                      // A move of the slider turns the button on without comparing
                                      // rates, whereas ask compares them.
                                      _rate = value;
                                      _applyRate->setEnabled(true);
                                  }});
    // Placed by its middle, half a box's width in from the margin, so it lines up with the text
    // boxes, though 5 lower.
    addAt(_content, slider, {PANEL.minX() + MARGIN + BOX.width / 2, PANEL.minY() + top - CONTROL_DROP - 5});
    slider->setScale(SLIDER_SCALE);
    _applyRate = addApply(top, [this, slider, request = options.request, send = options.send] {
        if (!startWaiting(this, request, slider)) return;
        _applyRate->setEnabled(false);
        // Reads the member at the press, so it sends the latest position and not the one the form
        // opened with.
        send(_rate);
    });
}

RVKControlButton* GuildSettingLayer::addApply(float top, std::function<void()> onClick) {
    RVKControlButton* apply =
        makeButton({.picture = "button3.png", .size = APPLY, .text = text("0202"), .onClick = std::move(onClick)});
    // Needs a picture for the disabled state, since the button starts off and goes back to it
    // after each send.
    apply->setPicture(ControlState::Disabled, "button1.png");
    apply->setEnabled(false);
    return addAt(_content, apply, {PANEL.maxX() - MARGIN, PANEL.minY() + top - CONTROL_DROP}, ANCHOR_RIGHT);
}

// A way out of the guild.
void GuildSettingLayer::addEnd(float x, const char* textKey, const char* questionKey, const char* request,
                               void (*send)()) {
    addAt(_content,
          makeButton({.picture = "button2.png",
                      .size = BUTTON,
                      .text = text(textKey),
                      .onClick =
                          [this, questionKey, request, send](const RefPtr<Control>& button) {
                              // The wait begins after the player has agreed, so backing out leaves
                              // nothing pending. The closure holds a reference to the button,
                              // which keeps it alive even if the form is rebuilt while the
                              // question is open.
                              askPlayer(this, text(questionKey), [this, request, send, button] {
                                  if (startWaiting(this, request, button)) send();
                              });
                          }}),
          {x, BUTTON_Y});
}

void GuildSettingLayer::offerToRecruit(const RefPtr<Control>& button) {
    const int64_t price = gameData().getGameConfig().guildRecruitDiamonds;
    // Holds the button by reference count and is itself copied into the popup's closures, because
    // they run after this method has returned.
    const auto recruit = [this, button](const char* type) {
        if (startWaiting(this, KEY_RECRUIT_GUILD, button)) request::recruitGuild(type);
    };
    // The player sees what they own beside what it costs.
    MenuLayer* menu = MenuLayer::around(this);
    // Shown before the popup opens and hidden again by its onClose, so the two calls have to stay
    // a pair.
    menu->showWallet();
    menu->addChild(ChoicePopup::create({.question = text("0215"),
                                        .freeLabel = text("0218"),
                                        .paidLabel = text("0217"),
                                        .price = price,
                                        .onFree = [recruit] { recruit("free"); },
                                        .onPaid =
                                            [recruit, price] {
                                                // The paid way checks the player's diamonds first
                                                // and sends nothing if they fall short. The server
                                                // can still refuse, which onNotRecruited deals with.
                                                if (!refusesWithout(Currency::Diamond, price)) recruit("cash");
                                            },
                                        .onClose = [menu] { menu->hideWallet(); },
                                        .asker = this}),
                   MenuLayer::BELOW_WALLET);
}

// --- What the player types ---

void GuildSettingLayer::editBoxTextChanged(EditBox* box, const std::string& text) {
    // This override takes the place of the one in TypingSound, so that has to be called by name.
    // The parameter hides the text function inside this method.
    TypingSound::editBoxTextChanged(box, text);
    // Finds the field by its box and compares with the saved text, so typing something and then
    // undoing it turns the button off again.
    for (const Field& field : _fields)
        if (field.box == box) field.apply->setEnabled(text != field.saved);
}

void GuildSettingLayer::editBoxReturn(EditBox* box) {
    std::string line = box->getText();
    // Settings are single lines, so breaks are taken out of the box before its text is sent.
    removeLineBreaks(line);
    box->setText(line);
}

// --- What the server answers ---

void GuildSettingLayer::onNetworkCallback(const ServerMessage& message) {
    // The five edits share one pair of handlers, which tell them apart by the message's key.
    // Leaving and breaking up share onLeft, since both end the player's time in the guild.
    static constexpr Reply<GuildSettingLayer> REPLIES[] = {
        {KEY_GET_GUILD_MESSAGE, &GuildSettingLayer::onMessage},
        {KEY_EDIT_GUILD_MESSAGE, &GuildSettingLayer::onSaved, &GuildSettingLayer::onNotSaved},
        {KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE, &GuildSettingLayer::onSaved, &GuildSettingLayer::onNotSaved},
        {KEY_EDIT_GUILD_NOTICE, &GuildSettingLayer::onSaved, &GuildSettingLayer::onNotSaved},
        {KEY_EDIT_GUILD_INTRO, &GuildSettingLayer::onSaved, &GuildSettingLayer::onNotSaved},
        {KEY_EDIT_GUILD_MIN_TAX_RATE, &GuildSettingLayer::onSaved, &GuildSettingLayer::onNotSaved},
        {KEY_DROP_OUT_GUILD, &GuildSettingLayer::onLeft},
        {KEY_BREAKUP_GUILD, &GuildSettingLayer::onLeft},
        {KEY_RECRUIT_GUILD, &GuildSettingLayer::onRecruited, &GuildSettingLayer::onNotRecruited},
    };
    answer(this, REPLIES, message);
}

// Whoever leads the guild no more has nothing to set for it.
void GuildSettingLayer::onNotification(const ServerMessage& message) {
    // The member's own form stays open, as a change of rank doesn't take that away.
    if (message.is(KEY_CHANGED_GUILD_PERMISSION) && _kind == GuildSettings::OfMaster) removeFromParent();
}

void GuildSettingLayer::onMessage(const ServerMessage& message) {
    _guild = Guild::create(message.json());
    // The fields and _applyRate belong to the form that is about to go. Left in place, they would
    // have ask work on old controls, and the indexes in addField would no longer start at 0.
    _fields.clear();
    _applyRate = nullptr;
    // There is nothing to remove at the first reply. Later ones replace the whole form, so
    // controls don't pile up.
    if (_content) _content->removeFromParent();
    _content = addAt(getFrame(), Node::create(), {}, ANCHOR_BOTTOM_LEFT);
    addAt(_content, NinePatch::create("info_bg.png", PANEL.size), PANEL.origin, ANCHOR_BOTTOM_LEFT);
    if (_kind == GuildSettings::OfMember) {
        showForMember(message.json());
    } else {
        showForMaster();
    }
}

void GuildSettingLayer::onSaved(const ServerMessage& message) {
    // Each field knows its request key, so just the one that was sent is marked as saved. The tax
    // rates match no field and are handled below.
    for (Field& field : _fields)
        if (message.is(field.request)) field.saved = field.sent;
    if (message.is(KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE) || message.is(KEY_EDIT_GUILD_MIN_TAX_RATE)) _savedRate = _rate;
    showMessage(message.getText());
}

void GuildSettingLayer::onNotSaved(const ServerMessage& message) {
    showRefusal(message);
    // Sent directly and not through ask, which does nothing of the kind once a form exists. The
    // reply rebuilds the form with the server's values, so unsaved text in the other field goes as
    // well.
    request::getGuildMessage();
}

void GuildSettingLayer::onLeft(const ServerMessage& message) {
    // The building is left from the message's callback and not at once, so the player gets to read
    // the text first.
    showMessage(this, message.getText(), [this] { leaveGuildBuilding(this, false); });
}

void GuildSettingLayer::onRecruited(const ServerMessage& message) {
    showMessage(message.getText());
}

void GuildSettingLayer::onNotRecruited(const ServerMessage& message) {
    // A result of -1 means too few diamonds and gets its own message; other refusals are shown as
    // the server words them.
    if (message.getResult() == -1) {
        showNotEnoughDiamonds();
    } else {
        showRefusal(message);
    }
}

}  // namespace game
