/*
 * Lays out a text in letters from a bitmap font and draws them as quads. `layout` turns the text
 * into measured characters, breaks them into lines and sets the node's size; `init` and `setText`
 * run it whenever the text is new. `draw` only walks through the stored lines, so the layout has
 * to match the current options.
 */
#include "engine/text/BitmapLabel.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/render/Renderer.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/TextLines.h"

namespace engine {

struct BitmapLabel::Layout {
    // Null until `init` sets it; `layout` and `draw` both need it.
    const BitmapFont* font = nullptr;
    std::vector<MeasuredCharacter> characters;
    std::vector<TextLine> lines;
};

BitmapLabel::BitmapLabel() : _layout(std::make_unique<Layout>()) {
    setAnchorPoint({0.5f, 0.5f});
}

// Defined here because `Layout` is an incomplete type in the header, and the `unique_ptr` needs
// the whole type to delete it.
BitmapLabel::~BitmapLabel() = default;

BitmapLabel* BitmapLabel::create(BitmapLabelOptions options) {
    return make<BitmapLabel>(std::move(options));
}

bool BitmapLabel::init(BitmapLabelOptions options) {
    _options = std::move(options);
    // Written as a negation so that NaN becomes 1 too.
    if (!(_options.scale > 0)) _options.scale = 1;
    _layout->font = &BitmapFont::get(_options.font);
    setColor(_options.color);
    layout();
    return Node::init();
}

void BitmapLabel::layout() {
    Layout& layout = *_layout;
    layout.characters.clear();
    for (std::string_view rest = _options.text; !rest.empty();) {
        const char32_t code = takeCharacter(rest);
        const BitmapFont::Letter* letter = layout.font->find(code);
        // Characters that the font lacks are left out. A line break stays in even without a
        // letter, with no advance, for the line breaking to see.
        if (letter || code == U'\n') layout.characters.push_back({code, letter ? letter->advance * _options.scale : 0});
    }
    breakIntoLines(layout.characters, _options.width, layout.lines);

    // Two lines of height 20 at scale 1.5 make a height of 60. A negative width counts as 0, so
    // the widest line decides.
    Size size{std::max(_options.width, 0.0f),
              static_cast<float>(layout.lines.size()) * layout.font->getLineHeight() * _options.scale};
    if (size.width == 0) {
        for (const TextLine& line : layout.lines) size.width = std::max(size.width, line.width);
    }
    setContentSize(size);
}

void BitmapLabel::setText(const std::string& text) {
    if (text == _options.text) return;
    _options.text = text;
    layout();
}

void BitmapLabel::draw(Renderer& renderer, const Transform& toStage) {
    const Layout& layout = *_layout;
    const float scale = _options.scale;
    // The share of a line's spare width that goes to its left: in a label 100 wide, a line of 60
    // starts at 0, 20 or 40.
    const float alignment = _options.align == HAlign::Left ? 0 : _options.align == HAlign::Center ? 0.5f : 1;
    const Color4B color(getColor(), static_cast<uint8_t>(getOpacity()));
    // Node coordinates grow upwards, so lines are placed from the top down.
    float upperEdge = getHeight();
    for (const TextLine& line : layout.lines) {
        float pen = alignment * (getWidth() - line.width);
        for (size_t i = line.from; i < line.to; ++i) {
            const BitmapFont::Letter* letter = layout.font->find(layout.characters[i].code);
            if (letter && letter->frame) {
                const Rect visible = letter->frame->getPlacement().visible;
                const Size size = letter->frame->getSize();
                // The font measures downwards from the line's upper edge: with that edge at 40, an
                // offset of 3 and a height of 20 at scale 1, the letter's lower edge is at 17.
                const Vec2 lowerLeft{pen + letter->offset.x * scale,
                                     upperEdge - (letter->offset.y + size.height) * scale};
                const auto corner = [&](float x, float y, Vec2 picture) {
                    const Vec2 point = toStage.apply(lowerLeft + Vec2{x, y} * scale);
                    return Vertex{point.x, point.y, picture.x, picture.y, color};
                };
                const Vec2* corners = letter->frame->getPlacement().corners;
                renderer.drawQuad(letter->frame->getTexture(), {corner(visible.minX(), visible.minY(), corners[0]),
                                                                corner(visible.maxX(), visible.minY(), corners[1]),
                                                                corner(visible.minX(), visible.maxY(), corners[2]),
                                                                corner(visible.maxX(), visible.maxY(), corners[3])});
            }
            // Already scaled in `layout`, unlike the letter's offset and size.
            pen += layout.characters[i].advance;
        }
        upperEdge -= layout.font->getLineHeight() * scale;
    }
}

}  // namespace engine
