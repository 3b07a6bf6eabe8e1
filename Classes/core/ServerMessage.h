#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "lib/JsonView.h"

namespace game {

// One message of the game server, parsed once and shared by all who are offered it.
class ServerMessage {
public:
    // Parses a text; when it is not JSON, every part is empty.
    explicit ServerMessage(std::string_view text);

    // The module ("mKey") and the name of the request or push ("sKey").
    const std::string& getModule() const { return _module; }
    const std::string& getKey() const { return _key; }
    bool is(std::string_view key) const { return _key == key; }

    // The "result"; 1 is success. Pushes have none, and are neither a success nor refused.
    int getResult() const { return _result; }
    bool isSuccess() const { return _result == 1; }
    bool isRefused() const { return _hasResult && _result != 1; }
    // True for the first one who asks: it shows the player why.
    bool claimRefusal() const { return !std::exchange(_isRefusalShown, true); }
    // What the server wants the player to read.
    const std::string& getText() const { return _text; }

    // What the views show is part of the message, so there are none of one that is about to go.
    JsonView json() const& { return _document; }
    JsonView json() && = delete;
    JsonView operator[](const char* key) const& { return _document[key]; }
    JsonView operator[](const char* key) && = delete;

private:
    JsonDocument _document;
    std::string _module;
    std::string _key;
    std::string _text;
    int _result = 0;
    bool _hasResult = false;
    mutable bool _isRefusalShown = false;
};

}  // namespace game
