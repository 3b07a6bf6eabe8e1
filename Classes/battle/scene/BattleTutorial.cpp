/*
 * Leads a new player through the first battle as a chain of steps held in _step. advance() moves
 * the early steps on by time and by the hero's walk; later ones move on when a talk or guide
 * closes, when enough attacks are counted, or when the hero falls. touch() decides for each step
 * whether a touch also reaches the battle as an order. Steps are compared by their order in the
 * enum, and finish() stops the battle and reports it once.
 */
#include "battle/scene/BattleTutorial.h"

#include <algorithm>

#include "battle/hud/GuideLayer.h"
#include "battle/hud/TalkLayer.h"
#include "battle/scene/BattleLayer.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/storage/Settings.h"
#include "network/BattleRequests.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int Z_TUTORIAL = 300;

// Kept on the device, for those who lose the connection.
constexpr const char* LAST_STEP = "tutorialStep";

constexpr int OPENING_TIME = 13000;     // milliseconds of the battle's clock
// Up to this time on the battle's clock, touches in the dark are ignored; after it one touch ends
// the opening, which otherwise ends by itself after OPENING_TIME.
constexpr int SHORTEST_OPENING = 2500;  // for which nobody can skip it by mistake

constexpr int ATTACKS_TO_LEARN = 2;

// Before the boss.
constexpr Cell MEETING_PLACE{53, 36};
constexpr Direction CORNER_OF_HERO = 5;
constexpr Direction CORNER_OF_BOSS = 1;

using Guide = std::vector<GuideStep>;

// `boss` is where it is seen on the screen.
Guide explainAttack(Vec2 boss) {
    Guide steps;
    // Each text gets its own step, all with the same circle around the boss.
    for (const std::string& text : texts().getList("tutorialGuide1"))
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
        {0, h - 55, 149, 55},          // the player's hero
        {w - 149, h - 55, 149, 55},    // its target
        {w / 2 - 24, h - 18, 48, 18},  // the clock
        {w / 2 - 36, h - 42, 72, 30},  // the menu
    };
    Guide steps;
    for (const std::string& text : texts().getList("tutorialGuide2")) {
        // The step is added before the size is read, so the first text belongs to panels[0]. A
        // seventh text makes the size 7, more than the 6 panels, and keeps only its words. The
        // order of the panels must therefore match the order of the texts.
        GuideStep& step = steps.emplace_back(GuideStep{.text = text});
        if (steps.size() > std::size(panels)) continue;
        const Rect& panel = panels[steps.size() - 1];
        step.shape = GuideStep::Shape::Rect;
        step.centre = centreOf(panel);
        step.size = panel.size;
    }
    return steps;
}

constexpr int DARK = 220;

void fade(Node* layer, float seconds, int opacity) {
    // Ends a fade or rise still running, which would otherwise go on changing the layer against
    // the new fade.
    layer->stopAllActions();
    layer->runAction(action::fadeTo(seconds, opacity));
}

// Appears while it rises, and is gone before it reaches the top.
Action* riseThrough(float delay, float height, Action* end) {
    // Three rises of a quarter each take 9 seconds. With a height of 320, a line starting at 40
    // ends at 280. The lambda makes a new action for each of the three.
    const auto rise = [height] { return action::moveBy(3, {0, height / 4}); };
    return action::sequence({action::delay(delay), action::together({action::fadeIn(3), rise()}), rise(),
                             action::together({action::fadeOut(3), rise()}), end});
}

}  // namespace

// --- From step to step ---

void BattleTutorial::begin() {
    // The stored step counts only for someone coming back; a new battle starts at 0, which is
    // OPENING.
    int last = BattleLayer::isReentry() ? Settings::getInstance()->getInt(LAST_STEP) : 0;
    _darkness = coverScreen(&_layer, last < TALK ? DARK : 0, Z_TUTORIAL);
    // Anything before TALK is played again from the opening: _step is still OPENING, and advance()
    // takes it from there.
    if (last < TALK) return;
    const Hero* me = _battle.getMyHero();
    // A hero who is already dead can't learn any more, so the tutorial goes on with the last words
    // at the earliest.
    if (me && me->isDead()) last = std::max<int>(last, LAST_WORDS);
    _layer.startTickSchedule();
    // A stored OVER is lowered to END, so that finish() runs again for a battle that was left
    // after its end.
    beginStep(static_cast<Step>(std::min<int>(last, END)));
}

void BattleTutorial::advance() {
    Settings* settings = Settings::getInstance();
    // Called every frame, so the step is written only when it has changed.
    if (settings->getInt(LAST_STEP) != _step) {
        settings->setInt(LAST_STEP, _step);
        settings->flush();
    }
    if (_step == OPENING) {
        showNarration("tutorialStartMent");
        _step = DARKNESS;
    } else if (_step == DARKNESS && _battle.getClearTime() > OPENING_TIME) {
        endOpening();
    } else if (_step == START) {
        walkToBoss();
    } else if (_step == WALK) {
        const Hero* me = _battle.getMyHero();
        // Stays in WALK until the hero has stopped, so the talk doesn't begin on the way.
        if (me && me->getState() == UnitState::Walk) return;
        _layer.startTickSchedule();
        beginStep(TALK);
    }
}

// Steps without a branch here, such as ATTACK, only become the current one and show nothing.
void BattleTutorial::beginStep(Step step) {
    _step = step;
    if (step == TALK)
        showTalk("tutorialTalk1", {0, 3});
    else if (step == AIM)
        showGuide(explainAttack(findBossOnScreen()));
    else if (step == GUIDE)
        showGuide(explainPanels(Director::getInstance()->getVisibleSize()));
    else if (step == LAST_WORDS)
        showTalk("tutorialTalk2", {1});
    else if (step == END)
        finish();
}

// Returns false for touches that the tutorial keeps; BattleLayer then does nothing more with them.
bool BattleTutorial::touch(Vec2 point) {
    switch (_step) {
        case DARKNESS:
            if (_battle.getClearTime() > SHORTEST_OPENING) endOpening();
            return false;
        case AIM:
            // The monster is tested first, so a touch elsewhere doesn't move the guide on. The
            // touch that the guide accepts is also the first order to attack.
            return _battle.getTouchedMonster(point) && _guideLayer && _guideLayer->touchEnded();
        case ATTACK:
            // Whoever has stopped attacking can begin again.
            return _battle.getTouchedMonster(point) != nullptr;
        case GUIDE:
            if (_guideLayer) _guideLayer->touchEnded();
            return false;
        case END:
            finish();
            return false;
        case START:
        case FIGHT:
            return true;
        default:
            if (_talkLayer) _talkLayer->touchEnded();
            return false;
    }
}

void BattleTutorial::endOpening() {
    fade(_darkness, 0.8f, 0);
    // The lines are faded one by one, which also stops their rise.
    for (const auto& line : _darkness->getChildren()) fade(line.get(), 0.8f, 0);
    _step = START;
}

// Who comes back to a tutorial may stand there already.
void BattleTutorial::walkToBoss() {
    const Hero* me = _battle.getMyHero();
    if (!me) return;
    // If the hero is already at the meeting place no walk is ordered, and advance() leaves WALK at
    // its next call. Without a hero the step stays START and is tried again.
    if (me->getCell() != MEETING_PLACE) _layer.getHeroActions().sendHero(MEETING_PLACE, me->getSlotNo(), true);
    _step = WALK;
}

bool BattleTutorial::countAttack(Hero* me) {
    // Swings outside ATTACK aren't counted. The first makes _attacks 1 and returns false; the
    // second reaches 2, stops the hero and opens the guide.
    if (_step != ATTACK || ++_attacks < ATTACKS_TO_LEARN) return false;
    me->endAi();
    me->wait();
    beginStep(GUIDE);
    return true;
}

void BattleTutorial::onHeroFallen() {
    // The comparison keeps the last words from starting twice, or after the end.
    if (_step < LAST_WORDS) beginStep(LAST_WORDS);
}

void BattleTutorial::onClosed() {
    if (_step < END) finish();
}

void BattleTutorial::finish() {
    // A touch, the end of the narration and the end of the battle can each lead here; only the
    // first gets through.
    if (_step == OVER) return;
    _step = OVER;
    _layer.stopBattle();
    request::dungeonClear(_battle.getRoomNo(), _battle.getClearTime(), -1);
}

// --- What is told ---

void BattleTutorial::showNarration(const char* list, const std::function<void()>& then) {
    const std::vector<std::string> lines = texts().getList(list);
    const Size size = _darkness->getContentSize();
    for (size_t i = 0; i < lines.size(); ++i) {
        Label* line = makeLabel(lines[i], 12, WHITE, SHADOW_LARGE);
        line->setOpacity(0);
        addAt(_darkness, line, {size.width / 2, size.height / 8}, ANCHOR_TOP);
        // Only the last line carries then, so the list needs at least one line for it to be
        // called. Line i starts after 0.2 + 0.7 * i seconds: with three lines the last starts at
        // 1.6 and ends at 10.6.
        Action* end = then && i + 1 == lines.size() ? action::call(then) : nullptr;
        line->runAction(riseThrough(static_cast<float>(i) * 0.7f + 0.2f, size.height, end));
    }
}

void BattleTutorial::showTalk(const char* list, const std::vector<size_t>& myLines) {
    std::vector<TalkLayer::Line> lines;
    for (const std::string& text : texts().getList(list)) {
        // The number of lines so far is the index of the next one: {0, 3} gives the hero the first
        // and the fourth line.
        if (std::ranges::find(myLines, lines.size()) != myLines.end())
            lines.push_back({_battle.getMyHero(), CORNER_OF_HERO, text});
        else
            lines.push_back({_battle.getMonster(_battle.getBossNo()), CORNER_OF_BOSS, text});
    }
    // Closing takes two calls: the end of the list asks the layer to go, and onTalkClosed()
    // removes it once it has closed.
    _talkLayer = TalkLayer::create({.lines = std::move(lines),
                                    .endTalkList = [this] { _talkLayer->removeLayer(); },
                                    .didCloseLayer = [this] { onTalkClosed(); }});
    addAt(&_layer, _talkLayer, Director::getInstance()->getVisibleOrigin(), ANCHOR_BOTTOM_LEFT, Z_TUTORIAL);
}

void BattleTutorial::onTalkClosed() {
    // The pointer is cleared before the next step begins, so touch() can't reach a layer that is
    // gone.
    std::exchange(_talkLayer, nullptr)->removeFromParent();
    if (_step == TALK) {
        beginStep(AIM);
    } else if (_step == LAST_WORDS) {
        // Set directly, since beginStep(END) would finish at once and skip the closing narration.
        _step = END;
        fade(_darkness, 0.5f, DARK);
        showNarration("tutorialEndMent", [this] { finish(); });
    }
}

void BattleTutorial::showGuide(std::vector<GuideStep> steps) {
    _guideLayer = GuideLayer::create({.steps = std::move(steps),
                                      .endGuideList = [this] { _guideLayer->removeLayer(); },
                                      .didCloseLayer = [this] { onGuideClosed(); }});
    addAt(&_layer, _guideLayer, Director::getInstance()->getVisibleOrigin(), ANCHOR_BOTTOM_LEFT, Z_TUTORIAL);
}

void BattleTutorial::onGuideClosed() {
    std::exchange(_guideLayer, nullptr)->removeFromParent();
    // The monsters' simulation starts only once the panels are explained. If the hero has fallen
    // meanwhile, the step is neither of these and stays as it is.
    if (_step == AIM) {
        _step = ATTACK;
    } else if (_step == GUIDE) {
        _step = FIGHT;
        _layer.getSimulation().startSimulation();
    }
}

Vec2 BattleTutorial::findBossOnScreen() const {
    const Director* director = Director::getInstance();
    const Monster* boss = _battle.getMonster(_battle.getBossNo());
    // Without a boss the circle goes to a fixed spot: on a 480 by 320 screen, to 360, 280.
    if (!boss) return Vec2{director->getVisibleSize().width / 2 + 120, director->getVisibleSize().height / 2 + 120};
    constexpr Vec2 BODY{0, 20};  // above its cell
    // The guide layer is placed at the visible origin, so the origin is taken off to get a point
    // within that layer.
    return _layer.getMap()->convertToStageSpace(boss->getRoot()->getPosition() + BODY) - director->getVisibleOrigin();
}

}  // namespace game
