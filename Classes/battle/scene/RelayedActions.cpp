/*
 * Plays the actions reported by other clients on this client's copy of the battle. Each entry of
 * the table ties an event type to a handler, which looks up the units named in the JSON and passes
 * the work to the hero or monster actions, the landings, the panels or the map. Units that don't
 * exist here are mostly skipped without a word. The owner's client is treated apart: it takes no
 * corrected places, monster casts or pattern updates from others, and it reports back when a
 * hero's walk can't be played.
 */
#include "battle/model/CellPlaces.h"
#include "battle/scene/RelayItem.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/UnitEffects.h"
#include "constants/PushKeys.h"
#include "constants/RelayTypes.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "model/SkillNumbers.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/ShortMessages.h"

// What the other clients report: each client plays it on its own copy of the battle.
namespace game {
namespace {

constexpr int Z_ITEM_EFFECT = 9999;

Cell readTarget(const RelayItem& item) {
    return readCell(item.json, "targetX", "targetY");
}

// Units unknown to this battle are left out, so the result can be shorter than the list, or empty.
// The key of the number is a parameter because not all events name it alike.
std::vector<Unit*> findUnits(const RelayItem& item, const char* no = "recNo") {
    std::vector<Unit*> units;
    for (const JsonView entry : item["recUnitList"])
        if (Unit* unit = item.battle.getUnit(readUnitId(entry, "recUnitType", no))) units.push_back(unit);
    return units;
}

// The last one that is named, if it exists.
Unit* findAttacked(const RelayItem& item) {
    const JsonView list = item["recUnitList"];
    return item.battle.getUnit(readListedUnit(list[list.size() - 1]));
}

// Where the sender's client had its units. The owner's client knows best itself.
void correctPlaces(const RelayItem& item, bool monstersOnly) {
    if (item.battle.isOwner()) return;
    for (const JsonView entry : item["syncDataList"]) {
        const UnitId id = readUnitId(entry);
        // When only monsters are wanted, a hero's entry yields null here and falls through the
        // check below. That check also leaves out cells off the grid and units that already stand
        // right.
        Unit* unit = monstersOnly && id.type != UnitType::Monster ? nullptr : item.battle.getUnit(id);
        const Cell cell = readCell(entry);
        if (unit && BattleGrid::contains(cell) && unit->getCell() != cell) unit->correctCell(cell);
    }
}

// --- Walking and striking ---

void walk(const RelayItem& item, Hero* hero, Cell target) {
    // Remembered before the sender's start is taken over, so that the owner can put the hero back
    // and report that cell if no walk comes about.
    const Cell before = hero->getCell();
    // A start off the grid is ignored, and the hero then sets out from where it stands here.
    if (const Cell start = readCell(item.json); BattleGrid::contains(start)) hero->setCell(start);
    const bool goes = item.field.getHeroActions().sendHero(target, hero->getSlotNo(), true);
    if (!goes && item.battle.isOwner()) {
        // The owner's client decides where everyone stands.
        report::syncError(hero->getId(), before);
        hero->setCell(before);
    }
    // Whoever doesn't set out from there is shown there all the same.
    if (hero->getState() == UnitState::Wait) hero->correctCell(hero->getCell());
}

void onMove(const RelayItem& item) {
    const Cell target = readTarget(item);
    if (!item.isAccepted() || !BattleGrid::contains(target)) return;
    if (Monster* monster = item.getMonster()) {
        item.field.getMonsterActions().sendMonster(target, monster->getNo(), !monster->getTarget());
    } else if (Hero* hero = item.getHero()) {
        walk(item, hero, target);
    }
}

void onNormalAttack(const RelayItem& item) {
    // The others hear of the landing from the server.
    if (item["st"].asInt() != 0) return;
    if (Hero* hero = item.getHero()) {
        hero->setTarget(findAttacked(item));
        item.field.getHeroActions().attack(hero, item["spk"].asInt() == 1);
        return;
    }
    // Reached only when no hero strikes. Monsters are moved to the sender's cells before the blow,
    // so that it starts from the right place.
    correctPlaces(item, true);
    if (Monster* monster = item.getMonster()) {
        monster->setTarget(findAttacked(item));
        item.field.getMonsterActions().attack(monster, readTarget(item));
    }
}

// --- Skills ---

struct UsedSkill {
    Skill* skill;
    Unit* target;
    Cell cell;
};

void onCasting(const RelayItem& item, const UsedSkill& use) {
    if (Hero* hero = item.getHero()) {
        // A hero's cast is played on every client that gets the event, while a monster's is left
        // out on the owner's.
        item.field.getHeroActions().cast(hero, use.skill, use.target, use.cell);
    } else if (Monster* monster = item.getMonster(); monster && !item.battle.isOwner()) {
        item.field.getMonsterActions().cast(monster, use.skill, use.target, use.cell);
    }
}

// Unlike the casting phase, the start of a monster's skill is played on the owner's client too.
// One skill is handed a whole list of units; the others get a single target and a cell.
void onStartSkill(const RelayItem& item, const UsedSkill& use) {
    Monster* monster = item.getMonster();
    if (Hero* hero = item.getHero()) {
        item.field.getHeroActions().useSkill(hero, use.skill, use.target, use.cell);
    } else if (monster && use.skill->getNo() == SKILL_UNLEASHED_POWER) {
        item.field.getMonsterActions().useSkill(monster, use.skill, findUnits(item, "recUnitNo"));
    } else if (monster) {
        item.field.getMonsterActions().useSkill(monster, use.skill, use.target, use.cell);
    }
}

void onCastCancel(const RelayItem& item) {
    if (Hero* hero = item.getHero()) {
        item.field.getHeroActions().cancelCast(hero);
    } else if (Monster* monster = item.getMonster()) {
        item.field.getMonsterActions().cancelCast(monster);
    }
}

void onUseSkill(const RelayItem& item) {
    correctPlaces(item, false);
    const std::string phase = item["skillType"].asText();
    if (phase == "castCancel") {
        onCastCancel(item);
    } else if (phase == "casting" || phase == "startSkill") {
        const Unit* user = item.getUnit();
        // The skill is looked up among the user's own, so an unknown user or a skill that it lacks
        // leaves null and nothing is played. Target and cell are passed on as read; the target may
        // be null.
        const UsedSkill use{.skill = user ? user->getSkill(item["skillNo"].asInt()) : nullptr,
                            .target = item.battle.getUnit(readUnitId(item.json, "targetUnitType", "targetNo")),
                            .cell = readTarget(item)};
        if (use.skill) (phase == "casting" ? onCasting : onStartSkill)(item, use);
    } else if (phase != "endSkill") {
        showError(text("0667"));
    }
}

void onAddEffect(const RelayItem& item) {
    Monster* monster = item.getMonster();
    if (!monster) return;
    const int skillNo = item["skillNo"].asInt();
    // The count of jumps is read for chain lightning only; other skills pass 0.
    const int jumps = skillNo == SKILL_CHAIN_LIGHTNING ? item["dataList"]["chainLightningCnt"].asInt() : 0;
    item.field.getMonsterActions().leap(
        monster, skillNo, item.battle.getUnit(readUnitId(item.json, "beforeTargetUnitType", "beforeTargetNo")),
        item.battle.getUnit(readUnitId(item.json, "nextTargetUnitType", "nextTargetNo")), readTarget(item), jumps);
}

void onAddEffectForBuff(const RelayItem& item) {
    item.field.getLandings().strikeThroughBuff(item.getId(), item["skillNo"].asInt(), readCells(item["blastPtList"]),
                                               findUnits(item));
}

void onPattern(const RelayItem& item) {
    Monster* monster = item.getMonster();
    // The owner keeps its own pattern state. The other clients copy time and indices, with -1 as
    // the fallback for an index.
    if (!monster || item.battle.isOwner()) return;
    monster->getPatterns().setAiTime(item["aiTime"].asFloat());
    monster->getPatterns().setPatternIndex(item["patternIndex"].asInt(-1));
    monster->getPatterns().setPatternDetailIndex(item["patternDetailIndex"].asInt(-1));
}

// --- What players do beside ---

void onSymbol(const RelayItem& item) {
    if (Unit* unit = item.getUnit()) item.field.getPanels().startSymbol(unit, item["symbolType"].asText());
}

void showItemEffect(const RelayItem& item, const Hero* hero, const Item* used) {
    const Effect* effect = gameData().findEffect(used->getDesc()["effectNo"].asInt());
    if (!effect) return;
    // A "BODY" effect hangs on the hero's root and so goes along with it. A "HIT" effect is put on
    // the map at the hero's cell and stays there when the hero walks on.
    if (effect->getType() == "BODY") {
        if (Sprite* sprite = makeEffectOn(hero, effect)) hero->getRoot()->addChild(sprite, Z_ITEM_EFFECT);
    } else if (effect->getType() == "HIT") {
        Sprite* sprite = makeEffectSprite(*effect);
        if (!sprite) return;
        sprite->setPosition(effect->getPositionForTile(positionOf(hero->getCell())));
        // The depth is taken from the sprite's height on the map, so the position has to be set
        // first.
        item.field.getMap()->addChild(sprite, item.field.getDepth(sprite->getPositionY()) + effect->getZOrder());
    }
}

void onUseQuickSlot(const RelayItem& item) {
    const Hero* hero = item.getHero();
    if (!hero) return;
    const auto& items = hero->getCharacter()->getItemList();
    const auto found = std::find_if(items.begin(), items.end(), [slot = item["itemSlotNo"].asInt()](const auto& other) {
        return other->getSlotNo() == slot;
    });
    if (found == items.end()) return;
    Item* used = *found;
    // Only the player's own slot is counted and heard. For other heroes just the effect of the
    // item is shown. A negative count becomes 0.
    if (item.isAboutMe()) {
        used->setCount(std::max(0, item["count"].asInt()));
        item.field.getPanels().updateQuickSlot(used);
        if (used->getType() == "EQUIP") {
            SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_141.mp3", false, 0.8f, 0, 1);
        } else {
            SoundManager::playSound(CHANNEL_EFFECT, "fx_drink-3.mp3");
        }
    }
    showItemEffect(item, hero, used);
}

void onEndCoolTime(const RelayItem& item) {
    if (!item.isAboutMe()) return;
    for (CoolTime& coolTime : item.battle.getCoolTimes()) {
        if (coolTime.key != item["coolTimeKey"].asText()) continue;
        // Setting the rest to 0 ends the cool time; only the first entry with this key is changed.
        coolTime.coolTime = 0;
        return;
    }
}

void onSurrender(const RelayItem& item) {
    Hero* hero = item.battle.getHero(item["no"].asInt(-1));
    if (!hero) return;
    const bool vote = item["surren"].asInt() == 1;
    // The time for votes is over, and the others want to go on.
    if (hero->isMine() && hero->votesSurrender() && !vote) item.field.getPanels().askToLeave();
    hero->setVotesSurrender(vote);
    item.field.getPanels().updateSurrenderLayer();
}

// --- Time ---

void onTileAnimation(const RelayItem& item) {
    // Negative times are raised to 0, so an interval of -0.5 counts as none.
    item.field.letFall(item["tileObjectKey"].asText(), std::max(0.0f, item["interval"].asFloat()),
                       std::max(0.0f, item["duration"].asFloat()));
}

// The clear time never runs backwards here: with 120 on this client, a report of 90 changes
// nothing, while 130 is taken over.
void onClearTime(const RelayItem& item) {
    // The owner's clock stands still while its device sleeps.
    item.battle.setClearTime(std::max(item.battle.getClearTime(), item["ct"].asInt()));
}

constexpr RelayHandler ACTIONS[] = {
    {TYPE_MOVE, onMove},
    {TYPE_NORMAL_ATTACK, onNormalAttack},
    {TYPE_SYMBOL, onSymbol},
    {TYPE_USE_QUICK_SLOT, onUseQuickSlot},
    {TYPE_USE_SKILL, onUseSkill},
    {TYPE_END_COOL_TIME, onEndCoolTime},
    {TYPE_SURRENDER, onSurrender},
    {TYPE_BEGIN_TILE_ANIMATION, onTileAnimation},
    {TYPE_ACTION_ADD_EFFECT, onAddEffect},
    {TYPE_ACTION_ADD_EFFECT_FOR_BUFF, onAddEffectForBuff},
    {TYPE_UPDATE_PATTERN, onPattern},
    {TYPE_UPDATE_CLEAR_TIME, onClearTime},
};

}  // namespace

bool RelayItem::isAccepted() const {
    // 1 means accepted and -1 a plain refusal. Any other number, such as 0, is refused as well but
    // also logged.
    const int result = json["result"].asInt();
    if (result != 1 && result != -1)
        LOG_ERROR("BattleController::onNetworkCallback() >> KEY_BROADCAST_FOR_BATTLE Error!!!!!!!");
    return result == 1;
}

std::span<const RelayHandler> getRelayedActions() {
    return ACTIONS;
}

}  // namespace game
