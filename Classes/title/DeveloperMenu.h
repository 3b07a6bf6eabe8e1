#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "core/PictureSheet.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

struct DeveloperMenuOptions {
    std::function<void()> chooseServer;
    // Another patch counts as the last one now.
    std::function<void()> patchChanged;
};

// Short ways for those who work on the game, at the title of their own builds.
class DeveloperMenu : public Node {
public:
    static DeveloperMenu* create(DeveloperMenuOptions options) { return make<DeveloperMenu>(std::move(options)); }
    bool init(DeveloperMenuOptions options);

    void setEnabled(bool isEnabled);

private:
    void addButton(const char* caption, std::function<void()> onClick);
    void chooseServer();
    void stepBack();
    void toggleSheet();

    DeveloperMenuOptions _options;
    std::vector<RVKControlButton*> _buttons;
    RefPtr<PictureSheet> _sheet;  // while it is loaded
};

}  // namespace game
