#pragma once

#include <functional>

#include "battle/unit/Hero.h"
#include "core/Screen.h"

namespace game {

class RVKControlButton;

// The player's hero is dead: how long until it lives again, and what it costs to go on at once.
class RevivalLayer : public Screen {
public:
    struct Options {
        RefPtr<Hero> hero;
        // The player wants to live again at once, and has the diamonds for it.
        // Whether it was asked for.
        std::function<bool()> payForRevival;
        std::function<void()> onClickSurrender;
    };
    static RevivalLayer* create(Options options) { return make<RevivalLayer>(std::move(options)); }
    bool init(Options options);

    Hero* getHero() const { return _options.hero; }
    void showCount(int count, int64_t price);

protected:
    void build() override;

private:
    void makeButtons(Node* panel, bool isChallenge);
    RVKControlButton* makeReviveButton();
    void onClickCashBtn();

    Options _options;
    int64_t _price = 0;
    Label* _count = nullptr;
    // The price is missing where nobody can be revived early.
    Label* _priceLabel = nullptr;
    RVKControlButton* _reviveButton = nullptr;
};

}  // namespace game
