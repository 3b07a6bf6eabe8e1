/*
 * Tests how text is measured, broken into lines and drawn. The line breaker is tested alone
 * through breakText, which gives every character width 1 so that the results can be worked out by
 * counting. The other tests use a fixture that sets the resource root before any label is made,
 * then either ask a label for its sizes or put it into the scene and read pixels back. Pixel tests
 * depend on countInk or draw() being called after the last change, as colours come from the last
 * drawn frame.
 */
#include "engine/text/Label.h"

#include "engine/storage/Files.h"
#include "engine/text/TextLines.h"
#include "support/RenderTest.h"

namespace engine {
namespace {

// What each line holds when every character is one point wide.
std::string breakText(std::u32string_view text, float width) {
    std::vector<MeasuredCharacter> characters;
    for (const char32_t code : text) characters.push_back({code, 1});
    std::vector<TextLine> lines;
    breakIntoLines(characters, width, lines);
    std::string lengths;
    // Widths are whole numbers here, so the cast loses nothing, and an empty line shows as "0 ".
    for (const TextLine& line : lines) lengths += std::to_string(static_cast<int>(line.width)) + " ";
    return lengths;
}

TEST(TextLines, BreakBetweenWordsAndInsideLongOnes) {
    // Width 0 means no limit. Spaces at a break count for neither line, so "one   two" gives 3 and
    // 3. A word longer than the line is cut: "a longword b" at 5 becomes "a", "longw" and "ord b".
    // A closing newline adds an empty line. The full stop "。" may not begin a line, so 3 2 2 comes
    // out instead of 3 3 1. At least one character goes on each line, even at width 0.5.
    const struct {
        std::u32string_view text;
        float width;
        std::string lengths;
    } cases[] = {{U"", 5, "0 "},
                 {U"one two", 0, "7 "},
                 {U"one two", 5, "3 3 "},
                 {U"one   two", 3, "3 3 "},
                 {U"one\n\ntwo\n", 9, "3 0 3 0 "},
                 {U"a longword b", 5, "1 5 5 "},
                 {U"i abcdefgh", 9, "1 8 "},
                 {U"긴 문장은 이렇게", 6, "5 3 "},
                 {U"漢字漢字漢字。", 3, "3 2 2 "},
                 {U"abc", 0.5f, "1 1 1 "}};
    for (const auto& [text, width, lengths] : cases) EXPECT_EQ(breakText(text, width), lengths);
}

class LabelTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
    }

    // How many pixels of the rectangle are brighter than the background.
    int countInk(Rect area) {
        draw();
        int count = 0;
        // Half a point is one pixel. Only red is looked at, so blue text counts as no ink.
        for (float y = area.minY(); y < area.maxY(); y += 0.5f) {
            for (float x = area.minX(); x < area.maxX(); x += 0.5f) count += colorAt(x, y).r > 60 ? 1 : 0;
        }
        return count;
    }
};

TEST_F(LabelTest, SizesAreRightAtOnceAndWithoutAWindow) {
    // Without drawing, the sizes can only come from measuring.
    director()->setDrawing(false);
    Label* label = Label::create({.text = "Sword 검", .size = 8.5f});
    const Size size = label->getContentSize();
    EXPECT_FLOAT_EQ(size.width, Label::getNaturalWidth("Sword 검", "", 8.5f));
    EXPECT_FLOAT_EQ(size.height, Label::getLineHeight("", 8.5f));
    EXPECT_GT(size.width, 8.5f * 2);

    // Letters that fit into each other stand closer, but not over a line's end.
    const auto width = [](const char* text) { return Label::getNaturalWidth(text, "", 10); };
    EXPECT_LT(width("To"), width("T") + width("o") - 0.5f);
    EXPECT_FLOAT_EQ(width("T\no"), width("T"));

    // 17 is twice 8.5, so the width doubles, and a shadow must not add to it.
    label->setFontSize(17);
    EXPECT_NEAR(label->getWidth(), 2 * size.width, 0.01f);
    label->setShadow({.offset = {5, -5}, .opacity = 255, .blur = 2});
    EXPECT_NEAR(label->getWidth(), 2 * size.width, 0.01f);
    // The closing newline adds a second line: twice the lines at twice the size make 4 heights.
    label->setText("Sword 검\n");
    EXPECT_NEAR(label->getHeight(), 4 * size.height, 0.01f);
    // The text is wider than 2 * 17 = 34 points, so a box of 30 breaks it; the newline adds the
    // third line.
    const Label* wrapped = Label::create({.text = "Sword 검\n", .size = 17, .box = {30, 0}});
    EXPECT_FLOAT_EQ(wrapped->getWidth(), 30);
    EXPECT_GE(wrapped->getLineCount(), 3);

    // Sizes that make no sense must still give a finite width and some height.
    for (const float odd : {0.0f, -5.0f, NAN, INFINITY}) {
        label->setFontSize(odd);
        EXPECT_TRUE(std::isfinite(label->getWidth()) && label->getHeight() > 0) << odd;
    }
}

TEST_F(LabelTest, TextStandsWhereItIsAligned) {
    // y grows upwards, so the top left corner of the 200 x 100 box is the square from (0, 50) to
    // (50, 100).
    const struct {
        HAlign align;
        VAlign valign;
        Rect inked;
    } cases[] = {{HAlign::Left, VAlign::Top, {0, 50, 50, 50}},
                 {HAlign::Right, VAlign::Bottom, {150, 0, 50, 50}},
                 {HAlign::Center, VAlign::Center, {75, 25, 50, 50}}};
    for (const auto& [align, valign, inked] : cases) {
        Label* label = Label::create({.text = "검", .size = 20, .box = {200, 100}, .align = align, .valign = valign});
        label->setAnchorPoint({0, 0});
        scene()->addChild(label);
        // The area reaches 50 points beyond the box, so equal counts prove that no ink lies
        // outside the expected square.
        const int all = countInk({0, 0, 250, 150});
        EXPECT_GT(all, 50);
        EXPECT_EQ(countInk(inked), all);
        label->removeFromParent();
    }
}

TEST_F(LabelTest, SmallLettersStandAtEvenDistances) {
    Label* label = Label::create({.text = "l l l l l l l l", .size = 7.3f});
    label->setPosition(100, 100);
    scene()->addChild(label);
    draw();
    std::vector<float> stems;
    float ink = 0;
    float moment = 0;
    // Walks along one row of pixels and closes a stem at the first dark pixel after ink. Its place
    // is the mean of x weighted by brightness: equal red at 60 and 60.5 gives 60.25.
    for (float x = 50; x < 150; x += 0.5f) {
        const float here = colorAt(x, 100).r;
        ink += here;
        moment += here * x;
        if (here > 0 || ink == 0) continue;
        stems.push_back(moment / ink);
        ink = moment = 0;
    }
    ASSERT_EQ(stems.size(), 8);
    // Eight stems have seven gaps; each may differ from their mean by about a third of a pixel.
    const float distance = (stems.back() - stems.front()) / 7;
    for (size_t i = 1; i < stems.size(); ++i) EXPECT_NEAR(stems[i] - stems[i - 1], distance, 0.17f) << i;
}

TEST_F(LabelTest, ShadowsLieUnderTheText) {
    scene()->addChild(ColorLayer::create({0, 0, 0}));
    Label* label =
        Label::create({.text = "검", .size = 30, .color = {0, 0, 255}, .shadow = {{40, 0}, 255, 0, {255, 0, 0}}});
    label->setPosition(100, 100);
    scene()->addChild(label);
    // The shadow is red and the text blue, so red in this area would be shadow showing beside or
    // over the text.
    EXPECT_EQ(countInk({80, 80, 35, 40}), 0);
    const int sharp = countInk({120, 60, 60, 80});
    EXPECT_GT(sharp, 100);
    // Blur spreads the same shadow over more pixels.
    label->setShadow({{40, 0}, 255, 2, {255, 0, 0}});
    EXPECT_GT(countInk({120, 60, 60, 80}), sharp);
}

TEST_F(LabelTest, EnlargedTextIsAsSharpAsNewText) {
    // Both runs end at scale 4, so their screens are equal only if letters first drawn small are
    // made anew at the larger size.
    const auto show = [&](float firstScale) {
        Label* label = Label::create({.text = "검", .size = 10});
        label->setPosition(100, 100);
        label->setScale(firstScale);
        scene()->addChild(label);
        draw();
        label->setScale(4);
        draw();
        label->removeFromParent();
        return screen().pixels;
    };
    EXPECT_EQ(show(1), show(4));
}

// More letters than the atlas holds: it starts anew, and what is on the screen stays right.
TEST_F(LabelTest, ManySizesDoNotExhaustTheAtlas) {
    Label* small = Label::create({.text = "검", .size = 20});
    small->setPosition(50, 50);
    scene()->addChild(small);
    const int ink = countInk({30, 30, 40, 40});
    Label* large = Label::create({.text = "가나다라마바사아자차카타파하", .size = 90});
    large->setPosition(240, 250);
    scene()->addChild(large);
    // 14 letters at 60 sizes from 90 to 95.9 ask for up to 840 different glyphs.
    for (int i = 0; i < 60; ++i) {
        large->setFontSize(90 + 0.1f * static_cast<float>(i));
        step();
    }
    EXPECT_EQ(countInk({30, 30, 40, 40}), ink);
}

}  // namespace
}  // namespace engine
