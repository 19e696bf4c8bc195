#include "server/games/waiting/Seats.h"

namespace veloria::server {

using models::RoomOnlinePlayer;

namespace {

constexpr std::chrono::seconds introductionTakes{10}, lateIntroductionTakes{1};

// An empty id stands for everybody who reads the chat, and keeps no seat.
std::size_t CountNamed(const std::set<std::string>& awaited) { return awaited.size() - awaited.count({}); }

}  // namespace

std::size_t Seats::Free() const {
  const std::size_t taken = TakenOrKept();
  return !HasAnybodyWaitedEnough() && taken < table_.Size() ? table_.Size() - taken : 0;
}

bool Seats::HaveOneFor(const std::string& player) const {
  return Free() > 0 || (!HasAnybodyWaitedEnough() && guests_.Awaited().contains(player) && Taken() < table_.Size());
}

std::size_t Seats::KeptForFriends() const { return HasAnybodyWaitedEnough() ? 0 : CountNamed(guests_.Awaited()); }

std::size_t Seats::KeptForEntering() const {
  // Once somebody has waited for a while at an open table, a seat is only kept for a moment for strangers who have yet
  // to say who they are. Otherwise people who never say it could keep the game from beginning.
  const bool isLate = table_.IsOpen() && LongestWait() >= strangersAreAwaited;
  const bool hasWaitedEnough = HasAnybodyWaitedEnough();
  const auto isEntering = [&](const auto& entry) {
    const auto& [player, since] = entry;
    if (Clock::now() >= since + introductionTakes || Find(table_.players, player)) return false;
    if (Clock::now() < since + lateIntroductionTakes || !isLate) return true;
    return !hasWaitedEnough && (guests_.IsInvited(player) || guests_.BelongsHere(player));
  };
  return static_cast<std::size_t>(std::ranges::count_if(here_.Since(), isEntering));
}

std::size_t Seats::Taken() const {
  return table_.players.size() - table_.FillingIn() + KeptForEntering() + residents_.Coming();
}

std::size_t Seats::TakenOrKept() const {
  // A clan's duel isn't kept for whoever may want to play on. Otherwise another member would wait alone at a table of
  // their own, perhaps for ever.
  return Taken() + (table_.isForClan ? CountNamed(guests_.Invited()) : KeptForFriends());
}

bool Seats::HasAnybodyWaitedEnough() const {
  // A clan's table goes on waiting while no resident of the clan is free, since it would only close to its members.
  const bool isClanFilled = !residents_.ClanMate().empty() || table_.FillingIn() > 0 || residents_.Coming() > 0;
  const bool isFilled = table_.isForClan ? isClanFilled : table_.TakesComputerPlayers();
  return table_.IsOpen() && isFilled && LongestWait() >= longestPatience;
}

Seconds Seats::LongestWait() const {
  const Clock::time_point now = Clock::now();
  Clock::time_point first = now;
  for (const auto& [player, since] : here_.Since()) {
    if (since < first && !guests_.WaitsForLink(player)) first = since;
  }
  return now - first;
}

bool Seats::Take(RoomOnlinePlayer newcomer, Order order) {
  if (Taken() >= table_.Size()) return false;
  const bool wasFull = table_.IsFull();
  if (wasFull) {
    // The leaving of whoever fills in is sent as an event of its own, since clients can show that somebody has left or
    // that somebody has come, but not both at once.
    RemoveLast(models::IsFillingIn);
    table_.Show();
  }
  Enlist(std::move(newcomer), order);
  PutLeaderFirst();
  wasFull ? table_.pushes.Add({.after = apart}, table_.data) : table_.Show();
  return true;
}

void Seats::Enlist(RoomOnlinePlayer player, Order order) {
  player.playerType = models::OnlinePlayerType::Player;
  player.playerState = models::OnlinePlayerState::Synced;
  player.firstJoinOrder = Next(order);
  table_.players.push_back(std::move(player));
}

std::uint8_t Seats::Next(Order order) const {
  int next = order.first;
  for (const RoomOnlinePlayer& other : table_.players) {
    if (other.firstJoinOrder < order.end) next = std::max(next, other.firstJoinOrder + 1);
  }
  return static_cast<std::uint8_t>(std::min(next, order.end - 1));
}

void Seats::FreeForFriends() {
  const std::size_t former = table_.players.size();
  // Whoever enters the room gets such a seat only when they say who they are.
  const std::size_t others = Taken() - KeptForEntering() + KeptForFriends();
  for (std::size_t left = table_.FillingIn(); left > 0 && left + others > table_.Size(); --left) {
    RemoveLast(models::IsFillingIn);
  }
  if (!here_.OpenLinks().empty()) {
    const auto called = static_cast<std::size_t>(std::ranges::count_if(table_.players, models::IsResident));
    for (std::size_t left = 0; left < called && others > table_.Size() + left; ++left) RemoveLast(models::IsResident);
  }
  if (table_.players.size() < former) table_.Show();
}

void Seats::RemoveLast(bool (*leaves)(const RoomOnlinePlayer& player)) {
  const auto last = std::find_if(table_.players.rbegin(), table_.players.rend(), leaves);
  table_.players.erase(std::next(last).base());
}

bool Seats::Leave(const std::string& player) {
  if (std::erase_if(table_.players, [&](const auto& one) { return one.playerId == player; }) == 0) return false;
  PutLeaderFirst();
  table_.Show();
  return true;
}

void Seats::PutLeaderFirst() {
  const auto leader = std::ranges::min_element(table_.players, {}, &RoomOnlinePlayer::firstJoinOrder);
  if (leader == table_.players.end() || !IsPerson(*leader)) return;
  leader->firstJoinOrder = 1;
  std::rotate(table_.players.begin(), leader, std::next(leader));
}

}  // namespace veloria::server
