#pragma once

#include <optional>

#include "base/Words.h"
#include "models/room/RoomMetaData.h"
#include "models/room/ZoruZada.h"
#include "realtime/rooms/RealTimeRoom.h"

namespace veloria {

// A table of the list: what its row shows and what joining it needs, read once from the server's long records.
struct ListedRoom {
  std::string id;
  models::MapType game = models::MapType::None;
  models::RoomMetaData meta;
  models::List<models::RoomOnlinePlayer> people;  // spectators too
  int freePlaces = 0;                             // for players and spectators
  int visitors = 0;                               // who watch now
  int persons = 0;                                // without computer players, whom anybody may replace
  // Of this device's player: whether he has a seat in this game or has made this room to talk in, and who he thinks
  // will win.
  bool isOwn = false;
  models::TeamType prediction = models::TeamType::None;

  struct Scores {
    int round = 0;  // from 1 on
    int teamA = 0;
    int teamB = 0;
  };
  std::optional<models::zoruzada::RoomDynamicData> talk;  // of a room that is made for talking

  std::optional<Scores> scores;  // none before the game, and where no rounds are played

  bool IsRunning() const;
  // Whoever watches needs none, nor does whoever has a seat there or made the room.
  bool NeedsPassword() const { return !IsRunning() && !isOwn && !meta.roomPassword.empty(); }
  int WaitingPlayers() const;  // 0 once the seats are taken
  // What its owner added to the rules of Shelem; empty when there is nothing.
  Words ShelemSettings() const;

  // Nothing when the room lacks a record.
  static std::optional<ListedRoom> Read(const RealTimeRoomInfo& room, const std::string& ownId);
};

// The player who looks for a table.
struct ListViewer {
  std::string id;
  std::string heldRoom;     // where he may come back to his seat, unless he left for good
  bool isBeginner = false;  // he meets only tables with computer players
};

// The rooms that he can join, his own interrupted game before the fullest ones; and those that can be watched, the most
// watched first.
std::vector<ListedRoom> RoomsToJoin(std::vector<ListedRoom> rooms, const ListViewer& viewer);
std::vector<ListedRoom> RoomsToWatch(std::vector<ListedRoom> rooms);

}  // namespace veloria
