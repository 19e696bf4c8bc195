#include "server/games/waiting/WaitingRoom.h"

#include <ranges>

#include "server/games/Partners.h"

namespace veloria::server {

using models::OnlinePlayerState;
using models::RoomOnlinePlayer;

namespace {

constexpr std::chrono::seconds placeIsKept{20};
constexpr std::chrono::seconds refusalIsRead{15};
constexpr std::chrono::seconds hostCallsAgain{15};
// How long a table waits for more people before the next one fills in.
constexpr std::chrono::seconds peopleAreAwaited{5};
// How long players wait for people of their clan before a resident of the clan sits down.
constexpr std::chrono::seconds clanIsAwaited{20};

}  // namespace

models::PlayerPositionType WaitingRoom::Teams(const models::List<RoomOnlinePlayer>& seats) const {
  const auto hasInvited = [this](const auto& host, const auto& guest) { return guests_.HasInvited(host, guest); };
  return Partners(table_.services, hasInvited, table_.IsOpen()).Choose(seats, table_.meta.playerPositionType);
}

// --- Who comes and goes ---

void WaitingRoom::OnEntered(const std::string& player) {
  here_.Wait(player);
  // Nobody fills in at the moment at which the friend, for whom the others have waited, is about to sit down.
  if (guests_.Enter(player)) PostponeBy(peopleAreAwaited);
}

bool WaitingRoom::OnIntroduced(const std::string& player, RoomOnlinePlayer profile) {
  profile.playerId = player;
  here_.StopWaiting(player);
  if (!seats_.Take(std::move(profile), Seats::people)) return false;
  Postpone();
  here_.Wait(player);
  guests_.Accept(player);
  return true;
}

void WaitingRoom::OnRenamed(const std::string& player) {
  RoomOnlinePlayer* const seated = Find(table_.players, player);
  if (!seated) return;
  RoomOnlinePlayer known = *seated;
  table_.services.attest(player, known);
  if (std::exchange(seated->name, known.name) != known.name) table_.Show();
}

void WaitingRoom::OnLost(const std::string& player) {
  here_.Choose(player, false);
  if (!Find(table_.players, player)) return here_.StopWaiting(player);
  here_.Lose(player);
  residents_.ChooseClanMate();
  SetState(player, OnlinePlayerState::Left);
}

void WaitingRoom::OnReturned(const std::string& player) {
  OnRenamed(player);  // they may have changed their name while the link was lost
  here_.Return(player);
}

void WaitingRoom::WelcomeBack() {
  const std::vector<std::string> returned = here_.TakeReturned();
  for (const std::string& player : returned) SetState(player, OnlinePlayerState::Synced);
  if (!returned.empty()) residents_.ChooseClanMate();
}

void WaitingRoom::SetState(const std::string& player, OnlinePlayerState state) {
  if (std::exchange(Find(table_.players, player)->playerState, state) != state) table_.Show();
}

std::optional<std::string> WaitingRoom::FindLate() const {
  const bool hasWaitedEnough = seats_.HasAnybodyWaitedEnough();
  for (const auto& [player, absence] : here_.Lost()) {
    // Whoever sends a link may have to leave the game on their phone for that.
    const bool isLate = Clock::now() >= absence.since + placeIsKept && !here_.OpenLinks().contains(player);
    if (!absence.returnedAt && (hasWaitedEnough || isLate)) return player;
  }
  return {};
}

void WaitingRoom::OnLeft(const std::string& player) {
  here_.Leave(player);
  residents_.Forget(player);
  if (!seats_.Leave(player)) return;
  Postpone();
  // A friend who has followed the leaving player to this table gets time to follow them to the next one, too.
  const auto isGuest = [&](const RoomOnlinePlayer& other) {
    return IsPerson(other) && guests_.HasInvited(player, other.playerId);
  };
  if (table_.IsOpen() && std::ranges::any_of(table_.players, isGuest)) PostponeBy(hostCallsAgain);
}

// --- Who is invited ---

void WaitingRoom::OnInvited(const std::string& host, const std::string& friendId, bool isOpen) {
  // Whoever has closed their game here and doesn't want to come back needs no seat.
  if (!isOpen && here_.Lost().contains(friendId)) OnLinkSent(friendId, false);
  // Only players who come after an invitation have accepted it, and only they can refuse it.
  if (Find(table_.players, friendId)) return;
  if (isOpen) {
    guests_.Invite(host, friendId);
    if (here_.Have(host)) here_.Wait(host);
    DeclineResidents();
  } else if (guests_.HasInvited(host, friendId)) {
    // If several players have invited the same friend, only the friend's answer to the last of them counts.
    if (guests_.Refuse(host, friendId)) PostponeBy(refusalIsRead);
  } else if (friendCalls_.TakeRefusal(host, friendId)) {
    table_.services.companions->Decline(friendId);
    PostponeBy(peopleAreAwaited);
  }
}

void WaitingRoom::OnLinkSent(const std::string& host, bool isAwaited) {
  if (!here_.Have(host)) return;
  here_.SendLink(host, isAwaited);
  DeclineResidents();
}

void WaitingRoom::OnLinkFollowed(const std::string& host, const std::string& player, bool isNew) {
  // A link is awaited from its first reader on, if its sender doesn't expect that it reaches anybody.
  if (isNew && !here_.LinkOf(host)) OnLinkSent(host, true);
  SentLink* const link = here_.LinkOf(host);
  if (player.empty()) {
    if (!link) return;
    link->NoteLoading(table_.Size());
    return DeclineResidents();
  }
  // The game of this friend is there, also if they have only come back to the table.
  if (link && !link->loading.empty()) link->loading.pop_front();
  if (here_.Have(player)) return;
  guests_.FollowLink(host, player, isNew || here_.OpenLinks().contains(host));
  DeclineResidents();
  if (!table_.meta.startRoomManually) seats_.FreeForFriends();
}

bool WaitingRoom::OnResidentInvited(const std::string& host, RoomOnlinePlayer resident, bool isFree) {
  const std::string id = resident.playerId;
  if (RoomOnlinePlayer* const seated = Find(table_.players, id)) {
    if (!IsFillingIn(*seated)) return true;
    seated->firstJoinOrder = seats_.Next(Seats::invitedResidents);
    guests_.Bring(host, id);
    table_.Show();
    return true;
  }
  if (residents_.InviteAgain(host, id)) return true;
  // Residents can't be invited to tables for two, except for a clan's friendly duels: in a duel between clans the
  // computer's defeat would cost its clan points.
  const bool takesResidents = table_.isForClan || (table_.TakesComputerPlayers() && table_.Size() > 2);
  if (!isFree || !takesResidents || seats_.TakenOrKept() >= table_.Size()) {
    // Only the first refusal gives the player time to invite somebody else. Otherwise they could keep the others at the
    // table waiting by inviting the same resident again and again.
    if (guests_.Refuse(host, id)) PostponeBy(refusalIsRead);
    return false;
  }
  residents_.Invite(host, std::move(resident));
  return true;
}

void WaitingRoom::SeatResident(Residents::Invited resident) {
  guests_.Bring(resident.hosts.front(), resident.player.playerId);
  if (seats_.Take(std::move(resident.player), Seats::invitedResidents)) Postpone();
}

void WaitingRoom::SeatInvitedResidents() {
  while (auto next = residents_.TakeNext(true)) SeatResident(std::move(*next));
}

void WaitingRoom::DeclineResidents() {
  while (residents_.Coming() > 0 && seats_.TakenOrKept() > table_.Size()) residents_.DeclineLast();
}

void WaitingRoom::CallFriends() {
  std::set<std::string> missing = guests_.FromLastGame();
  std::erase_if(missing, [this](const auto& one) { return guests_.IsInvited(one) || !seats_.HaveOneFor(one); });
  // Whoever has closed their game by accident comes to the menu when they open it again, and nothing else there tells
  // that their friends wait.
  for (const auto& [player, absence] : here_.Lost()) {
    if (!absence.returnedAt) missing.insert(player);
  }
  friendCalls_.Call(here_.Since(), missing);
}

void WaitingRoom::NameAwaited() {
  const std::size_t taken = seats_.HasAnybodyWaitedEnough() ? table_.Size() : table_.players.size();
  const std::size_t free = table_.Size() - std::min(table_.Size(), taken);
  std::set<std::string> awaited = guests_.Named(free);
  // Where nobody else is awaited at a clan's table, the resident who comes is named, too.
  const std::string resident = residents_.ClanMate();
  if (awaited.empty() && !resident.empty()) awaited.insert(resident);
  const auto named = std::views::take(awaited, static_cast<std::ptrdiff_t>(free));
  // The list of the players in the order of their seats is empty until the game begins. So it can carry these names.
  auto& shown = table_.meta.orderedRoomOnlinePlayers;
  if (std::ranges::equal(shown, named, {}, &RoomOnlinePlayer::playerId)) return;
  shown.clear();
  for (const std::string& player : named) {
    RoomOnlinePlayer known;
    table_.services.attest(player, known);
    shown.push_back({.playerId = player, .name = known.name});
    // Clients know by these two that a resident comes.
    if (player != resident) continue;
    shown.back().playerType = models::OnlinePlayerType::Player;
    shown.back().firstJoinOrder = models::firstUncalledOrder;
  }
  table_.pushes.AddNewest(table_.meta);
}

// --- Who fills in, and when the game begins ---

void WaitingRoom::OnTick() {
  const bool hurries = seats_.HasAnybodyWaitedEnough();
  WelcomeBack();
  if (hurries) SeatInvitedResidents();
  if (auto next = residents_.TakeNext(false)) SeatResident(std::move(*next));
  // When a friend is invited after others have filled in, the game would begin without the friend. At tables where the
  // creator begins the game, the others stay until the friend is here.
  if (!table_.meta.startRoomManually) seats_.FreeForFriends();
  CallFriends();
  NameAwaited();
  if (IsTimeToFillIn(hurries)) FillIn();
}

bool WaitingRoom::IsTimeToFillIn(bool hurries) const {
  if ((!table_.TakesComputerPlayers() && !table_.isForClan) || !table_.HasPeople()) return false;
  // Each of a clan's tables is announced in its chat. So there the time until a resident comes is long enough for
  // everybody who reads the chat, and only friends are awaited longer.
  const bool isAnybodyAwaited =
      residents_.Coming() > 0 || (table_.isForClan ? seats_.KeptForFriends() > 0 : !guests_.Awaited().empty());
  const bool isPaused = Clock::now() < nextToFillIn_ || isAnybodyAwaited || here_.AreChoosing();
  if (hurries ? table_.pushes.IsWaiting() : isPaused) return false;
  // While a player's connection is lost, computer players leave the last seat free: a full table begins its game, which
  // would then have to wait for that player.
  return seats_.Taken() + table_.FillingIn() + (here_.Lost().empty() ? 0 : 1) < table_.Size();
}

void WaitingRoom::FillIn() {
  if (auto newcomer = residents_.TakeToFillIn()) {
    // A partner from the last game counts as having invited this resident, so that they are partners again.
    if (!newcomer->partner.empty()) guests_.Bring(newcomer->partner, newcomer->player.playerId);
    seats_.Enlist(std::move(newcomer->player), Seats::uncalledResidents);
    table_.Show();
  } else if (auto player = table_.TakesComputerPlayers() ? computerPlayers_.Next() : std::nullopt) {
    table_.players.push_back(std::move(*player));
    table_.Show();
  }
  // A table for four isn't full before its first player has had eight seconds to call a friend.
  const Seconds pause(table_.random.Range(1.6f, 2.0f));
  nextToFillIn_ = Clock::now() + std::chrono::duration_cast<Clock::duration>(pause);
}

void WaitingRoom::Postpone() {
  residents_.ChooseClanMate();
  const bool isForClan = table_.isForClan, isOpen = table_.IsOpen();
  if (isForClan && !residents_.ComeAlong()) return PostponeBy(clanIsAwaited);
  if (isForClan || table_.meta.haveFirstPlayAi || table_.meta.isOpponentBot) {
    return PostponeBy(Seconds(table_.random.Range(1.0f, 2.0f)));
  }
  const bool areFriendsHere = guests_.AreFriendsHere();
  Seconds pause = isOpen || areFriendsHere ? peopleAreAwaited : 2 * peopleAreAwaited;
  if (isOpen && !areFriendsHere) {
    pause = std::clamp<Seconds>(Seats::strangersAreAwaited - seats_.LongestWait(), Seconds(1), pause);
  }
  PostponeBy(pause);
}

void WaitingRoom::PostponeBy(Seconds pause) {
  if (seats_.HasAnybodyWaitedEnough()) return;
  nextToFillIn_ = Clock::now() + std::chrono::duration_cast<Clock::duration>(pause);
}

bool WaitingRoom::IsComplete() const {
  const bool isAnybodyComing = seats_.Taken() + table_.FillingIn() > table_.players.size();
  return table_.IsFull() && !isAnybodyComing && table_.HasPeople() && here_.Lost().empty();
}

bool WaitingRoom::IsReady() const {
  // Whoever taps just as the last seat is taken gets to choose, too. That costs no time, since the players are told of
  // the game's beginning only after such a pause.
  const bool isJustFull = Clock::now() < table_.pushes.SentAt() + std::chrono::duration_cast<Clock::duration>(apart);
  const bool mayInvite =
      table_.FillingIn() > 0 && !seats_.HasAnybodyWaitedEnough() && (here_.AreChoosing() || isJustFull);
  return !table_.pushes.IsWaiting() && !table_.meta.startRoomManually && IsComplete() && !mayInvite &&
         !guests_.IsAnybodyNaming();
}

Words WaitingRoom::WhoIsAwaited() const {
  if (here_.Lost().empty()) {
    return {.fa = "کمی صبر کنید، هنوز همه ننشسته‌اند",
            .en = "Wait a moment, not everybody is seated yet"};
  }
  const std::string name = Find(table_.players, here_.Lost().begin()->first)->name;
  return {.fa = "اتصال " + name + " قطع شده است. کمی منتظر او می‌مانیم",
          .en = name + " has lost the link. We'll wait a moment"};
}

}  // namespace veloria::server
