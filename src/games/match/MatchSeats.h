#pragma once

#include "games/maps/OnlineGameModeInfo.h"
#include "models/room/Players.h"

namespace veloria::matches {

struct GameRoom;

// The players at a table of the match server: before the game in the order in which they have joined, afterwards by
// seat. All clients get the same order.
class MatchSeats {
 public:
  struct Person {
    std::string token;  // the name that the server gives this person in the room; empty for computer players
    models::RoomOnlinePlayer player;
    bool isAway = false;

    bool IsComputer() const { return isAway || token.empty(); }
  };

  // Removes all players, and sets the number of seats that tables of this game map have.
  void Open(const OnlineGameModeInfo& map);
  void Clear() { people_.clear(); }
  // Gives seats to the members of the room, and then to this many computer players, as long as there are free seats.
  void Fill(GameRoom& room, const std::string& ownToken, std::size_t computers);
  // Gives all players their final seats when the game begins. The seats depend on the order in which the players have
  // joined.
  void Arrange(bool areTeamed);

  std::size_t Places() const { return places_; }
  bool AreTaken() const { return people_.size() >= places_; }
  const std::vector<Person>& People() const { return people_; }
  Person& At(int seat) { return people_.at(static_cast<std::size_t>(seat)); }
  const Person& At(int seat) const { return people_.at(static_cast<std::size_t>(seat)); }
  // Returns the number of the player's seat, or -1 if the player isn't at the table.
  int SeatOf(const std::string& token) const;
  int SeatOfPlayer(const std::string& playerId) const;

 private:
  std::vector<Person> people_;
  std::size_t places_ = 4;
  bool isShedding_ = false;
};

}  // namespace veloria::matches
