/*
 * Turns the server's JSON replies into plain values for the result screens. readBattleResult fills
 * the common part and then either the altar's or the dungeon's, while readArenaResult looks for
 * the player among the fighters. The two record readers share readRecord and keep the order of the
 * reply. No state is held here; a call builds a new value and hands it over.
 */
#include "battle/result/BattleResult.h"

#include <string>

namespace game {
namespace {

// A state other than these two, an empty one included, counts as a defeat.
BattleResult::Outcome readOutcome(const std::string& state) {
    if (state == "CLEAR") return BattleResult::Won;
    return state == "GIVEUP" ? BattleResult::GivenUp : BattleResult::Lost;
}

void readDungeon(BattleResult& result, const JsonView& reply) {
    auto& dungeon = result.dungeon;
    read(reply, "rewardExp", dungeon.exp);
    read(reply, "rewardGold", dungeon.gold);
    read(reply, "rewardGuildExp", dungeon.guildExp);
    read(reply, "guildTaxRate", dungeon.guildTaxRate);
    read(reply, "rewardFatigue", dungeon.fatigue);
    dungeon.isLevelUp = reply["isLevelUp"].asInt() != 0;
    size_t stat = 0;
    // The order of the keys fixes the meaning of the places in stats: 0 is str, 1 wis, 2 agi, 3
    // vit.
    for (const char* key : {"str", "wis", "agi", "vit"}) read(reply["addStatInfo"], key, dungeon.stats[stat++]);

    const JsonView dropped = reply["monsterDropEvent"];
    const JsonView survived = reply["characterInfo"]["survivalEvent"];
    // A drop event goes before a survival event: with 30 points for the one and 10 for the other,
    // eventPoints is 30 and isSurvivalEvent is false.
    dungeon.isSurvivalEvent = !dropped && survived;
    dungeon.eventPoints = (dropped ? dropped : survived).asInt64();
}

void readAltar(BattleResult& result, const JsonView& reply) {
    auto& altar = result.altar;
    read(reply, "honorPoint", altar.honor);
    read(reply, "clearTimePoint", altar.clearTime);
    read(reply, "survivalPoint", altar.survival);
    read(reply, "survivalAllPoint", altar.survivalAll);
    read(reply, "luckyPoint", altar.lucky);
}

BattleRecord readRecord(const JsonView& character) {
    // The item stays null here; readBattleRecords sets it from another part of the reward.
    return {.character = Character::create(character),
            .damage = character["dmg"].asInt64(),
            .isOwner = character["owner"].asInt() == 1,
            .relation = character["isRelation"].asInt(),
            .isWinner = character["isWin"].asInt() == 1,
            .isAi = character["isAI"].asInt() == 1};
}

}  // namespace

BattleResult readBattleResult(BattleResult::ClearType type, const JsonView& reply) {
    BattleResult result{.type = type,
                        .outcome = readOutcome(reply["clearState"].asText()),
                        .clearTime = reply["clearTime"].asInt(),
                        .character = Character::create(reply["characterInfo"])};
    // A type other than the altar is read as a dungeon; the arena has its own reader below.
    if (type == BattleResult::ClearType::Altar) {
        readAltar(result, reply);
    } else {
        readDungeon(result, reply);
    }
    return result;
}

BattleResult readArenaResult(const JsonView& users, int myNo) {
    // If no user has the number, the result stays a defeat without a character.
    BattleResult result{.type = BattleResult::ClearType::Arena};
    for (const JsonView user : users) {
        RefPtr<Character> character = Character::create(user);
        if (character->getNo() != myNo) continue;
        result.outcome = user["isWin"].asInt() == 1 ? BattleResult::Won : BattleResult::Lost;
        result.character = character;
        read(user, "c_arenaPoint", result.arena.before);
        read(user, "addArenaPoint", result.arena.gain);
        read(user, "wins", result.arena.wins);
    }
    return result;
}

std::vector<BattleRecord> readBattleRecords(const JsonView& rewards) {
    std::vector<BattleRecord> records;
    for (const JsonView reward : rewards) {
        // The reference holds only until the vector grows again, so the item is set within the
        // same round.
        BattleRecord& record = records.emplace_back(readRecord(reward["characterInfo"]));
        if (const JsonView item = reward["itemInfo"]) record.item = Item::create(item);
    }
    return records;
}

std::vector<BattleRecord> readArenaRecords(const JsonView& users) {
    std::vector<BattleRecord> records;
    for (const JsonView user : users) {
        records.push_back(readRecord(user));
        // Nobody is blocked from here.
        records.back().relation = 0;
    }
    return records;
}

}  // namespace game
