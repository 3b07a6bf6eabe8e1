/*
 * Collects quads and triangle lists into batches that are drawn with one call each. Each addition
 * is summed up as a Shape, `choose` finds a batch for it or has `open` start one, and `place`
 * appends its vertices. A coarse grid of touched cells keeps the order of drawing right when a
 * shape joins an earlier batch. Cells and pixel fits are measured against the view, so `setView`
 * has to come before the first shape.
 */
#include "engine/render/Batches.h"

#include <algorithm>
#include <cassert>
#include <cmath>

namespace engine {
namespace {

// Picture numbers start at 0, so no picture can be taken for this.
constexpr float PLAIN_COLOR = -1;

// `a` times `b` / 255, rounded.
uint8_t multiply(unsigned a, unsigned b) {
    // Divides by 255 without a division: 255 * 255 gives 65153, plus its upper part 254 is 65407,
    // and the shift leaves 255.
    const unsigned product = a * b + 128;
    return static_cast<uint8_t>((product + (product >> 8)) >> 8);
}

// Upright, in one colour: such a quad can be cut without the graphics unit's help.
bool canBeCut(const Vertex (&q)[4]) {
    // Equal colours are required because `cut` works out only new places in the picture, and
    // unequal sides because it divides by width and height.
    return q[0].x == q[2].x && q[1].x == q[3].x && q[0].y == q[1].y && q[2].y == q[3].y && q[0].color == q[1].color &&
           q[0].color == q[2].color && q[0].color == q[3].color && q[0].x != q[1].x && q[0].y != q[2].y;
}

void cut(Vertex (&quad)[4], const Rect& clip) {
    // The corners are overwritten one by one, while the later ones still need the old values. With
    // x from 0 to 100 and u from 0 to 1, a clip starting at 25 moves the left corners to x 25 and
    // u 0.25. A quad wholly outside shrinks to no area.
    const Vertex whole[4] = {quad[0], quad[1], quad[2], quad[3]};
    for (Vertex& corner : quad) {
        corner.x = std::clamp(corner.x, clip.minX(), clip.maxX());
        corner.y = std::clamp(corner.y, clip.minY(), clip.maxY());
        const float right = (corner.x - whole[0].x) / (whole[1].x - whole[0].x);
        const float up = (corner.y - whole[0].y) / (whole[2].y - whole[0].y);
        corner.u = whole[0].u + (whole[1].u - whole[0].u) * right + (whole[2].u - whole[0].u) * up;
        corner.v = whole[0].v + (whole[1].v - whole[0].v) * right + (whole[2].v - whole[0].v) * up;
    }
}

bool isWhole(float number) {
    // Adding this much leaves no room for a fraction.
    constexpr float NO_FRACTION = 3 << 22;
    // The sum lies where neighbouring floats are 1 apart, so 7.3 comes back as 7 and differs by
    // 0.3. This holds up to about four million either way, and only if the compiler may not
    // reorder float sums.
    constexpr float NEARLY = 0.01f;
    return std::abs(number - ((number + NO_FRACTION) - NO_FRACTION)) < NEARLY;
}

}  // namespace

// Needs at least one vertex.
Bounds::Bounds(std::span<const Vertex> vertices)
    : left(vertices[0].x), bottom(vertices[0].y), right(left), top(bottom) {
    for (const Vertex& vertex : vertices.subspan(1)) {
        left = std::min(left, vertex.x);
        right = std::max(right, vertex.x);
        bottom = std::min(bottom, vertex.y);
        top = std::max(top, vertex.y);
    }
}

void Coverage::add(const Cells& cells) {
    // Both end rows are included and must lie within the grid, which `getCells` ensures by
    // clamping.
    for (int row = cells.bottom; row <= cells.top; ++row) _rows[row] |= cells.columns;
}

// Shapes that merely share a cell count as overlapping. That may cost a draw call but keeps the
// order.
bool Coverage::overlaps(const Cells& cells) const {
    for (int row = cells.bottom; row <= cells.top; ++row) {
        if (_rows[row] & cells.columns) return true;
    }
    return false;
}

// For a picture that is not there the result is `pictureCount`, which is also the next free place;
// callers rely on both meanings.
int Batch::findPicture(const Texture* texture) const {
    int number = 0;
    while (number < pictureCount && pictures[number].get() != texture) ++number;
    return number;
}

// What is to be drawn, as far as the choice of its batch goes.
struct Batches::Shape {
    Texture* texture;
    Blend blend;
    Shader* shader;
    Rect scissor;
    size_t corners;
    float area;
    Coverage::Cells cells;

    // Compares what holds for a whole draw call. Additive shapes look for an Alpha batch, since
    // `open` stores them as that.
    bool matches(const Batch& batch) const {
        const Blend common = blend == Blend::Additive ? Blend::Alpha : blend;
        return batch.blend == common && batch.shader.get() == shader && batch.scissor == scissor &&
               batch.vertices.size() + corners <= MAXIMUM_VERTICES;
    }
};

void Batches::setView(Rect area, Vec2 pixelsPerPoint) {
    _area = area;
    _pixelsPerPoint = pixelsPerPoint;
}

// Lets go of shaders and pictures but keeps the vertex memory for `open` to reuse. `_opened`
// stays, so batches count on through the frame even if it is cleared midway.
void Batches::clear() {
    for (Batch& batch : std::span(_batches).first(_count)) {
        batch.shader = nullptr;
        batch.pictures.fill(nullptr);
    }
    _count = 0;
}

Coverage::Cells Batches::getCells(const Bounds& bounds) const {
    const auto cell = [](float distance, float length) {
        // What lies outside the view is counted in the cells at its edge.
        return static_cast<int>(std::clamp(distance * Coverage::SIDE / length, 0.0f, Coverage::SIDE - 1.0f));
    };
    const int left = cell(bounds.left - _area.minX(), _area.size.width);
    const int right = cell(bounds.right - _area.minX(), _area.size.width);
    // Sets the bits from left to right inclusive: 10 and 20 give bits 10 to 20. With right at 63
    // the first term overflows to 0, and the unsigned subtraction still leaves the correct bits.
    return {cell(bounds.bottom - _area.minY(), _area.size.height), cell(bounds.top - _area.minY(), _area.size.height),
            (uint64_t{2} << right) - (uint64_t{1} << left)};
}

// Each picture of a batch costs a look-up for all its pixels where the graphics unit is slow or missing. So large areas
// do not share a batch with other pictures, as long as the frame has draw calls to spare.
bool Batches::isCheapIn(const Batch& batch, const Shape& shape) const {
    constexpr int SPARE_BATCHES = 10;
    // In a view of 960 by 640, shapes above 9600 square points are large for the first ten
    // batches, and later only those above 153600.
    const float large = _area.size.width * _area.size.height / (_opened < SPARE_BATCHES ? 64 : 4);
    if (!shape.texture) return batch.pictureCount == 0 || shape.area <= large;
    const int number = batch.findPicture(shape.texture);
    if (number < batch.pictureCount) return batch.pictureCount == 1 || shape.area <= large;
    // A shape with its own shader never brings a further picture into a batch.
    if (shape.shader || number == MAXIMUM_PICTURES) return false;
    // The batch's area counts too, because a new picture makes the pixels already in it dearer as
    // well.
    return shape.area <= large && batch.area <= large;
}

Batch& Batches::choose(const Shape& shape) {
    // Goes from the newest batch to the oldest. Joining is tried before the overlap test, since a
    // shape added to a batch is drawn after all that is in it. An overlap ends the search: in any
    // older batch the shape would end up beneath.
    for (size_t i = _count; i-- > 0;) {
        Batch& batch = _batches[i];
        const bool hasPicture = !shape.texture || batch.findPicture(shape.texture) < batch.pictureCount;
        if (hasPicture && shape.matches(batch) && isCheapIn(batch, shape)) return batch;
        if (batch.coverage.overlaps(shape.cells)) break;
    }
    // No batch with the right picture was found. The last one can take a new picture without harm
    // to the order, as nothing is drawn after it.
    if (_count > 0) {
        Batch& last = _batches[_count - 1];
        if (shape.matches(last) && isCheapIn(last, shape)) return last;
    }
    return open(shape);
}

Batch& Batches::open(const Shape& shape) {
    // Growing may move the batches, so references to them do not outlast this call.
    if (_count == _batches.size()) _batches.emplace_back();
    Batch& batch = _batches[_count++];
    ++_opened;
    batch.blend = shape.blend == Blend::Additive ? Blend::Alpha : shape.blend;
    batch.shader = shape.shader;
    batch.scissor = shape.scissor;
    batch.vertices.clear();
    batch.indices.clear();
    batch.pictureCount = 0;
    batch.hasPlainColor = batch.isTinted = batch.isResized = false;
    batch.area = 0;
    batch.coverage.clear();
    return batch;
}

// Whether each pixel of the picture falls on one of the view's, be it mirrored or turned by a right angle.
bool Batches::fitsPixels(const Vertex (&quad)[4], const Texture& texture) const {
    const Vec2 picture{static_cast<float>(texture.getPixelsWide()), static_cast<float>(texture.getPixelsHigh())};
    const auto isSide = [&](const Vertex& from, const Vertex& to) {
        constexpr float NEARLY = 0.01f;
        const float x = std::abs(to.x - from.x) * _pixelsPerPoint.x;
        const float y = std::abs(to.y - from.y) * _pixelsPerPoint.y;
        const float u = std::abs(to.u - from.u) * picture.x;
        const float v = std::abs(to.v - from.v) * picture.y;
        // A side must run along one axis in both view and picture and be equally long in both. At
        // 2 pixels a point, 50 points are 100 pixels, which fits half of a picture 200 pixels
        // wide.
        return std::min(x, y) < NEARLY && std::min(u, v) < NEARLY && std::abs(x + y - u - v) < NEARLY;
    };
    const Vertex& corner = quad[0];
    return isSide(corner, quad[1]) && isSide(corner, quad[2]) &&
           isWhole((corner.x - _area.minX()) * _pixelsPerPoint.x) &&
           isWhole((corner.y - _area.minY()) * _pixelsPerPoint.y) && isWhole(corner.u * picture.x) &&
           isWhole(corner.v * picture.y);
}

void Batches::place(Batch& batch, const Shape& shape, std::span<const Vertex> vertices,
                    std::span<const uint16_t> indices) {
    float picture = PLAIN_COLOR;
    if (shape.texture) {
        const int number = batch.findPicture(shape.texture);
        // There is a free place here, because `isCheapIn` turns down a new picture when all are
        // taken.
        if (number == batch.pictureCount) batch.pictures[batch.pictureCount++] = shape.texture;
        picture = static_cast<float>(number);
    } else {
        batch.hasPlainColor = true;
    }

    // The shape's indices count from its own first vertex and are shifted by this: a second quad's
    // 0, 1, 2 become 4, 5, 6.
    const size_t first = batch.vertices.size();
    // Adding light is covering without opacity of one's own, so both share a batch.
    const bool addsLight = shape.blend == Blend::Additive;
    batch.isTinted |= addsLight;
    for (const Vertex& vertex : vertices) {
        Color4B color = vertex.color;
        batch.isTinted |= color != Color4B();
        if (color.a != 255) {
            color.r = multiply(color.r, color.a);
            color.g = multiply(color.g, color.a);
            color.b = multiply(color.b, color.a);
        }
        // Only after the multiplication, which needs the real opacity; otherwise the light would
        // turn black.
        if (addsLight) color.a = 0;
        batch.vertices.push_back({vertex.x, vertex.y, vertex.u, vertex.v, color, picture});
    }
    for (const uint16_t index : indices) {
        assert(index < vertices.size());
        batch.indices.push_back(static_cast<uint16_t>(first + index));
    }
    batch.area += shape.area;
    batch.coverage.add(shape.cells);
}

void Batches::addQuad(Texture* texture, const Vertex (&corners)[4], Blend blend, Shader* shader, const Rect* clip) {
    static constexpr std::array<uint16_t, 6> TRIANGLES{0, 1, 2, 1, 3, 2};
    // A quad cut here needs no scissor and can therefore share a batch with unclipped shapes.
    const bool isCut = clip && canBeCut(corners);
    // Measured before the cut, so area and cells may exceed what is drawn; this can only prevent
    // joins, not spoil the order.
    const Bounds bounds(corners);
    const Shape shape{texture, blend, shader, clip && !isCut ? *clip : Rect(), 4, bounds.getArea(), getCells(bounds)};
    Batch& batch = choose(shape);
    if (texture && !batch.isResized) batch.isResized = !fitsPixels(corners, *texture);
    if (isCut) {
        Vertex rest[4] = {corners[0], corners[1], corners[2], corners[3]};
        cut(rest, *clip);
        place(batch, shape, rest, TRIANGLES);
    } else {
        place(batch, shape, corners, TRIANGLES);
    }
}

void Batches::addTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                           Blend blend, Shader* shader, const Rect* clip) {
    const Bounds bounds(vertices);
    const Shape shape{texture,          blend,           shader, clip ? *clip : Rect(), vertices.size(),
                      bounds.getArea(), getCells(bounds)};
    Batch& batch = choose(shape);
    // Textured triangles count as resized without a test of their pixels.
    batch.isResized |= texture != nullptr;
    place(batch, shape, vertices, indices);
}

}  // namespace engine
