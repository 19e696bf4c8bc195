/*
 * Keeps track of the people who watch a game, together with their gifts and guesses. Spectators
 * are entries in the table's own list of people, while `present_` holds who takes up a place now
 * and `known_` who has ever been listed as watching. Changes to people and gifts are pushed at
 * once. Guesses wait: `Predict` only stores them, and `ShowGuesses` sends them when the caller
 * says how many may be told.
 */
#include "server/games/Spectators.h"

#include "base/FindBy.h"
#include "server/games/Latecomers.h"

namespace veloria::server {

using models::RoomOnlinePlayer;
using models::RoomPlayerPrediction;

namespace {

constexpr int mostTickets = 1'000'000;
constexpr std::size_t mostDonations = 500;

}  // namespace

bool AddDonation(models::RoomPlayerDonationData& donations, const RoomOnlinePlayer& giver, std::uint8_t round,
                 int amount) {
  if (amount < 1 || amount > mostTickets) return false;
  auto& all = donations.roomPlayerDonations;
  // At 500 entries the oldest gift makes room, so the list stops growing.
  if (all.size() >= mostDonations) all.erase(all.begin());
  all.push_back({.playerId = giver.playerId,
                 .playerName = giver.name,
                 .round = round,
                 .amount = amount,
                 .donatedAt = models::DateTime::Now()});
  return true;
}

// With a limit of 10 and 10 people present there is no place, but `more` = 5 leaves room for five
// others.
bool Spectators::HasPlace(int more) const {
  return static_cast<int>(present_.size()) < meta_.visitorPlayersCount + more;
}

// Somebody who is listed as a player or computer player counts as not found. The pointer leads
// into the shared list, so don't keep it while entries are added or erased.
RoomOnlinePlayer* Spectators::FindVisitor(const std::string& player) const {
  RoomOnlinePlayer* const found = FindBy(players_.onlinePlayers, &RoomOnlinePlayer::playerId, player);
  return found && found->playerType == models::OnlinePlayerType::Visitor ? found : nullptr;
}

// A newcomer who isn't listed yet takes up a place already, but is counted in `known_` only once
// `Add` lists them.
void Spectators::AddVisitor(const std::string& player) {
  present_.insert(player);
  RoomOnlinePlayer* const visitor = FindVisitor(player);
  if (!visitor) return;
  known_.insert(player);
  visitor->playerState = models::OnlinePlayerState::Synced;
  pushes_.SendNow(players_);
}

// Doesn't look for an existing entry, so the caller must make sure that the player isn't listed
// yet.
void Spectators::Add(const std::string& player, RoomOnlinePlayer profile) {
  profile.playerId = player;
  profile.playerType = models::OnlinePlayerType::Visitor;
  profile.playerState = models::OnlinePlayerState::Synced;
  profile.firstJoinOrder = 99;
  players_.onlinePlayers.push_back(std::move(profile));
  present_.insert(player);
  known_.insert(player);
  pushes_.SendNow(players_);
}

// The place becomes free even if no visitor is found under this name.
void Spectators::Remove(const std::string& player) {
  present_.erase(player);
  RoomOnlinePlayer* const visitor = FindVisitor(player);
  if (!visitor) return;
  if (FindBy(meta_.orderedRoomOnlinePlayers, &RoomOnlinePlayer::playerId, player)) {
    // A player who had a seat in this game stays in the list of people at the table after leaving, marked as "left",
    // since the list also tells whose seats these were.
    visitor->playerState = models::OnlinePlayerState::Left;
  } else {
    std::erase_if(players_.onlinePlayers, [&](const RoomOnlinePlayer& entry) { return entry.playerId == player; });
  }
  pushes_.SendNow(players_);
}

// They stay in `known_`, so `CountAll` still includes them.
void Spectators::OnSeated(const std::string& player, const std::string& former) {
  present_.erase(player);
  Rename(predictions, former, player);
}

void Spectators::Donate(const std::string& player, std::uint8_t round, int amount) {
  const RoomOnlinePlayer* const giver = FindVisitor(player);
  if (!giver || !services_.isOffered(amount)) return;
  if (AddDonation(donations, *giver, round, amount)) pushes_.SendNow(donations);
}

bool Spectators::Predict(RoomPlayerPrediction guess, int prize) {
  if (!FindVisitor(guess.playerId) || prizes_.contains(guess.playerId)) return false;
  // The prize is noted before the guess is moved away, since its `playerId` is the key. Even a
  // prize of 0 is stored, which blocks a second guess.
  prizes_[guess.playerId] = prize;
  predictions.roomPlayerPredictions.push_back(std::move(guess));
  return true;
}

void Spectators::ShowGuesses(std::size_t count) {
  models::RoomPlayerPredictionData safe = predictions;
  // `count` may not exceed the number of guesses, or empty ones would be added. With three stored
  // and a count of 2, the third stays untold.
  safe.roomPlayerPredictions.resize(count);
  pushes_.SendNow(safe);
}

std::map<std::string, int> Spectators::Prizes(
    const std::function<bool(const RoomPlayerPrediction& guess)>& isRight) const {
  std::map<std::string, int> prizes;
  for (const RoomPlayerPrediction& guess : predictions.roomPlayerPredictions) {
    // `at` throws for an unknown player, so each guess needs its entry in `prizes_`; `Predict`
    // adds both together.
    const int prize = prizes_.at(guess.playerId);
    if (prize > 0 && isRight(guess)) prizes[guess.playerId] = prize;
  }
  return prizes;
}

}  // namespace veloria::server
