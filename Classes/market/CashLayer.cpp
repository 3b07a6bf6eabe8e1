/*
 * Shows the diamond shop and starts its purchases. The panel, title and refund button stand before
 * any product is known; the server's answer then fills a frame with one card for each place that
 * has a product. A tap on a buy button locks all the cards and hands the product to CashManager,
 * which reaches this layer again through ProductSeller to free the buttons or to show new prices.
 * The cards' callbacks refer to the entries of _products, so that list must not change once cards
 * exist.
 */
#include "market/CashLayer.h"

#include "constants/Colours.h"
#include "core/Deployment.h"
#include "core/Texts.h"
#include "core/WebPicture.h"
#include "engine/storage/Settings.h"
#include "inventory/ItemInfoPopup.h"
#include "market/CashManager.h"
#include "market/PackageDealLayer.h"
#include "model/Player.h"
#include "network/ShopRequests.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/PicturePopup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr Size PANEL{400, 276};
constexpr float CENTRE = PANEL.width / 2;
constexpr Size BANNER{297, 38.5f};
constexpr float BANNER_Y = PANEL.height - 14;
constexpr Vec2 REFUND{CENTRE + BANNER.width / 2 + 39, 23};
constexpr float BANNER_DELAY = 0.3f;

// The cards lie in a frame of their own. The product that the shop puts first is the last of the list.
constexpr Size CARDS{390, 217.5f};
// Scaled, the frame takes 351 by 195.75 of the panel's 400 by 276.
constexpr float CARDS_SCALE = 0.9f;
// Four small cards form a square on the left, 3.5 apart, and the large one stands on the right.
// They fill the frame exactly: 221 + 169 = 390 across, 110.5 + 107 = 217.5 upwards.
constexpr struct {
    int product;
    bool isLarge;
    Vec2 place;
} PLACES[] = {
    {0, false, {0, 0}},      {1, false, {110.5f, 110.5f}}, {4, true, {221, 0}},
    {2, false, {110.5f, 0}}, {3, false, {0, 110.5f}},
};

}  // namespace

CashLayer* CashLayer::create() {
    return make<CashLayer>();
}

void CashLayer::open() {
    openPopup(create());
}

void CashLayer::openFromWallet() {
    open();
    const std::string userId = Settings::getInstance()->getText("userId");
    for (const JsonView account : Deployment::get("storeTestAccounts"))
        if (account.asText() == userId) openPopup(PackageDealLayer::create());
}

void CashLayer::setButtonsEnabled(bool enabled) {
    for (CashCard* card : _cards) card->setBuyEnabled(enabled);
}

void CashLayer::showPrices() {
    for (CashCard* card : _cards) card->showPrice();
}

void CashLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .picture = ""});
    makeTitle();
    addAt(getPanel(), makeRefundButton(), REFUND);
    askForPrices();
}

void CashLayer::ask() {
    // Cards exist as soon as one product has come, so calling this again later asks for nothing.
    if (_cards.empty()) request::getCashShopInfo();
}

void CashLayer::makeTitle() {
    NinePatch* banner = addAt(getPanel(), NinePatch::create("banner_cash.png", BANNER), {CENTRE, BANNER_Y});
    Label* title =
        makeLabel(text(player().isPurchaseEventRunning ? "0578" : "0579"), 15, COLOR_CREAM, SHADOW_LARGE, FONT_BOLD);
    fitWidth(title, BANNER.width - 40);
    addAt(banner, title, centreOf(banner));
}

void CashLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<CashLayer> REPLIES[] = {
        {KEY_GET_CASH_SHOP_INFO, &CashLayer::onProducts, &CashLayer::onClosed},
    };
    answer(this, REPLIES, message);
}

// The shop has nothing to show.
void CashLayer::onClosed(const ServerMessage& message) {
    // The layer stays behind the message and goes when the message's callback runs.
    showMessage(this, message.getText(), [this] { removeFromParent(); });
}

void CashLayer::onProducts(const ServerMessage& message) {
    // A second answer would add to _products, which can move its entries and break the references
    // that the cards' callbacks hold.
    if (!_cards.empty()) return;
    // The whole list is read before the first card is made, for the same reason.
    for (const JsonView product : message["itemList"]) _products.push_back(CashProduct::read(product));
    Node* frame = Node::create();
    frame->setContentSize(CARDS);
    addAt(getPanel(), frame, centreOf(getPanel()));
    growIn(frame, 0.95f, CARDS_SCALE);
    for (const auto& [index, isLarge, place] : PLACES) {
        // A place without a product stays empty. With three products, the large card and the small
        // one at the upper left are missing.
        if (index >= static_cast<int>(_products.size())) continue;
        const CashProduct& product = _products[index];
        CashCard* card = CashCard::create(
            {.product = product,
             .isLarge = isLarge,
             .showsPercent = !player().isPurchaseEventRunning,
             .picture = index + 1,
             .onClickBuy = [this, &product] { buy(product); },
             .onClickItem = [&product] { openPopup(ItemInfoPopup::createWithAllData(product.bonusItem)); }});
        _cards.push_back(addAt(frame, card, place, ANCHOR_BOTTOM_LEFT));
    }
    if (!player().purchaseEventBannerUrl.empty())
        scheduleOnce("banner", BANNER_DELAY, [this](float) { showBannerAlert(); });
}

void CashLayer::buy(const CashProduct& product) {
    // Locked before the request goes out, so that a second tap cannot start another purchase.
    // CashManager frees the buttons when the order is refused or the store has ended the purchase.
    setButtonsEnabled(false);
    CashManager::getInstance()->setPurchase(product.pNo, JNI::JNIManager::getMarketType(), product.pId);
}

void CashLayer::showBannerAlert() {
    WebPicture* picture = WebPicture::create(player().purchaseEventBannerUrl, [this](WebPicture* arrived) {
        addChild(PicturePopup::create(Sprite::create(arrived->getFrame())), Z_LOADING);
    });
    // Only its frame is shown.
    picture->setVisible(false);
    addChild(picture);
}

}  // namespace game
