#include "core/Archive.h"

#include <sys/stat.h>
#include <unistd.h>
#include <unzip.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string_view>

#include "engine/base/Log.h"

namespace game {
namespace {

constexpr size_t BLOCK = 8192;
constexpr size_t LONGEST_NAME = 511;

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
    const std::filesystem::path path(name);
    if (name.empty() || path.is_absolute() || name.find_first_of(FORBIDDEN) != std::string::npos) return false;
    for (const auto& part : path)
        if (part == "..") return false;
    return path.lexically_normal() != ARCHIVE_NAME;
}

bool createDirectory(const std::string& path) {
    // Exactly this mode, whatever the process takes away from new files.
    if (mkdir(path.c_str(), 0777) == 0) return chmod(path.c_str(), 0777) == 0;
    return errno == EEXIST && std::filesystem::is_directory(path);
}

bool copyEntry(void* zip, uLong size, const std::string& target, const std::atomic<bool>& cancelled) {
    if (unzOpenCurrentFile(zip) != UNZ_OK) {
        LOG_WARNING("can not open the entry for %s", target.c_str());
        return false;
    }
    // A new file in the old one's place: one that is cut to nothing and filled again is much slower.
    unlink(target.c_str());
    std::unique_ptr<FILE, CloseFile> file(std::fopen(target.c_str(), "wb"));
    if (!file) {
        LOG_WARNING("can not open destination file %s", target.c_str());
        unzCloseCurrentFile(zip);
        return false;
    }
    int read = 0;
    bool written = true;
    char block[BLOCK];
    while (written && !cancelled && (read = unzReadCurrentFile(zip, block, BLOCK)) > 0) {
        written = std::fwrite(block, 1, static_cast<size_t>(read), file.get()) == static_cast<size_t>(read);
        size -= static_cast<uLong>(read);
    }
    // The checksum is only known to be right, and the last bytes only on the disk, once both are closed. An entry that
    // ends too early has its checksum never looked at.
    const bool intact = unzCloseCurrentFile(zip) == UNZ_OK && read == 0 && size == 0;
    if (std::fclose(file.release()) != 0) written = false;
    if (written && intact && !cancelled) return true;
    if (!cancelled) LOG_WARNING("can not %s %s", written ? "read the entry for" : "write", target.c_str());
    std::remove(target.c_str());
    return false;
}

bool unpackEntry(void* zip, const std::string& folder, const std::atomic<bool>& cancelled) {
    unz_file_info info;
    char buffer[LONGEST_NAME + 1] = {};
    if (unzGetCurrentFileInfo(zip, &info, buffer, sizeof buffer, nullptr, 0, nullptr, 0) != UNZ_OK ||
        info.size_filename > LONGEST_NAME) {
        LOG_WARNING("can not read file info");
        return false;
    }
    const std::string name(buffer, info.size_filename);
    if (!isHarmless(name)) {
        LOG_WARNING("refused file name in archive");
        return false;
    }
    const std::string target = folder + name;
    if (!name.ends_with('/')) return copyEntry(zip, info.uncompressed_size, target, cancelled);
    if (createDirectory(target)) return true;
    LOG_WARNING("can not create directory %s", target.c_str());
    return false;
}

// Nothing but the mark at every archive's end, with all its counts 0; the library takes it for damaged.
bool isEmptyArchive(const std::string& archive) {
    constexpr std::string_view END_MARK("PK\5\6\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0", 22);
    std::string content(END_MARK.size() + 1, ' ');
    std::ifstream file(archive, std::ios::binary);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    return std::string_view(content).substr(0, static_cast<size_t>(file.gcount())) == END_MARK;
}

}  // namespace

bool unpackArchive(const std::string& archive, const std::string& folder, const std::atomic<bool>& cancelled) {
    if (isEmptyArchive(archive)) return true;
    const std::unique_ptr<void, CloseArchive> zip(unzOpen(archive.c_str()));
    unz_global_info info;
    if (!zip || unzGetGlobalInfo(zip.get(), &info) != UNZ_OK) {
        LOG_WARNING("can not open downloaded zip file %s", archive.c_str());
        return false;
    }
    for (uLong i = 0; i < info.number_entry; ++i) {
        if (i > 0 && unzGoToNextFile(zip.get()) != UNZ_OK) {
            LOG_WARNING("can not read next file");
            return false;
        }
        if (!unpackEntry(zip.get(), folder, cancelled)) return false;
    }
    return true;
}

}  // namespace game
