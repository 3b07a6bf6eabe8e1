/*
 * Lists games that bring diamonds once they are installed. The popup requests no list of its own:
 * it shows the one in the shared game data and writes the received mark back there, so the mark
 * outlasts the popup. One button per row serves three states, and clicking it either opens the
 * game's page or claims the diamonds.
 */
#include "market/FreeDiamondLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "core/WebPicture.h"
#include "network/CommonRequests.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"
#include "toolkit/CountBubble.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{307.5f, 260.5f};
constexpr Rect LIST{13, 14, PANEL.width - 26, PANEL.height - 45};
constexpr float ROW_HEIGHT = 45;
constexpr float ICON = 34;
constexpr Size BUTTON{60, 32};

// Returns the shared list itself, not a copy, which lets onClickReceiveBtn change an entry in
// place.
std::vector<FreeDiamondGame>& games() {
    return gameData().getFreeDiamondGames();
}

Node* makeIcon(const std::string& address) {
    NinePatch* icon = NinePatch::create("popup_box.png", {ICON, ICON});
    addAt(icon,
          WebPicture::create(address,
                             [](WebPicture* picture) {
                                 // The longer side is scaled to 32, which leaves an edge of 1 all
                                 // round and keeps the proportions: 64 by 128 gets the factor
                                 // 0.25.
                                 picture->setScale((ICON - 2) / std::max(picture->getWidth(), picture->getHeight()));
                             }),
          centreOf(icon));
    return icon;
}

}  // namespace

// Looks only at isReceived, so a game that isn't installed yet counts as an offer too.
bool FreeDiamondLayer::hasOffers() {
    return std::ranges::any_of(games(), [](const FreeDiamondGame& game) { return !game.isReceived; });
}

void FreeDiamondLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0777")});
    _list = addListBox(getPanel(), LIST, ListBox::Framed, &games(),
                       {.makeRow = [this](const FreeDiamondGame& game, RowPlace place) { return makeRow(game, place); },
                        .rowHeight = ROW_HEIGHT,
                        .emptyText = text("0778")});
    _list->reloadData();
}

Node* FreeDiamondLayer::makeRow(const FreeDiamondGame& game, RowPlace place) {
    NinePatch* row = makeListRow(place);
    const float middle = row->getHeight() / 2;
    addAt(row, makeIcon(game.img), {8, middle}, ANCHOR_LEFT);
    const float left = 8 + ICON + 8;
    Label* name = makeLabel(game.name, 9, WHITE, SHADOW_MEDIUM);
    // Leaves room for the button and the mark of a new game.
    fitWidth(name, row->getWidth() - left - BUTTON.width - 24);
    addAt(row, name, {left, middle + 8}, ANCHOR_LEFT);
    if (game.isNew == 1) {
        CountBubble* mark = CountBubble::create(CountBubble::NEW);
        mark->setScale(0.7f);
        // The name may have been shrunk by fitWidth, so its width is multiplied by its scale: 170
        // at 0.8 takes up 136, and the mark sits at 50 + 136 + 9 = 195.
        addAt(row, mark, {left + name->getWidth() * name->getScaleX() + 9, middle + 9}, ANCHOR_CENTER, 1);
    }
    Sprite* diamond = makeCurrencyIcon(Currency::Diamond);
    diamond->setScale(0.6f);
    addAt(row, sideBySide({diamond, makeLabel(text("0779", game.cnt), 9, COLOR_ICE_BLUE, SHADOW_MEDIUM)}, 3),
          {left, middle - 8}, ANCHOR_LEFT);

    const bool isInstalled = JNI::JNIManager::isAppInstalled(game.id);
    // Received comes before installed, so a game already paid for stays disabled whether or not it
    // is still on the device.
    const char* picture = game.isReceived ? "button1.png" : isInstalled ? "button3.png" : "button4.png";
    RVKControlButton* button = makeButton({.picture = picture,
                                           .size = BUTTON,
                                           .text = text(game.isReceived ? "0156"
                                                        : isInstalled   ? "0007"
                                                                        : "0780"),
                                           .onClick = [this, no = game.number] { onClickReceiveBtn(no); }});
    button->setEnabled(!game.isReceived);
    addAt(row, button, {row->getWidth() - 4, middle}, ANCHOR_RIGHT);
    return row;
}

void FreeDiamondLayer::onClickReceiveBtn(int gameNo) {
    // The button carries only the game's number, and the entry is searched for at the click.
    const auto game = std::ranges::find(games(), gameNo, &FreeDiamondGame::number);
    if (game == games().end()) return;
    // Asked again here, because the game may have been installed or removed since the row was
    // drawn.
    if (!JNI::JNIManager::isAppInstalled(game->id)) {
        // The address is copied before the popup goes. Removing it may destroy this object, so no
        // member is used afterwards.
        const std::string page = game->url;
        removeFromParent();
        JNI::JNIManager::openURL(page);
        return;
    }
    if (!startWaiting(this, KEY_RECEIVE_FREE_DIAMOND)) return;
    // Marked when the request is made, not in onReceived, so the reload already shows the button
    // as disabled.
    game->isReceived = true;
    _list->reloadData(true);
    request::receiveFreeDiamond(gameNo);
}

void FreeDiamondLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<FreeDiamondLayer> REPLIES[] = {{KEY_RECEIVE_FREE_DIAMOND, &FreeDiamondLayer::onReceived}};
    answer(this, REPLIES, message);
}

void FreeDiamondLayer::onReceived(const ServerMessage&) {
    showMessage(text("0781"));
    // The game was marked before the request, so the news is refreshed with the new state.
    screens().refreshNews();
}

}  // namespace game
