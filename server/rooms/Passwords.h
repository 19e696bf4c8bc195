#pragma once

#include <chrono>
#include <map>
#include <string>

namespace veloria::server {

using Properties = std::map<std::string, std::string>;

// The password that a room's creator packed into its records; empty for an open room.
std::string PasswordIn(const Properties& properties);

// Whether it may stand in this property. Nobody outside may compare with that: he could try one password after the
// other.
bool MayHoldPassword(const std::string& property);

// The properties as those outside may see them: that there is a password, but not which.
Properties WithoutPassword(Properties properties);

// The wrong passwords that a locked room has heard in this minute, from whomever: accounts are free, so a limit for
// each player would stop nobody who tries them all.
class WrongPasswords {
 public:
  void Add();
  // The room takes none any more until the minute ends.
  bool AreTooMany() const;

 private:
  std::chrono::minutes minute_{};
  int count_ = 0;
};

}  // namespace veloria::server
