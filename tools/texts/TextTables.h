#pragma once

#include <filesystem>

// Checks the texts in data/texts/ and writes one table a language, and the word filter, to out/stringJson/.
// Throws std::runtime_error with the place of the first fault; nothing has been written then.
void buildTextTables(const std::filesystem::path& data, const std::filesystem::path& out);
