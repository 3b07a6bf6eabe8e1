#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

struct TabOptions {
    std::vector<std::string> labels;
    int chosen = 0;
    // The player has chosen a tab that was not chosen yet.
    std::function<void(int index)> onChoose;
    Size size{54, 16};  // of each tab
    float gap = 5;
    bool isColumn = false;  // one below another
    float fontSize = 8;
    std::string picture = "button15.png";
    std::string chosenPicture = "button15_2.png";
};

// Tabs side by side or one below another, of which one is chosen.
class TabBar : public Node {
public:
    static TabBar* create(TabOptions options);

    bool init(TabOptions options);

    // Chooses a tab from the program, without calling the owner.
    void setChosen(int index);
    int getChosen() const { return _options.chosen; }
    // Switches the tabs off while the answer to the last choice is under way.
    void setTabsEnabled(bool enabled);
    RVKControlButton* getTab(int index) const { return _tabs.at(static_cast<size_t>(index)); }

private:
    void onClickTab(int index);

    TabOptions _options;
    std::vector<RVKControlButton*> _tabs;
};

}  // namespace game
