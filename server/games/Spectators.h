#pragma once

#include <functional>
#include <set>

#include "server/games/Pushes.h"

namespace veloria::server {

// Adds the tickets that somebody gives to the players to the room's list of gifts, which keeps only the latest ones.
// Returns false for an amount that nobody can give.
bool AddDonation(models::RoomPlayerDonationData& donations, const models::RoomOnlinePlayer& giver, std::uint8_t round,
                 int amount);

// The people who watch a game. They may give tickets to the table, and guess once who will win.
class Spectators {
 public:
  Spectators(const RoomServices& services, Pushes& pushes, const models::RoomMetaData& meta,
             models::RoomPlayersData& players)
      : services_(services), pushes_(pushes), meta_(meta), players_(players) {}

  bool HasPlace(int more = 0) const;
  // Called when somebody enters the room to watch the game. If they are already in the list of people at the table, for
  // example as a former player, they are shown as present again.
  void AddVisitor(const std::string& player);
  // Lists a newcomer among the people at the table, as a spectator.
  void Add(const std::string& player, models::RoomOnlinePlayer profile);
  void Remove(const std::string& player);
  // Notes that a spectator plays now instead of this computer player. Guesses that it wins count for the newcomer.
  void OnSeated(const std::string& player, const std::string& former);
  bool HasGuessed(const std::string& player) const { return prizes_.contains(player); }
  // How many different people have watched the game so far.
  int CountAll() const { return static_cast<int>(known_.size()); }

  void Donate(const std::string& player, std::uint8_t round, int amount);
  // Stores which winner a spectator has guessed; `prize` is what they get if they are right. Returns false when they
  // can't guess, or have done so before.
  bool Predict(models::RoomPlayerPrediction guess, int prize);
  // Tells everybody of the first guesses, so many of which are safe by now.
  void ShowGuesses(std::size_t count);
  // Returns the prizes of all spectators who have guessed the winner; `isRight` tells whether a guess was right.
  std::map<std::string, int> Prizes(
      const std::function<bool(const models::RoomPlayerPrediction& guess)>& isRight) const;

  void Keep(Keeper& keeper);

  models::RoomPlayerPredictionData predictions;  // the latest ones may not have been told yet
  models::RoomPlayerDonationData donations;

 private:
  models::RoomOnlinePlayer* FindVisitor(const std::string& player) const;

  const RoomServices& services_;
  Pushes& pushes_;
  const models::RoomMetaData& meta_;
  models::RoomPlayersData& players_;
  std::set<std::string> present_;
  std::set<std::string> known_;
  std::map<std::string, int> prizes_;
};

}  // namespace veloria::server
