/*
 * Packs rectangles into one sheet by trying candidate sheets from the smallest area up until one
 * holds them all. Each attempt starts with a fresh Sheet, whose list of free areas shrinks as
 * rectangles are added from large to small. Nothing is moved once placed, so a single rectangle
 * that finds no room ends the attempt. Places are returned in the caller's order, not in the order
 * of packing.
 */
#include "Packer.h"

#include <algorithm>
#include <climits>
#include <numeric>

namespace artwork {
namespace {

// No side is ever a power of two: software renderers build a program for each mixture of such textures with others, and
// that takes longer than a frame.
constexpr int SHEET_STEP = 128;
// Sides become 120, 248, 376 and so on: 8 times an odd number, which is no power of two.
constexpr int SHEET_LESS = 8;

struct Area {
    int x, y, width, height;

    bool contains(const Area& other) const {
        return other.x >= x && other.y >= y && other.x + other.width <= x + width &&
               other.y + other.height <= y + height;
    }
    // Areas that only touch do not overlap, so neighbours may share an edge.
    bool overlaps(const Area& other) const {
        return x < other.x + other.width && other.x < x + width && y < other.y + other.height && other.y < y + height;
    }
};

// Keeps every largest free area and puts each rectangle where its shorter side fits best.
class Sheet {
public:
    Sheet(int width, int height) : _free{{0, 0, width, height}} {}

    // Tries every free area both ways round and returns nothing if none is large enough. On a full
    // tie the first find stays, so a square is never turned.
    std::optional<Place> add(Size size) {
        Area best{};
        bool isRotated = false;
        int bestShort = INT_MAX;
        int bestLong = INT_MAX;
        for (const Area& area : _free) {
            for (const bool turned : {false, true}) {
                const int width = turned ? size.height : size.width;
                const int height = turned ? size.width : size.height;
                if (width > area.width || height > area.height) continue;
                // What is left over on each side: 50 by 20 in an area of 60 by 100 leaves 10 and
                // 80, but turned it leaves 40 and 50, so it stays upright.
                const auto [shortSide, longSide] = std::minmax({area.width - width, area.height - height});
                if (shortSide > bestShort || (shortSide == bestShort && longSide >= bestLong)) continue;
                bestShort = shortSide;
                bestLong = longSide;
                best = {area.x, area.y, width, height};
                isRotated = turned;
            }
        }
        if (bestShort == INT_MAX) return std::nullopt;
        take(best);
        return Place{best.x, best.y, isRotated};
    }

private:
    // Cuts the used rectangle out of every free area it overlaps. The up to four strips that
    // remain keep their full length and so overlap each other: 50 by 20 taken from the corner of
    // 120 by 120 leaves 70 by 120 beside it and 120 by 100 below. That is why one placement may
    // have to cut several areas.
    void take(const Area& used) {
        std::vector<Area> pieces;
        for (const Area& area : _free) {
            if (!area.overlaps(used)) {
                pieces.push_back(area);
                continue;
            }
            const int right = area.x + area.width;
            const int bottom = area.y + area.height;
            const int usedRight = used.x + used.width;
            const int usedBottom = used.y + used.height;
            if (used.x > area.x) pieces.push_back({area.x, area.y, used.x - area.x, area.height});
            if (usedRight < right) pieces.push_back({usedRight, area.y, right - usedRight, area.height});
            if (used.y > area.y) pieces.push_back({area.x, area.y, area.width, used.y - area.y});
            if (usedBottom < bottom) pieces.push_back({area.x, usedBottom, area.width, bottom - usedBottom});
        }
        _free.clear();
        for (size_t i = 0; i < pieces.size(); ++i) {
            const bool isCovered = std::any_of(pieces.begin(), pieces.end(), [&](const Area& other) {
                const size_t j = static_cast<size_t>(&other - pieces.data());
                // Of equal pieces the first stays; without the comparison of indices they would
                // cover each other and the free room would be lost.
                return j != i && other.contains(pieces[i]) && (!pieces[i].contains(other) || j < i);
            });
            if (!isCovered) _free.push_back(pieces[i]);
        }
    }

    std::vector<Area> _free;
};

std::optional<Packing> packInto(Size sheetSize, const std::vector<Size>& rectangles, const std::vector<size_t>& order,
                                int gap) {
    // Each rectangle brings the gap on its right and below; the sheet's own left and upper edge add the rest.
    Sheet sheet(sheetSize.width - gap, sheetSize.height - gap);
    Packing packing{sheetSize, std::vector<Place>(rectangles.size())};
    for (const size_t i : order) {
        // With a gap of 2, a rectangle 10 wide takes 12. Placed at 0 it is shifted to 2 and ends
        // at 12, and its neighbour, placed at 12, starts at 14.
        const auto place = sheet.add({rectangles[i].width + gap, rectangles[i].height + gap});
        if (!place) return std::nullopt;
        packing.places[i] = {place->x + gap, place->y + gap, place->isRotated};
    }
    return packing;
}

}  // namespace

std::optional<Packing> packRectangles(const std::vector<Size>& rectangles, int gap, int largestSide) {
    std::vector<size_t> order(rectangles.size());
    std::iota(order.begin(), order.end(), size_t{0});
    // Long rectangles go first, while large areas are still free; small ones fill what remains.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        const auto [lowA, highA] = std::minmax({rectangles[a].width, rectangles[a].height});
        const auto [lowB, highB] = std::minmax({rectangles[b].width, rectangles[b].height});
        return highA != highB ? highA > highB : lowA > lowB;
    });
    int64_t needed = 0;
    // A lower bound that spares hopeless attempts. A sheet that passes may still fail, since
    // shapes leave waste.
    for (const Size& size : rectangles) needed += int64_t{size.width + gap} * (size.height + gap);

    std::vector<Size> sheets;
    for (int width = SHEET_STEP; width <= largestSide; width += SHEET_STEP) {
        // Upright sheets are left out, as rectangles may be turned anyway.
        for (int height = SHEET_STEP; height <= width; height += SHEET_STEP) {
            if (int64_t{width} * height >= needed) sheets.push_back({width - SHEET_LESS, height - SHEET_LESS});
        }
    }
    std::stable_sort(sheets.begin(), sheets.end(), [](const Size& a, const Size& b) {
        const int areaA = a.width * a.height;
        const int areaB = b.width * b.height;
        // Of equal areas the narrower comes first, which is the one closer to a square.
        return areaA != areaB ? areaA < areaB : a.width < b.width;
    });
    for (const Size& sheet : sheets) {
        if (auto packing = packInto(sheet, rectangles, order, gap)) return packing;
    }
    return std::nullopt;
}

}  // namespace artwork
