#pragma once

#include "inventory/WorkPage.h"
#include "model/Fring.h"

namespace game {

// Feeds frings with items of the bag. The player first chooses who is hungry.
class FringFeedLayer : public WorkPage {
public:
    static FringFeedLayer* create() { return make<FringFeedLayer>(); }

    bool wantsItem(const Item& item) const override { return item.getType() == "FRING"; }
    bool takeItem(Item* item) override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void ask() override;
    std::string getTitle() const override;
    void draw() override;
    void putBack() override;

private:
    void drawList();
    Node* makeRow(const Fring& fring, RowPlace place) const;
    Node* addFring(const Fring& fring, bool isPreview);
    void choose(Fring* fring);
    void openFringMenu(Node* icon);
    void onClickFeed();
    void feed();

    void onFringInfo(const ServerMessage& message);
    void onFeedInfo(const ServerMessage& message);
    void onFed(const ServerMessage& message);

    std::vector<RefPtr<Fring>> _frings;
    RefPtr<Fring> _chosen;
    RefPtr<Fring> _after;  // what the chosen one will be
    int _foodCount = 1;    // how many of the item it will eat
    RefPtr<Item> _asked;
};

}  // namespace game
