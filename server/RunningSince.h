#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

// Since when the services run, in milliseconds since 1970 by the clock of the rooms. Rooms end with them: a game whose
// room is gone gives back what was paid there before. So an orderly end counts only for those who had a seat then, and
// for all others the next start goes on with the former time.
class RunningSince {
 public:
  explicit RunningSince(Database& store);

  // The services are up. If they are killed, nobody knows who had a seat, and all are taken to have had one.
  void Begin();
  void End(const std::vector<std::string>& seated);

  std::int64_t For(const std::string& player) const;

 private:
  Database& store_;
  std::int64_t since_ = 0;
};

}  // namespace veloria::server
