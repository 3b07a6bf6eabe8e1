/*
 * Describes one option by number, type, value, grade, level and description, as plain fields with
 * defaults. Items refer to options by number and may carry values of their own, which then take
 * the place of the one here.
 */
#pragma once

#include "model/Record.h"

namespace game {

// A kind of bonus that items carry.
class ItemOption : public Record {
public:
    static ItemOption* create(const JsonView& json = {});
    // Gives a separate record, so changing the copy's value leaves the other option alone.
    static ItemOption* clone(const ItemOption& other);
    void setJsonData(const JsonView& json);

    void setNo(int no) { _no = no; }
    int getNo() const { return _no; }
    void setType(const std::string& type) { _type = type; }
    const std::string& getType() const { return _type; }
    void setValue(int value) { _value = value; }
    int getValue() const { return _value; }
    void setGrade(int grade) { _grade = grade; }
    int getGrade() const { return _grade; }
    void setLevel(int level) { _level = level; }
    int getLevel() const { return _level; }
    void setDesc(const std::string& desc) { _desc = desc; }
    const std::string& getDesc() const { return _desc; }

private:
    int _no = 0;
    // The word "null", not an empty text, marks a type that has not been set; the description does
    // the same.
    std::string _type = "null";
    int _value = 0;
    int _grade = 0;
    int _level = 0;
    std::string _desc = "null";
};

}  // namespace game
