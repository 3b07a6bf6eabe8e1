#pragma once

#include <atomic>
#include <cstdint>
#include <string>

namespace game {

// What a download is called in the folder where it is unpacked.
inline constexpr const char* ARCHIVE_NAME = "temp.zip";

// Unpacks a zip archive that came from outside below a folder that ends in "/". False, with one log line, at the first
// thing that is wrong: more bytes than there is room for, a damaged entry, a name that leads elsewhere, a full disk.
// Then the folder is as it was before.
bool unpackArchive(const std::string& archive, const std::string& folder, uint64_t room,
                   const std::atomic<bool>& cancelled);

}  // namespace game
