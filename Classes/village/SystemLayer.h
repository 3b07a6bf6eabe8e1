#pragma once

#include <functional>
#include <string>
#include <vector>

#include "toolkit/Popup.h"

namespace engine {
class Control;
}

namespace game {

// The player's settings: messages and sound, news and help, and the ways out of the village.
class SystemLayer : public Popup {
public:
    static SystemLayer* create() { return make<SystemLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void onClickClose() override;

private:
    // --- What it shows ---
    void addSwitches(Node* box);
    void addHelp(Node* box);
    void addWays();
    void addWay(Vec2 place, const std::string& icon, const std::string& label, std::function<void()> onClick);

    // --- What the player does ---
    void openNotices();
    void changeCharacter();
    void leaveVillage();

    void onRecommendInfo(const ServerMessage& message);

    std::vector<Control*> _controls;
    bool _isLeaving = false;
};

}  // namespace game
