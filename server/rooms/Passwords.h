#pragma once

#include <chrono>
#include <map>
#include <string>

namespace veloria::server {

class Keeper;

using Properties = std::map<std::string, std::string>;

// Whether this property of a room may contain the room's password, or cards that lie face down. Players can't search
// for rooms by such a property, since they could find out the secret by trying one value after the other.
bool MayHoldSecret(const std::string& property);

// A room's records as players outside the room see them: they show that the room has a password, but not the password
// itself.
struct ShownRecords {
  Properties records;
  std::string password;  // the room's password, which was removed from `records`; empty for a room without one
};
ShownRecords HidePassword(const Properties& properties);

// Counts the wrong passwords that were tried at a locked room today, for each player and for all together. One limit
// alone wouldn't do: somebody could try all passwords with many free accounts, or lock everybody else out.
class WrongPasswords {
 public:
  // Counts an attempt to join a locked room, and returns whether the player may come in. With too many wrong passwords
  // even the right one no longer helps.
  bool CountAttempt(const std::string& player, bool isRight);
  void Keep(Keeper& keeper);

 private:
  std::chrono::days day_{};
  int count_ = 0;
  std::map<std::string, int> counts_;  // how many wrong passwords each player has tried at this room today
};

}  // namespace veloria::server
