#pragma once

#include <functional>

#include "core/Screen.h"
#include "guild/GuildMember.h"

namespace game {

// A member's card, which stands beside the sheet of the character and leaves with it. The master promotes, demotes and
// expels from it.
class GuildPeopleDetailLayer : public Screen {
public:
    // `onChanged` runs once the player has read what has changed, if the asker is still there.
    static GuildPeopleDetailLayer* create(Node* asker, GuildMember member, bool amMaster,
                                          std::function<void()> onChanged) {
        return make<GuildPeopleDetailLayer>(asker, std::move(member), amMaster, std::move(onChanged));
    }
    bool init(Node* asker, GuildMember member, bool amMaster, std::function<void()> onChanged);

    void onEnter() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void addFacts(Node* panel);
    void addMenu(Node* panel);
    void close();
    void addRankButton(Node* menu, float y, int permission, const char* textKey, const char* questionKey);
    void offer(const char* questionKey, const char* request, std::function<void()> send);
    void onChanged(const ServerMessage& message);

    RefPtr<Node> _asker;
    GuildMember _member;
    bool _amMaster = false;
    std::function<void()> _onChanged;
};

}  // namespace game
