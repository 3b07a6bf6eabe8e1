#pragma once

#include <string>
#include <string_view>

namespace engine {

// Small values by key that outlive the process. `flush` writes them to a new file, readable by its owner only, and
// puts it in the old one's place.
class Settings {
public:
    static Settings* getInstance();

    int getInt(std::string_view key, int fallback = 0) const;
    bool getBool(std::string_view key, bool fallback = false) const;
    float getFloat(std::string_view key, float fallback = 0) const;
    std::string getText(std::string_view key, const std::string& fallback = {}) const;

    void setInt(std::string_view key, int value);
    void setBool(std::string_view key, bool value);
    void setFloat(std::string_view key, float value);
    void setText(std::string_view key, const std::string& value);
    void remove(std::string_view key);

    bool flush();
    // Reads the settings of another file from now on; for tests and the start of the program.
    void open(const std::string& path);

private:
    Settings();

    struct State;
    State* _state;
};

}  // namespace engine
