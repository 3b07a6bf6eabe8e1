#pragma once

#include "model/Record.h"

namespace game {

// A building of the village.
class Structure : public Record {
public:
    struct Cost {
        int64_t gold = 0;
        int64_t diamond = 0;
    };

    static Structure* create(const JsonView& json = {});
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setGrade(int grade) { _grade = grade; }
    int getGrade() const { return _grade; }
    int getMaxGrade() const { return _maxGrade; }
    void setEnabled(bool enabled) { _enabled = enabled; }
    bool isEnabled() const { return _enabled; }
    // Names of the menu's tabs; the first may hold two, parted by "|".
    void setSubTabList(std::vector<std::string> list) { _subTabs = std::move(list); }
    const std::vector<std::string>& getSubTabList() const { return _subTabs; }
    // The costs of the step up from each grade.
    const std::vector<Cost>& getCostList() const { return _costs; }
    // The descriptions, from grade 1 on.
    void setDescList(std::vector<std::string> list) { _descs = std::move(list); }
    const std::vector<std::string>& getDescList() const { return _descs; }

    // The building's atlas frames, now and after the next step; it looks the same from grade 5 on.
    std::string getImageFileName() const;
    std::string getNextImageFileName() const;
    // The frame of a building's picture; what the numbers mean depends on the building.
    static std::string getPictureName(int structureNo, int picture);

private:
    int _no = 0;
    std::string _name = "error";
    int _grade = 0;
    int _maxGrade = 0;
    bool _enabled = false;
    std::vector<std::string> _subTabs;
    std::vector<Cost> _costs;
    std::vector<std::string> _descs;
};

}  // namespace game
