/*
 * Shows items with up to three looks and turns a touch into the choice of one of them. An item
 * keeps its looks as children and lets `refresh` show the one that fits its flags. The menu finds
 * the item under the finger with `itemAt` and passes it to `hold`, which moves the highlight
 * along. When the finger lifts, the item held at that moment is let go and then activated.
 */
#include "engine/control/Menu.h"

#include <utility>

#include "engine/render/Sprite.h"
#include "engine/text/Label.h"

namespace engine {

// --- Item ---

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, Handler handler) {
    return make<MenuItem>(normal, selected, disabled, std::move(handler));
}

MenuItem* MenuItem::create(const std::string& normal, const std::string& selected, const std::string& disabled,
                           Handler handler) {
    // An empty name means no such look; `refresh` then falls back to the normal one.
    const auto picture = [](const std::string& name) { return name.empty() ? nullptr : Sprite::create(name); };
    return create(picture(normal), picture(selected), picture(disabled), std::move(handler));
}

MenuItem* MenuItem::createWithText(const std::string& text, const std::string& font, float size, Handler handler) {
    return create(Label::create({.text = text, .font = font, .size = size}), nullptr, nullptr, std::move(handler));
}

bool MenuItem::init(Node* normal, Node* selected, Node* disabled, Handler handler) {
    setAnchorPoint({0.5f, 0.5f});
    _normal = normal;
    _selected = selected;
    _disabled = disabled;
    _handler = std::move(handler);
    // The normal look alone gives the item its size; the others are centred on it, whatever their
    // own size.
    if (normal) setContentSize(normal->getContentSize());
    for (Node* look : {normal, selected, disabled}) {
        // The same node may serve as more than one look, but it can be added only once.
        if (!look || look->getParent() == this) continue;
        look->setAnchorPoint({0.5f, 0.5f});
        look->setPosition(getWidth() / 2, getHeight() / 2);
        addChild(look);
    }
    refresh();
    return Node::init();
}

void MenuItem::setEnabled(bool enabled) {
    _enabled = enabled;
    refresh();
}

void MenuItem::setHighlighted(bool highlighted) {
    _highlighted = highlighted;
    refresh();
}

// Runs the handler even when the item is disabled; the menu does that check. The reference and the
// copy let the handler remove the item or replace itself.
void MenuItem::activate() {
    const RefPtr<MenuItem> kept = this;
    if (const Handler handler = _handler) handler(this);
}

// Hidden looks are changed too, so that the item keeps its opacity when its state changes.
void MenuItem::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (const auto& look : {_normal, _selected, _disabled}) {
        if (look) look->setOpacity(opacity);
    }
}

void MenuItem::setColor(Color3B color) {
    Node::setColor(color);
    for (const auto& look : {_normal, _selected, _disabled}) {
        if (look) look->setColor(color);
    }
}

// Disabled comes before highlighted. Looks are compared by pointer, so a node that serves twice
// gets the same answer both times.
void MenuItem::refresh() {
    const Node* shown = _normal;
    if (!_enabled && _disabled) {
        shown = _disabled;
    } else if (_enabled && _highlighted && _selected) {
        shown = _selected;
    }
    for (const auto& look : {_normal, _selected, _disabled}) {
        if (look) look->setVisible(look == shown);
    }
}

// --- Menu ---

Menu* Menu::create(const std::vector<MenuItem*>& items) {
    return make<Menu>(items);
}

bool Menu::init(const std::vector<MenuItem*>& items) {
    setTouchEnabled(true);
    setSwallowsTouches(true);
    for (MenuItem* item : items) {
        if (item) addChild(item);
    }
    return Node::init();
}

void Menu::alignVertically(float padding) {
    // Starts one padding short, as there is one gap fewer than items. Heights 40 and 20 with
    // padding 10 make 70: the top is 35, and the centres land at 15 and -25.
    float height = -padding;
    for (const auto& item : getChildren()) height += item->getHeight() * item->getScaleY() + padding;
    float top = height / 2;
    for (const auto& item : getChildren()) {
        const float itemHeight = item->getHeight() * item->getScaleY();
        item->setPosition(0, top - itemHeight / 2);
        top -= itemHeight + padding;
    }
}

void Menu::alignHorizontally(float padding) {
    // Works as the column does, from left to right: widths 40 and 20 with padding 10 put the
    // centres at -15 and 25.
    float width = -padding;
    for (const auto& item : getChildren()) width += item->getWidth() * item->getScaleX() + padding;
    float left = -width / 2;
    for (const auto& item : getChildren()) {
        const float itemWidth = item->getWidth() * item->getScaleX();
        item->setPosition(left + itemWidth / 2, 0);
        left += itemWidth + padding;
    }
}

// Goes from the last child to the first, so that the later of two overlapping items gets the
// touch. Hidden and disabled items are passed over.
MenuItem* Menu::itemAt(Vec2 stagePoint) const {
    const ChildList children = getChildren();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        auto* item = dynamic_cast<MenuItem*>(child->get());
        if (item && item->isVisible() && item->isEnabled() && item->containsStagePoint(stagePoint)) return item;
    }
    return nullptr;
}

// A touch between the items is not taken, although it lies within the menu.
bool Menu::isTouchable(Vec2 stagePoint) const {
    return _enabled && isVisible() && itemAt(stagePoint);
}

bool Menu::onTouchBegan(Touch* touch) {
    if (!isTouchable(touch->getLocation())) return false;
    hold(itemAt(touch->getLocation()));
    return true;
}

void Menu::onTouchMoved(Touch* touch) {
    hold(itemAt(touch->getLocation()));
}

void Menu::onTouchEnded(Touch* touch) {
    // A menu that was disabled during the touch chooses nothing.
    hold(_enabled ? itemAt(touch->getLocation()) : nullptr);
    // The item is kept and the highlight removed before the handler runs, as the handler may take
    // the whole menu away. Nothing of the menu is used after that call.
    const RefPtr<MenuItem> item = _held;
    hold(nullptr);
    if (item) item->activate();
}

void Menu::onTouchCancelled(Touch*) {
    hold(nullptr);
}

void Menu::onExit() {
    // Without this the item would still be highlighted when the menu comes back.
    hold(nullptr);
    Node::onExit();
}

// Keeps at most one item highlighted: the old one is reset before the new one is set.
void Menu::hold(MenuItem* item) {
    if (item == _held) return;
    if (_held) _held->setHighlighted(false);
    _held = item;
    if (_held) _held->setHighlighted(true);
}

}  // namespace engine
