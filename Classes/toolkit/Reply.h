#pragma once

#include <cstddef>
#include <string_view>

#include "core/ServerMessage.h"

namespace game {

class Alert;

// What a screen does with the answer to a request, or with a push, of that name.
template <class S>
struct Reply {
    std::string_view key;
    void (S::*onSuccess)(const ServerMessage&) = nullptr;
    // What follows on a refusal, in place of showing the player the server's reason.
    void (S::*onRefusal)(const ServerMessage&) = nullptr;
};

// Shows the player why the server refused, once, however many screens ask for it.
Alert* showRefusal(const ServerMessage& message);

// Looks a message up in a screen's table:
//
//     void ShopLayer::onNetworkCallback(const ServerMessage& message) {
//         static constexpr Reply<ShopLayer> REPLIES[] = {
//             {KEY_GET_SALE_ITEM_LIST, &ShopLayer::onSaleItems},
//             {KEY_BUY_SHOP_ITEM, &ShopLayer::onBought, &ShopLayer::onSoldOut},
//         };
//         answer(this, REPLIES, message);
//     }
template <class S, size_t N>
void answer(S* screen, const Reply<S> (&replies)[N], const ServerMessage& message) {
    for (const auto& [key, onSuccess, onRefusal] : replies) {
        if (!message.is(key)) continue;
        if (message.isRefused() && !onRefusal) {
            showRefusal(message);
        } else if (const auto function = message.isRefused() ? onRefusal : onSuccess) {
            (screen->*function)(message);
        }
        return;
    }
}

}  // namespace game
