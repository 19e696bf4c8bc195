#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "base/Clock.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// Answers players who are looking for a table. If there is no free seat, the player's game is told to make a new table.
// When several friends look at the same moment, only the first one is told so; the others wait for that table and then
// join it.
class Seekers {
 public:
  using Search = net::FindRoomsRequestPacket;
  // A function that sends a player the rooms that match their search. It returns whether any of these rooms is waiting
  // for players.
  using Answer = std::function<bool(const std::string& player, const Search& search)>;

  explicit Seekers(Answer answer) : answer_(std::move(answer)) {}

  // Whether the player is searching for a seat in a game. Otherwise they only want to see a list of tables.
  static bool LooksForSeat(const Search& search);
  void Ask(const std::string& player, const Search& search);
  // Whether the player has looked for a seat since they last got one.
  bool HasAsked(const std::string& player) const { return asked_.contains(player); }
  // Called when the player has got a seat, so that nobody waits for their table any more.
  void OnSeated(const std::string& player);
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
  // Whether another player is making a table that fits this search. With `hasWaited`, only players count who have
  // waited in vain for somebody else's table before.
  bool IsBeingMade(const Search& search, bool hasWaited = false) const;
  // Notes that a player has not made the table for which others were waiting.
  void NoteNotMade(const std::string& player);
  // Answers a player's waiting requests. Clients match answers to requests by their order, so each request gets one.
  void AnswerWaiting(const std::string& player);

  const Answer answer_;
  std::set<std::string> asked_;
  std::map<std::string, Wish> waiting_;
  // Players who found no table and may be making one now, with what they were looking for.
  std::map<std::string, Wish> making_;
  // How often others have waited for a table that this player then didn't make. After a few times nobody waits for them
  // any more, until they take a seat somewhere: a player who only browses the list of tables would otherwise delay
  // everybody.
  std::map<std::string, int> inVain_;
};

}  // namespace veloria::server
