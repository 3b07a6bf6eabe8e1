// What buffs do to player units only.

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/CharacterActions.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "network/BattleReports.h"

namespace game {
namespace {

// Matched with buff.isOneOf() in isCastBrokenBy(); a buff that is not listed here leaves a running
// cast alone.
constexpr std::string_view CAST_BREAKERS[] = {"silence", "stun",        "freezing", "nightmare",
                                              "provoke", "highProvoke", "wrath",    "dimensionalMovement"};
constexpr int UNBREAKABLE_SKILL = 40;

// What a terrain sounds like to who steps into it.
struct TerrainSound {
    // Number 0 and a null file each mean that there is no such sound. The two are played
    // independently, so TERRAIN4 gives both.
    std::string_view key;
    int effectNo;
    const char* file = nullptr;
};
constexpr TerrainSound TERRAIN_SOUNDS[] = {
    {"TERRAIN1", 219},
    {"TERRAIN2", 161},
    {"TERRAIN3", 210},
    {"TERRAIN4", 159, "fx_effect_slow.mp3"},
    {"TERRAIN5", 208},
    {"TERRAIN6", 140},
    {"TERRAIN7", 0, "fx_effect_fire.mp3"},
};

struct UpgradeSound {
    int skillNo;
    float pitch;
    float pan;
};
constexpr UpgradeSound UPGRADE_SOUNDS[] = {{13, 1.5f, 0}, {14, 2, 0}, {16, 2, 5}};

void playFreely(const char* file) {
    SoundManager::playSoundEffectOnly(CHANNEL_NON_EFFECT, 0, file, false);
}

// The source is compared too, because a number alone does not tell a skill from a terrain or an
// item: 6 is used here for both a skill and a terrain.
bool isSkill(const Buff& buff, int no) {
    return buff.source == Buff::Source::Skill && buff.no == no;
}

bool isSmog(const Buff& buff) {
    return isSkill(buff, 90) || isSkill(buff, 161) || (buff.source == Buff::Source::Terrain && buff.no == 6);
}

bool isOtherDimension(const Buff& buff) {
    return buff.source == Buff::Source::Item && buff.no == 20135;
}

}  // namespace

void BCharacter::orderWait() {
    if (_field) _field->getCharacterActions().characterActionWait(this);
}

// Every client walks its own player's unit and hears of the others' steps.
void BCharacter::orderWalk(Cell cell) {
    if (_field && isMine()) _field->getCharacterActions().characterSetMovePath(cell, getSlotNo(), true);
}

void BCharacter::orderCastCancel() {
    if (_field) _field->getCharacterActions().characterActionCastCancel(this);
}

// The dead take nothing but buffs of the system.
bool BCharacter::acceptsBuff(const Buff& buff) const {
    return !isDead() || buff.isOfSystem();
}

// Without a selected skill there is no cast to break, and skill 40 goes on through all the
// breakers.
bool BCharacter::isCastBrokenBy(const Buff& buff) const {
    return _selectedSkill && _selectedSkill->getNo() != UNBREAKABLE_SKILL && buff.isOneOf(CAST_BREAKERS);
}

void BCharacter::onBuffAdded(const Buff& buff, bool refresh) {
    // A refreshed buff is already at work, so its sounds are not played again.
    if (refresh) return;
    for (const TerrainSound& sound : TERRAIN_SOUNDS) {
        if (buff.key != sound.key) continue;
        if (sound.effectNo > 0) playEffectSound(sound.effectNo);
        if (sound.file) playFreely(sound.file);
    }
    if (buff.key == "TERRAIN9" && !buff.cell.isNone()) playEffectSound(23);
    if (buff.is("wrath")) {
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_148.mp3", false, 0.9f, 0, 1);
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_165.mp3", false, 0.5f, 0, 1);
    }
}

void BCharacter::onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) {
    // Upgrades concern the player's own skill panel, so those of other units neither sound nor
    // show here. onBuffRemoved() takes the same skill numbers back.
    if (isMine()) {
        for (const int skillNo : buff.upgradedSkills) {
            for (const auto& [upgraded, pitch, pan] : UPGRADE_SOUNDS)
                if (upgraded == skillNo)
                    SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_52.mp3", false, pitch, pan, 1);
            if (_field) _field->getPanels().setUpgradeSkillNo(skillNo, true);
        }
    }
    if (buff.no == 94) SoundManager::playSound(CHANNEL_EFFECT, "fx_skill_94.mp3");
    if (buff.no == 96) SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_31.mp3");
    if (buff.no == 155 && !refresh) playEffectSound(49);
    if (isSkill(buff, 6) && pictures.third > 0) playEffectSound(195);
    if (pictures.main == 225) playFreely("fx_buff.mp3");
    // Must come after the test for 225, which means the number before this step: a white buff with
    // 224 becomes 225 here without that sound. The caller's pictures are changed, and 0 stays 0,
    // for no picture.
    if (buff.color == "white" && pictures.main > 0) ++pictures.main;  // has a picture of its own
}

void BCharacter::onBuffRemoved(const Buff& buff) {
    // 0 seconds is below both limits in stayInOtherDimension(), so this always ends the state.
    if (isOtherDimension(buff)) stayInOtherDimension(0);
    if (!isMine() || !_field) return;
    for (const int skillNo : buff.upgradedSkills) _field->getPanels().setUpgradeSkillNo(skillNo, false);
    if (isSmog(buff)) _field->updateSmogScreen(false);
}

void BCharacter::onBuffTime(const Buff& buff, float secondsLeft) {
    if (isOtherDimension(buff)) stayInOtherDimension(secondsLeft);
    // The screen clears shortly before the buff ends: with 2 seconds left it stays, with 1.4 it
    // goes.
    if (isMine() && _field && isSmog(buff)) _field->updateSmogScreen(secondsLeft >= 1.5f);
}

// Whoever is there sees nobody and is seen by nobody. The monsters lose them.
void BCharacter::stayInOtherDimension(float secondsLeft) {
    const BattleData* battle = battleData();
    if (!battle || !_field) return;
    // Other players' units come back a second earlier than one's own. With 1 second left, one's
    // own unit is still away while another's is already seen again.
    _isOtherDimension = secondsLeft >= (isMine() ? 0.5f : 1.5f);
    if (isMine()) {
        _field->updateOtherDimensionScreen(_isOtherDimension);
        if (_isOtherDimension) _field->getPanels().removeTargetUnitBox();
        if (_isOtherDimension && _targetUnit) setTargetUnit(nullptr);
        // One's own unit is the one that sees nobody, so here the others are hidden: enemy
        // monsters, and all characters but itself. In the other branch a single unit vanishes from
        // this client's view. The same calls with false bring them back.
        for (const auto& [no, monster] : battle->getAllMonsters())
            if (BattleLibrary::isEnemy(this, monster)) monster->actionInvisible(_isOtherDimension);
        for (const auto& [slot, character] : battle->getAllCharacters())
            if (character != this) character->actionInvisible(_isOtherDimension);
    } else {
        actionInvisible(_isOtherDimension);
        if (_isOtherDimension && _field->getPanels().getTargetBoxUnit() == this)
            _field->getPanels().removeTargetUnitBox();
    }
    // Only the client that owns the battle makes monsters drop their target, and only while the
    // unit is away; the end of the state does not give the target back.
    if (!_isOtherDimension || !battle->isOwner()) return;
    for (const auto& [no, monster] : battle->getAllMonsters())
        if (monster->getTargetUnit() == this) monster->resetTargetUnit();
}

// Most buffs just report their tick for the unit alone. The armors reach for enemies and wrath for
// the own team, and these reports carry a list of hits.
void BCharacter::tickBuff(const Buff& buff) {
    const BattleData* battle = battleData();
    const bool burnsEnemies = buff.is("fireArmor") || buff.is("holyArmor");
    const bool hurtsFriends = buff.is("wrath");
    if (!burnsEnemies && !hurtsFriends) {
        BattleReports::dotCycle(getId(), buff.key);
        return;
    }
    const std::vector<Unit*> others = burnsEnemies ? battle->getAllEnemy(getId()) : battle->getAllTeam(getId());
    // The reach grows with the unit: a half size of 1 gives 2.
    const std::vector<Unit*> reached = findLivingWithin(getHalfSize() + 1, others);
    // An armor that reaches nobody is not reported at all, whereas wrath still reports its tick
    // with an empty list.
    if (burnsEnemies && reached.empty()) return;
    const std::vector<Hit> hits = toHits(reached);
    BattleReports::dotCycle(getId(), buff.key, &hits);
    if (!_field || reached.empty()) return;
    if (burnsEnemies) _field->getLandings().actionAddEffectForBuff(getId(), buff.no, {}, reached);
    // Wrath shows its effect on the unit that bears it, not on those it reaches, and under the
    // fixed number 154 instead of the buff's own.
    if (hurtsFriends) _field->getLandings().actionAddEffectForBuff(getId(), 154, {}, {this});
}

// Meant to be called again while the buff lasts: when the provoker has moved, the end of the path
// no longer matches its cell and a new way is ordered. A provoker who is dead or gone is ignored.
void BCharacter::obeyBuff(const Buff& buff) {
    if (!buff.is("provoke") && !buff.is("highProvoke")) return;
    const BattleData* battle = battleData();
    const Unit* provoker = battle ? battle->getUnit(buff.sender) : nullptr;
    if (!provoker || provoker->isDead()) return;
    // A way is looked for only when there is none yet; beside its provoker the unit is free to strike.
    const bool isOnItsWay = !_path.empty() && _path.back() == provoker->getCell();
    // orderWalk() does nothing for units of other players, so only the client of the provoked
    // player sends it off.
    if (!isOnItsWay && !BattleLibrary::isExistTargetInCastRange(1, this, provoker)) orderWalk(provoker->getCell());
}

}  // namespace game
