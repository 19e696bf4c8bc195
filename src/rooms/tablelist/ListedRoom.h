#pragma once

#include <optional>

#include "base/Words.h"
#include "models/room/RoomMetaData.h"
#include "models/room/ZoruZada.h"
#include "net/realtime/rooms/RealTimeRoom.h"

namespace veloria {

// A table or talk room in the list from which players choose one. It contains only what the list shows and what is
// needed for joining.
struct ListedRoom {
  std::string id;
  models::MapType game = models::MapType::None;
  models::RoomMetaData meta;
  models::List<models::RoomOnlinePlayer> people;  // everybody at the table or in the talk room, including spectators
  int freePlaces = 0;                             // how many people can still enter, as players or as spectators
  int visitors = 0;                               // how many people are watching the game at this table now
  // The number of people at the table. Computer players don't count, because anybody can take their seats.
  int persons = 0;
  // `isOwn` tells whether the player who uses this device has a seat at this table or has opened this talk room.
  // `prediction` is the team that they expect to win.
  bool isOwn = false;
  models::TeamType prediction = models::TeamType::None;

  struct Scores {
    int round = 0;  // the number of the round that is being played, counted from 1
    int teamA = 0;
    int teamB = 0;
  };
  std::optional<models::zoruzada::RoomDynamicData> talk;  // the data of a talk room; missing if this is a table

  // The scores of the game. They are missing before it begins, and for games without rounds.
  std::optional<Scores> scores;

  bool IsRunning() const;
  // Whether the player must enter a password to join. Spectators needn't, nor players who have a seat there or have
  // made the room.
  bool NeedsPassword() const { return !IsRunning() && !isOwn && !meta.roomPassword.empty(); }
  int WaitingPlayers() const;  // how many players are waiting for the game to begin; 0 once it has begun
  // The additional rules of a table for the game Shelem, as a text; may be empty.
  Words ShelemSettings() const;

  // Reads a table or talk room from the server's list. Returns nothing if important data are missing.
  static std::optional<ListedRoom> Read(const RealTimeRoomInfo& room, const std::string& ownId);
};

// What the game must know about a player to choose the tables that it lists for them.
struct ListViewer {
  std::string id;
  std::string heldRoom;     // the id of the table at which the player has an unfinished game to which they can return
  bool isBeginner = false;  // whether the player is new; beginners only see tables with computer players
};

// `RoomsToJoin` returns the tables and talk rooms that the player can join: first their own unfinished game, then those
// where most players are waiting. `RoomsToWatch` returns the running games, those with most spectators first.
std::vector<ListedRoom> RoomsToJoin(std::vector<ListedRoom> rooms, const ListViewer& viewer);
std::vector<ListedRoom> RoomsToWatch(std::vector<ListedRoom> rooms);

}  // namespace veloria
