#pragma once


#include "guild/EmblemItem.h"
#include "toolkit/Popup.h"

namespace game {

// Buys a part of an emblem for the whole guild, after a look at the emblem with it.
class BuyEmblemLayer : public Popup {
public:
    static BuyEmblemLayer* create(EmblemItem item, const Emblem& emblem) {
        return make<BuyEmblemLayer>(std::move(item), emblem);
    }
    bool init(EmblemItem item, const Emblem& emblem);

    void onNetworkCallback(const ServerMessage& message) override;
    // The part may be paid for. The list below learns whether it is, and offers it again if not.
    void onReconnect() override { removeFromParent(); }

protected:
    void build() override;

private:
    void onAnswer(const ServerMessage& message);

    EmblemItem _item;
    Emblem _emblem;
};

}  // namespace game
