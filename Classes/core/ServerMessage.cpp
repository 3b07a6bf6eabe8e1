#include "core/ServerMessage.h"

namespace game {

ServerMessage::ServerMessage(std::string_view text)
    : _document(JsonDocument::parse(text)),
      _module(_document["mKey"].asText()),
      _key(_document["sKey"].asText()),
      _text(_document["msg"].asText()),
      _result(_document["result"].asInt()) {}

}  // namespace game
