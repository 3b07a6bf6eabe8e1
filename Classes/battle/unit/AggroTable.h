#pragma once

#include <map>

#include "battle/model/Cell.h"
#include "engine/base/Ref.h"

namespace game {

class BCharacter;

// How much a monster hates each player unit, by slot.
struct AggroRow {
    RefPtr<BCharacter> unit;
    int aggro = 0;
};
using AggroTable = std::map<int, AggroRow>;

}  // namespace game
