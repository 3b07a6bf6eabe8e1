/*
 * Runs what the room screens have in common: frame, chat, character sheets, and the way into
 * battle or out. Server messages go to Room and BattleStart, whose callbacks come back here and
 * end in refresh, refreshPlace, close or the change to the battle scene. Derived screens draw the
 * places and the strip. makeFrame has to run before the first refresh, which uses _chat without a
 * check.
 */
#include "lobby/RoomScreen.h"

#include <utility>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleScene.h"
#include "core/ChatWindow.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "growth/CharacterPopup.h"
#include "inventory/ItemInfoPopup.h"
#include "lobby/InviteLayer.h"
#include "model/Me.h"
#include "model/StructureNo.h"
#include "network/DungeonLobbyRequests.h"
#include "social/ChatLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/ZOrders.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr Size CHAT{192, 264};

// Beside a popup, for the whole server's chat.
constexpr int CHAT_BESIDE = 1;

}  // namespace

bool RoomScreen::init(const RoomInfo& room, std::function<void()> closed) {
    _closed = std::move(closed);
    _room = Room::create(room, {.placeChanged = [this](int place) { refreshPlace(place); },
                                .roomChanged = [this] { refresh(); },
                                .quickEntrySet = [this](bool isQuick) { onQuickEntry(isQuick); },
                                .left = [this] { close(); }});
    // BattleStart is handed the room, so the room is created first. Both become children of this
    // screen, which their callbacks refer to.
    _start = BattleStart::create(
        _room, {.changed = [this] { refresh(); },
                .committed = [this] { onCommitted(); },
                .begins = [] { Director::getInstance()->replaceScene(BattleScene::scene(ENTRY_FROM_ROOM)); }});
    addChild(_room);
    addChild(_start);
    return Popup::init();
}

Node* RoomScreen::makeFrame() {
    Node* panel = makePanel({.size = {LEFT.width + CHAT.width, LEFT.height}, .picture = "", .dims = false});
    Node* left = addAt(panel, NinePatch::create("popup1.png", LEFT), {}, ANCHOR_BOTTOM_LEFT);
    _chat = addAt(panel, ChatLayer::create({.size = CHAT, .infoHeight = 100}), {LEFT.width, 0}, ANCHOR_BOTTOM_LEFT, 1);
    // The strip starts at 264 - 107 = 157, which brings its top level with the chat's, and its
    // order of 2 puts it over the chat.
    _strip = addAt(panel, Node::create(), {LEFT.width, CHAT.height - STRIP.height}, ANCHOR_BOTTOM_LEFT, 2);
    ChatWindow::moveTo(CHAT_BESIDE);
    return left;
}

void RoomScreen::refresh() {
    // An open question must not stay in the way once the battle is starting. The reference keeps
    // the node alive even if the player has closed it already, so the pointer is still good.
    if (_start->isUnderWay() && _alert) _alert->removeFromParent();
    for (int place = 0; place < _room->getPlaceCount(); ++place) refreshPlace(place);
    _chat->setAllTouchEnabled(!_start->isUnderWay());
    refreshRoom();
}

void RoomScreen::onNetworkCallback(const ServerMessage& message) {
    _room->receive(message);
    _start->receive(message);
    // Whatever else fails the player reads as well; a character's sheet tells of its own requests.
    const bool isSheetOpen = _sheet && _sheet->isRunning();
    // isRunning is asked because _sheet may still hold a sheet that has left the scene. A refusal
    // without text shows nothing.
    if (message.isRefused() && !isSheetOpen && !message.getText().empty()) showRefusal(message);
}

void RoomScreen::onReconnect() {
    _room->resume();
    _start->resume();
}

// What was being typed must not keep the keyboard open in the battle.
void RoomScreen::onCommitted() {
    _chat->closeKeyboard();
}

void RoomScreen::invite(int place) {
    const RoomInfo& info = _room->getInfo();
    openOver(InviteLayer::create({.channelNo = info.channelNo, .roomNo = info.roomNo, .slotNo = place}));
}

// The owner's button starts the battle and another member's switches readiness; when toggleReady
// declines, the player is told.
void RoomScreen::pressState() {
    if (_room->isMine()) {
        _start->request();
    } else if (!_room->toggleReady()) {
        showError(text("0371"));
    }
}

// --- Characters ---

void RoomScreen::showCharacter(const Character& character) {
    closeSheet();
    if (!isMe(character)) {
        // The prefix is needed, as this method hides the free function of the same name. One's own
        // character opens as a village menu instead.
        _sheet = game::showCharacter({.no = character.getNo()});
        return;
    }
    _sheet = MenuLayer::create({.structureNo = STRUCTURE_CHARACTER, .dims = true, .closed = [this] { closeSheet(); }});
    if (VillageScene* village = VillageScene::find()) village->open(_sheet);
}

void RoomScreen::closeSheet() {
    // _sheet is emptied before the removal, so a closed callback that leads back here finds
    // nothing left to remove. The local reference keeps the sheet alive until the removal is done.
    if (const RefPtr<Node> sheet = std::exchange(_sheet, nullptr)) sheet->removeFromParent();
    if (isRunning()) ChatWindow::moveTo(CHAT_BESIDE);
}

void RoomScreen::openOver(Popup* popup) {
    addChild(popup, Z_POPUP);
}

// --- The way out ---

void RoomScreen::onClickClose() {
    if (_start->isUnderWay()) return;
    // The screen doesn't close here: exitRoom is passed to the question, and the screen goes when
    // Room calls its left callback.
    setAlert(askPlayer(this, text("0616", getName()), request::exitRoom));
}

// The room may end while the player looks at something else.
void RoomScreen::close() {
    // removeFromParent may give up the last reference to this screen, and _closed is still to be
    // read after it. It is called last, when the screen is already out of the scene.
    const RefPtr<Node> alive = this;
    if (_alert) _alert->removeFromParent();
    closeSheet();
    closeItems();
    removeFromParent();
    if (_closed) _closed();
}

// Item popups hang on the root and not on this screen, so they wouldn't leave with it.
void RoomScreen::closeItems() {
    const Node* root = screens().getRoot();
    if (!root) return;
    for (const auto& child : root->getChildren())
        if (dynamic_cast<const ItemInfoPopup*>(child.get())) child->removeFromParent();
}

}  // namespace game
