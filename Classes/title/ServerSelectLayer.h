#pragma once

#include "toolkit/Alert.h"
#include "toolkit/Popup.h"

namespace game {

class ListView;
class ServerSelectLayer;

class ServerSelectLayerDelegate {
public:
    virtual ~ServerSelectLayerDelegate() = default;
    // The delegate removes the layer.
    virtual void didCloseLayer(ServerSelectLayer* layer, int serverNo) = 0;
};

// Asks, before the first login, on which server the player wants to play.
class ServerSelectLayer : public Popup, public AlertDelegate {
public:
    static ServerSelectLayer* create() { return make<ServerSelectLayer>(); }

    ServerSelectLayerDelegate* delegate = nullptr;

    void onEnter() override;

    void alertClickedButton(int buttonTag, Alert* alert) override;

private:
    void makeBg();
    void makeList();
    Node* makeRegion(int index, float width);
    void askForConfirmation();

    RVKControlButton* _confirm = nullptr;
    ListView* _list = nullptr;
    int _selected = -1;
};

}  // namespace game
