/*
 * Tests two overlays of the battle, the talk and the guide, each shown without a battle around it.
 * The talk tests build a layer from lines of text, let time pass with run() and read back the
 * texts found in its node tree, while a counter follows the layer's end callback. The guide test
 * builds guides of a single step and compares the arrow's position with one worked out from the
 * shape, its size and the middle of the screen.
 */
#include "battle/hud/TalkLayer.h"

#include "battle/hud/GuideLayer.h"
#include "engine/render/Sprite.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

constexpr Direction HERO = 5;
constexpr Direction BOSS = 1;

// Goes depth first, a node before its children, so the texts come in tree order. A node without a
// text gives null and adds nothing, but an empty text is kept; that is why a line that has just
// begun shows up as "".
void collectTexts(const Node* node, std::vector<std::string>& texts) {
    if (const std::string* shown = getShownText(node)) texts.push_back(*shown);
    for (const auto& child : node->getChildren()) collectTexts(child.get(), texts);
}

class TalkLayerTest : public GameTest {
protected:
    using Texts = std::vector<std::string>;

    void begin(std::vector<TalkLayer::Line> lines) {
        talk = show(TalkLayer::create({.lines = std::move(lines), .endTalkList = [this] { ++ends; }}));
        run(0.51f);
    }
    Texts getTexts() const {
        Texts texts;
        collectTexts(talk, texts);
        return texts;
    }
    void touch() {
        // The wait belongs to the touch: a bare touchEnded() right after another one is expected
        // to change nothing.
        run(0.21f);
        talk->touchEnded();
    }

    TalkLayer* talk = nullptr;
    int ends = 0;
};

TEST_F(TalkLayerTest, ALineIsTypedByWholeCharactersAndGoesOnByItself) {
    begin({{.direction = HERO, .text = "가나다"}, {.direction = BOSS, .text = "Who?"}});
    run(0.12f);
    // Each of these syllables takes three bytes in UTF-8, so a cut by bytes could split one. Two
    // whole characters are expected after 0.12 seconds.
    EXPECT_EQ(getTexts(), Texts{"가나"});
    run(0.7f);
    const Texts texts = getTexts();
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_EQ(texts[0], "가나다");
    // The finished line stays while the next is being typed. "Who?" has four characters of one
    // byte each, so fewer than 4 bytes means it is still incomplete.
    EXPECT_LT(texts[1].size(), 4u);
}

TEST_F(TalkLayerTest, CanBeginAnew) {
    begin({{.direction = HERO, .text = "One"}, {.direction = BOSS, .text = "Two"}});
    touch();
    run(0.06f);
    talk->cleanLayer();
    run(5);
    EXPECT_EQ(getTexts(), Texts{}) << "nothing goes on by itself";
    touch();
    run(0.06f);
    // "O" is the start of "One", so after cleanLayer() the talk starts again from its first line,
    // not from "Two", which was under way.
    EXPECT_EQ(getTexts(), Texts{"O"});
    EXPECT_EQ(ends, 0);
}

TEST_F(TalkLayerTest, TouchesGoThroughTheLinesAndThenEndIt) {
    // Long enough that typing can't finish in the 0.21 seconds before a touch, so the touch itself
    // must complete the line.
    const std::string speech(100, 'x');
    begin(
        {{.direction = HERO, .text = speech}, {.direction = BOSS, .text = speech}, {.direction = BOSS, .text = "No"}});
    touch();
    EXPECT_EQ(getTexts(), (Texts{speech, ""})) << "said to the end; the next one begins";
    talk->touchEnded();
    EXPECT_EQ(getTexts(), (Texts{speech, ""})) << "too early";
    touch();
    EXPECT_EQ(getTexts(), (Texts{speech, ""})) << "in the place of what the same speaker said";
    touch();
    EXPECT_EQ(getTexts(), (Texts{speech, "No"}));
    EXPECT_EQ(ends, 0);
    touch();
    touch();
    EXPECT_EQ(ends, 1);
}

using GuideLayerTest = GameTest;

TEST_F(GuideLayerTest, TheArrowStandsBetweenTheThingAndTheMiddle) {
    using enum GuideStep::Shape;
    const Size screen = director()->getVisibleSize();
    const Vec2 middle{screen.width / 2, screen.height / 2};
    const struct {
        GuideStep::Shape shape;
        // Offsets point from the thing back to the middle. With a size of 60, a side or a square's
        // corner is 30 away on each axis it uses; on a circle's diagonal it is 21, about 30 /
        // sqrt(2).
        Vec2 way;    // from the middle to the thing
        Vec2 arrow;  // from the thing, without the arrow's own half
    } cases[] = {
        {Circle, {-150, 0}, {30, 0}},  {Circle, {100, 90}, {-21, -21}}, {Rect, {100, 90}, {-30, -30}},
        {Rect, {-100, 90}, {30, -30}}, {Rect, {0, -90}, {0, 30}},
    };
    for (const auto& [shape, way, expected] : cases) {
        GuideLayer* guide =
            show(GuideLayer::create({.steps = {{.shape = shape, .centre = middle + way, .size = {60, 60}}}}));
        const auto* arrow = guide->findChild<Sprite>();
        ASSERT_TRUE(arrow);
        // Pushes the arrow outwards by half its own size, in the direction of the offset. For an
        // offset of {30, 0} and an arrow 40 wide that is +20 in x and nothing in y.
        const auto half = [](float side, float size) { return side == 0 ? 0 : std::copysign(size / 2, side); };
        const Vec2 point =
            middle + way + expected + Vec2{half(expected.x, arrow->getWidth()), half(expected.y, arrow->getHeight())};
        EXPECT_NEAR(arrow->getPositionX(), point.x, 0.01f);
        EXPECT_NEAR(arrow->getPositionY(), point.y, 0.01f);
        guide->removeFromParent();
    }
}

}  // namespace
}  // namespace game
