#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct sf_private_tag;

namespace engine {

// Reads a sound file piece by piece: MP3, Ogg, WAV and others, with one or two channels.
class SoundFile {
public:
    // Returns null, after a log line, for a file that cannot be read.
    static std::unique_ptr<SoundFile> open(const std::string& path);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    bool isStereo() const { return _isStereo; }
    int getRate() const { return _rate; }

    // Reads the next samples, at most this many seconds of them; none at the end.
    const std::vector<int16_t>& read(float seconds);
    bool rewind();

private:
    SoundFile() = default;

    sf_private_tag* _file = nullptr;
    bool _isStereo = false;
    int _rate = 0;
    int64_t _length = 0;  // in frames
    std::vector<int16_t> _samples;
};

}  // namespace engine
