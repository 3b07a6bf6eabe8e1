/*
 * Turns the server's emblem items into changes of an emblem and into pictures. An item's type is
 * looked up in two tables, one for parts and one for colours, whose member pointers say which
 * field of the emblem the item fills. The comparison, the change and the drawing all go through
 * these lookups, so a new type mostly needs a new row here.
 */
#include "guild/EmblemItem.h"

#include <algorithm>

#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "lib/Strings.h"

namespace game {
namespace {

struct PartKind {
    std::string_view type;
    int Emblem::*part;
    const char* picture;
    const char* nameKey;
};
// The third column begins the picture's file name, and the fourth is the text key of the kind's
// name.
constexpr PartKind PARTS[] = {
    {"SHAPE", &Emblem::shape, "shape", "0273"},       {"FRAME", &Emblem::frame, "box_f", "0274"},
    {"PATTERN", &Emblem::pattern, "box_p", "0275"},   {"SIGIL", &Emblem::sigil, "sigil", "0276"},
    {"SPECIAL", &Emblem::special, "special", "0278"},
};

struct ColorKind {
    std::string_view type;
    Emblem::Tint Emblem::*tint;
};
constexpr ColorKind COLORS[] = {
    {"FRAME_COLOR", &Emblem::frameTint}, {"PATTERN_COLOR", &Emblem::patternTint}, {"SIGIL_COLOR", &Emblem::sigilTint}};
constexpr const char* COLOR_PICTURE = "box_c1";

const PartKind* findPart(std::string_view type) {
    const auto* kind = std::ranges::find(PARTS, type, &PartKind::type);
    return kind == std::end(PARTS) ? nullptr : kind;
}

const ColorKind* findColor(std::string_view type) {
    const auto* kind = std::ranges::find(COLORS, type, &ColorKind::type);
    return kind == std::end(COLORS) ? nullptr : kind;
}

// Reads red, green and blue from a text such as "255|128|0".
Color3B readColor(const std::string& text) {
    const TextPieces parts = split(text, "|");
    const auto part = [&parts](size_t index) { return static_cast<uint8_t>(atoi(parts[index].c_str())); };
    return {part(0), part(1), part(2)};
}

}  // namespace

EmblemItem EmblemItem::read(const JsonView& json) {
    return {.no = json["no"].asInt(),
            .type = json["type"].asText(),
            .code = json["code"].asInt(),
            .price = json["price"].asInt64(),
            .color = readColor(json["rgb"].asText()),
            .ownerNo = json["g_no"].asInt()};
}

bool EmblemItem::isIn(const Emblem& emblem) const {
    if (const PartKind* kind = findPart(type)) return emblem.*kind->part == code;
    // An item of a type in neither table is in no emblem.
    const ColorKind* kind = findColor(type);
    // The parentheses are needed, because `.code` would otherwise bind to the member pointer
    // before `.*` is applied.
    return kind && (emblem.*kind->tint).code == code;
}

Emblem EmblemItem::putInto(Emblem emblem) const {
    // The tables share no type, so at most one of these lines changes the copy. An unknown type
    // returns it as it came.
    if (const PartKind* kind = findPart(type)) emblem.*kind->part = code;
    if (const ColorKind* kind = findColor(type)) emblem.*kind->tint = {code, color};
    return emblem;
}

Node* EmblemItem::draw(float size) const {
    const PartKind* kind = findPart(type);
    // A SHAPE with code 3 gives "emblem/emblem_shape3.png". Colours share one picture, which is
    // tinted below.
    const std::string name = kind ? kind->picture + std::to_string(code) : COLOR_PICTURE;
    Sprite* picture = createSpriteOrEmpty("emblem/emblem_" + name + ".png", {size, size});
    // The longer side decides, so that the picture fits the square: 56 by 28 drawn at size 28 gets
    // the scale 0.5.
    picture->setScale(size / std::max(picture->getWidth(), picture->getHeight()));
    if (!kind) picture->setColor(color);
    return picture;
}

std::string EmblemItem::getKindName() const {
    const PartKind* kind = findPart(type);
    return kind ? text(kind->nameKey) : "";
}

}  // namespace game
