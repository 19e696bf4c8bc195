#pragma once

#include <optional>
#include <string_view>

namespace veloria {

// The second analytics service: events that name the player and the store of the build, and what was bought.
class AppMetricaManager {
 public:
  using Text = std::optional<std::string_view>;

  static void ReportEvent(std::string_view message, Text marketType = {}, Text payload = {});
  // `provider` is the name of the ad network.
  static void ReportAdEvent(std::string_view message, std::string_view provider, std::string_view id);
  // The price in US dollars. A purchase with a signature or a transaction carries them as its receipt.
  static void ReportRevenue(std::string_view productId, double price, std::string_view transactionId,
                            std::string_view signature, int quantity, std::string_view payload);
  // Some levels are worth a report.
  static void CheckLevelReport(int level);

  static std::string_view StoreChannel();
};

}  // namespace veloria
