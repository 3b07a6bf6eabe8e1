/*
 * Averages the two sides of a mix into one channel or interleaves them, and hands the floats to
 * libsndfile as a constant-rate MP3; failures come back as false.
 */
#include "SoundFile.h"

#include <sndfile.h>

#include <cstdio>

namespace sound {
namespace {

// The library's scale from 320 (0) to 32 kbit/s (1).
double compressionFor(int kilobits) {
    return (320 - kilobits) / 288.0;
}

}  // namespace

bool writeSoundFile(const std::string& path, const Mix& mix, int channels) {
    SF_INFO info{};
    info.samplerate = SAMPLE_RATE;
    info.channels = channels;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) {
        std::fprintf(stderr, "%s: %s\n", path.c_str(), sf_strerror(nullptr));
        return false;
    }
    // Mono gives (320 - 64) / 288 = 0.89, stereo (320 - 112) / 288 = 0.72. The encoder must know
    // both settings before the first samples arrive.
    double compression = compressionFor(channels == 1 ? 64 : 112);
    int mode = SF_BITRATE_MODE_CONSTANT;
    sf_command(file, SFC_SET_BITRATE_MODE, &mode, sizeof mode);
    sf_command(file, SFC_SET_COMPRESSION_LEVEL, &compression, sizeof compression);

    std::vector<float> samples;
    samples.reserve(mix.getLeft().size() * static_cast<size_t>(channels));
    for (size_t i = 0; i < mix.getLeft().size(); ++i) {
        const float left = mix.getLeft()[i], right = mix.getRight()[i];
        if (channels == 1) {
            samples.push_back((left + right) / 2);
        } else {
            samples.push_back(left);
            samples.push_back(right);
        }
    }
    const auto frames = static_cast<sf_count_t>(mix.getLeft().size());
    // Counts frames, not floats: a stereo frame holds two. After a short write the file still goes
    // through sf_close, which frees the handle.
    const bool isWritten = sf_writef_float(file, samples.data(), frames) == frames;
    return sf_close(file) == 0 && isWritten;
}

}  // namespace sound
