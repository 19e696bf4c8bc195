#pragma once

#include <functional>
#include <string>

#include "net/LogUtil.h"

namespace veloria {

// Writes the log of online games. Each line names the class and the operation that it is about. With the environment
// variable VELORIA_LOG=debug, successful operations are logged, too.
class DebugUtil {
 public:
  // Log lines below this level aren't written; None turns the log off.
  static inline net::LogType logType = net::LogType::Normal;

  static void LogNormal(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Normal, speaker, operation, text);
  }
  static void LogError(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Error, speaker, operation, text);
  }
  // Runs a function whose exceptions must not reach the caller; logs and reports an exception, and returns whether
  // there was none.
  static bool Guard(const std::string& speaker, const std::string& operation, const std::function<void()>& step);

 private:
  static void Log(net::LogType type, const std::string& speaker, const std::string& operation, const std::string& text);
};

}  // namespace veloria
