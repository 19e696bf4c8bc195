#pragma once

#include "base/Random.h"
#include "server/games/Players.h"
#include "server/games/Pushes.h"

namespace veloria::server {

// A table that waits for players, as all parts of its waiting room know it.
struct WaitingTable {
  const Room& room;
  const RoomServices& services;
  Pushes& pushes;
  models::RoomMetaData& meta;
  models::RoomPlayersData& data;
  Random& random;
  // Whether players wait here for members of their own clan. After a while a resident of the clan comes.
  bool isForClan = false;
  models::List<models::RoomOnlinePlayer>& players = data.onlinePlayers;  // those who have a seat

  // Whether everybody can join, and the game begins by itself.
  bool IsOpen() const { return meta.roomPassword.empty() && !meta.startRoomManually; }
  // Whether computer players take seats at this table when no people come.
  bool TakesComputerPlayers() const { return meta.haveFirstPlayAi || meta.isOpponentBot || meta.haveAi; }
  std::size_t Size() const { return static_cast<std::size_t>(meta.playersCount); }
  bool IsFull() const { return players.size() >= Size(); }
  bool HasPeople() const { return std::ranges::any_of(players, IsPerson); }
  // How many of the players at the table only fill in.
  std::size_t FillingIn() const {
    return static_cast<std::size_t>(std::ranges::count_if(players, models::IsFillingIn));
  }
  // Whether these two belong together since their last game, and may play on together here.
  bool AreTogether(const std::string& player, const std::string& other) const {
    return services.companions->AreTogether(player, other, room.Map());
  }
  // Shows everybody who sits at the table now.
  void Show() const { pushes.AddNewest(data); }
};

}  // namespace veloria::server
