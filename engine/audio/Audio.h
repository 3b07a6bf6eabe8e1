#pragma once

#include <string>

namespace engine {

struct EffectOptions {
    bool loop = false;
    float pitch = 1;
    float pan = 0;  // -1 left to 1 right
    float gain = 1;
};

// One piece of music and many effects. A missing file is harmless; after `end` the next play starts it all again.
class Audio {
public:
    static Audio* getInstance();

    void playMusic(const std::string& name, bool loop);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    bool isMusicPlaying() const;
    // Volumes go from 0 to 1.
    void setMusicVolume(float volume);
    float getMusicVolume() const;

    // Returns the effect's id for the functions below, or -1 when it could not start.
    int playEffect(const std::string& name, const EffectOptions& options = {});
    void stopEffect(int id);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    bool isEffectPlaying(int id) const;
    void setEffectsVolume(float volume);
    float getEffectsVolume() const;

    void preloadEffect(const std::string& name);
    void unloadEffect(const std::string& name);

    void end();

private:
    Audio();

    struct State;
    State* _state;
};

}  // namespace engine
