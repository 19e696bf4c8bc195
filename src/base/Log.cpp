/*
 * Writes log lines to standard error and hands them to an optional listener. Write first applies
 * the level, then holds back repeated warnings and errors from standard error. One mutex protects
 * the level, the listener and the memory of past messages, so the helpers that touch them rely on
 * their caller to hold it. Guard turns exceptions into log lines.
 */
#include "base/Log.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <map>
#include <mutex>
#include <string>

#include "base/QuietWarnings.h"

namespace veloria::log {

namespace {

std::mutex mutex;
std::function<void(Level, std::string_view)> listener;

Level LevelFromEnvironment() {
  const char* name = std::getenv("VELORIA_LOG");
  const std::string_view text = name ? name : "";
  if (text == "debug") return Level::Debug;
  if (text == "warning") return Level::Warning;
  if (text == "error") return Level::Error;
  return Level::Info;
}

Level& Lowest() {
  static Level level = LevelFromEnvironment();
  return level;
}

// Whether the same warning or error was already logged in the last ten minutes. It isn't written again then, since a
// lasting fault would fill the log. At the log level "debug" every message is written.
bool NoteAndCheckRepeat(Level level, std::string_view message, std::chrono::system_clock::time_point now) {
  constexpr std::chrono::minutes pause{10};
  constexpr std::size_t most = 100;
  static std::map<std::string, std::chrono::system_clock::time_point, std::less<>> told;
  if (level < Level::Warning || Lowest() == Level::Debug) return false;
  // Entries also go if the clock was set back, since they would otherwise silence a message for
  // too long.
  std::erase_if(told, [&](const auto& line) { return now >= line.second + pause || now < line.second; });
  // Bounds the memory. Messages forgotten here may appear again before their ten minutes are over.
  if (told.size() >= most) told.clear();
  // A repeat doesn't renew the stored time: a fault written at 12:00 is silent until 12:10, then
  // appears again.
  return !told.emplace(message, now).second;
}

}  // namespace

void Write(Level level, std::string_view message) {
  static const char* const names[] = {"debug", "info", "warning", "error"};
  // This comes before the level check, so at the level "warning" such a message disappears
  // entirely.
  if (level == Level::Warning && QuietWarnings::IsNow()) level = Level::Info;
  std::scoped_lock lock(mutex);
  if (level < Lowest()) return;
  const auto now = std::chrono::system_clock::now();
  const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
  const auto milliseconds =
      std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
  std::tm local{};
  localtime_r(&seconds, &local);
  if (!NoteAndCheckRepeat(level, message, now)) {
    std::fprintf(stderr, "%02d:%02d:%02d.%03d %-7s %.*s\n", local.tm_hour, local.tm_min, local.tm_sec,
                 static_cast<int>(milliseconds), names[static_cast<int>(level)], static_cast<int>(message.size()),
                 message.data());
  }
  // The listener also gets repeats that weren't printed. It runs under the mutex, so it must not
  // log or call SetListener itself, which would lock the mutex twice.
  if (listener) listener(level, message);
}

void SetLevel(Level level) {
  std::scoped_lock lock(mutex);
  Lowest() = level;
}

void SetListener(std::function<void(Level, std::string_view)> newListener) {
  std::scoped_lock lock(mutex);
  listener = std::move(newListener);
}

bool Guard(std::string_view what, const std::function<void()>& step, void (*write)(Level, std::string_view)) {
  try {
    step();
    return true;
  } catch (const std::exception& error) {
    write(Level::Error, std::string(what) + ": " + error.what());
  } catch (...) {
    write(Level::Error, std::string(what) + ": unknown error");
  }
  return false;
}

}  // namespace veloria::log
