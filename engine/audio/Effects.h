#pragma once

#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/audio/Audio.h"

namespace engine {

// Short sounds, many at once, from a cache of decoded files. The worker fills the cache ahead; everything else is the
// main thread's.
class Effects {
public:
    Effects() = default;
    ~Effects();
    Effects(const Effects&) = delete;
    Effects& operator=(const Effects&) = delete;

    // Returns the effect's id, or -1 when it could not start.
    int play(const std::string& path, const EffectOptions& options);
    void stop(int id);
    bool isPlaying(int id) const;
    void stopAll();
    void pauseAll();
    void resumeAll();
    void setVolume(float volume);

    void preload(const std::string& path);
    void unload(const std::string& path);
    // Decodes one waiting file; false when there is none.
    bool decodeNext();

private:
    struct Effect {
        int id;
        unsigned source;
        unsigned buffer;
        bool loop;
        float gain;
    };

    const Effect* find(int id) const;
    void makeRoom();
    unsigned getBuffer(const std::string& path);
    unsigned decode(const std::string& path);

    // Ids go on over the whole process, so that an old one never means another effect after a new start.
    static inline int _lastId = 0;
    float _volume = 1;
    std::vector<Effect> _effects;  // the oldest first

    std::mutex _mutex;  // guards what follows
    std::map<std::string, unsigned> _buffers;
    std::deque<std::string> _waiting;
};

}  // namespace engine
