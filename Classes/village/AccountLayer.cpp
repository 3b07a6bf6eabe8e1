/*
 * Shows the stored user id and a button that opens Kakao's dialog about blocking messages. The
 * outcome comes back through two callbacks: success is only logged, while an error is logged and
 * also shown to the player in a message box.
 */
#include "village/AccountLayer.h"

#include "core/Texts.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/storage/Settings.h"
#include "network/VillageRequests.h"
#include "platform/KakaoNativeExtension.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{320, 150};
constexpr Size BUTTON{180, 32};

// Kakao shows the choice and keeps it.
void showMessageBlockDialog() {
    // The callbacks capture nothing of the popup, so they stay valid if it is closed before the
    // dialog answers.
    KakaoNativeExtension::getInstance()->showMessageBlockDialog(
        [] { LOG_INFO("onShowMessageBlockDialogComplete"); },
        [](const std::string& status, const std::string& message) {
            LOG_WARNING("onShowMessageBlockDialogErrorComplete : %s, %s", status.c_str(), message.c_str());
            showMessageBox(message, "onShowMessageBlockDialogErrorComplete");
        });
}

}  // namespace

void AccountLayer::build() {
    makePanel({.size = PANEL, .title = text("account")});
    // Read once while building; a later change of the setting doesn't reach the label.
    addAt(getPanel(), makeLabel(Settings::getInstance()->getText("userId"), 11), {PANEL.width / 2, 95});
    addAt(getPanel(),
          makeButton({.picture = "button3.png",
                      .size = BUTTON,
                      .text = text("accountMessages"),
                      .fontSize = 10,
                      .onClick = showMessageBlockDialog}),
          {PANEL.width / 2, 48});
}

void AccountLayer::onNetworkCallback(const ServerMessage& message) {
    // The popup sends no request of its own; the single entry pairs the dummy data key with the
    // inherited ignore handler.
    static constexpr Reply<AccountLayer> REPLIES[] = {{KEY_GET_DUMMY_DATA, &AccountLayer::ignore}};
    answer(this, REPLIES, message);
}

}  // namespace game
