#include "Studio.h"

#include <fstream>

namespace figures {
namespace {

constexpr int FRAMES = 9;      // of every movement
constexpr int DIRECTIONS = 5;  // from away to towards us; the game mirrors the others

// Pictures have 2 pixels a design point.
constexpr Camera PORTRAIT{.width = 76, .height = 78, .zoom = 52, .originX = 38, .originY = 43, .tilt = 6};
constexpr Camera THING{.width = 64, .height = 64, .originX = 32, .originY = 32, .tilt = 0};
// The feet are in the middle of a frame, because that is where the game puts them.
constexpr Camera FRONT{.width = 600, .height = 600, .zoom = 88, .originX = 300, .originY = 300, .tilt = 10};
constexpr Camera ON_MAP{.width = 320, .height = 320, .zoom = 36, .originX = 160, .originY = 160, .tilt = 32};

/// Moves and zooms the camera so that the things just fill the picture.
Camera fit(const Solids& solids, Camera camera) {
    constexpr float MARGIN = 2;
    Camera test = camera;
    test.zoom = static_cast<float>(camera.width) / 6;
    const artwork::Frame seen = artwork::trimFrame("", photograph(solids, test));
    const float width = static_cast<float>(seen.image.width) - 2, height = static_cast<float>(seen.image.height) - 2;
    const float scale = std::min((static_cast<float>(camera.width) - 2 * MARGIN) / width,
                                 (static_cast<float>(camera.height) - 2 * MARGIN) / height);
    const float middleX = static_cast<float>(seen.offsetX) + 1 + width / 2 - test.originX;
    const float middleY = static_cast<float>(seen.offsetY) + 1 + height / 2 - test.originY;
    camera.zoom = test.zoom * scale;
    camera.originX = static_cast<float>(camera.width) / 2 - middleX * scale;
    camera.originY = static_cast<float>(camera.height) / 2 - middleY * scale;
    return camera;
}

}  // namespace

std::vector<std::function<void()>> Studio::plan(const Role& role) const {
    using std::to_string;
    const std::string& n = role.number;
    std::vector<std::function<void()>> pictures;
    if (role.kind == "item") {
        pictures.push_back([&, n] { takeThing(role, "item/item_" + n + ".png"); });
    } else if (role.kind == "fring") {
        pictures.push_back([&, n] { takeThing(role, "fring/fring_thumb_" + n + ".png"); });
    } else {
        const bool isHero = role.kind == "skin";
        const std::string name = (isHero ? "character_" : "monster_") + n;
        const std::string start = role.kind + "/" + n + "/" + name;
        pictures.push_back([&, start] { takePortrait(role, start + "_thumb.png"); });
        if (isHero) pictures.push_back([&, start] { takeFrontSheet(role, start + "_front_wait"); });
        for (size_t i = 0; i < role.moves.size(); i++) {
            pictures.push_back([&, start, name, i] {
                takeMapSheet(role, role.moves[i], name, start + "_pack(" + to_string(i) + ")");
            });
        }
        pictures.push_back([&, n] { writePackData(role, role.kind + "/" + n + "/packData.json"); });
    }
    return pictures;
}

Solids Studio::pose(const Role& role, const std::string& movement, float moment) const {
    Solids solids =
        build(_book.getModel(role.model), _book.getPose(role.style, movement, moment), role.colors, _book.getColors());
    const Place turned{{}, turnBy(role.turn)};
    for (Solid& solid : solids) solid.place = turned * solid.place;
    return solids;
}

/// Head and shoulders, for face buttons.
void Studio::takePortrait(const Role& role, const std::string& path) const {
    const Model& model = _book.getModel(role.model);
    const int head = model.findBone("head");
    const Pose pose = _book.getPose(role.style, "wait", 0);
    const Vector target = (head < 0 ? Vector{} : placeBones(model, pose)[static_cast<size_t>(head)].at) + role.look;
    Camera camera = PORTRAIT;
    camera.zoom *= role.zoom;
    Solids solids = this->pose(role, "wait", 0);
    for (Solid& solid : solids) solid.place.at = solid.place.at - turnBy(role.turn) * (target + Vector{0, 0.45f, 0});
    writeImage(photograph(solids, camera), _folder / path);
}

void Studio::takeThing(const Role& role, const std::string& path) const {
    const Solids solids = pose(role, "wait", 0);
    Camera camera = fit(solids, THING);
    const float middle = THING.originX;
    camera.originX = middle + (camera.originX - middle - role.look.x * camera.zoom) * role.zoom;
    camera.originY = middle + (camera.originY - middle + role.look.y * camera.zoom) * role.zoom;
    camera.zoom *= role.zoom;
    writeImage(photograph(solids, camera), _folder / path);
}

void Studio::takeFrontSheet(const Role& role, const std::string& path) const {
    std::vector<artwork::Frame> frames;
    film(role, "wait", FRONT, std::filesystem::path(path).filename(), frames);
    writeAtlas(frames, _folder / path);
}

/// The figure on the map, from all sides.
void Studio::takeMapSheet(const Role& role, const std::string& move, const std::string& prefix,
                          const std::string& path) const {
    std::vector<artwork::Frame> frames;
    for (int direction = 0; direction < DIRECTIONS; direction++) {
        Camera camera = ON_MAP;
        camera.yaw = static_cast<float>(DIRECTIONS - 1 - direction) * 45;
        film(role, move, camera, prefix + "_" + move + "_" + std::to_string(direction), frames);
    }
    writeAtlas(frames, _folder / path);
}

void Studio::film(const Role& role, const std::string& move, const Camera& camera, const std::string& prefix,
                  std::vector<artwork::Frame>& frames) const {
    const bool isSwing = _book.getMovement(role.style, move).isSwing();
    const size_t first = frames.size();
    for (int i = 0; i < FRAMES; i++) {
        const std::string name = prefix + "_000" + std::to_string(i + 1) + ".png";
        if (isSwing && i > FRAMES / 2) {
            frames.push_back(frames[first + static_cast<size_t>(FRAMES - i)]);
            frames.back().name = name;
        } else {
            const Solids solids = pose(role, move, static_cast<float>(i) / FRAMES);
            frames.push_back(artwork::trimFrame(name, photograph(solids, camera)));
        }
    }
}

void Studio::writePackData(const Role& role, const std::string& path) const {
    create_directories((_folder / path).parent_path());
    std::ofstream(_folder / path) << "{\"packCount\": " << role.moves.size() << "}\n";
}

}  // namespace figures
