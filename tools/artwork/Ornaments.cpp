/*
 * Builds the decorations that pictures share out of masks, which are then painted, shadowed or
 * given relief in a material. The box functions all go through boxShape, so a surface and its
 * frame follow the same corners. Within a function the order of the calls is the order of the
 * layers: shadows and dark bases come first and the metal goes on top.
 */
#include "Ornaments.h"

namespace artwork {

Box wholeBox(const Canvas& canvas) {
    return {0, 0, canvas.width(), canvas.height()};
}

Mask boxShape(const Canvas& canvas, const Box& box, float corner, Corner style) {
    return canvas.shape([&](Pen& pen) {
        if (style == Corner::CUT) {
            pen.cutBox(box.x, box.y, box.width, box.height, corner).fill();
        } else {
            pen.box(box.x, box.y, box.width, box.height, corner).fill();
        }
    });
}

void drawFrame(Canvas& canvas, const Box& box, float thickness, float corner, const Material& material, Corner style) {
    // The inner corner shrinks with the border, so that its width stays even round the bend. A cut
    // at 45 degrees needs only about 0.58 of the thickness: corner 12 and thickness 9 leave 6.78,
    // where a round one leaves 3.
    const float innerCorner = std::max(0.0f, style == Corner::CUT ? corner - thickness * 0.58f : corner - thickness);
    const Mask ring = boxShape(canvas, box, corner, style) - boxShape(canvas, box.inset(thickness), innerCorner, style);
    canvas.relief(ring, material, std::max(1.0f, thickness * 0.45f));
}

void drawHollow(Canvas& canvas, const Box& box, float corner, const Paint& paint, float depth, Corner style) {
    const Mask shape = boxShape(canvas, box, corner, style);
    canvas.paint(shape, paint);
    // The shadow falls by a third of the depth, but by at least one pixel: 12 gives 4, and 2 still
    // gives 1.
    const int drop = std::max(1, static_cast<int>(depth / 3));
    canvas.innerShadow(shape, depth, palette::INK.withAlpha(0.8f), 0, drop);
}

void drawRivets(Canvas& canvas, const Box& box, float distance, float radius, const Material& material) {
    const Mask heads = canvas.shape([&](Pen& pen) {
        for (const float x : {box.x + distance, box.x + box.width - distance}) {
            for (const float y : {box.y + distance, box.y + box.height - distance}) pen.circle(x, y, radius);
        }
        // All four heads are filled as one path, so they share one mask for shadow and relief.
        pen.fill();
    });
    canvas.shadow(heads, radius * 0.6f, 0, 1, 0.8f);
    canvas.relief(heads, material, radius * 0.7f);
}

void drawBrackets(Canvas& canvas, const Box& box, float size, const Material& material) {
    const Mask brackets = canvas.shape([&](Pen& pen) {
        for (int corner = 0; corner < 4; ++corner) {
            const bool isRight = corner % 2 == 1;
            const bool isLow = corner / 2 == 1;
            // The form is drawn once, for the upper left corner, in units of a hundredth of the
            // size. Moving the origin to the box's corner and scaling by a negative number mirrors
            // it inwards; restore keeps one corner's changes from the next.
            pen.save().move(isRight ? box.x + box.width : box.x, isLow ? box.y + box.height : box.y);
            pen.scale((isRight ? -1 : 1) * size / 100, (isLow ? -1 : 1) * size / 100);
            // An arm along each edge that ends in a curl, and a leaf towards the middle.
            pen.moveTo(0, 26).lineTo(26, 0).lineTo(84, 0).curveTo(96, 2, 100, 12, 92, 18);
            pen.curveTo(86, 22, 80, 18, 80, 13).curveTo(66, 12, 50, 16, 42, 22);
            pen.curveTo(52, 28, 52, 40, 46, 46).curveTo(40, 52, 28, 52, 22, 42);
            pen.curveTo(16, 50, 12, 66, 13, 80).curveTo(18, 80, 22, 86, 18, 92);
            pen.curveTo(12, 100, 2, 96, 0, 84).close().fill();
            pen.restore();
        }
    });
    canvas.shadow(brackets, 3, 1, 2, 0.7f);
    canvas.outline(brackets, 1, palette::INK.withAlpha(0.7f));
    canvas.relief(brackets, material, std::max(1.2f, size / 22));
}

Mask wordShape(const Canvas& canvas, const std::string& text, float size, float x, float y, float spacing) {
    return canvas.shape([&](Pen& pen) {
        pen.text(text, DISPLAY_FONT, size, x, y, spacing);
        pen.fill();
    });
}

void castWord(Canvas& canvas, const Mask& word, const Material& metal, float size) {
    // Each layer is grown less than the one below, so its edge stays visible: at size 32 the ink
    // reaches 1.44 pixels beyond the letters, the darker rim 0.8, and the letters themselves cover
    // the middle.
    canvas.shadow(word.grown(size * 0.04f), size * 0.07f, 0, static_cast<int>(size * 0.06f), 0.8f);
    canvas.paint(word.grown(size * 0.045f), palette::INK);
    canvas.relief(word.grown(size * 0.025f), makeMaterial(shade(metal.mid, 0.55f)), size * 0.02f);
    canvas.relief(word, metal, size * 0.035f, 1.2f);
}

void drawCells(Canvas& canvas, int columns, int rows, const std::function<void(Canvas& cell, int index)>& draw) {
    // Whole pixels only: 100 pixels in 3 columns give cells of 33, and the last pixel column stays
    // as it was.
    const int width = canvas.getWidth() / columns;
    const int height = canvas.getHeight() / rows;
    for (int i = 0; i < columns * rows; ++i) {
        Canvas cell(width, height);
        draw(cell, i);
        // With 3 columns, index 5 lands in column 2 of row 1, both counted from 0.
        canvas.place(cell, i % columns * width, i / columns * height);
    }
}

}  // namespace artwork
