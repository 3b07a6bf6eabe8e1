#pragma once

#include <cstddef>

namespace game {

// Where items stand side by side, in parts of the width: one row for each number of them up to four.
struct ItemRowPlaces {
    float rows[4][4];
};

// More than four are spread evenly.
constexpr float getItemPlace(const ItemRowPlaces& places, size_t index, size_t count) {
    if (count >= 1 && count <= 4) return places.rows[count - 1][index];
    return static_cast<float>(index + 1) / static_cast<float>(count + 1);
}

}  // namespace game
