#pragma once

#include <string>
#include <string_view>

#include "core/Game.h"
#include "engine/base/Value.h"

namespace game {

// The ways to send a request: module, name, parameters. What the envelope adds and whether the loading icon shows:
void ask(const char* module, const char* key, ValueMap parameters = {});             // the whole envelope, icon
void tell(const char* module, const char* key, ValueMap parameters = {});            // the whole envelope, no icon
void askAsAccount(const char* module, const char* key, ValueMap parameters = {});    // without the character, icon
void tellInBattle(const char* module, const char* key, ValueMap parameters = {});    // without the build, no icon
void tellWithoutEnvelope(const char* module, const char* key, ValueMap parameters);  // nothing, no icon

// What ends a request on the wire.
inline constexpr std::string_view TERMINATOR = "#E#";

// Of the current character, at the moment of sending; 0 for what he lacks.
int myNo();
int myGuildNo();
int myJobNo();
int myJobSkinNo();
int myLevel();

// Typed text without the mark that ends a request, also where a removal forms a new one.
std::string withoutTerminator(std::string text);

}  // namespace game
