#include "server/rooms/Seekers.h"

#include <algorithm>
#include <tuple>

namespace veloria::server {

namespace {

constexpr std::chrono::seconds longestWait{2};

// Lists of tables are asked for by whether these take spectators, too.
bool IsForSeat(const Seekers::Search& search) {
  return search.properties && search.properties->contains("game_mode") && !search.properties->contains("have_visitor");
}

}  // namespace

void Seekers::Ask(const std::string& player, const Search& search) {
  Settle(player);
  if (!IsForSeat(search)) {
    answer_(player, search);
  } else if (IsBeingMade(search)) {
    waiting_[player] = {search, Clock::now() + longestWait};
  } else {
    AnswerSeeker(player, search);
  }
}

void Seekers::Settle(const std::string& player) {
  making_.erase(player);
  // Clients tell answers apart by their order, so each question gets one.
  if (const auto waiting = waiting_.extract(player)) answer_(player, waiting.mapped().search);
}

void Seekers::Forget(const std::string& player) {
  making_.erase(player);
  waiting_.erase(player);
}

void Seekers::Tick() {
  const Clock::time_point now = Clock::now();
  std::erase_if(making_, [&](const auto& entry) { return now >= entry.second.until; });
  for (auto next = waiting_.begin(); next != waiting_.end();) {
    if (now < next->second.until && IsBeingMade(next->second.search)) {
      ++next;
      continue;
    }
    const auto seeker = waiting_.extract(next++);
    AnswerSeeker(seeker.key(), seeker.mapped().search);
  }
}

void Seekers::AnswerSeeker(const std::string& player, const Search& search) {
  if (!answer_(player, search)) making_[player] = {search, Clock::now() + longestWait};
}

bool Seekers::IsBeingMade(const Search& search) const {
  const auto terms = [](const Search& of) { return std::tie(of.roomType, of.properties); };
  return std::ranges::any_of(making_, [&](const auto& entry) { return terms(entry.second.search) == terms(search); });
}

}  // namespace veloria::server
