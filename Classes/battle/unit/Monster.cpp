#include "battle/unit/Monster.h"

#include "model/Dungeon.h"

namespace game {

void Monster::setJsonData(const JsonView& json) {
    read(json, "m_no", _no);
    read(json, "m_imgNo", _imgNo);
    read(json, "m_name", _name);
    read(json, "m_level", _lv);
}

int Monster::getLvHero(const Dungeon* dungeon) const {
    return (_lv + dungeon->getOrgLv() * 6) / 5;
}

std::string Monster::getImageFileName() const {
    const std::string no = std::to_string(_imgNo > 0 ? _imgNo : _no);
    return "monster/" + no + "/monster_" + no + "_thumb.png";
}

}  // namespace game
