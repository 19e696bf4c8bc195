#pragma once

#include <set>

#include "server/games/Pushes.h"

namespace veloria::server {

// Adds what somebody gives to a room; the room keeps the latest gifts. False when nobody can give so much.
bool AddDonation(models::RoomPlayerDonationData& donations, const models::RoomOnlinePlayer& giver, std::uint8_t round,
                 int amount);

// Those who watch a game. They may give tickets to the table, and guess once who will win.
class Spectators {
 public:
  Spectators(const House& house, Pushes& pushes, const models::RoomMetaData& meta, models::RoomPlayersData& players)
      : house_(house), pushes_(pushes), meta_(meta), players_(players) {}

  bool HasPlace() const;
  // He comes in. Who has had a seat here is listed already.
  void Expect(const std::string& player);
  // Lists him among the table's people.
  void Add(const std::string& player, models::RoomOnlinePlayer profile);
  void Remove(const std::string& player);
  // How many different ones there have been.
  int CountAll() const { return static_cast<int>(known_.size()); }

  void Donate(const std::string& player, std::uint8_t round, int amount);
  // `prize` is what he was promised. False when he can't guess, or has done so before.
  bool Predict(models::RoomPlayerPrediction guess, int prize);
  // What those have won whose guess `isRight`.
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
