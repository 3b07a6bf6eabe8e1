/*
 * Opens the chat window and passes calls on to it. The window is looked up by its tag on the
 * notification node each time, so calls made without one do nothing to it. Whether it is seen
 * depends on the main screen's wish and on the number of covers.
 */
#include "core/ChatWindow.h"

#include "core/Doors.h"
#include "engine/base/Director.h"

namespace game {
namespace {

constexpr int TAG = 8702142;
constexpr int Z_ORDER = 10;

// Covers not yet taken back. After two covers and one release it is 1, and the chat stays hidden.
int covers = 0;
bool isWanted = true;

}  // namespace

void ChatWindow::open() {
    Node* stage = Director::getInstance()->getNotificationNode();
    if (!stage || find() || !doors().chatWindow) return;
    ChatWindow* chat = doors().chatWindow();
    chat->setTag(TAG);
    chat->setAnchorPoint({0, 0});
    chat->setPosition(Director::getInstance()->getVisibleOrigin());
    stage->addChild(chat, Z_ORDER);
    chat->onEnter();
}

ChatWindow* ChatWindow::find() {
    Node* stage = Director::getInstance()->getNotificationNode();
    return stage ? stage->findChild<ChatWindow>(TAG) : nullptr;
}

void ChatWindow::show(bool visible) {
    // Remembered without a window too, and while covered, so that cover() can restore it.
    isWanted = visible;
    if (ChatWindow* chat = find()) chat->setAllVisible(visible && covers == 0);
}

void ChatWindow::cover(bool covered) {
    covers += covered ? 1 : -1;
    show(isWanted);
}

void ChatWindow::moveTo(int preset) {
    if (ChatWindow* chat = find()) chat->updateLocation(preset);
}

void ChatWindow::setView(int mode) {
    if (ChatWindow* chat = find()) chat->updateView(mode);
}

void ChatWindow::forgetLines() {
    if (ChatWindow* chat = find()) chat->clearLines();
}

}  // namespace game
