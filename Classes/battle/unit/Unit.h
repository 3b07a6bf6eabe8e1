#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/unit/BlastBoard.h"
#include "battle/unit/Figure.h"
#include "battle/unit/SkillUse.h"
#include "battle/unit/UnitBars.h"
#include "battle/unit/UnitBuffs.h"

namespace game {

class BattleField;

// Whoever stands on the battlefield: a hero or a monster. It shows itself on a root node that stands on
// its cell and has body, foot board, gauges and effects as children.
//
// What a unit does is decided by the battlefield (`HeroActions` and `MonsterActions`), which asks it to act; the
// unit plays it and reports the end. Without a battlefield it acts, too, and reports to nobody.
class Unit : public Figure {
public:
    // --- Who it is ---
    virtual std::string getName() const = 0;
    // The name as it is written on the screen.
    virtual std::string getLabelText() const { return getName(); }
    virtual Color3B getLabelColor() const { return WHITE; }
    // How the name of its life bar's picture begins.
    virtual const char* getHpBar() const = 0;
    virtual int getLevel() const = 0;
    // The portrait's file in the writable directory.
    virtual std::string getImageFileName() const = 0;
    // Whether the unit is that of the player at this device.
    bool isMine() const;
    // What the figure's effects are: "natt" and the like.
    virtual JsonView getEffectData() const = 0;
    // The skill of a number; null when the unit doesn't have it.
    Skill* getSkill(int skillNo) const;

    // --- How it is ---
    // Sets the hit points and shows them on the gauge.
    void updateHp(int hp);
    void updateMp(int mp);

    // --- What it is about ---
    Unit* getTarget() const { return _target; }
    virtual void setTarget(Unit* target) { _target = target; }
    // The marks of what it is casting; they go when the cast is over or broken off.
    BlastBoard& getBlastBoard() { return _blastBoard; }
    // The cells that are left to walk, the next one first.
    std::vector<Cell>& getPath() { return _path; }
    const std::vector<Cell>& getPath() const { return _path; }
    void setPath(std::vector<Cell> path) { _path = std::move(path); }
    // Forgets a unit that is leaving: it is nobody's target any more.
    virtual void forget(const Unit* unit);
    // Forgets all the others, so that units that know each other can go. At the battle's end.
    virtual void leaveBattle();

    // --- Buffs ---
    // The buffs that came with the unit; the battle applies them when it begins.
    JsonDocument& getFirstBuffs() { return _firstBuffs; }
    // Gives and takes them.
    UnitBuffs& getBuffs() { return *_buffs; }
    // Who provokes it; null when nobody does.
    Unit* findProvoker() const;
    // Breaks off its concentration, as whatever it does next does.
    void endConcentration();

    // --- What stands on the map ---
    Sprite* getFootBoard() const { return _footBoard; }
    // Loads the figure's pictures and makes its body.
    virtual void loadPictures() = 0;
    // Puts the unit with body, foot board and gauge on its cell of a map.
    void standOnMap(Node* map, int zOrder);
    void preloadEffects() const;
    // Places the root on the unit's cell.
    void standOnCell();
    // Another client knows better where it stands.
    void correctCell(Cell cell);
    void setHidden(bool invisible);
    // Lets the unit flash, since it was struck.
    void showBlow();

    // --- Actions; the aim is a unit or else a cell ---
    void wait();
    // Waits, and forgets where it was going.
    void halt();
    // Walks one step.
    void walk(Cell from, Cell to);
    void cast(Skill* skill, Unit* target, Cell cell);
    void cancelCast();
    bool isCasting() const { return _bars.isCasting(); }
    // `units`: whom a skill that strikes several units at once aims at.
    void useSkill(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units = {});
    // Appears elsewhere. `cause` and `no` tell what took the unit there: "tile", "skill" ..., and its number.
    void teleport(Cell cell, const std::string& cause, int no);
    virtual void die() = 0;
    // Names who hears how the unit's actions end; it says so itself when it leaves.
    void setField(BattleField* field) { _field = field; }
    BattleField* getField() const { return _field; }
    // Starts the unit's AI or follow-up attack.
    virtual void startAi() = 0;
    virtual void endAi() = 0;

    // --- What the use of a skill asks of it ---
    // Calls a function later, unless the unit begins something else before.
    void callAfter(float seconds, std::function<void()> function);
    // Glides to a cell, and then calls the function.
    void goTo(Cell cell, float seconds, std::function<void()> then);
    virtual void onSkillBegan(const Skill&) {}
    // How often its motion fits into the time that a skill takes.
    virtual int getMotionCount(const Skill&) const { return 1; }
    void endSkill(Skill* skill);

protected:
    explicit Unit(std::unique_ptr<UnitBuffs> buffs);
    ~Unit() override;
    // Makes the root node, which only those who go to a battle need.
    void makeRoot();
    // Reads a cell; one outside of the grid is none.
    static void readCell(const JsonView& json, const char* x, const char* y, Cell& cell);

    // --- Where heroes and monsters differ ---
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
    void beginAction(UnitState state, Cell aim);
    void endAction();
    void sendBlow(Unit* target, Cell cell, bool special, float delay);

private:
    void makeFootBoard();
    void settle();
    void endCast();

protected:
    RefPtr<Unit> _target;
    BlastBoard _blastBoard;
    Aim _aim;
    std::vector<Cell> _path;
    const std::unique_ptr<UnitBuffs> _buffs;
    JsonDocument _firstBuffs;
    RefPtr<Sprite> _footBoard;
    RefPtr<Sprite> _shadow;
    UnitBars _bars{*this};
    SkillUse _skillUse{*this};
    BattleField* _field = nullptr;

private:
    bool _isStriding = false;  // the walking motion runs
};

}  // namespace game
