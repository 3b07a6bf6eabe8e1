#include "core/Archive.h"

#include <sys/stat.h>
#include <unzip.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>

#include "engine/base/Log.h"

namespace game {
namespace {

constexpr size_t BLOCK = 8192;
constexpr size_t LONGEST_NAME = 511;
// The archive that is being read.
constexpr const char* ARCHIVE_NAME = "temp.zip";

struct CloseArchive {
    void operator()(void* zip) const { unzClose(zip); }
};
struct CloseFile {
    void operator()(FILE* file) const { std::fclose(file); }
};

// Below the folder, and nothing that the download itself stands on.
bool isHarmless(const std::string& name) {
    const std::filesystem::path path(name);
    if (name.empty() || path.is_absolute() || name.find('\\') != std::string::npos) return false;
    for (const auto& part : path)
        if (part == "..") return false;
    return path.lexically_normal() != ARCHIVE_NAME;
}

bool createDirectory(const std::string& path) {
    // Exactly this mode, whatever the process takes away from new files.
    if (mkdir(path.c_str(), 0777) == 0) return chmod(path.c_str(), 0777) == 0;
    return errno == EEXIST && std::filesystem::is_directory(path);
}

bool copyEntry(void* zip, const std::string& name, const std::string& target, const std::atomic<bool>& cancelled) {
    if (unzOpenCurrentFile(zip) != UNZ_OK) {
        LOG_WARNING("can not open file %s", name.c_str());
        return false;
    }
    std::unique_ptr<FILE, CloseFile> file(std::fopen(target.c_str(), "wb"));
    int read = 0;
    bool written = file != nullptr;
    char block[BLOCK];
    while (written && !cancelled && (read = unzReadCurrentFile(zip, block, BLOCK)) > 0)
        written = std::fwrite(block, 1, static_cast<size_t>(read), file.get()) == static_cast<size_t>(read);
    // The checksum is only known to be right, and the last bytes only on the disk, once both are closed.
    const bool intact = unzCloseCurrentFile(zip) == UNZ_OK && read == 0;
    if (file && std::fclose(file.release()) != 0) written = false;
    if (!written) LOG_WARNING("can not write destination file %s", target.c_str());
    if (!intact) LOG_WARNING("can not read zip file %s", name.c_str());
    return written && intact && !cancelled;
}

bool unpackEntry(void* zip, const std::string& folder, const std::atomic<bool>& cancelled) {
    unz_file_info info;
    char buffer[LONGEST_NAME + 1] = {};
    if (unzGetCurrentFileInfo(zip, &info, buffer, sizeof buffer, nullptr, 0, nullptr, 0) != UNZ_OK ||
        info.size_filename > LONGEST_NAME) {
        LOG_WARNING("can not read file info");
        return false;
    }
    const std::string name(buffer);
    if (!isHarmless(name)) {
        LOG_WARNING("refused file name in archive");
        return false;
    }
    const std::string target = folder + name;
    if (!name.ends_with('/')) return copyEntry(zip, name, target, cancelled);
    if (createDirectory(target)) return true;
    LOG_WARNING("can not create directory %s", target.c_str());
    return false;
}

}  // namespace

bool unpackArchive(const std::string& archive, const std::string& folder, const std::atomic<bool>& cancelled) {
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
