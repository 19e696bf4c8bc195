#pragma once

#include <string>
#include <string_view>

#include "ads/plugin/VelorAdsSettings.h"
#include "base/Error.h"

namespace veloria {

class VelorAdsException : public Error {
 public:
  explicit VelorAdsException(const std::string& text = "A VelorAds Runtime error occurred!") : Error(text) {}
};

// The plugin's own lines in the log, as many as its settings allow. Each names the class and the operation.
class DebugUtil {
 public:
  explicit DebugUtil(LogType most) : most_(most) {}

  bool CanDebug(LogType level) const { return most_ >= level; }
  void LogNormal(std::string_view type, std::string_view callingMethod, std::string_view data) const;
  void LogWarning(std::string_view type, std::string_view callingMethod, std::string_view data) const;
  void LogError(std::string_view type, std::string_view callingMethod, std::string_view error) const;
  // Gives the exception back, to be thrown.
  VelorAdsException LogException(VelorAdsException exception, std::string_view type,
                                 std::string_view callingMethod) const;

 private:
  LogType most_;
};

}  // namespace veloria
