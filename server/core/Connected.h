#pragma once

#include <string>
#include <vector>

namespace veloria::server {

// What the data of players and clans need from the servers to which players stay connected.
class Connected {
 public:
  virtual ~Connected() = default;

  // Closes a player's connections a moment later. They can come back with a token that is still valid.
  virtual void SignOut(const std::string& player) = 0;
  // Removes from the rooms what the player of a deleted account has said. This happens a moment later, on the rooms'
  // thread.
  virtual void Forget(const std::string& player) = 0;
  // Takes a player out of a chat channel that they may no longer use. This happens a moment later, on the chat's
  // thread.
  virtual void Exclude(const std::string& player, const std::string& channel) = 0;
  // Returns those of the named rooms that an invited player can't join any more, since they are gone, full or already
  // playing. Returns none when it takes too long to find out.
  virtual std::vector<std::string> ClosedTo(const std::string& player, const std::vector<std::string>& rooms) = 0;
};

}  // namespace veloria::server
