/*
 * Works out for whom a table keeps seats, from one record per invited player, the links that
 * people here have sent, and the companions of their last games. Invite and FollowLink write a
 * record, Enter may drop it, and Accept and Refuse end its time but leave it in place. So a record
 * outlives its invitation: the seat depends on the time in it, while questions about who came for
 * whom depend on the record itself. Enter has to run before Accept, which would otherwise make
 * companions out of an invitation that no longer counts.
 */
#include "server/games/waiting/Guests.h"

namespace veloria::server {

using models::RoomOnlinePlayer;

namespace {

// Counted from the time that `here_` holds for the player, not from when they sat down.
constexpr std::chrono::seconds nameIsWritten{12};

// The id that stands for a friend who may come by this host's link, and may have no id yet.
std::string GuestOf(const std::string& host, std::size_t number) {
  // The same host and number give the same id again, so sets that are built separately agree on
  // who is meant.
  return std::string(models::guestByLink) + host + ":" + std::to_string(number);
}

}  // namespace

std::set<std::string> Guests::Awaited() const {
  std::set<std::string> awaited = FromLastGame();
  for (const auto& [player, since] : here_.Since()) {
    if (BringsCompany(player)) awaited.merge(table_.services.companions->JustSeated(player, table_.room.Map()));
  }
  // Someone from the last game may have refused or be here already, which the companions' lists
  // need not reflect. Invited people are merged only afterwards, since IsComing has checked them.
  std::erase_if(awaited, [this](const std::string& player) {
    const auto invitation = invitations_.find(player);
    return here_.Have(player) || (invitation != invitations_.end() && invitation->second.isRefused);
  });
  awaited.merge(Invited());
  return awaited;
}

std::set<std::string> Guests::Invited() const {
  std::set<std::string> invited;
  for (const auto& [player, invitation] : invitations_) {
    if (IsComing(player, invitation)) invited.insert(player);
  }
  for (const auto& [host, link] : here_.OpenLinks()) {
    const auto loading = std::ranges::count_if(link->loading, [](auto until) { return Clock::now() < until; });
    // An open link counts for at least one friend even while no game loads, and for at most all
    // seats but one. At a table of four, no loading game gives 1, two give 2 and five give 3. The
    // table needs at least two seats, since the upper bound must not be below the lower one.
    const std::size_t coming = std::clamp<std::size_t>(static_cast<std::size_t>(loading), 1, table_.Size() - 1);
    for (std::size_t i = 0; i < coming; ++i) invited.insert(GuestOf(host, i));
  }
  return invited;
}

std::set<std::string> Guests::Named(std::size_t free) const {
  std::set<std::string> named = Awaited();
  named.erase(std::string());
  // A link has gone to a whole group, so all of them are awaited who find a seat.
  for (const auto& [host, link] : here_.OpenLinks()) {
    // Ids that Invited has already added don't make the set grow, so the loop passes over them.
    // With three free seats, one invited friend and guest 0 of a link, only guest 1 is added. The
    // first link takes all that is left, and a later one adds nobody.
    for (std::size_t i = 0; named.size() < free; ++i) named.insert(GuestOf(host, i));
  }
  return named;
}

std::set<std::string> Guests::FromLastGame() const {
  std::set<std::string> coming;
  for (const auto& [player, since] : here_.Since()) {
    if (BringsCompany(player)) coming.merge(table_.services.companions->ComingTo(player, table_.room.Map()));
  }
  return coming;
}

bool Guests::BelongsHere(const std::string& player) const {
  const auto invitation = invitations_.find(player);
  // A stranger's invitation isn't enough to lead somebody here who looks for any table.
  if (invitation != invitations_.end() && invitation->second.isByFriend && IsComing(player, invitation->second)) {
    return true;
  }
  return std::ranges::any_of(here_.Since(), [&](const auto& entry) {
    return table_.AreTogether(player, entry.first) && BringsCompany(entry.first);
  });
}

bool Guests::IsComing(const std::string& player, const Invitation& invitation) const {
  if (Clock::now() >= invitation.until || here_.Have(player) || !here_.Have(invitation.host)) return false;
  const std::string room = table_.services.roomOf(player);
  // Somebody who sat in another room when they were invited is still awaited while they stay
  // there, but no longer once they have a seat in a third one.
  return room.empty() || room == invitation.from;
}

void Guests::Invite(const std::string& host, const std::string& friendId) {
  // Replaces the whole record, so a new invitation also cancels an earlier refusal and takes over
  // from an earlier host.
  invitations_[friendId] = {.host = host,
                            .until = Clock::now() + invitationStands,
                            .from = table_.services.roomOf(friendId),
                            .isByFriend = table_.services.areFriends(host, friendId)};
}

void Guests::FollowLink(const std::string& host, const std::string& player, bool isAwaited) {
  Invite(host, player);
  Invitation& invitation = invitations_[player];
  // Whoever is asked for a fee first may read about it.
  if (table_.meta.roomFee > 0) invitation.until = Clock::now() + groupIsAwaited;
  // Comes after the longer time for a fee, so that it wins over it. An empty time lies in the
  // past, so no seat is kept, yet the record still tells whose link it was.
  if (!isAwaited) invitation.until = {};
  if (SentLink* const link = here_.LinkOf(host)) link->AwaitUntil(invitation.until);
  // Set after Invite, which asks only whether the two are friends already. Whoever comes by a link
  // counts as a friend either way.
  invitation.isByFriend = invitation.isByLink = true;
}

bool Guests::Refuse(const std::string& host, const std::string& player) {
  // Creates a record if there is none, so that people from the last game can refuse as well.
  Invitation& invitation = invitations_[player];
  invitation.host = host;
  invitation.until = {};
  // Hands back the old value while setting the new one, so only the first refusal returns true.
  return !std::exchange(invitation.isRefused, true);
}

bool Guests::Enter(const std::string& player) {
  const auto invitation = invitations_.find(player);
  if (invitation == invitations_.end()) return false;
  if (invitation->second.isByFriend) return true;
  // A stranger's invitation that was refused or has run out, or whose receiver was looking for any table, brings nobody
  // here. If it counted as accepted, strangers could tie players to themselves.
  if (Clock::now() >= invitation->second.until || table_.services.isSeeking(player)) invitations_.erase(invitation);
  return false;
}

void Guests::Accept(const std::string& player) {
  const auto found = invitations_.find(player);
  if (found == invitations_.end()) return;
  Invitation& invitation = found->second;
  // The seat is no longer kept for them if they leave again, but the record stays, so that
  // HasInvited still finds their host.
  invitation.until = {};
  // Two players become companions, who can play on together after the game, only when an invitation is accepted.
  // Otherwise anybody could become a player's companion.
  table_.services.companions->Call(invitation.host, player, invitation.isByLink);
  SentLink* const link = here_.LinkOf(invitation.host);
  if (link && invitation.isByLink) link->AwaitRest();
}

bool Guests::HasInvited(const std::string& host, const std::string& guest) const {
  const auto invitation = invitations_.find(guest);
  return invitation != invitations_.end() && invitation->second.host == host;
}

bool Guests::IsGuest(const std::string& player) const {
  return IsInvited(player) || BelongsHere(player) || std::ranges::any_of(here_.Since(), [&](const auto& entry) {
           return table_.services.areFriends(entry.first, player);
         });
}

bool Guests::AreFriendsHere() const {
  return std::ranges::any_of(table_.players, [this](const RoomOnlinePlayer& guest) {
    // Only the guest has to be a person; the host may be anybody at the table.
    return IsPerson(guest) && std::ranges::any_of(table_.players, [&](const RoomOnlinePlayer& host) {
             return HasInvited(host.playerId, guest.playerId) ||
                    table_.services.companions->HasInvited(host.playerId, guest.playerId);
           });
  });
}

bool Guests::BringsCompany(const std::string& player) const {
  const auto invitation = invitations_.find(player);
  // A refused invitation counts like none, since the player is then here for reasons of their own.
  return invitation == invitations_.end() || invitation->second.isRefused ||
         table_.AreTogether(player, invitation->second.host);
}

bool Guests::WaitsForLink(const std::string& player) const {
  return std::ranges::any_of(here_.OpenLinks(), [&](const auto& entry) {
    const std::string& host = entry.first;
    const bool isWithHost = HasInvited(host, player) || table_.AreTogether(player, host);
    // The host waits as long as the link is open, but those who came for the host only while
    // others may be held up.
    return player == host || (isWithHost && here_.MayHoldOthers());
  });
}

bool Guests::IsAnybodyNaming() const {
  return std::ranges::any_of(here_.Since(), [this](const auto& entry) {
    const auto& [player, since] = entry;
    const RoomOnlinePlayer* const seated = Find(table_.players, player);
    const auto invitation = invitations_.find(player);
    // Each condition ends the waiting on its own: another name, twelve seconds gone by, or a host
    // without a link.
    return seated && models::IsGivenName(seated->name) && Clock::now() < since + nameIsWritten &&
           invitation != invitations_.end() && here_.LinkOf(invitation->second.host);
  });
}

}  // namespace veloria::server
