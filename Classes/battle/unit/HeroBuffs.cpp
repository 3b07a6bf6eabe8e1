#include "battle/unit/HeroBuffs.h"

#include "battle/rules/Reach.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "battle/unit/HeroActions.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "model/EffectNumbers.h"
#include "model/SkillNumbers.h"
#include "model/TerrainNumbers.h"

namespace game {
namespace {

constexpr std::string_view CAST_BREAKERS[] = {"silence", "stun",        "freezing", "nightmare",
                                              "provoke", "highProvoke", "wrath",    "dimensionalMovement"};

// What a terrain sounds like to who steps into it.
struct TerrainSound {
    std::string_view key;
    int effectNo;
    const char* file = nullptr;
};
constexpr TerrainSound TERRAIN_SOUNDS[] = {
    {"TERRAIN1", 219},                        // thorns
    {"TERRAIN2", 161},                        // charged ground
    {"TERRAIN3", 210},                        // thin ice
    {"TERRAIN4", 159, "fx_effect_slow.mp3"},  // mire
    {"TERRAIN5", 208},                        // poison mist
    {"TERRAIN6", 140},                        // thick fog
    {"TERRAIN7", 0, "fx_effect_fire.mp3"},    // lava
};

struct UpgradeSound {
    int skillNo;
    float pitch;
    float pan;
};
constexpr UpgradeSound UPGRADE_SOUNDS[] = {
    {SKILL_FIREBALL, 1.5f, 0}, {SKILL_ICE_CHAINS, 2, 0}, {SKILL_WALL_OF_FIRE, 2, 5}};

void playFreely(const char* file) {
    SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, file, false);
}

bool isSkill(const Buff& buff, int no) {
    return buff.source == Buff::Source::Skill && buff.no == no;
}

bool isSmog(const Buff& buff) {
    return isSkill(buff, SKILL_SMOG) || isSkill(buff, SKILL_RING_OF_SMOG) ||
           (buff.source == Buff::Source::Terrain && buff.no == TERRAIN_THICK_FOG);
}

bool isOtherDimension(const Buff& buff) {
    constexpr int POTION_OF_ANOTHER_DIMENSION = 20135;
    return buff.source == Buff::Source::Item && buff.no == POTION_OF_ANOTHER_DIMENSION;
}

}  // namespace

HeroBuffs::HeroBuffs(Hero& hero) : UnitBuffs(hero), _hero(hero) {}

void HeroBuffs::orderWait() {
    if (BattleField* field = _hero.getField()) field->getHeroActions().wait(&_hero);
}

// Every client walks its own player's hero and hears of the others' steps.
void HeroBuffs::orderWalk(Cell cell) {
    BattleField* field = _hero.getField();
    if (field && _hero.isMine()) field->getHeroActions().sendHero(cell, _hero.getSlotNo(), true);
}

void HeroBuffs::orderCastCancel() {
    if (BattleField* field = _hero.getField()) field->getHeroActions().cancelCast(&_hero);
}

bool HeroBuffs::acceptsBuff(const Buff& buff) const {
    return !_hero.isDead() || buff.isOfSystem();
}

bool HeroBuffs::isCastBrokenBy(const Buff& buff) const {
    const Skill* skill = _hero.getSelectedSkill();
    return skill && skill->getNo() != SKILL_BREAK_FREE && buff.isOneOf(CAST_BREAKERS);
}

void HeroBuffs::onBuffAdded(const Buff& buff, bool refresh) {
    if (refresh) return;
    for (const TerrainSound& sound : TERRAIN_SOUNDS) {
        if (buff.key != sound.key) continue;
        if (sound.effectNo > 0) playEffectSound(sound.effectNo);
        if (sound.file) playFreely(sound.file);
    }
    if (buff.key == "TERRAIN9" && !buff.cell.isNone()) playEffectSound(EFFECT_HEAVY_BLOW);  // a springboard
    if (buff.is("wrath")) {
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_148.mp3", false, 0.9f, 0, 1);
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_165.mp3", false, 0.5f, 0, 1);
    }
}

void HeroBuffs::onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) {
    constexpr int LIBERTY_SOUND = 49;
    constexpr int ARMOR_SOUND = 195;
    if (_hero.isMine()) {
        for (const int skillNo : buff.upgradedSkills) {
            for (const auto& [upgraded, pitch, pan] : UPGRADE_SOUNDS)
                if (upgraded == skillNo)
                    SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_52.mp3", false, pitch, pan, 1);
            if (BattleField* field = _hero.getField()) field->getPanels().markUpgradedSkill(skillNo, true);
        }
    }
    if (buff.no == SKILL_MARK_OF_BLACK_AND_WHITE) SoundManager::playSound(CHANNEL_EFFECT, "fx_skill_94.mp3");
    if (buff.no == SKILL_GROUND_SLAM) SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_31.mp3");
    if (buff.no == SKILL_UNLEASHED_POWER && !refresh) playEffectSound(LIBERTY_SOUND);
    if (isSkill(buff, SKILL_CHARGE) && pictures.third > 0) playEffectSound(ARMOR_SOUND);
    constexpr int STRENGTHENED = 225;
    if (pictures.main == STRENGTHENED) playFreely("fx_buff.mp3");
    if (buff.color == "white" && pictures.main > 0) ++pictures.main;  // has a picture of its own
}

void HeroBuffs::onBuffRemoved(const Buff& buff) {
    if (isOtherDimension(buff)) stayInOtherDimension(0);
    BattleField* field = _hero.getField();
    if (!field || !_hero.isMine()) return;
    for (const int skillNo : buff.upgradedSkills) field->getPanels().markUpgradedSkill(skillNo, false);
    if (isSmog(buff)) field->showSmog(false);
}

void HeroBuffs::onBuffTime(const Buff& buff, float secondsLeft) {
    if (isOtherDimension(buff)) stayInOtherDimension(secondsLeft);
    BattleField* field = _hero.getField();
    if (field && isSmog(buff) && _hero.isMine()) field->showSmog(secondsLeft >= 1.5f);
}

// Whoever is there sees nobody and is seen by nobody. The monsters lose them.
void HeroBuffs::stayInOtherDimension(float secondsLeft) {
    const BattleData* battle = battleData();
    BattleField* field = _hero.getField();
    if (!battle || !field) return;
    const bool isAway = secondsLeft >= (_hero.isMine() ? 0.5f : 1.5f);
    _hero.setInOtherDimension(isAway);
    if (_hero.isMine()) {
        field->showOtherDimension(isAway);
        if (isAway) field->getPanels().removeTargetBox();
        if (isAway && _hero.getTarget()) _hero.setTarget(nullptr);
        for (const auto& [no, monster] : battle->getAllMonsters())
            if (isEnemy(&_hero, monster)) monster->setHidden(isAway);
        for (const auto& [slot, hero] : battle->getAllHeroes())
            if (hero != &_hero) hero->setHidden(isAway);
    } else {
        _hero.setHidden(isAway);
        if (isAway && field->getPanels().getTargetBoxUnit() == &_hero) field->getPanels().removeTargetBox();
    }
    if (!isAway || !battle->isOwner()) return;
    for (const auto& [no, monster] : battle->getAllMonsters())
        if (monster->getTarget() == &_hero) monster->turnToMostHated();
}

void HeroBuffs::tickBuff(const Buff& buff) {
    const BattleData* battle = battleData();
    const UnitId id = _hero.getId();
    const bool burnsEnemies = buff.is("fireArmor") || buff.is("holyArmor");
    const bool hurtsFriends = buff.is("wrath");
    if (!burnsEnemies && !hurtsFriends) {
        report::buffTick(id, buff.key);
        return;
    }
    const std::vector<Unit*> others = burnsEnemies ? battle->getEnemiesOf(id) : battle->getTeamOf(id);
    const std::vector<Unit*> reached = findLivingWithin(_hero.getHalfSize() + 1, others);
    if (burnsEnemies && reached.empty()) return;
    const std::vector<Hit> hits = toHits(reached);
    report::buffTick(id, buff.key, &hits);
    BattleField* field = _hero.getField();
    if (!field || reached.empty()) return;
    if (burnsEnemies) field->getLandings().strikeThroughBuff(id, buff.no, {}, reached);
    if (hurtsFriends) field->getLandings().strikeThroughBuff(id, SKILL_WRATH, {}, {&_hero});
}

void HeroBuffs::obeyBuff(const Buff& buff) {
    if (!buff.is("provoke") && !buff.is("highProvoke")) return;
    const BattleData* battle = battleData();
    const Unit* provoker = battle ? battle->getUnit(buff.sender) : nullptr;
    if (!provoker || provoker->isDead()) return;
    // A way is looked for only when there is none yet; beside its provoker the unit is free to strike.
    const std::vector<Cell>& path = _hero.getPath();
    const bool isOnItsWay = _hero.getState() == UnitState::Walk && !path.empty() && path.back() == provoker->getCell();
    if (!isOnItsWay && !isInRange(1, &_hero, provoker)) orderWalk(provoker->getCell());
}

}  // namespace game
