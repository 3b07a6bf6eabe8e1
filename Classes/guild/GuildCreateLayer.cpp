/*
 * Founds a guild with a name and an emblem, or edits the emblem of the guild it was given;
 * `_guild` being null or not decides between the two throughout. ask() requests the items, and the
 * first answer makes showPicker() build the picker, the preview and the lower controls. Choices in
 * the picker redraw the preview, and the confirm button sends the picker's emblem as JSON text.
 * Purchases run in a popup of their own, but their answers arrive here too and open the part in
 * the picker.
 */
#include "guild/GuildCreateLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "guild/BuyEmblemLayer.h"
#include "lib/JsonValues.h"
#include "lib/Strings.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Layout.h"
#include "toolkit/PlayerName.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PREVIEW{100, 90};
// The middle of the preview, 22 + 50 = 72, on which the caption and the name box are centred too.
constexpr float PREVIEW_X = 22 + PREVIEW.width / 2;
constexpr float EMBLEM_HEIGHT = 74;
constexpr int MIN_NAME = 2;
constexpr int FIRST_COLOR = 1;

// New guilds get a first colour for each part, which they may change.
Emblem startEmblem(const std::vector<EmblemItem>& items) {
    Emblem emblem;
    // Only colours are set here, so the parts keep the defaults of `Emblem`. If two items share a
    // colour type and this code, the later one wins.
    for (const EmblemItem& item : items)
        if (item.code == FIRST_COLOR && item.type.ends_with("_COLOR")) emblem = item.putInto(emblem);
    return emblem;
}

std::string toText(const Emblem& emblem) {
    return mapToJson(emblem.toMap());
}

}  // namespace

bool GuildCreateLayer::init(Guild* guild, bool amMaster) {
    _guild = guild;
    _amMaster = amMaster;
    return GuildOverlay::init();
}

void GuildCreateLayer::build() {
    makeOverlay(text(_guild ? "0267" : "0195"), text(_guild ? "0268" : "0266"));
}

void GuildCreateLayer::ask() {
    // For a guild the list is requested even when the picker stands, since the answer can show
    // that a part has been bought. Without a guild nothing can be bought, and one list is enough.
    if (!_picker || _guild) request::getEmblemItemList();
}

// --- What it shows ---

void GuildCreateLayer::showPicker(std::vector<EmblemItem> items) {
    addAt(getFrame(), NinePatch::create("info_bg.png", PANEL.size), PANEL.origin, ANCHOR_BOTTOM_LEFT);
    // startEmblem() reads the items, so it has to run before they are moved into the picker.
    const Emblem emblem = _guild ? Emblem::read(_guild->getEmblem()) : startEmblem(items);
    _picker = EmblemPicker::create({.items = std::move(items),
                                    .emblem = emblem,
                                    .guildNo = _guild ? _guild->getNo() : 0,
                                    .onChoose =
                                        [this](const Emblem& chosen) {
                                            showEmblem(chosen);
                                            // `_confirm` is made after the picker, and only for
                                            // the master; for others it stays null. A new guild's
                                            // button waits for a name instead of a choice.
                                            if (_guild && _amMaster) _confirm->setEnabled(true);
                                        },
                                    .onLocked = [this](const EmblemItem& item) { offerPart(item); }});
    addAt(getFrame(), _picker, {PANEL.maxX() - 6, PANEL.midY()}, ANCHOR_RIGHT, 1);
    addAt(getFrame(), makeLabel(text("0269"), 9, COLOR_CREAM), {PREVIEW_X, PANEL.maxY() - 14}, ANCHOR_CENTER, 1);
    // The picker reports changes but not the emblem it starts with, so the first preview is drawn
    // here.
    showEmblem(emblem);
    if (!_guild) addNameBox();
    addConfirmation();
}

void GuildCreateLayer::showEmblem(const Emblem& emblem) {
    // The whole preview is replaced, frame and picture together, so that old emblems don't pile
    // up.
    if (_preview) _preview->removeFromParent();
    _preview =
        addAt(getFrame(), NinePatch::create("guild_bg.png", PREVIEW), {PREVIEW_X, PANEL.maxY() - 24}, ANCHOR_TOP, 1);
    Sprite* picture = addAt(_preview, makeEmblemPicture(emblem), centreOf(_preview));
    picture->setScale(EMBLEM_HEIGHT / picture->getHeight());
}

void GuildCreateLayer::addNameBox() {
    // The lower edge of the preview. The 24 is the same distance that showEmblem() uses, and the
    // two must change together.
    const float top = PANEL.maxY() - 24 - PREVIEW.height;
    addAt(getFrame(),
          sideBySide({makeLabel(text("0270"), 9, COLOR_CREAM), makeLabel(text("0271"), 7.5f, COLOR_SILVER)}, 4),
          {PREVIEW_X, top - 16}, ANCHOR_CENTER, 1);
    _nameBox = addAt(getFrame(), makeTextField({PREVIEW.width, 24}, text("0272"), LONGEST_PLAYER_NAME),
                     {PREVIEW_X, top - 38}, ANCHOR_CENTER, 1);
    // Makes the box report to editBoxReturn(), which enables the confirm button.
    _nameBox->setDelegate(this);
}

void GuildCreateLayer::addConfirmation() {
    const float x = getFrame()->getWidth() / 2;
    // Without the right to change the emblem there are two lines of text in place of the button.
    // The name box relies on the button, so a layer that founds a guild needs `amMaster` to be
    // true.
    if (!_amMaster) {
        addAt(getFrame(),
              oneBelowAnother({makeLabel(text("0280"), 8, COLOR_SILVER), makeLabel(text("0281"), 8, COLOR_SILVER)}, 2),
              {PANEL.minX() + 4, BUTTON_Y}, ANCHOR_LEFT);
        return;
    }
    _confirm = makeButton(
        {.picture = "button3.png", .size = BUTTON, .text = text(_guild ? "0202" : "0279"), .onClick = [this] {
             if (_guild) {
                 change();
             } else {
                 found();
             }
         }});
    _confirm->setPicture(ControlState::Disabled, "button1.png");
    // Nothing can be confirmed until a name is entered or, for an existing guild, the emblem is
    // changed.
    _confirm->setEnabled(false);
    addAt(getFrame(), _confirm, {x, BUTTON_Y});
}

// --- What the player does ---

void GuildCreateLayer::editBoxReturn(EditBox* box) {
    std::string name = box->getText();
    removeLineBreaks(name);
    // The cleaned name goes back into the box, because found() reads it from there.
    box->setText(name);
    if (name.size() >= MIN_NAME) _confirm->setEnabled(true);
}

void GuildCreateLayer::offerPart(const EmblemItem& item) {
    // The popup gets the emblem as chosen so far and adds the part to its own copy. The picker's
    // emblem stays the same until the part is unlocked and tapped.
    openPopup(BuyEmblemLayer::create(item, _picker->getEmblem()));
}

void GuildCreateLayer::found() {
    const std::string& name = _nameBox->getText();
    // The name is checked first, so that a refused name never starts the waiting.
    if (!refusesName(name) && startWaiting(this, KEY_CREATE_GUILD, _confirm))
        request::createGuild(name, toText(_picker->getEmblem()));
}

void GuildCreateLayer::change() {
    if (startWaiting(this, KEY_EDIT_EMBLEM, _confirm)) request::editEmblem(toText(_picker->getEmblem()));
}

// --- What the server answers ---

void GuildCreateLayer::onNetworkCallback(const ServerMessage& message) {
    // A refused purchase is ignored here, because BuyEmblemLayer tells the player about it.
    static constexpr Reply<GuildCreateLayer> REPLIES[] = {
        {KEY_GET_EMBLEM_ITEM_LIST, &GuildCreateLayer::onItems, &GuildCreateLayer::onNoItems},
        {KEY_CREATE_GUILD, &GuildCreateLayer::onFounded},
        {KEY_EDIT_EMBLEM, &GuildCreateLayer::onChanged},
        {KEY_BUY_EMBLEM, &GuildCreateLayer::onBought, &GuildCreateLayer::ignore},
    };
    answer(this, REPLIES, message);
}

// Whoever leads the guild no more can't change its emblem.
void GuildCreateLayer::onNotification(const ServerMessage& message) {
    if (message.is(KEY_CHANGED_GUILD_PERMISSION)) removeFromParent();
}

void GuildCreateLayer::onItems(const ServerMessage& message) {
    std::vector<EmblemItem> items;
    for (const JsonView entry : message["itemList"]) {
        const EmblemItem item = EmblemItem::read(entry);
        // With a picker in place the answer only opens the parts that the guild owns by now. The
        // player's choices are kept, and the collected items are dropped.
        if (_picker && _guild && item.isOwnedBy(_guild->getNo())) _picker->unlock(item.no);
        // A guild that is still to come owns nothing.
        if (_guild || item.price <= 0) items.push_back(item);
    }
    if (!_picker) showPicker(std::move(items));
}

void GuildCreateLayer::onNoItems(const ServerMessage& message) {
    showRefusal(message);
    // The layer has nothing to offer without its items.
    removeFromParent();
}

void GuildCreateLayer::onFounded(const ServerMessage& message) {
    Settings::getInstance()->setBool("guildGuide", true);
    // The building is left from the message's callback and not at once.
    showMessage(this, message.getText(), [this] { leaveGuildBuilding(this, true); });
}

void GuildCreateLayer::onBought(const ServerMessage& message) {
    // The part now counts as the guild's, so the next tap on it chooses it and no longer offers
    // it.
    if (_picker) _picker->unlock(message.asked("emblemNo").asInt());
}

void GuildCreateLayer::onChanged(const ServerMessage& message) {
    showMessage(this, message.getText(), [this] { leaveGuildBuilding(this, true); });
}

}  // namespace game
