#include "server/rooms/Companions.h"

#include <algorithm>

namespace veloria::server {

namespace {

constexpr std::size_t mostHosts = 10'000;
// How long a table waits for a friend who still looks at the result of the last game, and how long for one who has
// closed it. That may take a while, since windows with the player's new level or prizes come first.
constexpr std::chrono::seconds resultIsRead{25}, wayToNextTable{14};
// For how many minutes after a player has closed the result of a game their friends from that game are still brought to
// the same table.
constexpr std::chrono::minutes companionshipLasts{10};

}  // namespace

bool Companions::Result::IsOld() const { return closedAt && Clock::now() > *closedAt + companionshipLasts; }

bool Companions::Result::IsAwaited(Clock::time_point since) const {
  return !hasArrived && Clock::now() < (closedAt ? *closedAt + wayToNextTable : since + resultIsRead);
}

void Companions::Call(const std::string& host, const std::string& friendId) {
  if (hosts_.size() >= mostHosts) hosts_.clear();
  hosts_[friendId] = host;
}

std::string Companions::HostOf(const std::string& player) const {
  const auto host = hosts_.find(player);
  return host == hosts_.end() ? std::string() : host->second;
}

bool Companions::AreCompanions(const std::string& one, const std::string& other) const {
  const std::string host = HostOf(one), otherHost = HostOf(other);
  return host == other || otherHost == one || (!host.empty() && host == otherHost);
}

void Companions::ShowResult(const std::vector<std::string>& players, const std::string& map,
                            const AreFriends& areFriends) {
  std::erase_if(results_, [](const auto& entry) { return entry.second.IsOld(); });
  for (const std::string& player : players) {
    Result& result = results_[player] = {.map = map};
    for (const std::string& other : players) {
      if (other == player) continue;
      if (AreCompanions(player, other) || areFriends(player, other)) result.friends.insert(other);
    }
  }
}

void Companions::SetLooking(const std::string& player, bool isLooking) {
  const auto result = results_.find(player);
  if (result == results_.end()) return;
  // A player whose connection is lost is removed from the room some time later, which doesn't start the time anew.
  auto& closedAt = result->second.closedAt;
  closedAt = isLooking ? std::nullopt : std::optional(closedAt.value_or(Clock::now()));
}

void Companions::Arrive(const std::string& player) {
  if (const auto result = results_.find(player); result != results_.end()) result->second.hasArrived = true;
}

std::set<std::string> Companions::Of(const std::string& player, const std::string& map) const {
  const auto result = results_.find(player);
  const bool isKnown = result != results_.end() && result->second.map == map && !result->second.IsOld();
  return isKnown ? result->second.friends : std::set<std::string>();
}

std::set<std::string> Companions::ComingTo(const std::string& player, const std::string& map,
                                           Clock::time_point since) const {
  std::set<std::string> coming = Of(player, map);
  std::erase_if(coming, [&](const std::string& friendId) {
    const auto result = results_.find(friendId);
    if (result == results_.end() || !result->second.IsAwaited(since)) return true;
    // A friend who has played with others since then doesn't come from this player's last game.
    return !result->second.friends.contains(player);
  });
  return coming;
}

}  // namespace veloria::server
