#include "core/SoundManager.h"

#include "engine/audio/Audio.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class SoundManagerTest : public GameTest {
protected:
    void TearDown() override {
        SoundManager::release();
        SoundManager::setAllVolume(1);
        switchTo(true, true);
        GameTest::TearDown();
    }
    static void switchTo(bool music, bool effects) {
        DataManager* data = DataManager::getInstance();
        if (data->getIsSoundBgm() != music) data->setIsSoundBgm();
        if (data->getIsSoundEffect() != effects) data->setIsSoundEffect();
    }
    static Audio& audio() { return *Audio::getInstance(); }
};

TEST_F(SoundManagerTest, ChannelsHaveTheirOwnSwitches) {
    switchTo(false, false);
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    SoundManager::randomBgm();
    EXPECT_FALSE(audio().isMusicPlaying());
    EXPECT_EQ(SoundManager::playSoundWithPitch(CHANNEL_EFFECT, SOUND_BUTTON, false, 1, 0, 1), -1);
    EXPECT_EQ(SoundManager::playSoundEffectOnly("non_effect", 5, SOUND_BUTTON, false), -1);

    switchTo(true, false);
    SoundManager::playSound("BGM", "bgm_world.mp3", true);
    EXPECT_FALSE(audio().isMusicPlaying());
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    EXPECT_TRUE(audio().isMusicPlaying());

    SoundManager::pauseSound(CHANNEL_BGM);
    switchTo(false, false);
    SoundManager::resumeSound(CHANNEL_BGM);
    SoundManager::bgmVolumeChange(0.5f);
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
        return SoundManager::playSoundEffectOnly(type, number, SOUND_BUTTON, false, distance) != -1;
    };
    EXPECT_TRUE(play(CHANNEL_EFFECT, 5, 100));
    EXPECT_FALSE(play(CHANNEL_EFFECT, 5, 101));
    EXPECT_FALSE(play(CHANNEL_EFFECT, 6, 0));
    EXPECT_TRUE(play("non_effect", 6, 0));

    int valid = 0;
    for (int number = -10; number < 400; ++number) valid += SoundManager::isValid(number);
    EXPECT_EQ(valid, 111);
    for (const int number : {5, 144, 151, 219}) EXPECT_TRUE(SoundManager::isValid(number)) << number;
    for (const int number : {4, 6, 152, 220, -5, INT_MAX, INT_MIN}) EXPECT_FALSE(SoundManager::isValid(number));

    EXPECT_TRUE(SoundManager::isSoundExist(SOUND_BUTTON));
    EXPECT_FALSE(SoundManager::isSoundExist("fx_none.mp3"));
    EXPECT_FALSE(SoundManager::isSoundExist(""));
    SoundManager::stopEffectSoundById(-1);
    SoundManager::preloadSoundEffect(5);
    SoundManager::unloadSoundEffect();
}

}  // namespace
}  // namespace game
