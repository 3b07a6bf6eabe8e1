/*
 * Shows the channels that the server lists and asks for entry to the one the player touches. ask()
 * requests the list, onChannels() builds the buttons from the answer, and each button calls
 * enter() with its own channel number. Normal channels form a column and the others a row of
 * gates, so the two groups count their places separately. If the list is refused, the popup closes
 * by way of a message.
 */
#include "lobby/ChannelLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "lobby/RoomInfo.h"
#include "market/PackageDealLayer.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr Size PANEL{426, 210};
constexpr Size BUTTON{165, 43};
constexpr float BUTTON_X = 0.245f;  // in parts of the panel
constexpr float FIRST_BUTTON = 44;  // from the panel's upper edge
constexpr Size GATE{100, 130};
constexpr float GATES_X = 0.58f;
constexpr float GATE_STEP = 0.25f;

// Gives null for a state it does not know, and addChannel() then leaves the lamp out.
const char* getCrowdLamp(const std::string& crowd) {
    if (crowd == "SMOOTH") return "channel_green.png";
    if (crowd == "NORMAL") return "channel_orange.png";
    return crowd == "COMPLEX" ? "channel_red.png" : nullptr;
}

}  // namespace

bool ChannelLayer::init(std::function<void()> closed) {
    _closed = std::move(closed);
    return Popup::init();
}

void ChannelLayer::build() {
    makePanel({.size = PANEL, .title = text("0386"), .dims = false});
    // The buttons get a node of their own, so that a new list can clear them without touching the
    // rest of the panel.
    _channels = addAt(getPanel(), Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
}

void ChannelLayer::ask() {
    request::getChannelInfoList();
}

void ChannelLayer::onClickClose() {
    removeFromParent();
    if (_closed) _closed();
    PackageDealLayer::offer();
}

// --- What it shows ---

void ChannelLayer::addChannel(const ChannelInfo& channel, const std::string& crowd, int place) {
    RVKControlButton* button = makeButton(
        {.picture = "btn_menu.png", .size = BUTTON, .onClick = [this, no = channel.channelNo] { enter(no); }});
    // Each place is 44 lower than the one before: the middles lie at 144.5, 100.5 and 56.5 for
    // places 0, 1 and 2.
    addAt(_channels, button,
          {PANEL.width * BUTTON_X,
           PANEL.height - FIRST_BUTTON - BUTTON.height / 2 - static_cast<float>(place) * (BUTTON.height + 1)});
    // Moved 9 to the left, to leave room for the lamp at the right edge.
    addAt(button, makeLabel(channel.channelName, 13, WHITE, SHADOW_LARGE, FONT_BOLD), centreOf(button) - Vec2{9, 0});
    if (const char* lamp = getCrowdLamp(crowd))
        addAt(button, Sprite::create(lamp), {BUTTON.width - 10, BUTTON.height / 2}, ANCHOR_RIGHT);
}

void ChannelLayer::addSpecialChannel(const ChannelInfo& channel, int place) {
    const bool isAltar = getChannelKind(channel.channelNo) == ChannelKind::Honor;
    RVKControlButton* gate = makeButton({.size = GATE, .onClick = [this, no = channel.channelNo] { enter(no); }});
    // The gates' middles are 0.25 * 426 = 106.5 apart, which leaves 6.5 between two gates of width
    // 100. Places 0 and 1 fit into the panel.
    addAt(_channels, gate, {PANEL.width * (GATES_X + GATE_STEP * static_cast<float>(place)), PANEL.height * 0.48f});
    Sprite* light = Sprite::create("bg_light2.png");
    light->setOpacity(160);
    light->setScale(0.41f);
    light->runAction(action::repeatForever(action::rotateBy(30, 180)));
    addAt(gate, light, {GATE.width / 2, GATE.height * 0.53f});
    addAt(gate, Sprite::create(isAltar ? "icon_6_2_on.png" : "icon_6_1_on.png"), centreOf(gate))->setScale(1.4f);
    Label* name = makeLabel(channel.channelName, 13, COLOR_GOLD, SHADOW_LARGE, FONT_BOLD);
    fitWidth(name, GATE.width);
    addAt(gate, name, {GATE.width / 2, GATE.height * 0.2f});
    addAt(gate, Sprite::create(isAltar ? "skull4.png" : "skull3.png"), {GATE.width - 20.5f, GATE.height * 0.87f})
        ->setScale(1.1f);
}

// --- What the player does ---

void ChannelLayer::enter(int channelNo) {
    // When startWaiting() declines, nothing is sent and no guide appears.
    if (!startWaiting(this, KEY_ENTER_DUNGEON_LOBBY)) return;
    request::enterDungeonLobby(channelNo);
    DescriptionLayer::show(GUIDE_DUNGEON_LOBBY, Z_GUIDE);
}

// --- What the server answers ---

void ChannelLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<ChannelLayer> REPLIES[] = {
        {KEY_GET_CHANNEL_INFO_LIST, &ChannelLayer::onChannels, &ChannelLayer::onNoChannels},
    };
    answer(this, REPLIES, message);
}

void ChannelLayer::onChannels(const ServerMessage& message) {
    // A later answer replaces the buttons of the earlier one instead of adding to them.
    _channels->removeAllChildren();
    int places = 0;
    int specialPlaces = 0;
    for (const JsonView entry : message["channelInfoList"]) {
        const ChannelInfo* channel = gameData().findChannel(entry["channelNo"].asInt());
        // A channel that the game data does not know is skipped before a place is counted, so it
        // leaves no gap.
        if (!channel) continue;
        if (getChannelKind(channel->channelNo) == ChannelKind::Normal) {
            addChannel(*channel, entry["channelState"].asText(), places++);
        } else {
            addSpecialChannel(*channel, specialPlaces++);
        }
    }
}

void ChannelLayer::onNoChannels(const ServerMessage& message) {
    // Without a list there is nothing to choose, so the message leads to the same steps as the
    // close button, the closed callback included.
    showMessage(this, message.getText(), [this] { onClickClose(); });
}

}  // namespace game
