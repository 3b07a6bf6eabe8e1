/*
 * Holds a guild's data as plain values with defaults, filled in one go by setJsonData or field by
 * field by the setters. The getters for texts and for the emblem return references into the guild,
 * so what they give lasts no longer than the guild and changes with the next set.
 */
#pragma once

#include "engine/base/Types.h"
#include "model/Record.h"

namespace game {

// A guild; number 0 is none.
class Guild : public Record {
public:
    static Guild* create(const JsonView& json = {});
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setName(const std::string& name) { _name = name; }
    const std::string& getName() const { return _name; }
    void setLevel(int level) { _level = level; }
    int getLevel() const { return _level; }
    void setExp(int64_t exp) { _exp = exp; }
    int64_t getExp() const { return _exp; }
    void setNotice(const std::string& notice) { _notice = notice; }
    const std::string& getNotice() const { return _notice; }
    const std::string& getIntro() const { return _intro; }
    void setMinTaxRate(float rate) { _minTaxRate = rate; }
    float getMinTaxRate() const { return _minTaxRate; }
    // Has to be set apart from the rest, because setJsonData does not read it.
    void setMasterName(const std::string& name) { _masterName = name; }
    const std::string& getMasterName() const { return _masterName; }
    // The text that came under "reg_date", neither parsed nor formatted here.
    const std::string& getFoundingDate() const { return _regDate; }
    // The emblem: {"special", "shape", "pattern", "frame", "sigil": numbers, "pColor", "fColor", "sColor": {"r", "g",
    // "b"}}.
    void setEmblem(const JsonDocument& emblem) { _emblem = emblem; }
    const JsonDocument& getEmblem() const { return _emblem; }
    int getPeopleCount() const { return _peopleCount; }
    int getMaxPeopleCount() const { return _maxPeopleCount; }

    // What a member's permission is called: -1 applicant, 0 member, 1 and 2 those who lead.
    static std::string getPermissionName(int permission);
    static Color3B getPermissionColor(int permission);

private:
    int _no = 0;
    // The word "null" stands here until a name is set or read, so a test for an empty name does
    // not find a guild without one.
    std::string _name = "null";
    int _level = 0;
    // Wider than the level, as a 32-bit int ends at 2,147,483,647.
    int64_t _exp = 0;
    std::string _notice;
    std::string _intro;
    float _minTaxRate = 0;
    std::string _masterName;
    std::string _regDate;
    JsonDocument _emblem;
    int _peopleCount = 0;
    int _maxPeopleCount = 0;
};

}  // namespace game
