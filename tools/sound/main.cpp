// soundgen --data <data/sound> --out <dir>: plays every sound that the data describes into <dir>/sound/*.mp3.

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <thread>

#include "EffectList.h"
#include "Song.h"
#include "SoundFile.h"

namespace {

namespace fs = std::filesystem;

using Job = std::function<bool()>;

std::string readText(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

const char* findOption(int argc, char** argv, const char* name) {
    for (int i = 1; i + 1 < argc; i++) {
        if (!std::strcmp(argv[i], name)) return argv[i + 1];
    }
    return nullptr;
}

bool addSongs(const fs::path& data, const fs::path& out, std::vector<Job>& jobs) {
    const std::string orchestra = readText(data / "orchestra.txt");
    for (const auto& entry : fs::directory_iterator(data / "music")) {
        const std::string name = entry.path().stem();
        auto song = sound::Song::parse(name, orchestra, readText(entry.path()));
        if (!song) return false;
        jobs.push_back([song = std::move(*song), path = out / (name + ".mp3")] {
            sound::Mix mix = song.render();
            mix.setLoudness(-19, 3);
            return sound::writeSoundFile(path, mix, 2);
        });
    }
    return true;
}

bool addEffects(const fs::path& data, const fs::path& out, std::vector<Job>& jobs) {
    auto effects = sound::parseEffects(readText(data / "effects.txt"));
    if (!effects) return false;
    for (sound::Effect& effect : *effects) {
        jobs.push_back([effect = std::move(effect), out] {
            sound::Mix mix = effect.render();
            mix.setLoudness(-15, 0.2);
            mix.trim();
            return sound::writeSoundFile(out / (effect.name + ".mp3"), mix, 1);
        });
    }
    return true;
}

/// Runs the jobs on all cores, the first ones first.
bool runAll(const std::vector<Job>& jobs) {
    std::atomic<size_t> next = 0;
    std::atomic<bool> isFine = true;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
        workers.emplace_back([&] {
            for (size_t job = next++; job < jobs.size(); job = next++) {
                if (!jobs[job]()) isFine = false;
            }
        });
    }
    workers.clear();
    return isFine;
}

}  // namespace

int main(int argc, char** argv) {
    const char* data = findOption(argc, argv, "--data");
    const char* out = findOption(argc, argv, "--out");
    if (!data || !out) {
        std::fputs("usage: soundgen --data <folder> --out <folder>\n", stderr);
        return 2;
    }
    std::error_code error;
    const fs::path folder = fs::path(out) / "sound";
    fs::create_directories(folder, error);
    std::vector<Job> jobs;
    // Songs take longest, so they start first.
    const bool isRead = addSongs(data, folder, jobs) && addEffects(data, folder, jobs);
    return isRead && runAll(jobs) ? 0 : 1;
}
