/*
 * Chooses the warnings for a monster's cast by the skill's targeting and puts them on the stage.
 * The glow has one tag and one timer for the whole stage, so a new glow replaces the old one.
 * Alarms are tagged by monster instead, so that breakOff can silence one and leave the others.
 */
#include "battle/scene/CastWarnings.h"

#include "battle/unit/Monster.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "model/EffectNumbers.h"
#include "model/SkillNumbers.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* WARNING = "waringSchedule";
constexpr int Z_WARNING = 400;
constexpr int TAG_WARNING = 2400;
constexpr int ALARM_TAG = 20140918;  // and the monster's number

// The drumbeat of the longest casts gets faster until the blow.
struct Beat {
    float pitch;
    float pause;
};
// The pauses add up to 5 seconds, so the blow sounds 5 seconds after the first beat.
constexpr Beat BEATS[] = {{0.9f, 1.2f}, {0.95f, 1.1f}, {1, 1}, {1.05f, 0.9f}, {1.15f, 0.8f}};
struct Alarm {
    const char* beat;
    const char* blow;
};
constexpr Alarm LIBERTY_ALARM{"fx_effect_12.mp3", "fx_effect_11.mp3"};
constexpr Alarm SHELTER_ALARM{"fx_effect_84.mp3", "fx_skill_110.mp3"};

Action* makeAlarm(const Alarm& alarm) {
    const auto play = [](const char* file, float pitch) {
        // Copies the file and pitch, because the sound is played long after this function has
        // returned.
        return action::call([=] { SoundManager::playSoundWithPitch(CHANNEL_EFFECT, file, false, pitch, 0, 1); });
    };
    std::vector<Action*> sounds;
    for (const auto& [pitch, pause] : BEATS) {
        sounds.push_back(play(alarm.beat, pitch));
        sounds.push_back(action::delay(pause));
    }
    sounds.push_back(play(alarm.blow, 0.8f));
    return action::sequence(sounds);
}

}  // namespace

// Where the blow will fall, so that the players can get away.
void CastWarnings::warnOfCast(Monster* monster, Skill* skill, const Unit* target, Cell cell) {
    const int no = skill->getNo();
    const auto showBoard = [&](BlastBoard::View view) {
        monster->getBlastBoard().show(*skill, monster->getHalfSize(), monster->getCell(), cell, view);
    };
    if (skill->getTargeting() == "ENTIRE") {
        showWarning(skill->getCastTime());
        if (no == SKILL_RAIN_OF_FIRE) {
            showBoard(BlastBoard::View::Ally);
            _stage.runAction(makeAlarm(SHELTER_ALARM), monster->getNo() + ALARM_TAG);
        }
    } else if (skill->getTargeting() == "NON_TARGET" || skill->getTargeting() == "SELF_RANGE") {
        // The omen is heard even by players who don't get to see the marked cells.
        if (no == SKILL_STONE_GAZE) playEffectSound(EFFECT_OMEN);
        // Only who is meant sees it coming.
        if (no != SKILL_STONE_GAZE || (target && target->isMine())) showBoard(BlastBoard::View::Enemy);
    } else {
        // Other kinds of targeting get no warning at all, not even the alarm below.
        return;
    }
    if (no == SKILL_UNLEASHED_POWER) _stage.runAction(makeAlarm(LIBERTY_ALARM), monster->getNo() + ALARM_TAG);
}

void CastWarnings::breakOff(const Monster* monster) {
    const Skill* skill = monster->getSelectedSkill();
    // Needs the monster to be still casting: once that state is cleared, the glow would stay until
    // its own time is up.
    if (skill && skill->getTargeting() == "ENTIRE" && monster->isCasting()) endWarning();
    _stage.stopActionByTag(monster->getNo() + ALARM_TAG);
}

// The edges of the screen glow while a skill that strikes everywhere is being cast.
void CastWarnings::showWarning(float seconds) {
    // Two glows with the same tag would confuse the timer, which looks for one.
    endWarning();
    const Director* director = Director::getInstance();
    Sprite* warning =
        addAt(&_stage, Sprite::create("alert.png"), director->getVisibleOrigin(), ANCHOR_BOTTOM_LEFT, Z_WARNING);
    warning->setTag(TAG_WARNING);
    const Size screen = director->getVisibleSize();
    // Stretched separately in width and height, so that the edges of the picture meet those of the
    // screen.
    warning->setScale(screen.width / warning->getWidth(), screen.height / warning->getHeight());
    warning->setOpacity(100);
    const auto fade = [](int opacity) { return action::ease(Ease::Out, action::fadeTo(0.5f, opacity), 0.5f); };
    warning->runAction(action::repeatForever(action::sequence({fade(200), fade(100)})));
    startWarning(seconds);
}

void CastWarnings::startWarning(float seconds) {
    _stage.unschedule(WARNING);
    // Looks the glow up by its tag when the time comes, since it may have been taken away by then.
    _stage.scheduleOnce(WARNING, seconds, [this](float) {
        Node* warning = _stage.findChild(TAG_WARNING);
        if (!warning) return;
        // The endless pulse has to stop first, or it would work against the fading out.
        warning->stopAllActions();
        warning->runAction(action::sequence({action::fadeOut(0.2f), action::removeSelf()}));
    });
}

void CastWarnings::endWarning() {
    // The timer goes as well, or it could cut short a glow that starts later.
    _stage.unschedule(WARNING);
    _stage.removeChildByTag(TAG_WARNING);
}

}  // namespace game
