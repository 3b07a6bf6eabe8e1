/*
 * Tests the lookup, reading and writing of files on a real folder tree in the system's temporary
 * directory. SetUp() builds the tree and points the one shared Files instance at it; TearDown()
 * deletes it. Shipped files are found through the search paths and then the root, while a path in
 * the writable folder means that file alone.
 */
#include "engine/storage/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <filesystem>
#include <fstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

// The folders come first, because an ofstream does not create them and would write nothing.
void put(const fs::path& path, const std::string& content) {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

class FilesTest : public testing::Test {
protected:
    void SetUp() override {
        // The process id keeps test programs that run at the same time out of each other's folder.
        folder = fs::temp_directory_path() / ("files-test-" + std::to_string(getpid()));
        put(folder / "root/ui/panel (1) big.png", "panel");
        put(folder / "root/ui/shared.txt", "from ui");
        put(folder / "root/map/shared.txt", "from map");
        put(folder / "root/map/deep/stone.png", "stone");
        put(folder / "root/fonts/plain.ttf", "font");
        // The folder's name begins like the search path "ui" but is none, so old.txt must not be
        // found by its bare name.
        put(folder / "root/ui-old/old.txt", "old");
        files->setResourceRoot(folder / "root");
        // One path without and one with a slash at its end; both have to work. "map" comes first
        // and so wins for shared.txt.
        files->setSearchPaths({"map", "ui/"});
        files->setWritablePath(folder / "downloads");
    }
    void TearDown() override { fs::remove_all(folder); }

    fs::path folder;
    Files* files = Files::getInstance();
};

TEST_F(FilesTest, FindsShippedFilesBySearchPathThenByRoot) {
    const std::string root = folder.string() + "/root/";
    // Each name with the path expected for it. A name that is not found comes back unchanged,
    // which the loop uses to tell whether exists() should be true.
    const std::pair<const char*, std::string> cases[] = {
        {"panel (1) big.png", root + "ui/panel (1) big.png"},
        {"shared.txt", root + "map/shared.txt"},
        {"deep/stone.png", root + "map/deep/stone.png"},
        {"fonts/plain.ttf", root + "fonts/plain.ttf"},
        {"ui/shared.txt", root + "ui/shared.txt"},
        {"old.txt", "old.txt"},
        {"../downloads/x", "../downloads/x"},
        {"ui", "ui"},
        {"", ""},
    };
    for (const auto& [name, path] : cases) {
        EXPECT_EQ(files->getFullPath(name), path);
        EXPECT_EQ(files->exists(name), path != name) << name;
    }
    EXPECT_EQ(files->readText("shared.txt"), "from map");
    EXPECT_EQ(files->readText("missing.txt"), std::nullopt);
    EXPECT_EQ(files->readBytes("old.txt"), std::nullopt);
}

TEST_F(FilesTest, WritablePathIsOnlyEverThatFile) {
    const std::string writable = files->getWritablePath();
    // It was set without the last slash; with it, names can be appended directly.
    EXPECT_TRUE(writable.ends_with("/downloads/"));
    EXPECT_FALSE(files->exists(writable + "shared.txt"));
    EXPECT_TRUE(files->isWritablePath(writable + "a/b.png"));
    // The text begins with the writable path, but the ".." leads out of it.
    EXPECT_FALSE(files->isWritablePath(writable + "../root/ui/shared.txt"));

    const std::string path = writable + "new folder/shared.txt";
    // The length is given because the string would otherwise end at the zero byte.
    const std::string bytes("a\0b", 3);
    ASSERT_TRUE(files->write(path, "first"));
    ASSERT_TRUE(files->write(path, bytes));
    EXPECT_EQ(files->readText(path), bytes);
    EXPECT_EQ(files->readText("shared.txt"), "from map");
    EXPECT_TRUE(files->remove(path));
    EXPECT_FALSE(files->exists(path));
    EXPECT_FALSE(files->remove(path));
}

TEST_F(FilesTest, FailedWriteLeavesTheOldFile) {
    const std::string path = files->getWritablePath() + "save.txt";
    ASSERT_TRUE(files->write(path, "old"));

    // A limit on file sizes stands in for a full disk.
    rlimit old{};
    getrlimit(RLIMIT_FSIZE, &old);
    // Only the soft limit drops to 1000 bytes. The hard one stays, so that the old limit can be
    // set again.
    const rlimit small{1000, old.rlim_max};
    // Writing past the limit raises this signal, which would end the test program. Ignored, it
    // lets the write fail with an error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    const bool written = files->write(path, std::string(5000, 'x'));
    setrlimit(RLIMIT_FSIZE, &old);
    std::signal(SIGXFSZ, handler);

    EXPECT_FALSE(written);
    EXPECT_EQ(files->readText(path), "old");
    // save.txt is a file, so no folder can be made in its place.
    EXPECT_FALSE(files->write(path + "/below-a-file", "x"));
    const auto left = std::distance(fs::directory_iterator(files->getWritablePath()), {});
    EXPECT_EQ(left, 1) << "the half-written file must go";
}

}  // namespace
}  // namespace engine
