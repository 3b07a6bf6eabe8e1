#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/model/BattleData.h"
#include "battle/scene/BattleController.h"
#include "battle/scene/BattleSimulation.h"
#include "battle/scene/BattleUpdates.h"
#include "battle/scene/TileObjects.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Monster.h"
#include "core/Screen.h"

namespace game {

class BattleCamera;
class BattleEffects;
class BattleEnd;
class BattleHud;
class BattleTutorial;
class PlayerOrders;
class SurrenderVote;
struct SkillResult;

// The running battle: the map with everyone on it, the panels around it, and all that happens over time.
//
// Every client shows every unit. The player's own client reports what its character does; the client of the room's
// owner also runs the monsters and whatever else acts by itself. The server answers both with hit points, buffs and the
// like, which all clients then show.
//
// `BattleHud` has the panels, `PlayerOrders` what the player wants. What all units do is here: one source file for each
// heading below.
class BattleLayer : public Screen, public BattleField {
public:
    static BattleLayer* create() { return make<BattleLayer>(); }

    ScreenRole getRole() const override { return ScreenRole::Battle; }
    void onNetworkCallback(const ServerMessage& message) override { BattleController::onNetworkCallback(message); }

    // --- BattleLayer.cpp: building it ---
    void onExit() override;
    void makeCharacter(BCharacter* character) override;
    void makeMonster(Monster* monster) override;
    void addMonsterAggro(Monster* monster, BCharacter* character) override;
    // Whether the player comes back to a running battle.
    static bool isReentry();

    Node* getBgMapLayer() override { return _bgMapLayer; }
    Node* getInterfaceLayer() override;
    Node* getIndicatorBgLayer() override { return _indicatorBgLayer; }
    int getDepth(float y) override;

    void updateSmogScreen(bool show) override;
    void updateOtherDimensionScreen(bool show) override;

    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    // Whether the panels can be used; a tutorial explains first.
    bool isHudOpen() const;
    bool acceptsOrders() const;
    BattleHud& getHud() const { return *_hud; }
    BattlePanels& getPanels() override;
    PlayerOrders& getOrders() const { return *_orders; }
    BattleCamera& getCamera() const { return *_camera; }

    BattleEnd& getEnd() const { return *_end; }
    SurrenderVote& getVote() const { return *_vote; }
    BattleUpdates& getUpdates() override { return *_updates; }
    TileObjects& getGround() override { return *_tileObjects; }
    BattleSimulation& getSimulation() override { return *_simulation; }

    // --- Each frame, and what every client counts down ---
    void update(float dt) override;
    // Counts down what lies on the ground; a tutorial begins later with it.
    void startTickSchedule();
    void setNormalAtkDt(float seconds) override { _normalAtkDt = seconds; }
    float getNormalAtkDt() override { return _normalAtkDt; }

    // --- The end ---
    // Lets nothing act by itself any more.
    void stopBattle();
    void openRewards(ClearType type, const JsonView& reply) override;
    void leaveStage() override;

    // --- CharacterActions.cpp ---
    void characterActionWait(BCharacter* character) override;
    bool characterSetMovePath(Cell cell, int slot, bool noMarker) override;
    void characterActionWalk(BCharacter* character);
    void characterActionNormalAttack(BCharacter* character, bool special) override;
    void characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionCastCancel(BCharacter* character) override;
    void characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionRevival(BCharacter* character, Cell cell) override;
    void characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) override;
    void characterActionDie(BCharacter* character) override;
    void characterActionResultCommon(BCharacter* character) override;
    void characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionResultSkill(BCharacter* character, Skill* skill) override;

    // --- MonsterActions.cpp ---
    void monsterActionWait(Monster* monster) override;
    bool monsterSetMovePath(Cell cell, int no, bool wholeGrid) override;
    void monsterActionWalk(Monster* monster, bool wholeGrid);
    void monsterActionNormalAttack(Monster* monster, Cell cell) override;
    void monsterActionCast(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void monsterActionCastCancel(Monster* monster) override;
    void monsterActionSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void monsterActionSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) override;
    void monsterActionAddEffect(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell,
                                int chainLightningCnt) override;
    void monsterActionTeleport(Monster* monster, Cell cell, const std::string& cause, int no) override;
    void monsterActionDie(Monster* monster) override;
    // Shows a monster that was dead before it came here.
    void monsterActionDied(Monster* monster);
    void monsterActionResultCommon(Monster* monster) override;
    void endMonsterFade(Monster* monster) override;
    void monsterActionResultCast(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void monsterActionResultSkill(Monster* monster, Skill* skill) override;

    // --- Landings.cpp ---
    void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Unit>>& hit, bool special) override;
    void endSkillEffect(SkillEffect* effect) override;
    void actionAddEffectForBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                const std::vector<Unit*>& units) override;

protected:
    BattleLayer();
    ~BattleLayer() override;
    void build() override;

private:
    static constexpr int TAG_WARNING = 2400;  // on this layer

    // --- BattleLayer.cpp ---
    void makeMap();
    void makeOverlays();
    void placeUnit(Unit* unit);

    void beginBattle();
    void startMusic();
    void startReqUpdateData();
    void updateUnit(Unit* unit, float dt);
    void endUnitAi();
    void closeBattle();
    void dungeonClearScheduler();

    // --- CharacterActions.cpp ---
    // Finds the cells to walk, the next one first; empty without a way.
    std::vector<Cell> findWay(Unit* unit, Cell goal, Cell window, bool wholeGrid) const;
    bool isNextStepFree(const Unit* unit) const;
    // Whether the next step is free, if need be on another way.
    bool clearWay(Unit* unit, Cell window, bool wholeGrid) const;
    Cell getCellAtScreenCentre() const;
    void endSwing(BCharacter* character);

    // --- MonsterActions.cpp ---
    // Warns of a skill that strikes the whole map; the warning leaves after some seconds.
    void startWaringSchedule(float seconds);
    void endWaringSchedule();
    void warnOfCast(Monster* monster, Skill* skill, const Unit* target, Cell cell);
    void showWarning(float seconds);
    // Ends a monster's cast and takes its warnings away.
    void breakCast(Monster* monster);
    void startMonsterSkill(Monster* monster, Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units);
    void leapOn(Monster* monster, Skill* skill, Unit* before, Unit* next, Cell cell, int leaps);
    // Ends all that ends with a monster's life.
    void forgetAll(Monster* monster);

    // --- Landings.cpp ---
    void reportSkillEnd(const SkillEffect& effect, const SkillResult& result) const;

    RefPtr<BattleData> _battle;
    Vec2 _visibleOrigin;
    Size _visibleSize;
    std::unique_ptr<BattleCamera> _camera;
    std::unique_ptr<BattleEffects> _effects;
    std::unique_ptr<TileObjects> _tileObjects;
    std::unique_ptr<PlayerOrders> _orders;
    std::unique_ptr<BattleEnd> _end;
    std::unique_ptr<SurrenderVote> _vote;
    std::unique_ptr<BattleUpdates> _updates;
    std::unique_ptr<BattleSimulation> _simulation;
    std::unique_ptr<BattleTutorial> _tutorial;  // null in all other battles
    float _normalAtkDt = 0;
    bool _isSmogShown = false;
    bool _isOtherDimensionShown = false;

    Node* _bgMapLayer = nullptr;
    Node* _indicatorBgLayer = nullptr;
    Node* _smogLayer = nullptr;
    Node* _otherDimensionLayer = nullptr;

    BattleHud* _hud = nullptr;
};

}  // namespace game
