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
  // of which he isn't told: his game has begun. A talk also has an end, in seconds since 1970.
  static bool Pay(const OnlineGameModeInfo& map, const std::string& roomId, std::chrono::system_clock::time_point now,
                  std::int64_t talkEndsAt = 0);
  // Notes what was paid later in the same room, a talk that now ends later: it comes back with the fee.
  static void Add(const std::string& roomId, int tickets, std::int64_t talkEndsAt);
  // Gives back the fee of a room in which he can do nothing. False when there is nothing to give back, or he has it
  // already.
  static bool Return(const OnlineGameModeInfo& map, const std::string& roomId);
  // Gives the whole fee back, or half of it, and tells the player.
  static void Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens);
  // Makes a game undone whose room is gone, if that ended with the services: they have begun anew since. The loss as
  // which it was counted goes, the whole fee comes back, and the player is told. False when the room ended otherwise,
  // or he has it back already.
  static bool TakeBackCut(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                          OnlineScreens& screens);
  // The same for talks that he has left, and that would have waited for him: whether there may be one, and what the
  // services' answer brings.
  static bool HasTalk();
  static void TakeBackCutTalks(std::int64_t servicesBegan, OnlineScreens& screens);
  // What to tell a player whose seat is gone, and with it a fee or none.
  static Words LossOf(int fee);
  // Tells the back end of what was paid in a room. Until it has heard, the profile names that room.
  static void Upload(const std::string& roomId);
};

}  // namespace veloria
