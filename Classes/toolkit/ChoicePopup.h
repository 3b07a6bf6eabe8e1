#pragma once

#include <functional>
#include <string>

#include "toolkit/MessagePopup.h"

namespace game {

struct ChoiceOptions {
    std::string question;
    std::string freeLabel;
    std::string paidLabel;
    int64_t price = 0;  // in diamonds
    // Each runs when the player has chosen it, if the screen that asked is still there.
    std::function<void()> onFree;
    std::function<void()> onPaid;
    std::function<void()> onClose = {};  // in any case, after them
    RefPtr<Node> asker;
};

// A free choice beside a paid one.
class ChoicePopup : public MessagePopup {
public:
    static ChoicePopup* create(ChoiceOptions options) { return make<ChoicePopup>(std::move(options)); }

    bool init(ChoiceOptions options);

protected:
    void build() override;

private:
    // Adds a choice; `side` is -1 for the left one.
    RVKControlButton* addChoice(float side, const std::string& label, const char* hintKey, Node* price,
                                std::function<void()> onClick);

    ChoiceOptions _options;
};

}  // namespace game
