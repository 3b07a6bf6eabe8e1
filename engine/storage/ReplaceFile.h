#pragma once

#include <sys/types.h>

#include <string>
#include <string_view>

namespace engine {

// Writes a new file and puts it in the old one's place, so that a crash or a full disk leaves one of the two whole.
// Missing folders are made. False, after a log line, when any step fails.
bool replaceFile(const std::string& path, std::string_view content, mode_t mode);

// Reads a whole file into a text or a vector of bytes; on failure, `errno` tells why.
template <class Content>
bool readFile(const std::string& path, Content& content);

// Where this program keeps what is its own until it is told another place; ends in "/".
std::string getDefaultDataPath();

}  // namespace engine
