#pragma once

#include "model/JobSkin.h"
#include "model/Record.h"

namespace game {

// One of the eight jobs, with the skin that its owner wears.
class Job : public Record {
public:
    static Job* create(const JsonView& json = {});
    // Copies a job, which then shares the skin. Null for null.
    static Job* clone(const Job* other);
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    const std::string& getRace() const { return _race; }
    void setStr(int value) { _str = value; }
    int getStr() const { return _str; }
    void setWis(int value) { _wis = value; }
    int getWis() const { return _wis; }
    void setAgi(int value) { _agi = value; }
    int getAgi() const { return _agi; }
    void setVit(int value) { _vit = value; }
    int getVit() const { return _vit; }
    int getAttackRange() const { return _attRange; }
    int getImpactFrame() const { return _impactFrame; }
    int getAttackSpeedFactor() const { return _attSpdFactor; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }
    const std::string& getFeature() const { return _feature; }

    // Puts on a copy of a skin of the game data, or none when there is none of that number.
    void setJobSkin(int skinNo);
    void wearJobSkin(JobSkin* skin) { _skin = skin; }
    JobSkin* getJobSkin() const { return _skin; }

    // The portrait's file of the skin; empty without one.
    std::string getImageFileName() const;
    // How the names of the job's sounds begin.
    std::string getSoundPrefix() const;

private:
    int _no = 0;
    std::string _name;
    std::string _race;
    int _str = 0;
    int _wis = 0;
    int _agi = 0;
    int _vit = 0;
    int _attRange = 0;
    int _impactFrame = 0;
    int _attSpdFactor = 0;
    std::string _desc;
    std::string _feature;
    RefPtr<JobSkin> _skin;
};

}  // namespace game
