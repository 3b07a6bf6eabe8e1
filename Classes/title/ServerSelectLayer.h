#pragma once

#include "engine/control/TableView.h"
#include "toolkit/Alert.h"
#include "toolkit/Popup.h"

namespace game {

class ServerSelectLayer;

class ServerSelectLayerDelegate {
public:
    virtual ~ServerSelectLayerDelegate() = default;
    // The delegate removes the layer.
    virtual void didCloseLayer(ServerSelectLayer* layer, int serverNo) = 0;
};

// Asks, before the first login, on which server the player wants to play.
class ServerSelectLayer : public Popup, public TableViewDelegate, public AlertDelegate {
public:
    static ServerSelectLayer* create() { return make<ServerSelectLayer>(); }

    ServerSelectLayerDelegate* delegate = nullptr;

    void onEnter() override;

    int numberOfCellsInTableView(TableView*) override;
    Size tableCellSizeForIndex(TableView*, int) override;
    TableViewCell* tableCellAtIndex(TableView*, int index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell, Vec2 point) override;
    void tableCellHighlight(TableView*, TableViewCell* cell) override;
    void tableCellUnhighlight(TableView*, TableViewCell* cell) override;

    void alertClickedButton(int buttonTag, Alert* alert) override;

private:
    void makeBg();
    void makeTableView();
    void askForConfirmation();

    RVKControlButton* _confirm = nullptr;
    Size _cellSize;
    int _selected = -1;
};

}  // namespace game
