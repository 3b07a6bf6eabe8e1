/*
 * Decides what a unit may do under its buffs. Each question names a deed, and isAllowed looks it
 * up in BANS for the buffs on the unit; a single ban forbids it. canAttack also waits until the
 * unit's rest is over, and canUseSkill first sorts the skill into a deed.
 */
#include "battle/rules/BuffRules.h"
#include "model/SkillNumbers.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

// The columns of BANS follow this order, so a new deed needs its place in both. Entries missing at
// a row's end become 0 and forbid nothing.
enum Deed { ORDER, ATTACK, MOVE, SKILL, CHARGE, ESCAPE_SKILL, ITEM, DEED_COUNT };

// To whom it is forbidden.
enum Whom { ___, C__, __M, C_M };

struct Ban {
    std::string_view optionKey;
    std::array<Whom, DEED_COUNT> deeds;
};
constexpr Ban BANS[] = {
    // option               order attack move skill charge escape item
    {"stun", {___, C_M, C_M, C_M, C_M, ___, C_M}},
    {"freezing", {___, C_M, C_M, C_M, C_M, ___, C_M}},
    {"nightmare", {C_M, C_M, ___, C_M, C_M, C_M, C_M}},
    {"provoke", {C__, ___, ___, ___, ___, ___, ___}},
    {"highProvoke", {C__, ___, ___, ___, ___, ___, ___}},
    {"wrath", {___, C_M, C_M, C_M, C_M, C_M, C_M}},
    {"dimensionalMovement", {___, C_M, ___, C_M, ___, C_M, C_M}},
    {"concentration", {___, __M, __M, __M, __M, __M, __M}},
    {"bind", {___, ___, C_M, ___, C_M, ___, ___}},
    {"trap", {___, ___, C_M, ___, C_M, ___, ___}},
    {"tileBind", {___, ___, C_M, ___, C_M, ___, ___}},
    {"silence", {___, ___, ___, C_M, C_M, ___, C_M}},
    {"magicWall", {___, ___, ___, C_M, C_M, C_M, ___}},
    {"curseOfTaboo", {___, ___, ___, ___, ___, ___, C_M}},
};

// Whom works as bits: 1 for characters, 2 for monsters, 3 for both. "provoke" holds 1 for orders,
// and 1 & 2 is 0, so it leaves a monster's orders alone.
bool isAllowed(const Combatant* unit, Deed deed) {
    if (!unit) return false;
    const Whom kind = unit->isMonster() ? __M : C__;
    const BuffList& buffs = unit->getBuffList();
    return std::none_of(buffs.begin(), buffs.end(), [=](const auto& buff) {
        return std::any_of(std::begin(BANS), std::end(BANS),
                           [&](const Ban& ban) { return buff->is(ban.optionKey) && (ban.deeds[deed] & kind) != 0; });
    });
}

Deed getDeedOf(const Skill& skill) {
    // Asked first, so that breaking free stays possible under a stun, which forbids SKILL and
    // CHARGE.
    if (skill.getNo() == SKILL_BREAK_FREE) return ESCAPE_SKILL;
    return skill.isCharge() ? CHARGE : SKILL;
}

}  // namespace

bool canTakeOrders(const Combatant* unit) {
    return isAllowed(unit, ORDER);
}

bool canAttack(const Combatant* unit) {
    return isAllowed(unit, ATTACK) && unit->getRest() <= 0;
}

bool canMove(const Combatant* unit) {
    return isAllowed(unit, MOVE);
}

bool canUseSkill(const Combatant* unit, const Skill* skill) {
    return skill && isAllowed(unit, getDeedOf(*skill));
}

bool canUseItem(const Combatant* unit) {
    return isAllowed(unit, ITEM);
}

}  // namespace game
