#pragma once

#include <map>
#include <optional>
#include <string_view>

namespace veloria {

// Reports to the second of the game's two analytics services: purchases, earnings from adverts, and what players do.
class AppMetricaManager {
 public:
  using Text = std::optional<std::string_view>;

  static void ReportEvent(std::string_view message, Text marketType = {}, Text payload = {});
  // Reports to analytics what has happened to an advert. `provider` is the name of the ad network.
  static void ReportAdEvent(std::string_view message, std::string_view provider, std::string_view id);
  // Reports a purchase to analytics. `price` is in US dollars. `signature` and `transactionId` prove the purchase, if
  // the store has given them.
  static void ReportRevenue(std::string_view productId, double price, std::string_view transactionId,
                            std::string_view signature, int quantity, std::string_view payload);
  // Reports to analytics how much money an advert has earned. `payload` holds further data from the ad network.
  static void ReportAdRevenue(std::string_view adNetwork, std::string_view adType,
                              const std::map<std::string, std::string>& payload, double revenue,
                              std::string_view currency);
  // Reports that the player has reached a level. Only some levels are reported.
  static void CheckLevelReport(int level);

  static std::string_view StoreChannel();
};

}  // namespace veloria
