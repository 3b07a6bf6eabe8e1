#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// A picture or label that can be chosen, with a look for normal, selected (held) and disabled.
class MenuItem : public Node {
public:
    using Handler = std::function<void(MenuItem*)>;

    static MenuItem* create(Node* normal, Node* selected, Node* disabled, Handler handler);
    static MenuItem* create(const std::string& normal, const std::string& selected, const std::string& disabled,
                            Handler handler);
    static MenuItem* createWithText(const std::string& text, const std::string& font, float size, Handler handler);

    bool init(Node* normal, Node* selected, Node* disabled, Handler handler);

    void setHandler(Handler handler) { _handler = std::move(handler); }
    void setEnabled(bool enabled);
    bool isEnabled() const { return _enabled; }
    void setHighlighted(bool highlighted);
    void activate();

    void setOpacity(int opacity) override;
    void setColor(Color3B color) override;

private:
    void refresh();

    RefPtr<Node> _normal;
    RefPtr<Node> _selected;
    RefPtr<Node> _disabled;
    Handler _handler;
    bool _enabled = true;
    bool _highlighted = false;
};

// Holds items and gives the touch to the one under the finger, also when the finger slides to another.
class Menu : public Node {
public:
    static Menu* create(const std::vector<MenuItem*>& items);

    bool init(const std::vector<MenuItem*>& items);

    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }
    // Places the items in a column, or a row, whose middle is the menu's position.
    void alignVertically(float padding);
    void alignHorizontally(float padding);

    bool isTouchable(Vec2 stagePoint) const override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void onExit() override;

private:
    MenuItem* itemAt(Vec2 stagePoint) const;
    void hold(MenuItem* item);

    RefPtr<MenuItem> _held;
    bool _enabled = true;
};

}  // namespace engine
