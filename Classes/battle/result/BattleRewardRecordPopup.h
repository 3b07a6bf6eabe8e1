#pragma once

#include <vector>

#include "battle/result/BattleResult.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

// Who fought in the battle that has just ended, and how well. The others can be looked at and blocked.
class BattleRewardRecordPopup : public Popup {
public:
    // Asks the server for the records of a battle.
    static BattleRewardRecordPopup* create(int clearNo) { return make<BattleRewardRecordPopup>(clearNo); }
    // Shows the records of an arena, which are known.
    static BattleRewardRecordPopup* create(std::vector<BattleRecord> records) {
        return make<BattleRewardRecordPopup>(std::move(records));
    }
    bool init(int clearNo);
    bool init(std::vector<BattleRecord> records);

    void onEnter() override;
    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void makeList();
    Node* makeRecord(const BattleRecord& record, RowPlace place);
    void addName(Node* row, const BattleRecord& record);
    void addDamage(Node* row, const BattleRecord& record);
    void addBlackListButton(Node* row, const BattleRecord& record);
    void addItem(Node* row, const BattleRecord& record, bool isMine);
    void addVerdict(Node* row, const BattleRecord& record);

    void onClickBlackListBtn(const BattleRecord& record);
    void onRecords(const ServerMessage& message);
    void onBlocked(const ServerMessage& message);

    int _clearNo = 0;
    bool _isArena = false;
    std::vector<BattleRecord> _records;
    ListView* _list = nullptr;
};

}  // namespace game
