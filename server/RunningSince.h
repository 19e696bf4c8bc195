#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Stores when the server was started, in milliseconds since 1970. Rooms end when the server stops, and a game whose
// room is gone refunds what was paid there before the latest start. So after an orderly stop, only players who had a
// seat in a room get the new starting time; for all others the former one stays.
class RunningSince {
 public:
  explicit RunningSince(Database& store);

  // Notes that the server has started. If it crashes, nobody knows who had a seat in a room, so until an orderly stop
  // all players count as having had one.
  void Begin();
  void End(const std::vector<std::string>& seated);

  std::int64_t For(const std::string& player) const;

 private:
  Database& store_;
  std::int64_t since_ = 0;
};

}  // namespace veloria::server
