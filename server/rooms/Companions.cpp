#include "server/rooms/Companions.h"

#include <algorithm>

namespace veloria::server {

namespace {

constexpr std::size_t mostHosts = 10'000;
// How many seconds a table waits for a friend who has closed the result of the last game, but hasn't joined the next
// one yet.
constexpr std::chrono::seconds wayToNextTable{12};
// For how many minutes after a player has closed the result of a game their friends from that game are still brought to
// the same table.
constexpr std::chrono::minutes companionshipLasts{10};

}  // namespace

bool Companions::Result::IsOld() const { return closedAt && Clock::now() > *closedAt + companionshipLasts; }

void Companions::Call(const std::string& host, const std::string& friendId) {
  if (hosts_.size() >= mostHosts) hosts_.clear();
  hosts_[friendId] = host;
}

bool Companions::AreCompanions(const std::string& one, const std::string& other) const {
  const auto hostOf = [this](const std::string& player) {
    const auto host = hosts_.find(player);
    return host == hosts_.end() ? std::string() : host->second;
  };
  const std::string host = hostOf(one), otherHost = hostOf(other);
  return host == other || otherHost == one || (!host.empty() && host == otherHost);
}

void Companions::ShowResult(const std::vector<std::string>& players, const std::string& map) {
  std::erase_if(results_, [](const auto& entry) { return entry.second.IsOld(); });
  for (const std::string& player : players) {
    std::vector<std::string> friends;
    std::ranges::copy_if(players, std::back_inserter(friends),
                         [&](const std::string& other) { return other != player && AreCompanions(player, other); });
    results_[player] = {.map = map, .friends = std::move(friends)};
  }
}

void Companions::Follow(const std::string& player, const std::string& host) {
  const auto result = results_.find(player);
  if (result == results_.end()) return;
  const std::vector<std::string>& friends = result->second.friends;
  if (std::ranges::find(friends, host) == friends.end()) results_.erase(result);
}

void Companions::SetLooking(const std::string& player, bool isLooking) {
  const auto result = results_.find(player);
  if (result == results_.end()) return;
  result->second.closedAt = isLooking ? std::nullopt : std::optional(Clock::now());
}

std::vector<std::string> Companions::Of(const std::string& player, const std::string& map) const {
  const auto result = results_.find(player);
  const bool isKnown = result != results_.end() && result->second.map == map && !result->second.IsOld();
  return isKnown ? result->second.friends : std::vector<std::string>();
}

bool Companions::IsLooking(const std::string& friendId, const std::string& player) const {
  const auto result = results_.find(friendId);
  if (result == results_.end() || result->second.closedAt) return false;
  return std::ranges::find(result->second.friends, player) != result->second.friends.end();
}

std::optional<Clock::time_point> Companions::ArrivesUntil(const std::string& player,
                                                          Clock::time_point awaitedSince) const {
  const auto result = results_.find(player);
  const bool hasClosed = result != results_.end() && result->second.closedAt >= std::optional(awaitedSince);
  return hasClosed ? std::optional(*result->second.closedAt + wayToNextTable) : std::nullopt;
}

}  // namespace veloria::server
