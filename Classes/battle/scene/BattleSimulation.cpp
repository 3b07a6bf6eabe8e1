#include "battle/scene/BattleSimulation.h"

#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleReports.h"

namespace game {
namespace {

constexpr const char* REGENERATION = "regeneration";
constexpr const char* INTERVAL_TILES = "announceFalls";
constexpr const char* AGGRO_DOWN = "fadeAggro";

constexpr float AGGRO_LOSS = 0.2f;

}  // namespace

void BattleSimulation::startSimulation() {
    // Whoever leaves after the end hands over a battle in which nothing happens any more.
    if (!_layer.acceptsOrders()) return;
    // Nobody else counts it down any more.
    for (const auto& [slot, hero] : _battle.getAllHeroes())
        if (hero->getRevivalCount() > 0) _layer.getUpdates().countRevival(slot);
    for (const auto& [no, monster] : _battle.getAllMonsters()) monster->startAi();
    if (_layer.isScheduled(REGENERATION)) return;
    _layer.schedule(REGENERATION, 1, [this](float) { regeneration(); });
    _layer.schedule(INTERVAL_TILES, 2, [this](float) { _layer.getGround().announceFalls(); });
    _layer.schedule(AGGRO_DOWN, 5, [this](float) { fadeAggro(); });
}

void BattleSimulation::stopSimulation() {
    for (const auto& [no, monster] : _battle.getAllMonsters()) {
        monster->endAi();
        monster->setPath({});
    }
    for (const char* timer : {REGENERATION, INTERVAL_TILES, AGGRO_DOWN}) _layer.unschedule(timer);
}

// Life and mana come back to whoever is alive; a monster without a target moves about now and then.
void BattleSimulation::regeneration() const {
    std::vector<report::Recovery> units;
    for (const auto& [slot, hero] : _battle.getAllHeroes())
        if (hero->isOnItsFeet() && !hero->hasBuff("curseOfWitch")) units.push_back({hero->getId()});
    for (const auto& [no, monster] : _battle.getAllMonsters()) {
        if (!monster->isOnItsFeet()) continue;
        float idle = monster->getTarget() ? 0 : monster->getAi().getIdleTime() + 1;
        const bool isRoaming = idle > monster->getAi().getLongestIdleTime();
        if (isRoaming) idle = 0;
        monster->getAi().setIdleTime(idle);
        units.push_back({monster->getId(), isRoaming});
    }
    if (!units.empty()) report::regeneration(units);
    report::updateClearTime();
}

void BattleSimulation::fadeAggro() const {
    for (const auto& [no, monster] : _battle.getAllMonsters()) {
        monster->getAggro().fadeAggro(AGGRO_LOSS);
        report::sendAggro(monster);
    }
}

}  // namespace game
