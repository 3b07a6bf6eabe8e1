/*
 * Stands in for the battlefield and all its helpers, and records each command as one line of text
 * instead of carrying it out. A single object implements the six interfaces, and the accessors
 * hand out that same object, so commands that arrive through different interfaces end up in one
 * list in their true order. Every recording method passes its name and arguments to `note`, which
 * picks a `describe` overload for each argument and appends the line to `calls`. Answers that the
 * caller needs come from public fields, which a test may set beforehand.
 */
#pragma once

#include <string>
#include <vector>

#include "battle/unit/BattleField.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/Hero.h"
#include "battle/unit/HeroActions.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/UnitUpdates.h"
#include "model/Item.h"

namespace game {

// A battlefield that only writes down what it is asked for: the function's name and what it was given, units as "C0" or
// "M101", cells as "3:4".
class FakeBattleField : public BattleField,
                        public BattlePanels,
                        public HeroActions,
                        public MonsterActions,
                        public Landings,
                        public UnitUpdates {
public:
    // One entry for each command, oldest first, with the arguments behind the name and a space
    // before each. Sending the hero in slot 0 to cell 3:4 without a marker gives "sendHero 3:4 0
    // yes". Nothing in this class empties the list.
    std::vector<std::string> calls;
    // Whether units find their way.
    bool hasWay = true;
    // What `getTargetBoxUnit` answers; null unless a test sets it. `removeTargetBox` is only
    // recorded and leaves it as it is.
    RefPtr<Unit> targetBoxUnit;
    // Three separate nodes, created with the fake and held by it, so the accessors below never
    // return null unless a test replaces them.
    RefPtr<Node> map = Node::create();
    RefPtr<Node> interface = Node::create();
    RefPtr<Node> indicators = Node::create();

    // --- Layers ---
    Node* getMap() override { return map; }
    // Plain look-ups like this one leave no entry in `calls`; only commands do.
    Node* getInterfaceLayer() override { return interface; }
    Node* getIndicatorLayer() override { return indicators; }
    // The smaller y is, the greater the depth. The cast cuts off the fraction towards zero: 12.7
    // becomes -12.
    int getDepth(float y) override { return static_cast<int>(-y); }

    // --- Who does what there ---
    BattlePanels& getPanels() override { return *this; }
    HeroActions& getHeroActions() override { return *this; }
    MonsterActions& getMonsterActions() override { return *this; }
    Landings& getLandings() override { return *this; }
    UnitUpdates& getUpdates() override { return *this; }

    // --- Heroes ---
    void makeHero(Hero* hero) override { note("makeHero", hero); }
    void wait(Hero* hero) override { note("wait", hero); }
    // The command is recorded even when `hasWay` is false and the caller is told that there is no
    // way. The hero itself doesn't move in either case.
    bool sendHero(Cell cell, int slot, bool noMarker) override {
        note("sendHero", cell, slot, noMarker);
        return hasWay;
    }
    // Heroes and monsters share several function names, and the entry tells them apart only by the
    // unit behind the name: "attack C0 no" is a hero's, "attack M101 3:4" a monster's.
    void attack(Hero* hero, bool special) override { note("attack", hero, special); }
    // Target and skill may be null here: a cast at a bare cell reads "cast C0 125 nobody 3:4".
    void cast(Hero* hero, Skill* skill, Unit* target, Cell cell) override { note("cast", hero, skill, target, cell); }
    void cancelCast(Hero* hero) override { note("cancelCast", hero); }
    void useSkill(Hero* hero, Skill* skill, Unit* target, Cell cell) override {
        note("useSkill", hero, skill, target, cell);
    }
    void revive(Hero* hero, Cell cell) override { note("revive", hero, cell); }
    void teleport(Hero* hero, Cell cell, const std::string& cause, int no) override {
        note("teleport", hero, cell, cause, no);
    }
    void die(Hero* hero) override { note("die", hero); }

    // --- Monsters ---
    void makeMonster(Monster* monster) override { note("makeMonster", monster); }
    void addMonsterAggro(Monster* monster, Hero* hero) override { note("addMonsterAggro", monster, hero); }
    void wait(Monster* monster) override { note("wait", monster); }
    // Shares `hasWay` with `sendHero`, so heroes and monsters can't be given different answers at
    // the same time.
    bool sendMonster(Cell cell, int no, bool wholeGrid) override {
        note("sendMonster", cell, no, wholeGrid);
        return hasWay;
    }
    void attack(Monster* monster, Cell cell) override { note("attack", monster, cell); }
    void cast(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("cast", monster, skill, target, cell);
    }
    void cancelCast(Monster* monster) override { note("cancelCast", monster); }
    void useSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("useSkill", monster, skill, target, cell);
    }
    // The units are joined by plus signs, as in "useSkill M101 125 C0+C1". An empty list adds
    // nothing after its space, so that entry ends in a blank.
    void useSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) override {
        note("useSkill", monster, skill, units);
    }
    void leap(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell, int chainLightningCnt) override {
        note("leap", monster, skillNo, before, next, cell, chainLightningCnt);
    }
    void teleport(Monster* monster, Cell cell, const std::string& cause, int no) override {
        note("teleport", monster, cell, cause, no);
    }
    void die(Monster* monster) override { note("die", monster); }

    // --- How an action of a unit ended ---
    void onActionEnded(Hero* hero) override { note("onActionEnded", hero); }
    // Nothing follows from the end of a cast here: the skill is not used until a test or the code
    // under test asks for it.
    void onCastEnded(Hero* hero, Skill* skill, Unit* target, Cell cell) override {
        note("onCastEnded", hero, skill, target, cell);
    }
    void onSkillEnded(Hero* hero, Skill* skill) override { note("onSkillEnded", hero, skill); }
    void onActionEnded(Monster* monster) override { note("onActionEnded", monster); }
    void onFaded(Monster* monster) override { note("onFaded", monster); }
    void onCastEnded(Monster* monster, Skill* skill, Unit* target, Cell cell) override {
        note("onCastEnded", monster, skill, target, cell);
    }
    void onSkillEnded(Monster* monster, Skill* skill) override { note("onSkillEnded", monster, skill); }
    // The effect appears only as the word "attack", so the units hit and the last argument have to
    // identify the call: "endNormalAttackEffect attack M101+M102 no".
    void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Combatant>>& hit,
                               bool special) override {
        note("endNormalAttackEffect", effect, hit, special);
    }
    void endSkillEffect(SkillEffect* effect) override { note("endSkillEffect", effect); }
    void strikeThroughBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                           const std::vector<Unit*>& units) override {
        note("strikeThroughBuff", sender, skillNo, cells, units);
    }

    // --- What the server has decided ---
    void updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) override {
        // Only the report is kept; the unit's health stays what it was. Several changes are joined
        // by plus signs, each as its type directly followed by its value.
        note("updateHp", attacker, unit, beforeHp, changes);
    }
    void updateMp(Unit* attacker, Unit* unit, int beforeMp, int value) override {
        note("updateMp", attacker, unit, beforeMp, value);
    }
    void updateBuff(Unit* unit, Buff* buff) override { note("updateBuff", unit, buff); }
    void removeAllBuffs(Unit* unit) override { note("removeAllBuffs", unit); }
    void updateRevivalCount(UnitId unit, int count, int64_t price) override {
        note("updateRevivalCount", unit, count, price);
    }
    void updateTileObject(TileObject* object) override { note("updateTileObject", object); }
    // Floats are written with six decimals, so an interval of 0.5 is expected as "0.500000".
    void letFall(const std::string& key, float interval, float duration) override {
        note("letFall", key, interval, duration);
    }
    void startSymbol(Unit* unit, const std::string& symbol) override { note("startSymbol", unit, symbol); }

    // --- The shared simulation begins on this client, or goes to another one ---
    void startSimulation() override { note("startSimulation"); }
    // Without arguments the entry is the bare name, with no space behind it.
    void stopSimulation() override { note("stopSimulation"); }

    // --- What is shown around the map ---
    void updateMyBuffs() override { note("updateMyBuffs"); }
    void updateTargetBuffs() override { note("updateTargetBuffs"); }
    void updateMyOwnerMark() override { note("updateMyOwnerMark"); }
    Unit* getTargetBoxUnit() override { return targetBoxUnit; }
    void removeTargetBox() override { note("removeTargetBox"); }
    void updateAggroGauge(Monster* monster) override { note("updateAggroGauge", monster); }
    void makeAggroLayer() override { note("makeAggroLayer"); }
    void updatePartyLayer(int slot) override { note("updatePartyLayer", slot); }
    void updatePartyHp(Unit* unit) override { note("updatePartyHp", unit); }
    void makePartyLayer(const std::vector<int>& newSlots) override { note("makePartyLayer", newSlots); }
    void updateQuickSlot(Item* item) override { note("updateQuickSlot", item); }
    void updateSurrenderLayer() override { note("updateSurrenderLayer"); }
    void markUpgradedSkill(int skillNo, bool upgraded) override { note("markUpgradedSkill", skillNo, upgraded); }
    void showSmog(bool show) override { note("showSmog", show); }
    void showOtherDimension(bool show) override { note("showOtherDimension", show); }
    void askToLeave() override { note("askToLeave"); }

    // --- The end ---
    void goOn() override { note("goOn"); }
    // The clear type is written as its number and the reply only as the word "reply", so its
    // content can't be checked through `calls`.
    void openRewards(ClearType type, const JsonView& reply) override { note("openRewards", type, reply); }
    void leaveStage() override { note("leaveStage"); }

private:
    static std::string describe(const std::string& text) { return text; }
    // Without this overload a bool would be promoted to int and read 1 or 0. A string literal
    // would land here too, because a pointer converts to bool before it converts to std::string;
    // text therefore has to be passed as std::string.
    static std::string describe(bool value) { return value ? "yes" : "no"; }
    static std::string describe(int value) { return std::to_string(value); }
    static std::string describe(int64_t value) { return std::to_string(value); }
    static std::string describe(float value) { return std::to_string(value); }
    static std::string describe(UnitId id) { return letterOf(id.type) + std::to_string(id.no); }
    static std::string describe(Cell cell) { return std::to_string(cell.x) + ":" + std::to_string(cell.y); }
    // Pointers to heroes and monsters arrive here by conversion to their base class, which the
    // compiler prefers to the conversion to bool. Null is allowed and has a word of its own.
    static std::string describe(const Combatant* unit) { return unit ? describe(unit->getId()) : "nobody"; }
    static std::string describe(const Skill* skill) { return skill ? std::to_string(skill->getNo()) : "no skill"; }
    // Unlike units and skills, items must not be null; the same holds for the buffs and tile
    // objects below.
    static std::string describe(const Item* item) { return std::to_string(item->getSlotNo()); }
    static std::string describe(const Buff* buff) { return buff->kind + "/" + buff->key; }
    static std::string describe(const TileObject* object) { return object->kind + "/" + object->key; }
    static std::string describe(const HpChange& change) { return change.type + std::to_string(change.value); }
    // A scoped enumeration doesn't convert to int by itself, hence the cast.
    static std::string describe(ClearType type) { return std::to_string(static_cast<int>(type)); }
    // Their effects can't be told apart.
    static std::string describe(const NormalAttackEffect*) { return "attack"; }
    static std::string describe(const SkillEffect*) { return "skill"; }
    static std::string describe(const JsonView&) { return "reply"; }
    template <class T>
    static std::string describe(const std::vector<T>& list) {
        std::string text;
        // The separator goes in front of an element once there is text before it, so two cells
        // become "3:4+3:5".
        for (const auto& element : list) text += (text.empty() ? "" : "+") + describe(element);
        return text;
    }
    template <class T>
    static std::string describe(const RefPtr<T>& object) {
        // Unwraps the pointer and lets its type choose the overload, so lists of held units read
        // just like lists of plain pointers.
        return describe(object.get());
    }

    // Accepts any arguments for which a `describe` overload exists; a command with a new type of
    // argument needs a new overload, or it may silently match a conversion such as the one to
    // bool.
    template <class... T>
    void note(const char* name, const T&... arguments) {
        // The fold below runs from left to right, which keeps the arguments in the order they were
        // given; with none of them it does nothing.
        std::string call = name;
        ((call += " " + describe(arguments)), ...);
        calls.push_back(std::move(call));
    }
};

}  // namespace game
