#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Stores for the players since when the server has been running, in milliseconds since 1970. Rooms end when the server
// stops; a game whose room is gone then refunds what its player had paid there before this time. After an orderly stop
// only players who had a seat in a room get the new time; all others keep the former one.
class RunningSince {
 public:
  explicit RunningSince(Database& store);

  // Notes that the server has started. Until it stops in an orderly way, all players count as having a seat in a room,
  // since after a crash nobody would know who had one.
  void Begin();
  void End(const std::vector<std::string>& seated);

  std::int64_t For(const std::string& player) const;

 private:
  Database& store_;
  std::int64_t since_ = 0;
};

}  // namespace veloria::server
