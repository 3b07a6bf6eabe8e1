/*
 * Creates and destroys the battle's data where BCharacter and Monster are complete types.
 */
#include "battle/model/BattleData.h"

#include "battle/unit/BCharacter.h"
#include "battle/unit/Monster.h"

namespace game {

BattleData* BattleData::create() {
    return make<BattleData>();
}

BattleData::~BattleData() = default;

}  // namespace game
