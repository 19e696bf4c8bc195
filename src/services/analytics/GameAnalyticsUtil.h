#pragma once

#include <string_view>

#include "base/Enum.h"

namespace veloria {

// In reports to the analytics service: whether the player gains or spends coins or other goods.
VELORIA_ENUM(FlowType, int, Source = 1, Sink)
enum class GameAnalyticsCurrencyType { Coin = 1, Ticket, Lucky, Vip, VipM, Cosmetic };
VELORIA_ENUM(ProgressionStatus, int, Start = 1, Complete, Fail)
VELORIA_ENUM(ErrorSeverity, int, Debug = 1, Info, Warning, Error, Critical)
VELORIA_ENUM(GameAnalyticsAdAction, int, Clicked = 1, Show, FailedShow, RewardReceived, Request)
VELORIA_ENUM(GameAnalyticsAdType, int, RewardedVideo = 1, Interstitial, Banner)

// Reports to the first of the game's two analytics services: games that begin and end, coins and other goods that
// players gain or spend, and errors.
class GameAnalyticsUtil {
 public:
  static void NewDesignEvent(std::string_view name);
  // Reports the beginning or end of a game to analytics. `map` names the map on which it is played. For online games it
  // is always "Online", and `mode` can name the map.
  static void NewProgressionEvent(ProgressionStatus status, std::string_view name, std::string_view map,
                                  std::string_view mode = {});
  static void NewErrorEvent(ErrorSeverity severity, std::string_view message);
  // Reports to analytics that the player has gained or spent something. `itemType` tells where, such as "Shop", and
  // `itemId` for what, such as "Avatar_7".
  static void NewResourceEvent(FlowType flow, GameAnalyticsCurrencyType currency, float amount,
                               std::string_view itemType, std::string_view itemId);
  // Reports to analytics what has happened to an advert. `placement` is the ad network's own name for the advert's
  // place in the game.
  static void NewAdEvent(GameAnalyticsAdAction action, GameAnalyticsAdType type, std::string_view network,
                         std::string_view placement);
};

// Reports a named event to both analytics services that the game uses.
class EventUtil {
 public:
  static void SendEvent(std::string_view eventName);
};

}  // namespace veloria
