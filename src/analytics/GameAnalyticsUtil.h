#pragma once

#include <string_view>

namespace veloria {

enum class FlowType { Source = 1, Sink };  // the player gains, or spends
enum class GameAnalyticsCurrencyType { Coin = 1, Ticket, Lucky, Vip, VipM, Cosmetic };
enum class ProgressionStatus { Start = 1, Complete, Fail };
enum class ErrorSeverity { Debug = 1, Info, Warning, Error, Critical };
enum class GameAnalyticsAdAction { Clicked = 1, Show, FailedShow, RewardReceived, Request };
enum class GameAnalyticsAdType { RewardedVideo = 1, Interstitial, Banner };

// The first analytics service: named events, what became of games, and currencies that come and go.
class GameAnalyticsUtil {
 public:
  static void NewDesignEvent(std::string_view name);
  // All games with people count as the map "Online"; `mode` may tell which of its maps it was.
  static void NewProgressionEvent(ProgressionStatus status, std::string_view name, std::string_view map,
                                  std::string_view mode = {});
  static void NewErrorEvent(ErrorSeverity severity, std::string_view message);
  // `itemType` names the kind of source, such as "Shop"; `itemId` the source itself, such as "Avatar_7".
  static void NewResourceEvent(FlowType flow, GameAnalyticsCurrencyType currency, float amount,
                               std::string_view itemType, std::string_view itemId);
  // `placement` is the ad network's own name of the place.
  static void NewAdEvent(GameAnalyticsAdAction action, GameAnalyticsAdType type, std::string_view network,
                         std::string_view placement);
};

// A named event for both services.
class EventUtil {
 public:
  static void SendEvent(std::string_view eventName);
};

}  // namespace veloria
