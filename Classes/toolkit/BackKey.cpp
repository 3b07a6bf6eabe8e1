#include "toolkit/BackKey.h"

#include "core/ChatWindow.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "engine/base/Director.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr int QUIT_TAG = 870214;

class QuitQuestion : public AlertDelegate {
public:
    void alertClickedButton(int buttonTag, Alert* alert) override {
        if (buttonTag == Alert::BUTTON_2) {
            NetworkManager::getInstance()->disconnect();
            Director::getInstance()->end();
        }
        alert->removeFromParent();
    }
};

}  // namespace

void handleBackKey() {
    const RefPtr<Ref> top = DataManager::getInstance()->getTopNode();
    if (auto* button = dynamic_cast<RVKControlButton*>(top.get())) {
        button->didClicked();
    } else if (auto* chat = dynamic_cast<ChatWindow*>(top.get())) {
        chat->pressCloseButton();
    } else if (auto* popup = dynamic_cast<Node*>(top.get())) {
        popup->removeFromParent();
    } else {
        static QuitQuestion delegate;
        const Screen* root = DataManager::getInstance()->getRootLayer();
        if (root && !root->findChild(QUIT_TAG)) askPlayer(text("0111"), QUIT_TAG, &delegate);
    }
}

}  // namespace game
