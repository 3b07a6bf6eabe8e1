#pragma once

#include <array>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/audio/SoundFile.h"

namespace engine {

// The piece of music. The worker decodes it a little ahead of what is heard; everything else is the main thread's.
class Music {
public:
    Music();
    ~Music();
    Music(const Music&) = delete;
    Music& operator=(const Music&) = delete;

    void play(const std::string& path, bool loop);
    void stop();
    void pause();
    void resume();
    bool isPlaying() const;
    void setVolume(float volume);

    // Decodes a little further; false when that is not needed for now.
    bool refill();

private:
    bool openFile();
    const std::vector<int16_t>& readOn();
    void silence();

    mutable std::mutex _mutex;
    unsigned _source = 0;
    std::array<unsigned, 4> _buffers{};
    std::vector<unsigned> _free;

    std::string _path;  // empty when nothing plays
    bool _loop = false;
    bool _isPaused = false;
    std::unique_ptr<SoundFile> _file;
};

}  // namespace engine
