#include "server/games/WaitingRoom.h"

#include <set>

#include "base/Error.h"
#include "base/FindBy.h"
#include "server/Limits.h"

namespace veloria::server {

using models::firstComputerOrder;
using models::firstResidentOrder;
using models::OnlinePlayerType;
using models::RoomOnlinePlayer;

namespace {

constexpr std::size_t mostGuests = 6;
constexpr std::chrono::seconds placeIsKept{20};
constexpr std::chrono::seconds introductionTakes{10};

bool IsPerson(const RoomOnlinePlayer& player) {
  return player.playerType == OnlinePlayerType::Player && !IsResident(player);
}
bool IsComputer(const RoomOnlinePlayer& player) { return player.playerType == OnlinePlayerType::Bot; }

}  // namespace

RoomOnlinePlayer* Find(models::List<RoomOnlinePlayer>& players, const std::string& id) {
  return FindBy(players, &RoomOnlinePlayer::playerId, id);
}

RoomOnlinePlayer ReadProfile(const RoomCall& call) {
  RoomOnlinePlayer profile = call.Read<RoomOnlinePlayer>(0);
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
    player.playerState = models::OnlinePlayerState::Synced;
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
  // Computer players whom the table's creator has sent away come back only when there are no others left.
  auto next = std::ranges::find_if(computerPlayers_, [&](const auto& one) { return !isHere(one) && !wasRemoved(one); });
  if (next == computerPlayers_.end()) next = std::ranges::find_if_not(computerPlayers_, isHere);
  return next == computerPlayers_.end() ? std::nullopt : std::optional(*next);
}

std::size_t WaitingRoom::Persons() const { return static_cast<std::size_t>(std::ranges::count_if(players_, IsPerson)); }

std::size_t WaitingRoom::Taken() const {
  return players_.size() - static_cast<std::size_t>(std::ranges::count_if(players_, IsComputer));
}

std::size_t WaitingRoom::Expected() const {
  return static_cast<std::size_t>(std::ranges::count_if(
      expected_, [](const auto& entry) { return Clock::now() < entry.second + introductionTakes; }));
}

std::size_t WaitingRoom::TakenOrKept() const {
  const auto isFriend = [this](const auto& entry) {
    const std::string& player = entry.first;
    return !player.empty() && MayCome(player, entry.second) && !expected_.contains(player) && !Find(players_, player);
  };
  const auto friends = HasWaitedEnough() ? 0 : std::ranges::count_if(invited_, isFriend);
  return Taken() + Expected() + static_cast<std::size_t>(friends);
}

bool WaitingRoom::HasPlaceFor(const std::string& player) const {
  const bool isAwaited = !player.empty() && IsAwaited(player);
  const std::size_t taken = isAwaited ? Taken() + Expected() : TakenOrKept();
  return taken < static_cast<std::size_t>(meta_.playersCount) && (isAwaited || IsAwaited({}) || !HasWaitedEnough());
}

bool WaitingRoom::HasWaitedEnough() const {
  return IsOpen() && TakesComputerPlayers() && std::ranges::any_of(patient_, [](const auto& entry) {
           return Clock::now() >= entry.second + longestPatience;
         });
}

void WaitingRoom::Expect(const std::string& player) {
  expected_[player] = Clock::now();
  if (const auto host = hosts_.find(player); host != hosts_.end()) house_.companions->Follow(player, host->second);
}

void WaitingRoom::Await(const std::string& host, const std::string& friendId, bool isAwaited) {
  if (isAwaited) {
    if (Find(players_, friendId)) return;  // only players who come after an invitation have accepted it
    hosts_[friendId] = host;
    invited_[friendId] = Clock::now();
    if (const auto waiting = patient_.find(host); waiting != patient_.end()) waiting->second = Clock::now();
    // If more people are invited than the table has seats for, computer-run players who are still on their way to it
    // give up their places, the last one first.
    while (!called_.empty() && TakenOrKept() > static_cast<std::size_t>(meta_.playersCount)) {
      const Called last = std::move(called_.back());
      called_.pop_back();
      expected_.erase(last.player.playerId);
      invited_.erase(last.player.playerId);
      for (const std::string& caller : last.hosts) house_.decline(last.player.playerId, caller, false);
    }
  } else if (const auto last = hosts_.find(friendId); last != hosts_.end() && last->second == host) {
    // If several players have invited the same friend, only the friend's answer to the last of them counts. After a
    // refusal the players have some time to invite somebody else before computer players come.
    if (invited_.erase(friendId)) PostponeComputerPlayers();
  }
}

bool WaitingRoom::CallOver(const std::string& host, RoomOnlinePlayer resident) {
  if (Find(players_, resident.playerId)) return true;
  for (Called& called : called_) {
    if (called.player.playerId != resident.playerId) continue;
    if (std::ranges::find(called.hosts, host) == called.hosts.end()) called.hosts.push_back(host);
    return true;
  }
  if (!TakesComputerPlayers() || TakenOrKept() >= static_cast<std::size_t>(meta_.playersCount)) return false;
  // Computer-run players can't be invited to tables for two: nobody invites friends there, and in a duel between clans
  // the computer's defeat would cost its clan points.
  if (meta_.playersCount == 2) return false;
  const std::string id = resident.playerId;
  const Seconds way(random_.Range(3.0f, 4.0f));
  called_.push_back({std::move(resident), Clock::now() + std::chrono::duration_cast<Clock::duration>(way), {host}});
  Expect(id);
  Await(host, id, true);
  return true;
}

bool WaitingRoom::HasCalled(const std::string& resident) const {
  return std::ranges::any_of(called_, [&](const Called& called) { return called.player.playerId == resident; });
}

bool WaitingRoom::MayCome(const std::string& player, Clock::time_point invited) const {
  return Clock::now() < house_.companions->ArrivesUntil(player, invited).value_or(invited + invitationStands);
}

bool WaitingRoom::IsAwaited(const std::string& player) const {
  const auto invited = invited_.find(player);
  return invited != invited_.end() && MayCome(player, invited->second);
}

bool WaitingRoom::IsAwaiting() const {
  return std::ranges::any_of(invited_, [this](const auto& entry) { return MayCome(entry.first, entry.second); });
}

bool WaitingRoom::Seat(const std::string& player, RoomOnlinePlayer profile) {
  profile.playerId = player;
  if (!Seat(std::move(profile), 1, firstResidentOrder)) return false;
  // Two players become companions, who can play on together after the game, only when an invitation is accepted.
  // Otherwise anybody could become a player's companion.
  if (const auto host = hosts_.find(player); host != hosts_.end()) house_.companions->Call(host->second, player);
  patient_[player] = Clock::now();
  return true;
}

bool WaitingRoom::Seat(RoomOnlinePlayer profile, int firstOrder, int endOfOrders) {
  const std::string player = profile.playerId;
  expected_.erase(player);
  invited_.erase(player);
  const auto seats = static_cast<std::size_t>(meta_.playersCount);
  if (Taken() >= seats) return false;
  if (players_.size() >= seats) {
    // A computer player gives up their seat to a person who comes. Their leaving is sent as an event of its own, since
    // clients can show that somebody has left or that somebody has come, but not both at once.
    RemoveLastComputerPlayer();
    pushes_.Add({.after = apart}, data_);
  }
  int order = firstOrder;
  for (const RoomOnlinePlayer& other : players_) {
    if (other.firstJoinOrder < endOfOrders) order = std::max(order, other.firstJoinOrder + 1);
  }
  profile.playerType = OnlinePlayerType::Player;
  profile.playerState = models::OnlinePlayerState::Synced;
  profile.firstJoinOrder = static_cast<std::uint8_t>(std::min(order, endOfOrders - 1));
  players_.push_back(std::move(profile));
  PutLeaderFirst();
  pushes_.Add({.after = apart}, data_);
  PostponeComputerPlayers();
  return true;
}

void WaitingRoom::SeatNextCalled() {
  Seat(std::move(called_.front().player), firstResidentOrder, firstComputerOrder);
  called_.pop_front();
}

void WaitingRoom::Hurry() {
  while (!called_.empty()) SeatNextCalled();
}

void WaitingRoom::Miss(const std::string& player) {
  expected_.erase(player);
  if (Find(players_, player)) missing_[player] = Clock::now();
}

void WaitingRoom::Remove(const std::string& player) {
  expected_.erase(player);
  missing_.erase(player);
  patient_.erase(player);
  for (Called& called : called_) {
    const std::string id = called.player.playerId;
    std::erase(called.hosts, player);
    if (!called.hosts.empty()) {
      hosts_[id] = called.hosts.front();
    } else {
      // If only the leaving player has invited a computer-run player who is still on their way, that invitation is
      // cancelled, so that the player can invite them again to the next table.
      expected_.erase(id);
      invited_.erase(id);
    }
  }
  std::erase_if(called_, [](const Called& called) { return called.hosts.empty(); });
  if (!Find(players_, player)) return;
  std::erase_if(players_, [&](const RoomOnlinePlayer& entry) { return entry.playerId == player; });
  PutLeaderFirst();
  pushes_.Add({.after = apart}, data_);
  PostponeComputerPlayers();
}

void WaitingRoom::PutLeaderFirst() {
  const auto leader = std::ranges::min_element(players_, {}, &RoomOnlinePlayer::firstJoinOrder);
  if (leader == players_.end() || !IsPerson(*leader)) return;
  leader->firstJoinOrder = 1;
  std::rotate(players_.begin(), leader, std::next(leader));
}

std::optional<std::string> WaitingRoom::FindLate() const {
  const auto late =
      std::ranges::find_if(missing_, [](const auto& entry) { return Clock::now() >= entry.second + placeIsKept; });
  return late == missing_.end() ? std::nullopt : std::optional(late->first);
}

void WaitingRoom::PostponeComputerPlayers() {
  if (HasWaitedEnough()) return;
  Seconds pause(random_.Range(1.0f, 2.0f));
  if (!meta_.haveFirstPlayAi && !meta_.isOpponentBot) pause = std::chrono::seconds(IsOpen() || HasFriends() ? 5 : 30);
  nextComputerPlayer_ = Clock::now() + std::chrono::duration_cast<Clock::duration>(pause);
}

bool WaitingRoom::HasFriends() const {
  return std::ranges::any_of(players_, [this](const RoomOnlinePlayer& player) {
    const auto host = hosts_.find(player.playerId);
    return host != hosts_.end() && IsPerson(player) && Find(players_, host->second);
  });
}

void WaitingRoom::RemoveLastComputerPlayer() {
  const auto last = std::find_if(players_.rbegin(), players_.rend(), IsComputer);
  players_.erase(std::next(last).base());
}

void WaitingRoom::KeepPlaces() {
  const std::size_t others = TakenOrKept() - Taken();
  const std::size_t former = players_.size();
  while (players_.size() > Taken() && players_.size() + others > static_cast<std::size_t>(meta_.playersCount)) {
    RemoveLastComputerPlayer();
  }
  if (players_.size() < former) pushes_.Add({.after = apart}, data_);
}

void WaitingRoom::Tick() {
  const Clock::time_point now = Clock::now();
  if (!called_.empty() && now >= called_.front().comesAt) SeatNextCalled();
  if (!meta_.startRoomManually) KeepPlaces();
  // While a player's connection is lost, computer players leave the last seat free: a full table begins its game, which
  // would then have to wait for that player.
  const std::size_t kept = Expected() + (missing_.empty() ? 0 : 1);
  const bool hasPlace = players_.size() + kept < static_cast<std::size_t>(meta_.playersCount);
  if (!TakesComputerPlayers() || !hasPlace || Persons() == 0 || now < nextComputerPlayer_) return;
  if (IsAwaiting() && !HasWaitedEnough()) return;
  if (auto player = NextComputerPlayer()) {
    players_.push_back(std::move(*player));
    pushes_.Add({.after = apart}, data_);
    nextComputerPlayer_ = now + std::chrono::duration_cast<Clock::duration>(Seconds(random_.Range(1.0f, 2.0f)));
  }
}

models::PlayerPositionType WaitingRoom::Teams(const models::List<RoomOnlinePlayer>& seats) const {
  const auto placeOf = [&](const std::string& player) {
    return std::ranges::find(seats, player, &RoomOnlinePlayer::playerId) - seats.begin();
  };
  std::optional<models::PlayerPositionType> withResident;
  for (const Companions::Hosts& hosts : {std::cref(hosts_), std::cref(house_.companions->LastHosts())}) {
    for (std::ptrdiff_t guest = 0; guest < std::ssize(seats); ++guest) {
      const RoomOnlinePlayer& player = seats[static_cast<std::size_t>(guest)];
      const auto invited = hosts.find(player.playerId);
      const auto host = invited == hosts.end() ? std::ssize(seats) : placeOf(invited->second);
      if (host == std::ssize(seats)) continue;  // skips players whom nobody at this table has invited
      // How the seats are divided into teams so that a friend is the partner of the player who has invited them. In the
      // first way seats 0 and 1 are partners, and 2 and 3; in the second 0 and 2; in the third 0 and 3.
      const auto pattern = static_cast<models::PlayerPositionType>(guest ^ host);
      if (!IsResident(player)) return pattern;
      withResident = withResident.value_or(pattern);
    }
  }
  return withResident.value_or(models::PlayerPositionType::TypeTwo);
}

bool WaitingRoom::IsComplete() const {
  return players_.size() == static_cast<std::size_t>(meta_.playersCount) && Persons() > 0 && Expected() == 0 &&
         missing_.empty();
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
