#include <algorithm>

#include "battle/result/BattleRewardLayer.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "core/ConfigManager.h"
#include "engine/render/TextureCache.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"

namespace game {
namespace {

constexpr const char* CLOSE = "dungeonClearScheduler";
constexpr float CLOSE_DELAY = 2;

// How this client tells that the battle has ended.
enum ClearCode { FAILED = -1, GIVEN_UP = 0, CLEARED = 1 };

template <class Units>
bool areAllDead(const Units& units) {
    return std::all_of(units.begin(), units.end(), [](const auto& entry) { return entry.second->isDead(); });
}

}  // namespace

bool BattleLayer::isGameClose() const {
    // Elsewhere the fallen wait for their revival.
    const bool isWipedOut = _battle->getIsArena() && _isDefeat;
    return isWipedOut || _isClear || _isSurrender || _isTimeOut;
}

void BattleLayer::checkClear(const Monster* dead) {
    if (_battle->getIsAltar() || _battle->getIsArena()) _isClear = areAllDead(_battle->getAllMonsters());
    if (!_battle->getIsArena() && dead->getNo() == _battle->getBossNo()) _isClear = true;
}

void BattleLayer::checkDefeat() {
    _isDefeat = areAllDead(_battle->getAllCharacters());
}

bool BattleLayer::voteToSurrender(const char* unitType) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me || isGameClose()) return false;
    if (me->getSurren()) {
        ErrorAlert::getInstance()->showErrorAlert(text("0482"));
        return true;
    }
    me->setSurren(true);
    NetworkManager::surren(unitType, me->getSlotNo(), true);
    _hud->updateSurrenLayer();
    return true;
}

void BattleLayer::askToLeave() {
    askPlayer(this, text("0591"), [] { NetworkManager::exitBattleRoom(1); });
}

void BattleLayer::endUnitAi() {
    for (const auto& [slot, character] : _battle->getAllCharacters()) character->endAI();
    for (const auto& [no, monster] : _battle->getAllMonsters()) monster->endAI();
}

void BattleLayer::stopBattle() {
    endUnitAi();
    unscheduleAll();
}

// The last blow is seen before the server is told.
void BattleLayer::closeBattle() {
    endUnitAi();
    unscheduleUpdate();
    endSurrenSchedule();
    scheduleOnce(CLOSE, CLOSE_DELAY, [this](float) { dungeonClearScheduler(); });
}

void BattleLayer::dungeonClearScheduler() {
    unscheduleAll();
    removeChildByTag(TAG_WARNING);
    if (_tutorial) {
        _tutorial->onClosed();
        return;
    }
    updateSmogScreen(false);
    const bool isLost = _isTimeOut || (!_isSurrender && _battle->getIsArena() && _isDefeat);
    NetworkManager::dungeonClear(isLost ? FAILED : _isSurrender ? GIVEN_UP : CLEARED);
}

void BattleLayer::leaveStage() {
    closeRevivalLayer();
    removeFromParent();
}

// The battle stays in sight below them, but nothing happens there any more.
void BattleLayer::openRewards(ClearType type, const JsonView& reply) {
    stopBattle();
    closeRevivalLayer();
    _hud->closeMenu();
    TextureCache::getInstance()->removeAll();
    getParent()->addChild(BattleRewardLayer::create(type, reply), getZOrder() + 1);
}

}  // namespace game
