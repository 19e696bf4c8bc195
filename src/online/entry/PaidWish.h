#pragma once

#include <string>

#include "analytics/GameAnalyticsUtil.h"

namespace veloria {

// Tickets that a player pays in a room for a wish of which the room may never hear: more time for their talk, or a
// spectator's guess. Until the wish is settled, a note on this device brings the tickets back at the next start.
class PaidWish {
 public:
  static const PaidWish extraTime, prediction;

  // Pays for a wish and notes it; call this before the wish is sent. `endsAt` is the end of a talk that is to last
  // longer.
  void Pay(int tickets, const std::string& roomId, std::int64_t endsAt = 0) const;
  bool IsOpen() const { return Read().tickets > 0; }
  void Settle() const;
  // Treats a settled wish as open again, since it may have been sent over a link that was already silent.
  void Doubt(int tickets) const;
  // Gives back the tickets that are noted, or those that were paid for a settled wish which the room hasn't taken after
  // all.
  void Return() const { Return(Read().tickets, Read().roomId); }
  void Return(int tickets, const std::string& roomId) const;
  // Compares the wish with the end that the room tells: a later end settles the wish. `isAnswered` says that the room
  // must have heard the wish by now.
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

  const char* key_;  // the name of the note, which reads "TICKETS ROOM END", or only names the tickets
  const char* sink_;
  const char* reported_;  // the name under which analytics hears of the tickets; null if it doesn't
};

}  // namespace veloria
