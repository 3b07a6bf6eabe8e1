#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/rules/AStar.h"
#include "battle/unit/AnimationProtocol.h"
#include "battle/unit/BlastBoard.h"
#include "battle/unit/SkillUse.h"
#include "battle/unit/UnitBars.h"
#include "battle/unit/UnitBuffs.h"
#include "model/Record.h"
#include "model/Skill.h"

namespace game {

class BattleField;

// Whoever stands on the battlefield: a player's character or a monster. It shows itself on a root node that stands on
// its cell and has body, foot board, gauges and effects as children.
//
// What a unit does is decided by the battlefield (`CharacterActions` and `MonsterActions`), which asks it to act; the
// unit plays it and reports the end. Without a battlefield it acts, too, and reports to nobody.
class Unit : public Record, public AnimationProtocol {
public:
    // --- Who it is ---
    virtual UnitId getId() const = 0;
    UnitType getUnitType() const { return getId().type; }
    virtual std::string getName() const = 0;
    // The name as it is written on the screen.
    virtual std::string getLabelText() const { return getName(); }
    virtual Color3B getLabelColor() const { return WHITE; }
    // How the name of its life bar's picture begins.
    virtual const char* getHpBar() const = 0;
    virtual int getLv() const = 0;
    // The portrait's file in the writable directory.
    virtual std::string getImageFileName() const = 0;
    // Whether the unit is that of the player at this device.
    bool isMine() const;
    // What the figure's effects are: "natt" and the like.
    virtual JsonView getEffectData() const = 0;
    // The skill of a number; null when the unit doesn't have it.
    Skill* getSkill(int skillNo) const;

    // --- Where it stands; while it walks, the cell that it enters ---
    Cell getCell() const { return _cell; }
    int getX() const { return _cell.x; }
    int getY() const { return _cell.y; }
    void setUnitPosition(Cell cell) { _cell = cell; }
    // How many cells wide the unit is.
    int getSize() const { return _size; }
    int getHalfSize() const { return _size / 2; }
    // Whether the unit's square of cells covers a cell.
    bool covers(Cell cell) const { return isWithin(cell, _cell, getHalfSize()); }

    // --- How it is ---
    kUnitState getUnitState() const { return _state; }
    void setUnitState(kUnitState state) { _state = state; }
    bool isDead() const { return _state == kUnitState::Dead; }
    // Neither dead nor still getting up.
    bool isOnItsFeet() const { return !isDead() && _state != kUnitState::Revival; }
    int getCurHp() const { return _curHp; }
    int getCurMp() const { return _curMp; }
    int getMaxHpForBattle() const { return _maxHp; }
    void setMaxHpForBattle(int hp) { _maxHp = hp; }
    int getMaxMpForBattle() const { return _maxMp; }
    void setMaxMpForBattle(int mp) { _maxMp = mp; }
    // Sets the hit points and shows them on the gauge.
    void updateHp(int hp);
    void updateMp(int mp);
    bool getIsOtherDimension() const { return _isOtherDimension; }
    void setIsOtherDimension(bool other) { _isOtherDimension = other; }

    // --- Values of the speed and range rules, before its buffs ---
    virtual int getAttRange() const = 0;
    virtual int getAttSpeed() const = 0;
    virtual int getCastSpeed() const = 0;
    virtual int getMoveSpeed() const = 0;
    // The attack speed of the job; 3 for a monster.
    virtual float getAttSpdFactor() const { return 3; }

    // --- What it is about ---
    Unit* getTargetUnit() const { return _targetUnit; }
    virtual void setTargetUnit(Unit* target) { _targetUnit = target; }
    Skill* getSelectedSkill() const { return _selectedSkill; }
    void setSelectedSkill(Skill* skill) { _selectedSkill = skill; }
    // The marks of what it is casting; they go when the cast is over or broken off.
    BlastBoard& getBlastBoard() { return _blastBoard; }
    // The cells that are left to walk, the next one first.
    std::vector<Cell>& getPathList() { return _path; }
    const std::vector<Cell>& getPathList() const { return _path; }
    void setPathList(std::vector<Cell> path) { _path = std::move(path); }
    AStar& getAStar() { return _aStar; }
    // Forgets a unit that is leaving: it is nobody's target any more.
    virtual void forget(const Unit* unit);
    // Forgets all the others, so that units that know each other can go. At the battle's end.
    virtual void leaveBattle();

    // --- Buffs ---
    const BuffList& getBuffList() const { return _buffs->getBuffList(); }
    Buff* findBuff(std::string_view optionKey) const;
    bool hasBuff(std::string_view optionKey) const { return findBuff(optionKey) != nullptr; }
    // The buffs that came with the unit; the battle applies them when it begins.
    JsonDocument& getTempBuffJson() { return _firstBuffs; }
    // Gives and takes them.
    UnitBuffs& getBuffs() { return *_buffs; }

    // --- What stands on the map ---
    Sprite* getParentSprite() const { return _root; }
    Sprite* getTouchBoard() const { return _touchBoard; }
    // Loads the figure's pictures and makes its body.
    virtual void cacheTexture() = 0;
    // Puts the unit with body, foot board and gauge on its cell of a map.
    void standOnMap(Node* map, int zOrder);
    void preloadSoundAndEffect() const;
    // Places the root on the unit's cell.
    void standOnCell();
    void actionInvisible(bool invisible);
    // Lets the unit flash, since it was struck.
    void effectDamage();
    // Sounds that go on until they are stopped, by effect number.
    void setSoundID(int id, int effectNo) { _soundIds[effectNo] = id; }
    // The id of an effect's sound; -1 when there is none.
    int getSoundID(int effectNo) const;

    // --- Actions; the aim is a unit or else a cell ---
    void actionWait();
    // Waits, and forgets where it was going.
    void halt();
    // Walks one step.
    void actionWalk(Cell from, Cell to);
    void actionCast(Skill* skill, Unit* target, Cell cell);
    void castCancel();
    bool isRunningCast() const { return _bars.isRunningCast(); }
    // `units`: whom a skill that strikes several units at once aims at.
    void actionSkill(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units = {});
    // Appears elsewhere. `cause` and `no` tell what took the unit there: "tile", "skill" ..., and its number.
    void actionTeleport(Cell cell, const std::string& cause, int no);
    virtual void actionDie() = 0;
    // Names who hears how the unit's actions end; it says so itself when it leaves.
    void setDelegate(BattleField* field) { _field = field; }
    BattleField* getDelegate() const { return _field; }
    // Starts the unit's AI or follow-up attack.
    virtual void startAI() = 0;
    virtual void endAI() = 0;

    // --- What the use of a skill asks of it ---
    // Calls a function later, unless the unit begins something else before.
    void callAfter(float seconds, std::function<void()> function);
    // Glides to a cell, and then calls the function.
    void goTo(Cell cell, float seconds, std::function<void()> then);
    virtual void onSkillBegan(const Skill&) {}
    // How often its motion fits into the time that a skill takes.
    virtual int getMotionCount(const Skill&) const { return 1; }
    void actionResultSkill(Skill* skill);

protected:
    explicit Unit(std::unique_ptr<UnitBuffs> buffs);
    ~Unit() override;
    // Makes the root node, which only those who go to a battle need.
    void makeRoot();
    // Reads a cell; one outside of the grid is none.
    static void readCell(const JsonView& json, const char* x, const char* y, Cell& cell);

    // --- Where player units and monsters differ ---
    virtual float getBodyScale() const { return 1; }
    virtual Color3B getFootBoardColor() const { return WHITE; }
    virtual const std::vector<RefPtr<Skill>>& getSkills() const = 0;
    // Whether the effects of a skill come from elsewhere, so that the unit only makes its sound.
    virtual bool hasOwnSoundOnly(int skillNo) const = 0;

    // What a cast or an attack is about.
    struct Aim {
        RefPtr<Skill> skill;
        RefPtr<Unit> target;
        Cell cell;

        Cell getCell() const { return target ? target->getCell() : cell; }
    };
    virtual void reportCommon() = 0;
    virtual void reportCast(const Aim& aim) = 0;
    virtual void reportSkill(Skill* skill) = 0;
    virtual void onCastBegan(const Skill&, float) {}
    virtual void onCastEnded() {}

    void stopActions();
    void face(Cell cell);
    // Stops what it does, and turns to what it does next.
    void beginAction(kUnitState state, Cell aim);
    void actionResultCommon();
    void actionNormalAttEffect(Unit* target, Cell cell, bool special, float delay);

private:
    void setTouchBoard();
    void actionResultCast();

protected:
    Cell _cell;
    int _size = 0;
    kUnitState _state = kUnitState::Walk;
    int _curHp = 0;
    int _curMp = 0;
    int _maxHp = 0;
    int _maxMp = 0;
    bool _isOtherDimension = false;
    RefPtr<Unit> _targetUnit;
    RefPtr<Skill> _selectedSkill;
    BlastBoard _blastBoard;
    Aim _aim;
    std::vector<Cell> _path;
    AStar _aStar;
    const std::unique_ptr<UnitBuffs> _buffs;
    JsonDocument _firstBuffs;
    RefPtr<Sprite> _root;
    RefPtr<Sprite> _touchBoard;
    RefPtr<Sprite> _shadow;
    UnitBars _bars{*this};
    SkillUse _skillUse{*this};
    std::map<int, int> _soundIds;
    BattleField* _field = nullptr;
};

}  // namespace game
