#pragma once

#include <string>

#include "engine/base/Types.h"

namespace engine {

// What a hand does to the real window: the events wait for the next frame, as those of a device do.
class WindowInput {
public:
    // Of the mouse, which is a finger here; stage points.
    static void press(Vec2 stagePoint);
    static void release(Vec2 stagePoint);
    // While it is pressed.
    static void move(Vec2 stagePoint);

    static void typeText(const std::string& utf8);
    static void typeBackspace(int times);
    static void pressReturn();
    static void pressBackKey();
};

}  // namespace engine
