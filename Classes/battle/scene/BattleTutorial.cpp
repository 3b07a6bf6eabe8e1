#include <algorithm>

#include "battle/hud/GuideLayer.h"
#include "battle/hud/TalkLayer.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleLayer.h"
#include "core/ConfigManager.h"
#include "engine/action/Action.h"
#include "engine/storage/Settings.h"
#include "network/NetworkManager.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int Z_TUTORIAL = 300;

// Kept on the device, for those who lose the connection.
constexpr const char* LAST_STEP = "tutorialStep";

constexpr int OPENING_TIME = 13000;  // milliseconds of the battle's clock; a touch may shorten it

// Before the boss.
constexpr Cell MEETING_PLACE{53, 36};
constexpr Direction CORNER_OF_HERO = 5;
constexpr Direction CORNER_OF_BOSS = 1;

using Guide = std::vector<GuideStep>;

// `boss` is where it is seen on the screen.
Guide explainAttack(Vec2 boss) {
    Guide steps;
    for (const std::string& text : ConfigManager::getInstance()->getStringList("tutorialGuide1"))
        steps.push_back({GuideStep::Shape::Circle, text, boss, {150, 150}});
    return steps;
}

// The last words point at nothing.
Guide explainPanels(Size screen) {
    const float w = screen.width;
    const float h = screen.height;
    const Rect panels[] = {
        {w - 156, 0, 156, 42},         // skills
        {0, 0, 183, 42},               // items
        {0, h - 55, 149, 55},          // the player's character
        {w - 149, h - 55, 149, 55},    // its target
        {w / 2 - 24, h - 18, 48, 18},  // the clock
        {w / 2 - 36, h - 42, 72, 30},  // the menu
    };
    Guide steps;
    for (const std::string& text : ConfigManager::getInstance()->getStringList("tutorialGuide2")) {
        GuideStep& step = steps.emplace_back(GuideStep{.text = text});
        if (steps.size() > std::size(panels)) continue;
        const Rect& panel = panels[steps.size() - 1];
        step.shape = GuideStep::Shape::Rect;
        step.centre = centreOf(panel);
        step.size = panel.size;
    }
    return steps;
}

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

// --- From step to step ---

void BattleLayer::beginTutorial() {
    int last = isReentry() ? Settings::getInstance()->getInt(LAST_STEP) : 0;
    if (last < TUTORIAL_TALK) {
        _smogLayer->setOpacity(DARKER);
        return;
    }
    const BCharacter* me = _battle->getMyCharacter();
    if (me && me->isDead()) last = std::max<int>(last, TUTORIAL_LAST_WORDS);
    startTickSchedule();
    _camera->updateViewPoint();
    beginTutorialStep(static_cast<TutorialStep>(std::min<int>(last, TUTORIAL_END)));
}

void BattleLayer::beginTutorialStep(TutorialStep step) {
    _tutorialStep = step;
    updateTutorialLayer();
}

void BattleLayer::advanceTutorial() {
    Settings* settings = Settings::getInstance();
    if (settings->getInt(LAST_STEP) != _tutorialStep) {
        settings->setInt(LAST_STEP, _tutorialStep);
        settings->flush();
    }
    switch (_tutorialStep) {
        case TUTORIAL_OPENING:
            updateSmogScreen(true, true);
            _tutorialStep = TUTORIAL_DARKNESS;
            break;
        case TUTORIAL_DARKNESS:
            if (_battle->getClearTime() > OPENING_TIME) endTutorialOpening();
            break;
        case TUTORIAL_START:
            walkIntoTutorial();
            break;
        case TUTORIAL_WALK:
            if (const BCharacter* me = _battle->getMyCharacter(); me && me->getUnitState() == kUnitState::Walk) break;
            startTickSchedule();
            beginTutorialStep(TUTORIAL_TALK);
            break;
        default:
            break;
    }
}

void BattleLayer::endTutorialOpening() {
    updateSmogScreen(false, true);
    _tutorialStep = TUTORIAL_START;
}

// Who comes back to a tutorial may stand there already.
void BattleLayer::walkIntoTutorial() {
    BCharacter* me = _battle->getMyCharacter();
    if (!me) return;
    if (me->getCell() != MEETING_PLACE) characterSetMovePath(MEETING_PLACE, me->getSlotNo(), true);
    _tutorialStep = TUTORIAL_WALK;
}

void BattleLayer::updateTutorialLayer() {
    switch (_tutorialStep) {
        case TUTORIAL_TALK:
            showTutorialTalk("tutorialTalk1", {0, 3});
            break;
        case TUTORIAL_AIM:
            showTutorialGuide(explainAttack(findBossOnScreen()));
            break;
        case TUTORIAL_GUIDE:
            showTutorialGuide(explainPanels(_visibleSize));
            break;
        case TUTORIAL_LAST_WORDS:
            showTutorialTalk("tutorialTalk2", {1});
            break;
        case TUTORIAL_END:
            endTutorial();
            break;
        default:
            break;
    }
}

Vec2 BattleLayer::findBossOnScreen() const {
    const Monster* boss = _battle->getMonster(_battle->getBossNo());
    if (!boss) return {_visibleSize.width / 2 + 120, _visibleSize.height / 2 + 120};
    constexpr Vec2 BODY{0, 20};  // above its cell
    return _bgMapLayer->convertToStageSpace(boss->getParentSprite()->getPosition() + BODY) - _visibleOrigin;
}

void BattleLayer::endTutorial() {
    _tutorialStep = TUTORIAL_OVER;
    endUnitAi();
    unscheduleAll();
    NetworkManager::dungeonClear(-1);
}

// --- Talks and guides ---

void BattleLayer::showTutorialTalk(const char* list, const std::vector<size_t>& myLines) {
    std::vector<TalkLayer::Line> lines;
    for (const std::string& text : ConfigManager::getInstance()->getStringList(list)) {
        if (std::ranges::find(myLines, lines.size()) != myLines.end())
            lines.push_back({_battle->getMyCharacter(), CORNER_OF_HERO, text});
        else
            lines.push_back({_battle->getMonster(_battle->getBossNo()), CORNER_OF_BOSS, text});
    }
    _talkLayer = TalkLayer::create({.lines = std::move(lines),
                                    .endTalkList = [this] { _talkLayer->removeLayer(); },
                                    .didCloseLayer = [this] { onTalkClosed(); }});
    addAt(this, _talkLayer, _visibleOrigin, ANCHOR_BOTTOM_LEFT, Z_TUTORIAL);
}

void BattleLayer::onTalkClosed() {
    std::exchange(_talkLayer, nullptr)->removeFromParent();
    if (_tutorialStep == TUTORIAL_TALK) {
        beginTutorialStep(TUTORIAL_AIM);
    } else if (_tutorialStep == TUTORIAL_LAST_WORDS) {
        _tutorialStep = TUTORIAL_END;
        updateSmogScreen(true, true);
    }
}

void BattleLayer::showTutorialGuide(const std::vector<GuideStep>& steps) {
    _guideLayer = GuideLayer::create({.steps = steps,
                                      .endGuideList = [this] { _guideLayer->removeLayer(); },
                                      .didCloseLayer = [this] { onGuideClosed(); }});
    addAt(this, _guideLayer, _visibleOrigin, ANCHOR_BOTTOM_LEFT, Z_TUTORIAL);
}

void BattleLayer::onGuideClosed() {
    std::exchange(_guideLayer, nullptr)->removeFromParent();
    if (_tutorialStep == TUTORIAL_AIM) {
        _tutorialStep = TUTORIAL_ATTACK;
    } else if (_tutorialStep == TUTORIAL_GUIDE) {
        _tutorialStep = TUTORIAL_FIGHT;
        operatingGame();
    }
}

// --- What darkens the screen ---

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
    const char* list = isEnd ? "tutorialEndMent" : _tutorialStep == TUTORIAL_OPENING ? "tutorialStartMent" : "";
    const std::vector<std::string> lines = ConfigManager::getInstance()->getStringList(list);
    const Size size = _smogLayer->getContentSize();
    for (size_t i = 0; i < lines.size(); ++i) {
        Label* line = makeLabel(lines[i], 12, WHITE, SHADOW_LARGE);
        line->setOpacity(0);
        addAt(_smogLayer, line, {size.width / 2, size.height / 8}, ANCHOR_TOP);
        Action* end = isEnd && i + 1 == lines.size() ? action::call([this] { updateTutorialLayer(); }) : nullptr;
        line->runAction(riseThrough(static_cast<float>(i) * 0.7f + 0.2f, size.height, end));
    }
}

void BattleLayer::updateOtherDimensionScreen(bool show) {
    if (show == _isOtherDimensionShown) return;
    _isOtherDimensionShown = show;
    fade(_otherDimensionLayer, show ? 0.25f : 0.1f, show ? DARK : 0);
}

}  // namespace game
