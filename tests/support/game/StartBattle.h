#pragma once

#include <algorithm>
#include <string>

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/Monster.h"
#include "core/UserManager.h"
#include "model/Character.h"

namespace game {

// JSON with plain quotation marks, which are easier to read here.
inline JsonDocument parseQuoted(std::string json) {
    std::replace(json.begin(), json.end(), '\'', '"');
    return JsonDocument::parse(json);
}

// A battle as the server describes it. The player's own character has the number 5.
inline BattleData* startBattle(const std::string& detail) {
    UserManager* user = UserManager::getInstance();
    if (!user->getCharacter()) user->setCharacter(Character::create());
    user->getCharacter()->setNo(5);
    BattleData* battle = BattleManager::getInstance()->createBattleData();
    battle->setBattleData(parseQuoted(detail).root());
    return battle;
}

}  // namespace game
