/*
 * Checks model descriptions, poses and the field plan by their visible results. Most tests write a
 * model as text, parse it to a ModelBook, build its solids in a pose, photograph them with a fixed
 * camera and look at single pixels. That camera makes one model unit ten pixels wide, so the
 * coordinates in the tests can be worked out from the model text. Movements are read from the book
 * as numbers, and the field plan is asked directly.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "figures/Camera.h"
#include "figures/Cast.h"
#include "figures/FieldPlan.h"

namespace figures {
namespace {

// Puts the two colours in front that the models use, so line numbers in messages count these two
// lines as well.
ModelBook read(const std::string& text) {
    std::istringstream input("color red #ff0000\ncolor blue #0000ff\n" + text);
    ModelBook book;
    book.read(input, "test");
    return book;
}

// Looks straight from the front. The point x, y of a model appears at pixel 30 + 10x, 30 - 10y, so
// 1.5, 1 is found at 45, 20. Depth does not move it.
artwork::Image photograph(const ModelBook& book, const std::string& model, const Pose& pose = {}) {
    constexpr Camera CAMERA{.width = 60, .height = 60, .zoom = 10, .originX = 30, .originY = 30, .tilt = 0};
    return photograph(build(book.getModel(model), pose, {}, book.getColors()), CAMERA);
}

// Tells red from blue only, which are the colours that read defines. Less than half opaque counts
// as empty, so faint edges do not matter.
char colorAt(const artwork::Image& image, int x, int y) {
    const uint8_t* pixel = image.at(x, y);
    if (pixel[3] < 128) return ' ';
    return pixel[0] > pixel[2] ? 'r' : 'b';
}

// The expected outline runs from pixel 10 to 50 across and begins at 20 on top. The probes lie one
// or two pixels inside and outside of it. The rod reaches 2 although its ends are at 1, because
// its round caps add the radius. The ring reaches 2 as its radius plus its thickness.
TEST(Figures, FormsHaveTheirSizes) {
    // Each reaches from -2 to 2 across and from -1 to 1 up.
    const ModelBook book = read(R"(
        model ball
        ball red 0 0 0  2 1 1
        model box
        box red 0 0 0  2 1 1
        model rod
        rod red -1 0 0  1 0 0  1 1
        model cone
        cone red -2 0 0  2 0 0  1 1
        model ring
        ring red 0 0 0  1 1
    )");
    for (const char* model : {"ball", "box", "rod", "cone", "ring"}) {
        const artwork::Image image = photograph(book, model);
        EXPECT_EQ(colorAt(image, 11, 30), 'r') << model;
        EXPECT_EQ(colorAt(image, 48, 30), 'r') << model;
        EXPECT_EQ(colorAt(image, 30, 21), 'r') << model;
        EXPECT_EQ(colorAt(image, 8, 30), ' ') << model;
        EXPECT_EQ(colorAt(image, 51, 30), ' ') << model;
        EXPECT_EQ(colorAt(image, 30, 18), ' ') << model;
    }
}

// Both shapes stand on y = 0 and are 2 high, so they fill pixels 30 up to 10. At 12, 12, near the
// top and far to the left, the roof still has its ridge, while the tent has narrowed towards its
// point.
TEST(Figures, RoofsHaveARidgeAndTentsAPoint) {
    const ModelBook book = read(R"(
        model roof
        roof red 0 0 0  2 2 1
        model tent
        tent red 0 0 0  2 2 1
    )");
    const artwork::Image roof = photograph(book, "roof"), tent = photograph(book, "tent");
    for (const artwork::Image* image : {&roof, &tent}) {
        EXPECT_EQ(colorAt(*image, 12, 28), 'r');
        EXPECT_EQ(colorAt(*image, 30, 12), 'r');
        EXPECT_EQ(colorAt(*image, 30, 32), ' ') << "it stands on its place";
    }
    EXPECT_EQ(colorAt(roof, 12, 12), 'r');
    EXPECT_EQ(colorAt(tent, 12, 12), ' ');
}

// The post is 0.4 to each side, about 5 pixels at this zoom. The probes lie 14 pixels right and
// left of its middle, clear of the post itself, so what is seen there is shadow.
TEST(Figures, CastShadowsToTheRightOutdoors) {
    const ModelBook book = read("model post\nbox red 0 2 0  0.4 2 0.4\n");
    Camera camera{.width = 120, .height = 120, .zoom = 12, .originX = 60, .originY = 80, .tilt = 32};
    const Solids solids = build(book.getModel("post"), {}, {}, book.getColors());
    EXPECT_EQ(photograph(solids, camera).at(74, 78)[3], 0);
    camera.isOutdoors = true;
    const artwork::Image image = photograph(solids, camera);
    EXPECT_GT(image.at(74, 78)[3], 60);
    EXPECT_LT(image.at(46, 78)[3], 20);
}

// The pair is placed once at 1, 1 and mirrored to -1, 1, together with the red ball on it. The
// tool hangs on arm.r alone, one unit below it, and is seen at -1, 0, which is pixel 20, 30.
TEST(Figures, PairsAreMirroredAndFollowTheirParents) {
    const ModelBook book = read(R"(
        model tool
        ball blue 0 -1 0  0.3 0.3 0.3
        model figure
        bone body ground 0 0 0
        pair arm body 1 1 0
        on arm
        ball red 0.5 0 0  0.3 0.3 0.3
        use tool on arm.r
    )");
    const artwork::Image rest = photograph(book, "figure");
    EXPECT_EQ(colorAt(rest, 45, 20), 'r');
    EXPECT_EQ(colorAt(rest, 15, 20), 'r');
    EXPECT_EQ(colorAt(rest, 20, 30), 'b');
    EXPECT_EQ(colorAt(rest, 40, 30), ' ');

    // Only the body is turned, by 90 degrees counterclockwise, which takes x, y to -y, x. The ball
    // at 1.5, 1 moves to -1, 1.5 and the tool from -1, 0 to 0, -1.
    const artwork::Image turned = photograph(book, "figure", {{"body", {.turn = {0, 0, 90}}}});
    EXPECT_EQ(colorAt(turned, 20, 15), 'r');
    EXPECT_EQ(colorAt(turned, 30, 40), 'b');
}

// The hat's own cut goes through its red ball, since its depth of 3 exceeds the ball's radius. The
// figure's cut comes after the hat was used, so the blue ball before the hat stays whole.
TEST(Figures, CutsReachBackToTheLastModelOnly) {
    const ModelBook book = read(R"(
        model hat
        ball red 1.5 0 0  1 1 1
        ball cut 1.5 0 0  0.6 0.6 3
        model figure
        ball blue -1.5 0 0  1 1 1
        use hat
        ball cut -1.5 0 0  0.6 0.6 3
    )");
    const artwork::Image image = photograph(book, "figure");
    EXPECT_EQ(colorAt(image, 45, 30), ' ');
    EXPECT_EQ(colorAt(image, 15, 30), 'b');
}

// A bare "arm" sets both sides, with the turn about z mirrored on arm.r. In the stance, "=" gives
// a turn and "+=" a shift.
TEST(Figures, MovementsGoRoundAndAddToTheStance) {
    const ModelBook book = read(R"(
        move wave loop
        0    arm=0,0,10
        0.5  arm=0,0,30
        move sword stance
        0    arm.r=5,0,0 arm+=0,1,0
    )");
    const auto turn = [&](const char* style, const char* bone, float moment) {
        return book.getPose(style, "wave", moment).at(bone).turn;
    };
    EXPECT_FLOAT_EQ(turn("", "arm.l", 0.5f).z, 30);
    EXPECT_FLOAT_EQ(turn("", "arm.r", 0.5f).z, -30);
    EXPECT_FLOAT_EQ(turn("", "arm.l", 0.25f).z, 20);
    // Between the last key at 0.5 and the end, the loop heads back to its first key: halfway from
    // 30 to 10 is 20.
    EXPECT_FLOAT_EQ(turn("", "arm.l", 0.75f).z, 20);
    EXPECT_FLOAT_EQ(turn("sword", "arm.r", 0).x, 5);
    // The stance gives arm.r 5 about x and the wave adds its mirrored -10 about z. Neither
    // replaces the other.
    EXPECT_FLOAT_EQ(turn("sword", "arm.r", 0).z, -10);
    EXPECT_FLOAT_EQ(book.getPose("sword", "wave", 0).at("arm.l").shift.y, 1);
}

// Each text has one mistake, such as a missing number, an unknown form, bone or model, a part
// before its model, or a misspelt option. Only the start of the message is compared, not the
// number in it.
TEST(Figures, MistakesNameTheirLine) {
    for (const char* mistake :
         {"model a\nball red 0 0", "model a\nball red 0 0 0 1 1 x", "model a\ncube red 0 0 0 1 1 1", "model a\non head",
          "model a\nuse b", "model a\nball red 0 0 0 1 1 1 big", "ball red 0 0 0 1 1 1",
          "model a\nball red 0 0 0 1 1 1 sofd=1"}) {
        try {
            read(mistake);
            ADD_FAILURE() << mistake;
        } catch (const std::runtime_error& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("test, line ")) << error.what();
        }
    }
}

TEST(Figures, FieldPlanKnowsTheGroundOfEachCell) {
    std::string text;
    for (int line = 0; line < FieldPlan::LINES; ++line) {
        std::string cells(FieldPlan::COLUMNS, ' ');
        for (int column = line % 2; column < FieldPlan::COLUMNS; column += 2)
            cells[static_cast<size_t>(column)] = column < 40 ? '.' : '~';
        if (line == 20) cells[20] = 'B';
        text += cells + "\n";
    }
    std::istringstream drawing(text), cutOff(text.substr(0, text.size() / 2));
    const FieldPlan plan(drawing);
    // Half a drawing has too few lines and must be refused.
    EXPECT_THROW(FieldPlan{cutOff}, std::runtime_error);

    EXPECT_FALSE(plan.isBlocked(20, 20));
    EXPECT_TRUE(plan.isBlocked(40, 20));
    // Outside of the plan counts as blocked.
    EXPECT_TRUE(plan.isBlocked(20, -1));
    EXPECT_FLOAT_EQ(plan.shareOf('.', 20, 20), 1);  // where somebody stands the ground goes on
    EXPECT_FLOAT_EQ(plan.shareOf('~', 60, 31.5f), 1);
    // Lies between the last '.' at column 38 and the first '~' at 40, so each has about half a
    // share. The tolerance leaves the exact blending open.
    EXPECT_NEAR(plan.shareOf('~', 39, 30), 0.5f, 0.2f);
}

}  // namespace
}  // namespace figures
