#pragma once

#include <chrono>
#include <string>

#include "maps/OnlineGameModeInfo.h"
#include "online/core/OnlineScreens.h"

namespace veloria {

// The price of a game on a map. Every room is paid once, when its game begins; a table whose game never begins costs
// nothing.
class EntryFee {
 public:
  // Whether the player can pay the map's fee, or another one there. If not, they are told.
  static bool Check(const OnlineGameModeInfo& map) { return Check(map, map.pay); }
  static bool Check(const OnlineGameModeInfo& map, int fee);
  // Takes the fee for a room, unless the room is paid already. `now` is the services' time. False when the player can't
  // pay; they aren't told, since their game has begun. For a talk, its end is noted too, in seconds since 1970.
  static bool Pay(const OnlineGameModeInfo& map, const std::string& roomId, std::chrono::system_clock::time_point now,
                  std::int64_t talkEndsAt = 0);
  // Notes what was paid later in the same room, for a talk that now ends later: this sum comes back with the fee.
  static void Add(const std::string& roomId, int tickets, std::int64_t talkEndsAt);
  // Gives back the fee of a room in which the player can do nothing. False when there is nothing to give back, or the
  // player has it already.
  static bool Return(const OnlineGameModeInfo& map, const std::string& roomId);
  // Gives the whole fee back, or half of it, and tells the player.
  static void Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens);
  // Undoes a game whose room is gone, if the room ended with the services, which have begun anew since. The game no
  // longer counts as lost, the whole fee comes back, and the player is told. False when the room ended otherwise, or
  // the player has the fee already.
  static bool TakeBackCut(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                          OnlineScreens& screens);
  // The same for talks that the player has left, and that would have waited for them: whether there may be one, and
  // what the talk, and what the services' answer brings.
  static bool HasTalk();
  static void TakeBackCutTalks(std::int64_t servicesBegan, OnlineScreens& screens);
  // What to tell players whose seat is gone, and with it this fee; 0 is none.
  static Words LossOf(int fee);
  // Tells the back end what was paid in a room. Until the back end has heard of it, the profile names that room.
  static void Upload(const std::string& roomId);
};

}  // namespace veloria
