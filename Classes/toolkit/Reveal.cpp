/*
 * Provides the timed effects with which prizes appear, built as actions that run on the nodes
 * themselves.
 */
#include "toolkit/Reveal.h"

#include "core/SoundManager.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {

void addGlow(Node* parent, Vec2 place, float scale, int opacity, int zOrder) {
    constexpr float SECONDS = 30;
    // The lights turn against each other, each half a turn in 30 seconds.
    for (const float turn : {180.0f, -180.0f}) {
        Sprite* light = addAt(parent, Sprite::create("bg_light.png"), place, ANCHOR_CENTER, zOrder);
        light->setScale(scale);
        light->setOpacity(opacity);
        light->runAction(action::repeatForever(action::rotateBy(SECONDS, turn)));
    }
}

Action* swingTo(float seconds, float scale) {
    return action::ease(Ease::ElasticOut, action::scaleTo(seconds, scale));
}

Action* playEffect(const char* sound) {
    // Keeps the pointer and not a copy of the name, so the string must outlive the action, as a
    // literal does.
    return action::call([sound] { SoundManager::playSound(CHANNEL_EFFECT, sound); });
}

void flash(Node* node, float after, float seconds, Action* sound) {
    node->setVisible(false);
    node->runAction(
        action::sequence({action::delay(after), action::show(), sound, action::delay(seconds), action::removeSelf()}));
}

void revealAfter(Node* node, float seconds, float from) {
    // Read before the node is shrunk, as this is the size it springs back to: 0.8 starts at 0.76
    // and ends at 0.8.
    const float scale = node->getScale();
    node->setVisible(false);
    node->setScale(from * scale);
    node->runAction(action::sequence({action::delay(seconds), action::show(), swingTo(0.5f, scale)}));
}

}  // namespace game
