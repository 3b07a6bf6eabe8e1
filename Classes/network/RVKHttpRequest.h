#pragma once

#include <functional>
#include <string>

#include "core/Game.h"
#include "engine/base/Ref.h"
#include "engine/base/Value.h"
#include "engine/net/Http.h"

namespace game {

// A POST with named values, to the game server (JSON) or to web pages (form).
struct RVKHttpRequest {
    enum class Body { Json, Form };

    std::string address;
    ValueMap parameters;
    Body body = Body::Json;
    // Each value passes through the message cipher, once there is a key.
    bool encrypted = false;
    std::string tag;

    // The owner lives until the answer has run; whether he is still on the stage is for the answer to ask.
    void send(Ref* owner, std::function<void(const HttpResponse&)> done) const;

    // The body as it goes out.
    std::string dictionaryToParamsWithEncryption() const;
};

}  // namespace game
