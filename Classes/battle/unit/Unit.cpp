#include "battle/unit/Unit.h"

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"

namespace game {

Unit::Unit(std::unique_ptr<UnitBuffs> buffs) : _buffs(std::move(buffs)) {}

Unit::~Unit() {
    if (_root) _root->removeFromParent();
}

bool Unit::isMine() const {
    const BattleData* battle = battleData();
    return battle && battle->getMyCharacter() == this;
}

Skill* Unit::getSkill(int skillNo) const {
    for (const auto& skill : getSkills())
        if (skill->getNo() == skillNo) return skill;
    return nullptr;
}

void Unit::readCell(const JsonView& json, const char* x, const char* y, Cell& cell) {
    read(json, x, cell.x);
    read(json, y, cell.y);
    if (!BattleGrid::contains(cell)) cell = {};
}

void Unit::updateMp(int mp) {
    _curMp = std::max(mp, 0);
}

void Unit::setSelectedSkill(Skill* skill) {
    if (_selectedSkill) _selectedSkill->removeBlastBoard();
    _selectedSkill = skill;
}

void Unit::forget(const Unit* unit) {
    if (_targetUnit == unit) _targetUnit = nullptr;
}

void Unit::leaveBattle() {
    endAI();
    castCancel();
    setSelectedSkill(nullptr);
    _targetUnit = nullptr;
    _aim = {};
    _path.clear();
    _buffs->leaveBattle();
    _field = nullptr;
}

Buff* Unit::findBuff(std::string_view optionKey) const {
    const BuffList& buffs = getBuffList();
    const auto found =
        std::find_if(buffs.begin(), buffs.end(), [optionKey](const auto& buff) { return buff->is(optionKey); });
    return found == buffs.end() ? nullptr : found->get();
}

int Unit::getSoundID(int effectNo) const {
    const auto found = _soundIds.find(effectNo);
    return found == _soundIds.end() ? -1 : found->second;
}

}  // namespace game
