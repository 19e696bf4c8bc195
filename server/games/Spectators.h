#pragma once

#include <set>

#include "server/games/Pushes.h"

namespace veloria::server {

// Adds a player's gift to the room, which keeps the latest gifts. False when nobody can give that much.
bool AddDonation(models::RoomPlayerDonationData& donations, const models::RoomOnlinePlayer& giver, std::uint8_t round,
                 int amount);

// The people who watch a game. They may give tickets to the table, and guess once who will win.
class Spectators {
 public:
  Spectators(const House& house, Pushes& pushes, const models::RoomMetaData& meta, models::RoomPlayersData& players)
      : house_(house), pushes_(pushes), meta_(meta), players_(players) {}

  bool HasPlace() const;
  // Notes that a spectator has come into the room. People who are listed already, such as former players, are shown as
  // present again.
  void Expect(const std::string& player);
  // Lists a newcomer among the people at the table, as a spectator.
  void Add(const std::string& player, models::RoomOnlinePlayer profile);
  void Remove(const std::string& player);
  // How many different people have watched the game so far.
  int CountAll() const { return static_cast<int>(known_.size()); }

  void Donate(const std::string& player, std::uint8_t round, int amount);
  // Notes a spectator's guess; `prize` is what they were promised. False when they can't guess, or have done so before.
  bool Predict(models::RoomPlayerPrediction guess, int prize);
  // The prizes of all spectators who have guessed the winner correctly, which `isRight` decides.
  std::map<std::string, int> Prizes(
      const std::function<bool(const models::RoomPlayerPrediction& guess)>& isRight) const;

  models::RoomPlayerPredictionData predictions;
  models::RoomPlayerDonationData donations;

 private:
  models::RoomOnlinePlayer* FindVisitor(const std::string& player) const;

  const House& house_;
  Pushes& pushes_;
  const models::RoomMetaData& meta_;
  models::RoomPlayersData& players_;
  std::set<std::string> present_;
  std::set<std::string> known_;
  std::map<std::string, int> prizes_;
};

}  // namespace veloria::server
