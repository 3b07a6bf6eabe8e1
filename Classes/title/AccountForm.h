#pragma once

#include <functional>
#include <string>

#include "core/Screen.h"
#include "engine/control/EditBox.h"

namespace game {

class RVKControlButton;

// The account pages' common look, which is that of the maker's other games: a white panel with a title and a small
// close button, which the back key presses.
class AccountForm : public Screen, public EditBoxDelegate {
protected:
    AccountForm() = default;

    static constexpr Size PANEL{300, 210};

    bool init(std::function<void()> onClose);

    void makePanel();
    Node* getPanel() const { return _panel; }
    void addHeading(const char* textKey);

    struct FieldOptions {
        std::string placeholder;
        bool isPassword = false;
        int maxLength = 0;
    };
    // Adds a field below the last one.
    EditBox* addField(const FieldOptions& options);
    // Adds a button as large as its picture.
    RVKControlButton* addButton(const std::string& picture, Vec2 place, const std::string& label,
                                std::function<void()> onClick);

private:
    std::function<void()> _onClose;
    Node* _panel = nullptr;
    float _nextField = PANEL.height - 53;
};

}  // namespace game
