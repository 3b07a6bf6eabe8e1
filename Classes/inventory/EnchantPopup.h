#pragma once

#include <string_view>

#include "toolkit/Popup.h"

namespace game {

// Explains one of the smithy's pages. Its text marks up its own rows; see data/texts/README.md.
class EnchantPopup : public Popup {
public:
    // The pages' tabs count from 1.
    static EnchantPopup* create(int tab) { return make<EnchantPopup>(tab); }

    bool init(int tab);

protected:
    void build() override;

private:
    void addRows(std::string_view description);

    int _tab = 1;
};

}  // namespace game
