#pragma once

#include "model/Record.h"
#include "model/SkillNumbers.h"

namespace game {

// A skill of a job or a monster. What it costs and does at each level stands in its level table.
class Skill : public Record {
public:
    // What a skill costs and does at one level, with all that the server tells about it.
    struct Level {
        int lv = 0;
        int needMana = 0;  // holds over the one in `data` when something made the skill cheaper
        JsonDocument data;
    };

    static Skill* create(const JsonView& json = {});
    static Skill* clone(const Skill& other);
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    // Whether whoever uses the skill runs at the target.
    bool isCharge() const { return _no == SKILL_CHARGE || _no == SKILL_RAM; }
    // The job that can learn the skill; 0 is every job.
    void setUseJob(int jobNo) { _useJob = jobNo; }
    int getUseJob() const { return _useJob; }
    // The kind of skill: "ACTIVE" or "PASSIVE".
    void setType(const std::string& type) { _type = type; }
    const std::string& getType() const { return _type; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    // The level that the character has learned; 0 is none.
    void setLevel(int level) { _lv = level; }
    int getLevel() const { return _lv; }
    int getMaxLevel() const { return _maxLv; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }
    void setLevels(const JsonView& levels);
    const std::vector<Level>& getLevels() const { return _levels; }
    void setEffectData(const JsonDocument& data) { _effectData = data; }
    const JsonDocument& getEffectData() const { return _effectData; }
    // How many jumps a running chain skill has left.
    void setChainLightningCount(int count) { _chainLightningCnt = count; }
    int getChainLightningCount() const { return _chainLightningCnt; }
    void setAnimationNo(int no) { _animationNo = no; }
    int getAnimationNo() const { return _animationNo; }
    int getImpactFrame() const { return _impactFrame; }
    void setMotionSeconds(float speed) { _motionSeconds = speed; }
    float getMotionSeconds() const { return _motionSeconds; }
    // How the skill is aimed: "TARGET", "NON_TARGET", "SELF", "SELF_RANGE" or "ENTIRE".
    void setTargeting(const std::string& targeting) { _targeting = targeting; }
    const std::string& getTargeting() const { return _targeting; }
    // Whom the skill strikes: "ENEMY", "TEAM" or "ALL".
    void setTargetType(const std::string& type) { _targetType = type; }
    const std::string& getTargetType() const { return _targetType; }

    // --- From the level table, for the skill's level ---
    int getManaCost() const;
    float getCastTime() const { return findMember("castTime").asFloat(); }
    float getCoolTime() const { return findMember("coolTime").asFloat(); }
    int getRange() const { return findMember("range").asInt(); }
    int getFullChainLightningCount() const { return findMember("chainLightningCnt").asInt(); }
    int getBlastRange() const { return findOption("blastRange").asInt(); }
    int getRepeatCount() const { return findOption("repeatCnt").asInt(1); }
    // Whether the skill makes the others cheaper, and by how many percent.
    bool makesSkillsCheaper() const { return static_cast<bool>(findOption("key", CHEAPER_SKILLS)); }
    int getValue() const { return findOption("value", CHEAPER_SKILLS).asInt(); }
    // What the server tells of the skill's level; null for a skill that is not learned.
    JsonView getCurrentLevelData() const;

    // Replaces the entry of a level.
    void updateLevel(const JsonView& entry);
    // Makes every level cheaper by some percent.
    void makeCheaper(int percent);

    std::string getTypeName() const;
    std::string getImageFileName() const;
    // The icon beside a unit while the skill's effect lasts.
    std::string getBuffFileName() const;

private:
    static constexpr const char* CHEAPER_SKILLS = "pasDecMpCost";

    const Level* findLevel() const;
    JsonView findMember(const char* member) const;
    // A member of the level's first option that has it; only of options with a certain "key", when one is given.
    JsonView findOption(const char* member, const char* optionKey = nullptr) const;

    int _no = -1;
    int _useJob = 0;
    std::string _type;
    std::string _name = "-";
    int _lv = 0;
    int _maxLv = 0;
    std::string _desc;
    std::vector<Level> _levels;
    JsonDocument _effectData;
    int _chainLightningCnt = 0;
    int _animationNo = -1;
    int _impactFrame = 0;
    float _motionSeconds = 0;
    std::string _targeting;
    std::string _targetType;
};

}  // namespace game
