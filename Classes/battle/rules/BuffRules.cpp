// The battle's rules: what buffs forbid, and what happens when they end or tick.

#include <algorithm>
#include <array>

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/CharacterActions.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Clock.h"
#include "model/Job.h"
#include "model/SkillNumbers.h"
#include "network/NetworkManager.h"

namespace game {
namespace {

// An arena's opponents are monsters here, too.
bool isMonster(const Unit* unit) {
    return dynamic_cast<const Monster*>(unit);
}

// --- What buffs forbid ---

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

bool isAllowed(const Unit* unit, Deed deed) {
    if (!unit) return false;
    const Whom kind = isMonster(unit) ? __M : C__;
    const BuffList& buffs = unit->getBuffList();
    return std::none_of(buffs.begin(), buffs.end(), [=](const auto& buff) {
        return std::any_of(std::begin(BANS), std::end(BANS),
                           [&](const Ban& ban) { return buff->is(ban.optionKey) && (ban.deeds[deed] & kind) != 0; });
    });
}

Deed getDeedOf(const Skill& skill) {
    if (skill.getNo() == 40) return ESCAPE_SKILL;
    return skill.isCharge() ? CHARGE : SKILL;
}

constexpr int WIZARD = 2;

// --- Marks strike when they end ---

using Units = std::vector<Unit*>;

Units findUnits(const std::vector<Hit>& hits) {
    Units units;
    for (const Hit& hit : hits)
        if (Unit* unit = battleData()->getUnit(hit.unit)) units.push_back(unit);
    return units;
}

// Other player units beside a marked one; a monster has no partners.
Units findPartners(const Unit& marked, const std::vector<Hit>& hits) {
    if (isMonster(&marked)) return {};
    Units partners = findUnits(hits);
    std::erase(partners, &marked);
    return partners;
}

void endMark(Unit& marked, const Buff& mark, const std::vector<Hit>& hits) {
    BattleField* field = battleData()->getBattleLayer();
    if (!field) return;
    constexpr int DESTRUCTION = 92;
    constexpr int BLACK_AND_WHITE = 94;

    if (mark.is("markOfDestruction")) {
        field->getLandings().actionAddEffectForBuff(mark.sender, DESTRUCTION, {marked.getCell()}, findUnits(hits));
        return;
    }
    Units partners = findPartners(marked, hits);
    if (mark.is("markOfFriendship")) {
        // A friend nearby takes the harm off.
        field->getLandings().actionAddEffectForBuff(mark.sender, mark.no, {},
                                                    partners.empty() ? Units{&marked} : Units{});
        return;
    }
    std::erase_if(partners, [&](const Unit* partner) {
        const Buff* other = partner->findBuff("markOfBlackAndWhite");
        return !other || other->color.empty() || other->color == mark.color;
    });
    if (!partners.empty()) partners.push_back(&marked);
    field->getLandings().actionAddEffectForBuff(mark.sender, BLACK_AND_WHITE, {}, partners);
}

// --- Tile objects ---

enum class Side { Team, Enemies, Everybody };

// Whom what a skill has left on the ground acts on.
struct TileRule {
    std::string_view optionKey;
    Side side;
    // From each of its cells, or from the first only.
    bool isWide;
};
constexpr TileRule TILE_RULES[] = {
    {"healTotem", Side::Team, false},       {"absorbTotem", Side::Team, false},
    {"speedTotem", Side::Team, false},      {"liberty", Side::Enemies, false},
    {"tileFire", Side::Enemies, true},      {"tileFireUpgrade", Side::Enemies, true},
    {"trap", Side::Enemies, true},          {"tileVine", Side::Enemies, true},
    {"tileIcicle", Side::Enemies, true},    {"tileSwamp", Side::Enemies, true},
    {"tileBind", Side::Enemies, true},      {"tileBlizzard", Side::Enemies, true},
    {"tileWhirlwind", Side::Enemies, true}, {"tileSmog", Side::Enemies, true},
    {"tileMeteor", Side::Enemies, true},    {"tileLightning", Side::Enemies, true},
    {"tileLandslide", Side::Enemies, true}, {"prismStone", Side::Enemies, true},
    {"tileHeal", Side::Everybody, true},
};

Units getSide(Side side, UnitId sender) {
    switch (side) {
        case Side::Team:
            return battleData()->getAllTeam(sender);
        case Side::Enemies:
            return battleData()->getAllEnemy(sender);
        default:
            return BattleLibrary::getUnits(UnitType::None);
    }
}

void hitAround(const std::vector<Cell>& cells, int range, const Units& units, TileImpact& impact) {
    for (const Cell cell : cells) {
        const std::vector<Hit> hits = BattleLibrary::getUnitContainRange(range, cell, units, false);
        impact.hits.insert(impact.hits.end(), hits.begin(), hits.end());
    }
}

void tickSkill(const TileObject& object, TileImpact& impact) {
    impact.sender = object.sender;
    for (const TileRule& rule : TILE_RULES) {
        if (rule.optionKey != object.optionKey) continue;
        const size_t count = rule.isWide ? object.cells.size() : std::min<size_t>(object.cells.size(), 1);
        const auto first = object.cells.begin();
        hitAround({first, first + static_cast<ptrdiff_t>(count)}, object.range, getSide(rule.side, object.sender),
                  impact);
    }
}

void tickTerrain(const TileObject& object, TileImpact& impact) {
    const BattleData* battle = battleData();
    const UnitType victims = battle->getIsArena() ? UnitType::None : UnitType::Character;
    hitAround(object.cells, object.terrain ? object.terrain->getRange() : 0, BattleLibrary::getUnits(victims), impact);
    // It takes nobody into a wall.
    const bool isBlocked = !object.target.isNone() && !battle->getMatrixDataList().isFree(object.target);
    if (isBlocked) impact.hits.clear();
}

// --- Emotes ---

struct Emote {
    std::string_view symbol;
    const char* bubble;
    const char* label;
};
constexpr Emote EMOTES[] = {
    {"go", "0593", "0593"},     {"stepBack", "0668", "0668"}, {"help", "0595", "0596"},  {"join", "0597", "0597"},
    {"thanks", "0598", "0599"}, {"sorry", "0600", "0601"},    {"ready", "0362", "0362"}, {"okay", "0670", "0669"},
};

}  // namespace

bool BattleLibrary::isValidTouched(const Unit* unit) {
    return isAllowed(unit, ORDER);
}

bool BattleLibrary::isValidAttack(const Unit* unit) {
    BattleField* field = battleData() ? battleData()->getBattleLayer() : nullptr;
    const bool isResting = unit && unit->isMine() && field && field->getCharacterActions().getNormalAtkDt() > 0;
    return !isResting && isAllowed(unit, ATTACK);
}

bool BattleLibrary::isValidMove(const Unit* unit) {
    return isAllowed(unit, MOVE);
}

bool BattleLibrary::isValidUseSkill(const Unit* unit, const Skill* skill) {
    return skill && isAllowed(unit, getDeedOf(*skill));
}

bool BattleLibrary::isValidUseItem(const Unit* unit) {
    return isAllowed(unit, ITEM);
}

bool BattleLibrary::isSilence(const Unit* unit) {
    return unit && unit->hasBuff("silence");
}

bool BattleLibrary::isCurseOfWitch(const Unit* unit) {
    return unit && unit->hasBuff("curseOfWitch");
}

bool BattleLibrary::isBeholder(const Unit* unit) {
    return unit && !unit->isDead() && unit->hasBuff("beholder");
}

Unit* BattleLibrary::isProvoke(const Unit* unit) {
    if (!unit || !battleData()) return nullptr;
    // The strong kind holds against later ones; of the others the last one counts.
    const Buff* provocation = unit->findBuff("highProvoke");
    if (!provocation)
        for (const auto& buff : unit->getBuffList())
            if (buff->is("provoke")) provocation = buff;
    Unit* provoker = provocation ? battleData()->getUnit(provocation->sender) : nullptr;
    return provoker && !provoker->isDead() && !provoker->getIsOtherDimension() ? provoker : nullptr;
}

bool BattleLibrary::isMagicUpgradeOfFireball(const Unit* unit) {
    const auto* character = dynamic_cast<const BCharacter*>(unit);
    if (!character || !character->getJob() || character->getJob()->getNo() != WIZARD) return false;
    const BuffList& buffs = unit->getBuffList();
    return std::any_of(buffs.begin(), buffs.end(), [](const auto& buff) {
        const auto& skills = buff->upgradedSkills;
        return buff->is("magicUpgrade") && std::find(skills.begin(), skills.end(), SKILL_FIREBALL) != skills.end();
    });
}

bool BattleLibrary::isValidPuriMove(const Unit* unit, int chancePercent) {
    const bool isHindered =
        unit && isMonster(unit) && (unit->hasBuff("bind") || unit->hasBuff("trap") || unit->hasBuff("moveSpdDown"));
    return isHindered && randomInt(0, 99) < chancePercent;
}

void BattleLibrary::checkConcentrationAndRemove(Unit* unit) {
    const RefPtr<Buff> buff = unit ? unit->findBuff("concentration") : nullptr;
    if (!buff) return;
    constexpr int HUM = 71;
    if (!isMonster(unit)) SoundManager::stopEffectSoundById(unit->getSoundID(HUM));
    NetworkManager::endBuff(unit->getId(), buff->key, getEndBuffImpact(unit, buff));
    unit->getBuffs().removeBuff(buff);
    BattleField* field = battleData() ? battleData()->getBattleLayer() : nullptr;
    if (!field) return;
    field->getPanels().updateMyUnitBoxOnlyBuff();
    field->getPanels().updateTargetUnitBoxOnlyBuff();
}

std::vector<Hit> BattleLibrary::getEndBuffImpact(Unit* unit, const Buff* buff) {
    constexpr std::string_view MARKS[] = {"markOfDestruction", "markOfFriendship", "markOfBlackAndWhite"};
    if (!battleData() || !unit || !buff) return {};
    if (std::find(std::begin(MARKS), std::end(MARKS), buff->optionKey) == std::end(MARKS)) return {};
    const UnitType side = isMonster(unit) ? UnitType::Monster : UnitType::Character;
    const std::vector<Hit> hits = getUnitContainRange(buff->range, unit->getCell(), getUnits(side), false);
    if (battleData()->isOwner()) endMark(*unit, *buff, hits);
    return hits;
}

TileImpact BattleLibrary::getTileImpactTickForTileObject(const TileObject& object) {
    TileImpact impact{.tileObjectKey = object.key, .type = object.type, .skillNo = object.no};
    if (!battleData()) return impact;
    if (object.type == TileObject::Type::Skill) tickSkill(object, impact);
    if (object.type == TileObject::Type::Terrain) tickTerrain(object, impact);
    return impact;
}

std::string BattleLibrary::getSymbolName(std::string_view symbol, bool bubble) {
    for (const Emote& emote : EMOTES)
        if (emote.symbol == symbol) return text(bubble ? emote.bubble : emote.label) + (symbol == "ready" ? "?" : "");
    return {};
}

}  // namespace game
