#pragma once

#include <functional>

#include "guild/EmblemItem.h"
#include "toolkit/Popup.h"

namespace game {

// Buys a part of an emblem for the whole guild, after a look at the emblem with it.
class BuyEmblemLayer : public Popup {
public:
    using OnBought = std::function<void(int itemNo)>;

    // `onBought` runs if the asker is still there.
    static BuyEmblemLayer* create(Node* asker, EmblemItem item, const Emblem& emblem, OnBought onBought) {
        return make<BuyEmblemLayer>(asker, std::move(item), emblem, std::move(onBought));
    }
    bool init(Node* asker, EmblemItem item, const Emblem& emblem, OnBought onBought);

    void onNetworkCallback(const ServerMessage& message) override;
    // The part may be paid for. The list below learns whether it is, and offers it again if not.
    void onReconnect() override { removeFromParent(); }

protected:
    void build() override;

private:
    void onAnswer(const ServerMessage& message);

    RefPtr<Node> _asker;
    EmblemItem _item;
    Emblem _emblem;
    OnBought _onBought;
};

}  // namespace game
