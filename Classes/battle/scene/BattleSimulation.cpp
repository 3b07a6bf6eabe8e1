#include "battle/scene/BattleSimulation.h"

#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/SurrenderVote.h"
#include "network/NetworkManager.h"

namespace game {
namespace {

constexpr const char* REGENERATION = "regeneration";
constexpr const char* INTERVAL_TILES = "scheduleIntervalTileObject";
constexpr const char* AGGRO_DOWN = "aggroDownSchedule";

constexpr float AGGRO_LOSS = 0.2f;

}  // namespace

void BattleSimulation::operatingGame() {
    // Whoever leaves after the end hands over a battle in which nothing happens any more.
    if (!_layer.acceptsOrders()) return;
    for (const auto& [slot, character] : _battle.getAllCharacters()) {
        // Nobody else counts it down any more.
        if (character->getRevivalCount() > 0) _layer.getUpdates().endUpdateRevivalCount(slot);
        if (!character->getOnOff() && character->getSurren()) _layer.getVote().takeBackVote(character);
    }
    _layer.getHud().updateSurrenLayer();
    for (const auto& [no, monster] : _battle.getAllMonsters()) monster->startAI();
    if (_layer.isScheduled(REGENERATION)) return;
    _layer.schedule(REGENERATION, 1, [this](float) { regeneration(); });
    _layer.schedule(INTERVAL_TILES, 2, [this](float) { _layer.getGround().scheduleIntervalTileObject(); });
    _layer.schedule(AGGRO_DOWN, 5, [this](float) { aggroDownSchedule(); });
}

void BattleSimulation::destroyGameSchedule() {
    for (const auto& [no, monster] : _battle.getAllMonsters()) monster->endAI();
    for (const char* timer : {REGENERATION, INTERVAL_TILES, AGGRO_DOWN}) _layer.unschedule(timer);
}

// Life and mana come back to whoever is alive; a monster without a target moves about now and then.
void BattleSimulation::regeneration() const {
    std::vector<BattleReports::Recovery> units;
    for (const auto& [slot, character] : _battle.getAllCharacters())
        if (character->isOnItsFeet() && !BattleLibrary::isCurseOfWitch(character))
            units.push_back({character->getId()});
    for (const auto& [no, monster] : _battle.getAllMonsters()) {
        if (!monster->isOnItsFeet()) continue;
        float idle = monster->getTargetUnit() ? 0 : monster->getAi().getRoamRegeneration() + 1;
        const bool isRoaming = idle > monster->getAi().getMaxRoamRegeneration();
        if (isRoaming) idle = 0;
        monster->getAi().setRoamRegeneration(idle);
        units.push_back({monster->getId(), isRoaming});
    }
    if (!units.empty()) NetworkManager::regeneration(units);
    NetworkManager::updateClearTime();
}

void BattleSimulation::aggroDownSchedule() const {
    for (const auto& [no, monster] : _battle.getAllMonsters()) {
        monster->getAllAggro().downAggro(AGGRO_LOSS);
        NetworkManager::sendAggro(monster);
    }
}

}  // namespace game
