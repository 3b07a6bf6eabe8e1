#pragma once

#include <functional>

#include "model/GameData.h"
#include "toolkit/Popup.h"

namespace game {

struct ChannelInfo;

// The choice of a channel, the first thing that a visitor of the dungeon lobby sees. The lobby takes it away once the
// server has let the player in.
class ChannelLayer : public Popup {
public:
    static ChannelLayer* create(std::function<void()> closed) { return make<ChannelLayer>(std::move(closed)); }

    bool init(std::function<void()> closed);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    void addChannel(const ChannelInfo& channel, const std::string& crowd, int place);
    void addSpecialChannel(const ChannelInfo& channel, int place);
    void enter(int channelNo);
    void onChannels(const ServerMessage& message);
    void onNoChannels(const ServerMessage& message);

    std::function<void()> _closed;
    Node* _channels = nullptr;
};

}  // namespace game
