/*
 * Works out from one moment of a room who sits where, who is still awaited, who watches and what
 * the local player may do. The constructor reads the records once, and the methods derive their
 * answers from them without changing anything. Two lists are combined: the players known to be in
 * the room, and the ordered seats in the room's meta data. Seats and visitors are returned as
 * pointers into these lists, so they are valid only as long as the lists are.
 */
#include "games/online/room/RoomView.h"

#include <numeric>

#include "base/FindBy.h"
#include "games/maps/OnlineGameModeInfo.h"

namespace veloria {

using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::PlayerPositionType;
using models::RoomOnlinePlayer;

RoomView::RoomView(const RoomMoment& now)
    : now(now),
      meta(now.records.Get<models::RoomMetaData>()),
      players(now.records.Get<models::RoomPlayersData>()),
      predictions(now.records.Get<models::RoomPlayerPredictionData>()),
      donations(now.records.Get<models::RoomPlayerDonationData>()) {}

const RoomOnlinePlayer* RoomView::FindPlayer(std::string_view id) const {
  return FindBy(players.onlinePlayers, &RoomOnlinePlayer::playerId, id);
}

// A local player who isn't in the room's list counts as a visitor too.
bool RoomView::IsVisitor() const {
  const RoomOnlinePlayer* const me = FindPlayer(now.localPlayerId);
  return !me || me->playerType == OnlinePlayerType::Visitor;
}

// Only rooms that are started by hand have a creator; elsewhere the first player to join gets no
// special rights.
bool RoomView::IsCreator() const {
  const RoomOnlinePlayer* const me = FindPlayer(now.localPlayerId);
  return meta.startRoomManually && me && me->firstJoinOrder == 1;
}

std::vector<RoomView::WaitingSeat> RoomView::WaitingSeats() const {
  std::vector<const RoomOnlinePlayer*> people;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    if (player.playerType != OnlinePlayerType::Visitor) people.push_back(&player);
  }
  // The sort is stable, so players with equal seating order stay as the room lists them.
  std::ranges::stable_sort(people, {}, [](const auto* player) { return SeatingOrder(*player); });

  // Decides which player gets which seat, by the order in which they have joined the room.
  std::vector<std::size_t> order(std::max(people.size(), static_cast<std::size_t>(std::max(0, meta.playersCount))));
  // The numbers are positions in `people`; those past its end stand for free seats.
  std::iota(order.begin(), order.end(), std::size_t{0});
  const bool haveTeams = order.size() == 4 && meta.ludoGameType != models::LudoGameType::AllPlayerOpponents;
  // Turns the order 0, 1, 2, 3 into 0, 2, 1, 3, while TypeThree below gives 0, 1, 3, 2.
  if (haveTeams && meta.playerPositionType == PlayerPositionType::TypeOne) std::swap(order[1], order[2]);
  if (haveTeams && meta.playerPositionType == PlayerPositionType::TypeThree) std::swap(order[2], order[3]);
  // Puts the local player's seat first. If the room's list doesn't contain them yet, they count as the next player to
  // join.
  const auto me = std::ranges::find_if(people, [&](const auto* player) { return IsLocal(*player); });
  // For an unlisted player the search yields people.size(), the number of the first free seat. If
  // there is none, the order stays as it is. With 0, 2, 1, 3 and the local player at 2, the result
  // is 2, 1, 3, 0.
  std::ranges::rotate(order, std::ranges::find(order, static_cast<std::size_t>(me - people.begin())));

  const bool isCreator = IsCreator();
  std::vector<WaitingSeat> seats;
  for (const std::size_t place : order) {
    WaitingSeat& seat = seats.emplace_back();
    // A free seat keeps its null player, which MissingPlayers counts.
    if (place >= people.size()) continue;
    seat.player = people[place];
    seat.isCreator = meta.startRoomManually && seat.player->firstJoinOrder == 1;
    seat.isBot = IsMarkedAsComputer(meta, *seat.player);
    seat.canRemove = isCreator && !IsLocal(*seat.player);
  }
  return seats;
}

int RoomView::MissingPlayers() const {
  const auto free = std::ranges::count(WaitingSeats(), nullptr, &WaitingSeat::player);
  const bool isListed = FindPlayer(now.localPlayerId);
  // While the room's list doesn't contain the local player yet, one free seat isn't counted, because they are about to
  // take it.
  return static_cast<int>(isListed || free == 0 ? free : free - 1);
}

Words RoomView::AwaitedNames() const {
  std::string names;
  int guests = 0;
  const auto add = [&](const RoomOnlinePlayer& player) {
    if (!IsLocal(player)) names += player.name + "\n";
  };
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    if (player.playerState == OnlinePlayerState::Left) add(player);
  }
  // Until the game begins, the list of the seats holds the friends who are awaited.
  for (const RoomOnlinePlayer& player : meta.orderedRoomOnlinePlayers) {
    if (player.playerId.starts_with(models::guestByLink)) {
      // Friends invited by link have no name to show yet, so they are only counted.
      ++guests;
    } else if (!FindPlayer(player.playerId)) {
      // Listed players are skipped here, so that those who have left aren't named twice.
      add(player);
    }
  }
  // Cuts the last line break. For an empty text the search gives npos, and adding 1 wraps to 0, so
  // the result is empty.
  if (guests == 0) return Words::Same(names.substr(0, names.find_last_not_of('\n') + 1));
  const std::string number = std::to_string(guests);
  return {.fa = names + (guests == 1 ? "یک" : number) + " دوست",
          .en = names + (guests == 1 ? "a friend" : number + " friends")};
}

bool RoomView::AwaitsOwnGuests() const {
  return std::ranges::any_of(meta.orderedRoomOnlinePlayers, [this](const RoomOnlinePlayer& player) {
    // The colon ends the inviter's id, so that player 12 doesn't claim the guests of player 123.
    return player.playerId.starts_with(std::string(models::guestByLink) + now.localPlayerId + ":");
  });
}

bool RoomView::HasVoices(const OnlineGameModeInfo& map) const {
  return map.havePlayerVoice || now.records.TextOf("player_voice") != nullptr;
}

bool RoomView::IsWithFriends() const {
  const std::string* const friends = now.records.TextOf("player_voice");
  // The ids are separated by spaces. Padding both texts makes only whole ids match: "12" isn't
  // found in "123 45", but "45" is, although it comes last.
  return friends && (" " + *friends + " ").find(" " + now.localPlayerId + " ") != std::string::npos;
}

bool RoomView::HasSeatsForFriends() const {
  const std::string* const mayTheySit = now.records.TextOf("seats_for_friends");
  // A missing property or any other spelling means no.
  return mayTheySit && *mayTheySit == "True";
}

std::vector<RoomView::TableSeat> RoomView::TableSeats() const {
  std::vector<TableSeat> seats;
  // Stays 0 if the local player has no seat, and then the seats keep their order.
  std::size_t mine = 0;
  for (const RoomOnlinePlayer& seated : meta.orderedRoomOnlinePlayers) {
    if (IsLocal(seated)) mine = seats.size();
    const RoomOnlinePlayer* const player = FindPlayer(seated.playerId);
    // Someone who only watches has given up their seat, so the seat's own entry is shown instead
    // of their present data.
    const bool isAway = !player || player->playerType == OnlinePlayerType::Visitor;
    const bool isBot = isAway ? !meta.haveFirstPlayAi : IsMarkedAsComputer(meta, *player);
    seats.push_back({isAway ? &seated : player, isBot, !isAway && player->playerState == OnlinePlayerState::Syncing});
  }
  // Keeps the order around the table: seats 0, 1, 2, 3 with the local player at 2 become 2, 3, 0,
  // 1.
  std::ranges::rotate(seats, seats.begin() + static_cast<std::ptrdiff_t>(mine));
  return seats;
}

std::vector<const RoomOnlinePlayer*> RoomView::Visitors() const {
  std::vector<const RoomOnlinePlayer*> visitors;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    const bool isHere = player.playerState != OnlinePlayerState::Left;
    if (player.playerType == OnlinePlayerType::Visitor && isHere) visitors.push_back(&player);
  }
  // Puts the highest score first; equal scores keep the order of the room's list.
  std::ranges::stable_sort(visitors, std::greater(), [](const auto* player) { return GetPlayerScore(*player); });
  return visitors;
}

int GetPlayerScore(const RoomOnlinePlayer& player) {
  // How many points each special border of an avatar adds to the player's rank. These borders are numbered -1, -2 and
  // so on.
  constexpr int borders[] = {1000, 300, 100, 350, 200, 250, 500, 500};
  // Border -1 becomes index 0. Ordinary borders, from 0 upwards, give a negative index and add
  // nothing. A player of level 20 with the Blue mark and border -2 gets 20 + 2000 + 300 = 2320.
  const int border = -player.border - 1;
  int score = player.level;
  if (player.verificationType == models::VerificationType::Gold) score += 5000;
  if (player.verificationType == models::VerificationType::Blue) score += 2000;
  if (border >= 0 && border < static_cast<int>(std::size(borders))) score += borders[border];
  return score;
}

}  // namespace veloria
