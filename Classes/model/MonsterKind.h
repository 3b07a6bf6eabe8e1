#pragma once

#include "model/Record.h"

namespace game {

class Dungeon;

// What everyone knows of a monster before they meet it: its name, its face and how strong it is.
class MonsterKind : public Record {
public:
    static MonsterKind* create(const JsonView& json = {});
    void setJsonData(const JsonView& json);

    int getNo() const { return _no; }
    const std::string& getName() const { return _name; }
    int getLevel() const { return _lv; }
    // The level in a dungeon for heroes.
    int getHeroicLevel(const Dungeon& dungeon) const;

    std::string getImageFileName() const { return getFaceFile(_imgNo > 0 ? _imgNo : _no); }
    std::string getDeathSound() const { return getDeathSound(_family); }
    // The file of a face in the writable directory.
    static std::string getFaceFile(int pictureNo);
    // How a family such as "BOAR" dies; empty for one that is silent.
    static std::string getDeathSound(std::string_view family);

private:
    int _no = 0;
    int _imgNo = 0;
    std::string _name;
    std::string _family;
    int _lv = 0;
};

}  // namespace game
