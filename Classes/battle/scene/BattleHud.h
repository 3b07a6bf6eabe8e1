#pragma once

#include <functional>

#include "battle/hud/RevivalLayer.h"
#include "battle/unit/BattlePanels.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace engine {
class Touch;
}

namespace game {

class BattleAggroLayer;
class BattleData;
class BattleLayer;
class BattleMenuLayer;
class BattlePartyLayer;
class BattleQuickSlotLayer;
class BattleSkillLayer;
class BattleSurrenderLayer;
class BattleSymbolLayer;
class BattleTopBar;
class Hero;
class UnitBox;
class Skill;

// All panels around the map, kept up to date, and what is done in the battle when the player touches them.
class BattleHud : public Layer, public BattlePanels {
public:
    static BattleHud* create(BattleLayer* layer) { return make<BattleHud>(layer); }
    bool init(BattleLayer* layer);
    // Makes the panels, once everybody stands on the map.
    void makeInterface();
    void onExit() override;

    BattleSkillLayer* getBattleSkillLayer() const { return _skillLayer; }
    BattleQuickSlotLayer* getBattleQuickSlotLayer() const { return _quickSlotLayer; }
    BattlePartyLayer* getBattlePartyLayer() const { return _partyLayer; }
    BattleSurrenderLayer* getSurrenderLayer() const { return _surrenderLayer; }
    BattleAggroLayer* getBattleAggroLayer() const { return _aggroLayer; }
    UnitBox* getMyUnitBox() const { return _myUnitBox; }

    // --- Keeping it up to date ---
    // Counts the buffs' last seconds and moves the marker below the target, every frame.
    void updateUnitBoxes();
    void updateCoolTime();
    void showClearTime();
    // A unit's health, mana or buffs have changed.
    void updateInfo(const Unit* unit);
    void updateBuffIcons(const Unit* unit);
    // Shows a unit's box at the right and a marker below it; neither for the player's own.
    void makeTargetBox(Unit* unit);

    Unit* getTargetBoxUnit() override;
    void removeTargetBox() override;
    void updateMyBuffs() override;
    void updateTargetBuffs() override;
    void updateMyOwnerMark() override;
    void updateAggroGauge(Monster* monster) override;
    void makeAggroLayer() override;
    void updatePartyLayer(int slot) override;
    void updatePartyHp(Unit* unit) override;
    void makePartyLayer(const std::vector<int>& newSlots) override;
    void updateQuickSlot(Item* item) override;
    void updateSurrenderLayer() override;
    void askToLeave() override;
    void markUpgradedSkill(int skillNo, bool upgraded) override;
    void startSymbol(Unit* unit, const std::string& symbol) override;

    // --- What the player does with it ---
    // The aggro panel can be dragged; whether a touch was for it.
    void beginTouch(Touch* touch);
    void moveTouch(Touch* touch);
    bool endTouch(Touch* touch);
    void onClickFaceBox(const UnitBox* box);
    void onClickPartyBtn(int slot);
    void onClickSkill(Skill* skill);
    void onClickQuickSlot(Item* item);
    void onClickSymbol(const std::string& symbol);
    void onClickMenuBtn();
    void closeMenu();
    // Whether to leave is no question after the battle.
    void endQuestion();
    // What the player's fallen hero can do; it lies over everything else.
    void showRevivalLayer(Hero* hero, int count, int64_t price);
    void closeRevivalLayer();
    // The player wants to live again at once.
    bool payForRevival();
    void beginLongTouch(Skill* skill, Vec2 point);
    void beginLongTouch(Item* item, Vec2 point);

private:
    // Whenever something opens or closes below the clock.
    void makeRoomForWarnings() const;
    void endLongTouchSkill();
    void showInfoLayer(Node* balloon, Vec2 point);
    void hideInfoLayer();
    void takeTargetBox();

    BattleLayer* _layer = nullptr;
    BattleData* _battle = nullptr;

    UnitBox* _myUnitBox = nullptr;
    UnitBox* _targetBox = nullptr;
    Node* _targetMarker = nullptr;
    BattleTopBar* _topBar = nullptr;
    BattleSkillLayer* _skillLayer = nullptr;
    BattleQuickSlotLayer* _quickSlotLayer = nullptr;
    BattlePartyLayer* _partyLayer = nullptr;
    BattleSymbolLayer* _symbolLayer = nullptr;
    BattleSurrenderLayer* _surrenderLayer = nullptr;
    BattleAggroLayer* _aggroLayer = nullptr;
    BattleMenuLayer* _menuLayer = nullptr;
    RefPtr<RevivalLayer> _revivalLayer;
    RefPtr<Node> _question;
};

}  // namespace game
