#pragma once

#include <functional>
#include <string>
#include <vector>

#include "model/Character.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

class TabBar;

// The characters that the player likes to fight beside, and those they would rather not meet again.
class FavBlackLayer : public Popup {
public:
    // `closed` runs when the popup has left by its close button.
    static FavBlackLayer* create(std::function<void()> closed) { return make<FavBlackLayer>(std::move(closed)); }

    bool init(std::function<void()> closed);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    struct Entry {
        RefPtr<Character> character;
        Presence presence;
    };
    struct Kind;
    static const Kind KINDS[2];

    const Kind& getKind() const;
    void makeTabs();
    Node* makeRow(const Entry& entry, RowPlace place);
    void offerToRemove(const Character& character);
    void refresh();

    void onList(const ServerMessage& message);
    void onRemoved(const ServerMessage& message);

    std::function<void()> _closed;
    std::vector<Entry> _entries;  // as the server sends them; the last one stands on top
    TabBar* _tabs = nullptr;
    ListView* _list = nullptr;
    Label* _countLabel = nullptr;
};

}  // namespace game
