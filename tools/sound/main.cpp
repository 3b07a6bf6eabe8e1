// soundgen --data <data/sound> --out <dir>: plays every sound that the data describes into <dir>/sound/*.mp3.

#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <stdexcept>

#include "EffectList.h"
#include "Song.h"
#include "SoundFile.h"
#include "common/Tool.h"
#include "common/Workers.h"

namespace {

namespace fs = std::filesystem;

using Job = std::function<bool()>;

// A file that cannot be opened gives an empty text, not an error.
std::string readText(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Parses every piece at once but leaves rendering to the jobs, so a faulty piece ends the run
// before any sound is written. The file's name without its extension becomes that of the MP3.
void addSongs(const fs::path& data, const fs::path& out, std::vector<Job>& jobs) {
    const std::string orchestra = readText(data / "orchestra.txt");
    for (const auto& entry : fs::directory_iterator(data / "music")) {
        const std::string name = entry.path().stem();
        auto song = sound::Song::parse(name, orchestra, readText(entry.path()));
        if (!song) throw std::runtime_error("the music cannot be played");
        // The job takes the song over, since it runs long after this loop's variables are gone.
        jobs.push_back([song = std::move(*song), path = out / (name + ".mp3")] {
            sound::Mix mix = song.render();
            mix.setLoudness(-19, 3);
            return sound::writeSoundFile(path, mix, 2);
        });
    }
}

// Effects all come from one text and are written in mono, where songs get two channels. They are
// also trimmed after their loudness is set; songs keep their full length.
void addEffects(const fs::path& data, const fs::path& out, std::vector<Job>& jobs) {
    auto effects = sound::parseEffects(readText(data / "effects.txt"));
    if (!effects) throw std::runtime_error("the effects cannot be played");
    for (sound::Effect& effect : *effects) {
        jobs.push_back([effect = std::move(effect), out] {
            sound::Mix mix = effect.render();
            mix.setLoudness(-15, 0.2);
            mix.trim();
            return sound::writeSoundFile(out / (effect.name + ".mp3"), mix, 1);
        });
    }
}

}  // namespace

int main(int argc, char** argv) {
    return tools::runTool(argc, argv, [](const fs::path& data, const fs::path& out) {
        // Must exist before the jobs run, as opening a sound file for writing creates no folders.
        const fs::path folder = out / "sound";
        fs::create_directories(folder);
        std::vector<Job> jobs;
        // Songs take longest, so they start first.
        addSongs(data, folder, jobs);
        addEffects(data, folder, jobs);
        // The list no longer changes here, and each job builds a mix of its own. A false result
        // becomes an exception, so that a failed write is not passed over.
        tools::forEachInParallel(jobs.size(), [&jobs](size_t i) {
            if (!jobs[i]()) throw std::runtime_error("a sound cannot be written");
        });
    });
}
