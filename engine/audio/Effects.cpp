/*
 * Plays short sounds through OpenAL, giving each sounding effect a source of its own over a buffer
 * cached by path. `play` finds or decodes the buffer, clears away finished sources and starts a
 * new one, whose id the later calls look up. `preload` merely queues a path, and `decodeNext`
 * turns one queued path into a cached buffer. `_mutex` guards the cache and the queue and is let
 * go while a file is decoded; `_effects` has no lock, so one thread alone may touch it.
 */
#include "engine/audio/Effects.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/SoundFile.h"

namespace engine {
namespace {

constexpr size_t MOST_EFFECTS = 32;
// A longer file is cut here, since an effect sits decoded as a whole in one buffer.
constexpr float LONGEST_EFFECT = 60;  // seconds

ALint getState(ALuint source) {
    ALint state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
}

ALuint makeSource(ALuint buffer, const EffectOptions& options) {
    ALuint source = 0;
    alGenSources(1, &source);
    alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(source, AL_LOOPING, options.loop ? AL_TRUE : AL_FALSE);
    // OpenAL rejects a pitch of zero or less, so the lower bound stays just above it.
    alSourcef(source, AL_PITCH, std::clamp(options.pitch, 0.01f, 100.0f));

    // On a half circle around the listener; stereo sounds keep their own width while they stand in the middle.
    const float pan = std::clamp(options.pan, -1.0f, 1.0f);
    // The position counts from the listener. A pan of 0.6 gives (0.6, 0, -0.8), at distance 1 like
    // any other pan, so panning brings no loss by distance.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSource3f(source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
    // OpenAL Soft leaves stereo buffers out of positioning by default, so without this a pan would
    // do nothing to them.
    if (pan != 0 && alIsExtensionPresent("AL_SOFT_source_spatialize")) {
        alSourcei(source, AL_SOURCE_SPATIALIZE_SOFT, AL_TRUE);
    }
    return source;
}

}  // namespace

Effects::~Effects() {
    // Sources go first: OpenAL does not delete a buffer that a source still uses.
    stopAll();
    for (const auto& [path, buffer] : _buffers) alDeleteBuffers(1, &buffer);
}

int Effects::play(const std::string& path, const EffectOptions& options) {
    const ALuint buffer = getBuffer(path);
    if (buffer == 0) return -1;
    makeRoom();
    const ALuint source = makeSource(buffer, options);
    _effects.push_back({++_lastId, source, buffer, options.loop, std::max(options.gain, 0.0f)});
    alSourcef(source, AL_GAIN, _effects.back().gain * _volume);
    alSourcePlay(source);
    return _lastId;
}

void Effects::stop(int id) {
    const Effect* effect = find(id);
    if (!effect) return;
    alDeleteSources(1, &effect->source);
    _effects.erase(_effects.begin() + (effect - _effects.data()));
}

bool Effects::isPlaying(int id) const {
    const Effect* effect = find(id);
    return effect && getState(effect->source) == AL_PLAYING;
}

void Effects::stopAll() {
    while (!_effects.empty()) stop(_effects.back().id);
}

void Effects::pauseAll() {
    for (const Effect& effect : _effects) alSourcePause(effect.source);
}

void Effects::resumeAll() {
    for (const Effect& effect : _effects) {
        // An ended effect may still be in the list, and playing it would start it from the
        // beginning.
        if (getState(effect.source) == AL_PAUSED) alSourcePlay(effect.source);
    }
}

void Effects::setVolume(float volume) {
    _volume = volume;
    for (const Effect& effect : _effects) alSourcef(effect.source, AL_GAIN, effect.gain * volume);
}

void Effects::preload(const std::string& path) {
    const std::lock_guard lock(_mutex);
    // A path may be queued twice; `decodeNext` drops it once it is cached.
    if (!_buffers.contains(path)) _waiting.push_back(path);
}

void Effects::unload(const std::string& path) {
    ALuint buffer = 0;
    {
        const std::lock_guard lock(_mutex);
        std::erase(_waiting, path);
        const auto entry = _buffers.extract(path);
        if (!entry) return;
        buffer = entry.mapped();
    }
    // Backwards, because `stop` erases the entry at `i` and shifts those after it, which have been
    // checked already. The buffer can go only when no source uses it.
    for (size_t i = _effects.size(); i-- > 0;) {
        if (_effects[i].buffer == buffer) stop(_effects[i].id);
    }
    alDeleteBuffers(1, &buffer);
}

bool Effects::decodeNext() {
    std::string path;
    {
        const std::lock_guard lock(_mutex);
        if (_waiting.empty()) return false;
        path = std::move(_waiting.front());
        _waiting.pop_front();
        // Still true, because further paths may be waiting behind this one.
        if (_buffers.contains(path)) return true;
    }
    decode(path);
    return true;
}

const Effects::Effect* Effects::find(int id) const {
    const auto found = std::find_if(_effects.begin(), _effects.end(), [id](const Effect& e) { return e.id == id; });
    return found != _effects.end() ? &*found : nullptr;
}

// What has ended goes; if all still sound, the oldest that would end by itself.
void Effects::makeRoom() {
    for (size_t i = _effects.size(); i-- > 0;) {
        if (getState(_effects[i].source) == AL_STOPPED) stop(_effects[i].id);
    }
    if (_effects.size() < MOST_EFFECTS) return;
    const auto oldest = std::find_if(_effects.begin(), _effects.end(), [](const Effect& e) { return !e.loop; });
    // If all are loops, the very first has to go.
    stop(oldest != _effects.end() ? oldest->id : _effects.front().id);
}

unsigned Effects::getBuffer(const std::string& path) {
    {
        const std::lock_guard lock(_mutex);
        const auto found = _buffers.find(path);
        if (found != _buffers.end()) return found->second;
    }
    return decode(path);
}

// Both threads may decode the same file at once; the first one's buffer stays. A broken file is remembered as 0.
unsigned Effects::decode(const std::string& path) {
    ALuint buffer = 0;
    if (const auto file = SoundFile::open(path)) {
        const std::vector<int16_t>& samples = file->read(LONGEST_EFFECT);
        alGenBuffers(1, &buffer);
        alBufferData(buffer, file->isStereo() ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                     static_cast<ALsizei>(samples.size() * sizeof samples[0]), file->getRate());
    }
    const std::lock_guard lock(_mutex);
    // `emplace` keeps an entry that is there, so both callers get the same buffer.
    const auto [entry, isNew] = _buffers.emplace(path, buffer);
    if (!isNew) alDeleteBuffers(1, &buffer);
    return entry->second;
}

}  // namespace engine
