/*
 * Shows a popup with one package for real money, but not again within three hours of the last
 * time. The popup opens without a panel: it first asks the store for prices and the server for the
 * contents, and the server's reply builds everything that is visible. The two answers may come in
 * either order, so the price is filled in from both sides. A purchase goes through the cash
 * manager, and its arrival closes the popup.
 */
#include "market/PackageDealLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "market/CashManager.h"
#include "network/ShopRequests.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"

namespace game {
namespace {

constexpr Size PANEL{380, 270};
constexpr float CENTRE = PANEL.width / 2;
constexpr Size BANNER{297, 38.5f};
constexpr float BANNER_Y = PANEL.height - 20;
constexpr Size OFFER{353, 193};
constexpr float OFFER_Y = 126;
constexpr float ITEM_STEP = 95;
constexpr Size BUTTON{100, 25};

}  // namespace

void PackageDealLayer::offer() {
    constexpr const char* SHOWN = "timeForShownPackageDeal";
    constexpr int THREE_HOURS = 3 * 60 * 60;
    Settings* settings = Settings::getInstance();
    const int now = Clock::getSeconds();
    const int shown = settings->getInt(SHOWN);
    // A stored time of 0 or less counts as never shown. After exactly 10800 seconds this still
    // returns; from 10801 on the offer opens.
    if (shown > 0 && now - shown <= THREE_HOURS) return;
    openPopup(create());
    // The time is noted at the opening, so a popup that closes again because no package came
    // counts as shown too.
    settings->setInt(SHOWN, now);
    settings->flush();
}

void PackageDealLayer::build() {
    hideChat();
    askForPrices();
}

// Without its contents there is nothing to close.
void PackageDealLayer::ask() {
    if (!getPanel()) request::getPackageDealInfo();
}

void PackageDealLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<PackageDealLayer> REPLIES[] = {
        {KEY_GET_PACKAGE_DEAL_INFO, &PackageDealLayer::onPackage, &PackageDealLayer::onNoPackage},
    };
    answer(this, REPLIES, message);
}

// Nobody has asked for it.
void PackageDealLayer::onNoPackage(const ServerMessage&) {
    removeFromParent();
}

void PackageDealLayer::onPackage(const ServerMessage& message) {
    // A second reply would lay another set of nodes over the first and leave the members pointing
    // at the new ones.
    if (getPanel()) return;
    _product = CashProduct::read(message["packageInfo"]);
    makePanel({.size = PANEL, .picture = ""});
    makeBanner();

    NinePatch* offer = addAt(getPanel(), NinePatch::create("popup4.png", OFFER), {CENTRE, OFFER_Y});
    const float middle = OFFER.width / 2;
    addAt(offer, makeLabel(_product.name, 15, COLOR_CREAM, SHADOW_LARGE, FONT_BOLD), {middle, OFFER.height - 22});
    _price = addAt(offer, makeLabel("", 11, COLOR_GOLD, SHADOW_MEDIUM), {middle, OFFER.height - 42});
    // Fills the label at once if the store has already answered; otherwise it stays blank until
    // the store does.
    showPrices();
    makeItems(offer, readRecords<Item>(message["itemList"]));
    addAt(offer, makeLabel(text("0678"), 9, COLOR_SILVER), {middle, 49});
    _buy = makeButton({.picture = "button3.png",
                       .size = BUTTON,
                       .text = text("0679"),
                       .fontSize = 10,
                       .font = FONT_BOLD,
                       .onClick = [this] { buy(); }});
    addAt(offer, _buy, {middle, 25});

    addAt(getPanel(), makeLabel(text("0680"), 9, COLOR_CREAM, SHADOW_MEDIUM, FONT_BOLD), {CENTRE, 16});
    RVKControlButton* refund = makeRefundButton();
    // Lines the button up with the offer's right edge: at a width of 18 its centre is at 357.5 and
    // its edge at 366.5, which is also 190 + 353 / 2.
    addAt(getPanel(), refund, {CENTRE + (OFFER.width - refund->getWidth()) / 2, 16});
}

// Until the store has said it, there is none to praise.
void PackageDealLayer::showPrices() {
    const std::string price = _product.getPrice();
    // The store may answer before the package is there, when no label exists yet. An empty price
    // leaves the label blank.
    if (_price && !price.empty()) _price->setText(text("0676", price));
}

void PackageDealLayer::makeBanner() {
    NinePatch* banner = addAt(getPanel(), NinePatch::create("banner_pack.png", BANNER), {CENTRE, BANNER_Y});
    addAt(banner, makeLabel(text("packageDeal"), 15, COLOR_CREAM, SHADOW_LARGE, FONT_BOLD), centreOf(banner));
}

void PackageDealLayer::makeItems(Node* panel, const std::vector<RefPtr<Item>>& items) {
    const float y = 0.56f * OFFER.height;
    // Centres the row, since n items span n - 1 steps: three items start at (353 - 190) / 2 = 81.5
    // and the second stands at 176.5, the middle. Without items x is not used.
    float x = (OFFER.width - ITEM_STEP * static_cast<float>(items.size() - 1)) / 2;
    for (const auto& item : items) {
        addGlow(panel, {x, y}, 0.9f, 50);
        addAt(panel, makeItemButton(item), {x, y}, ANCHOR_CENTER, 2);
        Label* name = makeLabel(item->getName(), 9, item->getGradeColor(), SHADOW_MEDIUM);
        fitWidth(name, ITEM_STEP - 6);
        addAt(panel, name, {x, y - 28}, ANCHOR_CENTER, 2);
        // The plus sign stands half a step to the right, between two neighbours, so the last item
        // gets none.
        if (item != items.back())
            addAt(panel, Sprite::create("icon_plus.png"), {x + ITEM_STEP / 2, y}, ANCHOR_CENTER, 2);
        x += ITEM_STEP;
    }
}

// --- What the player does ---

void PackageDealLayer::buy() {
    // Lets onPurchased close this popup only after an order of its own.
    _isOrdered = true;
    setButtonsEnabled(false);
    CashManager::getInstance()->setPurchase(_product.pNo, JNI::JNIManager::getMarketType(), _product.pId);
}

void PackageDealLayer::setButtonsEnabled(bool enabled) {
    if (_buy) _buy->setTouchEnabled(enabled);
}

void PackageDealLayer::onPurchased() {
    if (_isOrdered) removeFromParent();
}

void PackageDealLayer::onClickClose() {
    askPlayer(this, text("0675"), [this] { removeFromParent(); });
}

}  // namespace game
