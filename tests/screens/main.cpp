// gallery [--out DIR] [--size WIDTHxHEIGHT] [--rounds COUNT] [NAME...]: draws the screens of those names, or all, to
// PNG files, in each language, and tells what is wrong with them. The size is the window's, in pixels. Several rounds
// show which screens leave more memory behind each time.

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <span>
#include <thread>

#include "constants/Languages.h"
#include "screens/GalleryRun.h"
#include "screens/GameData.h"
#include "support/Allocations.h"

namespace game {
namespace {

struct Options {
    std::filesystem::path folder = "pictures";
    engine::Size window{960, 640};
    std::vector<std::string> names;
    int rounds = 1;
};

bool readArguments(const std::vector<std::string>& arguments, Options& options) {
    const std::vector<std::string> known = GalleryRun::getNames();
    for (size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == "--out" && i + 1 < arguments.size()) {
            options.folder = arguments[++i];
        } else if (arguments[i] == "--size" && i + 1 < arguments.size() &&
                   std::sscanf(arguments[i + 1].c_str(), "%fx%f", &options.window.width, &options.window.height) == 2) {
            ++i;
        } else if (arguments[i] == "--rounds" && i + 1 < arguments.size()) {
            options.rounds = std::atoi(arguments[++i].c_str());
        } else if (std::find(known.begin(), known.end(), arguments[i]) != known.end()) {
            options.names.push_back(arguments[i]);
        } else {
            std::fprintf(stderr, "There is no page %s. There are:\n", arguments[i].c_str());
            for (const std::string& name : known) std::fprintf(stderr, "  %s\n", name.c_str());
            return false;
        }
    }
    if (options.names.empty()) options.names = known;
    return true;
}

// Every page in every language, shared out among processes: whoever is free takes the next one.
class Pages {
public:
    explicit Pages(const Options& options) : _options(options) {
        const int count = static_cast<int>(options.names.size() * LANGUAGE_CODES.size());
        void* shared = mmap(nullptr, sizeof(Page) * count, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        _pages = {new (shared) Page[count], static_cast<size_t>(count)};
    }

    int getCount() const { return static_cast<int>(_pages.size()); }

    void draw() {
        GalleryRun run(_options.folder);
        if (!run.start(_options.window)) return;
        for (int i = 0; i < getCount(); ++i)
            if (!_pages[i].isTaken.exchange(true)) _pages[i].state = draw(run, i) ? GOOD : BAD;
    }

    // Also tells of pages that a process did not survive.
    bool areGood() const {
        bool areGood = true;
        for (int i = 0; i < getCount(); ++i) {
            areGood &= _pages[i].state == GOOD;
            if (_pages[i].state == UNFINISHED)
                std::fprintf(stderr, "%s_%s was not finished\n", getName(i).c_str(), languageCode(getLanguage(i)));
        }
        return areGood;
    }

private:
    bool draw(GalleryRun& run, int page) const {
        bool isGood = run.draw(getName(page), getLanguage(page));
        if (_options.rounds < 2) return isGood;

        // The first round fills the caches; what grows after that is never given back.
        GalleryRun::waitForPictures();
        const long before = bytesInUse;
        for (int round = 1; round < _options.rounds; ++round) isGood &= run.draw(getName(page), getLanguage(page));
        GalleryRun::waitForPictures();
        const long growth = (bytesInUse - before) / 1024 / (_options.rounds - 1);
        if (growth > 0)
            std::printf("%s_%s leaves %ld KB behind\n", getName(page).c_str(), languageCode(getLanguage(page)), growth);
        return isGood;
    }

    enum State { UNFINISHED, GOOD, BAD };
    struct Page {
        std::atomic<bool> isTaken = false;
        std::atomic<State> state = UNFINISHED;
    };

    const std::string& getName(int page) const { return _options.names[page / LANGUAGE_CODES.size()]; }
    static int getLanguage(int page) { return page % static_cast<int>(LANGUAGE_CODES.size()); }

    const Options& _options;
    std::span<Page> _pages;  // seen by all processes
};

int runGallery(const std::vector<std::string>& arguments) {
    Options options;
    if (!readArguments(arguments, options)) return EXIT_FAILURE;
    std::filesystem::create_directories(options.folder);
    fetchGameData();

    Pages pages(options);
    bool hasFailed = false;  // as when a sanitizer finds something at the end
    // A page or two are drawn right here, where a debugger sees it.
    const int processes = std::min(pages.getCount() / 4, static_cast<int>(std::thread::hardware_concurrency()));
    if (processes < 2) {
        pages.draw();
    } else {
        for (int i = 0; i < processes; ++i) {
            if (fork() != 0) continue;
            // A page that hangs ends with the gallery, and says where it was.
            prctl(PR_SET_PDEATHSIG, SIGABRT);
            pages.draw();
            std::exit(EXIT_SUCCESS);
        }
        for (int status = 0; wait(&status) > 0;)
            if (status != 0) hasFailed = true;
    }
    return pages.areGood() && !hasFailed ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace game

int main(int count, char** arguments) {
    return game::runGallery({arguments + 1, arguments + count});
}
