#pragma once

#include <cstdint>

#include "engine/base/Ref.h"
#include "engine/base/Types.h"

namespace engine {

// A finger on the screen from its first contact to its last. Locations are stage points.
class Touch : public Ref {
public:
    Touch(int id, Vec2 location) : _id(id), _start(location), _previous(location), _location(location) {}

    int getId() const { return _id; }
    Vec2 getLocation() const { return _location; }
    Vec2 getPreviousLocation() const { return _previous; }
    Vec2 getStartLocation() const { return _start; }
    Vec2 getDelta() const { return _location - _previous; }

    void moveTo(Vec2 location) {
        _previous = _location;
        _location = location;
    }

private:
    int _id;
    Vec2 _start;
    Vec2 _previous;
    Vec2 _location;
};

enum class TouchMode : uint8_t {
    OneByOne,    // further fingers are ignored while one is held
    EachFinger,  // every finger, each claimed and swallowed by itself
    AllAtOnce,   // every finger, and never swallowing
};

// The device's keys as `onKeyReleased` names them.
inline constexpr int KEY_BACK = 8;
inline constexpr int KEY_HOME = 4176;
// Only while no box is being typed into.
inline constexpr int KEY_RETURN = 13;
inline constexpr int KEY_F1 = 112;

}  // namespace engine
