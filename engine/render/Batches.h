#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"

namespace engine {

inline constexpr int MAXIMUM_PICTURES = 8;

// A corner as the graphics unit gets it: premultiplied, with the number of its picture within the batch.
struct PlacedVertex {
    float x, y;
    float u, v;
    Color4B color;
    float picture;
};

struct Bounds {
    float left, bottom, right, top;

    explicit Bounds(std::span<const Vertex> vertices);
    // Whether nothing of a shape can be seen there; a place that is no number counts as outside.
    bool isOutside(const Rect& rect) const {
        return !(left < rect.maxX() && right > rect.minX() && bottom < rect.maxY() && top > rect.minY());
    }
    bool isInside(const Rect& rect) const {
        return left >= rect.minX() && right <= rect.maxX() && bottom >= rect.minY() && top <= rect.maxY();
    }
    float getArea() const { return (right - left) * (top - bottom); }
};

// Which parts of the view were drawn on, roughly: a bit for each cell of a grid.
class Coverage {
public:
    static constexpr int SIDE = 64;
    struct Cells {
        int bottom, top;
        uint64_t columns;
    };

    void clear() { _rows.fill(0); }
    void add(const Cells& cells);
    bool overlaps(const Cells& cells) const;

private:
    std::array<uint64_t, SIDE> _rows{};
};

// What one draw call draws.
struct Batch {
    Blend blend = Blend::Alpha;
    RefPtr<Shader> shader;
    // The rectangle that the graphics unit itself must clip to; an empty one is no clip.
    Rect scissor;

    std::vector<PlacedVertex> vertices;
    std::vector<uint16_t> indices;
    std::array<RefPtr<Texture>, MAXIMUM_PICTURES> pictures;
    int pictureCount = 0;

    // What the shapes need for each pixel; whatever none of them needs spares the graphics unit some work.
    bool hasPlainColor = false;
    bool isTinted = false;
    bool isResized = false;

    // How many square points the shapes cover; what lies twice counts twice.
    float area = 0;
    Coverage coverage;

    int findPicture(const Texture* texture) const;
};

// Sorts what is drawn into batches. A later shape may join an earlier batch when nothing between them lies under it, so
// that the rows of a table take one call for all panels and one for all texts.
class Batches {
public:
    void setView(Rect area, Vec2 pixelsPerPoint);
    // The first batches of a frame may be as small as is cheapest to draw, later ones are joined harder.
    void beginFrame() { _opened = 0; }

    // Adds a rectangle to a batch. `clip` is null where nothing needs clipping.
    void addQuad(Texture* texture, const Vertex (&corners)[4], Blend blend, Shader* shader, const Rect* clip);
    void addTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                      Blend blend, Shader* shader, const Rect* clip);

    std::span<const Batch> get() const { return std::span(_batches).first(_count); }
    void clear();

private:
    struct Shape;
    Batch& choose(const Shape& shape);
    Batch& open(const Shape& shape);
    bool isCheapIn(const Batch& batch, const Shape& shape) const;
    Coverage::Cells getCells(const Bounds& bounds) const;
    bool fitsPixels(const Vertex (&quad)[4], const Texture& texture) const;
    void place(Batch& batch, const Shape& shape, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // The batches are kept from frame to frame, so that a quiet frame needs no new memory.
    std::vector<Batch> _batches;
    size_t _count = 0;
    int _opened = 0;
    Rect _area;
    Vec2 _pixelsPerPoint;
};

}  // namespace engine
