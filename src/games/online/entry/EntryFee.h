#pragma once

#include <chrono>
#include <string>

#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/core/OnlineScreens.h"

namespace veloria {

// The entry fee of an online game. It is paid once for each room, when the game begins; a game that never begins costs
// nothing.
class EntryFee {
 public:
  // Whether the player can pay the entry fee of this game map, or `fee` if it is given. If not, a message tells them.
  static bool Check(const OnlineGameModeInfo& map) { return Check(map, map.pay); }
  static bool Check(const OnlineGameModeInfo& map, int fee);
  // Takes the entry fee for a room, unless it is paid already. `now` is the server's time. Returns false when the
  // player can't pay, without a message, because their game has already begun. For a talk room, the end of the talk is
  // stored too, in seconds since 1970.
  static bool Pay(const OnlineGameModeInfo& map, const std::string& roomId, std::chrono::system_clock::time_point now,
                  std::int64_t talkEndsAt = 0);
  // Stores how many tickets the player has paid for more time in a talk room. If the room is lost, they are refunded
  // together with the entry fee.
  static void Add(const std::string& roomId, int tickets, std::int64_t talkEndsAt);
  // Refunds the entry fee of a room if the player can't take part there. Returns false when nothing was paid, or the
  // fee was already refunded.
  static bool Return(const OnlineGameModeInfo& map, const std::string& roomId);
  // Refunds the whole entry fee, or half of it, and tells the player.
  static void Refund(const OnlineGameModeInfo& map, bool isWhole, OnlineScreens& screens);
  // Undoes a game whose room was lost because the server has restarted. The game no longer counts as a defeat, the
  // whole entry fee is refunded, and the player is told. Returns false when the room ended in another way, or the fee
  // was already refunded.
  static bool RefundLostRoom(OnlineGameModeInfo map, const std::string& roomId, std::int64_t servicesBegan,
                             OnlineScreens& screens);
  // If the server was restarted, talk rooms that the player had opened are lost. Refunds what they have paid for them.
  // `HasTalk` tells whether there may be such a room.
  static bool HasTalk();
  static void RefundLostTalks(std::int64_t servicesBegan, OnlineScreens& screens);
  // Tells players who have lost their seat that the entry fee is lost, too. With a fee of 0 only the seat is mentioned.
  static Words LossOf(int fee);
  // Called when the player has paid something in a room. Uploads their profile to the server, together with the id of
  // this room.
  static void Upload(const std::string& roomId);
};

}  // namespace veloria
