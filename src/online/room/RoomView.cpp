/*
 * Joins the separate records of a room into lists that screens can show: the seats before the
 * game, the seats at the table, and the spectators. Most questions about the local player go
 * through FindPlayer with the id from the moment. The view and the pointers in its lists refer to
 * records inside the RoomMoment and copy none of them, so the moment has to outlive them all.
 */
#include "online/room/RoomView.h"

#include "base/FindBy.h"

namespace veloria {

using models::OnlinePlayerState;
using models::OnlinePlayerType;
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

bool RoomView::IsVisitor() const {
  const RoomOnlinePlayer* const me = FindPlayer(now.localPlayerId);
  return !me || me->playerType == OnlinePlayerType::Visitor;
}

bool RoomView::IsCreator() const {
  const RoomOnlinePlayer* const me = FindPlayer(now.localPlayerId);
  return meta.startRoomManually && me && me->firstJoinOrder == 1;
}

std::vector<RoomView::WaitingSeat> RoomView::WaitingSeats() const {
  const bool isCreator = IsCreator();
  std::vector<WaitingSeat> seats;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    if (player.playerType == OnlinePlayerType::Visitor) continue;
    seats.push_back({&player, meta.startRoomManually && player.firstJoinOrder == 1, isCreator && !IsLocal(player)});
  }
  // False sorts before true, so the local player comes first and the others follow by join order:
  // if the local player joined third, the order is 3, 1, 2, 4.
  std::ranges::stable_sort(seats, {}, [&](const WaitingSeat& seat) {
    return std::pair(!IsLocal(*seat.player), seat.player->firstJoinOrder);
  });
  return seats;
}

int RoomView::MissingPlayers() const {
  // WaitingSeats has entries only for listed players who don't just watch, so the difference is
  // the number of free seats. It stays at 0 when more are listed than the game needs.
  return std::max(0, meta.playersCount - static_cast<int>(WaitingSeats().size()));
}

std::vector<RoomView::TableSeat> RoomView::TableSeats() const {
  std::vector<TableSeat> seats;
  std::size_t mine = 0;
  for (const RoomOnlinePlayer& seated : meta.orderedRoomOnlinePlayers) {
    if (IsLocal(seated)) mine = seats.size();
    const RoomOnlinePlayer* const player = FindPlayer(seated.playerId);
    // Somebody who has a seat but is no longer listed, or is listed as a spectator, counts as
    // away. The seat then shows the record from the meta data, so its player pointer is never
    // null.
    const bool isAway = !player || player->playerType == OnlinePlayerType::Visitor;
    seats.push_back({isAway ? &seated : player,
                     !meta.haveFirstPlayAi && (isAway || player->playerType == OnlinePlayerType::Bot),
                     !isAway && player->playerState == OnlinePlayerState::Syncing});
  }
  // Turning the list keeps the order of turns: A, B, C, D becomes C, D, A, B when C is the local
  // player. Without a seat, `mine` stays 0 and nothing moves.
  std::ranges::rotate(seats, seats.begin() + static_cast<std::ptrdiff_t>(mine));
  return seats;
}

std::vector<const RoomOnlinePlayer*> RoomView::Visitors() const {
  std::vector<const RoomOnlinePlayer*> visitors;
  for (const RoomOnlinePlayer& player : players.onlinePlayers) {
    const bool isHere = player.playerState != OnlinePlayerState::Left;
    if (player.playerType == OnlinePlayerType::Visitor && isHere) visitors.push_back(&player);
  }
  std::ranges::stable_sort(visitors, std::greater(), [](const auto* player) { return GetPlayerScore(*player); });
  return visitors;
}

int GetPlayerScore(const RoomOnlinePlayer& player) {
  constexpr int borders[] = {1000, 300, 100, 350, 200, 250, 500, 500};  // of -1, -2 and so on
  // Borders with a bonus have negative numbers: -3 becomes index 2 and adds 100, so a gold player
  // of level 20 gets 20 + 5000 + 100 = 5120. Zero, positive numbers and those below -8 fall
  // outside the table and add nothing.
  const int border = -player.border - 1;
  int score = player.level;
  if (player.verificationType == models::VerificationType::Gold) score += 5000;
  if (player.verificationType == models::VerificationType::Blue) score += 2000;
  if (border >= 0 && border < static_cast<int>(std::size(borders))) score += borders[border];
  return score;
}

}  // namespace veloria
