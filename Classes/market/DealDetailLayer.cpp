/*
 * Shows one deal with its terms, reward and two prices, and plays the ending once it is made. A
 * tap on a price checks the terms and the wallet before the request goes out; the answer hides the
 * panel and covers the screen with the reward. _wallet also tells the two phases apart: it is set
 * while the deal is open and null from the ending on, which makes later answers and reconnects do
 * nothing. `changed` runs only through leave, after the player has confirmed the ending.
 */
#include "market/DealDetailLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "market/SealCount.h"
#include "model/Player.h"
#include "network/GambleRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/WalletBar.h"

namespace game {
namespace {

constexpr Size PANEL{230, 250};
constexpr float MARGIN = 6;  // above and below it on a low screen
constexpr Size TERMS{PANEL.width - 40, 80};
constexpr Vec2 REWARD{68, 73};
constexpr float PRICES_X = 163;
constexpr Size BUTTON{96, 28};

}  // namespace

// The fields are filled before the base class starts up, since build reads the deal.
bool DealDetailLayer::init(const DevilDeal& deal, std::function<void()> changed) {
    _deal = deal;
    _changed = std::move(changed);
    return Popup::init();
}

// makeWallet may shrink and move the panel, so it has to come after makePanel.
void DealDetailLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = _deal.title});
    makeTerms();
    makeReward();
    makePrices();
    makeWallet();
    showSeals();
}

// --- What it shows ---

void DealDetailLayer::makeTerms() {
    Node* heading = addAt(getPanel(), Sprite::create("info_bg2.png"), {PANEL.width / 2, PANEL.height - 36});
    addAt(heading, makeLabel(text("0958"), 9.5f, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD), centreOf(heading));
    NinePatch* box =
        addAt(getPanel(), NinePatch::create("info_bg.png", TERMS), {PANEL.width / 2, PANEL.height - 50}, ANCHOR_TOP);
    const float width = TERMS.width - 20;
    // Puts a caption at height y and its gauge 15 below. The box is 80 high, so the first pair
    // lies at 67 and 52, the second at 32 and 17.
    const auto addLine = [&](const std::string& caption, GaugeLayer* gage, float y) {
        Label* label = makeLabel(caption, 8.5f, WHITE, SHADOW_MEDIUM, FONT_BOLD);
        fitWidth(label, width);
        addAt(box, label, {10, y}, ANCHOR_LEFT);
        addAt(box, gage, {10, y - 15}, ANCHOR_LEFT);
    };
    addLine(text("0959", _deal.clearCount), _deal.makeClearGauge(width), TERMS.height - 13);
    addLine(text("0962"), _deal.makeTimeGauge(width), TERMS.height - 48);
}

void DealDetailLayer::makeReward() {
    addGlow(getPanel(), REWARD, 1.1f, 50);
    addAt(getPanel(), makeItemButton(_deal.reward), REWARD, ANCHOR_CENTER, 1);
    Label* name = makeLabel(_deal.reward->getName(), 10, _deal.reward->getGradeColor(), SHADOW_MEDIUM, FONT_BOLD);
    fitWidth(name, 90);
    addAt(getPanel(), name, REWARD - Vec2{0, 28}, ANCHOR_CENTER, 1);
}

void DealDetailLayer::makePrices() {
    addAt(getPanel(), makeDealButton(Currency::Seal, _deal.costSeal), {PRICES_X, 90});
    addAt(getPanel(), makeLabel("OR", 7, COLOR_SILVER, SHADOW_SMALL, FONT_NUMBER), {PRICES_X, 69});
    addAt(getPanel(), makeDealButton(Currency::Diamond, _deal.cost), {PRICES_X, 48});
}

Node* DealDetailLayer::makeDealButton(Currency currency, int64_t price) {
    RVKControlButton* button =
        makeButton({.picture = "button3.png", .size = BUTTON, .onClick = [=, this](const RefPtr<Control>& self) {
                        onClickDealBtn(currency, price, self);
                    }});
    Sprite* icon = makeCurrencyIcon(currency);
    icon->setScale(0.8f);
    addCaptionRow(button,
                  {icon, makeLabel(std::to_string(price), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                   makeLabel(text("0960"), 10, WHITE, SHADOW_MEDIUM, FONT_BOLD)},
                  4);
    return button;
}

// Beside the wallet's bar.
void DealDetailLayer::showSeals() {
    // The count is built anew each time. The pointer is cleared before the early return, so it
    // cannot point to a removed node when the number of seals is negative and nothing is shown.
    if (_seals) _seals->removeFromParent();
    _seals = nullptr;
    if (player().getSeals() < 0) return;
    const Vec2 foot = Director::getInstance()->getVisibleOrigin();
    const float right = foot.x + Director::getInstance()->getVisibleSize().width;
    _seals = addAt(this, makeSealCount(player().getSeals()), {right - MARGIN, foot.y + WalletBar::RISE / 2},
                   ANCHOR_RIGHT, WalletBar::Z_ORDER);
}

// On a low screen the panel gives way to it.
void DealDetailLayer::makeWallet() {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    const Size visible = Director::getInstance()->getVisibleSize();
    _wallet = WalletBar::addTo(this, origin.x + visible.width / 2);
    const float room = visible.height - WalletBar::RISE;
    // The panel needs 250 and a margin of 6 on either side, 262 in all. If 210 is left above the
    // wallet's bar, the scale is about 0.8; from 262 on, the panel stays as it is.
    const float scale = room / (PANEL.height + 2 * MARGIN);
    if (scale >= 1) return;
    // An action still running on the panel could go on changing its scale, so it is stopped before
    // the smaller size is set.
    getPanel()->stopAllActions();
    growIn(getPanel(), 0.95f, scale);
    // The middle of the room that is left above the bar.
    getPanel()->setPositionY(origin.y + WalletBar::RISE + room / 2);
}

void DealDetailLayer::refreshWallet() {
    // The bar is gone once the deal is made, while the seals are still brought up to date.
    if (_wallet) _wallet->refresh();
    showSeals();
}

// --- The deal ---

void DealDetailLayer::onClickDealBtn(Currency currency, int64_t price, const RefPtr<Control>& button) {
    if (!_deal.isCountValid || !_deal.isTimeValid) {
        // The count is named first: if it has failed, the player reads 0961, even when the time
        // has run out as well. 0963 means that only the time has.
        showError(text(_deal.isCountValid ? "0963" : "0961"));
        return;
    }
    // The order matters: waiting starts only after the wallet has passed, so a player who cannot
    // pay is not left with a waiting button. The request goes out only if both let it through.
    if (refusesWithout(currency, price) || !startWaiting(this, KEY_DEAL_OF_DEVIL, button)) return;
    request::dealOfDevil(_deal.no, currency);
}

void DealDetailLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<DealDetailLayer> REPLIES[] = {{KEY_DEAL_OF_DEVIL, &DealDetailLayer::makeFinishDeal}};
    answer(this, REPLIES, message);
}

// The list behind it will show whether the deal has been made, unless that is known already.
void DealDetailLayer::onReconnect() {
    // While the deal is open, an answer may have been lost with the connection, so the layer
    // closes. During the ending it stays until the player confirms.
    if (_wallet) removeFromParent();
}

void DealDetailLayer::leave() {
    // The callback is moved into a local variable because removing the layer may destroy it
    // together with its fields. The exchange also means that a second call finds nothing to run.
    const auto changed = std::exchange(_changed, nullptr);
    removeFromParent();
    if (changed) changed();
}

void DealDetailLayer::makeFinishDeal(const ServerMessage& message) {
    // It is made already, or it is another one that was made.
    if (!_wallet || !message.mayAnswer("phaseNo", _deal.no)) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    getPanel()->setVisible(false);
    // The field is cleared before the bar leaves, so refreshWallet and onReconnect can no longer
    // reach it.
    std::exchange(_wallet, nullptr)->leave();

    ColorLayer* stage = coverScreen(this, 190, 10);
    // Places are given as a part of the stage's height, in the middle of its width, so the ending
    // fits screens of different heights.
    const auto at = [stage](float height) { return Vec2{stage->getWidth() / 2, stage->getHeight() * height}; };
    const auto fadeIn = [](Node* node, float after, float seconds) {
        // Made invisible at once; otherwise the node would show during the delay and then vanish
        // to fade in.
        node->setOpacity(0);
        node->runAction(action::sequence({action::delay(after), action::fadeIn(seconds)}));
    };
    fadeIn(addAt(stage, makeLabel(text("0964", _deal.title), 14, COLOR_GOLD, SHADOW_LARGE, FONT_BOLD), at(0.8f)), 0,
           0.5f);
    addAt(stage, makeDevilFire(_deal, 0.8f), at(0.53f) - Vec2{0, 25});
    // Stands on the same spot as the fire, one step higher in order, so it is drawn in front of
    // it.
    Node* picture = addAt(stage, makeItemIcon(*_deal.reward, true, false), at(0.53f), ANCHOR_CENTER, 1);
    revealAfter(picture, 0, 0.5f);
    addAt(stage, makeLabel(_deal.reward->getName(), 10, _deal.reward->getGradeColor(), SHADOW_MEDIUM, FONT_BOLD),
          at(0.53f) - Vec2{0, 40}, ANCHOR_CENTER, 1);
    fadeIn(addAt(stage, makeLabel(text("0965"), 11, COLOR_CREAM, SHADOW_MEDIUM), at(0.27f)), 0.4f, 0.3f);

    RVKControlButton* confirm = makeButton({.picture = "button3.png",
                                            .size = {75, 28},
                                            .text = text(TEXT_OK),
                                            .fontSize = 10.5f,
                                            .font = FONT_BOLD,
                                            .onClick = [this] { leave(); }});
    // The button comes last: the title starts at once, the line below the reward after 0.4
    // seconds, and this after 0.8.
    revealAfter(addAt(stage, confirm, at(0.15f)), 0.8f);
    takeBackKey(confirm);
}

}  // namespace game
