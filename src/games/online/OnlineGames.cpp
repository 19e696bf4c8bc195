/*
 * Collects the games' join functions and runs them in the order of registration.
 */
#include "games/online/OnlineGames.h"

#include <vector>

namespace veloria {

namespace {

std::vector<OnlineGames::Join>& Joins() {
  // Created on first use, so that static initializers in other files can already register.
  static std::vector<OnlineGames::Join> joins;
  return joins;
}

}  // namespace

bool OnlineGames::Register(Join join) {
  Joins().push_back(join);
  return true;
}

void OnlineGames::JoinAll(Online& online) {
  for (const Join join : Joins()) join(online);
}

}  // namespace veloria
