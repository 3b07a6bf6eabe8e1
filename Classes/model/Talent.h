#pragma once

#include "model/Record.h"

namespace game {

// A talent: a choice of one job that changes one of its skills.
class Talent : public Record {
public:
    static constexpr int EMPTY_SLOT = -1;

    static Talent* create(const JsonView& json = {});
    static Talent* clone(const Talent& other) { return copyRecord(other); }
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    int getUseJob() const { return _useJob; }
    // The skill that the talent changes.
    int getSkillNo() const { return _skillNo; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }

    std::string getImageFileName() const;

private:
    int _no = EMPTY_SLOT;
    int _useJob = 0;
    int _skillNo = 0;
    std::string _name;
    std::string _desc;
};

}  // namespace game
