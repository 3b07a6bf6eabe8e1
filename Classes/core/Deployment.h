#pragma once

#include <string>
#include <string_view>

#include "lib/JsonView.h"

namespace game {

// Addresses, salts and store numbers of the installation that this build talks to, from "config/deployment.json".
class Deployment {
public:
    // An entry as text; "{server}" and "{usEastServer}" in it stand for the base addresses of the regions' servers.
    static std::string getText(std::string_view name);
    static std::string getTextFromList(std::string_view name, int index);
    static JsonView get(std::string_view name);

    // Names other servers than the file's own, for the local server and for tests. One may serve all regions.
    static void setServer(const std::string& address, const std::string& usEastAddress = "");
};

}  // namespace game
