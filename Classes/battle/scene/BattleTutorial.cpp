#include "battle/scene/BattleLayer.h"
#include "core/ConfigManager.h"
#include "engine/action/Action.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// Buffs and the tutorial darken the map so far that it can still be seen.
constexpr int DARK = 160;
constexpr int DARKER = 220;

void fade(Node* layer, float seconds, int opacity) {
    layer->stopAllActions();
    layer->runAction(action::fadeTo(seconds, opacity));
}

// Appears while it rises, and is gone before it reaches the top.
Action* riseThrough(float delay, float height, Action* end) {
    const auto rise = [height] { return action::moveBy(3, {0, height / 4}); };
    return action::sequence({action::delay(delay), action::together({action::fadeIn(3), rise()}), rise(),
                             action::together({action::fadeOut(3), rise()}), end});
}

}  // namespace

void BattleLayer::updateSmogScreen(bool show, bool withText) {
    if (withText && show) {
        showNarration();
    } else if (show != _isSmogShown) {
        fade(_smogLayer, show ? 0.5f : withText ? 0.8f : 0.2f, show ? DARK : 0);
        if (withText)
            for (const auto& line : _smogLayer->getChildren()) fade(line.get(), 0.8f, 0);
    }
    _isSmogShown = show;
}

void BattleLayer::showNarration() {
    const bool isEnd = _tutorialStep == TUTORIAL_END;
    if (isEnd) fade(_smogLayer, 0.5f, DARKER);
    const char* list = isEnd ? "tutorialEndMent" : _tutorialStep == 0 ? "tutorialStartMent" : "";
    const ConfigManager* texts = ConfigManager::getInstance();
    const int lines = texts->getStringSizeFromList(list);
    const Size size = _smogLayer->getContentSize();
    for (int i = 0; i < lines; ++i) {
        Label* line = makeLabel(texts->getStringDataFromListSequentially(list, i), 12, WHITE, SHADOW_LARGE);
        line->setOpacity(0);
        addAt(_smogLayer, line, {size.width / 2, size.height / 8}, ANCHOR_TOP);
        Action* end = isEnd && i == lines - 1 ? action::call([this] { updateTutorialLayer(); }) : nullptr;
        line->runAction(riseThrough(static_cast<float>(i) * 0.7f + 0.2f, size.height, end));
    }
}

void BattleLayer::updateOtherDimensionScreen(bool show) {
    if (show == _isOtherDimensionShown) return;
    _isOtherDimensionShown = show;
    fade(_otherDimensionLayer, show ? 0.25f : 0.1f, show ? DARK : 0);
}

}  // namespace game
