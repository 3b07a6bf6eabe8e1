/*
 * Turns the name of a surface into the three tones and the shine it is painted with. getMaterial
 * looks in the built-in table first; a name that starts with # goes through parseColor and
 * makeMaterial instead, so a drawing can use any colour as a material. Whatever fits neither way
 * ends in std::invalid_argument.
 */
#include <charconv>
#include <map>
#include <stdexcept>

#include "Canvas.h"

namespace artwork {
namespace {

// Dark tone, main colour, light tone and shine, in the order makeMaterial fills them. Names must
// match exactly, including case.
const std::map<std::string_view, Material> MATERIALS = {
    {"steel", {rgb(0x2b323d), rgb(0x8a95a5), rgb(0xf2f7ff), 0.7f}},
    {"iron", {rgb(0x14151b), rgb(0x4a4d59), rgb(0xa9afbf), 0.35f}},
    {"gold", {rgb(0x5a2f08), rgb(0xd29a2c), rgb(0xfff0a6), 0.7f}},
    {"bronze", {rgb(0x2c1a0c), rgb(0x8a6234), rgb(0xe8c68c), 0.45f}},
    {"copper", {rgb(0x3a1408), rgb(0xb05a30), rgb(0xffc79a), 0.5f}},
    {"silver", {rgb(0x4a4f5c), rgb(0xb4bac6), rgb(0xffffff), 0.8f}},
    {"wood", {rgb(0x22120a), rgb(0x7a4a26), rgb(0xc48a52), 0.1f}},
    {"leather", {rgb(0x22110c), rgb(0x7c4428), rgb(0xc98a5c), 0.15f}},
    {"paper", {rgb(0x8d7448), rgb(0xdcc796), rgb(0xfff6dc), 0.05f}},
    {"bone", {rgb(0x6d6350), rgb(0xd8cfb6), rgb(0xffffff), 0.15f}},
    {"stone", {rgb(0x24252b), rgb(0x70727c), rgb(0xbfc2ca), 0.05f}},
    {"cloth", {rgb(0x2a0a10), rgb(0x93202c), rgb(0xe0626a), 0.05f}},
    {"skin", {rgb(0x6b3a26), rgb(0xd9a07c), rgb(0xffe0c6), 0.1f}},
    {"ruby", {rgb(0x4a0410), rgb(0xd81f36), rgb(0xffa0a0), 0.9f}},
    {"sapphire", {rgb(0x06163e), rgb(0x2468d8), rgb(0xa6dcff), 0.9f}},
    {"emerald", {rgb(0x04301a), rgb(0x1fa855), rgb(0xaaffc0), 0.9f}},
    {"amethyst", {rgb(0x1f0838), rgb(0x8a3fd8), rgb(0xe6b8ff), 0.9f}},
    {"topaz", {rgb(0x5a3000), rgb(0xf0a818), rgb(0xfff2a8), 0.9f}},
    {"glass", {rgb(0x3d5a70), rgb(0xa8cfe0), rgb(0xffffff), 0.9f}},
    {"flame", {rgb(0xb42408), rgb(0xff8c1c), rgb(0xfff4a0), 0.2f}},
    {"ice", {rgb(0x2a6ea0), rgb(0x8ed8f8), rgb(0xffffff), 0.8f}},
    {"leaf", {rgb(0x123a12), rgb(0x4a9a2c), rgb(0xc0f080), 0.15f}},
    {"shade", {rgb(0x07060c), rgb(0x1f1c2a), rgb(0x565068), 0.2f}},
    {"white", {rgb(0x8f95a4), rgb(0xe4e7ee), rgb(0xffffff), 0.2f}},
};

}  // namespace

Color parseColor(std::string_view text) {
    uint32_t value = 0;
    const char* end = text.data() + text.size();
    const bool isLong = text.size() == 9;
    // The length is tested first, so text[0] is never read from an empty view. from_chars stops at
    // the first character that is no hex digit, hence the check that it reached the end.
    if ((text.size() != 7 && !isLong) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, value, 16).ptr != end) {
        throw std::invalid_argument("not a colour like #ff8800: " + std::string(text));
    }
    // For #ff880080 the shift leaves ff8800 and the low byte gives an alpha of 128 / 255, about
    // 0.5.
    return isLong ? rgb(value >> 8, static_cast<float>(value & 255) / 255.0f) : rgb(value);
}

Material makeMaterial(Color color, float shine) {
    // White takes the colour's own alpha, so the light tone stays as transparent as the main one.
    return {shade(color, 0.3f), color, mix(color, {1, 1, 1, color.a}, 0.6f), shine};
}

Material getMaterial(std::string_view name) {
    if (const auto found = MATERIALS.find(name); found != MATERIALS.end()) return found->second;
    if (!name.empty() && name[0] == '#') return makeMaterial(parseColor(name));
    throw std::invalid_argument("unknown material " + std::string(name));
}

}  // namespace artwork
