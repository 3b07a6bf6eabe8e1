/*
 * Checks that downloaded pictures are taken from the writable folder alone and that a touched
 * point is matched to the right pixel. Both tests first save a small picture in which each pixel's
 * colour tells its own place, and then read it back as sprites or single pixels.
 */
#include "core/DownloadedPicture.h"
#include "core/Pack.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/text/Label.h"
#include "lib/Colour.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class DownloadedPictureTest : public GameTest {
protected:
    // 6 x 4 pixels, each with its column and row as red and green, and nothing to see in the first column.
    static void savePicture(const std::string& name) {
        engine::Image image{6, 4, {}};
        for (uint8_t y = 0; y < 4; ++y)
            for (uint8_t x = 0; x < 6; ++x)
                image.pixels.insert(image.pixels.end(), {x, y, 0, static_cast<uint8_t>(x > 0 ? 255 : 0)});
        ASSERT_TRUE(image.savePng(getDownloadedPath(name)));
    }
};

TEST_F(DownloadedPictureTest, DownloadedPicturesAreOnlyEverTheirFile) {
    EXPECT_EQ(createSpriteFromWritablePath("result_fail.png"), nullptr) << "a shipped one";
    EXPECT_EQ(createTextureFromWritablePath("a.png"), nullptr) << "before its patch has come";
    savePicture("a.png");
    const Sprite* whole = createSpriteFromWritablePath("/a.png");
    ASSERT_TRUE(whole);
    // Two pixels make one point, so 6 x 4 pixels measure 3 x 2.
    EXPECT_EQ(whole->getContentSize(), (Size{3, 2}));
    const Sprite* part = createSpriteFromWritablePath("a.png", {1, 0, 2, 1});
    EXPECT_EQ(part->getContentSize(), (Size{2, 1}));
    EXPECT_EQ(part->getTexture(), whole->getTexture()) << "loaded once";
    EXPECT_EQ(createSpriteOrEmpty("none.png", {5, 6})->getContentSize(), (Size{5, 6}));
}

TEST_F(DownloadedPictureTest, ATouchFindsItsPixel) {
    savePicture("foot.png");
    const std::string path = getDownloadedPath("foot.png");
    // Points are doubled and rounded down: {2.9, 1.9} gives column 5 and row 3, {0.4, 1} the
    // invisible column 0. Points outside, even huge or NAN ones, must give an alpha of 0.
    const std::pair<Vec2, Color4B> cases[] = {{{1, 1}, {2, 2, 0, 255}},    {{2.9f, 1.9f}, {5, 3, 0, 255}},
                                              {{0.4f, 1}, {0, 0, 0, 0}},   {{-0.5f, 0}, {0, 0, 0, 0}},
                                              {{3, 0}, {0, 0, 0, 0}},      {{1, 2}, {0, 0, 0, 0}},
                                              {{1e30f, NAN}, {0, 0, 0, 0}}};
    for (const auto& [point, color] : cases) {
        const Color4B found = pixelAt(path, point, 2);
        EXPECT_EQ(found.a, color.a) << point.x << " " << point.y;
        // Where nothing is visible the other channels do not matter.
        if (color.a == 0) continue;
        EXPECT_EQ(found.r, color.r);
        EXPECT_EQ(found.g, color.g);
    }
    EXPECT_EQ(pixelAt("none.png", {0, 0}, 2).a, 0);
}

}  // namespace
}  // namespace game
