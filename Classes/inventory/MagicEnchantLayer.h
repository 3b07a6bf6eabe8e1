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
    void choosePayment(const std::string& currency, int price);
    void addMagic();

    void onTerms(const ServerMessage& message);
    void onAdded(const ServerMessage& message);

    RefPtr<Item> _recipe;
    int _magicNo = 0;  // what the recipe gives
    std::string _currency;
    int _goldPrice = 0;
    int _diamondPrice = 0;
};

}  // namespace game
