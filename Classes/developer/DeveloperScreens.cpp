/*
 * Shows a popup with a column of buttons that open test layers or switch the test timer. build
 * adds them from top to bottom, and addButton wraps each action so that the popup leaves the stage
 * once it has run. The action is given the popup's parent as its stage.
 */
#include "developer/DeveloperScreens.h"

#include <utility>

#include "core/Screens.h"
#include "developer/EffectTestLayer.h"
#include "developer/LargeRequestLayer.h"
#include "developer/MemoryTestLayer.h"
#include "session/TestTimer.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{240, 190};
constexpr Size BUTTON{150, 27};
constexpr float TOP = PANEL.height - 50;
constexpr float PITCH = 35;

}  // namespace

void DeveloperScreens::open() {
    const Screen* root = screens().getRoot();
    // Without a root screen nothing opens.
    if (root && !root->findChild<DeveloperScreens>()) openPopup(create());
}

void DeveloperScreens::build() {
    hideChat();
    makePanel({.size = PANEL, .title = "Developers"});
    addWay<EffectTestLayer>("Battle effects");
    addWay<LargeRequestLayer>("Large request");
    addWay<MemoryTestLayer>("Memory");
    addButton("Timer", TestTimer::toggle);
}

template <class S>
void DeveloperScreens::addWay(const char* caption) {
    // The z-order is read when the button is made, so the new layer takes the popup's own height
    // on the stage.
    addButton(caption, [zOrder = getZOrder()](Node* stage) { stage->addChild(S::create(), zOrder); });
}

void DeveloperScreens::addButton(const char* caption, std::function<void(Node* stage)> onClick) {
    const auto leave = [this, onClick = std::move(onClick)] {
        // The action comes first: after the removal there would be no parent left to hand to it.
        onClick(getParent());
        removeFromParent();
    };
    // The count moves each button one step down: the centres lie at 140, 105, 70 and 35.
    addAt(getPanel(), makeButton({.picture = "button2.png", .size = BUTTON, .text = caption, .onClick = leave}),
          {PANEL.width / 2, TOP - PITCH * static_cast<float>(_buttonCount++)});
}

}  // namespace game
