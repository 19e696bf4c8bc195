/*
 * Opens the log anew for each event and closes it at the end of the statement, so no stream stays
 * open between calls.
 */
#include "services/analytics/EventLog.h"

#include <filesystem>
#include <fstream>

#include "base/DateTime.h"
#include "engine/platform/Application.h"

namespace veloria {

namespace {

constexpr std::uintmax_t longestLog = 1 << 20;

}  // namespace

std::string EventLog::Path() { return Application::DataFolder() + "/events.log"; }

void EventLog::Write(Json event) {
  event.Set("time", DateTime::Now().Format(storedDatePattern));
  std::error_code missing;
  // A file that doesn't exist yet sets `missing` instead of throwing, and append mode then creates
  // it.
  const std::uintmax_t size = std::filesystem::file_size(Path(), missing);
  const bool isLong = !missing && size > longestLog;
  std::ofstream(Path(), isLong ? std::ios::trunc : std::ios::app) << event.Write() << '\n';
}

}  // namespace veloria
