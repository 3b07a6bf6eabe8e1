#pragma once

#include "battle/unit/CastBoard.h"
#include "battle/unit/Unit.h"
#include "constants/Colours.h"
#include "model/Character.h"

namespace game {

class Job;

// A player's character in a battle: the player's own, a party member's, or one that the server plays in an arena.
class Hero : public Unit {
public:
    static Hero* create(const JsonView& json = {});
    bool init();

    // Takes in what the battle's detail tells; a part of it changes only that part.
    void readDetail(const JsonView& json);
    // Brings a unit that is on the map already back to where the server has it.
    void readReturn(const JsonView& json);
    // Makes a unit for the village's map, where characters only stand and walk.
    void setVillager(Character* character);

    // What the server tells of the character itself: job, skin, level, skills, base values.
    Character* getCharacter() const { return _character; }
    int getSlotNo() const { return _character->getSlotNo(); }
    Job* getJob() const { return _character->getJob(); }

    bool isMonster() const override { return false; }
    UnitId getId() const override { return {UnitType::Hero, getSlotNo()}; }
    // The name, with "[AI]" behind that of one whom the server plays.
    std::string getName() const override;
    int getLevel() const override { return _character->getLevel(); }
    std::string getImageFileName() const override { return _character->getImageFileName(); }
    JsonView getEffectData() const override;
    // The clothes that it wears; 0 without a job.
    int getSkinNo() const;
    // How far the attack reaches; 0 without a job.
    int getAttackRange() const override;
    int getAttackSpeed() const override { return _character->getAttackSpeed(); }
    int getCastSpeed() const override { return _character->getCastSpeed(); }
    int getMoveSpeed() const override { return _character->getMoveSpeed(); }
    float getAttackSpeedFactor() const override;

    // --- The player behind it ---
    bool isConnected() const { return _isConnected; }
    void setConnected(bool connected) { _isConnected = connected; }
    bool hasLeft() const { return _hasLeft; }
    // Whether their client runs the shared simulation.
    bool isOwner() const { return _isOwner; }
    void setOwner(bool owner) { _isOwner = owner; }
    bool isAi() const { return _isAi; }
    // The seconds until the revival; -1 when none is counting down.
    int getRevivalCount() const { return _revivalCount; }
    void setRevivalCount(int count) { _revivalCount = count; }
    int64_t getDiamond() const { return _diamond; }
    void setDiamond(int64_t diamond) { _diamond = diamond; }
    // Whether they have voted to give the battle up.
    bool votesSurrender() const { return _votesSurrender; }
    void setVotesSurrender(bool vote) { _votesSurrender = vote; }

    // --- What it is about ---
    void setTarget(Unit* target) override;
    void forget(const Unit* unit) override;
    void leaveBattle() override;
    Unit* getFormerTarget() const { return _formerTarget; }
    Cell getTargetCell() const { return _targetCell; }
    void setTargetCell(Cell cell) { _targetCell = cell; }
    // Whether it walks in order to use a skill.
    bool isWalkingToUseSkill() const { return _isWalkingToUseSkill; }
    void setWalkingToUseSkill(bool walk) { _isWalkingToUseSkill = walk; }
    // Whether the next normal attack is a special one, as every third is of those who have learned it.
    bool isNextBlowSpecial() const;
    void countBlow();

    // --- On the map ---
    void loadPictures() override;
    // Likewise, but decodes the pictures beside the frames. The unit stays until then.
    void loadPicturesAhead(std::function<void()> done);
    // Makes the pointer at the screen's edge to one who is outside.
    void makeIndicator();
    Sprite* getIndicator() const { return _indicator; }
    void showIndicator(bool view);
    bool isIndicatorShown() const { return _isIndicatorShown; }
    CastBoard& getCastBoard() { return _castBoard; }

    // --- Actions ---
    void attack(Unit* target, bool special);
    void die() override;
    void revive(Cell cell);
    // The follow-up attack: keeps striking the enemy that the player chose.
    void startAi() override;
    void endAi() override;
    // Plays the job's sound of a name.
    void playVoice(const char* name) const;

protected:
    Hero();
    ~Hero() override;
    const char* getHpBar() const override { return _isConnected ? "bar3_" : "bar5_"; }
    Color3B getLabelColor() const override { return _isConnected ? WHITE : COLOR_SILVER; }
    const std::vector<RefPtr<Skill>>& getSkills() const override { return _character->getActiveSkillList(); }
    bool hasOwnSoundOnly(int skillNo) const override { return skillNo == 0; }
    void reportCommon() override;
    void reportCast(const Aim& aim) override;
    void reportSkill(Skill* skill) override;
    void onCastBegan(const Skill& skill, float seconds) override;
    void onCastEnded() override;
    void onSkillBegan(const Skill& skill) override;

private:
    void readState(const JsonView& json);
    void makeSkillsCheaper();
    void playBlowSound() const;
    void followUp();

    RefPtr<Character> _character;
    bool _isConnected = false;
    bool _hasLeft = false;
    bool _isOwner = false;
    bool _isAi = false;
    int _revivalCount = -1;
    int64_t _diamond = 0;
    bool _votesSurrender = false;
    int _blowCount = 1;
    bool _hasSpecialBlows = false;
    bool _isWalkingToUseSkill = false;
    bool _isIndicatorShown = false;
    RefPtr<Unit> _formerTarget;
    Cell _targetCell;
    RefPtr<Sprite> _indicator;
    CastBoard _castBoard{*this};
    // The large view of the player's own cast.
    RefPtr<Node> _castPanel;
};

}  // namespace game
