/*
 * Reads sound files through libsndfile as 16-bit samples, with left and right in turn for stereo.
 * After `open`, each `read` goes on where the last one stopped and reuses `_samples`, so its
 * result holds only until the next `read`.
 */
#include "engine/audio/SoundFile.h"

#include <sndfile.h>

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

std::unique_ptr<SoundFile> SoundFile::open(const std::string& path) {
    std::unique_ptr<SoundFile> sound(new SoundFile);
    SF_INFO info{};
    sound->_file = sf_open(path.c_str(), SFM_READ, &info);
    if (!sound->_file) {
        LOG_WARNING("Cannot play %s: %s", path.c_str(), sf_strerror(nullptr));
        return nullptr;
    }
    if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.samplerate > 192000) {
        LOG_WARNING("Cannot play %s: %d channels at %d Hz", path.c_str(), info.channels, info.samplerate);
        return nullptr;
    }
    sound->_isStereo = info.channels == 2;
    sound->_rate = info.samplerate;
    sound->_length = info.frames;
    return sound;
}

SoundFile::~SoundFile() {
    if (_file) sf_close(_file);
}

const std::vector<int16_t>& SoundFile::read(float seconds) {
    // The file's length caps the room: 60 s asked of a 2 s file at 44100 Hz reserves 88200 frames,
    // not 2646000.
    const auto frames = std::min<sf_count_t>(static_cast<sf_count_t>(seconds * static_cast<float>(_rate)), _length);
    const int channels = _isStereo ? 2 : 1;
    _samples.resize(static_cast<size_t>(frames * channels));
    const sf_count_t count = sf_readf_short(_file, _samples.data(), frames);
    // Cut to what was read, so an empty result means the end or a failure.
    _samples.resize(static_cast<size_t>(std::max<sf_count_t>(count, 0) * channels));
    return _samples;
}

bool SoundFile::rewind() {
    return sf_seek(_file, 0, SEEK_SET) == 0;
}

}  // namespace engine
