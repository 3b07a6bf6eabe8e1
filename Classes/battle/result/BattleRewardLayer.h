#pragma once

#include <vector>

#include "battle/result/BattleResult.h"
#include "toolkit/Popup.h"

namespace game {

class ResultView;
class RewardStrip;

// The end of a battle: how it went, what it has brought, and the way home.
//
// The result is asked for and shown; after a victory in a dungeon or at the altar a chest waits to be opened. A full
// bag leads through a shop where the player chooses what to keep. "OK" finishes the battle.
class BattleRewardLayer : public Popup {
public:
    // The reply to `dungeonClear` names the battle, and brings the arena's result with it.
    static BattleRewardLayer* create(BattleResult::ClearType type, const JsonView& reply) {
        return make<BattleRewardLayer>(type, reply);
    }
    bool init(BattleResult::ClearType type, const JsonView& reply);

    void onExit() override;
    void onBackKey() override;
    void onNetworkCallback(const ServerMessage& message) override;

    // The player has left the shop with some items.
    void closeTempShop(const std::vector<RefPtr<Item>>& kept);

protected:
    void build() override;
    void ask() override;

private:
    enum class Chest { None, Waiting, Asked, Open };

    // --- The result ---
    void onResult(const ServerMessage& message);
    void onNoResult(const ServerMessage& message);
    void showResult(BattleResult result);
    void showCrystal();
    void showPanel();
    void addBanner();

    // --- The chest ---
    void addChest();
    void onReward(const ServerMessage& message);
    void onNoReward(const ServerMessage& message);
    void onRewardInvenList(const ServerMessage& message);
    void onNoRewardInvenList(const ServerMessage& message);
    void showRewardsInBag();
    void readRewards(const JsonView& rewards, bool isFromBag);
    void openItemBox();
    void showRewards();
    void showMainItem();
    void openTempShop();

    // --- The way home ---
    void addButtons();
    void addOkButton(Node* parent, Vec2 place);
    void onClickRecordBtn();

    BattleResult::ClearType _type{};
    int _clearNo = 0;
    BattleResult _result;
    std::vector<BattleRecord> _arenaRecords;

    Chest _chestState = Chest::None;
    bool _isBagFull = false;
    RefPtr<Item> _mainItem;  // the best one; shown large
    std::vector<RefPtr<Item>> _items;

    Node* _stage = nullptr;
    ResultView* _view = nullptr;
    RVKControlButton* _chest = nullptr;
    Node* _mainPicture = nullptr;
    RewardStrip* _strip = nullptr;
    RVKControlButton* _okButton = nullptr;
};

}  // namespace game
