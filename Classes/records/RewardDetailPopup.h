#pragma once

#include <map>
#include <string>
#include <vector>

#include "lib/JsonView.h"
#include "model/Item.h"
#include "toolkit/Popup.h"

namespace game {

// What each place of a ranking earns: the medals' items, and up to two brackets below them.
class RewardDetailPopup : public Popup {
public:
    // Numbers of rewards by "gold", "silver", "bronze" and the last place of each bracket: {"gold": [3], "10": [5, 7]}
    static RewardDetailPopup* create(const JsonDocument& reward) { return make<RewardDetailPopup>(reward); }
    bool init(const JsonDocument& reward);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    using Items = std::vector<RefPtr<Item>>;

    void onRewards(const ServerMessage& message);
    void onRefused(const ServerMessage& message);
    Items findItems(const char* key, const JsonView& rewards) const;
    void addMedal(int medal, const Items& items);
    void addBracket(int row, int first, int last, const Items& items);

    JsonDocument _reward;
    bool _isFilled = false;
};

}  // namespace game
