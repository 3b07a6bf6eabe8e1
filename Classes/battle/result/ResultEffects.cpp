/*
 * Gives the result panel its entrance effects, each built as a sequence that waits, shows the node
 * and then moves it to its final look. A node's present scale is taken as its goal, so callers
 * must set it before they ask for an effect. Nothing here blocks: the functions return at once and
 * the actions do the rest.
 */
#include "battle/result/ResultEffects.h"

#include <string>
#include <utility>
#include <vector>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/text/Label.h"

namespace game {
namespace {

constexpr float GROW_SECONDS = 0.5f;
constexpr int COUNT_STEPS = 10;
constexpr float COUNT_STEP = 0.1f;

Action* growTo(float scaleX, float scaleY) {
    return action::ease(Ease::ElasticOut, action::scaleTo(GROW_SECONDS, scaleX, scaleY));
}

}  // namespace

void popIn(Node* node, float after) {
    // One scale is read for both directions, so this suits nodes that are scaled evenly.
    const float scale = node->getScale();
    node->setVisible(false);
    node->setScale(0.95f * scale);
    node->runAction(action::sequence({action::delay(after), action::show(), growTo(scale, scale)}));
}

void unfold(Node* node, float after, const char* sound) {
    const float width = node->getScaleX();
    node->setVisible(false);
    node->setScaleX(0);
    node->runAction(action::sequence({action::delay(after), action::show(),
                                      sound ? action::call([sound] { playResultSound(sound); }) : nullptr,
                                      growTo(width, node->getScaleY())}));
}

void fadeInLater(Node* node, float after, float seconds) {
    node->setOpacity(0);
    node->runAction(action::sequence({action::delay(after), action::fadeIn(seconds)}));
}

// Whole-number division makes the steps, and the last one adds the full amount so that no
// remainder is lost. From 100 with 25 to add, a step is 2: the label shows 102, 104 and so on to
// 118, then 125. Below 10 the step is 0, and the number changes only at the end.
void countUp(Label* label, int64_t from, int64_t amount, std::function<void()> done) {
    if (amount == 0) {
        label->setText(std::to_string(from));
        if (done) done();
        return;
    }
    std::vector<Action*> steps;
    for (int step = 1; step <= COUNT_STEPS; ++step) {
        const bool isLast = step == COUNT_STEPS;
        const int64_t value = from + (isLast ? amount : amount / COUNT_STEPS * step);
        steps.push_back(action::delay(COUNT_STEP));
        steps.push_back(action::call([label, value, isLast] {
            label->setText(std::to_string(value));
            label->setColor(isLast ? WHITE : COLOR_YELLOW);
            playResultSound("fx_bingo.mp3");
        }));
    }
    // Comes after the last number, one second after the start.
    if (done) steps.push_back(action::call(std::move(done)));
    label->runAction(action::sequence(steps));
}

void playResultSound(const char* file) {
    SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, file, false);
}

}  // namespace game
