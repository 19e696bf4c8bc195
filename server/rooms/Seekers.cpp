#include "server/rooms/Seekers.h"

#include <algorithm>
#include <tuple>

namespace veloria::server {

namespace {

constexpr std::chrono::seconds longestWait{2};
constexpr int mostInVain = 3;

}  // namespace

bool Seekers::LooksForSeat(const Search& search) {
  return search.properties && search.properties->contains("game_mode") && !search.properties->contains("have_visitor");
}

void Seekers::Ask(const std::string& player, const Search& search) {
  NoteNotMade(player);
  AnswerWaiting(player);
  if (!LooksForSeat(search)) return void(answer_(player, search));
  asked_.insert(player);
  if (IsBeingMade(search)) {
    waiting_[player] = {search, Clock::now() + longestWait};
  } else {
    AnswerSeeker(player, search);
  }
}

void Seekers::OnSeated(const std::string& player) {
  asked_.erase(player);
  making_.erase(player);
  inVain_.erase(player);
  AnswerWaiting(player);
}

void Seekers::Forget(const std::string& player) {
  asked_.erase(player);
  NoteNotMade(player);
  waiting_.erase(player);
}

void Seekers::NoteNotMade(const std::string& player) {
  if (making_.erase(player)) ++inVain_[player];
}

void Seekers::AnswerWaiting(const std::string& player) {
  if (const auto waiting = waiting_.extract(player)) answer_(player, waiting.mapped().search);
}

void Seekers::Tick() {
  const Clock::time_point now = Clock::now();
  std::erase_if(making_, [&](const auto& entry) {
    const bool isLate = now >= entry.second.until;
    if (isLate) ++inVain_[entry.first];
    return isLate;
  });
  for (auto next = waiting_.begin(); next != waiting_.end();) {
    const auto& [search, until, _] = next->second;
    // A player who looks for a table waits while another player is making a suitable one. After a time limit they go on
    // waiting only if that other player has waited in vain before, too. So two friends who were both waiting for the
    // same stranger's table still meet at one table.
    if ((now < until && IsBeingMade(search)) || (now < until + longestWait && IsBeingMade(search, true))) {
      ++next;
      continue;
    }
    const auto seeker = waiting_.extract(next++);
    AnswerSeeker(seeker.key(), seeker.mapped().search, true);
  }
}

void Seekers::AnswerSeeker(const std::string& player, const Search& search, bool hasWaited) {
  if (answer_(player, search)) return;
  const auto inVain = inVain_.find(player);
  if (inVain != inVain_.end() && inVain->second >= mostInVain) return;
  making_[player] = {search, Clock::now() + longestWait, hasWaited};
}

bool Seekers::IsBeingMade(const Search& search, bool hasWaited) const {
  const auto terms = [](const Search& of) { return std::tie(of.roomType, of.properties); };
  return std::ranges::any_of(making_, [&](const auto& entry) {
    return terms(entry.second.search) == terms(search) && (entry.second.hasWaited || !hasWaited);
  });
}

}  // namespace veloria::server
