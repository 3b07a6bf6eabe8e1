/*
 * Passes the game's sound calls on to Music and Effects, with file names turned into full paths,
 * and runs a thread that decodes for both. The device, the players and the thread live together in
 * a Player, made by the first call that has to sound or preload something; the other calls do
 * nothing to the sound while there is none. Volumes are kept outside it, so they can be set early.
 * Calls that give the thread something to do must wake it afterwards.
 */
#include "engine/audio/Audio.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/audio/Effects.h"
#include "engine/audio/Music.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

// The longest sleep between two refills while music plays.
constexpr auto REFILL_INTERVAL = std::chrono::milliseconds(100);

// The sound device, current for the whole process while it lives.
class Device {
public:
    // Null asks for the default device.
    Device() : _device(alcOpenDevice(nullptr)) {
        if (!_device) {
            LOG_WARNING("There is no sound device");
            return;
        }
        _context = alcCreateContext(_device, nullptr);
        alcMakeContextCurrent(_context);
    }
    ~Device() {
        // A context must not be current when it is destroyed.
        alcMakeContextCurrent(nullptr);
        if (_context) alcDestroyContext(_context);
        if (_device) alcCloseDevice(_device);
    }
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

private:
    ALCdevice* _device;
    ALCcontext* _context = nullptr;
};

// Decodes the music and the preloaded effects.
class Worker {
public:
    Worker(Music& music, Effects& effects) : _thread([this, &music, &effects] { run(music, effects); }) {}
    // Waits for the decoding step at hand to finish, so music and effects are no longer in use by
    // the thread afterwards.
    ~Worker() {
        wake(true);
        _thread.join();
    }
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;

    void wake(bool stop = false) {
        const std::lock_guard lock(_mutex);
        // Set for a stop as well, since the waits in run() look at this flag and not at
        // `_isStopping`.
        _hasWork = true;
        _isStopping = stop;
        _woken.notify_one();
    }

private:
    void run(Music& music, Effects& effects) {
        std::unique_lock lock(_mutex);
        while (!_isStopping) {
            // Cleared before the work, so that a wake during it isn't lost but causes another
            // round.
            _hasWork = false;
            // Decoding goes on without the lock, so wake() doesn't hold up its caller for that
            // long.
            lock.unlock();
            const bool isPlaying = music.refill();
            const bool isDecoding = effects.decodeNext();
            lock.lock();
            // While decodeNext() returns true, the loop goes round again without sleeping.
            const auto hasWork = [this, isDecoding] { return _hasWork || isDecoding; };
            if (isPlaying) {
                _woken.wait_for(lock, REFILL_INTERVAL, hasWork);
            } else {
                // With no music to refill there is nothing to do until a wake.
                _woken.wait(lock, hasWork);
            }
        }
    }

    std::mutex _mutex;
    std::condition_variable _woken;
    bool _hasWork = false;
    bool _isStopping = false;
    // Last, as the thread starts at once and uses the fields above.
    std::thread _thread;
};

// All that sounds. Without a device every call is harmless.
struct Player {
    // The order matters: members go in reverse, so the thread is joined first, then effects and
    // music go, and the device closes last.
    Device device;
    Music music;
    Effects effects;
    Worker worker{music, effects};
};

}  // namespace

struct Audio::State {
    std::unique_ptr<Player> player;
    float musicVolume = 1;
    float effectsVolume = 1;

    // Hands over the volumes set so far: 0.5 set before the first sound takes effect here. After
    // end() it makes a new player.
    Player& start() {
        if (!player) {
            player = std::make_unique<Player>();
            player->music.setVolume(musicVolume);
            player->effects.setVolume(effectsVolume);
        }
        return *player;
    }
};

Audio::Audio() : _state(new State) {
    // The instance is never deleted, so this is what joins the thread and closes the device at
    // exit.
    std::atexit([] { getInstance()->end(); });
}

Audio* Audio::getInstance() {
    static auto* instance = new Audio;
    return instance;
}

void Audio::playMusic(const std::string& name, bool loop) {
    Player& player = _state->start();
    player.music.play(Files::getInstance()->getFullPath(name), loop);
    player.worker.wake();
}

void Audio::stopMusic() {
    if (_state->player) _state->player->music.stop();
}

void Audio::pauseMusic() {
    if (_state->player) _state->player->music.pause();
}

void Audio::resumeMusic() {
    if (!_state->player) return;
    _state->player->music.resume();
    // The thread may be asleep without a time limit, as no music was playing.
    _state->player->worker.wake();
}

bool Audio::isMusicPlaying() const {
    return _state->player && _state->player->music.isPlaying();
}

void Audio::setMusicVolume(float volume) {
    // Kept even without a player; 1.5 becomes 1.
    _state->musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (_state->player) _state->player->music.setVolume(_state->musicVolume);
}

float Audio::getMusicVolume() const {
    return _state->musicVolume;
}

int Audio::playEffect(const std::string& name, const EffectOptions& options) {
    return _state->start().effects.play(Files::getInstance()->getFullPath(name), options);
}

void Audio::stopEffect(int id) {
    if (_state->player) _state->player->effects.stop(id);
}

void Audio::stopAllEffects() {
    if (_state->player) _state->player->effects.stopAll();
}

void Audio::pauseAllEffects() {
    if (_state->player) _state->player->effects.pauseAll();
}

void Audio::resumeAllEffects() {
    if (_state->player) _state->player->effects.resumeAll();
}

bool Audio::isEffectPlaying(int id) const {
    return _state->player && _state->player->effects.isPlaying(id);
}

void Audio::setEffectsVolume(float volume) {
    _state->effectsVolume = std::clamp(volume, 0.0f, 1.0f);
    if (_state->player) _state->player->effects.setVolume(_state->effectsVolume);
}

float Audio::getEffectsVolume() const {
    return _state->effectsVolume;
}

// Returns without waiting for the decoding, which the thread does.
void Audio::preloadEffect(const std::string& name) {
    Player& player = _state->start();
    player.effects.preload(Files::getInstance()->getFullPath(name));
    player.worker.wake();
}

void Audio::unloadEffect(const std::string& name) {
    if (_state->player) _state->player->effects.unload(Files::getInstance()->getFullPath(name));
}

// Does no harm when called twice, and the volumes stay for a later start.
void Audio::end() {
    _state->player = nullptr;
}

}  // namespace engine
