#pragma once

#include <chrono>
#include <map>
#include <string>

namespace veloria::server {

using Properties = std::map<std::string, std::string>;

// Whether a room's password may stand in this property. Searches can't compare with such a property: people outside
// could otherwise try one password after the other.
bool MayHoldPassword(const std::string& property);

// The records of a room as people outside may see them: they tell that the room has a password, but not which.
struct ShownRecords {
  Properties records;
  std::string password;  // the password that was removed from the records; empty for a room without one
};
ShownRecords HidePassword(const Properties& properties);

// The wrong passwords that were tried at a locked room today. Accounts are free, so a limit for each player alone would
// stop nobody who tries all passwords; and a single limit for all players would let one of them keep everybody out.
class WrongPasswords {
 public:
  // Counts an attempt to join a locked room, and returns whether the player may come in. With too many wrong passwords
  // even the right one no longer helps.
  bool Admit(const std::string& player, bool isRight);

 private:
  std::chrono::days day_{};
  int count_ = 0;
  std::map<std::string, int> counts_;  // the number of wrong passwords that each player has tried today
};

}  // namespace veloria::server
