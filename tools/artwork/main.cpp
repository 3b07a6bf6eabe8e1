// Draws the stand-in artwork: artwork --data FOLDER --out FOLDER [--fonts FOLDER]

#include <algorithm>
#include <cstdio>
#include <exception>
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
#include "PictureList.h"
#include "Workers.h"

using namespace artwork;
namespace fs = std::filesystem;

namespace {

struct Options {
    fs::path data, out;
    std::string fonts;
};

Options parseArguments(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i + 1 < arguments.size(); i += 2) {
        if (arguments[i] == "--data") options.data = arguments[i + 1];
        if (arguments[i] == "--out") options.out = arguments[i + 1];
        if (arguments[i] == "--fonts") options.fonts = arguments[i + 1];
    }
    if (options.data.empty() || options.out.empty()) {
        throw std::runtime_error("usage: artwork --data FOLDER --out FOLDER [--fonts FOLDER]");
    }
    return options;
}

std::ifstream openFile(const fs::path& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    return file;
}

std::vector<fs::path> listFolder(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

void writePictures(const Options& options) {
    std::vector<Section> sections;
    for (const fs::path& path : listFolder(options.data / "pictures")) {
        std::ifstream file = openFile(path);
        for (Section& section : readPictureList(file, path.filename())) sections.push_back(std::move(section));
    }

    // What is no longer in a list must not linger.
    fs::remove_all(options.out / "images");
    struct Job {
        const Section* section;
        const Picture* picture;
        Frame frame;
    };
    std::vector<Job> jobs;
    for (const Section& section : sections) {
        for (const Picture& picture : section.pictures) jobs.push_back({&section, &picture, {}});
    }
    forEachInParallel(jobs.size(), [&](size_t i) {
        Job& job = jobs[i];
        const Image image = drawPicture(*job.picture);
        if (job.section->isAtlas) {
            job.frame = trimFrame(job.picture->name, image);
        } else {
            writeImage(image, options.out / job.section->path / job.picture->name);
        }
    });

    // Several lists may add to one atlas.
    std::map<std::string, std::vector<Frame>> frames;
    for (Job& job : jobs) {
        if (job.section->isAtlas) frames[job.section->path].push_back(std::move(job.frame));
    }
    std::vector<std::string> paths;
    for (const auto& [path, ignored] : frames) paths.push_back(path);
    forEachInParallel(paths.size(), [&](size_t i) { writeAtlas(frames.at(paths[i]), options.out / paths[i]); });
}

/// Each line of fonts.txt copies an installed font or makes a bitmap font of one.
void writeFonts(const Options& options) {
    fs::create_directories(options.out / "fonts");
    fs::create_directories(options.out / "bmFonts");
    std::ifstream file = openFile(options.data / "fonts.txt");
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        if (line.empty() || line[0] == '#') continue;
        std::istringstream words(line);
        std::string what;
        BitmapFontStyle style;
        words >> what >> style.name >> style.fontFile;
        if (what == "copy" && words) {
            fs::copy_file(findFont(style.fontFile), options.out / "fonts" / style.name,
                          fs::copy_options::overwrite_existing);
        } else if (what == "bitmap" && words >> style.size >> style.outline) {
            writeBitmapFont(style, options.out / "bmFonts");
        } else {
            throw ListError("fonts.txt:" + std::to_string(number) +
                            ": copy NAME FILE, or bitmap NAME FILE SIZE OUTLINE");
        }
    }
}

void copyParticles(const Options& options) {
    fs::create_directories(options.out / "particle");
    for (const fs::path& path : listFolder(options.data / "particle")) {
        fs::copy_file(path, options.out / "particle" / path.filename(), fs::copy_options::overwrite_existing);
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const Options options = parseArguments({arguments + 1, arguments + count});
        if (!options.fonts.empty()) setFontFolder(options.fonts);
        std::ifstream glyphs = openFile(options.data / "glyphs.txt");
        readGlyphs(glyphs, "glyphs.txt");
        writeFonts(options);
        copyParticles(options);
        writePictures(options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "artwork: %s\n", error.what());
        return 1;
    }
    return 0;
}
