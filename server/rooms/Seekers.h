#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/Clock.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// Answers players who look for rooms. A player who finds no free seat makes a table of their own. So that friends who
// look at the same moment meet at one table, the others get their answer when that table exists.
class Seekers {
 public:
  using Search = net::FindRoomsRequestPacket;
  // Sends a player the rooms that are found; false when nobody waits there for them.
  using Answer = std::function<bool(const std::string& player, const Search& search)>;

  explicit Seekers(Answer answer) : answer_(std::move(answer)) {}

  // Whether the player wants to play. Requests for lists of tables also ask whether these take spectators.
  static bool LooksForSeat(const Search& search);
  void Ask(const std::string& player, const Search& search);
  // The player has a seat now.
  void Settle(const std::string& player);
  // The player has another link, or none.
  void Forget(const std::string& player);
  // Answers the players who need not wait any more.
  void Tick();

 private:
  struct Wish {
    Search search;
    Clock::time_point until;
    bool hasWaited = false;  // whether this player has waited for somebody else's table
  };
  void AnswerSeeker(const std::string& player, const Search& search, bool hasWaited = false);
  // Whether somebody is making such a table: anybody, or only players who have waited themselves.
  bool IsBeingMade(const Search& search, bool hasWaited = false) const;
  // The player makes no table.
  void GiveUp(const std::string& player);
  // Answers a player's waiting requests. Clients match answers to requests by their order, so each request gets one.
  void AnswerWaiting(const std::string& player);

  const Answer answer_;
  std::map<std::string, Wish> waiting_;
  std::map<std::string, Wish> making_;  // players who may be making the table that they haven't found
  // How often others waited for a player who then made no table. After a few times nobody waits for them until they
  // have a seat somewhere, since a player who only looks would hold up all others. One such time has no effect:
  // otherwise a player who changes their mind, and then starts together with a friend, would miss that friend.
  std::map<std::string, int> inVain_;
};

}  // namespace veloria::server
