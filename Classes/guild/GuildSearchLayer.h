#pragma once

#include <string>
#include <vector>

#include "guild/GuildPage.h"
#include "model/Guild.h"
#include "toolkit/TextField.h"

namespace game {

// Guilds that look for members, and any guild by its name.
class GuildSearchLayer : public GuildPage, private TypingSound {
public:
    static GuildSearchLayer* create() { return make<GuildSearchLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void editBoxReturn(EditBox* box) override;
    void search(const RefPtr<Control>& button);
    void onRecruiting(const ServerMessage& message);
    void onFound(const ServerMessage& message);
    void show(const ServerMessage& message, const std::string& heading);

    std::string _searchText;  // as it was sent
    EditBox* _nameBox = nullptr;
    Label* _heading = nullptr;
    std::vector<RefPtr<Guild>> _guilds;
};

}  // namespace game
