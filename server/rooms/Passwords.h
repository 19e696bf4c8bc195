#pragma once

#include <chrono>
#include <map>
#include <string>

namespace veloria::server {

using Properties = std::map<std::string, std::string>;

// Whether a room's password may stand in this property. Nobody outside may compare with that: he could try one password
// after the other.
bool MayHoldPassword(const std::string& property);

// The records of a room in which its password may stand, as those outside may see them: that there is one, but not
// which.
struct ShownRecords {
  Properties records;
  std::string password;  // that was hidden; empty for an open room
};
ShownRecords HidePassword(const Properties& properties);

// The wrong passwords that a locked room has heard today. Accounts are free, so a limit for each player alone would
// stop nobody who tries them all; and one for all alone would let a single player keep everybody out.
class WrongPasswords {
 public:
  // Whether a player who has said a right or a wrong one comes in.
  bool Admit(const std::string& player, bool isRight);

 private:
  std::chrono::days day_{};
  int count_ = 0;
  std::map<std::string, int> counts_;  // by player
};

}  // namespace veloria::server
