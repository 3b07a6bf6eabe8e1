#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Mix.h"
#include "Patch.h"

namespace sound {

struct Effect {
    std::string name;
    Instrument instrument;

    Mix render() const;
};

// Reads lines of the form "name: layers". Braces in a name, "fx_{knight,magic}_vox{01-12}", stand for a family of
// effects. Complains on stderr when it gives nothing.
std::optional<std::vector<Effect>> parseEffects(std::string_view text);

}  // namespace sound
