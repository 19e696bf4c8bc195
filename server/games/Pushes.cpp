#include "server/games/Pushes.h"

namespace veloria::server {

// For how long the end of a game waits for the disk, which may be full.
static constexpr std::chrono::seconds longestWaitForDisk{2};

void Pushes::Add(Pace pace, Properties records) {
  waiting_.push_back({std::move(records), pace});
  room_.NoteChange();
  Tick();
}

void Pushes::AddNewest(Properties::value_type record) {
  constexpr std::size_t many = 8;
  const auto last = std::find_if(waiting_.rbegin(), waiting_.rend(), [&](const Push& push) {
    return push.records.size() == 1 && push.records.contains(record.first);
  });
  if (waiting_.size() < many || last == waiting_.rend()) return Add({.after = apart}, Properties{std::move(record)});
  last->records = {std::move(record)};
}

void Pushes::WhenShown(std::function<void()> action) {
  waiting_.push_back({.pace = {.waits = true}, .action = std::move(action)});
  Tick();
}

bool Pushes::IsGameAhead() const {
  return std::ranges::any_of(waiting_, [](const Push& push) {
    const bool isOfGame = push.records.contains(models::propertyOf<models::RoomRoundData>) ||
                          push.records.contains(models::propertyOf<models::ludo::RoomDynamicData>);
    return isOfGame && push.pace.isAnnounced;
  });
}

void Pushes::CatchUp() { shown_ = std::min(shown_, Clock::now() + last_); }

bool Pushes::IsKept() {
  if (!kept_.valid()) {
    kept_ = room_.KeepNow();
    isKeptSince_ = Clock::now();
  }
  const bool isSafe = kept_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  if (!isSafe && Clock::now() < isKeptSince_ + longestWaitForDisk) return false;
  kept_ = {};
  return true;
}

void Pushes::Tick() {
  while (!waiting_.empty()) {
    const Clock::time_point now = Clock::now();
    const Pace pace = waiting_.front().pace;
    if (now < sentAt_ + std::chrono::duration_cast<Clock::duration>(pace.after) || (pace.waits && now < shown_)) return;
    if (pace.isFinal && !IsKept()) return;
    const Push push = std::move(waiting_.front());
    waiting_.pop_front();
    if (push.action) {
      push.action();
      continue;
    }
    sentAt_ = now;
    // A player's time for a move begins when their game has shown the last change at the table. Changes that take no
    // time to show don't make it begin anew.
    if (pace.shows > Seconds(0)) {
      last_ = std::chrono::duration_cast<Clock::duration>(pace.shows);
      shown_ = std::max(now, shown_) + last_;
      foreseen_ = pace.foreseen;
    }
    room_.SetProperties(room_.Id(), push.records, pace.isAnnounced);
  }
}

}  // namespace veloria::server
