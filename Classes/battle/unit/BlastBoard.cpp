/*
 * Turns a skill's number into the cells it strikes and puts a tinted mark on the map for them. A
 * table pairs skill numbers with a function that lists cells from the aim and a filter that drops
 * some of them; a skill in no row gets a wide square. show() only adds, so the marks of several
 * calls pile up until clear() takes them off the map. Both work on one list, which has to hold
 * each node that show() puts on the map.
 */
#include "battle/unit/BlastBoard.h"

#include <algorithm>

#include "battle/model/CellPlaces.h"
#include "battle/rules/SkillShapes.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "engine/render/Sprite.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Skill.h"
#include "model/SkillNumbers.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

bool isOnGround(Cell cell) {
    return battleData()->getGrid().isFree(cell);
}

bool isOpen(Cell cell) {
    return isOnGround(cell) && !battleData()->isTaken(cell);
}

bool isAnyCell(Cell) {
    return true;
}

// Each row ends at the first thing in its way.
Cells chargeFronts(const Aim& aim) {
    const Cell step = aim.getStep();
    Cells cells;
    // Counts from the edge of the caster, not its centre, and goes one step beyond the distance.
    // With half 1 and distance 3, i runs from 1 to 4 and the fronts lie 2 to 5 steps from the
    // caster.
    for (int i = 1; i <= aim.getDistance() + 1; ++i)
        for (const Row& row : frontRows(aim.from + step * (aim.half + i), step, aim.half))
            for (int j = 0; j < row.length && isOpen(row[j]); ++j) cells.push_back(row[j]);
    return cells;
}

Cells sweptFronts(const Aim& aim) {
    Cells cells;
    for (const BlastCell& blast : sweep(aim, aim.half, 0)) cells.push_back(blast.cell);
    return cells;
}

Cells rayToTarget(const Aim& aim) {
    return ray(aim.from, aim.getStep(), aim.half, aim.getDistance());
}

Cells smallSquareAroundTarget(const Aim& aim) {
    return squareAround(aim.at, 1);
}

Cells squaresAroundAnchors(const Aim& aim) {
    Cells cells;
    for (const Cell anchor : anchorsAroundTarget(aim))
        for (const Cell cell : squareAround(anchor, aim.blast)) cells.push_back(cell);
    return cells;
}

// Lists no cells on purpose: a skill without a row of its own would fall back to the wide square.
Cells nothing(const Aim&) {
    return {};
}

struct BoardRule {
    std::initializer_list<int> skills;
    Cells (*getCells)(const Aim& aim);
    // Rows that name no filter mark free ground, whether or not somebody stands there. isOpen also
    // leaves out taken cells, and isAnyCell keeps the list as it comes.
    bool (*isMarked)(Cell cell) = isOnGround;
};

// Searched from the top, so a number that stood in two rows would follow the upper one. Charges
// can take isAnyCell because chargeFronts has already stopped at cells that are not open.
const BoardRule RULES[] = {
    {{SKILL_CHARGE, SKILL_RAM}, chargeFronts, isAnyCell},
    {{SKILL_WALL_OF_FIRE}, wallAtTarget},
    {{SKILL_WAVE_BREAKER}, rayToTarget, isAnyCell},
    {{SKILL_SWIPE, SKILL_WILD_SWIPE}, halfTowardsTarget},
    {{SKILL_BROAD_WAVE}, sweptFronts, isOpen},
    {{SKILL_TREMOR}, smallSquareAroundTarget},
    {SKILLS_ON_GROUND, squareAroundTarget},
    {SKILLS_ON_ONE_CELL, squareAroundTarget},
    {SKILLS_ON_OPEN_GROUND, squareAroundTarget},
    {{SKILL_RAIN_OF_FIRE, SKILL_CALL_MINIONS, SKILL_AURA}, squareAroundTarget},
    {{SKILL_ODD_RINGS}, oddRings},
    {{SKILL_EVEN_RINGS}, evenRings},
    {{SKILL_DIAGONAL_CROSS}, diagonalCross, isOpen},
    {{SKILL_UPRIGHT_CROSS}, uprightCross, isOpen},
    {{SKILL_FIRE_BREATH}, coneFromTarget},
    {SKILLS_ON_FRAME, frameAroundCaster},
    {{SKILL_EIGHT_BLASTS}, squaresAroundAnchors, isOpen},
    {{SKILL_FIVE_SPOTS}, fiveAroundTarget},
    {{SKILL_UNLEASHED_POWER}, nothing},
};
constexpr BoardRule ANY_OTHER{{}, wideSquareAroundTarget};

// The result refers to a constant of this namespace, so callers may keep the reference.
const BoardRule& findRule(int skillNo) {
    const auto* found = std::find_if(std::begin(RULES), std::end(RULES),
                                     [skillNo](const BoardRule& rule) { return isOneOf(skillNo, rule.skills); });
    return found == std::end(RULES) ? ANY_OTHER : *found;
}

struct MarkLook {
    Color3B color;
    int opacity;
};

MarkLook getLook(BlastBoard::View view) {
    switch (view) {
        case BlastBoard::View::Mine:
            return {{255, 255, 0}, 100};
        case BlastBoard::View::Enemy:
            return {{255, 0, 0}, 50};
        default:
            return {{0, 0, 255}, 50};
    }
}

Sprite* makeMark(Cell cell, const MarkLook& look) {
    Sprite* mark = Sprite::create("tile_area.png");
    mark->setColor(look.color);
    mark->setOpacity(look.opacity);
    mark->setPosition(positionOf(cell));
    return mark;
}

}  // namespace

void BlastBoard::show(const Skill& skill, int half, Cell caster, Cell target, View view) {
    BattleField* field = battleData() ? battleData()->getField() : nullptr;
    if (!field) return;
    // Each node goes to the map and to _marks together; one that was only on the map would outlive
    // clear().
    const auto add = [&](Node* mark, int depth) {
        field->getMap()->addChild(mark, depth);
        _marks.emplace_back(mark);
    };

    // Marks lie below whoever stands on them.
    constexpr int BELOW_UNITS = 100;
    const BoardRule& rule = findRule(skill.getNo());
    for (const Cell cell : rule.getCells(Aim::create(caster, half, target, skill.getRange(), skill.getBlastRange()))) {
        if (!rule.isMarked(cell)) continue;
        Sprite* mark = makeMark(cell, getLook(view));
        // The depth follows the mark's height on the map, so the position must be set before. A
        // depth of 340 becomes 240.
        add(mark, field->getDepth(mark->getPosition().y) - BELOW_UNITS);
    }

    // The only skill whose blast can be seen coming.
    if (skill.getNo() != SKILL_RAIN_OF_FIRE) return;
    const Effect* effect = gameData().findEffect(skill.getEffectData()["castBlast"].asInt());
    Sprite* sprite = effect ? makeEffectSprite(*effect) : nullptr;
    if (!sprite) return;
    sprite->setPosition(effect->getPositionForTile(positionOf(target)));
    // Not lowered like the marks: the effect's own z-order decides how it lies among the units.
    add(sprite, field->getDepth(sprite->getPosition().y) + effect->getZOrder());
}

void BlastBoard::clear() {
    // _marks still holds the nodes while they leave the map, so they are let go only by the line
    // after.
    for (const auto& mark : _marks) mark->removeFromParent();
    _marks.clear();
}

}  // namespace game
