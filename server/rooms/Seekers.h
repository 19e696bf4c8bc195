#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/Clock.h"
#include "net/packets/Rooms.h"

namespace veloria::server {

// Answers those who look for rooms. Whoever finds no free seat makes a table of his own. So that friends who look at
// the same moment sit at one, the others get their answer when it stands.
class Seekers {
 public:
  using Search = net::FindRoomsRequestPacket;
  // Sends a player what he finds; false when nobody waits there for him.
  using Answer = std::function<bool(const std::string& player, const Search& search)>;

  explicit Seekers(Answer answer) : answer_(std::move(answer)) {}

  // Whether he wants to play. Lists of tables are asked for by whether these take spectators, too.
  static bool LooksForSeat(const Search& search);
  void Ask(const std::string& player, const Search& search);
  // He has a seat now.
  void Settle(const std::string& player);
  // His link is another one, or none.
  void Forget(const std::string& player);
  // Answers whoever need not wait any more.
  void Tick();

 private:
  struct Wish {
    Search search;
    Clock::time_point until;
    bool hasWaited = false;  // for somebody else's table
  };
  void AnswerSeeker(const std::string& player, const Search& search, bool hasWaited = false);
  // By anybody, or by somebody who has waited himself.
  bool IsBeingMade(const Search& search, bool hasWaited = false) const;
  // He makes no table.
  void GiveUp(const std::string& player);
  // Clients tell answers apart by their order, so each question gets one.
  void AnswerWaiting(const std::string& player);

  const Answer answer_;
  std::map<std::string, Wish> waiting_;
  std::map<std::string, Wish> making_;  // who may be making what he hasn't found
  // How often others waited for somebody who made none. After a few times nobody does until he sits somewhere: one who
  // only looks would hold up all others. Once is no harm, or who thinks better of it and then starts with a friend
  // would miss him.
  std::map<std::string, int> inVain_;
};

}  // namespace veloria::server
