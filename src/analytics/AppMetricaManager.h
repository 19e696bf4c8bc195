#pragma once

#include <optional>
#include <string_view>

namespace veloria {

// Reports to the second analytics service: earnings, and events that name the player and the store.
class AppMetricaManager {
 public:
  using Text = std::optional<std::string_view>;

  static void ReportEvent(std::string_view message, Text marketType = {}, Text payload = {});
  // `provider` is the name of the ad network.
  static void ReportAdEvent(std::string_view message, std::string_view provider, std::string_view id);
  // `price` is in US dollars. If a purchase has a signature or a transaction id, they are reported as its receipt.
  static void ReportRevenue(std::string_view productId, double price, std::string_view transactionId,
                            std::string_view signature, int quantity, std::string_view payload);
  // Reports what an advert has earned. `payload` is whatever its network tells.
  static void ReportAdRevenue(std::string_view adNetwork, std::string_view adType,
                              const std::map<std::string, std::string>& payload, double revenue,
                              std::string_view currency);
  // Reports that the player has reached a level. Only some levels are reported.
  static void CheckLevelReport(int level);

  static std::string_view StoreChannel();
};

}  // namespace veloria
