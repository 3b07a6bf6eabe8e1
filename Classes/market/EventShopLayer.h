#pragma once

#include <string>
#include <vector>

#include "model/Item.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

// The shop of an event: it takes the points that dungeons bring, and has so many of each reward.
class EventShopLayer : public Popup {
public:
    static EventShopLayer* create() { return make<EventShopLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Reward {
        std::string type;  // "ITEM" or "BADGE"
        int no = 0;        // by which it is bought
        int badgeNo = 0;
        RefPtr<Item> item;  // a badge has only a name
        int64_t price = 0;
        int bought = 0;
        int maximum = 0;

        bool isItem() const { return type == "ITEM"; }
    };
    static Reward readReward(const JsonView& json);

    void makeShelf();
    void showBanner(const std::string& address);
    void updateEventPoint();
    static Node* makePicture(const Reward& reward);
    Node* makeColumn(const Reward& reward, RowPlace place) const;
    void choose(const Reward& reward);

    void onRewards(const ServerMessage& message);
    void onClosed(const ServerMessage& message);
    void onBought(const ServerMessage& message);

    Label* _waiting = nullptr;
    ListView* _list = nullptr;
    Label* _pointLabel = nullptr;
    Node* _banner = nullptr;
    std::vector<Reward> _rewards;
    int64_t _points = 0;
};

}  // namespace game
