#include "lib/Archive.h"

#include <sys/stat.h>
#include <unistd.h>
#include <unzip.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr size_t BLOCK = 8192;
constexpr size_t LONGEST_NAME = 511;
// How a file's name goes on until the whole archive is unpacked.
constexpr std::string_view UNFINISHED = ".unpacking";

struct CloseArchive {
    void operator()(void* zip) const { unzClose(zip); }
};
struct CloseFile {
    void operator()(FILE* file) const { std::fclose(file); }
};

// A separator elsewhere, and the end of the name for whoever opens the file.
constexpr std::string_view FORBIDDEN("\\\0", 2);

// Below the folder, and nothing that the download itself stands on.
bool isHarmless(const std::string& name) {
    const fs::path path(name);
    if (name.empty() || path.is_absolute() || name.find_first_of(FORBIDDEN) != std::string::npos) return false;
    for (const auto& part : path)
        if (part == "..") return false;
    return path.lexically_normal() != ARCHIVE_NAME && !name.ends_with(UNFINISHED);
}

// Also answers for a path that is too long for the disk.
bool isFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

// Writes all files beside their places first, so that a failure costs none of those that are there.
class Unpacking {
public:
    Unpacking(void* zip, const std::string& folder, const std::atomic<bool>& cancelled)
        : _zip(zip), _folder(folder), _cancelled(cancelled) {}
    Unpacking(const Unpacking&) = delete;
    Unpacking& operator=(const Unpacking&) = delete;

    ~Unpacking() {
        if (_isDone) return;
        for (const std::string& file : _files) std::remove(getUnfinished(file).c_str());
        for (auto folder = _newFolders.rbegin(); folder != _newFolders.rend(); ++folder) rmdir(folder->c_str());
    }

    bool run(uint64_t room) {
        const auto unpack = [this](const std::string& name, uint64_t size) { return unpackEntry(name, size); };
        // A size is only promised, but no entry gives more than that.
        const auto fits = [&room](const std::string&, uint64_t size) {
            if (size > room) LOG_WARNING("no room for the downloaded files");
            return size <= room && (room -= size, true);
        };
        _isDone = forEachEntry(fits) && forEachEntry(unpack) && putIntoPlace();
        return _isDone;
    }

private:
    static std::string getUnfinished(const std::string& path) { return path + std::string(UNFINISHED); }

    template <class Call>
    bool forEachEntry(Call call) const {
        unz_global_info info;
        if (unzGetGlobalInfo(_zip, &info) != UNZ_OK) return false;
        for (uLong i = 0; i < info.number_entry; ++i) {
            unz_file_info64 entry;
            char name[LONGEST_NAME + 1] = {};
            if ((i == 0 ? unzGoToFirstFile(_zip) : unzGoToNextFile(_zip)) != UNZ_OK ||
                unzGetCurrentFileInfo64(_zip, &entry, name, sizeof name, nullptr, 0, nullptr, 0) != UNZ_OK ||
                entry.size_filename > LONGEST_NAME) {
                LOG_WARNING("can not read file info");
                return false;
            }
            if (!call(std::string(name, entry.size_filename), entry.uncompressed_size)) return false;
        }
        return true;
    }

    bool unpackEntry(const std::string& name, uint64_t size) {
        if (!isHarmless(name)) {
            LOG_WARNING("refused file name in archive");
            return false;
        }
        if (!name.ends_with('/')) return copyEntry(size, _folder + name);
        const std::string path = _folder + name.substr(0, name.find_last_not_of('/') + 1);
        if (createDirectory(path)) return true;
        LOG_WARNING("can not create directory %s", path.c_str());
        return false;
    }

    bool createDirectory(const std::string& path) {
        std::error_code ignored;
        if (fs::exists(getUnfinished(path), ignored)) return false;
        if (mkdir(path.c_str(), 0777) != 0) return errno == EEXIST && isFolder(path);
        _newFolders.push_back(path);
        // Exactly this mode, whatever the process takes away from new files.
        return chmod(path.c_str(), 0777) == 0;
    }

    bool copyEntry(uint64_t size, const std::string& target) {
        if (unzOpenCurrentFile(_zip) != UNZ_OK) {
            LOG_WARNING("can not open the entry for %s", target.c_str());
            return false;
        }
        std::unique_ptr<FILE, CloseFile> file;
        if (!isFolder(target)) file.reset(std::fopen(getUnfinished(target).c_str(), "wb"));
        if (!file) {
            LOG_WARNING("can not open destination file %s", target.c_str());
            unzCloseCurrentFile(_zip);
            return false;
        }
        _files.push_back(target);
        int read = 0;
        bool written = true;
        char block[BLOCK];
        while (written && !_cancelled && (read = unzReadCurrentFile(_zip, block, BLOCK)) > 0) {
            written = std::fwrite(block, 1, static_cast<size_t>(read), file.get()) == static_cast<size_t>(read);
            size -= static_cast<uint64_t>(read);
        }
        // The checksum is only known to be right, and the last bytes only on the disk, once both are closed. An entry
        // that ends too early has its checksum never looked at.
        const bool intact = unzCloseCurrentFile(_zip) == UNZ_OK && read == 0 && size == 0;
        if (std::fclose(file.release()) != 0) written = false;
        if (_cancelled) return false;
        if (!written || !intact) LOG_WARNING("can not %s %s", written ? "read the entry for" : "write", target.c_str());
        return written && intact;
    }

    bool putIntoPlace() const {
        for (const std::string& file : _files) {
            // An archive may name a file twice.
            if (std::rename(getUnfinished(file).c_str(), file.c_str()) == 0 || errno == ENOENT) continue;
            LOG_WARNING("can not replace %s", file.c_str());
            return false;
        }
        return true;
    }

    void* _zip;
    const std::string& _folder;
    const std::atomic<bool>& _cancelled;
    std::vector<std::string> _files;
    std::vector<std::string> _newFolders;
    bool _isDone = false;
};

// Nothing but the mark at every archive's end, with all its counts 0; the library takes it for damaged.
bool isEmptyArchive(const std::string& archive) {
    constexpr std::string_view END_MARK("PK\5\6\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0", 22);
    std::string content(END_MARK.size() + 1, ' ');
    std::ifstream file(archive, std::ios::binary);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    return std::string_view(content).substr(0, static_cast<size_t>(file.gcount())) == END_MARK;
}

}  // namespace

bool unpackArchive(const std::string& archive, const std::string& folder, uint64_t room,
                   const std::atomic<bool>& cancelled) {
    if (isEmptyArchive(archive)) return true;
    const std::unique_ptr<void, CloseArchive> zip(unzOpen(archive.c_str()));
    if (zip) return Unpacking(zip.get(), folder, cancelled).run(room);
    LOG_WARNING("can not open downloaded zip file %s", archive.c_str());
    return false;
}

}  // namespace game
