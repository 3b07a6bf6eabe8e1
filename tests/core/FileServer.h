#pragma once

#include <filesystem>
#include <string>

#include "support/ChildProcess.h"

namespace game {

// A real server with the files of a folder. It prints each path that it is asked for.
class FileServer {
public:
    explicit FileServer(const std::filesystem::path& folder)
        : process({"node", engine::getProjectPath("tests/core/fileServer.cjs"), folder.string()}) {
        port = process.readLine();
    }

    // "whole", "refused" (with the status 404), "cut" in the middle, or "slow".
    std::string getAddress(const std::string& way) const { return "http://127.0.0.1:" + port + "/" + way; }

    engine::ChildProcess process;
    std::string port;
};

}  // namespace game
