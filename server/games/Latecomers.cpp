/*
 * Swaps a spectator into the seat of a computer player while a game is running. Seat checks that a
 * friend plays here, picks the seat and changes both lists of players, in `meta_` and in
 * `players_`, which must agree. The id that it returns lets the caller rename the former player in
 * other records.
 */
#include "server/games/Latecomers.h"

namespace veloria::server {

using models::RoomOnlinePlayer;

namespace {

// Whether this player of a running game is a computer player who only sits there because nobody else has come.
bool GivesWay(const RoomOnlinePlayer& player) {
  return player.firstJoinOrder >= models::firstResidentOrder && player.firstJoinOrder < fourthOfThree;
}

}  // namespace

bool Latecomers::HaveSeats() const {
  return std::ranges::any_of(meta_.orderedRoomOnlinePlayers, GivesWay) &&
         std::ranges::any_of(players_.onlinePlayers, IsPerson);
}

bool Latecomers::IsFriend(const std::string& player, const std::string& other) const {
  const RoomOnlinePlayer* const here = Find(players_.onlinePlayers, other);
  return here && IsPerson(*here) &&
         (services_.areFriends(other, player) || services_.companions->HasInvited(other, player));
}

std::string Latecomers::Seat(const std::string& player) {
  auto& seats = meta_.orderedRoomOnlinePlayers;
  const RoomOnlinePlayer* const spectator = Find(players_.onlinePlayers, player);
  const bool mayPlay = spectator && spectator->playerType == models::OnlinePlayerType::Visitor && !Find(seats, player);
  if (!mayPlay || std::ranges::none_of(seats, [&](const auto& seat) { return IsFriend(player, seat.playerId); })) {
    return {};
  }
  // In games of two against two, the newcomer sits opposite a friend if they can.
  RoomOnlinePlayer* best = nullptr;
  // The first free seat serves unless a later one is opposite a friend; i ^ 2 pairs 0 with 2 and 1
  // with 3. With a friend on 0 and computer players on 1, 2 and 3, the choice goes from 1 to 2 and
  // stays there.
  for (std::size_t i = 0; i < seats.size(); ++i) {
    if (!GivesWay(seats[i])) continue;
    if (!best || (seats.size() == 4 && IsFriend(player, seats[i ^ 2].playerId))) best = &seats[i];
  }
  if (!best) return {};
  // A copy, since `spectator` points into the list from which that entry is erased below.
  RoomOnlinePlayer newcomer = *spectator;
  newcomer.playerType = models::OnlinePlayerType::Player;
  newcomer.playerState = models::OnlinePlayerState::Syncing;
  newcomer.firstJoinOrder = 1;
  // The newcomer comes after all people: orders 1 and 2 give 3. Computer players have high orders
  // and don't count.
  for (const RoomOnlinePlayer& other : seats) {
    if (GivesWay(other) || other.firstJoinOrder >= models::firstResidentOrder) continue;
    newcomer.firstJoinOrder = std::max<std::uint8_t>(newcomer.firstJoinOrder, other.firstJoinOrder + 1);
  }
  const std::string former = std::exchange(*best, newcomer).playerId;
  std::erase_if(players_.onlinePlayers,
                [&](const auto& one) { return one.playerId == former || one.playerId == player; });
  players_.onlinePlayers.push_back(std::move(newcomer));
  return former;
}

}  // namespace veloria::server
