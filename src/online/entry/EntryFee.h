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
  // Notes tickets that the player has paid for more time in a talk room, so that they come back together with the entry
  // fee if the room is lost.
  static void Add(const std::string& roomId, int tickets, std::int64_t talkEndsAt);
  // Gives back the fee for a room if the player can't take part there. False when there is nothing to give back, or the
  // player has it already.
  static bool Return(const OnlineGameModeInfo& map, const std::string& roomId);
  // Gives the whole fee back, or half of it, and tells the player.
  static void Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens);
  // Undoes a game whose room is gone, if the room ended with the services, which have begun anew since. The game no
  // longer counts as lost, the whole fee comes back, and the player is told. False when the room ended otherwise, or
  // the player has the fee already.
  static bool TakeBackCut(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                          OnlineScreens& screens);
  // Gives back what the player has paid for talk rooms that they had left and that ended with the services; `HasTalk`
  // tells whether there may be such a room.
  static bool HasTalk();
  static void TakeBackCutTalks(std::int64_t servicesBegan, OnlineScreens& screens);
  // Tells players whose seat is gone that they have lost this entry fee; with a fee of 0 only the seat is mentioned.
  static Words LossOf(int fee);
  // Tells the back end what was paid in a room. Until the back end has heard of it, the profile names that room.
  static void Upload(const std::string& roomId);
};

}  // namespace veloria
