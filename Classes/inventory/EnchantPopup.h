#pragma once

#include <string_view>

#include "toolkit/Popup.h"

namespace game {

// Explains one of the smithy's pages. Its text marks up its own rows; see data/texts/README.md.
class EnchantPopup : public Popup {
public:
    // The pages' tabs count from 1. The second text is the one after the page's own.
    static EnchantPopup* create(int tab, bool showsSecondText = false) {
        return make<EnchantPopup>(tab, showsSecondText);
    }

    bool init(int tab, bool showsSecondText);

protected:
    void build() override;

private:
    void addRows(std::string_view description);

    int _tab = 1;
    int _textNo = 0;  // in the list, from 0
};

}  // namespace game
