/*
 * Renders solids by stepping rays through a distance field, all parallel to the z axis. The
 * constructor turns the solids into the camera's space and settles which part of the picture to
 * look at. develop() then fills the samples, going from large squares down to single pixels, and
 * lights what the rays hit. Only when all samples are there are they averaged into pixels, because
 * the outlines depend on neighbouring samples. Outdoors, the shadow on the ground is laid under
 * each finished pixel.
 */
#include "Camera.h"

#include <bit>
#include <cstdint>

#include "Scene.h"

namespace figures {
namespace {

constexpr int SAMPLES = 2;  // a pixel's side
constexpr float SHADE_REACH = 0.35f;
constexpr float LAMP_REACH = 0.7f;
// Points towards the sun, in the camera's space: left, up and to the viewer. The light therefore
// stays in place however the figure is turned.
const Vector SUN = normalize({-0.45f, 0.7f, 0.65f});

// What one ray of light has met.
struct Sample {
    // Grows away from the viewer, as it is the negated z of the hit.
    float depth = FAR;
    Vector color;  // after lighting
    const Solid* solid = nullptr;
};

// Works on its own copies of the solids and the camera, since both are changed on the way.
// `_lamps` points at members of `_scene`, so the scene must not be replaced once the lamps are
// collected.
class Photographer {
public:
    // With a zoom of 10 and 2 samples a side, a sample is 1 / 20 = 0.05 units wide.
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
        // The upward direction of the world as the tilted camera sees it; the light of the sky and
        // the plane of the ground both depend on it.
        _up = view.back({0, 1, 0});
        // Must follow the loop above, as the scene has to be built from the turned solids.
        _scene = Scene(_solids);
        if (_camera.isOutdoors) {
            prepareLight();
        } else {
            cropToFigure();
        }
        // Samples start without a solid, which stands for background. A ray that hits nothing just
        // leaves its sample alone.
        _samples.resize(static_cast<size_t>(_width) * static_cast<size_t>(_height));
    }

    artwork::Image develop() {
        // A power of two, so that halving ends at exactly one pixel: a part 96 pixels wide and 64
        // high starts with a square of 128. What sticks out is dropped by explore(). An empty part
        // gives 1, and explore() returns at once.
        const auto side = std::bit_ceil(static_cast<unsigned>(std::max(_width, _height) / SAMPLES));
        explore(0, 0, static_cast<int>(side), _scene, _scene, FAR);
        artwork::Image image(_camera.width, _camera.height);
        for (int y = 0; y < _height / SAMPLES; ++y) {
            for (int x = 0; x < _width / SAMPLES; ++x) {
                // The samples cover only the cropped part, so its corner is added here. Outdoors
                // nothing is cropped and the corner is (0, 0), which is why castShadow() can do
                // without it.
                developPixel(x, y, image.at(_left + x, _top + y));
                if (_camera.isOutdoors) castShadow(x, y, image.at(x, y));
            }
        }
        return image;
    }

private:
    void prepareLight() {
        _width = _camera.width * SAMPLES, _height = _camera.height * SAMPLES;
        for (const Member& member : _scene.getMembers()) {
            // Middle plus reach bounds each member, so no ray towards the sun has to be followed
            // further than this.
            _extent = std::max(_extent, length(member.middle) + member.reach);
            if (member.solid->surface.glow > 0.5f) _lamps.push_back(&member);
        }
    }

    // Most of a frame is empty; only the part with the figure is looked at.
    void cropToFigure() {
        // Starts inside out, so the first member sets all four edges. Without members, left ends
        // at the full width and right at 0; the negative size is raised to 0 below.
        float left = FAR, right = -FAR, top = FAR, bottom = -FAR;
        for (const Member& member : _scene.getMembers()) {
            const float x = _camera.originX + member.middle.x * _camera.zoom;
            const float y = _camera.originY - member.middle.y * _camera.zoom;
            // Two pixels more than needed make up for the rounding to whole pixels and leave empty
            // samples around the figure, by which inkAt() recognizes the silhouette.
            const float reach = member.reach * _camera.zoom + 2;
            left = std::min(left, x - reach), right = std::max(right, x + reach);
            top = std::min(top, y - reach), bottom = std::max(bottom, y + reach);
        }
        _left = static_cast<int>(std::clamp(left, 0.0f, static_cast<float>(_camera.width)));
        _top = static_cast<int>(std::clamp(top, 0.0f, static_cast<float>(_camera.height)));
        _width = (static_cast<int>(std::clamp(right, 0.0f, static_cast<float>(_camera.width))) - _left) * SAMPLES;
        _height = (static_cast<int>(std::clamp(bottom, 0.0f, static_cast<float>(_camera.height))) - _top) * SAMPLES;
        _width = std::max(_width, 0), _height = std::max(_height, 0);
        // From here on the origin is relative to the cropped part: 32 becomes 22 if 10 columns are
        // cut off at the left.
        _camera.originX -= static_cast<float>(_left);
        _camera.originY -= static_cast<float>(_top);
    }

    // Takes samples, not pixels, and flips y, which runs down in the picture and up in space. With
    // zoom 10 and origin 32, sample 84 lies at (84 - 64) * 0.05 = 1 unit.
    Vector toSpace(float x, float y) const {
        return {(x - _camera.originX * SAMPLES) * _sampleSize, (_camera.originY * SAMPLES - y) * _sampleSize, 0};
    }

    // Looks at a square of the picture, and then at its quarters, down to single pixels. Each level knows better what
    // is there and how far the rays can go at once; most squares turn out to be empty early.
    void explore(int left, int top, int side, const Scene& outer, const Scene& outerSurroundings, float front) {
        if (left * SAMPLES >= _width || top * SAMPLES >= _height) return;
        const float half = static_cast<float>(side * SAMPLES) / 2;
        Vector middle = toSpace(static_cast<float>(left * SAMPLES) + half, static_cast<float>(top * SAMPLES) + half);
        // A little more than the square root of 2, so that the ball around the middle holds the
        // whole square, corners included. No ray of the square can then meet a surface that the
        // ball has not reached.
        const float radius = 1.42f * half * _sampleSize;
        const Scene scene = outer.around(middle, radius);
        middle.z = std::min(front, scene.getFront());
        // Moves the ball back by the free space around it. When that falls below half its radius,
        // the smaller balls of the quarters get on faster. A ball that passes the back of the
        // scene proves the square empty.
        while (true) {
            if (middle.z <= scene.getBack()) return;
            const float distance = scene.distance(middle) - radius;
            if (distance < radius / 2) break;
            middle.z -= distance;
        }
        if (side == 1) return exposePixel(left * SAMPLES, top * SAMPLES, scene, outerSurroundings, middle.z);

        constexpr int SMALL = 8;  // from here on, looking for what casts shade costs more than it saves
        const Scene narrowed = side >= SMALL ? outerSurroundings.around(middle, radius + SHADE_REACH) : Scene();
        // Small squares pass on what the last large one found. `narrowed` must outlive the calls
        // below, as they hold a reference to it.
        const Scene& surroundings = side >= SMALL ? narrowed : outerSurroundings;
        const int step = side / 2;
        for (int quarter = 0; quarter < 4; ++quarter) {
            explore(left + quarter % 2 * step, top + quarter / 2 * step, step, scene, surroundings, middle.z);
        }
    }

    void exposePixel(int left, int top, const Scene& scene, const Scene& surroundings, float front) {
        for (int i = 0; i < SAMPLES * SAMPLES; ++i) {
            const int x = left + i % SAMPLES, y = top + i / SAMPLES;
            Vector point = toSpace(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            point.z = front;
            const Touch touch = march(scene, point);
            if (!touch.solid) continue;
            // The samples of a pixel share its light; only what they hit may differ.
            const Sample* twin = nullptr;
            // Looks only at samples already exposed in this pixel. If all four hit one solid,
            // light() runs once; at a border between two solids, it runs twice.
            for (int j = 0; j < i && !twin; ++j) {
                const Sample& other = at(left + j % SAMPLES, top + j / SAMPLES);
                if (other.solid == touch.solid) twin = &other;
            }
            at(x, y) = {-point.z, twin ? twin->color : light(touch, scene, surroundings, point), touch.solid};
        }
    }

    // Moves the point along the ray to the first surface, and says whose that is.
    Touch march(const Scene& scene, Vector& point) const {
        const float close = 0.5f * _sampleSize;
        // A ray that grazes a surface gets ever shorter steps; after 40 it counts as a miss.
        for (int step = 0; step < 40 && point.z > scene.getBack(); ++step) {
            const Touch touch = scene.touch(point);
            if (touch.distance < close) return touch;
            point.z -= touch.distance;
        }
        return {};
    }

    // Corners between bodies are dark: how much room is there in front of the surface?
    static float measureRoom(const Scene& surroundings, Vector point, Vector normal) {
        float room = 1;
        for (float away : {0.3f * SHADE_REACH, SHADE_REACH}) {
            room -= 0.45f * std::clamp(1 - surroundings.distance(point + normal * away) / away, 0.0f, 1.0f);
        }
        return room;
    }

    // 0 in the shadow of other solids, 1 in the open.
    float measureSunshine(Vector point) const {
        constexpr float SOFTNESS = 14;
        // A solid dims the sun only where SOFTNESS * distance / way is below 1, so closer to the
        // ray than way / 14. As `way` stays below `_extent`, anything further off than `_extent` /
        // 14 can be left out.
        const Scene shade = _scene.along(point, SUN, _extent / SOFTNESS);
        float sunshine = 1;
        for (float way = 0.02f; way < _extent && sunshine > 0.02f;) {
            const float distance = shade.distance(point + SUN * way);
            // The narrowest passage decides, and counts for less the further away it is: 0.025
            // units of space at a way of 0.7 let half of the light through.
            sunshine = std::min(sunshine, SOFTNESS * distance / way);
            // The least step keeps the ray going where it skims a surface and the distance is
            // close to 0.
            way += std::max(distance, 0.03f);
        }
        return std::max(sunshine, 0.0f);
    }

    Vector collectLampLight(Vector point, Vector normal) const {
        Vector sum;
        for (const Member* lamp : _lamps) {
            const Vector way = lamp->middle - point;
            const float distance = std::max(length(way) - lamp->reach, 0.0f);
            if (distance >= LAMP_REACH) continue;
            // Fades with the square: halfway through the reach, a quarter of the light is left.
            const float near = 1 - distance / LAMP_REACH;
            // Between 0.2 and 1, so even a side turned away from the lamp gets a little of its
            // glow.
            const float facing = 0.6f + 0.4f * dot(normalize(way), normal);
            sum = sum + lamp->solid->surface.color * (0.55f * near * near * facing);
        }
        return sum;
    }

    // Darkens what lies on the ground beside the figure.
    void castShadow(int x, int y, uint8_t* pixel) const {
        constexpr float DARKNESS = 0.46f, FADE = 24;
        constexpr uint8_t SHADE[] = {18, 20, 40};
        if (pixel[3] == 255) return;
        Vector point = toSpace(static_cast<float>((x + 0.5f) * SAMPLES), static_cast<float>((y + 0.5f) * SAMPLES));
        // The ground is the plane through the origin at right angles to `_up`. The tilt leaves
        // `_up` without an x part, so y * up.y + z * up.z = 0 gives z.
        point.z = -point.y * _up.y / _up.z;
        const float room = std::clamp(_scene.distance(point) / SHADE_REACH, 0.0f, 1.0f);
        // A shadow that is longer than the picture fades out before its edge.
        const auto edge = static_cast<float>(std::min({x, y, _camera.width - 1 - x, _camera.height - 1 - y}));
        // In full sun, open ground gets no shade, while ground that touches the figure still gets
        // half of DARKNESS, 0.23, which makes the figure stand firmly.
        const float shadow = DARKNESS * smooth(0, FADE, edge) * (1 - measureSunshine(point) * (0.5f + 0.5f * room));
        const float cover = static_cast<float>(pixel[3]) / 255;
        const float alpha = cover + (1 - cover) * shadow;
        if (alpha <= 0) return;
        for (int c = 0; c < 3; ++c) {
            // The figure lies over the shade, and the colour is weighted by its share of the
            // alpha: a cover of 0.5 over a shadow of 0.4 gives alpha 0.7, of which 0.5 / 0.7 = 71
            // % is the figure's colour.
            const float mixed = std::lerp(static_cast<float>(SHADE[c]), static_cast<float>(pixel[c]), cover / alpha);
            pixel[c] = static_cast<uint8_t>(std::lround(mixed));
        }
        pixel[3] = static_cast<uint8_t>(std::lround(alpha * 255));
    }

    Vector light(const Touch& touch, const Scene& scene, const Scene& surroundings, Vector point) const {
        constexpr float STEP = 0.012f;
        // The distance grows fastest along the normal. The distance already known at the point
        // serves for all three differences, and normalizing makes a division by STEP needless.
        const Vector normal = normalize({scene.distance(point + Vector{STEP, 0, 0}) - touch.distance,
                                         scene.distance(point + Vector{0, STEP, 0}) - touch.distance,
                                         scene.distance(point + Vector{0, 0, STEP}) - touch.distance});
        return light(touch, normal, point, measureRoom(surroundings, point, normal));
    }

    Vector light(const Touch& touch, Vector normal, Vector point, float room) const {
        constexpr Vector SUNLIGHT{1.0f, 0.95f, 0.86f}, SKY{0.42f, 0.46f, 0.62f}, EARTH{0.27f, 0.2f, 0.2f};
        const Surface& surface = touch.solid->surface;
        const float facing = dot(normal, SUN);
        // Two soft steps between light and shadow, as a painter would lay them.
        float lit = 0.55f * smooth(-0.12f, 0.25f, facing) + 0.45f * smooth(0.3f, 0.95f, facing);
        // A side turned away from the sun skips the costly ray. The start is lifted off the
        // surface, or the solid would shade itself.
        if (_camera.isOutdoors && lit > 0) lit *= measureSunshine(point + normal * 0.03f);
        const float sky = 0.5f + 0.5f * dot(normal, _up);
        const Vector paint = touch.color * touch.solid->toneAt(point, normal);
        Vector color = paint * (SUNLIGHT * (lit * (0.6f + 0.4f * room)) + mix(EARTH, SKY, sky) * room +
                                collectLampLight(point, normal));
        // Without perspective the viewer is in direction +z from every point, so the direction of
        // the highlight is the same for the whole picture.
        const Vector half = normalize(SUN + Vector{0, 0, 1});
        const float polish = std::pow(std::max(dot(normal, half), 0.0f), 12 + 60 * surface.shine);
        // Grows where the surface turns away from the viewer and is 0 where it faces him.
        const float rim = std::pow(1 - std::max(normal.z, 0.0f), 3.0f) * (0.3f + 0.7f * sky);
        color = color + mix(touch.color, {1, 1, 1}, 0.55f) * (surface.shine * 0.9f * polish + 0.22f * rim * room);
        if (surface.shine > 0.5f) {
            // Metal mirrors a bright sky above a dark land.
            const float mirror = smooth(-0.1f, 0.3f, dot(normal, _up) + 0.25f * normal.x);
            color = color * mix({0.72f, 0.7f, 0.72f}, {1.15f, 1.15f, 1.15f}, mirror);
        }
        // At full glow, light and shade no longer matter: the solid shows its own colour, a bit
        // brighter towards the viewer.
        return mix(color, touch.color * (0.9f + 0.4f * std::max(normal.z, 0.0f)), surface.glow);
    }

    // How much of a line is drawn at a sample: full at the silhouette, finer where one body lies before another.
    float inkAt(int x, int y) const {
        // Above a zoom of 20 the line is two samples wide, so that it does not look thin on large
        // figures.
        const int reach = _camera.zoom * SAMPLES > 40 ? 2 : 1;
        const Sample& here = _samples[index(x, y)];
        float ink = 0;
        constexpr int AROUND[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}};
        for (const auto& step : AROUND) {
            // Beyond the edge a sample is compared with one inside, often itself, so a figure cut
            // off by the picture gets no line along the cut.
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
        for (int sy = y * SAMPLES; sy < (y + 1) * SAMPLES; ++sy) {
            for (int sx = x * SAMPLES; sx < (x + 1) * SAMPLES; ++sx) {
                const Sample& sample = _samples[index(sx, sy)];
                if (!sample.solid) continue;
                const float ink = inkAt(sx, sy) * (1 - sample.solid->surface.glow);
                sum = sum + mix(sample.color, sample.color * 0.22f + Vector{0.03f, 0.02f, 0.04f}, ink);
                alpha += 1;
            }
        }
        if (alpha == 0) return;
        // Divided by the samples that were hit, not by all four, so the background does not darken
        // the edge. Its share goes into alpha: three of four hits give 191.
        const Vector color = sum * (1 / alpha);
        for (int c = 0; c < 3; ++c) {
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
    int _left = 0, _top = 0;      // of the part that is looked at, in pixels
    int _width = 0, _height = 0;  // its size, in samples
    float _sampleSize;
    std::vector<Sample> _samples;
    Vector _up;
    std::vector<const Member*> _lamps;
    float _extent = 0;  // how far the scene reaches from its origin
};

}  // namespace

artwork::Image photograph(const Solids& solids, const Camera& camera) {
    return Photographer(solids, camera).develop();
}

}  // namespace figures
