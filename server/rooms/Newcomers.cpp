#include "server/rooms/Newcomers.h"

#include <algorithm>

namespace veloria::server {

namespace {

// So many people may enter a room at the same time, and then one more after each pause.
constexpr int mostAtOnce = 20;
constexpr std::chrono::seconds pause{3};
constexpr std::chrono::seconds isRemembered = mostAtOnce * pause;
// Whoever stays for this long takes nobody's place. That is longer than newcomers may stay who never say who they are.
constexpr std::chrono::seconds shortVisit{11};
constexpr int visitsOfGuests = 5;

}  // namespace

bool Newcomers::Visit::IsShort() const { return leftAt.value_or(Clock::now()) < since + shortVisit; }

bool Newcomers::HasPlaceFor(const std::string& player, int more) const {
  if (invited_.contains(player)) return true;
  // Each short visit takes one place, and each pause frees one again.
  double taken = 0;
  Clock::time_point last;
  const auto passUntil = [&](Clock::time_point time) {
    taken = std::max(0.0, taken - std::chrono::duration<double>(time - last) / pause);
    last = time;
  };
  for (const Visit& visit : visits_) {
    if (!visit.IsShort()) continue;
    passUntil(visit.since);
    ++taken;
  }
  passUntil(Clock::now());
  const bool wasHere = std::ranges::find(visits_, player, &Visit::player) != visits_.end();
  return taken + 1 <= (wasHere ? mostAtOnce / 2 : mostAtOnce) + more;
}

void Newcomers::Enter(const std::string& player) {
  if (const auto guest = invited_.find(player); guest != invited_.end()) {
    if (--guest->second == 0) invited_.erase(guest);
    return;
  }
  const Clock::time_point now = Clock::now();
  std::erase_if(visits_, [now](const Visit& visit) { return now >= visit.since + isRemembered; });
  visits_.push_back({player, now, {}});
}

void Newcomers::Leave(const std::string& player) {
  for (Visit& visit : visits_) {
    if (visit.player == player && !visit.leftAt) visit.leftAt = Clock::now();
  }
}

void Newcomers::Invite(const std::string& player) { invited_[player] = visitsOfGuests; }

}  // namespace veloria::server
