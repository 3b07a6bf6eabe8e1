/*
 * Downloads resource packs from a small local server and checks what is installed, what is refused
 * and what is reported. A test publishes zip archives in the server's folder, and fetchPatch()
 * starts a ResourceDownload and runs the game until a Listener has noted how it ended. The setting
 * patchVer tells which pack comes next, so it must stay as it was after a failure. Each test ends
 * by waiting for the download threads and checking that nothing was written outside the files
 * folder.
 */
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "core/FileServer.h"
#include "core/Pack.h"
#include "core/ResourceDownload.h"
#include "core/ServerAddresses.h"
#include "lib/Strings.h"
#include "support/RunUntil.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// Owns a download and notes its end as text. The steps capture this object, so it has to stay in
// place for as long as the download may call them.
class Listener {
public:
    DownloadSteps makeSteps() {
        return {.onProgress =
                    [this](int percentage) {
                        EXPECT_GE(percentage, progress);
                        // Progress may repeat a value but never fall back.
                        EXPECT_LE(percentage, 100);
                        progress = percentage;
                        // Lets go of the download from within its own callback, as a screen does
                        // that closes while loading.
                        if (leaves) download = nullptr;
                    },
                .onComplete = [this] { end("done"); },
                .onError = [this](DownloadError error) { end(error == DownloadError::Download ? "cut" : "damaged"); }};
    }

    void end(const std::string& event) {
        // Appended rather than assigned, so that a second end would show, as in "donedone".
        events += event;
        download = nullptr;  // as the loading screen does
    }

    RefPtr<ResourceDownload> download;
    std::string events;
    int progress = 0;
    bool leaves = false;
};

long countThreads() {
    // Linux lists one entry here for each thread of the process.
    return std::distance(fs::directory_iterator("/proc/self/task"), fs::directory_iterator());
}

class DownloadTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        fs::create_directories(folder / "server/resource");
        writeFile(folder / "outside.txt", "mine");
        server = std::make_unique<FileServer>(folder / "server");
        serverAddresses().resources = server->getAddress("whole");
    }
    void TearDown() override {
        // The process is the same for all tests, and a thread that is on its way out still writes to the folder.
        EXPECT_TRUE(engine::runUntil([this] { return countThreads() <= threads; }));
        EXPECT_EQ(readFile(folder / "outside.txt"), "mine");
        // The three are outside.txt, server and files; the settings file counts only in tests that
        // have written it.
        EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 3 + fs::exists(folder / "settings"));
        EXPECT_FALSE(fs::exists(files / "temp.zip"));
        server = nullptr;
        GameTest::TearDown();
    }

    void publish(const std::string& name, const std::string& pack) const {
        writeFile(folder / "server/resource" / name, pack);
    }

    // What follows in the end.
    static std::string fetchPatch() {
        Listener listener;
        listener.download = ResourceDownload::create();
        listener.download->updateResource(3, listener.makeSteps());
        // If no end is reported in time, the text stays empty and matches none of the expected
        // results.
        engine::runUntil([&] { return !listener.events.empty(); });
        return listener.events;
    }

    // -1 means that the setting was never written.
    static int getSetting(const char* name) { return Settings::getInstance()->getInt(name, -1); }

    const fs::path files = fs::temp_directory_path() / ("game-test-" + std::to_string(getpid())) / "files";
    std::unique_ptr<FileServer> server;
    // Counted when the fixture is built, before any download, as the number that TearDown() waits
    // to get back to.
    const long threads = countThreads();
};

TEST_F(DownloadTest, InstallsOnePackAfterTheOther) {
    publish("resource_1.zip", makePack({{"item/", ""}, {"item/a.txt", "one"}, {"b.txt", std::string(100'000, 'b')}}));
    publish("resource_2.zip", makePack({{"item/a.txt", "two"}}));
    publish("resource_3.zip", makePack({}));
    publish("chapter_5.zip", makePack({{"map/", ""}, {"map/5", "five"}}));

    // With this mask a new folder would get 0700. The check for 0777 shows that the permissions
    // are set regardless of it.
    const mode_t mask = umask(077);
    EXPECT_EQ(fetchPatch(), "done");
    umask(mask);
    EXPECT_EQ(readFile(files / "item/a.txt"), "one");
    EXPECT_EQ(fs::file_size(files / "b.txt"), 100'000u);
    EXPECT_EQ(fs::status(files / "item").permissions(), fs::perms(0777));
    // Patch 3 was asked for, but each download installs a single pack, so it takes three of them
    // to get there.
    EXPECT_EQ(getSetting("patchVer"), 1);

    EXPECT_EQ(fetchPatch(), "done");
    EXPECT_EQ(readFile(files / "item/a.txt"), "two");
    EXPECT_EQ(fetchPatch(), "done") << "a patch may be empty";
    EXPECT_EQ(getSetting("patchVer"), 3);

    Listener listener;
    listener.download = ResourceDownload::create();
    listener.download->updateChapter(5, listener.makeSteps());
    EXPECT_TRUE(engine::runUntil([&] { return listener.events == "done"; }));
    EXPECT_EQ(readFile(files / "map/5"), "five");
    EXPECT_EQ(getSetting("chapter"), 2);
    // Opened again to show that the version has reached the file and not just the memory.
    Settings::getInstance()->open((folder / "settings").string());
    EXPECT_EQ(getSetting("patchVer"), 3);
}

TEST_F(DownloadTest, RefusesDamagedAndHostilePacks) {
    constexpr uint32_t SIZE = 0x01234;
    // The size 0x1234, 4660, as a zip archive stores it: lowest byte first. Replacing 0x34 by 0x35
    // promises 4661 bytes, one more than there are.
    const std::string sizeBytes = {0x34, 0x12, 0, 0};
    const std::string good = makePack({{"a.txt", std::string(SIZE, 'x')}});
    // Stored without compression, so that the content can be found in the archive and altered
    // without touching its checksum.
    const std::string stored = makePack({{"a.txt", "the content", 0}});
    // makePack() passes names as C strings, which end at a NUL. The row that needs one inside a
    // name therefore packs "a.txt#" and swaps the character afterwards.
    const struct {
        const char* what;
        std::string pack;
    } cases[] = {
        {"no archive", "<html>moved</html>"},
        {"nothing", ""},
        {"cut archive", good.substr(0, good.size() / 2)},
        {"cut end", good.substr(0, good.size() - 10)},
        {"wrong checksum", replaceAll(stored, "the content", "the c0ntent")},
        {"entry shorter than promised", replaceAll(good, sizeBytes, std::string({0x35, 0x12, 0, 0}))},
        {"parent folder", makePack({{"../outside.txt", "yours"}})},
        {"hidden parent folder", makePack({{"a/", ""}, {"a/../../outside.txt", "yours"}})},
        {"absolute", makePack({{(folder / "outside.txt").string(), "yours"}})},
        {"backslashes", makePack({{"..\\outside.txt", "yours"}})},
        {"the archive itself", makePack({{"temp.zip", "yours"}})},
        {"the archive by another name", makePack({{".//temp.zip", "yours"}})},
        {"end of text within the name", replaceAll(makePack({{"a.txt#", "x"}}), "#", std::string_view("\0", 1))},
        {"long name", makePack({{std::string(512, 'n'), "x"}})},
        {"a name too long for the disk", makePack({{std::string(300, 'n'), "x"}})},
        {"a folder's name too long for the disk", makePack({{std::string(300, 'n') + "/", ""}})},
        {"very long name", makePack({{std::string(60000, 'n'), "x"}})},
        {"damage after a good entry", makePack({{"kept", "new"}, {"b/", ""}, {"b/c", "x"}, {"../d", "x"}})},
        {"folder without an entry", makePack({{"missing/a.txt", "x"}})},
        {"folder in a file's place", makePack({{"a", "x"}, {"a/", ""}})},
    };
    for (const auto& c : cases) {
        publish("resource_1.zip", c.pack);
        // Must outlive each refusal with its old content, even where a pack brings a good entry of
        // that name before the bad one. It is also the one file that may remain.
        writeFile(files / "kept", "old");
        EXPECT_EQ(fetchPatch(), "damaged") << c.what;
        EXPECT_EQ(getSetting("patchVer"), -1) << c.what;
        EXPECT_EQ(readFile(folder / "outside.txt"), "mine") << c.what;
        EXPECT_EQ(readFile(files / "kept"), "old") << c.what;
        EXPECT_EQ(std::distance(fs::directory_iterator(files), {}), 1) << c.what << " left something";
    }
    // A long name alone is no reason to refuse a pack: 100 characters are fine.
    publish("resource_1.zip", makePack({{std::string(100, 'n') + "/", ""}, {"ok.txt", "x"}}));
    EXPECT_EQ(fetchPatch(), "done");
}

TEST_F(DownloadTest, TellsWhatFailed) {
    publish("resource_1.zip", makePack({{"a.txt", std::string(10'000, 'x'), 0}}));
    const auto fetchFrom = [](const std::string& address) {
        serverAddresses().resources = address;
        return fetchPatch();
    };
    // A transfer that breaks off, a port where nobody listens and an address that is not HTTP all
    // count as failed downloads. An error page does arrive, and fails later as an archive.
    EXPECT_EQ(fetchFrom(server->getAddress("cut")), "cut");
    EXPECT_EQ(fetchFrom("http://127.0.0.1:1"), "cut");
    EXPECT_EQ(fetchFrom("file://" + (folder / "server").string()), "cut");
    EXPECT_EQ(fetchFrom(server->getAddress("whole") + "/elsewhere"), "damaged") << "an error page is no archive";
    EXPECT_EQ(getSetting("patchVer"), -1);
    EXPECT_EQ(fetchFrom(server->getAddress("whole")), "done") << "the next attempt fetches the same patch";
}

// Stands in for a full disk: no file of this process grows beyond the size.
class FileSizeLimit {
public:
    explicit FileSizeLimit(rlim_t size) {
        getrlimit(RLIMIT_FSIZE, &_before);
        // Lowers the soft limit alone; the hard one stays, as a process without privileges could
        // not raise it again.
        const rlimit limit{size, _before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FileSizeLimit() {
        // The limit goes before the signal's handler comes back, so no write can meet the limit
        // while the signal would end the process.
        setrlimit(RLIMIT_FSIZE, &_before);
        std::signal(SIGXFSZ, _handler);
    }

private:
    rlimit _before{};
    // Initialised before the constructor's body sets the limit. With the signal ignored, a write
    // beyond the limit fails with an error instead of ending the process.
    void (*_handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST_F(DownloadTest, AFullDiskLeavesThePatchForLater) {
    const std::string large(3u << 20, 'x');
    // Stored, the pack is itself over the limit of 1 MiB and the download breaks off. Compressed,
    // 3 MiB of one letter become small enough to arrive, and the unpacking fails instead.
    for (const int level : {0, Z_BEST_SPEED}) {
        publish("resource_1.zip", makePack({{"large", large, level}}));
        // Set after publish(), which has to write the large pack itself, and lifted at the end of
        // each round.
        const FileSizeLimit limit(1u << 20);
        EXPECT_EQ(fetchPatch(), level == 0 ? "cut" : "damaged");
        EXPECT_EQ(getSetting("patchVer"), -1);
        EXPECT_FALSE(fs::exists(files / "large")) << "what was cut only takes the room";
    }
    EXPECT_EQ(fetchPatch(), "done");
    EXPECT_EQ(fs::file_size(files / "large"), large.size());
}

TEST_F(DownloadTest, AScreenMayLeaveInTheMiddle) {
    publish("resource_1.zip", makePack({{"a.txt", std::string(100'000, 'x'), 0}}));
    serverAddresses().resources = server->getAddress("slow");
    Listener listener;
    listener.leaves = true;
    listener.download = ResourceDownload::create();
    listener.download->updateResource(3, listener.makeSteps());
    EXPECT_TRUE(engine::runUntil([&] { return !listener.download; }));

    // The next screen starts at once, while the first thread is still on its way out.
    serverAddresses().resources = server->getAddress("whole");
    EXPECT_EQ(fetchPatch(), "done");
    // The abandoned download must not report anything more, although its thread went on for a
    // while.
    EXPECT_EQ(listener.events, "");
    EXPECT_EQ(getSetting("patchVer"), 1);
}

TEST_F(DownloadTest, ASecondStartChangesNothing) {
    publish("resource_1.zip", makePack({{"a.txt", "x"}}));
    Listener first, second;
    first.download = ResourceDownload::create();
    first.download->updateResource(1, first.makeSteps());
    // Neither this call nor the next may replace the patch asked for first or its steps. The
    // server's output confirms it: one path, then nothing for a tenth of a second.
    first.download->updateResource(2, second.makeSteps());
    first.download->updateChapter(3, second.makeSteps());
    EXPECT_EQ(first.download->getRequiredPatch(), 1);
    EXPECT_TRUE(engine::runUntil([&] { return first.events == "done"; }));
    EXPECT_EQ(second.events, "");
    EXPECT_EQ(server->process.readLine(), "/whole/resource/resource_1.zip");
    EXPECT_EQ(server->process.readLine(0.1f), "");
}

TEST_F(DownloadTest, TheGameRunsOnUnderAHugePack) {
    std::vector<PackEntry> entries;
    for (int i = 0; i < 3000; ++i) entries.push_back({"small" + std::to_string(i), "x"});
    entries.push_back({"large", std::string(100u << 20, 'x')});
    publish("resource_1.zip", makePack(entries));
    const int before = director()->getFrameCount();
    EXPECT_EQ(fetchPatch(), "done");
    // Frames must keep coming while 3001 files, one of them 100 MiB, are fetched and unpacked, so
    // that work cannot be done between two frames.
    EXPECT_GT(director()->getFrameCount(), before + 5);
    EXPECT_EQ(fs::file_size(files / "large"), 100u << 20);
    EXPECT_TRUE(fs::exists(files / "small2999"));
}

}  // namespace
}  // namespace game
