/*
 * Filters and writes log lines, and turns an exception from a guarded step into a log line, an
 * analytics event and a false result.
 */
#include "games/online/core/DebugUtil.h"

#include "base/Log.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

void DebugUtil::Log(net::LogType type, const std::string& speaker, const std::string& operation,
                    const std::string& text) {
  if (logType == net::LogType::None || type < logType) return;
  // Whatever isn't Normal is written at the error level.
  log::Write(type == net::LogType::Normal ? log::Level::Debug : log::Level::Error,
             net::LogData{type, text, speaker, operation}.ToString());
}

bool DebugUtil::Guard(const std::string& speaker, const std::string& operation, const std::function<void()>& step) {
  try {
    step();
    return true;
  } catch (const std::exception& error) {
    LogError(speaker, operation, error.what());
    // Doesn't pass through the filter in Log, so failures are reported even when logging is off.
    GameAnalyticsUtil::NewErrorEvent(ErrorSeverity::Critical, speaker + "." + operation + " => " + error.what());
    return false;
  }
}

}  // namespace veloria
