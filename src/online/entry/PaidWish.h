#pragma once

#include <string>

#include "analytics/GameAnalyticsUtil.h"

namespace veloria {

// Tickets that a player pays in a room for a wish that it may never hear: more time for his talk, or a spectator's
// guess. Until the wish is settled, a note on this device brings them back at the next start.
class PaidWish {
 public:
  static const PaidWish extraTime, prediction;

  // Call it before the wish is sent. `endsAt` is the end of a talk that is to last longer.
  void Pay(int tickets, const std::string& roomId, std::int64_t endsAt = 0) const;
  bool IsOpen() const { return Read().tickets > 0; }
  void Settle() const;
  // Opens a settled wish again: it may have been said into a silent link.
  void Doubt(int tickets) const;
  // Gives back what is noted, or what was paid for a settled wish that the room hasn't taken after all.
  void Return() const { Return(Read().tickets, Read().roomId); }
  void Return(int tickets, const std::string& roomId) const;
  // What the room says of its end: a later one settles the wish. `isAnswered` when it can't have missed it any more.
  void Follow(const std::string& roomId, std::int64_t endsAt, bool isAnswered) const;

 private:
  struct Note {
    int tickets = 0;
    std::string roomId = "null";
    std::int64_t endsAt = 0;
  };
  constexpr PaidWish(const char* key, const char* sink, const char* reported)
      : key_(key), sink_(sink), reported_(reported) {}
  Note Read() const;
  void Report(FlowType flow, int tickets, const std::string& roomId) const;

  const char* key_;  // of the note: "TICKETS ROOM END", or the tickets alone
  const char* sink_;
  const char* reported_;  // to analytics; null: not
};

}  // namespace veloria
