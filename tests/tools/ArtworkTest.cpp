/*
 * Checks the packing of rectangles, the trimming and turning of atlas frames, the reduction of
 * colours, and the reading of picture lists. The atlas test runs the whole chain: noise pictures
 * are trimmed to frames, the frame sizes are packed, the sheet is composed, and each source pixel
 * is looked up again through the frame's offset and its place. Sizes, frames, places and pictures
 * are matched by index, so their order must stay the same from step to step. The random input has
 * fixed seeds, so a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <sstream>

#include "artwork/Atlas.h"
#include "artwork/Kinds.h"
#include "artwork/Noise.h"
#include "artwork/Packer.h"
#include "artwork/Palette.h"
#include "artwork/PictureList.h"

namespace artwork {
namespace {

// The right and bottom edges are exclusive: a width of 10 at left 2 gives right 12.
struct Area {
    int left, top, right, bottom;
};

// The size is the one before packing. A rotated place covers it with width and height exchanged,
// so a 30x10 size at 2,2 reaches to 12,32.
Area areaOf(Size size, Place place) {
    const int width = place.isRotated ? size.height : size.width;
    const int height = place.isRotated ? size.width : size.height;
    return {place.x, place.y, place.x + width, place.y + height};
}

TEST(Packer, KeepsRectanglesApartAndWastesLittle) {
    Random random(7);
    std::vector<Size> sizes;
    int64_t used = 0;
    for (int i = 0; i < 150; ++i) {
        // Each tenth rectangle may be much wider than the rest, which mixes long strips among the
        // small pieces.
        sizes.push_back({8 + random.below(i % 10 == 0 ? 400 : 90), 8 + random.below(90)});
        // Widened before multiplying, so that product and sum are computed in 64 bits.
        used += int64_t{sizes.back().width} * sizes.back().height;
    }
    constexpr int GAP = 2;
    const auto packing = packRectangles(sizes, GAP, 2048);
    ASSERT_TRUE(packing);
    ASSERT_EQ(packing->places.size(), sizes.size());
    for (size_t i = 0; i < sizes.size(); ++i) {
        const Area a = areaOf(sizes[i], packing->places[i]);
        // The gap is also owed to the edges of the sheet, not just between neighbours.
        EXPECT_GE(std::min(a.left, a.top), GAP);
        EXPECT_LE(a.right + GAP, packing->sheet.width);
        EXPECT_LE(a.bottom + GAP, packing->sheet.height);
        for (size_t j = 0; j < i; ++j) {
            const Area b = areaOf(sizes[j], packing->places[j]);
            // It is enough that one axis separates the two by the gap. With a.right at 30, b.left
            // may be 32 but not 31, unless the vertical axis keeps them apart.
            const bool areApart = a.right + GAP <= b.left || b.right + GAP <= a.left || a.bottom + GAP <= b.top ||
                                  b.bottom + GAP <= a.top;
            EXPECT_TRUE(areApart) << i << " and " << j;
        }
    }
    // Measured against the sheet that the packer chose, not against the limit of 2048. The gaps
    // count as waste here.
    EXPECT_GT(static_cast<double>(used), 0.8 * packing->sheet.width * packing->sheet.height);
}

// The limit of 256 includes the gaps. A side of 300 is too long even when turned. Two squares of
// 120 need 2 + 120 + 2 + 120 + 2 = 246, so four fit as two by two, while a third column or row for
// the fifth would need 368.
TEST(Packer, RefusesWhatDoesNotFit) {
    EXPECT_FALSE(packRectangles({{300, 20}}, 2, 256));
    EXPECT_FALSE(packRectangles(std::vector<Size>(5, {120, 120}), 2, 256));
    EXPECT_TRUE(packRectangles(std::vector<Size>(4, {120, 120}), 2, 256));
}

// Noise in the middle of a clear border.
Image makePicture(int width, int height, int border, uint32_t seed) {
    Random random(seed);
    Image image(width, height);
    for (int y = border; y < height - border; ++y) {
        for (int x = border; x < width - border; ++x) {
            // The added 1 keeps the channels above zero. Alpha matters most: a clear pixel at the
            // rim of the noise could be trimmed as if it were border.
            for (int c = 0; c < 4; ++c) image.at(x, y)[c] = static_cast<uint8_t>(1 + random.below(255));
        }
    }
    return image;
}

// Follows each pixel from its picture to the sheet. Pixels outside the trimmed frame must have
// been clear, and those inside must be found with all four channels unchanged.
TEST(Atlas, GivesBackEveryPixelOfTrimmedAndTurnedFrames) {
    std::vector<Image> pictures;
    std::vector<Frame> frames;
    std::vector<Size> sizes;
    for (int i = 0; i < 24; ++i) {
        // Borders of 0, 3, 6 and 9 take turns, so each fourth picture has nothing to trim.
        const int border = i % 4 * 3;
        // Picture 2, for example, has a border of 6 and measures 20 + 18 + 12 = 50 by 20 + 62 + 12
        // = 94, which leaves 38x82 of noise.
        pictures.push_back(makePicture(20 + i * 9 % 70 + 2 * border, 20 + i * 31 % 110 + 2 * border, border,
                                       static_cast<uint32_t>(i)));
        frames.push_back(trimFrame(std::to_string(i), pictures.back()));
        sizes.push_back({frames.back().image.width, frames.back().image.height});
    }
    const auto packing = packRectangles(sizes, 2, 2048);
    ASSERT_TRUE(packing);
    const Image sheet = composeSheet(frames, *packing);

    int turned = 0;
    for (size_t i = 0; i < frames.size(); ++i) {
        const Frame& frame = frames[i];
        const Place& place = packing->places[i];
        const Image& picture = pictures[i];
        EXPECT_EQ(frame.sourceWidth, picture.width);
        EXPECT_EQ(frame.sourceHeight, picture.height);
        turned += place.isRotated;
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                // Position within the trimmed frame. It is negative or beyond the frame's size
                // where the pixel was cut off.
                const int u = x - frame.offsetX;
                const int v = y - frame.offsetY;
                if (u < 0 || v < 0 || u >= frame.image.width || v >= frame.image.height) {
                    ASSERT_EQ(picture.at(x, y)[3], 0) << "trimmed away ink of " << i;
                    continue;
                }
                // A rotated frame lies a quarter turn clockwise: its top row becomes the rightmost
                // column, and its left column becomes the top row. In a frame 82 high, the pixel
                // at 0,0 lands at place.x + 81, place.y.
                const uint8_t* packed = place.isRotated ? sheet.at(place.x + frame.image.height - 1 - v, place.y + u)
                                                        : sheet.at(place.x + u, place.y + v);
                ASSERT_EQ(std::memcmp(packed, picture.at(x, y), 4), 0) << i << " at " << x << "," << y;
            }
        }
    }
    // Both kinds of frame must occur, otherwise one of the two lookups above would go untested.
    EXPECT_GT(turned, 0);
    EXPECT_LT(turned, 24);
}

// The second argument is the name that error messages begin with, as in "list:2: ".
std::vector<Section> read(const std::string& text) {
    std::istringstream stream(text);
    return readPictureList(stream, "list");
}

// The picture has 95 * 96 = 9120 different colours besides the untouched first column, too many
// for a palette. After reduction a palette must exist that reproduces the reduced picture exactly
// and stays within 16 of the original in each channel, alpha included.
TEST(Palette, KeepsFewColoursExactlyAndManyNearly) {
    constexpr int SIDE = 96;
    Image picture(SIDE, SIDE);
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 1; x < SIDE; ++x) {
            const Pixel color{static_cast<uint8_t>(x * 2), static_cast<uint8_t>(y * 2), 40,
                              static_cast<uint8_t>(y < SIDE / 2 ? 255 : 128)};
            std::memcpy(picture.at(x, y), color.data(), 4);
        }
    }
    EXPECT_FALSE(findPalette(picture));

    Image reduced = picture;
    reduceColors(reduced);
    const auto palette = findPalette(reduced);
    ASSERT_TRUE(palette);
    // Guards against a reduction that throws away far more colours than it has to.
    EXPECT_GT(palette->colors.size(), 200u);
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        // The picture holds four bytes for each pixel and the palette picture one index, hence i /
        // 4.
        const Pixel& color = palette->colors[palette->pixels[i / 4]];
        for (size_t part = 0; part < 4; ++part) {
            ASSERT_EQ(color[part], reduced.pixels[i + part]);
            ASSERT_NEAR(color[part], picture.pixels[i + part], 16);
        }
    }

    // Reducing a picture that already fits a palette must change nothing.
    const Image same = reduced;
    reduceColors(reduced);
    EXPECT_EQ(reduced.pixels, same.pixels);
}

// Two ranges in one name give 2 * 2 pictures, the last range running fastest: 0_9, 0_10, 1_9,
// 1_10. Index 2 is therefore 1_9, and its number comes from the last range. Sizes are doubled on
// reading, so 10x4.5 becomes 20x9, which is why half units are allowed.
TEST(PictureList, ExpandsFamilies) {
    const auto sections = read(
        "# comment\n[atlas images/a/b]\n\n"
        "my tl_{0-1}_{9-10}.png | 10x4.5 | lamp | color=#ff0000/#00ff00\n"
        "[folder images/c]\n"
        "big.png + ../d/small.png | 20x20 + 5x5 | lamp\n");
    ASSERT_EQ(sections.size(), 2u);
    EXPECT_TRUE(sections[0].isAtlas);
    EXPECT_EQ(sections[0].path, "images/a/b");
    ASSERT_EQ(sections[0].pictures.size(), 4u);
    const Picture& third = sections[0].pictures[2];
    EXPECT_EQ(third.name, "my tl_1_9.png");
    EXPECT_EQ(third.number, 9);
    EXPECT_EQ(third.width, 20);
    EXPECT_EQ(third.height, 9);
    EXPECT_EQ(third.text("color"), "#ff0000");
    ASSERT_EQ(sections[1].pictures.size(), 2u);
    EXPECT_EQ(sections[1].pictures[1].name, "../d/small.png");
    EXPECT_EQ(sections[1].pictures[1].width, 10);
}

TEST(PictureList, NamesTheFaultyLine) {
    const std::string head = "[folder images]\n";
    for (const std::string line :
         {"a.png | 10x10", "a.png | 10 | lamp", "a.png | 10x | lamp", "a.png | 0x10 | lamp", "a.png | 9000x10 | lamp",
          "a.png | 10x10 | lamp | color", "a.png | 10x10 | lamp | color=", "a{3-1}.png | 10x10 | lamp",
          "a{3}.png | 10x10 | lamp", "a{1-x}.png | 10x10 | lamp", "a.png + b.png | 10x10 | lamp", "[folder]",
          "[shelf a]",
          // These are found while drawing.
          "a.png | 10x10 | lampp", "a.png | 10x10 | lamp | colour=#ff0000", "a.png | 10x10 | lamp | color=red",
          "a.png | 10x10 | icon | glyph=nothing", "a.png | 10x10 | model | model=nothing",
          "a.png | 10x10 | halo | inset=wide"}) {
        try {
            for (const Section& section : read(head + line)) {
                // Reading alone accepts the last group of lines, so each picture must also be
                // drawn to bring out their faults.
                for (const Picture& picture : section.pictures) drawPicture(picture);
            }
            ADD_FAILURE() << "accepted: " << line;
        } catch (const ListError& error) {
            // rfind with position 0 tests only whether the message starts with this text.
            EXPECT_EQ(std::string(error.what()).rfind("list:2: ", 0), 0u) << error.what();
        }
    }
    EXPECT_THROW(read("a.png | 10x10 | lamp"), ListError) << "no heading";
}

}  // namespace
}  // namespace artwork
