/*
 * Turns an emblem from the server's JSON into a struct and back into a map for requests. Both
 * directions use the same keys, so a key changed in one must change in the other.
 */
#include "model/Emblem.h"

namespace game {
namespace {

Emblem::Tint readTint(const JsonView& json) {
    // The cast keeps only the low eight bits, so 300 would become 44.
    const auto part = [&json](const char* key) { return static_cast<uint8_t>(json[key].asInt()); };
    return {json["code"].asInt(), {part("r"), part("g"), part("b")}};
}

ValueMap toMap(const Emblem::Tint& tint) {
    return {{"code", tint.code}, {"r", tint.color.r}, {"g", tint.color.g}, {"b", tint.color.b}};
}

}  // namespace

Emblem Emblem::read(const JsonView& json) {
    return {.special = json["special"].asInt(),
            .shape = json["shape"].asInt(),
            .frame = json["frame"].asInt(),
            .pattern = json["pattern"].asInt(),
            .sigil = json["sigil"].asInt(),
            .frameTint = readTint(json["fColor"]),
            .patternTint = readTint(json["pColor"]),
            .sigilTint = readTint(json["sColor"])};
}

// Inside this method the plain name toMap means the method itself, so the helper for tints is
// called with its namespace.
ValueMap Emblem::toMap() const {
    return {{"special", special},
            {"shape", shape},
            {"frame", frame},
            {"pattern", pattern},
            {"sigil", sigil},
            {"fColor", game::toMap(frameTint)},
            {"pColor", game::toMap(patternTint)},
            {"sColor", game::toMap(sigilTint)}};
}

}  // namespace game
