#pragma once

#include <functional>

#include "toolkit/Popup.h"

namespace game {

// Opens the screens with which developers try things out, over whatever is on the stage. The back key closes them.
class DeveloperScreens : public Popup {
public:
    static DeveloperScreens* create() { return make<DeveloperScreens>(); }
    // Opens them unless they are open.
    static void open();

protected:
    void build() override;

private:
    template <class S>
    void addWay(const char* caption);
    void addButton(const char* caption, std::function<void(Node* stage)> onClick);

    int _buttonCount = 0;
};

}  // namespace game
