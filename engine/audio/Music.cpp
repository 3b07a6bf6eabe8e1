/*
 * Streams one piece of music through a single OpenAL source and four small buffers that go round
 * between `_free` and the source's queue. `play` just notes the path; `refill` opens the file,
 * collects played buffers, fills them and starts the source, so it must be called again and again.
 * When the file has no more and all buffers are back, `silence` ends the piece. `_mutex` keeps
 * `play`, `stop` and `refill` from running into one another.
 */
#include "engine/audio/Music.h"

#include <AL/al.h>

#include <utility>

namespace engine {
namespace {

constexpr float BUFFER_SECONDS = 0.25f;

}  // namespace

Music::Music() {
    alGenSources(1, &_source);
    alGenBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
    alSourcei(_source, AL_SOURCE_RELATIVE, AL_TRUE);
    silence();
}

Music::~Music() {
    alDeleteSources(1, &_source);
    alDeleteBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
}

void Music::play(const std::string& path, bool loop) {
    const std::lock_guard lock(_mutex);
    silence();
    _path = path;
    _loop = loop;
}

void Music::stop() {
    const std::lock_guard lock(_mutex);
    silence();
}

void Music::pause() {
    const std::lock_guard lock(_mutex);
    _isPaused = true;
    alSourcePause(_source);
}

void Music::resume() {
    const std::lock_guard lock(_mutex);
    // Without a file nothing is queued yet, and `refill` will start the source.
    if (std::exchange(_isPaused, false) && _file) alSourcePlay(_source);
}

bool Music::isPlaying() const {
    const std::lock_guard lock(_mutex);
    return !_path.empty() && !_isPaused;
}

void Music::setVolume(float volume) {
    alSourcef(_source, AL_GAIN, volume);
}

bool Music::refill() {
    const std::lock_guard lock(_mutex);
    if (_path.empty() || _isPaused) return false;
    if (!_file && !openFile()) return false;

    ALint played = 0;
    for (alGetSourcei(_source, AL_BUFFERS_PROCESSED, &played); played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(_source, 1, &buffer);
        _free.push_back(buffer);
    }
    while (!_free.empty()) {
        const std::vector<int16_t>& samples = readOn();
        if (samples.empty()) break;
        const ALuint buffer = _free.back();
        _free.pop_back();
        alBufferData(buffer, _file->isStereo() ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                     static_cast<ALsizei>(samples.size() * sizeof samples[0]), _file->getRate());
        alSourceQueueBuffers(_source, 1, &buffer);
    }
    // Nothing queued and nothing read: the end has been heard.
    if (_free.size() == _buffers.size()) {
        silence();
        return false;
    }
    ALint state = 0;
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    // At the start, and when the worker came too late.
    if (state != AL_PLAYING) alSourcePlay(_source);
    return true;
}

bool Music::openFile() {
    _file = SoundFile::open(_path);
    // An empty path keeps `refill` from trying the broken file again.
    if (!_file) _path.clear();
    return _file != nullptr;
}

const std::vector<int16_t>& Music::readOn() {
    const std::vector<int16_t>& samples = _file->read(BUFFER_SECONDS);
    // An empty file gives nothing after the rewind either, so a loop of it ends like a finished
    // piece.
    return samples.empty() && _loop && _file->rewind() ? _file->read(BUFFER_SECONDS) : samples;
}

void Music::silence() {
    alSourceStop(_source);
    // Takes the whole queue off the source, which OpenAL allows only once it is stopped; then all
    // buffers are free.
    alSourcei(_source, AL_BUFFER, 0);
    _free.assign(_buffers.begin(), _buffers.end());
    _file = nullptr;
    _path.clear();
    _isPaused = false;
}

}  // namespace engine
