/*
 * Finds the palette of a picture, and brings a picture with too many colours down to one that
 * fits. To reduce, similar colours are gathered into shades, and the box of shades that would lose
 * most by sharing a colour is split until there are enough boxes. Each box then gives its average,
 * and every pixel takes the nearest of these. Pixels that are fully transparent count as one
 * colour throughout, with key 0, which no visible pixel can have.
 */
#include "Palette.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <unordered_map>

namespace artwork {
namespace {

uint32_t keyOf(const uint8_t* pixel) {
    // What cannot be seen has no colour.
    return pixel[3] == 0 ? 0 : std::bit_cast<uint32_t>(Pixel{pixel[0], pixel[1], pixel[2], pixel[3]});
}

// Colours that are hardly different, as one: their sums and how many pixels have them.
struct Shade {
    std::array<double, 4> sum{};
    double count = 0;

    double part(size_t i) const { return sum[i] / count; }
};

// Shades that will share a colour.
struct Box {
    std::vector<Shade> shades;
    size_t widest = 0;  // part of the colour
    double unrest = 0;  // how much is lost if they do

    explicit Box(std::vector<Shade> all) : shades(std::move(all)) {
        for (size_t part = 0; part < 4; ++part) {
            double count = 0, sum = 0, squares = 0;
            for (const Shade& shade : shades) {
                count += shade.count;
                sum += shade.sum[part];
                // With the sum squared over the count below, this gives the squared error of
                // painting all pixels in their average, weighted by how many there are. One pixel
                // of 0 and one of 10 give 100 - 50 = 50.
                squares += shade.sum[part] * shade.part(part);
            }
            const double loss = squares - sum * sum / count;
            if (loss > unrest) unrest = loss, widest = part;
        }
    }

    Pixel mix() const {
        Shade all;
        for (const Shade& shade : shades) {
            for (size_t i = 0; i < 4; ++i) all.sum[i] += shade.sum[i];
            all.count += shade.count;
        }
        Pixel pixel;
        for (size_t i = 0; i < 4; ++i) pixel[i] = static_cast<uint8_t>(std::lround(all.part(i)));
        return pixel;
    }

    // Takes away the half that lies above the middle.
    Box split() {
        const auto before = [this](const Shade& a, const Shade& b) { return a.part(widest) < b.part(widest); };
        std::ranges::sort(shades, before);
        double count = 0, sum = 0;
        for (const Shade& shade : shades) count += shade.count, sum += shade.sum[widest];
        // The middle is the average over pixels, not over shades: one pixel each of 0, 10 and 100
        // average 36.7, so 100 leaves alone.
        auto middle = std::ranges::find_if(shades, [&](const Shade& s) { return s.part(widest) > sum / count; });
        // Leaves at least one shade on either side, even if rounding or equal values put none
        // above the average. This needs two shades or more, which chooseColors checks before it
        // splits.
        middle = std::clamp(middle, shades.begin() + 1, shades.end() - 1);
        Box upper({middle, shades.end()});
        // The upper half has been copied by now, as erasing makes its iterators invalid. What
        // stays is then built anew, so that its widest part and unrest are right for the next
        // choice.
        shades.erase(middle, shades.end());
        *this = Box(std::move(shades));
        return upper;
    }
};

// Drops the lowest bits of each part, so that neighbours such as 200 and 203 in red fall together.
uint32_t coarse(uint32_t key) {
    constexpr uint32_t UPPER_BITS = 0xF8FCFCFC;
    return key & UPPER_BITS;
}

std::vector<Pixel> chooseColors(const Image& image) {
    std::unordered_map<uint32_t, Shade> seen;
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        const uint32_t key = keyOf(&image.pixels[i]);
        if (key == 0) continue;
        Shade& shade = seen[coarse(key)];
        for (size_t part = 0; part < 4; ++part) shade.sum[part] += image.pixels[i + part];
        shade.count += 1;
    }
    std::vector<Shade> shades;
    for (const auto& [key, shade] : seen) shades.push_back(shade);
    std::ranges::sort(shades, {}, &Shade::sum);  // the same on every machine
    std::vector<Box> boxes{Box(std::move(shades))};
    // One place stays free for the transparent pixels, which were skipped above.
    while (boxes.size() < MOST_PALETTE_COLORS - 1) {
        const auto worst = std::ranges::max_element(boxes, {}, &Box::unrest);
        if (worst->shades.size() < 2) break;
        Box upper = worst->split();
        boxes.push_back(std::move(upper));
    }
    std::vector<Pixel> colors;
    for (const Box& box : boxes) colors.push_back(box.mix());
    return colors;
}

// Compares all four parts, opacity included, by squared distance; the first of equally near
// colours wins. The list must not be empty.
Pixel findNearest(const std::vector<Pixel>& colors, Pixel pixel) {
    const auto distance = [pixel](Pixel color) {
        int sum = 0;
        for (size_t i = 0; i < 4; ++i) sum += (color[i] - pixel[i]) * (color[i] - pixel[i]);
        return sum;
    };
    return *std::ranges::min_element(colors, {}, distance);
}

}  // namespace

std::optional<PaletteImage> findPalette(const Image& image) {
    PaletteImage result;
    std::unordered_map<uint32_t, uint8_t> places;
    result.pixels.reserve(image.pixels.size() / 4);
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        const uint32_t key = keyOf(&image.pixels[i]);
        // The size is read before the insertion, so a new colour gets the next free index. The
        // 257th would wrap to 0, but the check below gives up before it is used.
        const auto [found, isNew] = places.try_emplace(key, static_cast<uint8_t>(places.size()));
        if (isNew) {
            if (places.size() > MOST_PALETTE_COLORS) return std::nullopt;
            result.colors.push_back(std::bit_cast<Pixel>(key));
        }
        result.pixels.push_back(found->second);
    }
    return result;
}

void reduceColors(Image& image) {
    if (findPalette(image)) return;
    const std::vector<Pixel> colors = chooseColors(image);
    std::unordered_map<uint32_t, Pixel> nearest;
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        uint8_t* pixel = &image.pixels[i];
        const uint32_t key = keyOf(pixel);
        Pixel color{};
        if (key != 0) {
            // One search serves a whole group of similar colours: the first pixel of the group
            // decides for the others.
            const auto [found, isNew] = nearest.try_emplace(coarse(key));
            if (isNew) found->second = findNearest(colors, std::bit_cast<Pixel>(key));
            color = found->second;
        }
        // Transparent pixels become all zeros here, so at most 255 mixed colours and this one
        // remain, and findPalette then succeeds.
        std::ranges::copy(color, pixel);
    }
}

}  // namespace artwork
