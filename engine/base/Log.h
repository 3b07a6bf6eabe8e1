#pragma once

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error };

void setLogLevel(LogLevel lowest);
bool isLogged(LogLevel level);

// Writes one line. Use the macros: what is switched off is not formatted. Never log passwords, tokens or keys.
[[gnu::format(printf, 2, 3)]] void writeLog(LogLevel level, const char* format, ...);

}  // namespace engine

#define ENGINE_LOG(level, ...)                                                 \
    do {                                                                       \
        if (::engine::isLogged(level)) ::engine::writeLog(level, __VA_ARGS__); \
    } while (false)

#define LOG_DEBUG(...) ENGINE_LOG(::engine::LogLevel::Debug, __VA_ARGS__)
#define LOG_INFO(...) ENGINE_LOG(::engine::LogLevel::Info, __VA_ARGS__)
#define LOG_WARNING(...) ENGINE_LOG(::engine::LogLevel::Warning, __VA_ARGS__)
#define LOG_ERROR(...) ENGINE_LOG(::engine::LogLevel::Error, __VA_ARGS__)
