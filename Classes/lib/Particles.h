#pragma once

#include <string>
#include <string_view>

namespace game {

// Korean particles depend on how the word before them ends.

// Chooses the particle for a word that ends in `piece`: `closed` after a final consonant, else `open`.
std::string_view chooseParticle(std::string_view piece, std::string_view closed, std::string_view open);
// Settles the particles that a text leaves open behind an inserted word: "검을??를" becomes "검을".
std::string settleParticles(std::string text);

}  // namespace game
