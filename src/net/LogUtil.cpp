/*
 * Turns a log record into one line with local time, class, severity, method and message.
 */
#include "net/LogUtil.h"

#include <ctime>

namespace veloria::net {

std::string LogData::ToString() const {
  const std::time_t now = std::time(nullptr);
  std::tm time{};
  localtime_r(&now, &time);
  char clock[64];
  std::strftime(clock, sizeof clock, "%Y-%-m-%-d  %-I:%M:%S %p", &time);
  // LogType starts at 1, so Error = 3 picks names[2].
  const char* const names[] = {"None", "Normal", "Error", "Exception"};
  return std::string(clock) + " - [" + callingClass + " \u25B6 " + names[static_cast<int>(logType) - 1] +
         " F:" + callingMethod + "] : " + data;
}

}  // namespace veloria::net
