/*
 * Puts a label into a new node and lays a clipped pair of light bars over it. The label serves
 * twice, as the visible text and as the stencil that confines the bars to its letters. Each bar
 * repeats its own sequence, and the pauses are reckoned so that both loops stay equally long.
 */
#include "battle/result/ShinyLabel.h"

#include "engine/action/Action.h"
#include "engine/render/ClippingNode.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"

namespace game {

Node* makeShinyLabel(Label* label, Vec2 position, const Shine& shine) {
    // The bars lean by 45 degrees and reach beyond the letters; the trail keeps its distance across.
    constexpr float LENGTH_PER_HEIGHT = 1.1752214f;
    constexpr float LENGTH_PER_WIDTH = 1.2347392f;
    constexpr float DISTANCE_PER_GAP = 1.9035944f;
    constexpr float TRAIL_WIDTH = 0.3f;
    constexpr float LETTERS_ALPHA = 0.7f;

    const Size size = label->getContentSize();
    const auto makeBar = [&](Color3B color, float width, float x) {
        // The length grows with the bar's own width too, because a leaning bar loses reach at its
        // ends. A height of 20 and a width of 15 give about 42.
        auto* bar = ColorLayer::create(color, {width, size.height * LENGTH_PER_HEIGHT + width * LENGTH_PER_WIDTH});
        bar->setAnchorPoint({0, 0});
        bar->setRotation(45);
        bar->setPosition(x, 0);
        return bar;
    };
    // The bar starts a full label's width to the left and ends as far to the right.
    const Vec2 barStart{-size.width, 0};
    const Vec2 trailStart{-size.width - shine.gap * DISTANCE_PER_GAP, 0};
    const Vec2 end{size.width, 0};
    auto* bar = makeBar(shine.barColor, shine.width, barStart.x);
    auto* trail = makeBar(shine.trailColor, shine.width * TRAIL_WIDTH, trailStart.x);

    label->setAnchorPoint({0, 0});
    label->setPosition(0, 0);
    Node* shiny = Node::create();
    shiny->setContentSize(size);
    shiny->setPosition(position);
    shiny->addChild(label, 1);
    // The light falls on the letters, not on their shadow.
    auto* clip = ClippingNode::create(label);
    clip->setAlphaThreshold(LETTERS_ALPHA);
    clip->setContentSize(size);
    clip->addChild(bar);
    clip->addChild(trail);
    shiny->addChild(clip, 2);

    // Two sweeps, then a pause; the trail takes longer for its longer way.
    const float barSeconds = shine.sweepSeconds;
    // A label without width would divide zero by zero, so the trail then takes the bar's time.
    // With a width of 100 and a gap of 5 the trail starts at about -109.5 and takes 0.55 seconds
    // instead of 0.5.
    const float trailSeconds = size.width > 0 ? barSeconds * trailStart.x / barStart.x : barSeconds;
    const float wait = trailSeconds - barSeconds;
    // The bar waits twice for the trail, once in each sweep. With those times and a pause of 2,
    // both loops last about 3.1 seconds, so they never drift apart.
    bar->runAction(action::repeatForever(action::sequence(
        {action::moveTo(barSeconds, end), action::place(barStart), action::delay(wait), action::moveTo(barSeconds, end),
         action::place(barStart), action::delay(shine.pauseSeconds + wait)})));
    trail->runAction(action::repeatForever(action::sequence(
        {action::moveTo(trailSeconds, end), action::place(trailStart), action::moveTo(trailSeconds, end),
         action::place(trailStart), action::delay(shine.pauseSeconds)})));
    return shiny;
}

}  // namespace game
