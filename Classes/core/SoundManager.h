#pragma once

#include <string>
#include <string_view>

namespace game {

inline constexpr const char* CHANNEL_BGM = "bgm";
inline constexpr const char* CHANNEL_EFFECT = "effect";
// The channel of effects that have no number.
inline constexpr const char* CHANNEL_NON_EFFECT = "non_effect";
inline constexpr const char* SOUND_BUTTON = "fx_button01.mp3";

// The game's rules over the engine's sound: two channels by name, each with the player's switch; any other channel
// name does nothing.
class SoundManager {
public:
    static constexpr int NOT_PLAYED = -1;
    // How far sounds are heard: ten cells of the battle's map.
    static constexpr int HEARING_DISTANCE = 100;

    static void playSound(std::string_view type, const std::string& file, bool loop = false);
    // Plays an effect. Numbers without a sound of their own are refused on the channel "effect".
    static int playNumberedEffect(std::string_view type, int effectNo, const std::string& file, bool loop,
                                  int distance = 0);
    // Plays an effect while a value is within its limit, such as a distance within earshot.
    static int playEffectWithin(const std::string& file, bool loop, int value, int limit);
    static int playSoundWithPitch(std::string_view type, const std::string& file, bool loop, float pitch, float pan,
                                  float gain);

    static void pauseSound(std::string_view type);
    static void resumeSound(std::string_view type);
    static void stopSound(std::string_view type);
    static void stopEffect(int id);
    // Both channels at once.
    static void pauseAllSound();
    static void resumeAllSound();
    static void stopAllSound();

    static bool hasSound(const std::string& file);
    // Whether there is a sound "fx_effect_%d.mp3" of that number.
    static bool hasEffect(int effectNo);
    static void preloadNumberedEffect(int effectNo);
    static void preloadSkillSound(const std::string& file);
    static void unloadEffects();

    static void setMusicVolume(float volume);
    static void setAllVolume(float volume);
    // Let the music swell from silence, or die away, in ten steps within a second. Whatever else sets its volume
    // meanwhile, another fade included, takes over; switched off, the music keeps the volume that it had.
    static void fadeMusicIn();
    static void fadeMusicOut();
    // How the player's switches stand, not whether something plays.
    static bool isMusicOn();
    static bool areEffectsOn();
    static void toggleMusic();
    static void toggleEffects();

    static void playRandomMusic();
    static void release();
};

}  // namespace game
