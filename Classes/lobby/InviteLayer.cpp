/*
 * Lets the player pick somebody to ask into one place of their room. The chosen tab decides which
 * of two lists ask requests, and onList puts the answer into _entries, from which makeRow builds
 * the rows on reload. A press on a row's button sends the invitation through invite. The popup
 * then waits for the server: it closes when onInvited accepts the answer for its slot, or when
 * onPlaceTaken is called because the place has gone.
 */
#include "lobby/InviteLayer.h"

#include <utility>

#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

constexpr Size PANEL{307.5f, 260.5f};
constexpr Rect LIST{{18.75f, 13}, {270, 187}};
constexpr Size TAB{45, 24};
constexpr Size BUTTON{44, 30};
constexpr float PRESENCE_LEFT = 150;
constexpr float GAP = 5;

// For the server.
constexpr int FAVOURITES = 2;
constexpr int GUILD_MEMBERS = 3;

}  // namespace

bool InviteLayer::init(InviteOptions options) {
    // Stored before Popup::init, so that the options are in place for whatever that sets going.
    _options = std::move(options);
    return Popup::init();
}

void InviteLayer::build() {
    makePanel({.size = PANEL, .title = text("0377")});
    makeTabs();
    // The list works on _entries itself, so onList changes the vector in place and then calls
    // reloadData. Until the first answer comes the vector is empty.
    _list = addListBox(
        getPanel(), LIST, ListBox::Framed, &_entries,
        {.makeRow = [this](const Entry& entry, RowPlace place) { return makeRow(entry, place); }, .lastFirst = true});
    _countLabel = addAt(getPanel(), makeLabel("", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                        {LIST.maxX() - GAP, LIST.maxY() + GAP}, ANCHOR_BOTTOM_RIGHT);
}

void InviteLayer::onClickClose() {
    removeFromParent();
    if (_options.closed) _options.closed();
}

// --- What it shows ---

bool InviteLayer::showsGuild() const {
    // Tab 0 stands for the favourites and tab 1 for the guild, in the order in which makeTabs puts
    // the star and the emblem on them. Both the request and the check of its answer go by this
    // index.
    return _tabs->getChosen() == 1;
}

void InviteLayer::makeTabs() {
    // The two empty labels make two tabs, which get pictures instead of words. A choice asks the
    // server anew; the former rows stay until onList replaces them.
    _tabs = TabBar::create({.labels = {"", ""},
                            .onChoose = [this](int) { ask(); },
                            .size = TAB,
                            .gap = 2,
                            .picture = "button14.png",
                            .chosenPicture = "button14_2.png"});
    addAt(getPanel(), _tabs, {LIST.minX() + 3, LIST.maxY() + 3}, ANCHOR_BOTTOM_LEFT);
    addAt(_tabs->getTab(0), Sprite::create("star2.png"), centreOf(_tabs->getTab(0)), ANCHOR_CENTER, 1)->setScale(0.7f);
    // There may be no character yet, and then makeEmblem gets a null guild.
    const Character* me = myCharacter();
    addAt(_tabs->getTab(1), makeEmblem(me ? me->getGuild() : nullptr, 18), centreOf(_tabs->getTab(1)), ANCHOR_CENTER,
          1);
}

Node* InviteLayer::makeRow(const Entry& entry, RowPlace place) {
    // In a row 270 wide the button starts at 270 - 10 - 44 = 216. The presence starts at 155, so
    // it gets 216 - 5 - 155 = 56 beside a button, and 265 - 5 - 155 = 105 where there is none.
    const float buttonLeft = place.width - 2 * GAP - BUTTON.width;
    NinePatch* row = makeCharacterRow(*entry.character, place, {.number = place.index + 1, .nameEnd = PRESENCE_LEFT});
    const float middle = row->getHeight() / 2;
    addSeparator(row, PRESENCE_LEFT);
    const float left = PRESENCE_LEFT + GAP;
    const bool isOnline = entry.presence.isOnline;
    const float presenceEnd = isOnline ? buttonLeft : place.width - GAP;
    addAt(row, makePresence(entry.presence, presenceEnd - GAP - left), {left, middle}, ANCHOR_LEFT);
    if (!isOnline) return row;

    // A room number below 1 means that the guest is in no room. Anyone else who is online still
    // gets a button, but a disabled one with another picture and text.
    const bool isFree = entry.presence.roomNo < 1;
    // The handler holds its own reference to the character, because onList clears _entries while
    // the button may still stand.
    RVKControlButton* button = makeButton({.picture = isFree ? "button10.png" : "button11.png",
                                           .size = BUTTON,
                                           .text = text(isFree ? "0381" : "0380"),
                                           .fontSize = 8,
                                           .onClick = [this, guest = entry.character] { invite(*guest); }});
    button->setEnabled(isFree);
    addAt(row, button, {buttonLeft, middle}, ANCHOR_LEFT);
    return row;
}

// --- What the player does ---

void InviteLayer::ask() {
    request::getFavList(showsGuild() ? GUILD_MEMBERS : FAVOURITES);
}

void InviteLayer::invite(const Character& character) {
    // Nothing is sent unless startWaiting agrees to wait for this key, the one under which REPLIES
    // expects the answer.
    if (!startWaiting(this, KEY_INVITE_CHARACTER)) return;
    request::inviteCharacter(_options.channelNo, _options.roomNo, character.getUserNo(), character.getNo(),
                             _options.slotNo);
}

// --- What the server answers ---

void InviteLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<InviteLayer> REPLIES[] = {
        {KEY_GET_FAV_LIST, &InviteLayer::onList},
        {KEY_INVITE_CHARACTER, &InviteLayer::onInvited},
        {KEY_ENTER_ROOM_OF_OTHER_USER, &InviteLayer::onPlaceTaken},
    };
    answer(this, REPLIES, message);
}

void InviteLayer::onList(const ServerMessage& message) {
    // The player may have gone on to the other list, and the room asks for lists of its own.
    if (message["type"].asInt() != (showsGuild() ? GUILD_MEMBERS : FAVOURITES)) return;
    _entries.clear();
    for (const JsonView entry : message["favList"]) {
        Presence presence = Presence::read(entry);
        // Only a time that is there gets the words around it; an empty one stays empty.
        if (!presence.lastSeen.empty()) presence.lastSeen = text("0637", presence.lastSeen);
        _entries.push_back({Character::create(entry), std::move(presence)});
    }
    _list->setEmptyText(text(showsGuild() ? "0379" : "0378"));
    _list->reloadData();
    const int most = gameData().getGameConfig().favMaxCount;
    _countLabel->setText(showsGuild() ? std::to_string(_entries.size()) + "/" + std::to_string(most) : "");
}

void InviteLayer::onInvited(const ServerMessage& message) {
    // If mayAnswer does not accept the message for this popup's slotNo, the popup stays open.
    if (message.mayAnswer("slotNo", _options.slotNo)) onClickClose();
}

void InviteLayer::onPlaceTaken(const ServerMessage&) {
    onClickClose();
    showMessage(text("0382"));
}

}  // namespace game
