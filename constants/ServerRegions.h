#pragma once

#include <array>

namespace game {

struct ServerRegion {
    const char* name;
    const char* prefix;  // stands directly before a text, hence the blank
    const char* flagImage;
};

// The regions by server number, which is the setting "serverNo".
inline constexpr std::array<ServerRegion, 3> SERVER_REGIONS{{
    {"Korea", "[KOR] ", "icon_flag_kr.png"},
    {"US-East", "[US-East] ", "icon_flag_us.png"},
    {"DEV", "[DEV] ", "icon_flag_kr.png"},
}};

// The server that is not offered to players.
inline constexpr int DEVELOPMENT_SERVER = 2;

constexpr const ServerRegion& serverRegion(int serverNo) {
    const bool known = serverNo >= 0 && serverNo < static_cast<int>(SERVER_REGIONS.size());
    return SERVER_REGIONS[known ? serverNo : 0];
}

}  // namespace game
