#pragma once

#include <vector>

#include "inventory/ItemHand.h"
#include "inventory/ItemTableLayer.h"
#include "inventory/ItemUse.h"
#include "toolkit/ListPage.h"
#include "toolkit/LoadingLayer.h"

namespace game {

class RVKControlButton;

// The character's bag, beside a page of a building's menu. What that page is decides what can be done with an item;
// see ItemTaker.h.
class InvenLayer : public ListPage {
public:
    static InvenLayer* create(int structureNo) { return make<InvenLayer>(structureNo); }

    bool init(int structureNo);
    ~InvenLayer() override;

    // The page beside the bag, in place of the one before. Its items are seen in the bag again.
    void setPage(Node* page);
    ItemTaker* getTaker() const { return _taker; }

    ItemTableLayer* getItemTable() const { return _table; }
    // Between which items can be moved: the bag's and, beside a storage, that one's.
    std::vector<ItemTableLayer*> getTables() const;
    // The storage's page beside the bag; 0 without one, or before it has come.
    int getStorageNo() const;
    ItemHand& getHand() { return _hand; }

    // What a menu's button or a drop asks for. For items of a storage beside the bag, too.
    void act(ItemAction action, Item* item, ItemTableLayer* from);
    // Offers an item to the page, which may refuse. With a point of the stage, it was dropped there.
    bool handOver(Item* item, const Vec2* point = nullptr);

    // Asks the server for everything in it.
    static void reload();
    // And for what lies in the storage beside it.
    void reloadTables() const;
    // Shows the slots anew after items have come onto the page or gone from it.
    void refresh();

    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void ask() override;

private:
    void makeAutoCleanButton();
    QuickMenuKind chooseMenu(const Item& item) const;
    void startMove(Item* item, ItemTableLayer* from);
    void addInvenSlot();
    void onClickAutoCleanBtn();
    void removeOverlay();
    // Tells the page, too.
    void showChange();

    void onList(const ServerMessage& message);
    void onListRefused(const ServerMessage& message);
    void onMoved(const ServerMessage& message);
    void onMoveRefused(const ServerMessage& message);
    void onSold(const ServerMessage& message);
    void onWorn(const ServerMessage& message);
    void onTakenOff(const ServerMessage& message);
    void onMadeReady(const ServerMessage& message);
    void onTakenBack(const ServerMessage& message);
    void onSlotsAdded(const ServerMessage& message);
    void onTidied(const ServerMessage& message);
    void onNotTidied(const ServerMessage& message);
    void onUsed(const ServerMessage& message);
    void onNotUsed(const ServerMessage& message);

    int _structureNo = 0;
    RefPtr<Node> _page;
    ItemTaker* _taker = nullptr;
    ItemTableLayer* _table = nullptr;
    RVKControlButton* _autoClean = nullptr;
    RefPtr<LoadingLayer> _overlay;
    ItemHand _hand{*this};
    ItemUse _use{*this};
    int _handedRNo = 0;           // what the page was given last,
    bool _isHandingOver = false;  // and whether the server is still asked about it
};

}  // namespace game
