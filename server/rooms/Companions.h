#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Clock.h"

namespace veloria::server {

// Remembers which players have come to a table by a friend's invitation. In their next game they are partners again,
// and the table waits for a friend who is still looking at the result of the last game.
class Companions {
 public:
  using Hosts = std::map<std::string, std::string>;

  // Notes whose invitation has last brought a friend to a table.
  void Call(const std::string& host, const std::string& friendId);
  const Hosts& LastHosts() const { return hosts_; }

  // Notes that these players have finished a game on this map (a kind of table), and now see its result on their
  // screens.
  void ShowResult(const std::vector<std::string>& players, const std::string& map);
  // Notes whether a player looks at the result of their last game: they stop when they close it or lose their
  // connection, and look again when they are back.
  void SetLooking(const std::string& player, bool isLooking);
  // Lists the friends with whom a player came to their last game by an invitation. The list is empty if that game
  // wasn't played on this map (a kind of table).
  std::vector<std::string> Of(const std::string& player, const std::string& map) const;
  // Whether a friend is still looking at the result of the last game that they played with this player.
  bool IsLooking(const std::string& friendId, const std::string& player) const;
  // Until when a table keeps a seat for a friend who is on the way from the last game. Returns nothing unless the
  // friend has closed the result of that game after `awaitedSince`, the time at which the table began to wait.
  std::optional<Clock::time_point> ArrivesUntil(const std::string& player, Clock::time_point awaitedSince) const;
  // Called when a player comes to a table by an invitation. If it isn't from a friend of their last game, the tables of
  // those friends no longer wait for them.
  void Follow(const std::string& player, const std::string& host);

 private:
  bool AreCompanions(const std::string& one, const std::string& other) const;

  struct Result {
    std::string map;
    std::vector<std::string> friends;
    std::optional<Clock::time_point> closedAt;
    bool IsOld() const;
  };
  Hosts hosts_;  // for each friend who was invited to a table, by their id: the player who has invited them
  // The last game of each player, with the friends with whom they came to it by an invitation.
  std::map<std::string, Result> results_;
};

}  // namespace veloria::server
