#pragma once

#include "battle/unit/AggroTable.h"
#include "battle/unit/MonsterAi.h"
#include "battle/unit/MonsterPatterns.h"
#include "battle/unit/Unit.h"
#include "constants/Colours.h"

namespace game {

class Job;
class JobSkin;

// A monster in a battle. In an arena, an opponent's hero that the owner's client plays.
class Monster : public Unit {
public:
    // What a blow of the monster, and one against it, is worked out from. The server does that.
    struct Strength {
        int hp = 0;  // before the battle changes them
        int mp = 0;
        int att = 0;
        int criPer = 0;
        int criDmg = 0;
        int pDef = 0;
        int mDef = 0;
        int avoid = 0;
        int recHp = 0;
        int recMp = 0;
    };

    // Makes a monster that is going to fight.
    static Monster* createForBattle(const JsonView& json);
    void setJsonData(const JsonView& json);

    int getNo() const { return _no; }
    bool isMonster() const override { return true; }
    UnitId getId() const override { return {_isOpponent ? UnitType::Hero : UnitType::Monster, _no}; }
    // The name, with "[AI]" behind that of an opponent.
    std::string getName() const override;
    // The family: "BOAR", "GOLEM" ...
    const std::string& getType() const { return _type; }
    int getLevel() const override { return _lv; }
    std::string getImageFileName() const override;
    JsonView getEffectData() const override;
    int getAttackRange() const override { return _attRange; }
    int getAttackSpeed() const override { return _attSpeed; }
    int getCastSpeed() const override { return _castSpeed; }
    int getMoveSpeed() const override { return _moveSpeed; }
    const Strength& getStrength() const { return _strength; }
    int getSight() const;
    // How far from its first cell it walks by itself; 0 never walks at all.
    int getRoam() const { return _roam; }
    Cell getStartCell() const { return _startCell; }
    bool isSummoned() const { return _isSummoned; }
    bool isAi() const { return _isAi; }
    int getSlotNo() const { return _slotNo; }
    // The account that an opponent belongs to.
    int getUserNo() const { return _userNo; }
    Job* getJob() const { return _job; }

    void leaveBattle() override;

    // --- On the map ---
    void loadPictures() override;

    // --- Actions ---
    void attack(Unit* target, Cell cell);
    void die() override;
    // Shows a monster that was dead before it was put on the map.
    void showAsDead();

    // --- AI, on the owner's client ---
    void startAi() override { _ai.startAi(); }
    void endAi() override { _ai.endAi(); }
    MonsterAi& getAi() { return _ai; }
    MonsterPatterns& getPatterns() { return _patterns; }
    // Sends it to a cell; nowhere when that is none.
    void walkTo(Cell cell, bool wholeGrid);

    // --- Whom it hates ---
    AggroTable& getAggro() { return _aggro; }
    const AggroTable& getAggro() const { return _aggro; }
    // The row of a slot; null for who is not in the table, and for an opponent played by this client.
    const AggroRow* findAggro(int slot) const { return _isAi ? nullptr : _aggro.find(slot); }
    // Whoever provokes it, or else the one in sight whom it hates most; null when there is none.
    Unit* findMostHated() const;
    // Turns to whom it hates most.
    void turnToMostHated();

protected:
    Monster();
    ~Monster() override;
    float getBodyScale() const override { return _scale; }
    Color3B getFootBoardColor() const override { return COLOR_RED; }
    const char* getHpBar() const override { return "bar4_"; }
    std::string getLabelText() const override;
    Color3B getLabelColor() const override;
    const std::vector<RefPtr<Skill>>& getSkills() const override { return _skills; }
    bool hasOwnSoundOnly(int skillNo) const override;
    int getMotionCount(const Skill& skill) const override { return skill.getRepeatCount(); }
    void reportCommon() override;
    void reportCast(const Aim& aim) override;
    void reportSkill(Skill* skill) override;

private:
    void readOpponent(const JsonView& json);
    void readPattern(const JsonDocument& pattern);
    int getPictureNo() const;
    void playBlowSound() const;
    // Lets the monster burn out within some seconds.
    void fadeAway(float seconds);
    static bool isOfHeroes();

    int _no = 0;
    int _imgNo = 0;
    std::string _name;
    std::string _type;
    int _lv = 0;
    float _scale = 1;
    int _sight = 0;
    int _roam = 0;
    int _attRange = 0;
    int _attSpeed = 0;
    int _castSpeed = 0;
    int _moveSpeed = 0;
    Strength _strength;
    Cell _startCell{0, 0};
    int _impactFrame = 0;
    bool _isSummoned = false;
    bool _isAi = false;
    bool _isOpponent = false;
    int _slotNo = 0;
    int _userNo = 0;
    RefPtr<Job> _job;
    std::vector<RefPtr<Skill>> _skills;
    JsonDocument _effectData;
    AggroTable _aggro;
    MonsterPatterns _patterns{*this};
    MonsterAi _ai{*this, _patterns};
};

}  // namespace game
