/*
 * Plans the pictures that a role needs and takes them when asked. A plan pairs each path with a
 * fingerprint and a function, and nothing is photographed until that function is called. Taking a
 * picture poses the role's model, turns it or sets up a camera, photographs the solids and writes
 * a single image or an atlas. The functions use the studio as well as the role, so both must stay
 * alive and unchanged until the last shot is taken.
 */
#include "Studio.h"

#include <algorithm>
#include <cctype>
#include <fstream>

#include "Field.h"
#include "Ledger.h"
#include "artwork/Palette.h"

namespace figures {
namespace {

// Frame names have room for one digit, so this must stay below 10.
constexpr int FRAMES = 9;      // of every movement
constexpr int DIRECTIONS = 5;  // from away to towards us; the game mirrors the others

// Pictures have 2 pixels a design point.
constexpr Camera PORTRAIT{.width = 76, .height = 78, .zoom = 52, .originX = 38, .originY = 43, .tilt = 6};
// No zoom is given, because it is fitted to each thing.
constexpr Camera THING{.width = 64, .height = 64, .originX = 32, .originY = 32, .tilt = 0};
// The feet are in the middle of a frame, because that is where the game puts them.
constexpr Camera FRONT{.width = 600, .height = 600, .zoom = 88, .originX = 300, .originY = 300, .tilt = 10};
constexpr Camera ON_MAP{.width = 320, .height = 320, .zoom = 36, .originX = 160, .originY = 160, .tilt = 26};

// A hero fills one cell and fits under the gauge that the battle hangs over it.
constexpr float HERO_SIZE = 0.6f;

// How the names of a hero's or a monster's pictures begin.
std::string getName(const Role& role) {
    return (role.kind == "skin" ? "character_" : "monster_") + role.number;
}

// Rows are copied whole, at 4 bytes a pixel; left + width must not pass the image's edge.
artwork::Image cutOut(const artwork::Image& image, int left, int width) {
    artwork::Image part(width, image.height);
    for (int y = 0; y < image.height; ++y) std::copy_n(image.at(left, y), width * 4, part.at(0, y));
    return part;
}

// Turns around the origin, so whatever should stay in place has to be moved there first.
void turn(Solids& solids, Vector degrees) {
    const Place turned{{}, turnBy(degrees)};
    for (Solid& solid : solids) solid.place = turned * solid.place;
}

// Moves and zooms the camera so that the things just fill the picture.
Camera fit(const Solids& solids, Camera camera) {
    // Takes a trial picture, measures what is visible and scales from that. The trimmed picture
    // counts as having a border of one pixel on each side, hence the 2 and the 1 below.
    constexpr float MARGIN = 2;
    Camera test = camera;
    test.zoom = static_cast<float>(camera.width) / 6;
    const artwork::Frame seen = artwork::trimFrame("", photograph(solids, test));
    const float width = static_cast<float>(seen.image.width) - 2, height = static_cast<float>(seen.image.height) - 2;
    // The smaller scale wins, so that both directions fit. In a picture 64 wide, 60 are free;
    // things that were 30 wide get a scale of 2.
    const float scale = std::min((static_cast<float>(camera.width) - 2 * MARGIN) / width,
                                 (static_cast<float>(camera.height) - 2 * MARGIN) / height);
    const float middleX = static_cast<float>(seen.offsetX) + 1 + width / 2 - test.originX;
    const float middleY = static_cast<float>(seen.offsetY) + 1 + height / 2 - test.originY;
    camera.zoom = test.zoom * scale;
    // Puts the middle of the things in the middle of the picture: if it was 5 right of the origin
    // and the scale is 2, the origin goes to 32 - 10 = 22.
    camera.originX = static_cast<float>(camera.width) / 2 - middleX * scale;
    camera.originY = static_cast<float>(camera.height) / 2 - middleY * scale;
    return camera;
}

}  // namespace

std::vector<Shot> Studio::plan(const Role& role) const {
    if (role.kind == "map") return {planField(role)};
    std::vector<Shot> shots;
    // `take` and `path` are copied into the shot, because they are gone when the plan is returned.
    const auto add = [&](const std::string& path, const std::string& movement, auto take) {
        shots.push_back({path, fingerprint(role, movement), [take, path] { take(path); }});
    };
    const auto takeIcon = [&](const std::string& path) { takeThing(role, path); };
    if (role.kind == "item") {
        add("item/item_" + role.number, "wait", takeIcon);
        return shots;
    }
    if (role.kind == "fring") {
        // One that is not known yet has a name in place of its number.
        const bool isNumbered = std::isdigit(static_cast<unsigned char>(role.number[0])) != 0;
        // Number "12" becomes "fring/fring_thumb_12", while a name is used as it is.
        add("fring/" + (isNumbered ? "fring_thumb_" + role.number : role.number), "wait", takeIcon);
        return shots;
    }
    const std::string folder = role.kind + "/" + role.number + "/";
    const std::string start = folder + getName(role);
    add(start + "_thumb", "wait", [&](const std::string& path) { takePortrait(role, path); });
    if (role.kind == "skin") {
        add(start + "_front_wait", "wait", [&](const std::string& path) { takeFrontSheet(role, path); });
    }
    for (size_t i = 0; i < role.moves.size(); ++i) {
        const std::string& move = role.moves[i];
        // Sheets are numbered from 0 in the order of the role's moves, so reordering the moves
        // renames the files.
        add(start + "_pack(" + std::to_string(i) + ")", move,
            [&](const std::string& path) { takeMapSheet(role, move, path); });
    }
    // This happens while planning, even if no shot is taken afterwards. The folder has to exist
    // before the stream opens the file, and the count must match the sheets numbered above.
    create_directories(_folder / folder);
    std::ofstream(_folder / folder / "packData.json") << "{\"packCount\": " << role.moves.size() << "}\n";
    return shots;
}

// One shot writes two files, but carries only the left one's path. The drawing is read now, since
// its text goes into the fingerprint.
Shot Studio::planField(const Role& role) const {
    const std::string start = "map/" + role.number + "/map_" + role.number;
    std::ifstream drawing(_maps / (role.number + ".txt"));
    const FieldPlan plan(drawing);
    Fingerprint fingerprint;
    for (const char cell : plan.getText()) fingerprint.add(static_cast<uint64_t>(cell));
    fingerprint.add({role.grass, 0, 0});
    for (const auto* models : {&role.border, &role.litter}) {
        for (const std::string& model : *models) {
            // Adding the built solids, not the model's name, makes the fingerprint follow changes
            // to the model itself.
            fingerprint.add(build(_book.getModel(model), {}, role.colors, _book.getColors()));
        }
    }
    for (const auto& [name, surface] : role.colors)
        fingerprint.add({surface.color.x, surface.color.y, surface.color.z});
    // The plan and the path are copied because they are local; the role is only referred to.
    return {start + "_left", fingerprint.get(), [this, &role, plan, start] {
                artwork::Image field = paintField(role, plan, _book);
                // Colours are reduced before the cut, so that both halves are treated alike and
                // match at the seam.
                reduceColors(field);
                const int half = field.width / 2;
                writeImage(cutOut(field, 0, half), _folder / (start + "_left.png"));
                writeImage(cutOut(field, half, half), _folder / (start + "_right.png"));
            }};
}

Solids Studio::pose(const Role& role, const std::string& movement, float moment) const {
    return build(_book.getModel(role.model), _book.getPose(role.style, movement, moment), role.colors,
                 _book.getColors());
}

uint64_t Studio::fingerprint(const Role& role, const std::string& movement) const {
    Fingerprint result;
    // These are the same moments that are filmed. Even a still picture's fingerprint covers all of
    // them, so a change late in "wait" also marks the thumb as changed.
    for (int i = 0; i < FRAMES; ++i) result.add(pose(role, movement, static_cast<float>(i) / FRAMES));
    result.add({role.turn.x, role.turn.y, role.turn.z, role.look.x, role.look.y, role.look.z, role.size, role.zoom});
    return result.get();
}

// Lists show many of these at once: with few colours their files are small and quick to unpack.
void Studio::save(artwork::Image picture, const std::string& path) const {
    reduceColors(picture);
    writeImage(picture, _folder / (path + ".png"));
}

// Head and shoulders, for face buttons.
void Studio::takePortrait(const Role& role, const std::string& path) const {
    const Model& model = _book.getModel(role.model);
    const int head = model.findBone("head");
    const std::vector<Place> bones = placeBones(model, _book.getPose(role.style, "wait", 0));
    constexpr Vector FACE{0, 0.45f, 0};  // above the neck
    // Without a "head" bone the index is negative, and the origin serves as the neck.
    const Vector target = (head < 0 ? Vector{} : bones[static_cast<size_t>(head)].at) + FACE + role.look;
    Solids solids = pose(role, "wait", 0);
    // The face moves to the origin before the turn, so the figure turns around it and it stays in
    // view.
    for (Solid& solid : solids) solid.place.at = solid.place.at - target;
    turn(solids, role.turn);
    Camera camera = PORTRAIT;
    camera.zoom *= role.zoom;
    save(photograph(solids, camera), path);
}

void Studio::takeThing(const Role& role, const std::string& path) const {
    Solids solids = pose(role, "wait", 0);
    turn(solids, role.turn);
    Camera camera = fit(solids, THING);
    const float middle = THING.originX;
    // Zooms around the picture's middle, after shifting by the role's look. With no look, an
    // origin at 22 and a zoom of 2 it becomes 32 + (22 - 32) * 2 = 12.
    camera.originX = middle + (camera.originX - middle - role.look.x * camera.zoom) * role.zoom;
    camera.originY = middle + (camera.originY - middle + role.look.y * camera.zoom) * role.zoom;
    // Must come last, because the two lines above need the fitted zoom.
    camera.zoom *= role.zoom;
    save(photograph(solids, camera), path);
}

void Studio::takeFrontSheet(const Role& role, const std::string& path) const {
    std::vector<artwork::Frame> frames;
    film(role, "wait", FRONT, getName(role) + "_front_wait", frames);
    writeAtlas(frames, _folder / path, true);
}

// The figure on the map, from all sides.
void Studio::takeMapSheet(const Role& role, const std::string& move, const std::string& path) const {
    std::vector<artwork::Frame> frames;
    Camera camera = ON_MAP;
    // Heroes share one size; the role's own size counts only for the others.
    camera.zoom *= role.kind == "skin" ? HERO_SIZE : role.size;
    for (int direction = 0; direction < DIRECTIONS; ++direction) {
        // Runs from 180 degrees for direction 0 down to 0 for direction 4, in steps of 45.
        camera.yaw = static_cast<float>(DIRECTIONS - 1 - direction) * 45;
        film(role, move, camera, getName(role) + "_" + move + "_" + std::to_string(direction), frames);
    }
    writeAtlas(frames, _folder / path, true);
}

void Studio::film(const Role& role, const std::string& move, const Camera& camera, const std::string& prefix,
                  std::vector<artwork::Frame>& frames) const {
    const bool isSwing = _book.getMovement(role.style, move).isSwing();
    // The list may already hold other directions, so reused frames are counted from here.
    const size_t first = frames.size();
    for (int i = 0; i < FRAMES; ++i) {
        const std::string name = prefix + "_000" + std::to_string(i + 1) + ".png";
        // A swing returns the way it came, so its second half reuses the first: frames 5, 6, 7 and
        // 8 copy 4, 3, 2 and 1. Frame 0 is not repeated, because the loop starts over with it.
        if (isSwing && i > FRAMES / 2) {
            frames.push_back(frames[first + static_cast<size_t>(FRAMES - i)]);
            frames.back().name = name;
        } else {
            const Solids solids = pose(role, move, static_cast<float>(i) / FRAMES);
            frames.push_back(artwork::trimFrame(name, photograph(solids, camera)));
        }
    }
}

}  // namespace figures
