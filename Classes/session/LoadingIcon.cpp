/*
 * Puts an animated picture on the director's notification node and later fades it out. Both
 * methods find the icon again by its tag, so no pointer is kept between calls, and without a
 * notification node neither does anything.
 */
#include "session/LoadingIcon.h"

#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "lib/Game.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int TAG = 600;
constexpr int CELLS = 5;
constexpr float CELL_TIME = 0.1f;
constexpr Vec2 OFFSET{-4, -8};

Node* currentIcon() {
    Node* stage = Director::getInstance()->getNotificationNode();
    return stage ? stage->findChild(TAG) : nullptr;
}

}  // namespace

void LoadingIcon::show() {
    // Also catches an icon that is still fading, so two never overlap.
    if (Node* old = currentIcon()) old->removeFromParent();
    Node* stage = Director::getInstance()->getNotificationNode();
    if (!stage) return;

    // Five of the six cells are used; at 0.1 seconds each, a round takes half a second.
    const auto cells = cutIntoCells("loading_animation.png", 3, 2, CELLS);
    Sprite* sprite = Sprite::create(cells.front());
    Node* icon = Node::create();
    icon->setContentSize(sprite->getContentSize());
    icon->setTag(TAG);
    icon->setPosition(Director::getInstance()->getVisibleOrigin() + OFFSET);
    sprite->setScale(0.85f);
    sprite->setOpacity(196);
    sprite->runAction(action::repeatForever(action::animate({.frames = cells, .delayPerFrame = CELL_TIME})));
    addAt(icon, sprite, centreOf(icon));
    stage->addChild(icon);
    icon->onEnter();
}

void LoadingIcon::remove() {
    Node* icon = currentIcon();
    if (!icon) return;
    // Calling this again during a fade restarts the wait instead of adding a second removal.
    icon->stopAllActions();
    for (const auto& child : icon->getChildren()) child->runAction(action::fadeOut(0.3f));
    icon->runAction(action::sequence({action::delay(0.3f), action::removeSelf()}));
}

}  // namespace game
