/*
 * Puts a pulsing mark on each cell near the hero that the selected skill may aim at, and finds the
 * cell under a touch. show() replaces the former marks and stores each sprite with its cell;
 * getTouchedCell() searches that same list, so it finds nothing before show() or after clear().
 */
#include "battle/unit/CastBoard.h"

#include "battle/model/CellPlaces.h"
#include "battle/rules/SkillAims.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "lib/Colour.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* MARK = "tile_area.png";

// With half 1, offsets (0, 2) and (3, -3) are on a line; (0, 1) is still within the unit and (2,
// 3) is on none.
bool isOnLine(Cell offset, int half) {
    const int x = std::abs(offset.x);
    const int y = std::abs(offset.y);
    return (x == 0 && y > half) || (y == 0 && x > half) || x == y;
}

Action* pulse() {
    return action::repeatForever(action::sequence({action::fadeTo(0.4f, 70), action::fadeTo(0.4f, 100)}));
}

}  // namespace

// Needs a selected skill and battle data, which show() checks first. The tests go from loose to
// strict: even Any has to be on the grid, and the cells of the last two kinds must also be free,
// not taken and not the hero's own.
bool CastBoard::isCastMark(Cell offset) const {
    const Cell cell = _hero.getCell() + offset;
    if (!BattleGrid::contains(cell)) return false;
    const AimedCells marked = findCellRule(_hero.getSelectedSkill()->getNo()).marked;
    if (marked == AimedCells::Any) return true;
    if (!battleData()->getGrid().isFree(cell)) return false;
    if (battleData()->isTaken(cell)) return false;
    if (marked == AimedCells::Free) return true;
    return cell != _hero.getCell() && (marked == AimedCells::OtherFree || isOnLine(offset, _hero.getHalfSize()));
}

void CastBoard::show(int range) {
    // One less than the blast marks use, so at the same height a cast mark lies above a blast
    // mark.
    constexpr int BELOW_UNITS = 99;
    clear();
    BattleField* field = _hero.getField();
    if (!_hero.getSelectedSkill() || !field || !battleData()) return;
    range = std::min(range, BattleGrid::WIDTH);
    for (int x = -range; x <= range; ++x) {
        for (int y = -range; y <= range; ++y) {
            if (!isCastMark({x, y})) continue;
            const Cell cell = _hero.getCell() + Cell{x, y};
            const Vec2 position = positionOf(cell);
            Sprite* mark = addAt(field->getMap(), Sprite::create(MARK), position, ANCHOR_CENTER,
                                 field->getDepth(position.y) - BELOW_UNITS);
            mark->setOpacity(100);
            mark->runAction(pulse());
            _marks.push_back({mark, cell});
        }
    }
}

void CastBoard::clear() {
    for (const Mark& mark : _marks) mark.sprite->removeFromParent();
    _marks.clear();
}

// By the drawn part of the marks, which overlap.
Cell CastBoard::getTouchedCell(Vec2 point) const {
    if (_marks.empty()) return {};
    const Vec2 onMap = _marks.front().sprite->getParent()->convertToNodeSpace(point);
    const float scale = Director::getInstance()->getContentScaleFactor();
    for (const auto& [sprite, cell] : _marks) {
        if (!sprite->getBoundingBox().contains(onMap)) continue;
        const Vec2 inside = sprite->convertToNodeSpace(point);
        // Turns a height from the bottom into one from the top: in a sprite 40 high, 10 becomes
        // 30. A clear pixel does not end the search, since the next mark may be drawn there.
        if (pixelAt(MARK, {inside.x, sprite->getHeight() - inside.y}, scale).a != 0) return cell;
    }
    return {};
}

}  // namespace game
