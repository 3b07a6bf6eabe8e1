#pragma once

#include "Canvas.h"

namespace artwork {

// A rectangle inside the picture, in pixels.
struct Box {
    float x = 0, y = 0, width = 0, height = 0;

    Box inset(float by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
};

enum class Corner { ROUND, CUT };

Box wholeBox(const Canvas& canvas);
Mask boxShape(const Canvas& canvas, const Box& box, float corner, Corner style = Corner::ROUND);

// A raised border, `thickness` pixels wide, just inside the box.
void drawFrame(Canvas& canvas, const Box& box, float thickness, float corner, const Material& material,
               Corner style = Corner::ROUND);

// A filled surface that lies a little deeper than what is around it.
void drawHollow(Canvas& canvas, const Box& box, float corner, const Paint& paint, float depth = 4,
                Corner style = Corner::ROUND);

// A round metal head in each corner, `distance` pixels from both edges.
void drawRivets(Canvas& canvas, const Box& box, float distance, float radius, const Material& material);

// Forged brackets that hold the corners of large windows.
void drawBrackets(Canvas& canvas, const Box& box, float size, const Material& material);

// The display face of titles and numbers.
constexpr const char* DISPLAY_FONT = "AveriaSerifGWF-Bold.ttf";

// A word's outline, centred on a point. `size` and `spacing` are in pixels.
Mask wordShape(const Canvas& canvas, const std::string& text, float size, float x, float y, float spacing = 0);

// Letters cast in metal, on a dark base with a rim.
void castWord(Canvas& canvas, const Mask& word, const Material& metal, float size);

// Divides the picture into equal cells, row by row, and draws each on a canvas of its own.
void drawCells(Canvas& canvas, int columns, int rows, const std::function<void(Canvas& cell, int index)>& draw);

}  // namespace artwork
