#pragma once

#include <string>

#include "engine/base/Log.h"

namespace engine {

// Hears each line that is written, on whatever thread writes it. Null ends it.
using LogListener = void (*)(LogLevel level, const std::string& line);
void setLogListener(LogListener listener);

}  // namespace engine
