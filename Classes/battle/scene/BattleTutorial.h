#pragma once

#include <functional>
#include <vector>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class ColorLayer;
}

namespace game {

class Hero;
class BattleData;
class BattleLayer;
class GuideLayer;
class TalkLayer;
struct GuideStep;

// The first battle of a new player: the boss waits while they learn to fight, and wins.
class BattleTutorial {
public:
    BattleTutorial(BattleLayer& layer, const BattleData& battle) : _layer(layer), _battle(battle) {}

    // Begins, or goes on where the player has left it.
    void begin();
    // Goes on by itself, every frame.
    void advance();
    // Hears of a touch; whether it is an order, too.
    bool touch(Vec2 point);
    // Whether everything is explained: the monsters fight, and the panels can be used.
    bool isFighting() const { return _step == FIGHT; }
    // Counts a swing of the player's hero; true when there were enough, and it has been stopped.
    bool countAttack(Hero* me);
    void onHeroFallen();
    // The battle is decided.
    void onClosed();

private:
    enum Step {
        OPENING,
        DARKNESS,
        START,
        WALK,
        TALK,
        AIM,  // only a touch on a monster counts
        ATTACK,
        GUIDE,
        FIGHT,
        LAST_WORDS,
        END,
        OVER,
    };

    void beginStep(Step step);
    void endOpening();
    void walkToBoss();
    void finish();

    // Lets lines rise through the dark; `then` follows the last one.
    void showNarration(const char* list, const std::function<void()>& then = {});
    // The player's hero speaks those of the lines, the boss the others.
    void showTalk(const char* list, const std::vector<size_t>& myLines);
    void onTalkClosed();
    void showGuide(std::vector<GuideStep> steps);
    void onGuideClosed();
    Vec2 findBossOnScreen() const;

    BattleLayer& _layer;
    const BattleData& _battle;
    Step _step = OPENING;
    int _attacks = 0;
    ColorLayer* _darkness = nullptr;
    TalkLayer* _talkLayer = nullptr;
    GuideLayer* _guideLayer = nullptr;
};

}  // namespace game
