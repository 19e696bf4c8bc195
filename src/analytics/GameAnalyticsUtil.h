#pragma once

#include <string_view>

namespace veloria {

enum class FlowType { Source = 1, Sink };  // whether the player gains or spends something
enum class GameAnalyticsCurrencyType { Coin = 1, Ticket, Lucky, Vip, VipM, Cosmetic };
enum class ProgressionStatus { Start = 1, Complete, Fail };
enum class ErrorSeverity { Debug = 1, Info, Warning, Error, Critical };
enum class GameAnalyticsAdAction { Clicked = 1, Show, FailedShow, RewardReceived, Request };
enum class GameAnalyticsAdType { RewardedVideo = 1, Interstitial, Banner };

// Reports to the first analytics service: named events, the results of games, and currencies that are gained and spent.
class GameAnalyticsUtil {
 public:
  static void NewDesignEvent(std::string_view name);
  // All online games are reported with the map "Online". `mode` can tell which map it was.
  static void NewProgressionEvent(ProgressionStatus status, std::string_view name, std::string_view map,
                                  std::string_view mode = {});
  static void NewErrorEvent(ErrorSeverity severity, std::string_view message);
  // `itemType` names the kind of source, such as "Shop", and `itemId` the source itself, such as "Avatar_7".
  static void NewResourceEvent(FlowType flow, GameAnalyticsCurrencyType currency, float amount,
                               std::string_view itemType, std::string_view itemId);
  // `placement` is the ad network's own name for the place of the advert.
  static void NewAdEvent(GameAnalyticsAdAction action, GameAnalyticsAdType type, std::string_view network,
                         std::string_view placement);
};

// Reports a named event to both services.
class EventUtil {
 public:
  static void SendEvent(std::string_view eventName);
};

}  // namespace veloria
