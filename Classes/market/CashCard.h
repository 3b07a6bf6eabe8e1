#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "market/CashProduct.h"

namespace game {

class RVKControlButton;

struct CashCardOptions {
    const CashProduct& product;
    bool isLarge = false;
    bool showsPercent = true;
    int picture = 1;  // of diamonds, from a few to a heap
    std::function<void()> onClickBuy;
    std::function<void()> onClickItem;
};

// A product as the diamond shop shows it.
class CashCard : public Node {
public:
    static constexpr Size LARGE{169, 217.5f};
    static constexpr Size SMALL{107, 107};

    static CashCard* create(const CashCardOptions& options);

    bool init(const CashCardOptions& options);

    // Whether the product can be bought; the price keeps its look.
    void setBuyEnabled(bool enabled);
    void showPrice();

private:
    struct Layout;

    void makeDiamonds(const CashCardOptions& options, const Layout& layout);
    void makePercent(int percent, const Layout& layout);
    void makeBonusItem(const CashCardOptions& options, const Layout& layout);
    void makeBuyButton(const CashCardOptions& options, const Layout& layout);

    CashProduct _product;
    RVKControlButton* _buy = nullptr;
};

}  // namespace game
