#pragma once

#include "engine/base/Types.h"
#include "engine/base/Value.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// What a guild's sign is made of, whether a guild has it or somebody is still choosing: a field with a pattern, a frame
// and a sigil, each in its colour, or one special picture.
struct Emblem {
    struct Tint {
        int code = 1;
        Color3B color = WHITE;
    };

    int special = -1;  // in place of all else from 1 on
    int shape = 1;
    int frame = 1;
    int pattern = 1;
    int sigil = 1;
    Tint frameTint;
    Tint patternTint;
    Tint sigilTint;

    // What is missing becomes 0.
    static Emblem read(const JsonView& json);
    // Writes the emblem as the server wants it.
    ValueMap toMap() const;
};

}  // namespace game
