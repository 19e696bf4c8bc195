#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace veloria::net {

// How severe a log record is. Each connection has such a value as its limit, and passes on only the records up to it;
// with `None` it passes on nothing.
enum class LogType : std::int32_t { None = 1, Normal = 2, Error = 3, Exception = 4 };

struct LogData {
  LogType logType = LogType::Normal;
  std::string data;
  std::string callingClass;
  std::string callingMethod;

  // The log record as one line, which begins with the present time.
  std::string ToString() const;
};

// Makes log records from the messages of the network code, and passes them to a function that can write them to a log.
class LogUtil {
 public:
  explicit LogUtil(std::function<void(LogData)> onLogReceived) : onLogReceived_(std::move(onLogReceived)) {}

  void LogNormal(std::string callingClass, std::string callingMethod, std::string data) const {
    onLogReceived_({LogType::Normal, std::move(data), std::move(callingClass), std::move(callingMethod)});
  }
  void LogError(std::string callingClass, std::string callingMethod, std::string data) const {
    onLogReceived_({LogType::Error, std::move(data), std::move(callingClass), std::move(callingMethod)});
  }

 private:
  std::function<void(LogData)> onLogReceived_;
};

}  // namespace veloria::net
