/*
 * Formats and writes the log lines of the advert code, each function first checking its level
 * against the one in the settings. The levels are compared as numbers, so the order of the LogType
 * values decides what a setting lets through.
 */
#include "ads/plugin/DebugUtil.h"

#include "base/DateTime.h"
#include "base/Log.h"

namespace veloria::ads {

namespace {

std::string Line(std::string_view level, std::string_view type, std::string_view callingMethod, std::string_view data) {
  std::string line = DateTime::Now().Format("yyyy-M-d  h:mm:ss tt");
  // The literals are wrapped because all elements of the list must have one type. The result reads
  // like "<time> - [VelorAds ▶ Error F:Configure] : text".
  for (const std::string_view part : {std::string_view(" - ["), type, std::string_view(" ▶ "), level,
                                      std::string_view(" F:"), callingMethod, std::string_view("] : "), data}) {
    line += part;
  }
  return line;
}

}  // namespace

void DebugUtil::LogNormal(std::string_view type, std::string_view callingMethod, std::string_view data) const {
  if (CanDebug(LogType::Normal)) log::Info(Line("Normal", type, callingMethod, data));
}

void DebugUtil::LogWarning(std::string_view type, std::string_view callingMethod, std::string_view data) const {
  // Networks warn when they have no advert. That happens all the time, so the terminal doesn't show it.
  if (CanDebug(LogType::Warning)) log::Info(Line("Warning", type, callingMethod, data));
}

void DebugUtil::LogError(std::string_view type, std::string_view callingMethod, std::string_view error) const {
  if (CanDebug(LogType::Error)) log::Error(Line("Error", type, callingMethod, error));
}

VelorAdsException DebugUtil::LogException(VelorAdsException exception, std::string_view type,
                                          std::string_view callingMethod) const {
  // The level affects only the logging. The exception is returned either way, so the caller can
  // write `throw Log.LogException(...)`.
  if (CanDebug(LogType::Exception)) log::Error(Line("Exception", type, callingMethod, exception.what()));
  return exception;
}

}  // namespace veloria::ads
