#pragma once

#include <functional>

#include "core/Screen.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class RVKControlButton;

// The menu of a battle slides down from the top: resume, surrender, and what is shown around the map. Its origin is the
// middle of the screen's upper edge.
class BattleMenuLayer : public Screen {
public:
    struct Options {
        // The player goes on, and the menu has slid away.
        std::function<void()> onClickResume;
        // The player wants to give up; false when it is too late for that.
        std::function<bool()> onClickSurrender;
        std::function<void()> onSwitchAggro;
    };
    static BattleMenuLayer* create(Options options) { return make<BattleMenuLayer>(std::move(options)); }
    bool init(Options options);
    void onTouchEnded(Touch* touch) override;
    void onBackKey() override;

    // Makes the handle with which the menu is opened and closed; it hangs from its place.
    static RVKControlButton* makeHandle(std::function<void()> onClick);

protected:
    void build() override;

private:
    // A button that says "ON" or "OFF".
    struct Switch {
        Sprite* lamp = nullptr;
        Label* label = nullptr;
        void set(bool on) const;
    };

    void makeBox();
    Switch addSwitch(float y, const char* textKey, float fontSize, std::function<void()> onClick);
    void slide();
    void close();
    void surrender();
    void updateAggro();
    void updateLocation();

    Options _options;
    bool _isOpen = false;
    Vec2 _rest;
    Node* _box = nullptr;
    Switch _aggro;
    Switch _location;
};

}  // namespace game
