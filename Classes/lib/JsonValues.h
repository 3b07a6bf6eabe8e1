#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// Between the engine's values and JSON. The text form is what the game server reads: members in ascending order of
// their keys, three blanks of indentation, short lists of plain values on one line, a line break at the end.

// Texts, integers, doubles, lists and maps are written. Anything else is left out with its key; what is empty then
// becomes null.
std::string mapToJson(const ValueMap& map);
std::string listToJson(const ValueList& list);
// Writes a text as a JSON string, between its quotation marks.
std::string quoteJson(std::string_view text);

// Reads a map or a list; null for anything else. Texts, 32-bit integers and reals come along, the rest is left out.
Value readValue(const JsonView& json);
Value parseValue(std::string_view text);

}  // namespace game
