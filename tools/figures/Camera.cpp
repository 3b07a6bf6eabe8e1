#include "Camera.h"

#include <cstdint>

#include "Scene.h"

namespace figures {
namespace {

constexpr int SAMPLES = 2;  // a pixel's side
constexpr int TILE = 2;     // pixels
constexpr float SHADE_REACH = 0.35f;

/// What one ray of light has met.
struct Sample {
    float depth = FAR;
    Vector color;    ///< after lighting
    float room = 1;  ///< slow to measure and soft, so that the samples of a pixel share it
    const Solid* solid = nullptr;
};

/// The part of the scene behind one tile of the picture.
struct Window {
    Scene scene;         ///< what its rays can hit
    Scene surroundings;  ///< what may also shade the place that they hit
    float front = -FAR;
    float back = FAR;
};

class Photographer {
public:
    Photographer(const Solids& solids, const Camera& camera)
        : _solids(solids), _camera(camera), _sampleSize(1 / (camera.zoom * SAMPLES)) {
        const Turn view = turnBy({-camera.tilt, 0, 0});
        const Turn figure = turnBy({0, camera.yaw, 0});
        // Everything is turned before the camera, so that a ray simply runs along -z.
        for (Solid& solid : _solids) {
            const Turn turn = figure * solid.place.turn;
            solid.place = {view.back(figure * solid.place.at),
                           {view.back(turn.x), view.back(turn.y), view.back(turn.z)}};
        }
        _up = view.back({0, 1, 0});
        _scene = Scene(_solids);
        cropToFigure();
        _samples.resize(static_cast<size_t>(_width) * static_cast<size_t>(_height));
    }

    artwork::Image develop() {
        // One ray a pixel shows where the edges are; only they need the others.
        forEachTile([this](int left, int top) { exposeTile(left, top, false); });
        const std::vector<Sample> firstRays = _samples;
        forEachTile([&](int left, int top) {
            if (hasEdge(firstRays, left, top))
                exposeTile(left, top, true);
            else
                copyFirstRays(left, top);
        });
        artwork::Image image(_camera.width, _camera.height);
        for (int y = 0; y < _height / SAMPLES; y++) {
            for (int x = 0; x < _width / SAMPLES; x++) developPixel(x, y, image.at(_left + x, _top + y));
        }
        return image;
    }

private:
    /// Most of a frame is empty; only the part with the figure is looked at.
    void cropToFigure() {
        float left = FAR, right = -FAR, top = FAR, bottom = -FAR;
        for (const Member& member : _scene.getMembers()) {
            const float x = _camera.originX + member.middle.x * _camera.zoom;
            const float y = _camera.originY - member.middle.y * _camera.zoom;
            const float reach = member.reach * _camera.zoom + 2;
            left = std::min(left, x - reach), right = std::max(right, x + reach);
            top = std::min(top, y - reach), bottom = std::max(bottom, y + reach);
        }
        _left = static_cast<int>(std::clamp(left, 0.0f, static_cast<float>(_camera.width)));
        _top = static_cast<int>(std::clamp(top, 0.0f, static_cast<float>(_camera.height)));
        _width = (static_cast<int>(std::clamp(right, 0.0f, static_cast<float>(_camera.width))) - _left) * SAMPLES;
        _height = (static_cast<int>(std::clamp(bottom, 0.0f, static_cast<float>(_camera.height))) - _top) * SAMPLES;
        _width = std::max(_width, 0), _height = std::max(_height, 0);
        _camera.originX -= static_cast<float>(_left);
        _camera.originY -= static_cast<float>(_top);
    }

    template <typename Work>
    void forEachTile(Work work) const {
        for (int y = 0; y < _height; y += TILE * SAMPLES) {
            for (int x = 0; x < _width; x += TILE * SAMPLES) work(x, y);
        }
    }

    /// Calls with each sample of the tile, or with the first of each pixel.
    template <typename Work>
    void forEachSample(int left, int top, int step, Work work) const {
        for (int y = top; y < std::min(top + TILE * SAMPLES, _height); y += step) {
            for (int x = left; x < std::min(left + TILE * SAMPLES, _width); x += step) work(x, y);
        }
    }

    Vector toSpace(float x, float y) const {
        return {(x - _camera.originX * SAMPLES) * _sampleSize, (_camera.originY * SAMPLES - y) * _sampleSize, 0};
    }

    Window openWindow(Vector middle, float radius) const {
        Window window;
        for (const Member& member : _scene.getMembers()) {
            const float x = member.middle.x - middle.x, y = member.middle.y - middle.y;
            const float shadeReach = member.reach + radius + SHADE_REACH;
            if (x * x + y * y > shadeReach * shadeReach) continue;
            window.surroundings.add(member);
            const float reach = member.reach + radius + member.melt;
            if (x * x + y * y > reach * reach) continue;
            window.scene.add(member);
            window.front = std::max(window.front, member.middle.z + member.reach);
            window.back = std::min(window.back, member.middle.z - member.reach);
        }
        return window;
    }

    void exposeTile(int left, int top, bool withAllSamples) {
        constexpr float HALF = TILE * SAMPLES / 2.0f;
        Vector middle = toSpace(static_cast<float>(left) + HALF, static_cast<float>(top) + HALF);
        const float radius = 1.5f * HALF * _sampleSize;
        const Window window = openWindow(middle, radius);
        // One thick ray leads all others through the empty space before the figure.
        for (middle.z = window.front; middle.z > window.back;) {
            const float distance = window.scene.distance(middle) - radius;
            if (distance < radius / 2) break;
            middle.z -= distance;
        }
        forEachSample(left, top, withAllSamples ? 1 : SAMPLES, [&](int x, int y) {
            const bool isFirst = x % SAMPLES == 0 && y % SAMPLES == 0;
            if (withAllSamples && isFirst) return;
            Vector point = toSpace(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            point.z = middle.z;
            if (march(window, point)) expose(window, point, at(x - x % SAMPLES, y - y % SAMPLES), at(x, y));
        });
    }

    /// Moves the point along the ray to the first surface; false when there is none.
    bool march(const Window& window, Vector& point) const {
        const float close = 0.25f * _sampleSize;
        for (int step = 0; step < 60 && point.z > window.back; step++) {
            const float distance = window.scene.distance(point);
            if (distance < close) return true;
            point.z -= distance * 0.9f;
        }
        return false;
    }

    void expose(const Window& window, Vector point, const Sample& first, Sample& sample) const {
        constexpr float STEP = 0.012f;
        const Scene& scene = window.scene;
        const Touch touch = scene.touch(point);
        if (!touch.solid) return;
        const Vector normal = normalize({scene.distance(point + Vector{STEP, 0, 0}) - touch.distance,
                                         scene.distance(point + Vector{0, STEP, 0}) - touch.distance,
                                         scene.distance(point + Vector{0, 0, STEP}) - touch.distance});
        sample.room = first.solid == touch.solid ? first.room : measureRoom(window.surroundings, point, normal);
        sample.depth = -point.z;
        sample.solid = touch.solid;
        sample.color = light(touch, normal, sample.room);
    }

    /// Corners between bodies are dark: how much room is there in front of the surface?
    static float measureRoom(const Scene& surroundings, Vector point, Vector normal) {
        float room = 1;
        for (float away : {0.3f * SHADE_REACH, SHADE_REACH}) {
            room -= 0.45f * std::clamp(1 - surroundings.distance(point + normal * away) / away, 0.0f, 1.0f);
        }
        return room;
    }

    Vector light(const Touch& touch, Vector normal, float room) const {
        const Vector sun = normalize({-0.45f, 0.7f, 0.65f});
        constexpr Vector SUNLIGHT{1.0f, 0.95f, 0.86f}, SKY{0.42f, 0.46f, 0.62f}, EARTH{0.27f, 0.2f, 0.2f};
        const Surface& surface = touch.solid->surface;
        const float facing = dot(normal, sun);
        // Two soft steps between light and shadow, as a painter would lay them.
        const float lit = 0.55f * smooth(-0.12f, 0.25f, facing) + 0.45f * smooth(0.3f, 0.95f, facing);
        const float sky = 0.5f + 0.5f * dot(normal, _up);
        Vector color = touch.color * (SUNLIGHT * (lit * (0.6f + 0.4f * room)) + mix(EARTH, SKY, sky) * room);
        const Vector half = normalize(sun + Vector{0, 0, 1});
        const float polish = std::pow(std::max(dot(normal, half), 0.0f), 12 + 60 * surface.shine);
        const float rim = std::pow(1 - std::max(normal.z, 0.0f), 3.0f) * (0.3f + 0.7f * sky);
        color = color + mix(touch.color, {1, 1, 1}, 0.55f) * (surface.shine * 0.9f * polish + 0.22f * rim * room);
        if (surface.shine > 0.5f) {
            // Metal mirrors a bright sky above a dark land.
            const float mirror = smooth(-0.1f, 0.3f, dot(normal, _up) + 0.25f * normal.x);
            color = color * mix({0.72f, 0.7f, 0.72f}, {1.15f, 1.15f, 1.15f}, mirror);
        }
        return mix(color, touch.color * (0.9f + 0.4f * std::max(normal.z, 0.0f)), surface.glow);
    }

    static float smooth(float from, float to, float value) {
        const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
        return t * t * (3 - 2 * t);
    }

    bool hasEdge(const std::vector<Sample>& firstRays, int left, int top) const {
        const Sample& first = firstRays[index(left, top)];
        for (int y = top - SAMPLES; y <= top + TILE * SAMPLES; y += SAMPLES) {
            for (int x = left - SAMPLES; x <= left + TILE * SAMPLES; x += SAMPLES) {
                const int nearX = std::clamp(x, 0, _width - SAMPLES), nearY = std::clamp(y, 0, _height - SAMPLES);
                if (firstRays[index(nearX, nearY)].solid != first.solid) return true;
            }
        }
        return false;
    }

    void copyFirstRays(int left, int top) {
        if (!at(left, top).solid) return;
        forEachSample(left, top, 1, [this](int x, int y) { at(x, y) = at(x - x % SAMPLES, y - y % SAMPLES); });
    }

    /// How much of a line is drawn at a sample: full at the silhouette, finer where one body lies before another.
    float inkAt(int x, int y) const {
        const int reach = _camera.zoom * SAMPLES > 40 ? 2 : 1;
        const Sample& here = _samples[index(x, y)];
        float ink = 0;
        constexpr int AROUND[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}};
        for (const auto& step : AROUND) {
            const int nx = std::clamp(x + step[0] * reach, 0, _width - 1),
                      ny = std::clamp(y + step[1] * reach, 0, _height - 1);
            const Sample& there = _samples[index(nx, ny)];
            if (!there.solid) {
                ink = 1;
            } else if (there.depth < here.depth - 0.3f) {
                ink = std::max(ink, 0.75f);
            }
        }
        return ink;
    }

    void developPixel(int x, int y, uint8_t* pixel) const {
        Vector sum;
        float alpha = 0;
        for (int sy = y * SAMPLES; sy < (y + 1) * SAMPLES; sy++) {
            for (int sx = x * SAMPLES; sx < (x + 1) * SAMPLES; sx++) {
                const Sample& sample = _samples[index(sx, sy)];
                if (!sample.solid) continue;
                const float ink = inkAt(sx, sy) * (1 - sample.solid->surface.glow);
                sum = sum + mix(sample.color, sample.color * 0.22f + Vector{0.03f, 0.02f, 0.04f}, ink);
                alpha += 1;
            }
        }
        if (alpha == 0) return;
        const Vector color = sum * (1 / alpha);
        for (int c = 0; c < 3; c++) {
            const float value = c == 0 ? color.x : c == 1 ? color.y : color.z;
            pixel[c] = static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
        }
        pixel[3] = static_cast<uint8_t>(std::lround(alpha / (SAMPLES * SAMPLES) * 255));
    }

    size_t index(int x, int y) const {
        return static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x);
    }
    Sample& at(int x, int y) { return _samples[index(x, y)]; }

    Solids _solids;
    Scene _scene;
    Camera _camera;
    int _left = 0, _top = 0;      ///< of the part that is looked at, in pixels
    int _width = 0, _height = 0;  ///< its size, in samples
    float _sampleSize;
    std::vector<Sample> _samples;
    Vector _up;
};

}  // namespace

artwork::Image photograph(const Solids& solids, const Camera& camera) {
    return Photographer(solids, camera).develop();
}

}  // namespace figures
