#pragma once

#include <optional>
#include <vector>

namespace artwork {

struct Size {
    int width = 0, height = 0;
};

struct Place {
    int x = 0, y = 0;
    bool isRotated = false;  // the rectangle lies on its side
};

struct Packing {
    Size sheet;
    std::vector<Place> places;  // one a rectangle, in the order given
};

// Finds a small sheet that holds all rectangles with `gap` free pixels around each; nothing when even a square of
// `largestSide` is too small.
std::optional<Packing> packRectangles(const std::vector<Size>& rectangles, int gap, int largestSide);

}  // namespace artwork
