/*
 * Plays sounds through SoundManager and checks the outcome on the Audio instance beneath it. Music
 * and effects each have a switch, and a request meets the switch, the channel's name, the effect's
 * number and the listener's distance before it is heard. Effects that are not played answer with
 * -1 instead of an id. Fades move on only while run() lets frames pass. Switches and volume are
 * shared by all tests, so the fixture puts them back after each one.
 */
#include <cmath>

#include "core/SoundManager.h"
#include "engine/audio/Audio.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

// Stops using the sounds first, then restores full volume and both switches, all before the base
// fixture takes the game down.
class SoundManagerTest : public GameTest {
protected:
    void TearDown() override {
        SoundManager::release();
        SoundManager::setAllVolume(1);
        switchTo(true, true);
        GameTest::TearDown();
    }
    // SoundManager offers only toggles, so each one is flipped just when it differs from what is
    // wanted.
    static void switchTo(bool music, bool effects) {
        if (SoundManager::isMusicOn() != music) SoundManager::toggleMusic();
        if (SoundManager::areEffectsOn() != effects) SoundManager::toggleEffects();
    }
    static Audio& audio() { return *Audio::getInstance(); }
};

TEST_F(SoundManagerTest, ChannelsHaveTheirOwnSwitches) {
    switchTo(false, false);
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    SoundManager::playRandomMusic();
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_EQ(SoundManager::playSoundWithPitch(CHANNEL_EFFECT, SOUND_BUTTON, false, 1, 0, 1), -1);
    EXPECT_EQ(SoundManager::playNumberedEffect("non_effect", 5, SOUND_BUTTON, false), -1);

    switchTo(true, false);
    // "BGM" is not the name of the music channel, so nothing starts although music is on.
    SoundManager::playSound("BGM", "bgm_world.mp3", true);
    EXPECT_FALSE(audio().isMusicPlaying());
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    EXPECT_TRUE(audio().isMusicPlaying());

    SoundManager::pauseSound(CHANNEL_BGM);
    // Music that is switched off while paused stays paused, and the new volume does not reach
    // Audio, which stays at 1. Once the switch is on again, the same resume call continues it.
    switchTo(false, false);
    SoundManager::resumeSound(CHANNEL_BGM);
    SoundManager::setMusicVolume(0.5f);
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_EQ(audio().getMusicVolume(), 1);
    switchTo(true, false);
    SoundManager::resumeSound(CHANNEL_BGM);
    EXPECT_TRUE(audio().isMusicPlaying());
    SoundManager::stopSound(CHANNEL_BGM);
    EXPECT_FALSE(audio().isMusicPlaying());
}

TEST_F(SoundManagerTest, BattleSoundsNeedANumberAndAnEar) {
    const auto play = [](const char* type, int number, int distance) {
        return SoundManager::playNumberedEffect(type, number, SOUND_BUTTON, false, distance) != -1;
    };
    // A distance of 100 is still heard, 101 is not.
    EXPECT_TRUE(play(CHANNEL_EFFECT, 5, 100));
    EXPECT_FALSE(play(CHANNEL_EFFECT, 5, 101));
    // Number 6 has no effect, so the effect channel refuses it. The type "non_effect" skips this
    // check and plays the given file.
    EXPECT_FALSE(play(CHANNEL_EFFECT, 6, 0));
    EXPECT_TRUE(play("non_effect", 6, 0));

    int valid = 0;
    // The count over the whole range notices a number gained or lost anywhere; the single numbers
    // below it fix some edges, such as 151 in and 152 out.
    for (int number = -10; number < 400; ++number) valid += SoundManager::hasEffect(number);
    EXPECT_EQ(valid, 111);
    for (const int number : {5, 144, 151, 219}) EXPECT_TRUE(SoundManager::hasEffect(number)) << number;
    for (const int number : {4, 6, 152, 220, -5, INT_MAX, INT_MIN}) EXPECT_FALSE(SoundManager::hasEffect(number));

    EXPECT_TRUE(SoundManager::hasSound(SOUND_BUTTON));
    EXPECT_FALSE(SoundManager::hasSound("fx_none.mp3"));
    EXPECT_FALSE(SoundManager::hasSound(""));
    // -1 is what a refused play returns, so stopping it must do no harm.
    SoundManager::stopEffect(-1);
    SoundManager::preloadNumberedEffect(5);
    SoundManager::unloadEffects();
}

TEST_F(SoundManagerTest, BothChannelsAtOnce) {
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    // A distance equal to the limit is still within it; 6 against 5 is not.
    const int effect = SoundManager::playEffectWithin(SOUND_BUTTON, true, 5, 5);
    EXPECT_EQ(SoundManager::playEffectWithin(SOUND_BUTTON, true, 6, 5), -1);
    EXPECT_TRUE(audio().isEffectPlaying(effect));

    SoundManager::pauseAllSound();
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_FALSE(audio().isEffectPlaying(effect));
    // With music off, resuming wakes only the effect. The music remains paused and goes on after
    // the switch is back on.
    switchTo(false, true);
    SoundManager::resumeAllSound();
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_TRUE(audio().isEffectPlaying(effect));
    switchTo(true, true);
    SoundManager::resumeAllSound();
    EXPECT_TRUE(audio().isMusicPlaying());
    SoundManager::stopAllSound();
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_FALSE(audio().isEffectPlaying(effect));
}

TEST_F(SoundManagerTest, FadesWhileFramesGoOn) {
    // Rounds to tenths, because a volume built from steps of 0.1 is seldom exact as a float.
    const auto volumeAfter = [](float seconds) {
        run(seconds);
        return std::round(audio().getMusicVolume() * 10) / 10;
    };
    SoundManager::fadeMusicIn();
    EXPECT_EQ(volumeAfter(0), 0);
    // The volume rises by 0.1 each tenth of a second, and only whole steps count: 0.35 seconds
    // give 0.3.
    EXPECT_FLOAT_EQ(volumeAfter(0.35f), 0.3f);
    EXPECT_EQ(volumeAfter(0.7f), 1);

    // A later word counts.
    SoundManager::fadeMusicIn();
    run(0.55f);
    // The fade out replaces the fade in and starts from full volume, not from the 0.5 reached so
    // far: two steps down from 1 leave 0.8.
    SoundManager::fadeMusicOut();
    EXPECT_FLOAT_EQ(volumeAfter(0.25f), 0.8f);
    // Setting a volume ends the running fade, or a second later it would no longer be 1.
    SoundManager::setMusicVolume(1);
    EXPECT_EQ(volumeAfter(1), 1);
    SoundManager::fadeMusicOut();
    EXPECT_EQ(volumeAfter(1.05f), 0);

    SoundManager::fadeMusicIn();
    run(0.55f);
    // Switching music off stops the fade after five steps, at 0.5, and a fade started while it is
    // off changes nothing.
    switchTo(false, true);
    EXPECT_FLOAT_EQ(volumeAfter(1), 0.5f);
    SoundManager::fadeMusicOut();
    EXPECT_FLOAT_EQ(volumeAfter(1), 0.5f);
}

}  // namespace
}  // namespace game
