/*
 * Cuts holes in a dim layer by using the shapes in `_holes` as an inverted stencil. Each spot
 * grows from nothing to full size; a border is a second shape above the dim layer that grows in
 * the same way.
 */
#include "toolkit/FocusLayer.h"

#include "engine/action/Action.h"
#include "engine/render/ClippingNode.h"
#include "engine/render/DrawNode.h"

namespace game {
namespace {

constexpr Color4B DIM{0, 0, 0, 130};
constexpr float OPEN_SECONDS = 0.5f;

DrawNode* makeSpot(Vec2 centre) {
    DrawNode* spot = DrawNode::create();
    spot->setPosition(centre);
    spot->setScale(0);
    spot->runAction(action::ease(Ease::BackOut, action::scaleTo(OPEN_SECONDS, 1)));
    return spot;
}

// Centred on the origin, so that scaling opens the spot from its middle.
Rect around(Size size) {
    return {-size.width / 2, -size.height / 2, size.width, size.height};
}

}  // namespace

bool FocusLayer::init() {
    _holes = Node::create();
    ClippingNode* cut = ClippingNode::create(_holes);
    // Inverted, the dim colour is drawn only where there is no shape.
    cut->setInverted(true);
    _dim = ColorLayer::create(DIM);
    cut->addChild(_dim);
    addChild(cut);
    return Layer::init();
}

void FocusLayer::setOpacity(int opacity) {
    Layer::setOpacity(opacity);
    // Scales the dim layer's own 130: an opacity of 128 gives 65, and full opacity gives 130
    // again.
    _dim->setOpacity(DIM.a * opacity / 255);
}

void FocusLayer::addRect(Vec2 centre, Size size, float borderWidth, Color4B border) {
    DrawNode* hole = makeSpot(centre);
    // The white is not seen; the shape only marks what to cut out.
    hole->drawRect(around(size), WHITE);
    _holes->addChild(hole);
    if (borderWidth <= 0) return;
    // Shapes in the stencil are not drawn themselves, so the border is added to the layer instead.
    DrawNode* edge = makeSpot(centre);
    edge->drawRect(around(size), {0, 0, 0, 0}, borderWidth, border);
    addChild(edge, 1);
}

void FocusLayer::addCircle(Vec2 centre, float radius) {
    DrawNode* hole = makeSpot(centre);
    hole->drawDot({}, radius, WHITE);
    _holes->addChild(hole);
}

}  // namespace game
