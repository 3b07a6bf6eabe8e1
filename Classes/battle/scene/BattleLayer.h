#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/model/BattleData.h"
#include "battle/scene/BattleController.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Monster.h"
#include "core/Screen.h"

namespace game {

class BattleCamera;
class BattleEffects;
class BattleHud;
class BattleTutorial;
class PlayerOrders;
class RevivalLayer;
class TileObjects;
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

    // --- BattleLoop.cpp: each frame, and what acts by itself ---
    void update(float dt) override;
    void operatingGame() override;
    void destroyGameSchedule() override;
    // Counts down what lies on the ground; a tutorial begins later with it.
    void startTickSchedule();
    void setNormalAtkDt(float seconds) override { _normalAtkDt = seconds; }
    float getNormalAtkDt() override { return _normalAtkDt; }

    // --- BattleEnd.cpp ---
    // Whether the battle is decided: nobody gives or takes orders any more.
    bool isGameClose() const;
    void checkClear(const Monster* dead);
    // Lets nothing act by itself any more.
    void stopBattle();
    // The player wants to give up; `unitType` is how the vote names their character. False when the battle is over.
    bool voteToSurrender(const char* unitType);
    void askToLeave() override;
    void openRewards(ClearType type, const JsonView& reply) override;
    void leaveStage() override;

    // --- BattleUpdates.cpp: what the server has decided ---
    void updateTileObject(TileObject* object) override;
    void beginIntervalTileAnimation(const std::string& key, float interval, float duration) override;
    void updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) override;
    void updateMp(Unit* attacker, Unit* unit, int beforeMp, int value) override;
    void updateBuff(Unit* unit, Buff* buff) override;
    void removeAllBuff(Unit* unit) override;
    void updateRevivalCount(UnitId unit, int count, int price) override;
    // The player wants to live again at once.
    void cashRevival();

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

    // --- BattleLoop.cpp ---
    void beginBattle();
    void startMusic();
    void updateUnit(Unit* unit, float dt);
    void updateVotes();
    void updateClearTime(float dt);
    void startReqUpdateData();
    void regeneration();
    void startAggroDownSchedule();
    void endAggroDownSchedule();
    void aggroDownSchedule();
    void endSurrenSchedule();
    void surrenSchedule();
    void takeBackVote(BCharacter* character);
    // Warns of a skill that strikes the whole map; the warning leaves after some seconds.
    void startWaringSchedule(float seconds);
    void endWaringSchedule();

    // --- BattleEnd.cpp ---
    void checkDefeat();
    void endUnitAi();
    void closeBattle();
    void dungeonClearScheduler();

    // --- BattleUpdates.cpp ---
    void showHpChange(Unit* attacker, Unit* unit, const HpChange& change, float delay);
    void showHeal(Unit* unit);
    void buffTimeDown(float dt, Unit* unit);
    void coolTimeDown(float dt);
    void showRevivalLayer(BCharacter* character, int count, int price);
    void closeRevivalLayer();
    void endUpdateRevivalCount(int slot);

    // --- CharacterActions.cpp ---
    // Finds the cells to walk, the next one first; empty without a way.
    std::vector<Cell> findWay(Unit* unit, Cell goal, Cell window, bool wholeGrid) const;
    bool isNextStepFree(const Unit* unit) const;
    // Whether the next step is free, if need be on another way.
    bool clearWay(Unit* unit, Cell window, bool wholeGrid) const;
    Cell getCellAtScreenCentre() const;
    void endSwing(BCharacter* character);

    // --- MonsterActions.cpp ---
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
    std::unique_ptr<BattleTutorial> _tutorial;  // null in all other battles
    float _normalAtkDt = 0;
    float _clockRest = 0;  // milliseconds that the clock has not shown yet
    bool _isClear = false;
    bool _isTimeOut = false;
    bool _isSurrender = false;
    bool _isDefeat = false;
    bool _isSmogShown = false;
    bool _isOtherDimensionShown = false;

    Node* _bgMapLayer = nullptr;
    Node* _indicatorBgLayer = nullptr;
    Node* _smogLayer = nullptr;
    Node* _otherDimensionLayer = nullptr;

    BattleHud* _hud = nullptr;
    RefPtr<RevivalLayer> _revivalLayer;
};

}  // namespace game
