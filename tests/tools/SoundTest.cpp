/*
 * Checks instruments, effect lists and songs through the samples or the parsed values they
 * produce. An instrument is played to a Mix and its pitch is measured from the left channel. A
 * song is rendered, examined for its loop, then written as an MP3 and read back with libsndfile.
 * Faulty texts must give an empty result rather than a partly parsed one.
 */
#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "sound/EffectList.h"
#include "sound/Player.h"
#include "sound/Song.h"
#include "sound/SoundFile.h"

namespace sound {
namespace {

// The pitch whose period the sound repeats best, within a semitone of what is expected.
double measurePitch(const std::vector<float>& samples, double expected) {
    // Skips the first tenth of a second. The sum reads ten periods past its end, about 0.4 seconds
    // in at A2, so the samples must last longer than that.
    const size_t start = SAMPLE_RATE / 10, length = SAMPLE_RATE / 5;
    double bestPitch = 0, best = -1;
    // Steps of 1.0005 are finer than a hundredth of a semitone. A sound outside the range still
    // fails its test, since the best match inside cannot be more accurate than the range's edge.
    for (double pitch = expected / 1.059; pitch < expected * 1.059; pitch *= 1.0005) {
        // Over ten periods, a small error in one of them shows.
        const auto shift = static_cast<size_t>(std::lround(10 * SAMPLE_RATE / pitch));
        double match = 0;
        for (size_t i = start; i < start + length; ++i) match += double{samples[i]} * samples[i + shift];
        if (match > best) best = match, bestPitch = pitch;
    }
    return bestPitch;
}

// The deviation is turned into semitones and may be 0.08 at most: for A2 at 110 Hz that is about
// half a hertz. Holding the note for a second gives measurePitch enough samples.
TEST(Sound, EverySourceIsInTune) {
    for (const char* source : {"sine", "saw", "square", "pluck", "bar", "voice"}) {
        for (const char* note : {"A2", "E4", "C#5"}) {
            const auto instrument = parseInstrument(std::string(source) + " hold=1 decay=2 note=" + note, "test");
            ASSERT_TRUE(instrument);
            Mix mix;
            Random random(source);
            play(*instrument, mix, random);
            const double expected = *parsePitch(note);
            EXPECT_NEAR(12 * std::log2(measurePitch(mix.getLeft(), expected) / expected), 0, 0.08) << source << note;
        }
    }
}

// Lists and ranges in braces multiply, with the last one running fastest, and numbers keep their
// leading zeros. Names may contain blanks.
TEST(Sound, EffectFamilies) {
    const auto effects =
        parseEffects("# comment\nfx_{knight,magic}_vox{08-10}: voice note=100..200\nfx_item reward-2: bell note=A4\n");
    ASSERT_TRUE(effects);
    std::vector<std::string> names;
    for (const Effect& effect : *effects) names.push_back(effect.name);
    EXPECT_EQ(names,
              (std::vector<std::string>{"fx_knight_vox08", "fx_knight_vox09", "fx_knight_vox10", "fx_magic_vox08",
                                        "fx_magic_vox09", "fx_magic_vox10", "fx_item reward-2"}));
    // Each member of a family draws its own note from the range, so two neighbours differ.
    const double first = effects->at(0).instrument[0].notes[0], second = effects->at(1).instrument[0].notes[0];
    EXPECT_NE(first, second);
    EXPECT_TRUE(std::min(first, second) >= 100 && std::max(first, second) <= 200);

    // Among the mistakes are a missing note, an unknown source or option, a dangling "+", and a
    // name that an earlier range has already produced.
    for (const char* mistake :
         {"fx_a", "fx_a: bell", "fx_a: harp note=A4", "fx_a: bell note=H4", "fx_a: bell note=A4 loud=1",
          "fx_a: bell note=A4 +", "fx_{1-3}: bell note=A4\nfx_2: bell note=A4"}) {
        EXPECT_FALSE(parseEffects(mistake)) << mistake;
    }
}

TEST(Sound, SongLoopsWithoutAGap) {
    // The only note begins half a beat before the end, so most of it belongs to the beginning.
    const auto song = Song::parse("song", "bell = sine sustain=1 decay=0.2 octave=4\n",
                                  "tempo 60\nsection a\nchords C\nbell r:3.5 C5:0.5\nplay a\n");
    ASSERT_TRUE(song);
    Mix mix = song->render();
    ASSERT_EQ(mix.getLeft().size(), 4u * SAMPLE_RATE);
    const auto loudest = [&](double from, double to) {
        const auto at = [&](double seconds) {
            return mix.getLeft().begin() + static_cast<long>(seconds * SAMPLE_RATE);
        };
        return *std::max_element(at(from), at(to));
    };
    EXPECT_GT(loudest(3.8, 4), 0.5f);
    EXPECT_GT(loudest(0, 0.05), 0.1f);
    // Exactly zero, since the tail has ended by then and the note has not yet begun.
    EXPECT_EQ(loudest(1, 3), 0);

    const std::string path = std::filesystem::temp_directory_path() / "soundTest.mp3";
    mix.setLoudness(-10, 1);
    ASSERT_TRUE(writeSoundFile(path, mix, 2));
    // libsndfile wants the format field to be zero before it opens a file for reading.
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    ASSERT_TRUE(file);
    std::vector<float> samples(static_cast<size_t>(info.frames * info.channels));
    EXPECT_EQ(sf_readf_float(file, samples.data(), info.frames), info.frames);
    sf_close(file);
    std::filesystem::remove(path);
    // MP3 works in blocks and pads the sound. The decoded length must still be exact, or the loop
    // would pause at its seam.
    EXPECT_EQ(info.frames, 4 * SAMPLE_RATE);
    EXPECT_LT(*std::max_element(samples.begin(), samples.end()), 1);
}

// Two chords mean two bars of four beats each. Bars of three or five beats, unknown players,
// sections or chords, and a song without a play line are refused.
TEST(Sound, SongMistakes) {
    const std::string players = "flute = sine\n";
    const std::string start = "section a\nchords Dm G\n";
    EXPECT_TRUE(Song::parse("fine", players, start + "flute D5:4 | G5:2 r:2\nplay a a\n"));
    for (const char* mistake : {"flute D5:3 | G5:4\nplay a", "flute D5:4 | G5:5\nplay a", "flute 1 x\nplay a",
                                "harp 1\nplay a", "flute 1\nplay b", "chords Hm\nplay a", "flute 1"}) {
        EXPECT_FALSE(Song::parse("mistake", players, start + mistake)) << mistake;
    }
}

}  // namespace
}  // namespace sound
