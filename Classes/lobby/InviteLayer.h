#pragma once

#include <functional>
#include <vector>

#include "model/Character.h"
#include "toolkit/CharacterRow.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

class TabBar;

struct InviteOptions {
    int channelNo = 0;
    int roomNo = 0;
    int slotNo = 0;  // the place that is to be filled
    std::function<void()> closed = {};
};

// Whom the player may ask into a free place of their room: favourites and the members of the guild.
class InviteLayer : public Popup {
public:
    static InviteLayer* create(InviteOptions options) { return make<InviteLayer>(std::move(options)); }

    bool init(InviteOptions options);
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

    bool showsGuild() const;
    void makeTabs();
    Node* makeRow(const Entry& entry, RowPlace place);
    void invite(const Character& character);

    void onList(const ServerMessage& message);
    void onInvited(const ServerMessage& message);
    void onPlaceTaken(const ServerMessage& message);

    InviteOptions _options;
    std::vector<Entry> _entries;  // as the server sends them; the last one stands on top
    TabBar* _tabs = nullptr;
    ListView* _list = nullptr;
    Label* _countLabel = nullptr;
};

}  // namespace game
