/*
 * Builds zip archives in memory for the tests and reads and writes whole files.
 */
#pragma once

#include <gtest/gtest.h>
#include <minizip/zip.h>
#include <zlib.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace game {

struct PackEntry {
    std::string name;
    std::string content;
    int level = Z_BEST_SPEED;  // 0 stores the content as it is
};

// A file that is missing or cannot be opened reads as empty text.
inline std::string readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Replaces what the file held; its folder must exist already.
inline void writeFile(const std::filesystem::path& path, const std::string& content) {
    std::ofstream(path, std::ios::binary) << content;
}

// A zip archive's bytes, with names as they are given.
inline std::string makePack(const std::vector<PackEntry>& entries) {
    // minizip writes to a file, so the archive takes a detour over the disk. The process id keeps
    // test programs that run side by side apart.
    const std::string path = testing::TempDir() + "pack-" + std::to_string(getpid()) + ".zip";
    const zipFile zip = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    for (const PackEntry& entry : entries) {
        // Method 0 stores the content; the name is passed unchecked, which lets tests pack "../"
        // or absolute paths.
        zipOpenNewFileInZip(zip, entry.name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr,
                            entry.level > 0 ? Z_DEFLATED : 0, entry.level);
        zipWriteInFileInZip(zip, entry.content.data(), static_cast<unsigned>(entry.content.size()));
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    std::string bytes = readFile(path);
    std::filesystem::remove(path);
    return bytes;
}

}  // namespace game
