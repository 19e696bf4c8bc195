#pragma once

#include <set>

#include "server/games/Pushes.h"

namespace veloria::server {

// Brings a spectator the tickets that he has won by a right guess. Called on the rooms' thread; none gives none.
using PrizeGiver = std::function<void(const std::string& player, int tickets)>;
PrizeGiver& ThePrizeGiver();

// What a map promises for right guesses: the server pays it, so a table's creator can't promise more.
struct Promise {
  int factor = 0;
  int tickets = 0;
  // Between these its owner chooses the table's fee; 0 on other maps.
  int leastFee = 0;
  int mostFee = 0;
};
// By the map and the rounds that win there; without it rooms promise what they like.
using Promises = std::function<Promise(const std::string& map, int rounds)>;
Promises& ThePromises();

// Adds what somebody gives to a room; the room keeps the latest gifts. False when nobody can give so much.
bool AddDonation(models::RoomPlayerDonationData& donations, const models::RoomOnlinePlayer& giver, std::uint8_t round,
                 int amount);

// Those who watch a game. They may give tickets to the table, and guess once who will win.
class Spectators {
 public:
  Spectators(Pushes& pushes, const models::RoomMetaData& meta, models::RoomPlayersData& players)
      : pushes_(pushes), meta_(meta), players_(players) {}

  bool HasPlace() const;
  void Expect(const std::string& player) { present_.insert(player); }
  // Lists him among the table's people.
  void Add(const std::string& player, models::RoomOnlinePlayer profile);
  void Remove(const std::string& player);
  // How many different ones there have been.
  int CountAll() const { return static_cast<int>(known_.size()); }

  void Donate(const std::string& player, std::uint8_t round, int amount);
  // `prize` is what he was promised.
  void Predict(models::RoomPlayerPrediction guess, int prize);
  // Gives the prizes to those whose guess is `right`.
  void Reward(const std::function<bool(const models::RoomPlayerPrediction& guess)>& isRight) const;

  models::RoomPlayerPredictionData predictions;
  models::RoomPlayerDonationData donations;

 private:
  const models::RoomOnlinePlayer* FindVisitor(const std::string& player) const;

  Pushes& pushes_;
  const models::RoomMetaData& meta_;
  models::RoomPlayersData& players_;
  std::set<std::string> present_;
  std::set<std::string> known_;
  std::map<std::string, int> prizes_;
};

}  // namespace veloria::server
