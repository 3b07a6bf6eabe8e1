#include "core/ServerMessage.h"

#include "lib/CutText.h"

namespace game {
namespace {

// More than fills a screen; what is longer would only take the memory to draw it.
constexpr int LONGEST_TEXT = 4000;

std::string readText(const JsonView& json) {
    std::string text = json.asText();
    if (text.size() > LONGEST_TEXT) text.resize(static_cast<size_t>(bytesOfWholeCharacters(text, LONGEST_TEXT)));
    return text;
}

}  // namespace

ServerMessage::ServerMessage(std::string_view text)
    : _document(JsonDocument::parse(text)),
      _module(_document["mKey"].asText()),
      _key(_document["sKey"].asText()),
      _text(readText(_document["msg"])),
      _result(_document["result"].asInt()),
      _hasResult(static_cast<bool>(_document["result"])) {}

}  // namespace game
