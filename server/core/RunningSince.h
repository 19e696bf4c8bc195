#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Stores for the players since when the server has been running, in milliseconds since 1970. Some rooms end with the
// server; a game whose room is gone then refunds what its player had paid there before this time. Players whose room
// goes on keep the former time. So do all who had no room when the server stopped in an orderly way.
class RunningSince {
 public:
  explicit RunningSince(Database& store);

  // Notes that the server has started. The rooms of the first players go on, and those of the others are lost. After a
  // crash everybody else counts as having lost a room, too, since a room of the last moment may not have been kept.
  void Begin(const std::vector<std::string>& goOn, const std::vector<std::string>& haveLost);
  // Notes an orderly end, with which these players lose their rooms.
  void End(const std::vector<std::string>& haveLost);

  std::int64_t For(const std::string& player) const;

 private:
  void NoteLoss(const std::vector<std::string>& players);
  void Note(const std::string& player, std::int64_t since);

  Database& store_;
  std::int64_t since_ = 0;  // for all players who have no time of their own
  bool hasCrashed_ = false;
};

}  // namespace veloria::server
