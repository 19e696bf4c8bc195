#pragma once

#include <chrono>
#include <string>

#include "maps/OnlineGameModeInfo.h"
#include "online/core/OnlineScreens.h"

namespace veloria {

// What it costs to play on a map. Every room is paid once, when its game begins; a table that never begins takes
// nothing.
class EntryFee {
 public:
  // Whether the player could pay: the map's fee, or another one there. If not, he is told.
  static bool Check(const OnlineGameModeInfo& map) { return Check(map, map.pay); }
  static bool Check(const OnlineGameModeInfo& map, int fee);
  // Takes the fee for a room. Does nothing for one that is paid. `now` is the services' time. False when he can't pay,
  // of which he isn't told: his game has begun.
  static bool Pay(const OnlineGameModeInfo& map, const std::string& roomId, std::chrono::system_clock::time_point now);
  // Gives the whole fee back, or half of it, and tells the player.
  static void Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens);
  // The same for a room that is gone, if it ended with the services: they have begun anew since he paid. False when
  // there is nothing to give back, or he has it already.
  static bool RefundLost(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                         OnlineScreens& screens);

  // The creator of a room pays for more time there. A later end of the room settles it. When the server still knows the
  // old one after a lost link, or the room is over, he gets the tickets back.
  static void PayExtraTime(int tickets, const std::string& roomId, std::int64_t endsAt);
  static bool AwaitsExtraTime();
  // What the room says now; `isAnswered` when it can't have missed the wish any more.
  static void CheckExtraTime(const std::string& roomId, std::int64_t endsAt, bool isAnswered);
  // At a start, when he doesn't come back to the room.
  static void ReturnExtraTime();

  // A spectator pays for his guess before it is sent. When the game ends in between he gets the tickets back at the
  // next start; once it's sent, only when the table doesn't take it.
  static void PayPrediction(int tickets, const std::string& roomId);
  static void KeepPrediction();
  static void ReturnPrediction(int tickets, const std::string& roomId);
  static void ReturnUnsentPrediction();
};

}  // namespace veloria
