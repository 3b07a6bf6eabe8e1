#pragma once

#include <functional>

#include "toolkit/Popup.h"

namespace game {

// Asks a player who is about to leave the village for a review in the store.
class ReviewPopupLayer : public Popup {
public:
    // `answered` runs when the popup has left.
    static ReviewPopupLayer* create(std::function<void(bool wantsToReview)> answered) {
        return make<ReviewPopupLayer>(std::move(answered));
    }

    bool init(std::function<void(bool wantsToReview)> answered);
    // The player answers with one of the buttons.
    void onBackKey() override {}

protected:
    void build() override;

private:
    void addButtons();
    void addRays();
    void addHeroes();
    void answerWith(bool wantsToReview);

    std::function<void(bool wantsToReview)> _answered;
};

}  // namespace game
