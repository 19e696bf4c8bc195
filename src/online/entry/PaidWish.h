#pragma once

#include <string>

#include "analytics/GameAnalyticsUtil.h"

namespace veloria {

// Tickets that a player has paid for a request to a room: more time for their talk, or a spectator's guess. The room
// may never receive that request. Until it is confirmed, a note on this device makes sure that the tickets are refunded
// at the next start.
class PaidWish {
 public:
  static const PaidWish extraTime, prediction;

  // Takes the tickets for a request and stores a note about them; call this before the request is sent. `endsAt` is the
  // present end of a talk that is to last longer.
  void Pay(int tickets, const std::string& roomId, std::int64_t endsAt = 0) const;
  bool IsOpen() const { return Read().tickets > 0; }
  void Settle() const;
  // Marks a confirmed request as unconfirmed again, because it may have been sent over a broken connection.
  void Doubt(int tickets) const;
  // Refunds the tickets of the stored note, or those of a confirmed request that the room hasn't carried out after all.
  void Return() const { Return(Read().tickets, Read().roomId); }
  void Return(int tickets, const std::string& roomId) const;
  // Checks whether the room has prolonged the talk, as the player has paid for: a later end confirms the request.
  // `isAnswered` says that the room must have received the request by now.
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

  const char* key_;  // the preference that stores the paid tickets, as "TICKETS ROOM END" or only their number
  const char* sink_;
  const char* reported_;  // the name of this expense in the analytics; null if it isn't reported
};

}  // namespace veloria
