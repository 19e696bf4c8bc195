/*
 * Keeps the invited residents in a queue until each is due, and for a clan's table also one
 * resident chosen ahead of time. Nobody is seated here: WaitingRoom takes residents out with
 * TakeNext or TakeToFillIn and gives them their seats. Both kinds count for Seats, which adds
 * those in the queue to the taken seats and asks for the clan mate to tell whether a clan's table
 * can be filled.
 */
#include "server/games/waiting/Residents.h"

namespace veloria::server {

using models::RoomOnlinePlayer;

void Residents::Invite(const std::string& host, RoomOnlinePlayer resident) {
  const Seconds way(table_.random.Range(3.0f, 4.0f));
  invited_.push_back({std::move(resident), Clock::now() + std::chrono::duration_cast<Clock::duration>(way), {host}});
}

bool Residents::InviteAgain(const std::string& host, const std::string& resident) {
  const auto found = std::ranges::find(invited_, resident, [](const Invited& one) { return one.player.playerId; });
  if (found == invited_.end()) return false;
  if (std::ranges::find(found->hosts, host) == found->hosts.end()) found->hosts.push_back(host);
  return true;
}

bool Residents::AreExpecting(const std::string& resident) const {
  if (clanMate_ && clanMate_->player.playerId == resident) return true;
  return std::ranges::any_of(invited_, [&](const Invited& invited) { return invited.player.playerId == resident; });
}

// Only the front is checked, so a resident never overtakes one invited earlier. If the first is
// due after 4 seconds and the second after 3.5, the second still waits behind the first.
std::optional<Residents::Invited> Residents::TakeNext(bool isUrgent) {
  if (invited_.empty() || (!isUrgent && Clock::now() < invited_.front().comesAt)) return {};
  std::optional next = std::move(invited_.front());
  invited_.pop_front();
  return next;
}

void Residents::DeclineLast() {
  // The queue must not be empty here; DeclineResidents checks Coming() before each call.
  const Invited last = std::move(invited_.back());
  invited_.pop_back();
  for (const std::string& host : last.hosts) table_.services.decline(last.player.playerId, host, false);
}

void Residents::Forget(const std::string& host) {
  for (Invited& invited : invited_) std::erase(invited.hosts, host);
  // Whoever stays in the queue has at least one host, which SeatResident relies on when it takes
  // the first.
  std::erase_if(invited_, [](const Invited& invited) { return invited.hosts.empty(); });
}

void Residents::ChooseClanMate() {
  if (!table_.isForClan) return;
  // At a full table with a lost player the choice is kept, since that seat may become free again.
  if (table_.IsFull() && here_.Lost().empty()) {
    clanMate_.reset();
  } else if (!clanMate_ && table_.FillingIn() == 0) {
    clanMate_ = FindFree();
  }
}

std::string Residents::ClanMate() const {
  // One who was invited comes in place of the one who was chosen.
  if (!clanMate_) return {};
  return (invited_.empty() ? clanMate_->player : invited_.front().player).playerId;
}

std::optional<Newcomer> Residents::TakeToFillIn() {
  // Residents sit down uncalled only where everybody can join, or members of their clan: at other tables players wait
  // for somebody they know. For other tables for two, see WaitingRoom::InviteResident.
  if (!table_.isForClan && (!table_.IsOpen() || table_.Size() <= 2)) return {};
  // The exchange clears the choice, so that the same resident isn't handed out twice.
  return clanMate_ ? std::exchange(clanMate_, std::nullopt) : FindFree();
}

std::optional<Newcomer> Residents::FindFree() const {
  // The level sought is that of the first player, so there has to be one.
  if (table_.players.empty()) return {};
  Vacancy seat{.room = table_.room.Id(),
               .map = table_.room.Map(),
               .level = table_.players.front().level,
               .isForClan = table_.isForClan};
  for (const RoomOnlinePlayer& player : table_.players) {
    seat.avatars.insert(player.avatar);
    if (IsPerson(player) && guests_.BringsCompany(player.playerId)) seat.people.push_back(player.playerId);
  }
  return table_.services.findCompany(seat);
}

bool Residents::ComeAlong() const {
  return std::ranges::any_of(table_.players, [&](const RoomOnlinePlayer& player) {
    return guests_.BringsCompany(player.playerId) &&
           !table_.services.companions->ComingAlong(player.playerId, table_.room.Map()).empty();
  });
}

}  // namespace veloria::server
