#pragma once

#include "inventory/EnchantResultLayer.h"

namespace game {

// Items that came out of others.
class ProductsResult : public EnchantResultLayer {
protected:
    void playOutcome() override;

private:
    void addProduct(const Item& item, Vec2 origin, Vec2 place);
    void addJackpot();
};

}  // namespace game
