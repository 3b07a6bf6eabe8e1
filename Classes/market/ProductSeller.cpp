/*
 * Gives the screens that sell for real money their shared parts: a price request that is skipped
 * once the store's prices are known, and a refund button that opens a web page.
 */
#include "market/ProductSeller.h"

#include "core/Deployment.h"
#include "core/Store.h"
#include "engine/action/Action.h"
#include "platform/JNIManager.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size SIZE{18, 18};
constexpr float SECONDS = 0.25f;

}  // namespace

void ProductSeller::askForPrices() {
    if (!store().hasPrices()) store().requestPrices();
}

RVKControlButton* makeRefundButton() {
    RVKControlButton* button = makeButton({.picture = "btn_info3.png", .size = SIZE, .onClick = [] {
                                               JNI::JNIManager::openURL(Deployment::getText("refundPage"));
                                           }});
    // Starts invisible, waits a quarter of a second and fades in over another.
    button->setOpacity(0);
    button->runAction(action::sequence({action::delay(SECONDS), action::fadeIn(SECONDS)}));
    return button;
}

}  // namespace game
