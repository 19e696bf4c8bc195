/*
 * Hands out one shared set of hooks, empty until somebody assigns them.
 */
#include "server/games/ClanDuels.h"

namespace veloria::server {

ClanDuels& TheClanDuels() {
  static ClanDuels duels;
  return duels;
}

}  // namespace veloria::server
