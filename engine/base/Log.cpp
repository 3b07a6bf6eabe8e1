/*
 * Formats a line, writes it to standard error and then hands it to the listener if one is set. The
 * level and the listener are atomic, so that they may be changed while other threads log.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>

#include "engine/base/LogListener.h"

namespace engine {
namespace {

std::atomic<LogLevel> lowestLevel{LogLevel::Info};
std::atomic<LogListener> lineListener{nullptr};

}  // namespace

void setLogLevel(LogLevel lowest) {
    lowestLevel = lowest;
}

bool isLogged(LogLevel level) {
    return level >= lowestLevel;
}

void setLogListener(LogListener listener) {
    lineListener = listener;
}

void writeLog(LogLevel level, const char* format, ...) {
    static constexpr const char* NAMES[] = {"debug", "info", "warning", "error"};

    va_list arguments;
    va_start(arguments, format);
    va_list again;
    va_copy(again, arguments);
    // The first pass merely measures and uses up `arguments`, hence the copy for the second. A
    // negative length, from a failure, leaves the text empty.
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);

    std::string text(length > 0 ? static_cast<size_t>(length) : 0, '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);

    // In one call, so that lines of several threads do not mix.
    std::fprintf(stderr, "%s: %s\n", NAMES[static_cast<int>(level)], text.c_str());
    // Read once, so that it cannot become null between the test and the call.
    if (const LogListener listener = lineListener) listener(level, text);
}

}  // namespace engine
