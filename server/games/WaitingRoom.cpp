#include "server/games/WaitingRoom.h"

#include <ranges>

#include "base/Error.h"
#include "base/FindBy.h"
#include "server/configuration/Limits.h"
#include "server/games/Partners.h"

namespace veloria::server {

using models::firstComputerOrder;
using models::firstResidentOrder;
using models::firstUncalledOrder;
using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::RoomOnlinePlayer;

namespace {

constexpr std::size_t mostGuests = 6;
constexpr std::chrono::seconds placeIsKept{20};
// How long a returning player still counts as absent. The game of a player who has closed it and opened it again tells
// only after it is connected that its player isn't at the table.
constexpr std::chrono::seconds returnIsSure{1};
constexpr std::chrono::seconds introductionTakes{10}, lateIntroductionTakes{1};
constexpr std::chrono::seconds refusalIsRead{15};
constexpr std::chrono::seconds hostCallsAgain{15};
// How long a newcomer may take to get past the browser's warnings and to load the game.
constexpr std::chrono::seconds gameIsLoaded{90};
// How long the rest of a group may take after each friend who has come by the link.
constexpr std::chrono::seconds groupIsAwaited{60};
constexpr std::chrono::seconds friendsAreChosen{15};
constexpr std::chrono::seconds nameIsWritten{12};
// How long a table waits for more people before the next one fills in.
constexpr std::chrono::seconds peopleAreAwaited{5};
// How long strangers who come or go at an open table can put off the others who fill in.
constexpr std::chrono::seconds strangersAreAwaited{10};
// How long players wait for people of their clan before a resident of the clan sits down.
constexpr std::chrono::seconds clanIsAwaited{20};

}  // namespace

RoomOnlinePlayer* Find(models::List<RoomOnlinePlayer>& players, const std::string& id) {
  return FindBy(players, &RoomOnlinePlayer::playerId, id);
}

RoomOnlinePlayer ReadProfile(const RoomCall& call, models::GameHistory* lastGames) {
  RoomOnlinePlayer profile = call.Read<RoomOnlinePlayer>(0);
  if (lastGames && profile.gameHistory) *lastGames = std::move(*profile.gameHistory);
  profile.gameHistory.reset();
  profile.canClaimDuelCups = true;
  // Refuses a profile with long texts, since everybody at the table gets these texts whenever the list of its people
  // changes, and the room also keeps the names of those who give tickets.
  for (const models::Text& text : {profile.playerId, profile.name, profile.clanId}) {
    if (text.size() > limits::name) throw Error("a profile that is too long");
  }
  return profile;
}

void WaitingRoom::TakeComputerPlayers() {
  auto& brought = meta_.generatedBots;
  brought.resize(std::clamp<std::size_t>(brought.size(), mostGuests, 20));
  for (RoomOnlinePlayer& player : brought) player.gameHistory.reset();
  RequireShort(meta_);
  // Copies the list of computer players instead of moving it: a client may have sent a very long list, and a moved one
  // would keep the memory of all its deleted entries.
  computerPlayers_ = std::as_const(brought);
  brought = {};
  std::set<std::string> ids;
  for (RoomOnlinePlayer& player : computerPlayers_) {
    const auto order = static_cast<std::uint8_t>(firstComputerOrder + ids.size());
    // Gives every computer player an id that begins with "bot_", so that nobody can pass a person off as a computer
    // player.
    for (int number = order; !player.playerId.starts_with("bot_") || ids.contains(player.playerId); ++number) {
      player.playerId = "bot_" + std::to_string(number);
    }
    if (player.name.empty()) player.name = "Guest" + std::to_string(random_.Range(1000, 9999));
    player.firstJoinOrder = order;
    player.playerType = OnlinePlayerType::Bot;
    player.playerState = OnlinePlayerState::Synced;
    ids.insert(player.playerId);
  }
}

std::optional<RoomOnlinePlayer> WaitingRoom::NextComputerPlayer() const {
  const auto isHere = [&](const RoomOnlinePlayer& player) {
    return std::ranges::find(players_, player.playerId, &RoomOnlinePlayer::playerId) != players_.end();
  };
  const auto wasRemoved = [&](const RoomOnlinePlayer& player) {
    return std::ranges::find(meta_.kickedPlayerInWaiting, player.playerId) != meta_.kickedPlayerInWaiting.end();
  };
  const auto looksLikeSomebody = [&](const RoomOnlinePlayer& player) {
    return std::ranges::find(players_, player.avatar, &RoomOnlinePlayer::avatar) != players_.end();
  };
  // Computer players whom the table's creator has sent away, and those who wear the face of somebody at the table, come
  // only when there are no others left.
  auto next = std::ranges::find_if(
      computerPlayers_, [&](const auto& one) { return !isHere(one) && !wasRemoved(one) && !looksLikeSomebody(one); });
  if (next == computerPlayers_.end()) next = std::ranges::find_if_not(computerPlayers_, isHere);
  return next == computerPlayers_.end() ? std::nullopt : std::optional(*next);
}

void WaitingRoom::NoteEntered(const std::string& player) {
  here_[player] = Clock::now();
  // A stranger's invitation that was refused or has run out, or whose receiver was looking for any table, brings nobody
  // here. If it counted as accepted, strangers could tie players to themselves.
  const auto invitation = invitations_.find(player);
  if (invitation == invitations_.end()) return;
  // Nobody fills in at the moment at which the friend, for whom the others have waited, is about to sit down.
  if (invitation->second.isByFriend) return PostponeBy(peopleAreAwaited);
  if (Clock::now() >= invitation->second.until || services_.isSeeking(player)) invitations_.erase(invitation);
}

std::size_t WaitingRoom::Persons() const { return static_cast<std::size_t>(std::ranges::count_if(players_, IsPerson)); }

std::size_t WaitingRoom::FillInCount() const {
  return static_cast<std::size_t>(std::ranges::count_if(players_, models::IsFillingIn));
}

std::size_t WaitingRoom::Entering() const {
  // Once somebody has waited for a while at an open table, a seat is only kept for a moment for strangers who have yet
  // to say who they are. Otherwise people who never say it could keep the game from beginning.
  const bool isLate = IsOpen() && LongestWait() >= strangersAreAwaited, hasWaitedEnough = HasWaitedEnough();
  const auto isEntering = [&](const auto& entry) {
    const auto& [player, since] = entry;
    if (Clock::now() >= since + introductionTakes || Find(players_, player)) return false;
    if (Clock::now() < since + lateIntroductionTakes || !isLate) return true;
    return !hasWaitedEnough && (invitations_.contains(player) || BelongsHere(player));
  };
  return static_cast<std::size_t>(std::ranges::count_if(here_, isEntering));
}

std::size_t WaitingRoom::Taken() const { return players_.size() - FillInCount() + Entering() + called_.size(); }

bool WaitingRoom::IsComing(const std::string& player, const Invitation& invitation) const {
  if (Clock::now() >= invitation.until || here_.contains(player) || !here_.contains(invitation.host)) return false;
  const std::string room = services_.roomOf(player);
  return room.empty() || room == invitation.from;
}

bool WaitingRoom::BringsCompany(const std::string& player) const {
  const auto invitation = invitations_.find(player);
  return invitation == invitations_.end() || invitation->second.isRefused ||
         services_.companions->AreTogether(player, invitation->second.host, room_.Map());
}

std::vector<std::string> WaitingRoom::WithCompany() const {
  std::vector<std::string> bringers;
  for (const auto& [player, since] : here_) {
    if (BringsCompany(player)) bringers.push_back(player);
  }
  return bringers;
}

void WaitingRoom::CallCompany() {
  std::set<std::string> missing;
  for (const std::string& player : WithCompany()) missing.merge(services_.companions->ComingTo(player, room_.Map()));
  std::erase_if(missing, [this](const auto& player) { return invitations_.contains(player) || !HasPlaceFor(player); });
  // Whoever has closed their game by accident comes to the menu when they open it again, and nothing else there tells
  // that their friends wait.
  for (const auto& [player, absence] : missing_) {
    if (!absence.returnedAt) missing.insert(player);
  }
  friendCalls_.Call(here_, missing);
}

std::set<std::string> WaitingRoom::Invited() const {
  std::set<std::string> invited;
  for (const auto& [player, invitation] : invitations_) {
    if (IsComing(player, invitation)) invited.insert(player);
  }
  // Whoever gets a link may have no id yet.
  for (const auto& [host, links] : links_) {
    for (std::size_t i = 0; IsGathering(host) && i < GuestsBy(links); ++i) invited.insert(GuestOf(host, i));
  }
  return invited;
}

std::set<std::string> WaitingRoom::Awaited() const {
  std::set<std::string> awaited;
  const std::string map = room_.Map();
  for (const std::string& player : WithCompany()) {
    awaited.merge(services_.companions->ComingTo(player, map));
    awaited.merge(services_.companions->JustSeated(player, map));
  }
  std::erase_if(awaited, [this](const std::string& player) {
    const auto invitation = invitations_.find(player);
    return here_.contains(player) || (invitation != invitations_.end() && invitation->second.isRefused);
  });
  awaited.merge(Invited());
  return awaited;
}

bool WaitingRoom::BelongsHere(const std::string& player) const {
  const auto invitation = invitations_.find(player);
  if (invitation != invitations_.end() && invitation->second.isByFriend && IsComing(player, invitation->second)) {
    return true;
  }
  return std::ranges::any_of(here_, [&, map = room_.Map()](const auto& entry) {
    return services_.companions->AreTogether(player, entry.first, map) && BringsCompany(entry.first);
  });
}

void WaitingRoom::NameAwaited() {
  std::set<std::string> awaited = Awaited();
  awaited.erase(std::string());
  const std::size_t free = HasWaitedEnough() ? 0 : Seats() - std::min(Seats(), players_.size());
  // A link has gone to a whole group, so all of them are awaited who find a seat.
  for (const auto& [host, links] : links_) {
    for (std::size_t i = 0; IsGathering(host) && awaited.size() < free; ++i) awaited.insert(GuestOf(host, i));
  }
  // Where nobody else is awaited at a clan's table, the resident who comes is named, too. One who was invited comes in
  // place of the one who was chosen.
  std::string resident;
  if (clanMate_) resident = (called_.empty() ? clanMate_->player : called_.front().player).playerId;
  if (awaited.empty() && clanMate_) awaited.insert(resident);
  const auto named = std::views::take(awaited, static_cast<std::ptrdiff_t>(free));
  // The list of the players in the order of their seats is empty until the game begins. So it can carry these names.
  auto& shown = meta_.orderedRoomOnlinePlayers;
  if (std::ranges::equal(shown, named, {}, &RoomOnlinePlayer::playerId)) return;
  shown.clear();
  for (const std::string& player : named) {
    RoomOnlinePlayer known;
    services_.attest(player, known);
    shown.push_back({.playerId = player, .name = known.name});
    // Clients know by these two that a resident comes.
    if (player != resident) continue;
    shown.back().playerType = OnlinePlayerType::Player;
    shown.back().firstJoinOrder = firstUncalledOrder;
  }
  pushes_.AddNewest(meta_);
}

std::size_t WaitingRoom::Kept() const {
  if (HasWaitedEnough()) return 0;
  const std::set<std::string> awaited = Awaited();
  return awaited.size() - awaited.count({});
}

std::size_t WaitingRoom::TakenOrKept() const {
  // A clan's duel isn't kept for whoever may want to play on. Otherwise another member would wait alone at a table of
  // their own, perhaps for ever.
  const std::set<std::string> invited = Invited();
  return Taken() + (isForClan_ ? invited.size() - invited.count({}) : Kept());
}

std::size_t WaitingRoom::Places() const {
  const std::size_t taken = TakenOrKept();
  return !HasWaitedEnough() && taken < Seats() ? Seats() - taken : 0;
}

bool WaitingRoom::HasPlaceFor(const std::string& player) const {
  return Places() > 0 || (!HasWaitedEnough() && IsAwaited(player) && Taken() < Seats());
}

bool WaitingRoom::HasWaitedEnough() const {
  // A clan's table goes on waiting while no resident of the clan is free, since it would only close to its members.
  const bool isFilled = isForClan_ ? clanMate_ || FillInCount() > 0 || !called_.empty() : TakesComputerPlayers();
  return IsOpen() && isFilled && LongestWait() >= longestPatience;
}

Seconds WaitingRoom::LongestWait() const {
  const Clock::time_point now = Clock::now();
  Clock::time_point first = now;
  for (const auto& [player, since] : here_) {
    if (since < first && !WaitsForGuests(player)) first = since;
  }
  return now - first;
}

bool WaitingRoom::IsGathering(const std::string& host) const {
  const auto sent = links_.find(host);
  return sent != links_.end() && Clock::now() < sent->second.until && here_.contains(host);
}

std::size_t WaitingRoom::GuestsBy(const Links& links) const {
  const auto isComing = [now = Clock::now()](Clock::time_point until) { return now < until; };
  const auto loading = static_cast<std::size_t>(std::ranges::count_if(links.loading, isComing));
  return std::clamp<std::size_t>(loading, 1, Seats() - 1);
}

std::string WaitingRoom::GuestOf(const std::string& host, std::size_t number) {
  return std::string(models::guestByLink) + host + ":" + std::to_string(number);
}

bool WaitingRoom::IsForGuests() const {
  return std::ranges::any_of(links_, [this](const auto& entry) { return IsGathering(entry.first); });
}

bool WaitingRoom::WaitsForGuests(const std::string& player) const {
  return std::ranges::any_of(links_, [&](const auto& entry) {
    const std::string& host = entry.first;
    return IsGathering(host) &&
           (player == host || HasInvited(host, player) || services_.companions->AreTogether(player, host, room_.Map()));
  });
}

void WaitingRoom::AwaitGuest(const std::string& host, bool isAwaited) {
  if (!here_.contains(host)) return;
  Links& links = links_[host];
  links.until = isAwaited ? Clock::now() + linkStands : Clock::time_point();
  links.latest = isAwaited ? links.until + groupIsAwaited : Clock::time_point();
  DeclineResidents();
}

void WaitingRoom::FollowLink(const std::string& host, const std::string& player) {
  // A link is awaited from its first reader on, if its sender doesn't expect that it reaches anybody.
  if (here_.contains(host) && !links_.contains(host)) AwaitGuest(host, true);
  const auto sent = links_.find(host);
  if (player.empty()) {
    if (sent == links_.end()) return;
    Links& links = sent->second;
    if (links.loading.size() >= Seats()) links.loading.pop_front();
    links.loading.push_back(Clock::now() + gameIsLoaded);
    links.until = std::max(links.until, std::min(links.loading.back(), links.latest));
    return DeclineResidents();
  }
  const bool isHere = here_.contains(player);
  if (sent != links_.end()) {
    // From now on the others wait for this friend as for any other.
    const bool findsSeat = !isHere && Taken() < Seats();
    for (auto& [waiting, since] : here_) {
      if (findsSeat && !HasInvited(host, player) && WaitsForGuests(waiting)) since = Clock::now();
    }
    // The game of this friend is there, also if they have only come back to the table.
    auto& loading = sent->second.loading;
    if (!loading.empty()) loading.pop_front();
  }
  if (isHere) return;
  NoteInvitation(host, player, true);
  // Whoever is asked for a fee first may read about it.
  if (meta_.roomFee > 0) invitations_[player].until = Clock::now() + groupIsAwaited;
  if (sent != links_.end()) {
    Links& links = sent->second;
    links.until = std::max(links.until, std::min(invitations_[player].until, links.latest));
  }
  invitations_[player].isByFriend = invitations_[player].isByLink = true;
}

void WaitingRoom::AwaitRest(Links& links) {
  Clock::time_point until = Clock::now() + groupIsAwaited;
  for (const Clock::time_point loaded : links.loading) until = std::max(until, loaded);
  links.until = std::min(until, links.latest);
}

void WaitingRoom::NoteInvitation(const std::string& host, const std::string& friendId, bool isOpen) {
  // Whoever has closed their game here and doesn't want to come back needs no seat.
  if (!isOpen && missing_.contains(friendId)) AwaitGuest(friendId, false);
  // Only players who come after an invitation have accepted it, and only they can refuse it.
  if (Find(players_, friendId)) return;
  if (isOpen) {
    invitations_[friendId] = {.host = host,
                              .until = Clock::now() + invitationStands,
                              .from = services_.roomOf(friendId),
                              .isByFriend = services_.areFriends(host, friendId)};
    if (const auto waiting = here_.find(host); waiting != here_.end()) waiting->second = Clock::now();
    DeclineResidents();
  } else if (const auto last = invitations_.find(friendId); last != invitations_.end() && last->second.host == host) {
    // If several players have invited the same friend, only the friend's answer to the last of them counts.
    if (std::exchange(last->second.isRefused, true)) return;
    last->second.until = {};
    PostponeBy(refusalIsRead);
  } else if (friendCalls_.TakeRefusal(host, friendId)) {
    services_.companions->Decline(friendId);
    PostponeBy(peopleAreAwaited);
  }
}

void WaitingRoom::DeclineResidents() {
  while (!called_.empty() && TakenOrKept() > Seats()) {
    const Called last = std::move(called_.back());
    called_.pop_back();
    for (const std::string& caller : last.hosts) services_.decline(last.player.playerId, caller, false);
  }
}

void WaitingRoom::Choose(const std::string& player, bool isChoosing) {
  if (!isChoosing) {
    choosing_.erase(player);
  } else if (here_.contains(player)) {
    choosing_.insert(player);
    choiceEnds_ = choiceEnds_.value_or(Clock::now() + friendsAreChosen);
  }
}

bool WaitingRoom::MayInvite() const {
  // Whoever taps just as the last seat is taken gets to choose, too. That costs no time, since the players are told of
  // the game's beginning only after such a pause.
  const bool isJustFull = Clock::now() < pushes_.SentAt() + std::chrono::duration_cast<Clock::duration>(apart);
  return FillInCount() > 0 && !HasWaitedEnough() && (IsChoosing() || isJustFull);
}

bool WaitingRoom::InviteResident(const std::string& host, RoomOnlinePlayer resident, bool isFree) {
  const std::string id = resident.playerId;
  if (RoomOnlinePlayer* const seated = Find(players_, id)) {
    if (!IsFillingIn(*seated)) return true;
    seated->firstJoinOrder = NextOrder(firstResidentOrder, firstUncalledOrder);
    invitations_[id] = {.host = host};
    pushes_.AddNewest(data_);
    return true;
  }
  for (Called& called : called_) {
    if (called.player.playerId != id) continue;
    if (std::ranges::find(called.hosts, host) == called.hosts.end()) called.hosts.push_back(host);
    return true;
  }
  // Residents can't be invited to tables for two, except for a clan's friendly duels: in a duel between clans the
  // computer's defeat would cost its clan points.
  const bool takesResidents = isForClan_ || (TakesComputerPlayers() && Seats() > 2);
  if (!isFree || !takesResidents || TakenOrKept() >= Seats()) {
    // Only the first refusal gives the player time to invite somebody else. Otherwise they could keep the others at the
    // table waiting by inviting the same resident again and again.
    if (!std::exchange(invitations_[id], {.host = host, .isRefused = true}).isRefused) PostponeBy(refusalIsRead);
    return false;
  }
  const Seconds way(random_.Range(3.0f, 4.0f));
  called_.push_back({std::move(resident), Clock::now() + std::chrono::duration_cast<Clock::duration>(way), {host}});
  return true;
}

bool WaitingRoom::HasCalled(const std::string& resident) const {
  if (clanMate_ && clanMate_->player.playerId == resident) return true;
  return std::ranges::any_of(called_, [&](const Called& called) { return called.player.playerId == resident; });
}

void WaitingRoom::Rename(const std::string& player) {
  RoomOnlinePlayer* const seated = Find(players_, player);
  if (!seated) return;
  RoomOnlinePlayer known = *seated;
  services_.attest(player, known);
  if (std::exchange(seated->name, known.name) != known.name) pushes_.AddNewest(data_);
}

bool WaitingRoom::IsNaming() const {
  return std::ranges::any_of(links_, [this](const auto& entry) {
    return std::ranges::any_of(players_, [&, host = entry.first](const RoomOnlinePlayer& player) {
      const auto since = here_.find(player.playerId);
      return HasInvited(host, player.playerId) && models::IsGivenName(player.name) && since != here_.end() &&
             Clock::now() < since->second + nameIsWritten;
    });
  });
}

bool WaitingRoom::Seat(const std::string& player, RoomOnlinePlayer profile) {
  profile.playerId = player;
  here_.erase(player);
  if (!Seat(std::move(profile), 1, firstResidentOrder)) return false;
  here_[player] = Clock::now();
  // Two players become companions, who can play on together after the game, only when an invitation is accepted.
  // Otherwise anybody could become a player's companion.
  if (const auto invitation = invitations_.find(player); invitation != invitations_.end()) {
    invitation->second.until = {};
    const auto sent = links_.find(invitation->second.host);
    services_.companions->Call(invitation->second.host, player, invitation->second.isByLink);
    if (sent != links_.end() && invitation->second.isByLink) AwaitRest(sent->second);
  }
  return true;
}

bool WaitingRoom::Seat(RoomOnlinePlayer profile, int firstOrder, int endOfOrders) {
  if (Taken() >= Seats()) return false;
  const bool isFull = players_.size() >= Seats();
  if (isFull) {
    // Whoever only fills in gives up their seat. Their leaving is sent as an event of its own, since clients can show
    // that somebody has left or that somebody has come, but not both at once.
    RemoveLastToFillIn();
    pushes_.AddNewest(data_);
  }
  Enlist(std::move(profile), firstOrder, endOfOrders);
  PutLeaderFirst();
  isFull ? pushes_.Add({.after = apart}, data_) : pushes_.AddNewest(data_);
  Postpone();
  return true;
}

void WaitingRoom::Enlist(RoomOnlinePlayer profile, int firstOrder, int endOfOrders) {
  profile.playerType = OnlinePlayerType::Player;
  profile.playerState = OnlinePlayerState::Synced;
  profile.firstJoinOrder = NextOrder(firstOrder, endOfOrders);
  players_.push_back(std::move(profile));
}

std::uint8_t WaitingRoom::NextOrder(int first, int end) const {
  int order = first;
  for (const RoomOnlinePlayer& other : players_) {
    if (other.firstJoinOrder < end) order = std::max(order, other.firstJoinOrder + 1);
  }
  return static_cast<std::uint8_t>(std::min(order, end - 1));
}

void WaitingRoom::SeatNextCalled() {
  Called next = std::move(called_.front());
  called_.pop_front();
  invitations_[next.player.playerId] = {.host = next.hosts.front()};
  Seat(std::move(next.player), firstResidentOrder, firstUncalledOrder);
}

void WaitingRoom::SeatInvitedResidents() {
  while (!called_.empty()) SeatNextCalled();
}

void WaitingRoom::MarkAbsent(const std::string& player) {
  choosing_.erase(player);
  RoomOnlinePlayer* const seated = Find(players_, player);
  if (!seated) {
    here_.erase(player);
    return;
  }
  missing_.try_emplace(player, Absence{.since = Clock::now()}).first->second.returnedAt.reset();
  ChooseClanMate();
  SetState(*seated, OnlinePlayerState::Left);
}

void WaitingRoom::Return(const std::string& player) {
  Rename(player);  // they may have changed their name while the link was lost
  if (const auto absence = missing_.find(player); absence != missing_.end()) absence->second.returnedAt = Clock::now();
}

void WaitingRoom::WelcomeBack() {
  const std::size_t returned = std::erase_if(missing_, [this](const auto& entry) {
    const auto& returnedAt = entry.second.returnedAt;
    if (!returnedAt || Clock::now() < *returnedAt + returnIsSure) return false;
    SetState(*Find(players_, entry.first), OnlinePlayerState::Synced);
    return true;
  });
  if (returned > 0) ChooseClanMate();
}

void WaitingRoom::SetState(RoomOnlinePlayer& player, OnlinePlayerState state) {
  if (std::exchange(player.playerState, state) != state) pushes_.AddNewest(data_);
}

void WaitingRoom::Remove(const std::string& player) {
  here_.erase(player);
  missing_.erase(player);
  choosing_.erase(player);
  links_.erase(player);
  // A resident who is on their way only for the leaving player turns back, so that the player can invite them again to
  // the next table.
  for (Called& called : called_) std::erase(called.hosts, player);
  std::erase_if(called_, [](const Called& called) { return called.hosts.empty(); });
  if (!Find(players_, player)) return;
  std::erase_if(players_, [&](const RoomOnlinePlayer& entry) { return entry.playerId == player; });
  PutLeaderFirst();
  pushes_.AddNewest(data_);
  Postpone();
  // A friend who has followed the leaving player to this table gets time to follow them to the next one, too.
  const auto isGuest = [&](const RoomOnlinePlayer& other) {
    return IsPerson(other) && HasInvited(player, other.playerId);
  };
  if (IsOpen() && std::ranges::any_of(players_, isGuest)) PostponeBy(hostCallsAgain);
}

void WaitingRoom::PutLeaderFirst() {
  const auto leader = std::ranges::min_element(players_, {}, &RoomOnlinePlayer::firstJoinOrder);
  if (leader == players_.end() || !IsPerson(*leader)) return;
  leader->firstJoinOrder = 1;
  std::rotate(players_.begin(), leader, std::next(leader));
}

std::optional<std::string> WaitingRoom::FindLate() const {
  const auto late = std::ranges::find_if(missing_, [this, hasWaitedEnough = HasWaitedEnough()](const auto& entry) {
    const auto& [player, absence] = entry;
    // Whoever sends a link may have to leave the game on their phone for that.
    const bool isLate = Clock::now() >= absence.since + placeIsKept && !IsGathering(player);
    return !absence.returnedAt && (hasWaitedEnough || isLate);
  });
  return late == missing_.end() ? std::nullopt : std::optional(late->first);
}

bool WaitingRoom::IsCompanyComing() const {
  return std::ranges::any_of(players_, [&, map = room_.Map()](const RoomOnlinePlayer& player) {
    return BringsCompany(player.playerId) && !services_.companions->ComingAlong(player.playerId, map).empty();
  });
}

std::optional<Newcomer> WaitingRoom::FindResident() const {
  if (players_.empty()) return {};
  Vacancy seat{.room = room_.Id(), .map = room_.Map(), .level = players_.front().level, .isForClan = isForClan_};
  for (const RoomOnlinePlayer& player : players_) {
    seat.avatars.insert(player.avatar);
    if (IsPerson(player) && BringsCompany(player.playerId)) seat.people.push_back(player.playerId);
  }
  return services_.findCompany(seat);
}

void WaitingRoom::ChooseClanMate() {
  if (!isForClan_) return;
  if (players_.size() >= Seats() && missing_.empty()) {
    clanMate_.reset();
  } else if (!clanMate_ && FillInCount() == 0) {
    clanMate_ = FindResident();
  }
}

void WaitingRoom::Postpone() {
  ChooseClanMate();
  if (isForClan_ && !IsCompanyComing()) return PostponeBy(clanIsAwaited);
  if (isForClan_ || meta_.haveFirstPlayAi || meta_.isOpponentBot) {
    return PostponeBy(Seconds(random_.Range(1.0f, 2.0f)));
  }
  const bool haveFriends = HasFriends();
  Seconds pause = IsOpen() || haveFriends ? peopleAreAwaited : 2 * peopleAreAwaited;
  if (IsOpen() && !haveFriends) pause = std::clamp<Seconds>(strangersAreAwaited - LongestWait(), Seconds(1), pause);
  PostponeBy(pause);
}

void WaitingRoom::PostponeBy(Seconds pause) {
  if (!HasWaitedEnough()) nextToFillIn_ = Clock::now() + std::chrono::duration_cast<Clock::duration>(pause);
}

bool WaitingRoom::HasInvited(const std::string& host, const std::string& guest) const {
  const auto invitation = invitations_.find(guest);
  return invitation != invitations_.end() && invitation->second.host == host;
}

bool WaitingRoom::HasFriends() const {
  return std::ranges::any_of(players_, [this](const RoomOnlinePlayer& guest) {
    return IsPerson(guest) && std::ranges::any_of(players_, [&](const RoomOnlinePlayer& host) {
             return HasInvited(host.playerId, guest.playerId) ||
                    services_.companions->HasInvited(host.playerId, guest.playerId);
           });
  });
}

void WaitingRoom::RemoveLastToFillIn() {
  const auto last = std::find_if(players_.rbegin(), players_.rend(), models::IsFillingIn);
  players_.erase(std::next(last).base());
}

void WaitingRoom::FreeSeatsForInvited() {
  const std::size_t former = players_.size();
  // Whoever enters the room gets such a seat only when they say who they are.
  const std::size_t others = Taken() - Entering() + Kept();
  for (std::size_t left = FillInCount(); left > 0 && left + others > Seats(); --left) RemoveLastToFillIn();
  if (players_.size() < former) pushes_.AddNewest(data_);
}

bool WaitingRoom::FillIn() {
  // Residents sit down uncalled only where everybody can join, or members of their clan: at other tables players wait
  // for somebody they know. For other tables for two, see InviteResident.
  if (isForClan_ || (IsOpen() && Seats() > 2)) {
    if (auto newcomer = clanMate_ ? std::exchange(clanMate_, std::nullopt) : FindResident()) {
      // A partner from the last game counts as invited by this player, so that they are partners again.
      if (!newcomer->partner.empty()) invitations_[newcomer->player.playerId] = {.host = newcomer->partner};
      Enlist(std::move(newcomer->player), firstUncalledOrder, firstComputerOrder);
      return true;
    }
  }
  auto player = TakesComputerPlayers() ? NextComputerPlayer() : std::nullopt;
  if (player) players_.push_back(std::move(*player));
  return player.has_value();
}

void WaitingRoom::Tick() {
  const Clock::time_point now = Clock::now();
  const bool hurries = HasWaitedEnough();
  WelcomeBack();
  if (hurries) SeatInvitedResidents();
  if (!called_.empty() && now >= called_.front().comesAt) SeatNextCalled();
  if (!meta_.startRoomManually) FreeSeatsForInvited();
  CallCompany();
  NameAwaited();
  if ((!TakesComputerPlayers() && !isForClan_) || Persons() == 0) return;
  // Each of a clan's tables is announced in its chat. So there the time until a resident comes is long enough for
  // everybody who reads the chat, and only friends are awaited longer.
  const bool isAnybodyAwaited = !called_.empty() || (isForClan_ ? Kept() > 0 : !Awaited().empty());
  if (hurries ? pushes_.IsWaiting() : now < nextToFillIn_ || isAnybodyAwaited || IsChoosing()) return;
  // While a player's connection is lost, computer players leave the last seat free: a full table begins its game, which
  // would then have to wait for that player.
  if (Taken() + FillInCount() + (missing_.empty() ? 0 : 1) >= Seats()) return;
  if (FillIn()) pushes_.AddNewest(data_);
  // A table for four isn't full before its first player has had eight seconds to call a friend.
  nextToFillIn_ = now + std::chrono::duration_cast<Clock::duration>(Seconds(random_.Range(1.6f, 2.0f)));
}

models::PlayerPositionType WaitingRoom::Teams(const models::List<RoomOnlinePlayer>& seats) const {
  const Partners partners(
      services_, [this](const auto& host, const auto& guest) { return HasInvited(host, guest); }, IsOpen());
  return partners.Choose(seats, meta_.playerPositionType);
}

bool WaitingRoom::IsComplete() const {
  const bool isAnybodyComing = Taken() + FillInCount() > players_.size();
  return players_.size() == Seats() && !isAnybodyComing && Persons() > 0 && missing_.empty();
}

Words WaitingRoom::WhoIsAwaited() const {
  if (missing_.empty()) {
    return {.fa = "کمی صبر کنید، هنوز همه ننشسته‌اند",
            .en = "Wait a moment, not everybody is seated yet"};
  }
  const std::string name = FindBy(players_, &RoomOnlinePlayer::playerId, missing_.begin()->first)->name;
  return {.fa = "اتصال " + name + " قطع شده است. کمی منتظر او می‌مانیم",
          .en = name + " has lost the link. We'll wait a moment"};
}

}  // namespace veloria::server
