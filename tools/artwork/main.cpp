// Draws the stand-in artwork: artwork --data FOLDER --out FOLDER

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "Atlas.h"
#include "BitmapFont.h"
#include "Fonts.h"
#include "Glyphs.h"
#include "Kinds.h"
#include "Models.h"
#include "PictureList.h"
#include "common/Tool.h"
#include "common/Workers.h"

using namespace artwork;
namespace fs = std::filesystem;

namespace {

// Throws at once when a file cannot be opened; otherwise a getline loop over it would end
// immediately, as if the list were empty.
std::ifstream openFile(const fs::path& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    return file;
}

// Sorted because a directory iterator promises no order. The order of sections, and with it the
// order of the frames handed to an atlas, is then the same on every machine.
std::vector<fs::path> listFolder(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// Reads every list before it removes anything, so a mistake in a list leaves the old images in
// place. Drawing and packing follow as two parallel passes.
void writePictures(const fs::path& data, const fs::path& out) {
    std::vector<Section> sections;
    for (const fs::path& path : listFolder(data / "pictures")) {
        std::ifstream file = openFile(path);
        for (Section& section : readPictureList(file, path.filename())) sections.push_back(std::move(section));
    }

    // What is no longer in a list must not linger.
    fs::remove_all(out / "images");
    // Points into `sections`, which must be complete before the first job is made: a vector that
    // grows moves its elements and would leave these pointers dangling.
    struct Job {
        const Section* section;
        const Picture* picture;
        Frame frame;
    };
    std::vector<Job> jobs;
    for (const Section& section : sections) {
        for (const Picture& picture : section.pictures) jobs.push_back({&section, &picture, {}});
    }
    tools::forEachInParallel("Drawing the pictures", jobs.size(), [&](size_t i) {
        Job& job = jobs[i];
        const Image image = drawPicture(*job.picture);
        if (job.section->isAtlas) {
            // Each call writes to the frame of its own job only, so the threads need no lock. The
            // frames are gathered afterwards in job order, whichever was finished first.
            job.frame = trimFrame(job.picture->name, image);
        } else {
            writeImage(image, out / job.section->path / job.picture->name);
        }
    });

    // Several lists may add to one atlas.
    std::map<std::string, std::vector<Frame>> frames;
    for (Job& job : jobs) {
        if (job.section->isAtlas) frames[job.section->path].push_back(std::move(job.frame));
    }
    // The workers count by number and a map has no index, so its keys are laid out in a vector.
    // The map itself is only read from here on.
    std::vector<std::string> paths;
    for (const auto& [path, ignored] : frames) paths.push_back(path);
    tools::forEachInParallel(paths.size(), [&](size_t i) { writeAtlas(frames.at(paths[i]), out / paths[i]); });
}

// The folder must exist already. Without overwrite_existing, a second run would throw on files
// that the first one left behind.
void copyInto(const fs::path& folder, const fs::path& file) {
    fs::copy_file(file, folder / file.filename(), fs::copy_options::overwrite_existing);
}

// Each line of fonts.txt copies an installed font with its license, or makes a bitmap font of one.
void writeFonts(const fs::path& data, const fs::path& out) {
    fs::remove_all(out / "fonts");
    fs::create_directories(out / "fonts");
    fs::create_directories(out / "bmFonts");
    std::ifstream file = openFile(data / "fonts.txt");
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        // Counted before blank lines and comments are skipped, so that the message gives the line
        // as an editor shows it.
        ++number;
        if (line.empty() || line[0] == '#') continue;
        std::istringstream words(line);
        std::string what;
        std::string font;
        std::string license;
        BitmapFontStyle style;
        words >> what;
        // The words are part of the condition: "copy A.ttf" lacks its license, fails here, is no
        // "bitmap" either and so ends in the error below.
        if (what == "copy" && words >> font >> license) {
            copyInto(out / "fonts", findFont(font));
            copyInto(out / "fonts", data / "fonts" / license);
        } else if (what == "bitmap" && words >> style.name >> style.fontFile >> style.size >> style.outline) {
            writeBitmapFont(style, out / "bmFonts");
        } else {
            throw ListError("fonts.txt:" + std::to_string(number) +
                            ": copy FILE LICENSE, or bitmap NAME FILE SIZE OUTLINE");
        }
    }
}

void copyParticles(const fs::path& data, const fs::path& out) {
    fs::create_directories(out / "particle");
    for (const fs::path& path : listFolder(data / "particle")) copyInto(out / "particle", path);
}

}  // namespace

int main(int argc, char** argv) {
    return tools::runTool(argc, argv, [](const fs::path& data, const fs::path& out) {
        // Glyphs and models are read before the output folder is touched, so an error in them
        // leaves the earlier output whole.
        std::ifstream glyphs = openFile(data / "glyphs.txt");
        readGlyphs(glyphs, "glyphs.txt");
        for (const fs::path& path : listFolder(data / "models")) {
            std::ifstream models = openFile(path);
            readModels(models, path.filename());
        }
        writeFonts(data, out);
        copyParticles(data, out);
        writePictures(data, out);
    });
}
