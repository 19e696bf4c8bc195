#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

// Remembers friends who have come to a table by an invitation. They are partners at the next table, too, and it waits
// for a friend who still looks at the last result.
class Companions {
 public:
  using Hosts = std::map<std::string, std::string>;

  // Notes whose invitation has last brought a friend to a table.
  void Call(const std::string& host, const std::string& friendId);
  const Hosts& LastHosts() const { return hosts_; }

  // Notes that the game of these players on this map is over, and that they now look at its result.
  void ShowResult(const std::vector<std::string>& players, const std::string& map);
  // Notes whether a player looks at the result of their last game: they stop when they close it or lose their
  // connection, and look again when they are back.
  void SetLooking(const std::string& player, bool isLooking);
  // Lists the friends with whom a player has played their last game, if that was on this map.
  std::vector<std::string> Of(const std::string& player, const std::string& map) const;
  // Whether a friend still looks at the result of the game that they have played with this player.
  bool IsLooking(const std::string& friendId, const std::string& player) const;
  // Until when a table waits for a friend who has closed the last result after the table began to wait; none while they
  // still look at it.
  std::optional<Clock::time_point> ArrivesUntil(const std::string& player, Clock::time_point awaitedSince) const;
  // Forgets a player's last game, since a friend has invited them anew and they will answer for themselves.
  void Forget(const std::string& player) { results_.erase(player); }

 private:
  bool AreCompanions(const std::string& one, const std::string& other) const;

  struct Result {
    std::string map;
    std::vector<std::string> friends;
    std::optional<Clock::time_point> closedAt;
    bool IsOld() const;
  };
  Hosts hosts_;  // the player who has invited each friend, by the friend's id
  // The last game of each player who looks at its result, or has just closed it.
  std::map<std::string, Result> results_;
};

}  // namespace veloria::server
