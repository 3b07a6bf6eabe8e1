#pragma once

#include "inventory/SmithyPage.h"

namespace game {

// Gives equipment the magic of a recipe.
class MagicEnchantLayer : public SmithyPage {
public:
    static MagicEnchantLayer* create() { return make<MagicEnchantLayer>(); }

    bool wantsItem(const Item& item) const override;
    bool takeItem(Item* item) override;
    std::vector<TakenItem> getTakenItems() const override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void draw() override;
    void putBack() override;

private:
    bool takeRecipe(const Item& recipe);
    void onClickStart();
    void choosePayment(Currency currency, int64_t price);
    void addMagic();

    void onTerms(const ServerMessage& message);
    void onAdded(const ServerMessage& message);

    RefPtr<Item> _recipe;
    int _magicNo = 0;                     // what the recipe gives
    Currency _currency = Currency::None;  // the only one that the recipe takes
    int64_t _goldPrice = 0;
    int64_t _diamondPrice = 0;
};

}  // namespace game
