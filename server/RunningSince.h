#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Knows since when the services have been running, in milliseconds since 1970 by the clock of the rooms. Rooms end with
// the services: if the room of a game is gone, the game gives back what was paid there before that time. So after an
// orderly end the new time only counts for players who had a seat at that moment; for all others the former time goes
// on.
class RunningSince {
 public:
  explicit RunningSince(Database& store);

  // Notes that the services have started. Should they be killed, nobody would know who had a seat in a room, so until
  // an orderly end everybody counts as having had one.
  void Begin();
  void End(const std::vector<std::string>& seated);

  std::int64_t For(const std::string& player) const;

 private:
  Database& store_;
  std::int64_t since_ = 0;
};

}  // namespace veloria::server
