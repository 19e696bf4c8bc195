#include "server/core/Presence.h"

#include <algorithm>

namespace veloria::server {

namespace {

// How long a game may be silent before its player counts as gone: two lost requests are no absence.
constexpr std::chrono::seconds leastPatience{15};
// A browser lets a page in the background ask only once a minute. Its player still hears a call.
constexpr std::chrono::seconds longestPause{62}, delay{10};

}  // namespace

void Presence::Note(const std::string& player) {
  const Clock::time_point now = Clock::now();
  const std::lock_guard lock(mutex_);
  const auto [last, isFirst] = last_.try_emplace(player, Sign{.at = now});
  if (!isFirst) last->second = {.at = now, .pause = now - last->second.at};
}

bool Presence::IsHere(const std::string& player) const {
  const Clock::time_point now = Clock::now();
  if (now < begin_ + leastPatience) return true;
  const std::lock_guard lock(mutex_);
  const auto last = last_.find(player);
  if (last == last_.end()) return false;
  const Clock::duration pause = std::min<Clock::duration>(last->second.pause, longestPause);
  return now < last->second.at + std::max<Clock::duration>(pause + delay, leastPatience);
}

}  // namespace veloria::server
