#include "toolkit/Reveal.h"

#include "core/SoundManager.h"
#include "engine/scene/Node.h"

namespace game {

Action* swingTo(float seconds, float scale) {
    return action::ease(Ease::ElasticOut, action::scaleTo(seconds, scale));
}

Action* playEffect(const char* sound) {
    return action::call([sound] { SoundManager::playSound(CHANNEL_EFFECT, sound); });
}

void flash(Node* node, float after, float seconds, Action* sound) {
    node->setVisible(false);
    node->runAction(
        action::sequence({action::delay(after), action::show(), sound, action::delay(seconds), action::removeSelf()}));
}

void revealAfter(Node* node, float seconds, float from) {
    const float scale = node->getScale();
    node->setVisible(false);
    node->setScale(from * scale);
    node->runAction(action::sequence({action::delay(seconds), action::show(), swingTo(0.5f, scale)}));
}

}  // namespace game
