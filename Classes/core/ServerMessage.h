#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Value.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// A request that was sent, as far as its answer must know it.
struct Question {
    ValueMap request;
    bool bringsWallet = false;  // the answer says how much gold and how many diamonds the player has then
};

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
    // Pushes have no result, and are no answers.
    bool isAnswer() const { return _hasResult; }

    // --- What was asked: the request that this answers; empty when it is not known ---
    void setQuestion(Question question) { _question = std::move(question); }
    const Value& asked(std::string_view parameter) const { return _question.request[parameter]; }
    // Whether it says how much gold and how many diamonds the player has now. A second copy of an answer, which may be
    // older than others, has no question any more.
    bool bringsWallet() const { return _question.bringsWallet; }
    // Whether the request named this value. One that is not known may have.
    bool mayAnswer(std::string_view parameter, const Value& value) const {
        return asked(parameter).isNull() || asked(parameter) == value;
    }

    // Whether the asker is the first, who shows the player why the server refuses.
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
    Question _question;
    std::string _module;
    std::string _key;
    std::string _text;
    int _result = 0;
    bool _hasResult = false;
    mutable bool _isRefusalShown = false;
};

}  // namespace game
