/*
 * Converts calendar text to seconds and seconds to a calendar, both without the device's time
 * zone, so the two directions agree.
 */
#include "lib/ServerTime.h"

#include <ctime>

namespace game {

std::optional<ServerTime> readServerTime(const std::string& text) {
    std::tm calendar{};
    if (!strptime(text.c_str(), "%a %b %d %Y %H:%M:%S", &calendar)) return std::nullopt;
    return timegm(&calendar);
}

engine::DateTime toDateTime(ServerTime time) {
    std::tm calendar{};
    gmtime_r(&time, &calendar);
    return engine::DateTime::from(calendar);
}

}  // namespace game
