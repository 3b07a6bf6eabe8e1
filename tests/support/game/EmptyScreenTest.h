#pragma once

#include "support/game/GameTest.h"

namespace game {

// A screen with nothing on it, over which popups and questions open.
class EmptyScreenTest : public GameTest {
protected:
    explicit EmptyScreenTest(ScreenRole role = ScreenRole::Other) : _role(role) {}

    void SetUp() override {
        GameTest::SetUp();
        root = show(EmptyScreen::create(_role));
    }

    // Shows it there, once it has grown.
    template <class P>
    P* open(P* popup) const {
        root->addChild(popup);
        run(1);
        return popup;
    }

    Screen* root = nullptr;

private:
    ScreenRole _role;
};

}  // namespace game
