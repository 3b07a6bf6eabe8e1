#pragma once

#include <memory>

#include "battle/scene/BattleController.h"
#include "battle/scene/BattleHeroes.h"
#include "battle/scene/BattleLandings.h"
#include "battle/scene/BattleMonsters.h"
#include "battle/scene/BattleSimulation.h"
#include "battle/scene/BattleUpdates.h"
#include "battle/scene/TileObjects.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "core/Screen.h"

namespace game {

class BattleCamera;
class BattleEffects;
class BattleEnd;
class BattleHud;
class BattleTutorial;
class CastWarnings;
class PlayerOrders;
class SurrenderVote;

// The running battle: the map with everyone on it, and the stage for those who see to the rest.
//
// Every client shows every unit. The player's own client reports what its hero does (`PlayerOrders`,
// `BattleHeroes`); the client of the room's owner also runs the monsters (`BattleMonsters`) and whatever else acts
// by itself (`BattleSimulation`). The server answers both with hit points, buffs and the like, which all clients then
// show (`BattleController`, `BattleUpdates`).
class BattleLayer : public Screen, public BattleField {
public:
    static BattleLayer* create() { return make<BattleLayer>(); }

    ScreenRole getRole() const override { return ScreenRole::Battle; }
    void onNetworkCallback(const ServerMessage& message) override { BattleController::onNetworkCallback(message); }
    void onExit() override;
    void update(float dt) override;
    void visit(Renderer& renderer, const Transform& parentToStage) override;
    // Whether the player comes back to a running battle.
    static bool isReentry();

    // --- Who sees to what ---
    BattleHud& getHud() const { return *_hud; }
    BattleCamera& getCamera() const { return *_camera; }
    BattleEffects& getEffects() const { return *_effects; }
    PlayerOrders& getOrders() const { return *_orders; }
    SurrenderVote& getVote() const { return *_vote; }
    BattleEnd& getEnd() const { return *_end; }
    // The tutorial of the first battle; null in all others.
    BattleTutorial* getTutorial() const { return _tutorial.get(); }
    BattleHeroes& getHeroActions() override { return *_heroes; }
    BattleMonsters& getMonsterActions() override { return *_monsters; }
    BattleLandings& getLandings() override { return *_landings; }
    BattleUpdates& getUpdates() override { return *_updates; }
    TileObjects& getGround() const { return *_tileObjects; }
    BattleSimulation& getSimulation() const { return *_simulation; }
    BattlePanels& getPanels() override;

    // --- The map and who stands on it ---
    Node* getMap() override { return _map; }
    Node* getInterfaceLayer() override;
    Node* getIndicatorLayer() override { return _indicatorBgLayer; }
    int getDepth(float y) override;
    void showSmog(bool show) override;
    void showOtherDimension(bool show) override;
    void makeHero(Hero* hero) override;
    void makeMonster(Monster* monster) override;
    void addMonsterAggro(Monster* monster, Hero* hero) override;
    void updateTileObject(TileObject* object) override { _tileObjects->updateTileObject(object); }
    void letFall(const std::string& key, float interval, float duration) override {
        _tileObjects->letFall(key, interval, duration);
    }
    void startSimulation() override { _simulation->startSimulation(); }
    void stopSimulation() override { _simulation->stopSimulation(); }
    // Counts down what lies on the ground; a tutorial begins later with it.
    void startTickSchedule();

    // --- What the player touches ---
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    // Whether the panels can be used; a tutorial explains first.
    bool isHudOpen() const;
    bool acceptsOrders() const;

    // --- The end ---
    // Lets nothing act by itself any more.
    void stopBattle();
    void goOn() override;
    void openRewards(ClearType type, const JsonView& reply) override;
    void leaveStage() override;

protected:
    BattleLayer();
    ~BattleLayer() override;
    void build() override;

private:
    void makeMap();
    void makeOverlays();
    // Makes those who see to the rest.
    void makeParts();
    void placeUnit(Unit* unit);
    void beginBattle();
    void startTimers();
    void startMusic();
    void askForUpdates();
    void updateUnit(Unit* unit, float dt);
    void endUnitAi();
    void closeBattle();
    void reportEnd();

    RefPtr<BattleData> _battle;
    Node* _map = nullptr;
    Node* _indicatorBgLayer = nullptr;
    Node* _smogLayer = nullptr;
    Node* _otherDimensionLayer = nullptr;
    bool _isSmogShown = false;
    bool _isOtherDimensionShown = false;

    BattleHud* _hud = nullptr;
    std::unique_ptr<BattleCamera> _camera;
    std::unique_ptr<BattleEffects> _effects;
    std::unique_ptr<CastWarnings> _warnings;
    std::unique_ptr<PlayerOrders> _orders;
    std::unique_ptr<SurrenderVote> _vote;
    std::unique_ptr<BattleEnd> _end;
    std::unique_ptr<BattleTutorial> _tutorial;
    std::unique_ptr<BattleHeroes> _heroes;
    std::unique_ptr<BattleMonsters> _monsters;
    std::unique_ptr<BattleLandings> _landings;
    std::unique_ptr<BattleUpdates> _updates;
    std::unique_ptr<TileObjects> _tileObjects;
    std::unique_ptr<BattleSimulation> _simulation;
};

}  // namespace game
