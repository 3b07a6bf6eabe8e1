#pragma once

#include <functional>
#include <vector>

#include "market/ShopPage.h"

namespace game {

// Where rewards come from that found the bag full.
enum class RewardSource { Battle, Adventure };

// Hands such rewards out one by one, free of charge, beside the bag in which the player makes room for them.
class RewardShopLayer : public ShopPage {
public:
    // What the player has taken, in that order.
    using Closed = std::function<void(const std::vector<RefPtr<Item>>& taken)>;

    // A menu with the shop and the bag. `no` is that of the clear or of the adventure.
    static Node* open(RewardSource source, int no, Closed closed);

    bool init(RewardSource source, int no);

    const std::vector<RefPtr<Item>>& getTakenRewards() const { return _taken; }
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    // The list also shows what was handed out without an answer.
    void ask() override;
    void onClickBuy(Item* item) override;

private:
    struct Reward {
        RefPtr<Item> item;
        RefPtr<Item> onShelf;  // the same in a slot of the shop, numbered as the reward
    };

    void take(int rewardNo);
    void onRewards(const ServerMessage& message);
    void onTaken(const ServerMessage& message);
    void moveTaken(const std::function<bool(const Reward&)>& isTaken);
    void refresh();

    RewardSource _source = RewardSource::Battle;
    int _no = 0;
    std::vector<Reward> _rewards;
    std::vector<RefPtr<Item>> _taken;
};

}  // namespace game
