#pragma once

#include <set>
#include <string>

#include "base/Encoding.h"
#include "models/room/RoomMetaData.h"
#include "server/games/Players.h"
#include "server/rooms/RoomServices.h"

namespace veloria::server {

// Friends of the players who come when the game has just begun, and take the seats of computer players.
class Latecomers {
 public:
  Latecomers(const RoomServices& services, models::RoomMetaData& meta, models::RoomPlayersData& players)
      : services_(services), meta_(meta), players_(players) {}

  // Whether a computer player sits here who would leave for a friend of the others.
  bool HaveSeats() const;
  // Notes that a spectator would like to play.
  void Ask(const std::string& player) { waiting_.insert(player); }
  std::set<std::string> TakeWaiting() { return std::exchange(waiting_, {}); }
  // Seats this spectator, if they are a friend of somebody who plays. Returns the id of the computer player who has
  // left for them; empty when there is none.
  std::string Seat(const std::string& player);
  void Keep(Keeper& keeper);

 private:
  bool IsFriend(const std::string& player, const std::string& other) const;

  const RoomServices& services_;
  models::RoomMetaData& meta_;
  models::RoomPlayersData& players_;
  std::set<std::string> waiting_;
};

// Writes a newcomer's id into a record wherever it names the player whose seat they have taken.
template <models::Model Record>
void Rename(Record& record, const std::string& former, const std::string& newcomer) {
  std::string from, to, text = models::ToString(record);
  AppendJsonText(from, former);
  AppendJsonText(to, newcomer);
  for (std::size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  record = models::FromJson<Record>(text).value();
}

}  // namespace veloria::server
