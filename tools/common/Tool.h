#pragma once

#include <filesystem>
#include <functional>

namespace tools {

// Every tool is called as "PROGRAM --data FOLDER --out FOLDER" and makes files of what the first one describes.
// Returns the program's exit status: an exception ends the work with its message.
int runTool(int argc, char** argv,
            const std::function<void(const std::filesystem::path& data, const std::filesystem::path& out)>& make);

}  // namespace tools
