#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds shipped files through the search paths and reads and writes those of the writable directory.
class Files {
public:
    static Files* getInstance();

    // Names the folder that holds all shipped files; its folders are indexed once.
    void setResourceRoot(const std::string& path);
    // Names folders below the root, in the order in which they are searched.
    void setSearchPaths(std::vector<std::string> paths);
    const std::vector<std::string>& getSearchPaths() const;

    // Finds a file; the name itself comes back when there is none. A path in the writable directory is only ever that
    // file.
    std::string getFullPath(const std::string& name) const;
    bool exists(const std::string& name) const;

    std::optional<std::string> readText(const std::string& name) const;
    std::optional<std::vector<uint8_t>> readBytes(const std::string& name) const;
    // Writes to a new file first, then puts it in the old one's place; false when any step fails, and the old file
    // stays.
    bool write(const std::string& path, std::string_view content) const;
    bool remove(const std::string& path) const;

    // The folder that the game may write to; its path ends in "/".
    const std::string& getWritablePath() const;
    void setWritablePath(const std::string& path);
    bool isWritablePath(const std::string& path) const;

private:
    Files();

    struct State;
    State* _state;
};

}  // namespace engine
