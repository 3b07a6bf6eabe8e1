#pragma once

#include "toolkit/Popup.h"

namespace game {

// Opens the screens with which developers try things out, over whatever is on the stage. The back key closes them.
class DeveloperScreens : public Popup {
public:
    static DeveloperScreens* create() { return make<DeveloperScreens>(); }

protected:
    void build() override;

private:
    template <class S>
    void addWay(const char* caption);

    int _ways = 0;
};

}  // namespace game
