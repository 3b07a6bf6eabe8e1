/*
 * Passes the device's keys on to whatever is in front. The back key first withdraws an open
 * question about quitting, then acts on the top of the back key stack according to its type, and
 * asks about quitting only when that stack is empty and there is a root screen.
 */
#include "toolkit/BackKey.h"

#include "core/BackKeyStack.h"
#include "core/ChatWindow.h"
#include "core/Doors.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// The next press of the key finds the open question by this tag.
constexpr int QUIT_TAG = 870214;

void quit() {
    NetworkManager::getInstance()->disconnect();
    Director::getInstance()->end();
}

}  // namespace

void handleBackKey() {
    // Held by reference count, because the press may remove the very object it acts on.
    const RefPtr<Ref> top = backKeyStack().getTop();
    const RefPtr<Screen> root = screens().getRoot();
    // The question lies over everything, also over a room that has opened since.
    if (root && root->findChild(QUIT_TAG)) {
        SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
        root->removeChildByTag(QUIT_TAG);
        return;
    }
    if (auto* button = dynamic_cast<RVKControlButton*>(top.get())) {
        // The guide goes before the click, so one that the click itself opens stays.
        if (root) root->removeChildByTag(DescriptionLayer::TAG);
        button->click();
    } else if (auto* screen = dynamic_cast<Screen*>(top.get())) {
        screen->onBackKey();
    } else if (auto* chat = dynamic_cast<ChatWindow*>(top.get())) {
        chat->pressCloseButton();
    } else if (!top && root) {
        askPlayer(root, text("0111"), quit)->setTag(QUIT_TAG);
    }
}

void handleReturnKey() {
    if (const RefPtr<Alert> alert = dynamic_cast<Alert*>(screens().getLast())) alert->pressOnlyButton();
}

void handleDeveloperKey() {
    if (doors().developerScreens) doors().developerScreens();
}

}  // namespace game
