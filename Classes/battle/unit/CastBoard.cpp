// The cells that a player's skill may aim at.

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "engine/action/Action.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

enum class Reach { Anywhere, FreeCells, OtherFreeCells, StraightAhead };

Reach getReach(int skillNo) {
    switch (skillNo) {
        case 15:
        case 16:
        case 32:
        case 54:
        case 55:
        case 78:
            return Reach::FreeCells;
        case 37:
        case 76:
        case 77:
            return Reach::OtherFreeCells;
        case 6:
        case 146:
            return Reach::StraightAhead;
        default:
            return Reach::Anywhere;
    }
}

bool isOnLine(Cell offset, int half) {
    const int x = std::abs(offset.x);
    const int y = std::abs(offset.y);
    return (x == 0 && y > half) || (y == 0 && x > half) || x == y;
}

Action* pulse() {
    return action::repeatForever(action::sequence({action::fadeTo(0.4f, 70), action::fadeTo(0.4f, 100)}));
}

}  // namespace

bool BCharacter::isCastMark(Cell offset) const {
    const Cell cell = _cell + offset;
    if (!BattleGrid::contains(cell)) return false;
    const Reach reach = getReach(_selectedSkill->getNo());
    if (reach == Reach::Anywhere) return true;
    if (!BattleLibrary::isValidOneCoord(battleData()->getMatrixDataList(), cell)) return false;
    if (BattleLibrary::isExistAliveUnit(UnitType::None, cell)) return false;
    if (reach == Reach::FreeCells) return true;
    return cell != _cell && (reach == Reach::OtherFreeCells || isOnLine(offset, getHalfSize()));
}

void BCharacter::setCastBoard(int range) {
    constexpr int BELOW_UNITS = 99;
    removeCastBoard();
    if (!_selectedSkill || !_field || !battleData()) return;
    range = std::min(range, BattleGrid::WIDTH);
    for (int x = -range; x <= range; ++x) {
        for (int y = -range; y <= range; ++y) {
            if (!isCastMark({x, y})) continue;
            const Cell cell = _cell + Cell{x, y};
            const Vec2 position = getPositionAtIndex(cell);
            Sprite* mark = addAt(_field->getBgMapLayer(), Sprite::create("tile_area.png"), position, ANCHOR_CENTER,
                                 _field->getDepth(position.y) - BELOW_UNITS);
            mark->setOpacity(100);
            mark->runAction(pulse());
            _castBoard.push_back({mark, cell});
        }
    }
}

void BCharacter::removeCastBoard() {
    for (const CastMark& mark : _castBoard) mark.sprite->removeFromParent();
    _castBoard.clear();
}

}  // namespace game
