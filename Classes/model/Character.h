#pragma once

#include <map>

#include "model/Record.h"

namespace game {

class Talent;
class Guild;
class Item;
class Job;
class JobSkin;
class Skill;

// A player character as the server describes it.
class Character : public Record {
public:
    Character();
    static Character* create(const JsonView& json = {});
    void setJsonData(const JsonView& json);

    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setUserNo(int no) { _userNo = no; }
    int getUserNo() const { return _userNo; }
    // The character's own copy of its job. Null until the server has told it.
    void setJob(const Job* job);
    Job* getJob() const { return _job; }
    // Gives the job another skin; nothing happens without a job.
    void setJobSkin(int skinNo);
    JobSkin* getJobSkin() const;
    void setLevel(int level) { _lv = level; }
    int getLevel() const { return _lv; }
    void setExp(int64_t exp) { _exp = exp; }
    int64_t getExp() const { return _exp; }
    // The place in the character selection, in a room and in the battle.
    void setSlotNo(int slotNo) { _slotNo = slotNo; }
    int getSlotNo() const { return _slotNo; }
    void setFatigue(int fatigue) { _fatigue = fatigue; }
    int getFatigue() const { return _fatigue; }
    void setArenaTicket(int tickets) { _arenaTicket = tickets; }
    int getArenaTicket() const { return _arenaTicket; }

    void setStr(int value) { _str = value; }
    int getStr() const { return _str; }
    void setWis(int value) { _wis = value; }
    int getWis() const { return _wis; }
    void setAgi(int value) { _agi = value; }
    int getAgi() const { return _agi; }
    void setVit(int value) { _vit = value; }
    int getVit() const { return _vit; }
    int getHp() const { return _hp; }
    int getMp() const { return _mp; }
    int getAttack() const { return _att; }
    float getCriticalChance() const { return _criPer; }
    float getCriticalDamage() const { return _criDmg; }
    int getPhysicalDefence() const { return _pDef; }
    int getMagicDefence() const { return _mDef; }
    float getAvoid() const { return _avoid; }
    int getAttackSpeed() const { return _attSpd; }
    int getCastSpeed() const { return _castSpd; }
    int getMoveSpeed() const { return _moveSpd; }
    int getHpRecovery() const { return _recHp; }
    int getMpRecovery() const { return _recMp; }

    void setSkillPoint(int points) { _skillPoint = points; }
    int getSkillPoint() const { return _skillPoint; }
    void setUsedSkillPoint(int points) { _usedSkillPoint = points; }
    int getUsedSkillPoint() const { return _usedSkillPoint; }
    // The number of the badge that the character wears; 0 is none.
    void setBadge(int no) { _badge = no; }
    int getBadge() const { return _badge; }
    int getHonorPoint() const { return _honorPoint; }
    // When the character was last here, as the server writes it.
    const std::string& getLoginDate() const { return _loginDate; }
    // The guild, which is never null: an empty one, of number 0, is none.
    void setGuild(Guild* guild);
    Guild* getGuild() const { return _guild; }

    void setItemList(std::vector<RefPtr<Item>> items);
    const std::vector<RefPtr<Item>>& getItemList() const { return _items; }
    // Sets the job's skills to this character's levels, from a level list.
    void setActiveSkillList(const std::string& levels);
    void setPassiveSkillList(const std::string& levels);
    const std::vector<RefPtr<Skill>>& getActiveSkillList() const { return _activeSkills; }
    const std::vector<RefPtr<Skill>>& getPassiveSkillList() const { return _passiveSkills; }
    void updateUsedSkillPoint();
    // The chosen talents; an empty slot has number -1.
    void setTalentList(const std::string& numbers);
    const std::vector<RefPtr<Talent>>& getTalentList() const { return _talents; }
    // Forgets all skills and talents; their points can be spent anew.
    void resetSkills();

    void setClearedDungeons(const JsonView& json);
    bool hasCleared(int dungeonNo) const;
    bool hasClearedAll() const;
    bool isChapterOpen(const std::string& difficulty, int chapter) const;
    // The last normal chapter that is open; the packs up to it are needed.
    int getLastOpenChapter() const;

    // The portrait's file in the writable directory; empty without a skin.
    std::string getImageFileName() const;
    std::string getBadgeImageFileName() const { return getBadgeImageFileName(_badge); }
    static std::string getBadgeImageFileName(int badgeNo);

protected:
    ~Character() override;

private:
    std::string _name = "error";
    int _no = 0;
    int _userNo = -1;
    RefPtr<Job> _job;
    int _lv = 0;
    int64_t _exp = 0;
    int _slotNo = 0;
    int _fatigue = 0;
    int _arenaTicket = 0;
    int _str = 0;
    int _wis = 0;
    int _agi = 0;
    int _vit = 0;
    int _hp = 0;
    int _mp = 0;
    int _att = 0;
    float _criPer = 0;
    float _criDmg = 0;
    int _pDef = 0;
    int _mDef = 0;
    float _avoid = 0;
    int _attSpd = 0;
    int _castSpd = 0;
    int _moveSpd = 0;
    int _recHp = 0;
    int _recMp = 0;
    int _skillPoint = 0;
    int _usedSkillPoint = 0;
    int _badge = 0;
    int _honorPoint = 0;
    std::string _loginDate;
    RefPtr<Guild> _guild;
    std::vector<RefPtr<Item>> _items;
    std::vector<RefPtr<Skill>> _activeSkills;
    std::vector<RefPtr<Skill>> _passiveSkills;
    std::vector<RefPtr<Talent>> _talents;
    std::map<int, bool> _clearedDungeons;
};

}  // namespace game
