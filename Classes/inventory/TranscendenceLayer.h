#pragma once

#include "inventory/SmithyPage.h"

namespace game {

// Lifts highly enchanted equipment above its kind.
class TranscendenceLayer : public SmithyPage {
public:
    static TranscendenceLayer* create() { return make<TranscendenceLayer>(); }

    bool wantsItem(const Item& item) const override;
    bool takeItem(Item* item) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void draw() override;

private:
    void onClickStart();

    void onTerms(const ServerMessage& message);
    void onTranscended(const ServerMessage& message);

    RefPtr<Item> _after;  // what the item will be
};

}  // namespace game
