#pragma once

#include "maps/OnlineGameModeInfo.h"
#include "models/room/Players.h"

namespace veloria::matches {

struct GameRoom;

// Who plays at a table of the match server: in the order of coming until the game begins, then by seat. All clients
// find the same people in the same places.
class MatchSeats {
 public:
  struct Person {
    std::string token;  // the name that the server gives this person in the room; empty for computer players
    models::RoomOnlinePlayer player;
    bool isAway = false;

    bool IsComputer() const { return isAway || token.empty(); }
  };

  // Opens a table for this map, at which nobody sits yet.
  void Open(const OnlineGameModeInfo& map);
  void Clear() { people_.clear(); }
  // Seats the members of the room, and behind them this many computer players, as far as there are places.
  void Fill(GameRoom& room, const std::string& ownToken, std::size_t computers);
  // Gives all players their final seats when the game begins, by the order in which they came.
  void Arrange(bool areTeamed);

  std::size_t Places() const { return places_; }
  bool AreTaken() const { return people_.size() >= places_; }
  const std::vector<Person>& People() const { return people_; }
  Person& At(int seat) { return people_.at(static_cast<std::size_t>(seat)); }
  const Person& At(int seat) const { return people_.at(static_cast<std::size_t>(seat)); }
  // The number of the seat on which this person sits; -1 for somebody who isn't at the table.
  int SeatOf(const std::string& token) const;
  int SeatOfPlayer(const std::string& playerId) const;

 private:
  std::vector<Person> people_;
  std::size_t places_ = 4;
  bool isShedding_ = false;
};

}  // namespace veloria::matches
