/*
 * Looks up a unit's buffs by option key and its sounds by effect number.
 */
#include "battle/model/Combatant.h"

#include <algorithm>

namespace game {

Buff* Combatant::findBuff(std::string_view optionKey) const {
    // Several buffs may share an option key; the first in the list is the one returned.
    const auto found =
        std::find_if(_buffList.begin(), _buffList.end(), [optionKey](const auto& buff) { return buff->is(optionKey); });
    return found == _buffList.end() ? nullptr : found->get();
}

int Combatant::getSoundId(int effectNo) const {
    const auto found = _soundIds.find(effectNo);
    return found == _soundIds.end() ? -1 : found->second;
}

}  // namespace game
