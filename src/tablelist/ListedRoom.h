#pragma once

#include <optional>

#include "base/Words.h"
#include "models/room/RoomMetaData.h"
#include "models/room/ZoruZada.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// A table in the list. This record has what its row shows and what joining it needs, read once from the server's long
// records.
struct ListedRoom {
  std::string id;
  models::MapType game = models::MapType::None;
  models::RoomMetaData meta;
  models::List<models::RoomOnlinePlayer> people;  // everybody in the room, including spectators
  int freePlaces = 0;                             // how many people can still enter, as players or as spectators
  int visitors = 0;                               // how many people are watching now
  // the players at the table, without the computer players, whose seats anybody can take
  int persons = 0;
  // These fields are about the player of this device: whether they have a seat in this game or have made this talk
  // room, and who they have predicted to win.
  bool isOwn = false;
  models::TeamType prediction = models::TeamType::None;

  struct Scores {
    int round = 0;  // the present round of the game, counted from 1
    int teamA = 0;
    int teamB = 0;
  };
  std::optional<models::zoruzada::RoomDynamicData> talk;  // the data of a talk room; missing for tables

  // the scores of the running game; missing before it begins, and for games without rounds
  std::optional<Scores> scores;

  bool IsRunning() const;
  // Whether the player needs the room's password. Spectators don't, and neither do players who have a seat there or
  // have made the room.
  bool NeedsPassword() const { return !IsRunning() && !isOwn && !meta.roomPassword.empty(); }
  int WaitingPlayers() const;  // how many players wait for the game to begin; 0 if all seats are taken
  // The rules that the maker of the table has added to the game of Shelem; may be empty.
  Words ShelemSettings() const;

  // Reads a room of the server's list. Gives nothing if one of its records is missing.
  static std::optional<ListedRoom> Read(const RealTimeRoomInfo& room, const std::string& ownId);
};

// The player who is looking for a table.
struct ListViewer {
  std::string id;
  std::string heldRoom;     // the room in which the player can return to their seat, unless they have left for good
  bool isBeginner = false;  // beginners only see tables with computer players
};

// `RoomsToJoin` gives the rooms that the player can join. Their own interrupted game comes first, then the fullest
// rooms. `RoomsToWatch` gives those that can be watched, beginning with the one that has most spectators.
std::vector<ListedRoom> RoomsToJoin(std::vector<ListedRoom> rooms, const ListViewer& viewer);
std::vector<ListedRoom> RoomsToWatch(std::vector<ListedRoom> rooms);

}  // namespace veloria
