/*
 * Ranks people by the number of their latest turn, and the lowest comes next.
 */
#include "server/rooms/PartnerTurns.h"

#include <algorithm>

namespace veloria::server {

namespace {

constexpr std::size_t mostPlayers = 10'000;

}  // namespace

std::string PartnerTurns::Next(const std::vector<std::string>& people) const {
  const auto lastTurn = [this](const std::string& player) {
    const auto last = last_.find(player);
    // Turns count from 1, so 0 ranks first.
    return last == last_.end() ? 0 : last->second;
  };
  // The first of equals wins, hence the backward walk; `people` mustn't be empty.
  return *std::ranges::min_element(people.rbegin(), people.rend(), {}, lastTurn);
}

void PartnerTurns::Note(const std::string& player) {
  if (last_.size() >= mostPlayers) last_.clear();
  last_[player] = ++count_;
}

}  // namespace veloria::server
