#pragma once

#include "online/room/RoomMoment.h"

namespace veloria {

// What stands around the cards of a room: people, their marks, the spectators. Screens get it whenever the room has
// changed, and take from it what they show.
struct RoomView {
  // Throws Error when the room lacks a record.
  explicit RoomView(const RoomMoment& now);

  const RoomMoment& now;
  const models::RoomMetaData& meta;
  const models::RoomPlayersData& players;
  const models::RoomPlayerPredictionData& predictions;
  const models::RoomPlayerDonationData& donations;

  // Null for anyone who isn't listed.
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  bool IsLocal(const models::RoomOnlinePlayer& player) const { return player.playerId == now.localPlayerId; }
  // Whether the local player only watches. Until he is listed he counts as a spectator.
  bool IsVisitor() const;
  // Whether he is listed and does not only watch.
  bool IsMember() const { return !IsVisitor(); }

  // Whether he has made the room, and starts it himself.
  bool IsCreator() const;

  // --- Before the game ---
  struct WaitingSeat {
    const models::RoomOnlinePlayer* player = nullptr;  // null while the seat is free
    bool isCreator = false;                            // of a room that he starts himself
    bool canRemove = false;                            // by the local player
  };
  // As all will sit at the table, partners opposite each other; the local player's own seat first.
  std::vector<WaitingSeat> WaitingSeats() const;
  int MissingPlayers() const;

  // --- At the table ---
  struct TableSeat {
    const models::RoomOnlinePlayer* player;
    bool isBot;  // the computer plays for somebody who isn't there
    bool isSyncing;
  };
  // In the order of turns; the local player first, if he has a seat.
  std::vector<TableSeat> TableSeats() const;
  // Those who are here and watch, the most honoured first.
  std::vector<const models::RoomOnlinePlayer*> Visitors() const;
};

// The rank of a player among spectators.
int GetPlayerScore(const models::RoomOnlinePlayer& player);

}  // namespace veloria
