#pragma once

#include "base/Words.h"
#include "games/online/room/RoomMoment.h"

namespace veloria {

struct OnlineGameModeInfo;

// The state of a room, prepared for the screen: its people and their seats, the spectators' guesses about the winner,
// and the tickets that were given to the players. A new view is made whenever the room has changed.
struct RoomView {
  // Reads the state of the room. Throws Error when one of the room's records is missing.
  explicit RoomView(const RoomMoment& now);

  const RoomMoment& now;
  const models::RoomMetaData& meta;
  const models::RoomPlayersData& players;
  const models::RoomPlayerPredictionData& predictions;
  const models::RoomPlayerDonationData& donations;

  // The player with this id; null when nobody of that id is listed.
  const models::RoomOnlinePlayer* FindPlayer(std::string_view id) const;
  bool IsLocal(const models::RoomOnlinePlayer& player) const { return player.playerId == now.localPlayerId; }
  // Whether the local player is only a spectator. They also count as one until the room's list contains them.
  bool IsVisitor() const;
  bool IsMember() const { return !IsVisitor(); }

  // Whether the local player has created the room, and decides when its game starts.
  bool IsCreator() const;

  // --- Before the game ---
  struct WaitingSeat {
    // The player on this seat in the waiting room; null while the seat is free.
    const models::RoomOnlinePlayer* player = nullptr;
    // Whether the player on this seat has created the room and decides when its game starts.
    bool isCreator = false;
    bool isBot = false;      // whether to show that the computer plays on this seat
    bool canRemove = false;  // whether the local player may remove this player from the room
  };
  // The seats in the waiting room, in the order in which the players will sit round the table, with partners opposite
  // each other. The local player's own seat comes first.
  std::vector<WaitingSeat> WaitingSeats() const;
  int MissingPlayers() const;
  // The names of those for whom the others wait, one a line: players whose connection is lost, and friends for whom the
  // table keeps its free seats. Older servers tell none.
  Words AwaitedNames() const;
  // Whether the table waits for friends to whom the player has sent a link.
  bool AwaitsOwnGuests() const;

  // --- At the table ---
  // Whether the players can talk to each other: on some maps always, elsewhere if there are friends among them.
  bool HasVoices(const OnlineGameModeInfo& map) const;
  // Whether the local player plays with a friend here.
  bool IsWithFriends() const;
  // Whether friends of the players who come now can still take a computer player's seat.
  bool HasSeatsForFriends() const;
  struct TableSeat {
    const models::RoomOnlinePlayer* player;
    // Whether to show that the computer plays on this seat: for an absent player, as a nameless computer player, or as
    // a resident. At beginners' tables nobody is marked.
    bool isBot;
    bool isSyncing;
  };
  // The seats in the order in which the players take their turns. The local player's seat comes first, if they have
  // one.
  std::vector<TableSeat> TableSeats() const;
  // The spectators who are present, those of the highest rank first.
  std::vector<const models::RoomOnlinePlayer*> Visitors() const;
};

// A player's rank among the spectators, by their level, verification and avatar border.
int GetPlayerScore(const models::RoomOnlinePlayer& player);

}  // namespace veloria
