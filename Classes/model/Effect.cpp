#include "model/Effect.h"

#include <algorithm>

namespace game {

void Effect::setJsonData(const JsonView& json) {
    constexpr float MILLISECOND = 0.001f;
    read(json, "effect_no", _no);
    read(json, "type", _type);
    read(json, "img_no", _imgNo);
    read(json, "frame_cnt", _frameCnt);
    if (const JsonView delay = json["dpu_ms"]) _dpu = delay.asFloat() * MILLISECOND;
    if (const JsonView speed = json["moveSpeed_ms"]) _moveSpeed = speed.asFloat() * MILLISECOND;
    read(json, "is_fixScale", _fixScale);
    read(json, "scale_factor", _scaleFactor);
    read(json, "pos_y", _posY);
    read(json, "pos_value", _posValue);
    read(json, "is_tail", _tail);
    read(json, "is_rotate", _rotates);
    read(json, "z_order", _zOrder);
    read(json, "desc", _desc);
    read(json, "color", _color);
}

}  // namespace game
