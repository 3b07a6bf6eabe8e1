#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

// The ways to send a request: module, name, parameters. The first is the usual one.
void ask(const char* module, const char* key, const ValueMap& parameters = {});
// Sends a request that costs or earns gold or diamonds: its answer says how much the player has now, and every screen
// shows it.
void trade(const char* module, const char* key, const ValueMap& parameters = {});
// Sends a request without the loading icon.
void tell(const char* module, const char* key, const ValueMap& parameters = {});
// Sends a request with the account only, not the character.
void askAsAccount(const char* module, const char* key, const ValueMap& parameters = {});
// The same for one whose answer says what the player owns, like a trade.
void askAsAccountWithWallet(const char* module, const char* key, const ValueMap& parameters = {});
// Sends a request without the icon and without what the envelope says of the app.
void tellInBattle(const char* module, const char* key, const ValueMap& parameters = {});
// Sends nothing but the request itself, without the icon.
void tellWithoutEnvelope(const char* module, const char* key, const ValueMap& parameters);

// What ends a request on the wire.
inline constexpr std::string_view TERMINATOR = "#E#";

// Cleans typed text of the mark that ends a request, also where a removal forms a new one.
std::string withoutTerminator(std::string text);

}  // namespace game
