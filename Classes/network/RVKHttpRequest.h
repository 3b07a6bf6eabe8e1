#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"
#include "engine/net/Http.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// A POST with named values, to the game server (JSON) or to web pages (form).
struct RVKHttpRequest {
    enum class Body { Json, Form };

    std::string address;
    ValueMap parameters;
    Body body = Body::Json;
    // Whether each value passes through the message cipher, once there is a key.
    bool encrypted = false;
    std::string tag;

    // The owner lives until the answer has run. One who has left the stage by then hears nothing; without an owner the
    // answer always runs.
    void send(Node* owner, std::function<void(const HttpResponse&)> done) const;

    // The body as it goes out.
    std::string encodeParameters() const;
};

// What the player reads when no answer has come.
std::string describeFailure(const HttpResponse& response);

}  // namespace game
