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

  void Ask(const std::string& player, const Search& search);
  // He has a seat now, or looks for something else.
  void Settle(const std::string& player);
  // His link is another one, or none.
  void Forget(const std::string& player);
  // Answers whoever need not wait any more.
  void Tick();

 private:
  struct Wish {
    Search search;
    Clock::time_point until;
  };
  void AnswerSeeker(const std::string& player, const Search& search);
  bool IsBeingMade(const Search& search) const;

  const Answer answer_;
  std::map<std::string, Wish> waiting_;
  std::map<std::string, Wish> making_;  // who may be making what he hasn't found
};

}  // namespace veloria::server
