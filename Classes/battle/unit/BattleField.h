#pragma once

#include <string>
#include <vector>

#include "battle/model/UnitId.h"
#include "core/JsonView.h"
#include "engine/base/Ref.h"

namespace engine {
class Node;
}

namespace game {

class BattlePanels;
class BCharacter;
class GroundUpdates;
class Monster;
class NormalAttackEffect;
class Skill;
class SharedSimulation;
class SkillEffect;
class Unit;
class UnitUpdates;

// The running battle, as units, rules, effects and the relay's receiver know it. Its screen implements it.
class BattleField {
public:
    virtual ~BattleField() = default;

    // --- Layers ---
    // The map; parent of every unit and effect.
    virtual Node* getBgMapLayer() = 0;
    virtual Node* getInterfaceLayer() = 0;
    virtual Node* getIndicatorBgLayer() = 0;
    // The z-order at a height of the map: whoever stands lower is drawn over the others.
    virtual int getDepth(float y) = 0;

    // --- Player units ---
    virtual void makeCharacter(BCharacter* character) = 0;
    virtual void characterActionWait(BCharacter* character) = 0;
    // Sends a character to a cell; false when there is no way.
    virtual bool characterSetMovePath(Cell cell, int slot, bool noMarker) = 0;
    virtual void characterActionNormalAttack(BCharacter* character, bool special) = 0;
    virtual void characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionCastCancel(BCharacter* character) = 0;
    virtual void characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionRevival(BCharacter* character, Cell cell) = 0;
    // Puts a character elsewhere. `cause` and `no` tell what took it there: "tile", "skill" ..., and its number.
    virtual void characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) = 0;
    virtual void characterActionDie(BCharacter* character) = 0;
    // Sets the seconds until the player's unit may strike again.
    virtual void setNormalAtkDt(float seconds) = 0;
    virtual float getNormalAtkDt() = 0;

    // --- Monsters ---
    virtual void makeMonster(Monster* monster) = 0;
    virtual void addMonsterAggro(Monster* monster, BCharacter* character) = 0;
    virtual void monsterActionWait(Monster* monster) = 0;
    virtual bool monsterSetMovePath(Cell cell, int no, bool wholeGrid) = 0;
    virtual void monsterActionNormalAttack(Monster* monster, Cell cell) = 0;
    virtual void monsterActionCast(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionCastCancel(Monster* monster) = 0;
    virtual void monsterActionSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) = 0;
    virtual void monsterActionAddEffect(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell,
                                        int chainLightningCnt) = 0;
    virtual void monsterActionTeleport(Monster* monster, Cell cell, const std::string& cause, int no) = 0;
    virtual void monsterActionDie(Monster* monster) = 0;

    // --- How an action of a unit ended ---
    // A character's wait, step, death, revival or normal attack has ended.
    virtual void characterActionResultCommon(BCharacter* character) = 0;
    virtual void characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionResultSkill(BCharacter* character, Skill* skill) = 0;
    virtual void monsterActionResultCommon(Monster* monster) = 0;
    virtual void endMonsterFade(Monster* monster) = 0;
    virtual void monsterActionResultCast(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionResultSkill(Monster* monster, Skill* skill) = 0;
    virtual void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Unit>>& hit,
                                       bool special) = 0;
    virtual void endSkillEffect(SkillEffect* effect) = 0;
    // Draws what a buff or mark does to others.
    virtual void actionAddEffectForBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                        const std::vector<Unit*>& units) = 0;

    // --- Who applies what the server says ---
    virtual UnitUpdates& getUpdates() = 0;
    virtual GroundUpdates& getGround() = 0;
    virtual SharedSimulation& getSimulation() = 0;

    // --- What is shown around the map ---
    virtual BattlePanels& getPanels() = 0;
    virtual void updateSmogScreen(bool show) = 0;
    virtual void updateOtherDimensionScreen(bool show) = 0;

    // --- The end ---
    enum class ClearType { Dungeon = 1, Altar, Arena };
    // Lays the rewards over the battle; the reply tells what they are asked for with.
    virtual void openRewards(ClearType type, const JsonView& reply) = 0;
    // Takes the battle off the stage.
    virtual void leaveStage() = 0;
};

}  // namespace game
