/*
 * Reads vector drawings from a text book and paints them as lit, outlined shapes. A glyph is a
 * list of layers, and a layer is a material with pen steps in a square of 100 units. Reading fills
 * one shared book, which drawing then looks up by name, so the book must be read first. To draw,
 * the steps are replayed into masks at the wanted place, size and turn, and the masks are painted
 * in the order of the layers.
 */
#include "Glyphs.h"

#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

namespace artwork {
namespace {

constexpr float GLYPH_SIDE = 100;

struct Step {
    char command;
    std::vector<float> numbers;
};

struct Layer {
    Material material;
    bool isMirrored = false;
    std::vector<Step> steps;
};

// Filled by readGlyphs and only looked up while drawing. Nothing locks it, so reading has to be
// over before other threads draw.
std::map<std::string, std::vector<Layer>> book;

// Tells the parser how many numbers to take. The run function indexes the numbers without a check,
// so a command must be given here as many as it uses there.
size_t countNumbers(char command) {
    switch (command) {
        case 'M':
        case 'L':
            return 2;
        case 'Q':
            return 4;
        case 'C':
            return 6;
        case 'O':
            return 3;
        case 'E':
            return 4;
        case 'A':
        case 'R':
            return 5;
        case 'S':
            return 1;
        case 'Z':
        case 'F':
        case 'X':
            return 0;
        default:
            throw std::invalid_argument(std::string("unknown command ") + command);
    }
}

// The first word names the material, a lone "~" anywhere after it mirrors the whole layer, and
// other words begin a step.
Layer parseLayer(const std::string& line) {
    std::istringstream stream(line);
    std::string material;
    stream >> material;
    Layer layer{getMaterial(material), false, {}};
    for (std::string word; stream >> word;) {
        if (word == "~") {
            layer.isMirrored = true;
            continue;
        }
        Step step{word[0], {}};
        // The first number may touch its letter, as in "M50".
        std::string first = word.substr(1);
        for (size_t i = 0; i < countNumbers(step.command); ++i) {
            // "M50 20" takes 50 from the word itself; clearing it makes the next round read 20
            // from the stream. For "M 50 20" both come from the stream.
            if (first.empty() && !(stream >> first)) throw std::invalid_argument("numbers are missing at the end");
            step.numbers.push_back(std::stof(first));
            first.clear();
        }
        layer.steps.push_back(step);
    }
    return layer;
}

// A layer that does not end in S, F or X is filled at the end, so "O 50 50 40" alone gives a disc.
void run(Pen& pen, const Layer& layer) {
    Point current;
    bool isOpen = false;
    for (const auto& [command, n] : layer.steps) {
        isOpen = true;
        switch (command) {
            case 'M':
                pen.moveTo(n[0], n[1]);
                break;
            case 'L':
                pen.lineTo(n[0], n[1]);
                break;
            case 'Q':
                // The pen has only cubic curves. A quadratic one becomes cubic when both controls
                // lie two thirds of the way from an end to its single control: from 0 to 90 with
                // control 30 they are 20 and 50.
                pen.curveTo(current.x + (n[0] - current.x) * 2 / 3, current.y + (n[1] - current.y) * 2 / 3,
                            n[2] + (n[0] - n[2]) * 2 / 3, n[3] + (n[1] - n[3]) * 2 / 3, n[2], n[3]);
                break;
            case 'C':
                pen.curveTo(n[0], n[1], n[2], n[3], n[4], n[5]);
                break;
            case 'Z':
                pen.close();
                break;
            case 'O':
                pen.circle(n[0], n[1], n[2]);
                break;
            case 'E':
                pen.ellipse(n[0], n[1], n[2], n[3]);
                break;
            case 'R':
                pen.box(n[0], n[1], n[2], n[3], n[4]);
                break;
            case 'A':
                pen.star(n[0], n[1], n[2], n[3], static_cast<int>(n[4]));
                break;
            case 'S':
                pen.stroke(n[0]);
                break;
            case 'F':
                pen.fill();
                break;
            case 'X':
                pen.cut();
                break;
            default:
                break;
        }
        if (command == 'S' || command == 'F' || command == 'X') isOpen = false;
        // For M, L, Q and C the last two numbers are the end point, which a following Q needs as
        // its start.
        if (n.size() >= 2) current = {n[n.size() - 2], n[n.size() - 1]};
    }
    if (isOpen) pen.fill();
}

Mask layerShape(const Canvas& canvas, const Layer& layer, const GlyphPlace& place) {
    return canvas.shape([&](Pen& pen) {
        const float scale = place.size / GLYPH_SIDE;
        // Points pass through these from the last to the first: the middle of the square moves to
        // the origin, is scaled and turned there, and then goes to its place. At size 200 the
        // scale is 2.
        pen.move(place.x, place.y).turn(place.turn).scale(scale, scale).move(-GLYPH_SIDE / 2, -GLYPH_SIDE / 2);
        run(pen, layer);
        if (layer.isMirrored) {
            // Added to the transform above, this maps x to 100 - x, so 30 lands on 70. The second
            // run adds the mirrored half to the same shape.
            pen.move(GLYPH_SIDE, 0).scale(-1, 1);
            run(pen, layer);
        }
    });
}

const std::vector<Layer>& find(const std::string& glyph) {
    const auto found = book.find(glyph);
    if (found == book.end()) throw std::invalid_argument("unknown glyph " + glyph);
    return found->second;
}

void draw(Canvas& canvas, const std::string& glyph, const GlyphPlace& place, const Material* material) {
    // A small glyph on a large picture is drawn aside, since all effects work on whole canvases.
    const int side = static_cast<int>(place.size * 1.5f) + 8;
    // The factor 1.5 leaves room for the square's diagonal, 1.41 times its side, at any turn, and
    // the 8 for the outline. Size 40 gives a tile of 68. The call below cannot split again, as a
    // tile is never more than twice its own side.
    if (side * 2 < canvas.getWidth() && side * 2 < canvas.getHeight()) {
        // The tile sits on whole pixels and the fraction stays in the place: x = 100.25 with side
        // 68 gives left = 66 and 34.25 inside the tile.
        const int left = static_cast<int>(std::floor(place.x)) - side / 2;
        const int top = static_cast<int>(std::floor(place.y)) - side / 2;
        Canvas tile(side, side);
        draw(tile, glyph,
             {place.x - static_cast<float>(left), place.y - static_cast<float>(top), place.size, place.turn}, material);
        canvas.place(tile, left, top);
        return;
    }
    const float outline = std::max(1.0f, place.size / 40);
    const float bevel = std::max(1.0f, place.size / 26);
    // The outline of the whole glyph comes first, so the layers cover its inner part.
    canvas.outline(glyphShape(canvas, glyph, place), outline, palette::INK.withAlpha(0.85f));
    for (const Layer& layer : find(glyph)) {
        const Mask shape = layerShape(canvas, layer, place);
        // Thin lines part the layers, but not below 40 pixels and not when one material is given
        // for all.
        if (!material && place.size >= 40) canvas.outline(shape, outline * 0.4f, palette::INK.withAlpha(0.5f));
        canvas.relief(shape, material ? *material : layer.material, bevel);
    }
}

}  // namespace

void readGlyphs(std::istream& input, const std::string& name) {
    std::vector<Layer>* layers = nullptr;
    int number = 0;
    for (std::string line; std::getline(input, line);) {
        ++number;
        if (line.empty() || line[0] == '#') continue;
        try {
            // A line without indent is a glyph's name, taken whole, and the indented lines after
            // it are its layers. Indented lines before the first name are skipped.
            if (line[0] != ' ') {
                layers = &book[line];
                // A name that comes again replaces the earlier drawing instead of adding to it.
                layers->clear();
            } else if (layers) {
                layers->push_back(parseLayer(line));
            }
        } catch (const std::invalid_argument& error) {
            throw std::runtime_error(name + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

Mask glyphShape(const Canvas& canvas, const std::string& glyph, const GlyphPlace& place) {
    // Joins the layers by taking them one after another from a full mask; the inverse of the rest
    // is what they cover together. A glyph without layers gives an empty mask.
    Mask outside(canvas.getWidth(), canvas.getHeight(), 1);
    for (const Layer& layer : find(glyph)) outside = outside - layerShape(canvas, layer, place);
    return outside.inverted();
}

void drawGlyph(Canvas& canvas, const std::string& glyph, const GlyphPlace& place) {
    draw(canvas, glyph, place, nullptr);
}

void drawGlyph(Canvas& canvas, const std::string& glyph, const GlyphPlace& place, const Material& material) {
    draw(canvas, glyph, place, &material);
}

}  // namespace artwork
