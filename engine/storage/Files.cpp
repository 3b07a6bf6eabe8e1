/*
 * Turns the names of shipped files into full paths, and reads, writes and removes files on disk.
 * Setting the root lists the files below it; setting the root or the search paths then rebuilds
 * one index from names to full paths. Relative names are looked up in that index and not on disk,
 * so a file added later is not found until the root is set again. Names that start with "/" skip
 * the index and go straight to the disk.
 */
#include "engine/storage/Files.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <shared_mutex>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/storage/ReplaceFile.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

// The closing slash matters to the callers: `listFiles` cuts names by the folder's length, and
// `isWritablePath` compares beginnings. "/a/./b" becomes "/a/b/".
std::string makeFolderPath(const std::string& path) {
    std::error_code ignored;
    std::string folder = fs::absolute(path, ignored).lexically_normal().string();
    if (!folder.ends_with('/')) folder += '/';
    return folder;
}

// Every file below the folder, by its path from there, sorted.
std::vector<std::string> listFiles(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    fs::recursive_directory_iterator entry(folder, fs::directory_options::follow_directory_symlink, error);
    // A failed step ends the walk, and the names found so far are still returned. An entry that
    // cannot be examined is only skipped.
    while (!error && entry != fs::recursive_directory_iterator()) {
        std::error_code ignored;
        if (entry->is_regular_file(ignored)) names.push_back(entry->path().string().substr(folder.size()));
        entry.increment(error);
    }
    if (error) LOG_ERROR("Cannot list %s: %s", folder.c_str(), error.message().c_str());
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace

// Pictures and sounds are read on workers too, hence the lock.
struct Files::State {
    mutable std::shared_mutex mutex;
    std::string root;
    std::string writablePath = getDefaultDataPath() + "files/";
    std::vector<std::string> searchPaths;
    std::vector<std::string> shipped;
    std::unordered_map<std::string, std::string> pathsByName;

    // Needs `shipped` sorted and the lock held alone by the caller.
    void indexNames() {
        pathsByName.clear();
        for (const std::string& searchPath : searchPaths) {
            const std::string folder = fs::path(searchPath + "/").lexically_normal().string();
            // Names with the same beginning stand together in the sorted list, so the loop starts
            // at the first one not less than "ui/" and stops at the first that does not begin with
            // it.
            for (auto file = std::lower_bound(shipped.begin(), shipped.end(), folder);
                 file != shipped.end() && file->starts_with(folder); ++file) {
                // `emplace` keeps the first entry: if the search paths "hd" and "sd" both hold
                // a.png, the name "a.png" leads to the one in "hd".
                pathsByName.emplace(file->substr(folder.size()), root + *file);
            }
        }
        // Comes last, so that a path from the root such as "sd/a.png" works too, but gives way to
        // the same name found through a search path.
        for (const std::string& file : shipped) pathsByName.emplace(file, root + file);
    }

    // Empty when there is no such file; a relative name is only ever a shipped one.
    std::string find(const std::string& name) const {
        if (name.starts_with('/')) {
            std::error_code ignored;
            return fs::is_regular_file(name, ignored) ? name : std::string();
        }
        // Held for the lookup only; the file itself is read after its release.
        const std::shared_lock lock(mutex);
        const auto found = pathsByName.find(name);
        return found != pathsByName.end() ? found->second : std::string();
    }

    template <class Content>
    std::optional<Content> read(const std::string& name) const {
        const std::string path = find(name);
        Content content;
        // A missing file is left to the caller without a log line; one that was found but cannot
        // be read is logged.
        if (path.empty()) return std::nullopt;
        if (readFile(path, content)) return content;
        LOG_ERROR("Cannot read %s: %s", path.c_str(), std::strerror(errno));
        return std::nullopt;
    }
};

Files::Files() : _state(new State) {}

Files* Files::getInstance() {
    static auto* instance = new Files;
    return instance;
}

void Files::setResourceRoot(const std::string& path) {
    const std::unique_lock lock(_state->mutex);
    _state->root = makeFolderPath(path);
    _state->shipped = listFiles(_state->root);
    _state->indexNames();
}

void Files::setSearchPaths(std::vector<std::string> paths) {
    const std::unique_lock lock(_state->mutex);
    _state->searchPaths = std::move(paths);
    // Rebuilt here as well as in `setResourceRoot`, so the two may be called in either order.
    _state->indexNames();
}

const std::vector<std::string>& Files::getSearchPaths() const {
    return _state->searchPaths;
}

std::string Files::getFullPath(const std::string& name) const {
    std::string path = _state->find(name);
    return path.empty() ? name : path;
}

bool Files::exists(const std::string& name) const {
    return !_state->find(name).empty();
}

std::optional<std::string> Files::readText(const std::string& name) const {
    return _state->read<std::string>(name);
}

std::optional<std::vector<uint8_t>> Files::readBytes(const std::string& name) const {
    return _state->read<std::vector<uint8_t>>(name);
}

bool Files::write(const std::string& path, std::string_view content) const {
    return replaceFile(path, content, 0644);
}

bool Files::remove(const std::string& path) const {
    return unlink(path.c_str()) == 0;
}

const std::string& Files::getWritablePath() const {
    return _state->writablePath;
}

void Files::setWritablePath(const std::string& path) {
    const std::unique_lock lock(_state->mutex);
    _state->writablePath = makeFolderPath(path);
    std::error_code error;
    fs::create_directories(_state->writablePath, error);
    if (error) LOG_ERROR("Cannot make %s: %s", _state->writablePath.c_str(), error.message().c_str());
}

bool Files::isWritablePath(const std::string& path) const {
    // Normalising comes first, so with "/data/files/" the path "/data/files/../a" counts as
    // "/data/a" and is refused. The closing slash keeps out "/data/files2/a".
    return fs::path(path).lexically_normal().string().starts_with(_state->writablePath);
}

}  // namespace engine
