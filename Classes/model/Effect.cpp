/*
 * Reads a battle effect from JSON and works out how to draw it: the file, the grid of its sheet,
 * and scale and position by the unit's size. The frame count links these steps, since 0 selects a
 * particle file and other counts shape the grid.
 */
#include "model/Effect.h"

#include <algorithm>
#include <cmath>

#include "model/SkillNumbers.h"

namespace game {
namespace {

// Larger counts are cut to this, which keeps the grid at 16 columns or fewer.
constexpr int MOST_FRAMES = 256;

// Sheets of three columns, however many frames they hold.
bool hasThreeColumns(int effectNo, int frames) {
    // Above 148, sheets of three to nine frames need no mention: getColumnCount() gives them three
    // columns anyway.
    return (effectNo >= 102 && effectNo <= 111) || (effectNo > 148 && frames > 9) ||
           isOneOf(effectNo, {27, 82, 93, 114, 123, 124, 136, 140, 145});
}

}  // namespace

Effect* Effect::create(const JsonView& json) {
    return makeRecord<Effect>(json);
}

void Effect::setJsonData(const JsonView& json) {
    constexpr float MILLISECOND = 0.001f;
    read(json, "effect_no", _no);
    read(json, "type", _type);
    read(json, "img_no", _imgNo);
    if (const JsonView frames = json["frame_cnt"]) _frameCount = std::clamp(frames.asInt(), 0, MOST_FRAMES);
    if (const JsonView delay = json["dpu_ms"]) _dpu = delay.asFloat() * MILLISECOND;
    if (const JsonView speed = json["moveSpeed_ms"]) _moveSpeed = speed.asFloat() * MILLISECOND;
    // Only the number 1 sets this flag; a missing key leaves it as it was.
    if (const JsonView keeps = json["is_fixScale"]) _keepsScale = keeps.asInt() == 1;
    read(json, "scale_factor", _scaleFactor);
    read(json, "pos_y", _posY);
    read(json, "pos_value", _isPlacedBySize);
    if (const JsonView tail = json["is_tail"]) _hasTail = tail.asInt() == 1;
    if (const JsonView turns = json["is_rotate"]) _isTurning = turns.asInt() == 1;
    read(json, "z_order", _zOrder);
    read(json, "desc", _desc);
    read(json, "color", _color);
}

std::string Effect::getFileName() const {
    return "effect/effect_" + std::to_string(_imgNo) + (_frameCount == 0 ? ".plist" : ".png");
}

int Effect::getColumnCount() const {
    if (_frameCount <= 2) return std::max(_frameCount, 0);
    // The grid is as near to a square as whole columns allow: 10 frames have a root of about 3.16,
    // so they get 4 columns.
    const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(_frameCount))));
    return hasThreeColumns(_no, _frameCount) ? 3 : std::max(square, 3);
}

int Effect::getRowCount() const {
    const int columns = getColumnCount();
    // Rounds up so that a last, partly filled row counts: 10 frames in 4 columns make 13 / 4 = 3
    // rows. Particles have no columns, and the check keeps them from a division by zero.
    return columns == 0 ? 1 : (_frameCount + columns - 1) / columns;
}

float Effect::getScaleFor(int unitSize) const {
    if (_keepsScale || unitSize == 2 || unitSize == 3) return 1;
    // With a factor of 0.2, sizes -1 to 1 are drawn at 0.8, sizes 2 and 3 at 1, and all others at
    // 1.2.
    const bool isSmall = unitSize >= -1 && unitSize <= 1;
    return isSmall ? 1 - _scaleFactor : 1 + _scaleFactor;
}

Vec2 Effect::getPositionFor(int unitSize, Size picture) const {
    constexpr float TILE_HEIGHT = 28;
    const Vec2 centre{picture.width / 2, picture.height / 2};
    if (!_isPlacedBySize) return centre + Vec2{0, _posY};
    if (_type == "BULLET" || _type == "TILE") return centre;
    // Size 2 is the neutral one: it adds nothing to y, size 3 adds 14 and size 1 takes 14 away.
    return centre + Vec2{0, _posY + (static_cast<float>(unitSize) * 0.5f - 1) * TILE_HEIGHT};
}

}  // namespace game
