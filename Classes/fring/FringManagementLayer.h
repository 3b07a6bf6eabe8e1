#pragma once

#include <vector>

#include "model/Fring.h"
#include "toolkit/ListPage.h"

namespace engine {
class Label;
}

namespace game {

class FringDetailPopup;
class WorldMap;

// Where frings set out: the world on the left, the player's frings on the right. Whoever touches a dungeon or a fring
// sees it over the map, and adds the other one there.
class FringManagementLayer : public ListPage {
public:
    static FringManagementLayer* create() { return make<FringManagementLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void ask() override;

private:
    // --- The map ---
    void makeMap();
    void setMapDimmed(bool isDimmed);

    // --- Frings ---
    void makeFringList();
    Node* makeRow(const Fring& fring, RowPlace place) const;
    void refresh();
    int checkFring() const;
    void keepFring(Fring* fring);
    void deleteFring(int rNo);
    void checkReturns();

    // --- Slots ---
    void makeSlotButton();
    bool hasFreeSlot() const { return checkFring() < _slotCount; }
    void onClickPlusBtn();

    // --- What is looked at ---
    void onTouchDungeon(int dungeonNo);
    void onTouchFring(const Fring& fring);
    void lookAt(const char* type, int no, int fringRNo = -1);
    void closePopup();

    void onFringInfo(const ServerMessage& message);
    void onSlotAdded(const ServerMessage& message);
    void onChanged(const ServerMessage& message);
    void onDetail(const ServerMessage& message);
    void onNoDetail(const ServerMessage& message);

    std::vector<RefPtr<Fring>> _frings;
    std::vector<RefPtr<Fring>> _shown;
    int _slotCount = 0;
    int _selected = -1;
    bool _isAsking = false;
    int _secondsOverdue = 0;

    Node* _foldedMap = nullptr;  // until the frings are known
    WorldMap* _map = nullptr;    // from then on
    Node* _shade = nullptr;
    ListView* _fringList = nullptr;
    Label* _listTitle = nullptr;
    Label* _slotLabel = nullptr;
    FringDetailPopup* _popup = nullptr;
};

}  // namespace game
