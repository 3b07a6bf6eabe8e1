/*
 * Works out whom an ending mark reaches and, on the owner's client, lands its strike.
 * strikeWithMark gathers the combatants of the marked unit's own side within the mark's range,
 * endMark narrows them down by the kind of mark and hands them to the field's Landings. The caller
 * gets the full list back, whoever was struck.
 */
#include "battle/unit/Marks.h"

#include <algorithm>

#include "battle/rules/Reach.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Unit.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

using Units = std::vector<Unit*>;

// Hits whose unit the battle doesn't know are left out, so the list can be shorter than the hits.
Units findUnits(const std::vector<Hit>& hits) {
    Units units;
    for (const Hit& hit : hits)
        if (Unit* unit = battleData()->getUnit(hit.unit)) units.push_back(unit);
    return units;
}

// Other heroes beside a marked one; a monster has no partners.
Units findPartners(const Unit& marked, const std::vector<Hit>& hits) {
    if (marked.isMonster()) return {};
    Units partners = findUnits(hits);
    std::erase(partners, &marked);
    return partners;
}

void endMark(Unit& marked, const Buff& mark, const std::vector<Hit>& hits) {
    BattleField* field = battleData()->getField();
    if (!field) return;
    if (mark.is("markOfDestruction")) {
        field->getLandings().strikeThroughBuff(mark.sender, SKILL_MARK_OF_DESTRUCTION, {marked.getCell()},
                                               findUnits(hits));
        return;
    }
    Units partners = findPartners(marked, hits);
    if (mark.is("markOfFriendship")) {
        // A friend nearby takes the harm off.
        field->getLandings().strikeThroughBuff(mark.sender, mark.no, {}, partners.empty() ? Units{&marked} : Units{});
        return;
    }
    // Keeps the partners that bear the same mark in another colour. If the ending mark has colour
    // A, a neighbour with B stays, while one with A, with no colour or without the mark goes.
    std::erase_if(partners, [&](const Unit* partner) {
        const Buff* other = partner->findBuff("markOfBlackAndWhite");
        return !other || other->color.empty() || other->color == mark.color;
    });
    // The marked one is struck along with its opposites; without any, the list stays empty and it
    // is spared too.
    if (!partners.empty()) partners.push_back(&marked);
    field->getLandings().strikeThroughBuff(mark.sender, SKILL_MARK_OF_BLACK_AND_WHITE, {}, partners);
}

}  // namespace

std::vector<Hit> strikeWithMark(Unit& marked, const Buff& mark) {
    constexpr std::string_view MARKS[] = {"markOfDestruction", "markOfFriendship", "markOfBlackAndWhite"};
    const BattleData* battle = battleData();
    if (!battle || !mark.isOneOf(MARKS)) return {};
    const UnitType side = marked.isMonster() ? UnitType::Monster : UnitType::Hero;
    const std::vector<Hit> hits = findHits(mark.range, marked.getCell(), battle->getCombatants(side), false);
    if (battle->isOwner()) endMark(marked, mark, hits);
    return hits;
}

}  // namespace game
