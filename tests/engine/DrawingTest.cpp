/*
 * Draws small scenes into a real window and reads single pixels back to check blending, clipping,
 * canvases, shapes and particles. Each test puts nodes on the stage with show(), calls draw() and
 * compares colorAt() at chosen stage coordinates. The sample points lie just inside or just
 * outside an edge, so they depend on exact sizes and on two screen pixels to a stage unit. Some
 * tests change nodes and draw again, and others check that odd input or a lost window leaves the
 * rest of the picture intact.
 */
#include "engine/platform/Application.h"
#include "engine/render/ClippingNode.h"
#include "engine/render/DrawNode.h"
#include "engine/render/NinePatch.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RadialProgress.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Shader.h"
#include "support/RenderTest.h"

namespace engine {
namespace {

constexpr Color4B WHITE_PIXEL{255, 255, 255};
// What colorAt() finds where nothing has been drawn.
constexpr Color4B NOTHING{0, 0, 0};

// Blended colours are rounded on the way, so they may be off by a little. Alpha is not compared.
bool isNear(Color4B a, Color4B b, int tolerance = 2) {
    return std::abs(a.r - b.r) <= tolerance && std::abs(a.g - b.g) <= tolerance && std::abs(a.b - b.b) <= tolerance;
}

class DrawingTest : public RenderTest {
protected:
    // Gives the node back with its own type, so that calls like setBlend() can follow directly.
    template <class T>
    T* show(T* node, float x, float y) {
        node->setPosition(x, y);
        scene()->addChild(node);
        return node;
    }
    static ColorLayer* makeLayer(Color4B color, Size size) { return ColorLayer::create(color, size); }
};

TEST_F(DrawingTest, ColoursMixAsTheBlendSays) {
    // The picture counts as 200 * 128 / 255 = 100 in red, over a ground of 128, 100, 200. Alpha
    // keeps 127/255 of the ground: 100 + 64 = 164. Additive gives 100 + 128 = 228. Multiply gives
    // 100 * 128 / 255 + 64 = 114. None puts down the 100 and drops the ground.
    const struct {
        Blend blend;
        Color4B expected;
    } cases[] = {{Blend::Alpha, {164, 50, 100}},
                 {Blend::Additive, {228, 100, 200}},
                 {Blend::Multiply, {114, 50, 100}},
                 {Blend::Screen, {177, 100, 200}},
                 {Blend::None, {100, 0, 0}}};
    show(makeLayer({128, 100, 200}, {480, 320}), 0, 0);
    Texture* half = makeTexture(8, 8, {200, 0, 0, 128});
    for (size_t i = 0; i < std::size(cases); ++i)
        show(Sprite::create(half), 20 + 20 * static_cast<float>(i), 50)->setBlend(cases[i].blend);
    draw();
    for (size_t i = 0; i < std::size(cases); ++i) {
        const Color4B found = colorAt(20 + 20 * static_cast<float>(i), 50);
        EXPECT_TRUE(isNear(found, cases[i].expected)) << i << ": " << testing::PrintToString(found);
    }
}

TEST_F(DrawingTest, ManyPicturesKeepTheirOrderInFewDrawCalls) {
    std::vector<RefPtr<Texture>> textures;
    for (int i = 0; i < 20; ++i) textures.emplace_back(makeTexture(4, 4, {static_cast<uint8_t>(10 * i), 0, 0}));
    for (int i = 0; i < 400; ++i)
        show(Sprite::create(textures[i % 8]), static_cast<float>(10 + i % 40 * 5), static_cast<float>(100 + i / 40));
    // Pictures and plain layers alternate, so drawing all of one kind first would put layers under
    // pictures or break the order elsewhere.
    for (int i = 0; i < 20; ++i) {
        show(Sprite::create(textures[i]), static_cast<float>(10 + 10 * i), 50);
        show(makeLayer(GREEN, {1, 1}), static_cast<float>(10 + 10 * i), 50);
    }
    draw();
    for (int i = 0; i < 20; ++i) {
        const auto x = static_cast<float>(10 + 10 * i);
        // The picture is centred on x while the layer has its corner there, so x - 1 shows the
        // picture alone and x the layer on top of it.
        EXPECT_EQ(colorAt(x - 1, 50), (Color4B{static_cast<uint8_t>(10 * i), 0, 0}));
        EXPECT_EQ(colorAt(x, 50), GREEN);
    }
    // 440 nodes with 20 textures in at most five calls, which needs pictures of different textures
    // to share a call.
    EXPECT_LE(renderer().getDrawCalls(), 5);
}

TEST_F(DrawingTest, NinePatchesKeepTheirBorderSharp) {
    Texture* texture = Texture::create(makeImage(12, 12, [](int x, int y) {
        const bool isBorder = x < 4 || y < 4 || x >= 8 || y >= 8;
        return isBorder ? RED : BLUE;
    }));
    show(NinePatch::create(SpriteFrame::create(texture), {100, 50}), 100, 100);
    draw();
    // The patch spans 50 to 150. Its border of 4 image pixels is 2 units wide, so red ends at 52
    // and starts again at 148. A stretched border would reach much further in, since the image
    // itself is only 12 pixels wide.
    for (const float x : {50.0f, 51.5f, 148.0f, 149.5f}) EXPECT_EQ(colorAt(x, 100), RED) << x;
    for (const float x : {52.0f, 60.0f, 100.0f, 147.5f}) EXPECT_EQ(colorAt(x, 100), BLUE) << x;
    EXPECT_EQ(colorAt(100, 76.5f), RED);
    EXPECT_EQ(colorAt(100, 77), BLUE);
    EXPECT_EQ(colorAt(49.5f, 100), NOTHING);
    EXPECT_EQ(colorAt(150, 100), NOTHING);
}

TEST_F(DrawingTest, RectanglesAndStencilsClipWithinEachOther) {
    ClippingRect* window = show(ClippingRect::create({100, 100}), 100, 100);
    // The clips narrow each other: the window leaves 100 to 200 both ways, this stencil leaves x
    // up to 160, and the inner one, being inverted, leaves y from 160 upwards. So 110, 165 is
    // shown and 110, 150 is not.
    ClippingNode* hole = ClippingNode::create(makeLayer(WHITE_PIXEL, {60, 200}));
    ClippingNode* inner = ClippingNode::create(makeLayer(WHITE_PIXEL, {200, 60}));
    inner->setInverted(true);
    // Upright, turned and coloured unevenly take different ways to the same clip.
    inner->addChild(makeLayer(RED, {200, 200}));
    Node* turned = makeLayer(GREEN, {200, 20});
    turned->setRotation(180);
    turned->setPosition(0, 70);
    inner->addChild(turned);
    hole->addChild(inner);
    window->addChild(hole);
    draw();
    EXPECT_EQ(colorAt(110, 165), RED);
    EXPECT_EQ(colorAt(159, 180), GREEN);
    EXPECT_EQ(colorAt(110, 150), NOTHING);  // cut by the inner stencil
    EXPECT_EQ(colorAt(165, 180), NOTHING);  // outside the outer one
    EXPECT_EQ(colorAt(110, 201), NOTHING);  // outside the rectangle
    EXPECT_TRUE(window->isClippedAway({201, 150}));
    EXPECT_FALSE(window->isClippedAway({150, 150}));
    EXPECT_TRUE(hole->isClippedAway({165, 150}));
    // The inner stencil cuts this point, but the answer of a node does not take in the clips of
    // its children.
    EXPECT_FALSE(hole->isClippedAway({155, 150}));
    EXPECT_FALSE(inner->isClippedAway({110, 165}));

    // The picture that is cut keeps its scale.
    window->removeAllChildren();
    // Centred on the corner of the window, so its red half begins exactly at x = 100. If clipping
    // squeezed the picture into the rectangle, blue would show there.
    window->addChild(
        Sprite::create(Texture::create(makeImage(100, 4, [](int x, int) { return x < 50 ? BLUE : RED; }))));
    draw();
    EXPECT_EQ(colorAt(100, 100), RED);
    EXPECT_EQ(colorAt(99, 100), NOTHING);

    // The stencil's alpha is 100 / 255 = 0.39. A threshold of 0.5 therefore lets nothing through,
    // while 0.3 lets all of it through.
    ClippingNode* faint = show(ClippingNode::create(makeLayer({255, 255, 255, 100}, {50, 50})), 300, 100);
    faint->addChild(makeLayer(RED, {50, 50}));
    faint->setAlphaThreshold(0.5f);
    draw();
    EXPECT_EQ(colorAt(320, 120), NOTHING);
    faint->setAlphaThreshold(0.3f);
    draw();
    EXPECT_EQ(colorAt(320, 120), RED);
}

TEST_F(DrawingTest, CanvasesShowAndSaveWhatWasDrawnOntoThem) {
    RenderTexture* canvas = show(RenderTexture::create({40, 20}), 100, 100);
    canvas->clear({0, 0, 255, 128});
    Node* mark = makeLayer(RED, {10, 5});
    mark->setPosition(0, 15);
    canvas->drawNode(mark);
    draw();
    EXPECT_EQ(colorAt(101, 119), RED);
    // Half clear blue over the black ground: 255 * 128 / 255 = 128.
    EXPECT_TRUE(isNear(colorAt(101, 101), {0, 0, 128}));

    const Image image = canvas->readPixels();
    EXPECT_EQ(image.width, 80);
    // Row 0 of the saved image is the top, where the mark lies, and row 39 the bottom. The blue
    // comes back as 255 with its alpha of 128 beside it, not darkened by it.
    EXPECT_EQ(colorOf(image, 0, 0), RED);
    EXPECT_EQ(colorOf(image, 0, 39), (Color4B{0, 0, 255, 128}));
}

TEST_F(DrawingTest, CanvasesArePaintedInTheMiddleOfAClippedFrame) {
    struct Painter : Node {
        // Paints onto the canvas while the frame itself is being drawn, so the target, clip
        // rectangle and stencil of the frame must be put aside and restored afterwards.
        void draw(Renderer&, const Transform&) override { canvas->drawNode(picture); }
        RefPtr<RenderTexture> canvas = RenderTexture::create({40, 20});
        RefPtr<Node> picture = ClippingNode::create(makeLayer(WHITE_PIXEL, {20, 20}));
    };
    Painter* painter = make<Painter>();
    painter->picture->addChild(makeLayer(RED, {40, 20}));
    ClippingNode* hole = ClippingNode::create(makeLayer(WHITE_PIXEL, {5, 5}));
    hole->addChild(painter);
    hole->addChild(makeLayer(GREEN, {50, 50}));
    show(ClippingRect::create({3, 50}), 0, 0)->addChild(hole);
    show(painter->canvas.get(), 100, 100);
    draw();
    // The canvas follows only its own stencil, which is 20 wide. If the frame's narrow clip of 3
    // by 5 had reached it, this point would be empty.
    EXPECT_EQ(colorAt(119, 119), RED);
    EXPECT_EQ(colorAt(121, 119), NOTHING);
    // Drawn after the painter, so it shows that the frame has its clips back: x ends at 3 by the
    // rectangle and y at 5 by the stencil.
    EXPECT_EQ(colorAt(2, 4), GREEN);
    EXPECT_EQ(colorAt(4, 4), NOTHING);
    EXPECT_EQ(colorAt(2, 6), NOTHING);
}

TEST_F(DrawingTest, ShapesOfAnyOutlineAreFilledWithSmoothEdges) {
    DrawNode* shape = show(DrawNode::create(), 100, 100);
    // An arrow head with a notch, clockwise.
    const Vec2 notch[] = {{0, 0}, {20, 40}, {40, 0}, {20, 10.25f}};
    shape->drawPolygon(notch, RED);
    shape->drawDot({100, 20}, 10, GREEN);
    shape->drawLine({150, 0}, {150, 40}, 2, BLUE);
    draw();
    EXPECT_EQ(colorAt(120, 120), RED);
    // Lies in the notch: at x = 20 the shape begins only at 10.25, and this point is at 5. At x =
    // 7 the lower edge is at about 3.6, so 107, 106 is filled.
    EXPECT_EQ(colorAt(120, 105), NOTHING);
    EXPECT_EQ(colorAt(107, 106), RED);
    EXPECT_EQ(colorAt(200, 120), GREEN);
    EXPECT_EQ(colorAt(211, 120), NOTHING);
    EXPECT_EQ(colorAt(250, 110), BLUE);
    int softPixels = 0;
    // Walks along one row in steps of a pixel and counts those that are neither full red nor
    // empty. The row crosses two slanted edges, and each should give at least one.
    for (float x = 100; x < 140; x += 0.5f) {
        const int red = colorAt(x, 120).r;
        softPixels += red > 20 && red < 235 ? 1 : 0;
    }
    EXPECT_GE(softPixels, 2);

    // A path that crosses itself and repeats points, then one of two points only and a dot without
    // a radius. They have no expected picture, but must not upset the drawing.
    const Vec2 odd[] = {{0, 0}, {40, 40}, {40, 0}, {0, 40}, {0, 40}, {0, 0}};
    shape->drawPolygon(odd, RED, 3, BLUE);
    shape->drawPolygon(std::span(odd).first(2), RED);
    shape->drawDot({0, 0}, 0, RED);
    draw();
}

TEST_F(DrawingTest, RadialProgressOpensClockwiseFromTheTop) {
    RadialProgress* progress = show(RadialProgress::create(Sprite::create(makeTexture(40, 40, RED))), 100, 100);
    const auto quarters = [&] {
        draw();
        std::string shown;
        // The quarters in clockwise order from the top right, so each digit tells whether that
        // quarter is filled.
        for (const Vec2 point : {Vec2{104, 104}, Vec2{104, 95}, Vec2{95, 95}, Vec2{95, 104}})
            shown += colorAt(point) == RED ? '1' : '0';
        return shown;
    };
    EXPECT_EQ(quarters(), "0000");
    progress->setPercentage(25);
    EXPECT_EQ(quarters(), "1000");
    progress->setPercentage(75);
    EXPECT_EQ(quarters(), "1110");
    progress->setReversed(true);
    // Reversed, it opens from the top the other way round, so at 75 the top right quarter is the
    // one left out.
    EXPECT_EQ(quarters(), "0111");
    // More than 100 counts as full.
    progress->setPercentage(250);
    EXPECT_EQ(quarters(), "1111");
}

TEST_F(DrawingTest, ParticlesAreBornAndFly) {
    const RefPtr<ParticleSystem> fire = show(ParticleSystem::create(ParticleKind::Fire, 50), 100, 100);
    run(1.5f);
    EXPECT_GT(fire->getParticleCount(), 20);
    EXPECT_LE(fire->getParticleCount(), 50);
    draw();
    EXPECT_GT(colorAt(100, 110).r, 100);
    fire->setColor({0, 255, 0});
    draw();
    EXPECT_GT(colorAt(100, 110).g, 100);
    // The node's colour multiplies that of the particles, so green takes out all red.
    EXPECT_EQ(colorAt(100, 110).r, 0);

    // A missing description still gives a node that can be shown, run and drawn. It just has no
    // particles.
    auto* missing = show(ParticleSystem::create("nowhere.plist"), 0, 0);
    run(0.5f);
    draw();
    EXPECT_EQ(missing->getParticleCount(), 0);
}

TEST_F(DrawingTest, EverythingReturnsAfterALostContext) {
    show(Sprite::create(makeTexture(8, 8, RED)), 100, 100);
    draw();
    EXPECT_EQ(colorAt(100, 100), RED);
    closeWindow();
    // A frame without a window has to pass too. After that the same sprite must appear again,
    // though its texture on the graphics card went with the old window.
    step();
    ASSERT_TRUE(openWindow({.size = {960, 640}, .hidden = true}));
    draw();
    EXPECT_EQ(colorAt(100, 100), RED);
}

TEST_F(DrawingTest, WhatHasNoPlaceIsNotDrawn) {
    Node* panel = show(Node::create(), 100, 100);
    // Each value makes one layer with an odd position and one with an odd height, eight in all.
    // None of them may keep the green layer from appearing at its place.
    for (const float odd : {NAN, INFINITY, -INFINITY, 1e30f}) {
        Node* layer = makeLayer(RED, {10, 10});
        layer->setPosition(odd, odd);
        panel->addChild(layer);
        layer = makeLayer(RED, {10, 10});
        layer->setScale(1, odd);
        panel->addChild(layer);
    }
    panel->addChild(makeLayer(GREEN, {10, 10}), 1);
    draw();
    EXPECT_EQ(colorAt(105, 105), GREEN);
}

TEST_F(DrawingTest, UnknownShadersDrawPlainly) {
    // An unknown name must give something that setShader() accepts and that leaves the sprite as
    // it would look without a shader.
    show(Sprite::create(makeTexture(8, 8, RED)), 100, 100)->setShader(Shader::get("nowhere.fsh"));
    draw();
    EXPECT_EQ(colorAt(100, 100), RED);
}

TEST_F(DrawingTest, OtherScreensShowTheMiddleOfTheStage) {
    show(makeLayer(RED, {1, 320}), 239, 0);
    // At two pixels per unit 480 pixels show 240 of the 320 units in height. The 80 left over are
    // cut evenly, so the visible part begins at (320 - 240) / 2 = 40.
    director()->setScreenSize({960, 480});
    EXPECT_EQ(director()->getVisibleOrigin(), (Vec2{0, 40}));
    draw();
    EXPECT_EQ(colorAt(239, 41), RED);
    // Back to the size with which the other tests reckon.
    director()->setScreenSize({960, 640});
}

}  // namespace
}  // namespace engine
