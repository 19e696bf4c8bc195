#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace veloria::log {

enum class Level { Debug, Info, Warning, Error };

// Writes one line with time and level to standard error, and to the listener if there is one. Any thread may call this.
void Write(Level level, std::string_view message);

inline void Debug(std::string_view message) { Write(Level::Debug, message); }
inline void Info(std::string_view message) { Write(Level::Info, message); }
inline void Warning(std::string_view message) { Write(Level::Warning, message); }
inline void Error(std::string_view message) { Write(Level::Error, message); }

// From now on, writes only log lines of at least this level. At first the level is Info, or the one that the
// environment variable VELORIA_LOG names ("debug", "warning" or "error").
void SetLevel(Level level);

// Sets a function that is called with every written log line, so that tests can check the log. An empty function
// removes it.
void SetListener(std::function<void(Level, std::string_view)> listener);

// Runs `step`, and logs an exception instead of passing it on, so that the caller can go on with its next steps.
// Returns false if there was an exception.
bool Guard(std::string_view what, const std::function<void()>& step,
           void (*write)(Level level, std::string_view message) = Write);

}  // namespace veloria::log
