#pragma once

#include <string>
#include <vector>

#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/CharacterActions.h"
#include "battle/unit/GroundUpdates.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/SharedSimulation.h"
#include "battle/unit/UnitUpdates.h"
#include "model/Item.h"

namespace game {

// A battlefield that only writes down what it is asked for: the function's name and what it was given, units as "C0" or
// "M101", cells as "3:4".
class FakeBattleField : public BattleField,
                        public BattlePanels,
                        public CharacterActions,
                        public MonsterActions,
                        public Landings,
                        public UnitUpdates,
                        public GroundUpdates,
                        public SharedSimulation {
public:
    std::vector<std::string> calls;
    // Whether units find their way.
    bool hasWay = true;
    float normalAtkDt = 0;
    RefPtr<Unit> targetBoxUnit;
    RefPtr<Node> map = Node::create();
    RefPtr<Node> interface = Node::create();
    RefPtr<Node> indicators = Node::create();

    // --- Layers ---
    Node* getBgMapLayer() override { return map; }
    Node* getInterfaceLayer() override { return interface; }
    Node* getIndicatorBgLayer() override { return indicators; }
    int getDepth(float y) override { return static_cast<int>(-y); }

    // --- Who does what there ---
    BattlePanels& getPanels() override { return *this; }
    CharacterActions& getCharacterActions() override { return *this; }
    MonsterActions& getMonsterActions() override { return *this; }
    Landings& getLandings() override { return *this; }
    UnitUpdates& getUpdates() override { return *this; }
    GroundUpdates& getGround() override { return *this; }
    SharedSimulation& getSimulation() override { return *this; }

    // --- Player units ---
    void makeCharacter(BCharacter* character) override { note("makeCharacter", character); }
    void characterActionWait(BCharacter* character) override { note("characterActionWait", character); }
    bool characterSetMovePath(Cell cell, int slot, bool noMarker) override {
        note("characterSetMovePath", cell, slot, noMarker);
        return hasWay;
    }
    void characterActionNormalAttack(BCharacter* character, bool special) override {
        note("characterActionNormalAttack", character, special);
    }
    void characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override {
        note("characterActionCast", character, skill, target, cell);
    }
    void characterActionCastCancel(BCharacter* character) override { note("characterActionCastCancel", character); }
    void characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) override {
        note("characterActionSkill", character, skill, target, cell);
    }
    void characterActionRevival(BCharacter* character, Cell cell) override {
        note("characterActionRevival", character, cell);
    }
    void characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) override {
        note("characterActionTeleport", character, cell, cause, no);
    }
    void characterActionDie(BCharacter* character) override { note("characterActionDie", character); }
    void setNormalAtkDt(float seconds) override { normalAtkDt = seconds; }
    float getNormalAtkDt() override { return normalAtkDt; }

    // --- Monsters ---
    void makeMonster(Monster* monster) override { note("makeMonster", monster); }
    void addMonsterAggro(Monster* monster, BCharacter* character) override {
        note("addMonsterAggro", monster, character);
    }
    void monsterActionWait(Monster* monster) override { note("monsterActionWait", monster); }
    bool monsterSetMovePath(Cell cell, int no, bool wholeGrid) override {
        note("monsterSetMovePath", cell, no, wholeGrid);
        return hasWay;
    }
    void monsterActionNormalAttack(Monster* monster, Cell cell) override {
        note("monsterActionNormalAttack", monster, cell);
    }
    void monsterActionCast(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("monsterActionCast", monster, skill, target, cell);
    }
    void monsterActionCastCancel(Monster* monster) override { note("monsterActionCastCancel", monster); }
    void monsterActionSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("monsterActionSkill", monster, skill, target, cell);
    }
    void monsterActionSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) override {
        note("monsterActionSkill", monster, skill, units);
    }
    void monsterActionAddEffect(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell,
                                int chainLightningCnt) override {
        note("monsterActionAddEffect", monster, skillNo, before, next, cell, chainLightningCnt);
    }
    void monsterActionTeleport(Monster* monster, Cell cell, const std::string& cause, int no) override {
        note("monsterActionTeleport", monster, cell, cause, no);
    }
    void monsterActionDie(Monster* monster) override { note("monsterActionDie", monster); }

    // --- How an action of a unit ended ---
    void characterActionResultCommon(BCharacter* character) override { note("characterActionResultCommon", character); }
    void characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override {
        note("characterActionResultCast", character, skill, target, cell);
    }
    void characterActionResultSkill(BCharacter* character, Skill* skill) override {
        note("characterActionResultSkill", character, skill);
    }
    void monsterActionResultCommon(Monster* monster) override { note("monsterActionResultCommon", monster); }
    void endMonsterFade(Monster* monster) override { note("endMonsterFade", monster); }
    void monsterActionResultCast(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("monsterActionResultCast", monster, skill, target, cell);
    }
    void monsterActionResultSkill(Monster* monster, Skill* skill) override {
        note("monsterActionResultSkill", monster, skill);
    }
    void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Unit>>& hit,
                               bool special) override {
        note("endNormalAttackEffect", effect, hit, special);
    }
    void endSkillEffect(SkillEffect* effect) override { note("endSkillEffect", effect); }
    void actionAddEffectForBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                const std::vector<Unit*>& units) override {
        note("actionAddEffectForBuff", sender, skillNo, cells, units);
    }

    // --- What the server has decided ---
    void updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) override {
        note("updateHp", attacker, unit, beforeHp, changes);
    }
    void updateMp(Unit* attacker, Unit* unit, int beforeMp, int value) override {
        note("updateMp", attacker, unit, beforeMp, value);
    }
    void updateBuff(Unit* unit, Buff* buff) override { note("updateBuff", unit, buff); }
    void removeAllBuff(Unit* unit) override { note("removeAllBuff", unit); }
    void updateRevivalCount(UnitId unit, int count, int price) override {
        note("updateRevivalCount", unit, count, price);
    }
    void updateTileObject(TileObject* object) override { note("updateTileObject", object); }
    void beginIntervalTileAnimation(const std::string& key, float interval, float duration) override {
        note("beginIntervalTileAnimation", key, interval, duration);
    }
    void startSymbol(Unit* unit, const std::string& symbol) override { note("startSymbol", unit, symbol); }

    // --- The shared simulation begins on this client, or goes to another one ---
    void operatingGame() override { note("operatingGame"); }
    void destroyGameSchedule() override { note("destroyGameSchedule"); }

    // --- What is shown around the map ---
    void updateMyUnitBoxOnlyBuff() override { note("updateMyUnitBoxOnlyBuff"); }
    void updateTargetUnitBoxOnlyBuff() override { note("updateTargetUnitBoxOnlyBuff"); }
    void updateMyUnitBoxForOwner() override { note("updateMyUnitBoxForOwner"); }
    Unit* getTargetBoxUnit() override { return targetBoxUnit; }
    void removeTargetUnitBox() override { note("removeTargetUnitBox"); }
    void updateAggroGage(Monster* monster) override { note("updateAggroGage", monster); }
    void makeAggroLayer() override { note("makeAggroLayer"); }
    void updatePartyLayer(int slot) override { note("updatePartyLayer", slot); }
    void updatePartyHp(Unit* unit) override { note("updatePartyHp", unit); }
    void makePartyLayer(const std::vector<int>& newSlots) override { note("makePartyLayer", newSlots); }
    void updateQuickSlot(Item* item) override { note("updateQuickSlot", item); }
    void updateSurrenLayer() override { note("updateSurrenLayer"); }
    void setUpgradeSkillNo(int skillNo, bool upgraded) override { note("setUpgradeSkillNo", skillNo, upgraded); }
    void updateSmogScreen(bool show) override { note("updateSmogScreen", show); }
    void updateOtherDimensionScreen(bool show) override { note("updateOtherDimensionScreen", show); }
    void askToLeave() override { note("askToLeave"); }

    // --- The end ---
    void openRewards(ClearType type, const JsonView& reply) override { note("openRewards", type, reply); }
    void leaveStage() override { note("leaveStage"); }

private:
    static std::string describe(const std::string& text) { return text; }
    static std::string describe(bool value) { return value ? "yes" : "no"; }
    static std::string describe(int value) { return std::to_string(value); }
    static std::string describe(float value) { return std::to_string(value); }
    static std::string describe(UnitId id) { return letterOf(id.type) + std::to_string(id.no); }
    static std::string describe(Cell cell) { return std::to_string(cell.x) + ":" + std::to_string(cell.y); }
    static std::string describe(const Unit* unit) { return unit ? describe(unit->getId()) : "nobody"; }
    static std::string describe(const Skill* skill) { return skill ? std::to_string(skill->getNo()) : "no skill"; }
    static std::string describe(const Item* item) { return std::to_string(item->getSlotNo()); }
    static std::string describe(const Buff* buff) { return buff->kind + "/" + buff->key; }
    static std::string describe(const TileObject* object) { return object->kind + "/" + object->key; }
    static std::string describe(const HpChange& change) { return change.type + std::to_string(change.value); }
    static std::string describe(ClearType type) { return std::to_string(static_cast<int>(type)); }
    // Their effects can't be told apart.
    static std::string describe(const NormalAttackEffect*) { return "attack"; }
    static std::string describe(const SkillEffect*) { return "skill"; }
    static std::string describe(const JsonView&) { return "reply"; }
    template <class T>
    static std::string describe(const std::vector<T>& list) {
        std::string text;
        for (const auto& element : list) text += (text.empty() ? "" : "+") + describe(element);
        return text;
    }
    template <class T>
    static std::string describe(const RefPtr<T>& object) {
        return describe(object.get());
    }

    template <class... T>
    void note(const char* name, const T&... arguments) {
        std::string call = name;
        ((call += " " + describe(arguments)), ...);
        calls.push_back(std::move(call));
    }
};

}  // namespace game
