/*
 * Picks one of three ways to pair four seats, and records who became the partner of the fourth
 * player. `Choose` first looks for a table of exactly three people: if they are on an equal
 * footing, the turn list decides, whatever teams were wanted. Otherwise a valid wish stands, and
 * only an invalid one leads to a search for the nearest pair.
 */
#include "server/games/Partners.h"

#include "server/games/Players.h"

namespace veloria::server {

using models::PlayerPositionType;
using models::RoomOnlinePlayer;

namespace {

constexpr int strangers = 6;

// Divides the seats into teams so that these two are partners. In the first way seats 0 and 1 are partners, and 2 and
// 3; in the second 0 and 2; in the third 0 and 3.
PlayerPositionType TeamsWith(std::size_t one, std::size_t other) {
  // The same number also leads from a seat to its partner: with 0 ^ 2 = 2, seat 1 plays with 1 ^ 2
  // = 3. The two seats must differ, since equal ones would give 0, which is none of the three
  // ways.
  return static_cast<PlayerPositionType>(one ^ other);
}

}  // namespace

PlayerPositionType Partners::Choose(const models::List<RoomOnlinePlayer>& seats, PlayerPositionType wanted) const {
  const std::optional<std::size_t> fourth = FindFourth(seats);
  PlayerPositionType teams = wanted;
  if (fourth && AreEqual(seats)) {
    teams = TeamsWith(*fourth, NextPartner(seats));
  } else if (wanted < PlayerPositionType::TypeOne || wanted > PlayerPositionType::TypeThree) {
    teams = BringNearestTogether(seats);
  }
  // Noted even when a wish or an invitation has decided, not only when the turn list has.
  if (fourth) services_.partnerTurns->Note(seats[*fourth ^ static_cast<std::size_t>(teams)].playerId);
  return teams;
}

PlayerPositionType Partners::BringNearestTogether(const models::List<RoomOnlinePlayer>& seats) const {
  PlayerPositionType teams = PlayerPositionType::TypeTwo;
  int nearest = strangers;
  for (std::size_t guest = 0; guest < seats.size(); ++guest) {
    for (std::size_t host = 0; host < seats.size(); ++host) {
      const int present = Distance(seats[host], seats[guest]);
      // On a tie the earlier pair stays, so the guest who came first wins. If no pair is below 6,
      // the second way remains.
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
  // People score 0 to 2 and residents 3 to 5, so a resident invited to this table (3) still comes
  // after a friend at an open one (2).
  const int fromPeople = IsResident(guest) ? 3 : 0;
  if (hasInvited_(one, other)) return fromPeople;
  if (services_.companions->HasInvited(one, other)) return fromPeople + 1;
  return isOpen_ && services_.areFriends(one, other) ? fromPeople + 2 : strangers;
}

std::optional<std::size_t> Partners::FindFourth(const models::List<RoomOnlinePlayer>& seats) {
  if (seats.size() != 4 || std::ranges::count_if(seats, IsPerson) != 3) return {};
  return static_cast<std::size_t>(std::ranges::find_if_not(seats, IsPerson) - seats.begin());
}

bool Partners::AreEqual(const models::List<RoomOnlinePlayer>& seats) const {
  int pairs = 0;
  for (const RoomOnlinePlayer& host : seats) {
    for (const RoomOnlinePlayer& guest : seats) {
      const std::string &one = host.playerId, &other = guest.playerId;
      // A resident who fills in may be the partner of the last game; nobody has invited them to this one.
      if (hasInvited_(one, other) && !IsFillingIn(guest)) return false;
      if (one >= other || !IsPerson(host) || !IsPerson(guest)) continue;
      const Companions& companions = *services_.companions;
      pairs +=
          companions.HasInvited(one, other) || companions.HasInvited(other, one) || services_.areFriends(one, other);
    }
  }
  // Friendships A-B and B-C make 2 pairs and count as equal; only a single pair leaves one person
  // out.
  return pairs != 1;
}

std::size_t Partners::NextPartner(const models::List<RoomOnlinePlayer>& seats) const {
  std::vector<std::string> people;
  for (const RoomOnlinePlayer& player : seats) {
    if (IsPerson(player)) people.push_back(player.playerId);
  }
  const std::string next = services_.partnerTurns->Next(people);
  return static_cast<std::size_t>(std::ranges::find(seats, next, &RoomOnlinePlayer::playerId) - seats.begin());
}

}  // namespace veloria::server
