#pragma once

#include "online/room/RoomMoment.h"

namespace veloria {

// What stands around the cards of a room: people, their marks, the spectators. Screens get this view whenever the room
// has changed, and take from it what they show.
struct RoomView {
  // Throws Error when the room lacks a record.
  explicit RoomView(const RoomMoment& now);

  const RoomMoment& now;
  const models::RoomMetaData& meta;
  const models::RoomPlayersData& players;
  const models::RoomPlayerPredictionData& predictions;
  const models::RoomPlayerDonationData& donations;

  // The player with this id; null when nobody of that id is listed.
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  bool IsLocal(const models::RoomOnlinePlayer& player) const { return player.playerId == now.localPlayerId; }
  // Whether the local player only watches. Until they are listed they count as a spectator.
  bool IsVisitor() const;
  // Whether the local player is listed and does not only watch.
  bool IsMember() const { return !IsVisitor(); }

  // Whether the local player has made the room, and starts its game themselves.
  bool IsCreator() const;

  // --- Before the game ---
  struct WaitingSeat {
    const models::RoomOnlinePlayer* player = nullptr;  // null while the seat is free
    bool isCreator = false;                            // whether this player has made the room and starts its game
    bool canRemove = false;                            // whether the local player may send this one away
  };
  // The seats as everybody will sit at the table, partners opposite each other; the local player's own seat first.
  std::vector<WaitingSeat> WaitingSeats() const;
  int MissingPlayers() const;

  // --- At the table ---
  struct TableSeat {
    const models::RoomOnlinePlayer* player;
    bool isBot;  // whether the computer plays for somebody who isn't there
    bool isSyncing;
  };
  // The seats in the order of turns; the local player's first, if they have one.
  std::vector<TableSeat> TableSeats() const;
  // The spectators who are here, the most honoured first.
  std::vector<const models::RoomOnlinePlayer*> Visitors() const;
};

// How much a player is honoured among spectators.
int GetPlayerScore(const models::RoomOnlinePlayer& player);

}  // namespace veloria
