#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "battle/model/Buff.h"
#include "battle/model/Direction.h"
#include "battle/model/UnitId.h"
#include "engine/render/Sprite.h"
#include "model/Record.h"
#include "model/Skill.h"

namespace game {

// What a unit is doing.
enum class UnitState { Wait, Walk, Dead, Revival, NormalAttack, Cast, Skill };

// Whoever fights, as the battle's rules see them: who it is, where it stands and how it is.
class Combatant : public Record {
public:
    virtual UnitId getId() const = 0;
    UnitType getUnitType() const { return getId().type; }
    // Whether it acts as a monster. An arena's opponents do, though their ids are those of heroes.
    virtual bool isMonster() const = 0;

    // --- Where it stands; while it walks, the cell that it enters ---
    Cell getCell() const { return _cell; }
    void setCell(Cell cell) { _cell = cell; }
    Direction getDirection() const { return _direction; }
    void setDirection(Direction direction) { _direction = direction; }
    // How many cells wide it is.
    int getSize() const { return _size; }
    int getHalfSize() const { return _size / 2; }
    // Whether its square of cells covers a cell.
    bool covers(Cell cell) const { return isWithin(cell, _cell, getHalfSize()); }

    // --- Where effects meet it ---
    // Its node on the map, which has body, gauges and effects as children.
    Sprite* getRoot() const { return _root; }
    // Remembers a sound that goes on until it is stopped, by the number of its effect.
    void setSoundId(int id, int effectNo) { _soundIds[effectNo] = id; }
    // The id of an effect's sound; -1 when there is none.
    int getSoundId(int effectNo) const;

    // --- How it is ---
    UnitState getState() const { return _state; }
    void setState(UnitState state) { _state = state; }
    bool isDead() const { return _state == UnitState::Dead; }
    // Neither dead nor still getting up.
    bool isOnItsFeet() const { return !isDead() && _state != UnitState::Revival; }
    int getHp() const { return _hp; }
    int getMp() const { return _mp; }
    int getMaxHp() const { return _maxHp; }
    void setMaxHp(int hp) { _maxHp = hp; }
    int getMaxMp() const { return _maxMp; }
    void setMaxMp(int mp) { _maxMp = mp; }
    // Whether it has left for a while to where nobody sees it.
    bool isInOtherDimension() const { return _isInOtherDimension; }
    void setInOtherDimension(bool other) { _isInOtherDimension = other; }
    // The seconds until it may strike again; only the player's own unit rests.
    float getRest() const { return _rest; }
    void setRest(float seconds) { _rest = seconds; }
    void countRest(float dt) { _rest = std::max(0.0f, _rest - dt); }

    // --- Values of the speed and range rules, before its buffs ---
    virtual int getAttackRange() const = 0;
    virtual int getAttackSpeed() const = 0;
    virtual int getCastSpeed() const = 0;
    virtual int getMoveSpeed() const = 0;
    // The attack speed of the job; 3 for a monster.
    virtual float getAttackSpeedFactor() const { return 3; }

    // The skill that it is about to use.
    Skill* getSelectedSkill() const { return _selectedSkill; }
    void setSelectedSkill(Skill* skill) { _selectedSkill = skill; }

    BuffList& getBuffList() { return _buffList; }
    const BuffList& getBuffList() const { return _buffList; }
    Buff* findBuff(std::string_view optionKey) const;
    bool hasBuff(std::string_view optionKey) const { return findBuff(optionKey) != nullptr; }

protected:
    Cell _cell;
    Direction _direction = 1;
    int _size = 0;
    RefPtr<Sprite> _root;
    std::map<int, int> _soundIds;
    UnitState _state = UnitState::Walk;
    int _hp = 0;
    int _mp = 0;
    int _maxHp = 0;
    int _maxMp = 0;
    bool _isInOtherDimension = false;
    float _rest = 0;
    RefPtr<Skill> _selectedSkill;
    BuffList _buffList;
};

}  // namespace game
