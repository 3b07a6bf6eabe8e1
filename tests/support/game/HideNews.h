#pragma once

#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"

namespace game {

// As players do who have read the news of the day: the village opens without them.
inline void hideNews() {
    const engine::DateTime today = engine::Clock::getDateTime();
    engine::Settings* settings = engine::Settings::getInstance();
    settings->setInt("webViewYear", today.year);
    settings->setInt("webViewMonth", today.month);
    settings->setInt("webViewDay", today.day);
}

}  // namespace game
