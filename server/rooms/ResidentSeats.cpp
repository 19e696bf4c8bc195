/*
 * Seats residents in two ways: groups of them play one game after another at running tables, and
 * single ones join people who have a vacancy or invite them. KeepRunning comes first, since it
 * fills the lists from which everybody is chosen. BeginNextGames then moves residents between
 * `resting_` and the tables. Visits to people are noted in `visits_`, whose numbers put those with
 * the oldest visit first when company is sought.
 */
#include "server/rooms/ResidentSeats.h"

#include "base/FindBy.h"
#include "base/Random.h"

namespace veloria::server {

namespace {

// Leaves only those residents for whom this is true, unless that is nobody.
void Prefer(auto& residents, const auto& isBetter) {
  // The partition keeps the order within both groups. If only B of A, B and C is better, B alone
  // stays; if none is, the second group begins at the front and all three stay.
  const auto others = std::ranges::stable_partition(residents, isBetter);
  if (others.begin() != residents.begin()) residents.erase(others.begin(), others.end());
}

}  // namespace

void ResidentSeats::KeepRunning(std::vector<RunningTable> tables, Players residents) {
  residents_ = resting_ = std::move(residents);
  for (RunningTable& table : tables) {
    // This lookup reads `table`, so it must come before the move below. A table that is found
    // again gets back its room and players, and its game goes on.
    const auto resumed = resumed_.find({table.type, table.option.properties->at("game_mode")});
    Running& running = running_.emplace_back();
    running.table = std::move(table);
    if (resumed != resumed_.end()) std::tie(running.room, running.players) = resumed->second;
  }
  // Players of a resumed game already have a seat. They would be seated twice if they stayed in
  // `resting_`, so this waits until all tables have their players.
  std::erase_if(resting_, [this](const Resident& resident) { return TableOf(resident.playerId) != nullptr; });
  for (const Resident& resident : residents_) {
    for (const auto& [id, room] : rooms_.All()) {
      if (room->HasCompany(resident.playerId)) NoteVisit(resident.playerId, id);
    }
  }
}

void ResidentSeats::BeginNextGames() {
  for (Running& running : running_) {
    const Room* const present = rooms_.Find(running.room);
    if (present && present->HasResidents()) continue;
    // Chooses the residents for the next game at a table where they play without end. Those who have just played with
    // people come first, so that these people meet others at their next table. Those for whom these people may come
    // back, and those who still play with people, come last.
    std::ranges::stable_sort(resting_, std::greater(),
                             [this](const Resident& one) { return visits_[one.playerId].number; });
    // Appended after the sort, those who have just played stand behind the others who rest. With 4
    // seats, 6 resting and 4 returning, 4 of the 10 play next and 6 rest.
    std::ranges::move(std::exchange(running.players, {}), std::back_inserter(resting_));
    // The table now has no players, and a later call tries again.
    if (resting_.size() < running.table.seats) continue;
    // False sorts before true, so somebody who is held (false, true) still goes before somebody
    // who visits people (true, false). The sort is stable and keeps the order from above among
    // equals.
    std::ranges::stable_sort(resting_, {}, [this](const Resident& one) {
      return std::pair(VisitedBy(one.playerId) != nullptr, services_.companions->IsHeld(one.playerId));
    });
    const auto last = resting_.begin() + static_cast<std::ptrdiff_t>(running.table.seats);
    running.players.assign(resting_.begin(), last);
    resting_.erase(resting_.begin(), last);
    // PlayersOf and the check at the top of this loop recognise the table's room by this id.
    running.room = NewRandomId();
    auto room = std::make_unique<Room>(audience_, services_, running.room, running.table.type, running.table.option);
    room->SeatResidents(running.players, running.table.phrases);
    rooms_.Add(std::move(room));
  }
}

// Looks at those who were seated for the current game. Somebody called away to people still
// counts, since they stay in that list.
const RunningTable* ResidentSeats::TableOf(const std::string& resident) const {
  const auto sitsAt = [&](const Running& table) { return FindBy(table.players, &Resident::playerId, resident); };
  const auto running = std::ranges::find_if(running_, sitsAt);
  return running == running_.end() ? nullptr : &running->table;
}

ResidentSeats::Players ResidentSeats::PlayersOf(const Room& room) const {
  const Running* const running = FindBy(running_, &Running::room, room.Id());
  return running ? running->players : Players();
}

std::optional<Newcomer> ResidentSeats::FindCompany(const Vacancy& seat) {
  std::optional<Newcomer> found = seat.isForClan ? FindClanMate(seat) : FindFormerMate(seat);
  // A seat for a clan stays empty rather than going to a resident from outside it.
  if (!found && !seat.isForClan) found = FindResting(seat);
  if (found) NoteVisit(found->player.playerId, seat.room);
  return found;
}

std::optional<Newcomer> ResidentSeats::FindFormerMate(const Vacancy& seat) {
  for (const std::string& player : seat.people) {
    for (const Companions::Resident& mate : services_.companions->ComingAlong(player, seat.map)) {
      // A resident who was called away from a running table counts as one who still plays there.
      const Resident* const resident = FindBy(residents_, &Resident::playerId, mate.id);
      // The second value names the person whose partner this mate was, and is empty if they
      // weren't partners.
      if (resident && !VisitedBy(mate.id)) return Newcomer{*resident, mate.wasPartner ? player : std::string()};
    }
  }
  return std::nullopt;
}

std::optional<Newcomer> ResidentSeats::FindResting(const Vacancy& seat) {
  const Companions& companions = *services_.companions;
  Players free = resting_;
  std::erase_if(free, [&](const Resident& resident) { return VisitedBy(resident.playerId) != nullptr; });
  Prefer(free, [&](const Resident& resident) { return !seat.avatars.contains(resident.avatar); });
  std::erase_if(free, [&](const Resident& resident) { return companions.IsHeld(resident.playerId); });
  // Those with whom these people have just played, but who don't come along, sit down only if nobody else is free.
  std::set<std::string> former;
  for (const std::string& player : seat.people) {
    for (const Companions::Resident& mate : companions.ResidentsOf(player)) former.insert(mate.id);
  }
  Prefer(free, [&](const Resident& resident) { return !former.contains(resident.playerId); });
  // Each preference narrows what the earlier ones have left. So a friend who has just played with
  // these people is passed over while somebody else is free.
  Prefer(free, [&](const Resident& resident) {
    const auto isFriend = [&](auto& player) { return services_.areFriends(player, resident.playerId); };
    return std::ranges::any_of(seat.people, isFriend);
  });
  if (free.empty()) return std::nullopt;
  constexpr std::size_t few = 3;
  // The three whose last visit is longest ago are compared by level. For a seat of level 10 and
  // residents of levels 4, 9 and 15, the distances are 6, 1 and 5, so the second comes. A fourth
  // of level 10 with a later visit has no chance.
  std::ranges::stable_sort(free, {}, [this](const Resident& resident) { return visits_[resident.playerId].number; });
  free.resize(std::min(free.size(), few));
  const auto distance = [&](const Resident& resident) { return std::abs(resident.level - seat.level); };
  return Newcomer{*std::ranges::min_element(free, {}, distance), {}};
}

std::optional<Newcomer> ResidentSeats::FindClanMate(const Vacancy& seat) {
  if (seat.people.empty()) return std::nullopt;
  const std::string& player = seat.people.front();
  const std::vector<std::string> clan = services_.clanOf(player);
  const std::vector<Companions::Resident> former = services_.companions->ComingAlong(player, seat.map);
  // Starts from all residents, so a clan mate can be called away from a running table.
  Players free = residents_;
  std::erase_if(free, [&](const Resident& resident) {
    return std::ranges::find(clan, resident.playerId) == clan.end() || VisitedBy(resident.playerId);
  });
  if (free.empty()) return std::nullopt;
  // Tuples compare from left to right, and the lowest wins. A mate who comes along, (false, true,
  // true, 9), goes before an idle one who doesn't, (true, false, false, 0).
  const auto rank = [&](const Resident& resident) {
    const std::string& id = resident.playerId;
    const bool comesAlong = FindBy(former, &Companions::Resident::id, id) != nullptr;
    return std::tuple(!comesAlong, services_.companions->IsHeld(id), IsPlaying(id), visits_[id].number);
  };
  return Newcomer{*std::ranges::min_element(free, {}, rank), {}};
}

// True means that the player is a resident and has been dealt with, even if they decline.
bool ResidentSeats::Invite(const std::string& player, const std::string& host) {
  const Resident* const resident = FindBy(residents_, &Resident::playerId, player);
  if (!resident) return false;
  Room* const room = rooms_.Of(host);
  const Room* const visited = VisitedBy(player);
  // A resident who is with people elsewhere can't come, but one already in this very room may be
  // asked again.
  if (room && room->InviteResident(host, *resident, !visited || visited == room)) {
    NoteVisit(player, room->Id());
  } else {
    services_.decline(player, host, IsPlaying(player));
  }
  return true;
}

// A noted visit may be over, so the room itself must confirm that the resident is still there.
// That is why old visits needn't be removed.
const Room* ResidentSeats::VisitedBy(const std::string& resident) const {
  const auto visit = visits_.find(resident);
  const Room* const room = visit == visits_.end() ? nullptr : rooms_.Find(visit->second.room);
  return room && room->HasCompany(resident) ? room : nullptr;
}

// A visit to people always counts as playing, but a seat at a running table counts only if that
// table has no `phrases`.
bool ResidentSeats::IsPlaying(const std::string& resident) const {
  return VisitedBy(resident) || (TableOf(resident) && !TableOf(resident)->phrases);
}

}  // namespace veloria::server
