/*
 * Lowers the music's volume frame by frame on a node's schedule, then stops it and calls the
 * continuation.
 */
#include "core/MusicFade.h"

#include <utility>

#include "core/SoundManager.h"
#include "engine/scene/Node.h"

namespace game {
namespace {

constexpr const char* FADE = "fade out music";
constexpr float STEP = 0.1f;  // a frame

}  // namespace

void fadeOutMusic(Node* node, std::function<void()> then) {
    if (!SoundManager::isMusicOn()) {
        then();
        return;
    }
    node->schedule(FADE, 0, [node, then = std::move(then), volume = 1.0f](float) mutable {
        volume -= STEP;
        if (volume > 0) {
            SoundManager::setMusicVolume(volume);
            return;
        }
        SoundManager::stopSound(CHANNEL_BGM);
        // Full volume returns only after the stop, ready for the next music.
        SoundManager::setMusicVolume(1);
        // Moved out first, because unscheduling may destroy this lambda and its captures.
        const auto next = std::move(then);
        node->unschedule(FADE);
        next();
    });
}

}  // namespace game
