/*
 * Replaces files as a whole, reads them as a whole and works out the default data folder. A write
 * goes to a new file beside the old one, is forced to the disk, and only then takes the old name.
 * Errors travel in `errno`, which is saved before later calls can change it.
 */
#include "engine/storage/ReplaceFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <vector>

#include "engine/base/Log.h"

namespace engine {
namespace {

// Folders are made only after the first try fails for want of one, so the usual write costs a
// single `open`.
int openNewFile(const std::string& path, mode_t mode) {
    const int flags = O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC;
    const int file = open(path.c_str(), flags, mode);
    if (file >= 0 || errno != ENOENT) return file;
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    return open(path.c_str(), flags, mode);
}

// `write` may take only part of the content or be interrupted by a signal; the loop goes on with
// what is left.
bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) content.remove_prefix(static_cast<size_t>(written));
    }
    // The content must reach the disk before the rename, or a crash could leave the final name on
    // an unfinished file.
    return fsync(file) == 0;
}

}  // namespace

bool replaceFile(const std::string& path, std::string_view content, mode_t mode) {
    // Two threads may write the same file at once.
    static std::atomic<unsigned> count{0};
    // Stays in the same folder, since `rename` cannot cross file systems: "a.json" is first
    // written as "a.json.0.new".
    const std::string newPath = path + "." + std::to_string(count++) + ".new";

    const int file = openNewFile(newPath, mode);
    bool done = file >= 0 && writeAll(file, content);
    int error = errno;
    // Closed even after a failed write, but then the earlier error is the one that gets reported.
    if (file >= 0 && close(file) != 0 && done) {
        done = false;
        error = errno;
    }
    if (done && std::rename(newPath.c_str(), path.c_str()) != 0) {
        done = false;
        error = errno;
    }
    if (done) return true;

    LOG_ERROR("Cannot write %s: %s", path.c_str(), std::strerror(error));
    if (file >= 0) unlink(newPath.c_str());
    return false;
}

template <class Content>
bool readFile(const std::string& path, Content& content) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;

    // Zeroed, so that the folder test below is false when `fstat` fails.
    struct stat status {};
    int error = fstat(file, &status) == 0 ? 0 : errno;
    if (S_ISDIR(status.st_mode)) error = EISDIR;
    content.resize(error == 0 ? static_cast<size_t>(status.st_size) : 0);
    size_t size = 0;
    while (error == 0 && size < content.size()) {
        const ssize_t count = read(file, content.data() + size, content.size() - size);
        // The file has become shorter since its size was taken; the content is cut to what was
        // read.
        if (count == 0) break;
        if (count > 0) size += static_cast<size_t>(count);
        if (count < 0 && errno != EINTR) error = errno;
    }
    content.resize(size);
    close(file);
    // Set after `close`, which may change it; 0 on success.
    errno = error;
    return error == 0;
}

// The template's body is visible only here, so another type of content needs its own line.
template bool readFile(const std::string& path, std::string& content);
template bool readFile(const std::string& path, std::vector<uint8_t>& content);

std::string getDefaultDataPath() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // An empty variable counts as unset. With only HOME=/home/a and a program called "puzzle", the
    // result is "/home/a/.local/share/puzzle/".
    std::string path = data && *data ? std::string(data) : std::string(home ? home : "") + "/.local/share";
    std::error_code ignored;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe", ignored).filename().string();
    return path + "/" + (program.empty() ? "game" : program) + "/";
}

}  // namespace engine
