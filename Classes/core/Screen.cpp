/*
 * Ties a screen's time on the stage to what all screens share: onEnter adds it to the open
 * screens, takes touches and the back key and covers the chat, and onExit undoes this. The first
 * entry also builds the screen and asks the server; later ones skip both. Waiting starts in
 * waitFor and ends with a message of the same key, with a reconnection or on leaving the stage.
 */
#include "core/Screen.h"

#include <algorithm>

#include "core/BackKeyStack.h"
#include "core/ChatWindow.h"
#include "core/Screens.h"

namespace game {

void Screen::onEnter() {
    screens().add(this);
    setTouchMode(TouchMode::OneByOne);
    setSwallowsTouches(true);
    setTouchEnabled(true);
    Layer::onEnter();
    if (_hidesChat) ChatWindow::cover(true);
    if (_isBuilt) {
        for (const auto& node : _backKeyNodes) backKeyStack().add(node ? node.get() : this);
    } else {
        _isBuilt = true;
        build();
        ask();
    }
}

void Screen::onExit() {
    setTouchEnabled(false);
    // Off the stage it hears no answers.
    stopAllWaiting();
    for (const auto& node : _backKeyNodes) backKeyStack().remove(node ? node.get() : this);
    if (_hidesChat) ChatWindow::cover(false);
    Layer::onExit();
    // This comes last, as the list may hold the last reference.
    screens().remove(this);
}

void Screen::takeBackKey(Node* node) {
    // A reference to itself would keep the screen alive forever, so null stands for it.
    _backKeyNodes.emplace_back(node == this ? nullptr : node);
    backKeyStack().add(node);
}

void Screen::hideChat() {
    if (!_hidesChat && isRunning()) ChatWindow::cover(true);
    _hidesChat = true;
}

void Screen::waitFor(std::string_view key, Control* control) {
    if (control) control->setEnabled(false);
    // The view does not own its text, so the key must outlive the waiting.
    _waiting.push_back({key, control});
}

bool Screen::isWaiting(std::string_view key) const {
    return std::any_of(_waiting.begin(), _waiting.end(), [key](const Waiting& waiting) { return waiting.key == key; });
}

void Screen::stopWaiting(std::string_view key) {
    std::erase_if(_waiting, [key](const Waiting& waiting) {
        if (waiting.key != key) return false;
        if (waiting.control) waiting.control->setEnabled(true);
        return true;
    });
}

void Screen::stopAllWaiting() {
    while (!_waiting.empty()) stopWaiting(_waiting.back().key);
}

void Screen::resume() {
    stopAllWaiting();
    onReconnect();
}

void Screen::receive(const ServerMessage& message) {
    stopWaiting(message.getKey());
    onNetworkCallback(message);
}

}  // namespace game
