#pragma once

#include <functional>

#include "toolkit/Popup.h"

namespace game {

class ListView;

// Asks, before the first login, on which server the player wants to play.
class ServerSelectLayer : public Popup {
public:
    // The popup has left when it tells which one the player has confirmed.
    static ServerSelectLayer* create(std::function<void(int serverNo)> onChosen) {
        return make<ServerSelectLayer>(std::move(onChosen));
    }

    bool init(std::function<void(int serverNo)> onChosen);

protected:
    void build() override;

private:
    void makeBg();
    void makeList();
    Node* makeRegion(int index, float width);
    void askForConfirmation();
    void choose();

    std::function<void(int serverNo)> _onChosen;
    RVKControlButton* _confirm = nullptr;
    std::vector<int> _regions;
    ListView* _list = nullptr;
    int _selected = -1;
};

}  // namespace game
