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

namespace ads {

// Writes log lines about adverts, as far as the settings allow this level. Each line names a class and a function.
class DebugUtil {
 public:
  explicit DebugUtil(LogType most) : most_(most) {}

  bool CanDebug(LogType level) const { return most_ >= level; }
  void LogNormal(std::string_view type, std::string_view callingMethod, std::string_view data) const;
  void LogWarning(std::string_view type, std::string_view callingMethod, std::string_view data) const;
  void LogError(std::string_view type, std::string_view callingMethod, std::string_view error) const;
  // Logs an exception and gives it back, so that the caller can throw it.
  VelorAdsException LogException(VelorAdsException exception, std::string_view type,
                                 std::string_view callingMethod) const;

 private:
  LogType most_;
};

}  // namespace ads

}  // namespace veloria
