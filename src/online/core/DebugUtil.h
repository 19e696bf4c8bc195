#pragma once

#include <functional>
#include <string>

#include "net/LogUtil.h"

namespace veloria {

// The log of everything online: one line each, with class and operation, if the level lets it through. What went as it
// should is seen with VELORIA_LOG=debug.
class DebugUtil {
 public:
  // Lines below it are left out; None leaves out all.
  static inline net::LogType logType = net::LogType::Normal;

  static void LogNormal(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Normal, speaker, operation, text);
  }
  static void LogError(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Error, speaker, operation, text);
  }
  // Runs a step whose failure must not reach its caller; logs and reports it, and tells whether it ended well.
  static bool Guard(const std::string& speaker, const std::string& operation, const std::function<void()>& step);

 private:
  static void Log(net::LogType type, const std::string& speaker, const std::string& operation, const std::string& text);
};

}  // namespace veloria
