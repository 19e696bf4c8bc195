#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace veloria::net {

// The severity of a log record. A connection passes on only records up to the severity that was set for it; with `None`
// it passes on nothing.
enum class LogType : std::int32_t { None = 1, Normal = 2, Error = 3, Exception = 4 };

struct LogData {
  LogType logType = LogType::Normal;
  std::string data;
  std::string callingClass;
  std::string callingMethod;

  // The log record as one line, which begins with the present time.
  std::string ToString() const;
};

// Turns the messages of the network code into log records and hands them to a function. It writes no log of its own.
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
