#pragma once

#include <functional>
#include <vector>

#include "model/Character.h"
#include "model/Item.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

// The player's share code, the friends who have entered it, and what comes of it as they grow.
class ShareCodeLayer : public Popup {
public:
    // Shows the reply to `getRecommendInfo`. `closed` runs when the popup has left by its close button.
    static ShareCodeLayer* create(const ServerMessage& reply, std::function<void()> closed);

    bool init(const ServerMessage& reply, std::function<void()> closed);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void onClickClose() override;

private:
    struct Reward {
        RefPtr<Item> item;
        int friends = 0;
        int neededFriends = 0;
    };
    struct Friend {
        RefPtr<Character> character;
        bool isFavorite = false;
    };

    void makeTexts();
    void makeRewards();
    static Node* makeReward(const Reward& reward, int step, Size size);
    void makeFriends();
    Node* makeFriend(const Friend& entry, RowPlace place);

    void onShared(const ServerMessage& message);
    void onFavorite(const ServerMessage& message);
    void onNoFavorite(const ServerMessage& message);
    void setFavorite(int characterNo, bool isFavorite);

    std::function<void()> _closed;
    std::vector<Reward> _rewards;
    std::vector<Friend> _friends;  // as the server sends them; the last one stands on top
    ListView* _list = nullptr;
};

}  // namespace game
