#pragma once

#include <functional>
#include <vector>

#include "core/Screen.h"

namespace game {

// The screens that are open, oldest first. The first one carries popups and alerts.
class Screens {
public:
    int add(Screen* screen);
    int remove(Screen* screen);
    // Forgets all screens, and what they wanted of the back key.
    void clear();

    const std::vector<RefPtr<Screen>>& getAll() const { return _screens; }
    Screen* getRoot() const { return _screens.empty() ? nullptr : _screens.front().get(); }
    Screen* getLast() const { return _screens.empty() ? nullptr : _screens.back().get(); }
    // The first one of that role, or null.
    Screen* find(ScreenRole role) const;
    bool isOpen(const Screen* screen) const;
    // Whether the player is in a room, of a party or of the arena.
    bool isRoomOpen() const { return find(ScreenRole::Room) || find(ScreenRole::ArenaRoom); }
    // Calls each of them; those that leave meanwhile are skipped, and those that come.
    void forEach(const std::function<void(Screen&)>& call) const;

    // Lets screens show a change of who the player is or of what waits for them.
    void refreshNews() const;
    // Whether the village, when it is the first screen, takes touches.
    void setVillageTouchable(bool touchable) const;

private:
    std::vector<RefPtr<Screen>> _screens;
};

Screens& screens();

}  // namespace game
