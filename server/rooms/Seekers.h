#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/Clock.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// Answers players who look for rooms. A player who finds no free seat makes a table of their own. If friends look at
// the same moment, only the first one is told to make a table; the others get their answer when it exists, so that they
// all meet there.
class Seekers {
 public:
  using Search = net::FindRoomsRequestPacket;
  // A function that sends a player the rooms that were found for them; it returns false when none of these rooms waits
  // for the player.
  using Answer = std::function<bool(const std::string& player, const Search& search)>;

  explicit Seekers(Answer answer) : answer_(std::move(answer)) {}

  // Whether a search is for a seat, and not for a list of tables; the latter also asks whether tables take spectators.
  static bool LooksForSeat(const Search& search);
  void Ask(const std::string& player, const Search& search);
  // Called when the player has got a seat, so that nobody waits for their table any more.
  void Settle(const std::string& player);
  // Forgets what the player was looking for, since they have lost their connection or come with a new one.
  void Forget(const std::string& player);
  // Answers the players who have waited long enough, or whose table exists now. Called regularly.
  void Tick();

 private:
  struct Wish {
    Search search;
    Clock::time_point until;
    bool hasWaited = false;  // whether this player has already waited in vain for a table that somebody else was making
  };
  void AnswerSeeker(const std::string& player, const Search& search, bool hasWaited = false);
  // Whether a player is making a table that fits this search. With `hasWaited`, only players count who have themselves
  // waited in vain for somebody else's table.
  bool IsBeingMade(const Search& search, bool hasWaited = false) const;
  // Notes that a player who was expected to make a table makes none after all.
  void GiveUp(const std::string& player);
  // Answers a player's waiting requests. Clients match answers to requests by their order, so each request gets one.
  void AnswerWaiting(const std::string& player);

  const Answer answer_;
  std::map<std::string, Wish> waiting_;
  // Players who found no table and may be making one now, with what they were looking for.
  std::map<std::string, Wish> making_;
  // How often others have waited in vain for each player, who then made no table. After a few times nobody waits for
  // that player until they have had a seat somewhere: somebody who only looks at the list of tables would hold up all
  // others. A single time has no effect, so that players who change their mind once still meet a friend who starts
  // together with them.
  std::map<std::string, int> inVain_;
};

}  // namespace veloria::server
