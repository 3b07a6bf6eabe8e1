#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Clock.h"

namespace game {

// What the game server's calendar and clock show, in seconds since 1970-01-01 00:00. It knows no time zone, so that a
// difference is always the time that passes.
using ServerTime = int64_t;

// Reads a text such as "Sun Dec 31 2023 23:59:59"; any other gives nothing.
std::optional<ServerTime> readServerTime(const std::string& text);
engine::DateTime toDateTime(ServerTime time);

}  // namespace game
