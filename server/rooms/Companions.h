#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

// Friends whom a call has brought to one table. They are partners at the next table, too, and it waits for a friend who
// still looks at the last result.
class Companions {
 public:
  using Hosts = std::map<std::string, std::string>;

  // Notes who has called a friend to a table last.
  void Call(const std::string& host, const std::string& friendId);
  const Hosts& LastHosts() const { return hosts_; }

  // The game of these players on this map is over.
  void ShowResult(const std::vector<std::string>& players, const std::string& map);
  // A player has closed the result or lost the link, or is back.
  void SetLooking(const std::string& player, bool isLooking);
  // With whom a player has played last, if that was on this map.
  std::vector<std::string> Of(const std::string& player, const std::string& map) const;
  // Whether one of them still looks at the result of that game.
  bool IsLooking(const std::string& friendId, const std::string& player) const;
  // Until when a table waits for a player who has closed the result since it began to; none while they look at it.
  std::optional<Clock::time_point> ArrivesUntil(const std::string& player, Clock::time_point awaitedSince) const;
  // A friend has called the player anew, who will answer for themselves.
  void Forget(const std::string& player) { results_.erase(player); }

 private:
  bool AreCompanions(const std::string& one, const std::string& other) const;

  struct Result {
    std::string map;
    std::vector<std::string> friends;
    std::optional<Clock::time_point> closedAt;
  };
  Hosts hosts_;                            // by the friend
  std::map<std::string, Result> results_;  // by the player who looks at it, or has just done so
};

}  // namespace veloria::server
