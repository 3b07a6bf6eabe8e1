/*
 * Measures a text, breaks it into lines and draws it as textured quads from the shared letter
 * atlas. A change of text, font or size measures at once and sets the content size, while the
 * quads are made only in draw(), since they depend on the screen's scale and the atlas's edition.
 * An edition of 0 marks the quads as outdated, which relies on the atlas not having that number
 * itself. Quads are in the label's points, with y upward from its bottom.
 */
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Director.h"
#include "engine/base/Utf8.h"
#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/LetterAtlas.h"
#include "engine/text/TextLines.h"

namespace engine {
namespace {

// A letter's picture in the label's points.
struct LetterQuad {
    Texture* page;
    float left, bottom, right, top;
    float u0, v0, u1, v1;
};

// NaN and infinity give 12, and 0 or less gives 0.1, which also keeps placeLetters() from dividing
// by zero.
float getUsableSize(float size) {
    return std::isfinite(size) ? std::clamp(size, 0.1f, 1000.0f) : 12.0f;
}

float getUsableLength(float length) {
    // 0 means that the text decides, so a NaN, infinite or negative box length behaves like no
    // box.
    return std::isfinite(length) ? std::max(length, 0.0f) : 0.0f;
}

// Where the rest of a length goes: 0 before, 0.5 on both sides, 1 behind.
float getPart(HAlign align) {
    return align == HAlign::Left ? 0 : align == HAlign::Center ? 0.5f : 1;
}
float getPart(VAlign align) {
    return align == VAlign::Top ? 0 : align == VAlign::Center ? 0.5f : 1;
}

}  // namespace

struct Label::Layout {
    Font* font = nullptr;
    std::vector<MeasuredCharacter> characters;
    std::vector<TextLine> lines;
    Size size;

    // Made when the label is drawn, for the screen's scale and the atlas's edition of that time.
    std::vector<LetterQuad> letters;
    // Filled only for a visible shadow with blur; a sharp one reuses letters.
    std::vector<LetterQuad> shadows;
    float pixelsPerPoint = 0;
    int edition = 0;

    void measure(const LabelOptions& options);
    void placeLetters(const LabelOptions& options, float scale);
    void placeLetters(const LabelOptions& options, float blur, std::vector<LetterQuad>& quads) const;
};

// Carriage returns are dropped here, so the line ranges count these characters and not the bytes
// of the text. An empty text still has one line, and thus a line's height.
void Label::Layout::measure(const LabelOptions& options) {
    const float fontSize = getUsableSize(options.size);
    characters.clear();
    Letter last;
    for (std::string_view rest = options.text; !rest.empty();) {
        const char32_t code = takeCharacter(rest);
        if (code == U'\r') continue;
        const Letter& letter = font->getLetter(code);
        // Kerning changes the gap before this letter, so it goes to the advance of the one before:
        // at size 20, an advance of 0.6 and a kerning of -0.05 give 12 - 1 = 11.
        if (!characters.empty()) characters.back().advance += getKerning(last, letter) * fontSize;
        characters.push_back({code, letter.advance * fontSize});
        last = letter;
    }
    breakIntoLines(characters, getUsableLength(options.box.width), lines);

    size.width = getUsableLength(options.box.width);
    if (size.width == 0) {
        for (const TextLine& line : lines) size.width = std::max(size.width, line.width);
    }
    size.height = getUsableLength(options.box.height);
    if (size.height == 0) size.height = static_cast<float>(lines.size()) * font->getLineHeight() * fontSize;
    edition = 0;
}

// Letters lie on whole pixels, so that they are as sharp as they were drawn. Small ones are drawn for where the pen is
// between two pixels: without that, their gaps would be uneven.
void Label::Layout::placeLetters(const LabelOptions& options, float blur, std::vector<LetterQuad>& quads) const {
    constexpr float LARGEST_PICTURE = 256;
    constexpr float SMALL = 30;
    const float fontSize = getUsableSize(options.size);
    const float pixels = std::clamp(fontSize * pixelsPerPoint, 1.0f, LARGEST_PICTURE);
    const float scale = pixels / fontSize;
    // Size 12 at 2 pixels per point gives 24 pixels and a look size of 1536. A blur stays at 1 or
    // more, since 0 means a sharp letter, and at 32 or less, which fits its six bits in the atlas
    // key.
    LetterLook look{.size = static_cast<int>(std::lround(pixels * 64)),
                    .blur = blur > 0 ? std::clamp(static_cast<int>(std::lround(blur * scale)), 1, 32) : 0};
    const float steps = pixels < SMALL && blur == 0 ? LetterLook::STEPS : 1;

    const float lineHeight = font->getLineHeight() * fontSize;
    const float rest = size.height - lineHeight * static_cast<float>(lines.size());
    // rest is negative when the text is taller than its box; it then hangs over at the bottom for
    // Top, at the top for Bottom and on both sides for Center.
    float baseLine = size.height - getPart(options.valign) * rest - font->getAscent() * fontSize;
    quads.clear();
    for (const TextLine& line : lines) {
        float pen = getPart(options.align) * (size.width - line.width);
        const float y = std::round(baseLine * scale);
        for (size_t i = line.from; i < line.to; ++i) {
            const Letter& letter = font->getLetter(characters[i].code);
            // With 4 steps, a pen at 10.3 pixels goes to round(41.2) / 4 = 10.25: pixel 10, step
            // 1. Rounding down keeps the step positive left of 0 too: -2.25 gives pixel -3 and
            // step 3.
            const float start = std::round(pen * scale * steps) / steps;
            look.step = static_cast<int>((start - std::floor(start)) * steps);
            const PlacedLetter& placed = LetterAtlas::getInstance().get(letter, look);
            if (placed.page) {
                const float left = std::floor(start) + static_cast<float>(placed.left);
                const float top = y + static_cast<float>(placed.top);
                quads.push_back({placed.page, left / scale, (top - static_cast<float>(placed.height)) / scale,
                                 (left + static_cast<float>(placed.width)) / scale, top / scale, placed.u0, placed.v0,
                                 placed.u1, placed.v1});
            }
            // The pen moves on by the exact advance, not from the rounded start, so that rounding
            // errors do not add up along the line.
            pen += characters[i].advance;
        }
        baseLine -= lineHeight;
    }
}

void Label::Layout::placeLetters(const LabelOptions& options, float scale) {
    const LetterAtlas& atlas = LetterAtlas::getInstance();
    if (edition == atlas.getEdition() && pixelsPerPoint == scale) return;
    pixelsPerPoint = scale;
    // Makes the loop run at least once when only the scale has changed.
    edition = 0;
    // When the atlas starts anew in between, the letters placed before that are void.
    for (int attempt = 0; attempt < 2 && edition != atlas.getEdition(); ++attempt) {
        // Taken before placing, so that a restart during the pass shows as a difference. If the
        // second pass meets one too, the next draw tries again.
        edition = atlas.getEdition();
        placeLetters(options, 0, letters);
        if (options.shadow.opacity > 0 && options.shadow.blur > 0) placeLetters(options, options.shadow.blur, shadows);
    }
}

Label::Label() : _layout(std::make_unique<Layout>()) {
    setAnchorPoint({0.5f, 0.5f});
}

Label::~Label() = default;

Label* Label::create(LabelOptions options) {
    return make<Label>(std::move(options));
}

bool Label::init(LabelOptions options) {
    _options = std::move(options);
    setColor(_options.color);
    // Gives the layout its font and measures, so init() has to come before setText() or
    // setFontSize().
    setFont(_options.font);
    return Node::init();
}

void Label::layout() {
    _layout->measure(_options);
    setContentSize(_layout->size);
}

void Label::setText(const std::string& text) {
    if (text == _options.text) return;
    _options.text = text;
    layout();
}

void Label::setFont(const std::string& font) {
    _options.font = font;
    _layout->font = &Font::get(font);
    layout();
}

void Label::setFontSize(float size) {
    _options.size = size;
    layout();
}

void Label::setShadow(const Shadow& shadow) {
    _options.shadow = shadow;
    _layout->edition = 0;
}

int Label::getLineCount() const {
    return static_cast<int>(_layout->lines.size());
}

Vec2 Label::getTextEnd() const {
    const Size size = getContentSize();
    const float textHeight = static_cast<float>(getLineCount()) * getLineHeight(_options.font, _options.size);
    const float lastWidth = _layout->lines.empty() ? 0 : _layout->lines.back().width;
    // In a width of 100, a centred last line of 40 ends at 0.5 * 60 + 40 = 70. The vertical part
    // is turned round because y grows upward: Top leaves the whole rest below the text.
    return {getPart(_options.align) * (size.width - lastWidth) + lastWidth,
            (1 - getPart(_options.valign)) * (size.height - textHeight)};
}

Rect Label::getTextArea() const {
    const Size size = getContentSize();
    float width = 0;
    for (const TextLine& line : _layout->lines) width = std::max(width, line.width);
    const float height = static_cast<float>(getLineCount()) * getLineHeight(_options.font, _options.size);
    return {getPart(_options.align) * (size.width - width), (1 - getPart(_options.valign)) * (size.height - height),
            width, height};
}

namespace {

void drawLetters(Renderer& renderer, const std::vector<LetterQuad>& letters, const Transform& toStage, Vec2 offset,
                 Color4B color) {
    for (const LetterQuad& letter : letters) {
        const auto corner = [&](float x, float y, float u, float v) {
            // The offset is added before the transform, so a shadow turns and grows with its
            // label.
            const Vec2 point = toStage.apply(Vec2{x, y} + offset);
            return Vertex{point.x, point.y, u, v, color};
        };
        renderer.drawQuad(letter.page, {corner(letter.left, letter.bottom, letter.u0, letter.v1),
                                        corner(letter.right, letter.bottom, letter.u1, letter.v1),
                                        corner(letter.left, letter.top, letter.u0, letter.v0),
                                        corner(letter.right, letter.top, letter.u1, letter.v0)});
    }
}

// Much enlarged text gets larger letters, in few steps, so that one that grows does not need new ones in each frame.
float getEnlargement(const Transform& toStage) {
    constexpr float NOTICEABLE = 1.25f;
    constexpr float LARGEST = 4;
    // Mere rotation leaves this length at 1. A scale of 1.3 gives ceil(2.6) / 2 = 1.5, and so does
    // every other scale above 1.25 up to 1.5.
    const float scale = std::hypot(toStage.a, toStage.b);
    return scale > NOTICEABLE ? std::min(std::ceil(scale * 2) / 2, LARGEST) : 1;
}

// Upright text at its own size starts at a whole pixel.
Transform snapToPixels(Transform toStage) {
    // Letters lie on whole pixels counted from the label's origin, which helps only if the origin
    // lies on one too. At 2 pixels per point and a visible origin of 0, 10.3 becomes 21 / 2 =
    // 10.5.
    if (toStage.a != 1 || toStage.b != 0 || toStage.c != 0 || toStage.d != 1) return toStage;
    const Director& director = *Director::getInstance();
    const float scale = director.getPixelsPerPoint();
    const Vec2 origin = director.getVisibleOrigin();
    toStage.tx = std::round((toStage.tx - origin.x) * scale) / scale + origin.x;
    toStage.ty = std::round((toStage.ty - origin.y) * scale) / scale + origin.y;
    return toStage;
}

}  // namespace

void Label::draw(Renderer& renderer, const Transform& toStage) {
    if (_options.text.empty() || getOpacity() == 0) return;
    _layout->placeLetters(_options, Director::getInstance()->getPixelsPerPoint() * getEnlargement(toStage));
    const Transform snapped = snapToPixels(toStage);
    const Shadow& shadow = _options.shadow;
    if (shadow.opacity > 0) {
        // The shadow fades along with the label: 128 of 255 for both gives 64. It is drawn first,
        // to lie under the letters.
        const int opacity = std::min(shadow.opacity, 255) * getOpacity() / 255;
        drawLetters(renderer, shadow.blur > 0 ? _layout->shadows : _layout->letters, snapped, shadow.offset,
                    Color4B(shadow.color, static_cast<uint8_t>(opacity)));
    }
    drawLetters(renderer, _layout->letters, snapped, {}, Color4B(getColor(), static_cast<uint8_t>(getOpacity())));
}

Size Label::measure(const LabelOptions& options) {
    // One layout serves all calls and keeps its buffers, so calls must not overlap on several
    // threads. No letters are placed, which leaves the atlas untouched.
    static Layout& layout = *new Layout;
    layout.font = &Font::get(options.font);
    layout.measure(options);
    return layout.size;
}

float Label::getLineHeight(const std::string& font, float size) {
    return Font::get(font).getLineHeight() * getUsableSize(size);
}

float Label::getNaturalWidth(const std::string& text, const std::string& font, float size) {
    return measure({.text = text, .font = font, .size = size}).width;
}

}  // namespace engine
