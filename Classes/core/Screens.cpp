/*
 * Keeps the open screens in the order in which they entered and holds a reference to each. Lookups
 * search this one list from the front, so the oldest match wins. A screen's end may change the
 * list, so removing and clearing take entries out first and drop the references afterwards.
 */
#include "core/Screens.h"

#include <algorithm>

#include "core/BackKeyStack.h"
#include "core/ChatWindow.h"

namespace game {

Screens& screens() {
    static auto* instance = new Screens();
    return *instance;
}

int Screens::add(Screen* screen) {
    _screens.emplace_back(screen);
    return static_cast<int>(_screens.size());
}

int Screens::remove(Screen* screen) {
    const auto found = std::find(_screens.begin(), _screens.end(), screen);
    if (found != _screens.end()) {
        // The list may hold the last reference, and the screen's end may change the list.
        const RefPtr<Screen> removed = *found;
        _screens.erase(found);
    }
    return static_cast<int>(_screens.size());
}

void Screens::clear() {
    // The references drop at the end of the function, when the list and the back key stack are
    // already empty.
    const auto removed = std::move(_screens);
    _screens.clear();
    backKeyStack().clear();
}

Screen* Screens::find(ScreenRole role) const {
    const auto found = std::find_if(_screens.begin(), _screens.end(),
                                    [role](const auto& screen) { return screen->getRole() == role; });
    return found == _screens.end() ? nullptr : found->get();
}

bool Screens::isOpen(const Screen* screen) const {
    return std::find(_screens.begin(), _screens.end(), screen) != _screens.end();
}

void Screens::forEach(const std::function<void(Screen&)>& call) const {
    // The copy's references keep a screen that closes during the round alive until it is over.
    const std::vector<RefPtr<Screen>> screens = _screens;
    for (const auto& screen : screens)
        if (isOpen(screen)) call(*screen);
}

void Screens::refreshNews() const {
    if (ChatWindow* chat = ChatWindow::find()) chat->refreshNews();
    forEach([](Screen& screen) { screen.refreshNews(); });
}

void Screens::setVillageTouchable(bool touchable) const {
    Screen* root = getRoot();
    if (root && root->getRole() == ScreenRole::Village) root->setVillageTouchable(touchable);
}

}  // namespace game
