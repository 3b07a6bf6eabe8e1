#pragma once

#include "model/Record.h"

namespace game {

class Dungeon;

// A monster as the game data lists it.
class Monster : public Record {
public:
    static Monster* create(const JsonView& json = {}) { return makeRecord<Monster>(json); }
    void setJsonData(const JsonView& json);

    int getNo() const { return _no; }
    const std::string& getName() const { return _name; }
    int getLv() const { return _lv; }
    // In a dungeon for heroes.
    int getLvHero(const Dungeon* dungeon) const;
    // The portrait, in the writable directory.
    std::string getImageFileName() const;

private:
    int _no = 0;
    int _imgNo = 0;
    std::string _name;
    int _lv = 0;
};

}  // namespace game
