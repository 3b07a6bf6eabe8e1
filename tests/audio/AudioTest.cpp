/*
 * Checks the audio engine with real sound files, which each test writes into a temporary folder of
 * its own process. Playback goes on beside the test, so the tests poll for a state for a limited
 * time rather than expect it at once. All of them use the one `Audio` instance; it is ended after
 * each test, and a test that changes a volume has to put it back. The last test reads damaged
 * files through `SoundFile` directly, without playing them.
 */
#include "engine/audio/Audio.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "engine/audio/SoundFile.h"
#include "engine/storage/Files.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// The samples of all channels lie in one row, and `sf_write_float` counts single samples, not
// frames: 0.2 seconds in stereo are 4410 frames, or 8820 samples. The height of 0.3 stays well
// inside the range of -1 to 1, so nothing is clipped.
void writeTone(const std::string& path, int format, int channels, float seconds) {
    SF_INFO info{.samplerate = 22050, .channels = channels, .format = format};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    std::vector<float> samples(static_cast<size_t>(22050 * seconds) * static_cast<size_t>(channels));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.3f * std::sin(static_cast<float>(i) * 0.1f);
    sf_write_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(file);
}

// Returns as soon as the condition holds. Expecting false from it means that something must not
// happen within the time, and such a check always takes the full time when it passes.
template <class Condition>
bool waitFor(Condition condition, int milliseconds = 5000) {
    for (int i = 0; i < milliseconds && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return condition();
}

class AudioTest : public testing::Test {
protected:
    // The short tone ends quickly enough to wait for, the 20 seconds of the long one outlast the
    // checks made on it, and the broken file has a sound's name but no sound in it.
    void SetUp() override {
        fs::create_directories(folder);
        writeTone(folder / "short.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 2, 0.2f);
        writeTone(folder / "long.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1, 20);
        std::ofstream(folder / "broken.mp3") << "no sound at all";
        Files::getInstance()->setResourceRoot(folder);
        Files::getInstance()->setSearchPaths({});
    }
    void TearDown() override {
        // Ended before the folder goes, so that nothing plays from files about to be deleted and
        // no sound runs on into the next test.
        audio->end();
        fs::remove_all(folder);
    }

    // The process number keeps test programs that run at the same time out of each other's files.
    const fs::path folder = fs::temp_directory_path() / ("audio-test-" + std::to_string(getpid()));
    Audio* audio = Audio::getInstance();
};

TEST_F(AudioTest, MusicEndsLoopsAndPauses) {
    audio->playMusic("short.mp3", false);
    EXPECT_TRUE(audio->isMusicPlaying());
    EXPECT_TRUE(waitFor([this] { return !audio->isMusicPlaying(); })) << "it ends by itself";

    audio->playMusic("short.mp3", true);
    // 700 milliseconds are more than three lengths of the 0.2 second tone, so the music must have
    // started over to be still playing.
    EXPECT_FALSE(waitFor([this] { return !audio->isMusicPlaying(); }, 700));
    audio->pauseMusic();
    EXPECT_FALSE(audio->isMusicPlaying());
    audio->resumeMusic();
    EXPECT_TRUE(audio->isMusicPlaying());
    audio->stopMusic();
    EXPECT_FALSE(audio->isMusicPlaying());
    audio->resumeMusic();
    EXPECT_FALSE(audio->isMusicPlaying()) << "what was stopped stays silent";
}

TEST_F(AudioTest, EffectsAreAddressedByTheirId) {
    const int once = audio->playEffect("short.mp3", {.pitch = 2, .pan = -1, .gain = 0.5f});
    const int loop = audio->playEffect("short.mp3", {.loop = true});
    const int longer = audio->playEffect("long.wav");
    ASSERT_GE(once, 0);
    ASSERT_NE(once, loop);
    // Only the effect without a loop ends; the looping one must still play after 300 milliseconds,
    // which is longer than its file.
    EXPECT_TRUE(waitFor([&] { return !audio->isEffectPlaying(once); }));
    EXPECT_FALSE(waitFor([&] { return !audio->isEffectPlaying(loop); }, 300));

    audio->pauseAllEffects();
    EXPECT_FALSE(audio->isEffectPlaying(loop));
    audio->resumeAllEffects();
    EXPECT_TRUE(audio->isEffectPlaying(loop) && audio->isEffectPlaying(longer));
    audio->stopEffect(loop);
    EXPECT_FALSE(audio->isEffectPlaying(loop));
    EXPECT_TRUE(audio->isEffectPlaying(longer));

    // However much is going on, a new sound is heard, and loops go on.
    const int kept = audio->playEffect("short.mp3", {.loop = true});
    // Each new sound must play right after its start, though the hundred together would last far
    // longer than the loop takes. The checks below show who makes room: the older `longer` is
    // silent, the looping `kept` is not.
    for (int i = 0; i < 100; ++i) EXPECT_TRUE(audio->isEffectPlaying(audio->playEffect("long.wav")));
    EXPECT_TRUE(audio->isEffectPlaying(kept));
    EXPECT_FALSE(audio->isEffectPlaying(longer));

    // Unloading concerns one file only, so the loop made from the other one goes on.
    audio->unloadEffect("long.wav");
    EXPECT_TRUE(audio->isEffectPlaying(kept));
    audio->stopAllEffects();
    EXPECT_FALSE(audio->isEffectPlaying(kept));
}

TEST_F(AudioTest, WhatIsMissingOrBrokenIsHarmless) {
    for (const char* name : {"missing.mp3", "broken.mp3", ""}) {
        EXPECT_EQ(audio->playEffect(name), -1) << name;
        audio->playMusic(name, true);
        // Music that cannot be opened may count as playing for a moment, hence the wait; the
        // effect above has to report its failure at once with -1.
        EXPECT_TRUE(waitFor([this] { return !audio->isMusicPlaying(); })) << name;
        audio->preloadEffect(name);
        audio->unloadEffect(name);
    }
    // The id of a failed effect may be handed back without a check.
    audio->stopEffect(-1);
}

// `end` must leave the engine usable: each round loads and plays again, and calls that come after
// the end do no harm. The volume outlives all five rounds, and since 0.25 is exact as a float it
// can be compared directly.
TEST_F(AudioTest, StartsAgainAfterItsEnd) {
    audio->setEffectsVolume(0.25f);
    for (int i = 0; i < 5; ++i) {
        audio->preloadEffect("short.mp3");
        audio->preloadEffect("long.wav");
        audio->playMusic("long.wav", false);
        EXPECT_GE(audio->playEffect("short.mp3"), 0);
        audio->end();
        EXPECT_FALSE(audio->isMusicPlaying());
        audio->resumeMusic();
        audio->stopAllEffects();
    }
    EXPECT_EQ(audio->getEffectsVolume(), 0.25f);
    // The instance is shared, so the volume goes back to full for the tests that follow.
    audio->setEffectsVolume(1);
}

TEST_F(AudioTest, SurvivesRandomDamage) {
    // The fixed seed repeats the same sequence of damage in every run; only the number of rounds
    // depends on the speed of the machine.
    std::mt19937 random(1);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
    writeTone(folder / "short.wav", SF_FORMAT_WAV | SF_FORMAT_IMA_ADPCM, 1, 0.1f);
    writeTone(folder / "short.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 1, 0.1f);
    const char* names[] = {"short.mp3", "short.wav", "short.ogg"};
    for (int round = 0; std::chrono::steady_clock::now() < end; ++round) {
        // Each round starts from an undamaged file, taking the three formats in turn. Two of the
        // four changed bytes fall within the first 100, the other two anywhere.
        std::ifstream original(folder / names[round % 3], std::ios::binary);
        std::string bytes(std::istreambuf_iterator<char>(original), {});
        // Mostly in the header, where damage does more.
        for (int i = 0; i < 4; ++i) bytes[random() % (i < 2 ? 100 : bytes.size())] = static_cast<char>(random());
        std::ofstream(folder / "damaged", std::ios::binary) << bytes;
        // A damaged file may be refused or opened. Nothing is asserted about its sound: the test
        // passes if reading comes to an end and rewinding works without a crash.
        if (const auto file = SoundFile::open(folder / "damaged")) {
            while (!file->read(1).empty()) {
            }
            file->rewind();
        }
    }
}

}  // namespace
}  // namespace engine
