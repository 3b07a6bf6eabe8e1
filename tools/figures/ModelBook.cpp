/*
 * Reads models, movements and colours from text, line by line, and hands them out by name. A
 * "model" or "move" line opens an entry, and the lines after it add to that entry until the next
 * such line, so the reader's state is the open model or movement and the current bone. A model or
 * colour must be read before a line refers to it. Lookups that find nothing throw, and while
 * reading, the error gains the source's name and the line's number.
 */
#include "ModelBook.h"

#include <charconv>
#include <stdexcept>
#include <utility>

namespace figures {
namespace {

constexpr Vector MIRROR{-1, 1, 1};

// Mirrors across the plane x = 0. Flipping the axes alone would leave a reflection, so the x axis
// is turned round once more, which keeps a true rotation: an unturned part, with x axis 1, 0, 0,
// stays unturned.
Place mirrored(const Place& place) {
    const Turn& turn = place.turn;
    return {place.at * MIRROR, {turn.x * MIRROR * -1, turn.y * MIRROR, turn.z * MIRROR}};
}

Part mirrored(Part part) {
    part.solid.place = mirrored(part.solid.place);
    return part;
}

Masonry parseMasonry(const std::string& name) {
    static const std::map<std::string, Masonry> NAMES = {
        {"bricks", Masonry::BRICKS}, {"boards", Masonry::BOARDS}, {"tiles", Masonry::TILES}};
    const auto found = NAMES.find(name);
    if (found == NAMES.end()) throw std::runtime_error("nothing is built of " + name);
    return found->second;
}

}  // namespace

void ModelBook::read(std::istream& input, const std::string& name) {
    std::string text;
    for (int number = 1; std::getline(input, text); ++number) {
        try {
            TextLine line(text);
            if (!line.hasWord()) continue;
            readLine(line);
            line.finish();
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(name + ", line " + std::to_string(number) + ": " + error.what());
        }
    }
}

void ModelBook::readLine(TextLine& line) {
    const std::string word = line.word();
    // Comes first, so that a colour may stand anywhere, even inside a model or movement, without
    // closing it.
    if (word == "color") return readColor(line);
    if (word == "model") {
        // A name that exists already is opened again, and what follows is added to it.
        _model = &_models[line.word()];
        _movement = nullptr;
        // With no bone chosen, parts stay where they are until an "on" line.
        _bone.clear();
        return;
    }
    if (word == "move") {
        // Taken out before the name, which is put together from all the words that remain.
        const bool isLoop = line.flag("loop");
        std::string name = line.word();
        while (line.hasWord()) name += " " + line.word();
        _movement = &_movements[name];
        _movement->isLoop = isLoop;
        _model = nullptr;
        return;
    }
    if (_movement) {
        // The word just read is the key's moment, so the line is read again from its start.
        line.restart();
        return readKey(line);
    }
    if (!_model) throw std::runtime_error("this belongs into a model");
    if (word == "bone" || word == "pair") return readBone(line, word == "pair");
    if (word == "use") return readUse(line);
    if (word == "paint") {
        const std::string from = line.word();
        return paint(from, line.word());
    }
    if (word == "on") {
        _bone = line.word();
        // The plain name of a pair is accepted too: "on arm" works if there is an "arm.l".
        if (_model->findBone(_bone) < 0 && _model->findBone(_bone + ".l") < 0) {
            throw std::runtime_error("there is no bone " + _bone);
        }
        return;
    }
    line.restart();
    readSolid(line);
}

void ModelBook::readBone(TextLine& line, bool isPair) {
    const std::string name = line.word(), parent = line.word();
    const Place rest{line.vector(), turnBy(line.vector("turn", {}))};
    const auto add = [&](const std::string& side, const Place& place) {
        // A side looks for the parent's same side first: "hand.l" goes to "arm.l" if that exists,
        // otherwise to "arm". "ground" gives no bone but -1. As the parent must exist already,
        // parents stand before their children, which placeBones relies on.
        const int own = _model->findBone(parent + side);
        const int index = own >= 0 ? own : _model->findBone(parent);
        if (index < 0 && parent != "ground") throw std::runtime_error("there is no bone " + parent);
        _model->bones.push_back({name + side, index, place});
    };
    if (isPair) {
        add(".l", rest);
        // The right bone's rest mirrors the left one's, so one line describes both.
        add(".r", mirrored(rest));
    } else {
        add("", rest);
    }
}

// "use sword on hand.r at=0,0,0 turn=90,0,0 scale=1": another model's parts, and its bones when it has any.
void ModelBook::readUse(TextLine& line) {
    const Model& other = getModel(line.word());
    const Place place{line.vector("at", {}), turnBy(line.vector("turn", {}))};
    const float scale = line.number("scale", 1);
    const std::string target = line.flag("on") ? line.word() : _bone;
    const auto firstBone = static_cast<int>(_model->bones.size());
    for (Bone bone : other.bones) {
        // Indices move behind the bones that are here already: with 5 of them, parent 2 becomes 7.
        // A root keeps its -1.
        if (bone.parent >= 0) bone.parent += firstBone;
        _model->bones.push_back(std::move(bone));
    }
    // addPart goes by _bone, so the target takes its place for the loop and is put back
    // afterwards.
    const std::string before = std::exchange(_bone, target);
    const int firstGroup = _model->groups;
    for (Part part : other.parts) {
        part.solid.size = part.solid.size * scale;
        // A ring's z is a ratio and not a length, so the scaling is undone.
        if (part.solid.form == Form::RING) part.solid.size.z /= scale;
        // Keeps the borrowed groups apart from those here. If this model is at group 3 and the
        // other has groups 0 and 1, they become 4 and 5, and the solids that follow get 3 + 1 + 2
        // = 6.
        part.solid.group += firstGroup + 1;
        part.solid.round *= scale;
        part.solid.soft *= scale;
        part.solid.place.at = part.solid.place.at * scale;
        part.solid.place = place * part.solid.place;
        if (part.bone >= 0) {
            // These parts keep to the bones copied above and are not mirrored. The others go
            // through addPart, which doubles them when the target is a pair.
            part.bone += firstBone;
            _model->parts.push_back(std::move(part));
        } else {
            addPart(std::move(part));
        }
    }
    _bone = before;
    // What follows in this model is a group of its own again.
    _model->groups += other.groups + 2;
}

// "ball skin 0 1 0  1 1 1 soft=0.2 turn=0,0,10 both"
void ModelBook::readSolid(TextLine& line) {
    const std::string form = line.word();
    Part part;
    part.color = line.word();
    Solid& solid = part.solid;
    solid.place.at = line.vector();
    static const std::map<std::string, Form> BLOCKS = {
        {"ball", Form::BALL}, {"box", Form::BOX}, {"roof", Form::ROOF}, {"tent", Form::TENT}};
    if (const auto block = BLOCKS.find(form); block != BLOCKS.end()) {
        solid.form = block->second;
        solid.size = line.vector();
    } else if (form == "rod" || form == "cone") {
        solid.form = form == "rod" ? Form::ROD : Form::CONE;
        // Two points give a rod its place, turn and length: from 0 1 0 to 0 3 0 with radii 0.2 and
        // 0.1 makes the size 0.2, 2, 0.1. The lower bound keeps the length above 0 when both
        // points are the same.
        const Vector way = line.vector() - solid.place.at;
        const float lower = line.number(), upper = line.number();
        solid.place.turn = turnUpTo(way);
        solid.size = {lower, std::max(length(way), 0.001f), upper};
    } else if (form == "ring") {
        solid.form = Form::RING;
        const float radius = line.number(), thickness = line.number();
        solid.size = {radius, thickness, line.number("flat", 1)};
    } else {
        throw std::runtime_error("there is no form " + form);
    }
    // Comes on top of the turn that a rod already has from its two points.
    if (const auto turn = line.option("turn")) solid.place.turn = turnBy(toVector(*turn)) * solid.place.turn;
    solid.round = line.number("round", 0.03f);
    solid.soft = line.number("soft", 0);
    // "cut" is no colour but marks a solid that cuts, and build looks up no surface for it.
    solid.cuts = part.color == "cut";
    solid.group = _model->groups;
    const bool isBoth = line.flag("both");
    addPart(part);
    // Mirrored within the bone's own space. On a pair, "both" therefore makes four parts.
    if (isBoth) addPart(mirrored(part));
}

// To the bone in question; one half of a pair gets a mirrored copy.
void ModelBook::addPart(Part part) {
    // A full name such as "arm.l" finds no "arm.l.l" and so gets a single part. An empty name
    // finds no bone, and the part stays where it is.
    const int left = _model->findBone(_bone + ".l");
    if (left >= 0) {
        part.bone = left;
        _model->parts.push_back(part);
        part = mirrored(part);
        part.bone = _model->findBone(_bone + ".r");
    } else {
        part.bone = _model->findBone(_bone);
    }
    _model->parts.push_back(std::move(part));
}

// "paint shirt main": what is there of the one colour takes the other.
void ModelBook::paint(const std::string& from, const std::string& to) {
    // Solids read after this line keep the old colour, and a model whose parts were borrowed is
    // not touched.
    for (Part& part : _model->parts) {
        if (part.color == from) part.color = to;
    }
}

void ModelBook::readColor(TextLine& line) {
    const std::string name = line.word();
    // The word may be an earlier colour. Its surface is copied, so shine, glow and masonry carry
    // over unless this line sets them.
    Surface surface = parseColor(line.word());
    surface.shine = line.number("shine", surface.shine);
    surface.glow = line.number("glow", surface.glow);
    if (const auto masonry = line.option("of")) surface.masonry = parseMasonry(*masonry);
    _colors[name] = surface;
}

// "0.5 arm=30,0,0 hips+=0,-0.1,0": a bone's turn in degrees, and with "+" its shift. A pair's name moves both alike.
void ModelBook::readKey(TextLine& line) {
    const float moment = line.number();
    Pose pose;
    for (const auto& [key, value] : line.takeOptions()) {
        const bool isShift = key.ends_with('+');
        // Drops the "+" from the name, as the flag counts as 1.
        const std::string bone = key.substr(0, key.size() - isShift);
        const Vector amount = toVector(value);
        const bool isOne = bone.ends_with(".l") || bone.ends_with(".r");
        // A plain name is written for the bone itself and for both sides, since the model is not
        // known here. placeBones passes over names that its model lacks.
        for (const std::string& side :
             isOne ? std::vector<std::string>{""} : std::vector<std::string>{"", ".l", ".r"}) {
            Motion& motion = pose[bone + side];
            // Tested on the full name, so "arm.r=0,20,0" is mirrored as well and turns by -20.
            const bool isMirrored = (bone + side).ends_with(".r");
            if (isShift) {
                motion.shift = isMirrored ? amount * MIRROR : amount;
            } else {
                // Across x = 0 a turn about x stays and those about y and z change sign: 30,10,5
                // becomes 30,-10,-5.
                motion.turn = isMirrored ? amount * Vector{1, -1, -1} : amount;
            }
        }
    }
    // Keys keep the order of their lines, and Movement::at needs them in rising order of time.
    _movement->keys.emplace_back(moment, std::move(pose));
}

const Model& ModelBook::getModel(const std::string& name) const {
    const auto found = _models.find(name);
    if (found == _models.end()) throw std::runtime_error("there is no model " + name);
    return found->second;
}

const Movement& ModelBook::getMovement(const std::string& style, const std::string& name) const {
    // The style's own version goes before the common one: for "guard" and "walk", first "guard
    // walk", then "walk".
    for (const std::string& full : {style + " " + name, name}) {
        if (const auto found = _movements.find(full); found != _movements.end()) return found->second;
    }
    throw std::runtime_error("there is no movement " + name);
}

Pose ModelBook::getPose(const std::string& style, const std::string& movement, float moment) const {
    Pose pose = getMovement(style, movement).at(moment);
    // The stance's pose at moment 0 is added to each moment, so one stance colours all of a
    // style's movements. Bones that only the stance names are moved too.
    if (const auto stance = _movements.find(style + " stance"); stance != _movements.end()) {
        for (const auto& [bone, motion] : stance->second.at(0)) {
            Motion& sum = pose[bone];
            sum = {sum.turn + motion.turn, sum.shift + motion.shift};
        }
    }
    return pose;
}

Surface ModelBook::parseColor(const std::string& text) const {
    // Text that is not "#" and six more characters is taken for the name of a colour.
    if (text.size() != 7 || text[0] != '#') {
        const auto found = _colors.find(text);
        if (found == _colors.end()) throw std::runtime_error("there is no colour " + text);
        return found->second;
    }
    unsigned rgb = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + 7, rgb, 16);
    // Comparing the end refuses text whose digits stop early, such as "#12345g".
    if (error != std::errc() || end != text.data() + 7) throw std::runtime_error("\"" + text + "\" is no colour");
    // "#80ff00" gives 128 / 255 = 0.502, then 1 and 0.
    const auto part = [rgb](unsigned shift) { return static_cast<float>((rgb >> shift) & 255) / 255; };
    return {{part(16), part(8), part(0)}};
}

}  // namespace figures
