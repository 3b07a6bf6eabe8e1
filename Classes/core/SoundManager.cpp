/*
 * Plays music and effects through the audio engine as far as the player's two switches allow.
 * Starting and resuming ask the switch first, while pausing and stopping work whatever it says.
 * The methods that return an id give NOT_PLAYED when nothing was started, and stopEffect accepts
 * that value. Fades of the music run in one shared VolumeFade, which is stopped before a volume is
 * set directly, so that its next step does not overwrite it. Toggling a switch only stores it and
 * calls nothing in the audio engine.
 */
#include "core/SoundManager.h"

#include <bitset>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/Game.h"

namespace game {
namespace {

// No run below may go beyond this number: hasEffect sizes its bitset by it, and set throws on a
// greater one.
constexpr int LAST_NUMBERED_SOUND = 300;

// First and last number of each run of effects that have a sound.
constexpr std::pair<int, int> VALID_EFFECTS[] = {
    {5, 5},     {7, 12},    {16, 23},   {26, 26},   {30, 32},   {34, 34},   {36, 36},   {38, 39},
    {41, 41},   {43, 45},   {47, 49},   {51, 52},   {57, 58},   {60, 61},   {63, 65},   {67, 67},
    {69, 71},   {73, 73},   {75, 75},   {77, 78},   {84, 85},   {87, 89},   {93, 94},   {96, 96},
    {98, 99},   {101, 101}, {114, 114}, {116, 119}, {121, 122}, {124, 125}, {127, 127}, {132, 133},
    {136, 137}, {139, 141}, {144, 151}, {153, 153}, {156, 159}, {161, 161}, {163, 165}, {167, 171},
    {179, 182}, {184, 184}, {192, 192}, {194, 195}, {197, 198}, {208, 208}, {210, 211}, {219, 219},
};

std::string effectFile(int number) {
    return "fx_effect_" + std::to_string(number) + ".mp3";
}
std::string skillFile(int number) {
    return "fx_skill_" + std::to_string(number) + ".mp3";
}

Audio& audio() {
    return *Audio::getInstance();
}

// The player's switches.
constexpr const char* MUSIC_SETTING = "isSndBgm";
constexpr const char* EFFECTS_SETTING = "isSndEffect";

// A switch that was never stored counts as on.
bool isOn(const char* setting) {
    return Settings::getInstance()->getBool(setting, true);
}

void toggle(const char* setting) {
    Settings::getInstance()->setBool(setting, !isOn(setting));
    Settings::getInstance()->flush();
}

// The volume of the music on its way up or down.
class VolumeFade : public Ref {
public:
    static VolumeFade& getInstance() {
        static auto* instance = new VolumeFade;
        return *instance;
    }

    // Sets the first volume at once and then takes ten steps in one second: from 0 to 1 it passes
    // 0.1, 0.2 and so on. The first call is no repetition, hence STEPS - 1.
    void start(float from, float to) {
        stop();
        if (!SoundManager::isMusicOn()) return;
        audio().setMusicVolume(from);
        scheduler().schedule(this, KEY, {.interval = STEP_SECONDS, .repeat = STEPS - 1},
                             [this, from, to, step = 0](float) mutable {
                                 // The music may be switched off during the fade; the volume then
                                 // stays at the last step.
                                 if (SoundManager::isMusicOn())
                                     audio().setMusicVolume(std::lerp(from, to, static_cast<float>(++step) / STEPS));
                                 else
                                     stop();
                             });
    }
    void stop() { scheduler().unschedule(this, KEY); }

private:
    static constexpr const char* KEY = "fade";
    static constexpr int STEPS = 10;
    static constexpr float STEP_SECONDS = 0.1f;

    static Scheduler& scheduler() { return Director::getInstance()->getScheduler(); }
};

}  // namespace

void SoundManager::playSound(std::string_view type, const std::string& file, bool loop) {
    if (type == CHANNEL_BGM && isMusicOn()) audio().playMusic(file, loop);
    // Number 0 stands for "no sound" in the effect tables.
    if (type == CHANNEL_EFFECT && areEffectsOn() && file != "fx_effect_0.mp3") audio().playEffect(file, {.loop = loop});
}

int SoundManager::playNumberedEffect(std::string_view type, int effectNo, const std::string& file, bool loop,
                                     int distance) {
    // On the effect channel the number decides whether to play; what plays is the file.
    if (type == CHANNEL_EFFECT && !hasEffect(effectNo)) return NOT_PLAYED;
    return playEffectWithin(file, loop, distance, HEARING_DISTANCE);
}

int SoundManager::playEffectWithin(const std::string& file, bool loop, int value, int limit) {
    // The limit itself is still within: with a limit of 10, 10 plays and 11 does not.
    return areEffectsOn() && value <= limit ? audio().playEffect(file, {.loop = loop}) : NOT_PLAYED;
}

int SoundManager::playSoundWithPitch(std::string_view type, const std::string& file, bool loop, float pitch, float pan,
                                     float gain) {
    if (type != CHANNEL_EFFECT || !areEffectsOn()) return NOT_PLAYED;
    return audio().playEffect(file, {.loop = loop, .pitch = pitch, .pan = pan, .gain = gain});
}

void SoundManager::pauseSound(std::string_view type) {
    if (type == CHANNEL_BGM) audio().pauseMusic();
    if (type == CHANNEL_EFFECT) audio().pauseAllEffects();
}

void SoundManager::resumeSound(std::string_view type) {
    // What was paused stays paused when its switch has gone off meanwhile.
    if (type == CHANNEL_BGM && isMusicOn()) audio().resumeMusic();
    if (type == CHANNEL_EFFECT && areEffectsOn()) audio().resumeAllEffects();
}

void SoundManager::stopSound(std::string_view type) {
    if (type == CHANNEL_BGM) audio().stopMusic();
    if (type == CHANNEL_EFFECT) audio().stopAllEffects();
}

void SoundManager::stopEffect(int id) {
    if (id != NOT_PLAYED) audio().stopEffect(id);
}

void SoundManager::pauseAllSound() {
    for (const char* channel : {CHANNEL_BGM, CHANNEL_EFFECT}) pauseSound(channel);
}

void SoundManager::resumeAllSound() {
    for (const char* channel : {CHANNEL_BGM, CHANNEL_EFFECT}) resumeSound(channel);
}

void SoundManager::stopAllSound() {
    for (const char* channel : {CHANNEL_BGM, CHANNEL_EFFECT}) stopSound(channel);
}

bool SoundManager::hasSound(const std::string& file) {
    return !file.empty() && Files::getInstance()->exists(file);
}

bool SoundManager::hasEffect(int effectNo) {
    // Built once, on the first call; the run from 16 to 23 sets eight bits. After that an answer
    // is one lookup.
    static const auto valid = [] {
        std::bitset<LAST_NUMBERED_SOUND + 1> numbers;
        for (const auto& [first, last] : VALID_EFFECTS)
            for (int number = first; number <= last; ++number) numbers.set(static_cast<size_t>(number));
        return numbers;
    }();
    // The range comes first, because indexing a bitset does no check and a negative number would
    // become a huge index.
    return effectNo >= 0 && effectNo <= LAST_NUMBERED_SOUND && valid[static_cast<size_t>(effectNo)];
}

// Three conditions must hold: the number is in the table, effects are on and the file exists.
void SoundManager::preloadNumberedEffect(int effectNo) {
    if (hasEffect(effectNo)) preloadSkillSound(effectFile(effectNo));
}

void SoundManager::preloadSkillSound(const std::string& file) {
    if (areEffectsOn() && hasSound(file)) audio().preloadEffect(file);
}

void SoundManager::unloadEffects() {
    if (!areEffectsOn()) return;
    int unloaded = 0;
    // Skills have no table of valid numbers, so two names are tried for each of the 300 numbers,
    // 600 in all. The count is of files that exist, loaded or not.
    for (int number = 1; number <= LAST_NUMBERED_SOUND; ++number) {
        for (const std::string& file : {effectFile(number), skillFile(number)}) {
            if (!hasSound(file)) continue;
            audio().unloadEffect(file);
            ++unloaded;
        }
    }
    LOG_DEBUG("result : %d files unloaded", unloaded);
}

void SoundManager::setMusicVolume(float volume) {
    if (!isMusicOn()) return;
    VolumeFade::getInstance().stop();
    audio().setMusicVolume(volume);
}

// Unlike setMusicVolume this asks no switch, so the volumes are set even while music or effects
// are off.
void SoundManager::setAllVolume(float volume) {
    VolumeFade::getInstance().stop();
    audio().setEffectsVolume(volume);
    audio().setMusicVolume(volume);
}

// With the music on, it jumps to silence first, whatever the volume was.
void SoundManager::fadeMusicIn() {
    VolumeFade::getInstance().start(0, 1);
}
// It starts from full volume and leaves the music playing at 0; it does not stop it.
void SoundManager::fadeMusicOut() {
    VolumeFade::getInstance().start(1, 0);
}

bool SoundManager::isMusicOn() {
    return isOn(MUSIC_SETTING);
}
bool SoundManager::areEffectsOn() {
    return isOn(EFFECTS_SETTING);
}

void SoundManager::toggleMusic() {
    toggle(MUSIC_SETTING);
}
void SoundManager::toggleEffects() {
    toggle(EFFECTS_SETTING);
}

void SoundManager::playRandomMusic() {
    constexpr const char* TRACKS[] = {"bgm_plain.mp3", "bgm_snowy.mp3", "bgm_destroide.mp3", "bgm_hell.mp3"};
    // The bounds are the first and last index of TRACKS and must follow its length.
    playSound(CHANNEL_BGM, TRACKS[randomInt(0, 3)], true);
}

void SoundManager::release() {
    audio().end();
}

}  // namespace game
