#pragma once

#include <functional>
#include <string>

#include "net/LogUtil.h"

namespace veloria {

// The log of everything online: one line for each event, with class and operation, if the level lets it through. With
// VELORIA_LOG=debug it also shows what went as it should.
class DebugUtil {
 public:
  // Lines below this level are left out; None leaves out all.
  static inline net::LogType logType = net::LogType::Normal;

  static void LogNormal(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Normal, speaker, operation, text);
  }
  static void LogError(const std::string& speaker, const std::string& operation, const std::string& text) {
    Log(net::LogType::Error, speaker, operation, text);
  }
  // Runs a step whose failure must not reach the caller; logs and reports the failure, and answers whether the step
  // ended well.
  static bool Guard(const std::string& speaker, const std::string& operation, const std::function<void()>& step);

 private:
  static void Log(net::LogType type, const std::string& speaker, const std::string& operation, const std::string& text);
};

}  // namespace veloria
