/*
 * Plays the user of the SDL window: stage points become window pixels, and presses, moves and keys
 * become events in SDL's queue. Nothing happens at once; the events take effect when the program
 * next polls them.
 */
#include "support/WindowInput.h"

#include <SDL2/SDL.h>

#include <cmath>

#include "engine/base/Director.h"

namespace engine {

namespace {

// Needs a current GL window. The stage counts y upwards and the window downwards: with 480x320
// points visible from the origin and a window of 960x640, the point (120, 80) gives x = 240 and y
// = (1 - 0.25) * 640 = 480.
SDL_Point findPixel(Vec2 stagePoint) {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Director& director = *Director::getInstance();
    const Vec2 point = stagePoint - director.getVisibleOrigin();
    const Size visible = director.getVisibleSize();
    return {static_cast<int>(std::lround(point.x / visible.width * static_cast<float>(width))),
            static_cast<int>(std::lround((1 - point.y / visible.height) * static_cast<float>(height)))};
}

void sendButton(Uint32 type, Vec2 stagePoint) {
    const auto [x, y] = findPixel(stagePoint);
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    // SDL copies the event, so the local one may go.
    SDL_PushEvent(&event);
}

void sendKey(SDL_Keycode key) {
    for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key;
        SDL_PushEvent(&event);
    }
}

}  // namespace

void WindowInput::press(Vec2 stagePoint) {
    sendButton(SDL_MOUSEBUTTONDOWN, stagePoint);
}

void WindowInput::release(Vec2 stagePoint) {
    sendButton(SDL_MOUSEBUTTONUP, stagePoint);
}

void WindowInput::move(Vec2 stagePoint) {
    const auto [x, y] = findPixel(stagePoint);
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    // Says that the left button is held, which makes the motion a drag.
    event.motion.state = SDL_BUTTON_LMASK;
    event.motion.x = x;
    event.motion.y = y;
    SDL_PushEvent(&event);
}

void WindowInput::typeText(const std::string& utf8) {
    // One character an event, as a keyboard sends them.
    for (size_t start = 0; start < utf8.size();) {
        // Bytes of the form 10xxxxxx continue a character in UTF-8, so a Korean letter travels as
        // three bytes in one event.
        size_t end = start + 1;
        while (end < utf8.size() && (utf8[end] & 0xc0) == 0x80) ++end;
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // copy() adds no zero at the end; the cleared event supplies it.
        utf8.copy(event.text.text, end - start, start);
        SDL_PushEvent(&event);
        start = end;
    }
}

void WindowInput::typeBackspace(int times) {
    for (int i = 0; i < times; ++i) sendKey(SDLK_BACKSPACE);
}

void WindowInput::pressReturn() {
    sendKey(SDLK_RETURN);
}

void WindowInput::pressBackKey() {
    sendKey(SDLK_ESCAPE);
}

}  // namespace engine
