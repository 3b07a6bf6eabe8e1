/*
 * Lists the developer screens as a column of buttons in a popup. build() calls addWay() for each
 * screen, and a touch puts a new screen of that type in the popup's place.
 */
#include "toolkit/developer/DeveloperScreens.h"

#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/developer/AniTestLayer.h"
#include "toolkit/developer/DummyLayer.h"
#include "toolkit/developer/MapEditor.h"
#include "toolkit/developer/TestScene.h"

namespace game {
namespace {

constexpr Size PANEL{240, 190};
constexpr Size BUTTON{150, 27};
constexpr float TOP = PANEL.height - 50;
constexpr float PITCH = 35;

}  // namespace

void DeveloperScreens::build() {
    hideChat();
    makePanel({.size = PANEL, .title = "Developers"});
    addWay<MapEditor>("Map editor");
    addWay<AniTestLayer>("Battle effects");
    addWay<DummyLayer>("Large request");
    addWay<TestScene>("Memory");
}

template <class S>
void DeveloperScreens::addWay(const char* caption) {
    const auto open = [this] {
        // Parent and z-order are read first: after removeFromParent() the popup has no parent and
        // may be destroyed, so the last step uses local copies only.
        Node* stage = getParent();
        const int zOrder = getZOrder();
        removeFromParent();
        stage->addChild(S::create(), zOrder);
    };
    // The counter sets the row: the buttons stand at heights 140, 105, 70 and 35.
    addAt(getPanel(), makeButton({.picture = "button2.png", .size = BUTTON, .text = caption, .onClick = open}),
          {PANEL.width / 2, TOP - PITCH * static_cast<float>(_ways++)});
}

}  // namespace game
