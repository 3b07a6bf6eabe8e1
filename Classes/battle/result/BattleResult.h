#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "battle/unit/BattleField.h"
#include "engine/base/Ref.h"
#include "lib/JsonView.h"
#include "model/Character.h"
#include "model/Item.h"

namespace game {

// What a battle has brought the player. Each kind of battle has its own part.
struct BattleResult {
    using ClearType = BattleField::ClearType;
    enum Outcome { GivenUp = -1, Lost = 0, Won = 1 };

    bool isWon() const { return outcome == Won; }

    ClearType type = ClearType::Dungeon;
    Outcome outcome = Lost;
    int clearTime = 0;  // milliseconds
    // The character as it was before the rewards.
    RefPtr<Character> character;

    struct {
        int64_t exp = 0;
        int64_t gold = 0;
        int64_t guildExp = 0;
        float guildTaxRate = 0;
        int64_t eventPoints = 0;
        bool isSurvivalEvent = false;  // those points are for staying alive
        bool isLevelUp = false;
        int fatigue = 0;             // restored by a new level
        std::array<int, 4> stats{};  // gained: str, wis, agi, vit
    } dungeon;
    struct {
        int64_t honor = 0;
        int64_t clearTime = 0;
        int64_t survival = 0;
        int64_t survivalAll = 0;
        int64_t lucky = 0;
    } altar;
    struct {
        int before = 0;
        int gain = 0;  // may be a loss
        int wins = 0;  // in a row
    } arena;
};

// Reads the reply to `getBattleResult` or `getAltarResult`.
BattleResult readBattleResult(BattleResult::ClearType type, const JsonView& reply);
// Reads the arena's own list of who fought; the player stands in it by their character's number.
BattleResult readArenaResult(const JsonView& users, int myNo);

// One of those who fought.
struct BattleRecord {
    RefPtr<Character> character;
    RefPtr<Item> item;  // the best one that it won, or null
    int64_t damage = 0;
    bool isOwner = false;
    // On which of the player's lists the character stands: 0 is none, 1 that of the blocked.
    int relation = 0;
    bool isWinner = false;  // these two in the arena only
    bool isAi = false;
};

std::vector<BattleRecord> readBattleRecords(const JsonView& rewards);
std::vector<BattleRecord> readArenaRecords(const JsonView& users);

}  // namespace game
