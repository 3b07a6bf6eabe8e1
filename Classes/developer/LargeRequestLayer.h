#pragma once

#include "core/Screen.h"

namespace game {

// Sends the server a large request as soon as it opens, shows what it has to say if that fails, and leaves.
class LargeRequestLayer : public Screen {
public:
    static LargeRequestLayer* create() { return make<LargeRequestLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void onAnswer(const ServerMessage& message);
};

}  // namespace game
