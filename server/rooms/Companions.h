#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

// Remembers which players have come to a table by a friend's invitation. In their next game they are partners again,
// and its table waits for those of them who are still on their way.
class Companions {
 public:
  // Notes whose invitation has last brought a friend to a table.
  void Call(const std::string& host, const std::string& friendId);
  bool HasInvited(const std::string& host, const std::string& friendId) const { return HostOf(friendId) == host; }

  // Notes that these players have finished a game on this map (a kind of table), and now see its result on their
  // screens. Friends count as companions, even if nobody has invited them.
  using AreFriends = std::function<bool(const std::string& player, const std::string& other)>;
  void ShowResult(const std::vector<std::string>& players, const std::string& map, const AreFriends& areFriends);
  // Notes whether a player looks at the result of their last game: they stop when they close it or lose their
  // connection, and look again when they are back.
  void SetLooking(const std::string& player, bool isLooking);
  // Notes that a player has entered a room, so that no other table waits for them.
  void Arrive(const std::string& player);

  // Lists the companions with whom a player has played their last game. The list is empty if that game wasn't played on
  // this map (a kind of table).
  std::set<std::string> Of(const std::string& player, const std::string& map) const;
  // Lists those of these friends who may still be on their way from the last game to the table at which the player
  // waits since this time.
  std::set<std::string> ComingTo(const std::string& player, const std::string& map, Clock::time_point since) const;

 private:
  // The player who has last invited this one to a table; empty when there is none.
  std::string HostOf(const std::string& player) const;
  bool AreCompanions(const std::string& one, const std::string& other) const;

  struct Result {
    std::string map;
    std::set<std::string> friends;
    std::optional<Clock::time_point> closedAt;
    bool hasArrived = false;  // whether the player has entered a room since that game
    bool IsOld() const;
    bool IsAwaited(Clock::time_point since) const;
  };
  // For each friend who was invited to a table, by their id: the player who has invited them.
  std::map<std::string, std::string> hosts_;
  // The last game of each player, with their companions there.
  std::map<std::string, Result> results_;
};

}  // namespace veloria::server
