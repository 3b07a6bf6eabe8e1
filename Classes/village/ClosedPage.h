#pragma once

#include "toolkit/ListPage.h"

namespace game {

// The page of a tab that opens nothing yet: it says so.
class ClosedPage : public ListPage {
public:
    static ClosedPage* create() { return make<ClosedPage>(); }

protected:
    void build() override;
};

}  // namespace game
