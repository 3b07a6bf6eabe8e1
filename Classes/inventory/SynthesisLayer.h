#pragma once

#include "inventory/SmithyPage.h"

namespace game {

// Turns materials into others, and draws the options of equipment anew.
class SynthesisLayer : public SmithyPage {
public:
    static SynthesisLayer* create() { return make<SynthesisLayer>(); }

    bool wantsItem(const Item& item) const override;
    bool takeItem(Item* item) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void draw() override;

private:
    void drawTerms(const Item& item);
    void start();
    void retry();

    void onTerms(const ServerMessage& message);
    void onDone(const ServerMessage& message);

    RefPtr<Item> _asked;
    std::vector<RefPtr<Item>> _possible;  // what the materials may become
    int64_t _gold = 0;
    int64_t _diamonds = 0;
};

}  // namespace game
