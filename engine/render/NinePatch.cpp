/*
 * Draws a picture as up to nine quads, so that its edges keep their size while the middle
 * stretches. draw cuts the width and the height separately with cutAxis and combines each row with
 * each column. Setting a frame resets the insets to thirds, so insets of one's own must be set
 * after it.
 */
#include "engine/render/NinePatch.h"

#include <algorithm>
#include <array>

#include "engine/render/Renderer.h"

namespace engine {
namespace {

// One column or row: where it lies in the node, and in parts of the frame's visible area.
struct Strip {
    // Node coordinates in points; the picture's pair below runs from 0 to 1 across the visible
    // area.
    float from, to;
    float pictureFrom, pictureTo;
};

// Cuts one axis into edge, middle and edge. Only what the sheet keeps of the picture is drawn.
std::array<Strip, 3> cutAxis(float pictureLength, float length, float first, float last, float visibleFrom,
                             float visibleLength, float pixels) {
    const float edges = first + last;
    // Edges that do not fit are shrunk together: insets of 30 and 30 in a length of 30 give 0.5,
    // so each takes 15 and the middle vanishes.
    const float shrink = edges > length && edges > 0 ? length / edges : 1;
    const float middle = std::max(pictureLength - edges, 0.0f);
    // With a picture of 90, insets of 30 and a length of 200, the middle 30 has to cover 140 and
    // is stretched about 4.67 times.
    const float stretch = middle > 0 ? std::max(length - edges, 0.0f) / middle : 0;

    const std::array borders{0.0f, first, pictureLength - last, pictureLength};
    const std::array<float, 3> scales{shrink, stretch, shrink};
    const std::array<float, 3> starts{0, first * shrink, length - last * shrink};
    std::array<Strip, 3> strips{};
    for (size_t i = 0; i < strips.size(); ++i) {
        // Limits the strip to the visible area. A strip wholly outside it ends up with from equal
        // to to, which draw skips. The length of the visible area is a divisor here and must be
        // above 0; draw checks that first.
        const float from = std::clamp(borders[i], visibleFrom, visibleFrom + visibleLength);
        const float to = std::clamp(borders[i + 1], from, visibleFrom + visibleLength);
        // What is cut off the picture leaves a gap in the node: if the visible area begins at 10,
        // an unshrunk first strip begins at 10 too, not at 0.
        strips[i] = {starts[i] + (from - borders[i]) * scales[i], starts[i] + (to - borders[i]) * scales[i],
                     (from - visibleFrom) / visibleLength, (to - visibleFrom) / visibleLength};
    }
    // A stretched middle begins and ends in the middle of its outermost pixels, so that the edges do not smear into it.
    if (stretch != 1) {
        Strip& strip = strips[1];
        // Half a pixel as a part of the visible area, such as 0.5 / 64. It takes at most half the
        // strip, so its ends can meet but not cross.
        const float inset = std::min(0.5f / pixels, (strip.pictureTo - strip.pictureFrom) / 2);
        strip.pictureFrom += inset;
        strip.pictureTo -= inset;
    }
    return strips;
}

}  // namespace

NinePatch::NinePatch() {
    setAnchorPoint({0.5f, 0.5f});
}

NinePatch* NinePatch::create(const std::string& name, Size size) {
    // A null result of findPicture passes through as a null NinePatch.
    return create(findPicture(name), size);
}

NinePatch* NinePatch::create(const std::string& name, Size size, Insets insets) {
    NinePatch* patch = create(name, size);
    if (patch) patch->setInsets(insets);
    return patch;
}

NinePatch* NinePatch::create(SpriteFrame* frame, Size size) {
    return frame ? make<NinePatch>(frame, size) : nullptr;
}

NinePatch* NinePatch::create() {
    return make<NinePatch>(nullptr, Size());
}

bool NinePatch::init(SpriteFrame* frame, Size size) {
    // The size must be set before the frame, because setFrame gives the picture's own size to a
    // node that has none yet.
    setContentSize(size);
    setFrame(frame);
    return Node::init();
}

void NinePatch::setFrame(SpriteFrame* frame) {
    _frame = frame;
    const Size size = getOriginalSize();
    _insets = {size.width / 3, size.height / 3, size.width / 3, size.height / 3};
    // Only a zero size is replaced, so exchanging the frame later does not change the size of the
    // node.
    if (getContentSize() == Size()) setContentSize(size);
}

void NinePatch::setInsets(Insets insets) {
    const Size size = getOriginalSize();
    // Left and top are served first, right and bottom get what remains: in a width of 60, insets
    // of 50 and 40 become 50 and 10. The insets thus never exceed the picture, and without a frame
    // they are all 0.
    _insets.left = std::clamp(insets.left, 0.0f, size.width);
    _insets.right = std::clamp(insets.right, 0.0f, size.width - _insets.left);
    _insets.top = std::clamp(insets.top, 0.0f, size.height);
    _insets.bottom = std::clamp(insets.bottom, 0.0f, size.height - _insets.top);
}

Size NinePatch::getOriginalSize() const {
    return _frame ? _frame->getSize() : Size();
}

void NinePatch::draw(Renderer& renderer, const Transform& toStage) {
    if (!_frame || getOpacity() == 0) return;
    const SpriteFrame::Placement& placement = _frame->getPlacement();
    const Rect& visible = placement.visible;
    if (visible.size.width <= 0 || visible.size.height <= 0) return;
    const Size original = _frame->getSize();
    const auto columns = cutAxis(original.width, getWidth(), _insets.left, _insets.right, visible.minX(),
                                 visible.size.width, placement.width);
    // Rows run from the bottom upwards, so the bottom inset comes first, whereas columns begin
    // with the left one.
    const auto rows = cutAxis(original.height, getHeight(), _insets.bottom, _insets.top, visible.minY(),
                              visible.size.height, placement.height);

    const Color4B color(getColor(), static_cast<uint8_t>(getOpacity()));
    const auto corner = [&](float x, float y, float pictureX, float pictureY) {
        const Vec2 point = toStage.apply({x, y});
        const Vec2 picture = _frame->getPictureCoordinate(pictureX, pictureY);
        return Vertex{point.x, point.y, picture.x, picture.y, color};
    };
    for (const Strip& row : rows) {
        if (row.from >= row.to) continue;
        for (const Strip& column : columns) {
            if (column.from >= column.to) continue;
            // Corners go lower left, lower right, upper left, upper right.
            renderer.drawQuad(_frame->getTexture(), {corner(column.from, row.from, column.pictureFrom, row.pictureFrom),
                                                     corner(column.to, row.from, column.pictureTo, row.pictureFrom),
                                                     corner(column.from, row.to, column.pictureFrom, row.pictureTo),
                                                     corner(column.to, row.to, column.pictureTo, row.pictureTo)});
        }
    }
}

}  // namespace engine
