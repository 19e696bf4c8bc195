#include "server/games/Partners.h"

#include "server/games/WaitingRoom.h"

namespace veloria::server {

using models::PlayerPositionType;
using models::RoomOnlinePlayer;

namespace {

constexpr int strangers = 6;

// Divides the seats into teams so that these two are partners. In the first way seats 0 and 1 are partners, and 2 and
// 3; in the second 0 and 2; in the third 0 and 3.
PlayerPositionType TeamsWith(std::size_t one, std::size_t other) {
  return static_cast<PlayerPositionType>(one ^ other);
}

}  // namespace

PlayerPositionType Partners::Choose(const models::List<RoomOnlinePlayer>& seats, PlayerPositionType wanted) const {
  if (const auto teams = TakeTurns(seats)) return *teams;
  if (wanted != PlayerPositionType::None) return wanted;
  PlayerPositionType teams = PlayerPositionType::TypeTwo;
  int nearest = strangers;
  for (std::size_t guest = 0; guest < seats.size(); ++guest) {
    for (std::size_t host = 0; host < seats.size(); ++host) {
      const int present = Distance(seats[host], seats[guest]);
      if (present >= nearest) continue;
      nearest = present;
      teams = TeamsWith(guest, host);
    }
  }
  return teams;
}

int Partners::Distance(const RoomOnlinePlayer& host, const RoomOnlinePlayer& guest) const {
  const std::string &one = host.playerId, &other = guest.playerId;
  if (!IsPerson(host) || guest.playerType == models::OnlinePlayerType::Bot || one == other) return strangers;
  const int fromPeople = IsResident(guest) ? 3 : 0;
  if (hasInvited_(one, other)) return fromPeople;
  if (house_.companions->HasInvited(one, other)) return fromPeople + 1;
  return isOpen_ && house_.areFriends(one, other) ? fromPeople + 2 : strangers;
}

std::optional<PlayerPositionType> Partners::TakeTurns(const models::List<RoomOnlinePlayer>& seats) const {
  std::vector<std::string> people;
  std::size_t fourth = 0;
  for (std::size_t i = 0; i < seats.size(); ++i) {
    IsPerson(seats[i]) ? people.push_back(seats[i].playerId) : void(fourth = i);
  }
  if (people.size() != 3 || seats.size() != 4) return {};
  // A resident who fills in may be the partner of the last game; nobody has invited them to this one.
  const bool wasCalled = !IsFillingIn(seats[fourth]);
  int pairs = 0;
  for (const std::string& host : people) {
    if (wasCalled && hasInvited_(host, seats[fourth].playerId)) return {};
    for (const std::string& guest : people) {
      if (hasInvited_(host, guest)) return {};
      const bool areTogether = house_.companions->HasInvited(host, guest) || house_.companions->HasInvited(guest, host);
      pairs += host < guest && (areTogether || house_.areFriends(host, guest));
    }
  }
  if (pairs == 1) return {};  // two friends and a stranger: the friends are partners
  const std::string partner = house_.partnerTurns->Next(people);
  return TeamsWith(
      fourth, static_cast<std::size_t>(std::ranges::find(seats, partner, &RoomOnlinePlayer::playerId) - seats.begin()));
}

}  // namespace veloria::server
