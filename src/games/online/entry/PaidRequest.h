#pragma once

#include <string>

#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

// Players can pay tickets to prolong their talk room, or to predict the winner of a game that they watch. If the room
// doesn't confirm that it has received this request, the tickets are refunded when the game is started the next time.
class PaidRequest {
 public:
  static const PaidRequest extraTime, prediction;

  // Takes the tickets from the player and stores that they were paid. Must be called before the request is sent. If the
  // player prolongs a talk room, `endsAt` is the time at which it would close now.
  void Pay(int tickets, const std::string& roomId, std::int64_t endsAt = 0) const;
  bool IsOpen() const { return Read().tickets > 0; }
  void MarkConfirmed() const;
  // Called when the connection was interrupted, because the room may not have received the player's paid request after
  // all. Unless the room confirms the request, the tickets are refunded.
  void MarkUnconfirmed(int tickets) const;
  // Gives the tickets back to the player, because the room hasn't received their request or hasn't carried it out.
  void Return() const { Return(Read().tickets, Read().roomId); }
  void Return(int tickets, const std::string& roomId) const;
  // Checks whether the talk room now closes later than before. If so, the player's paid request to prolong it was
  // successful. `isAnswered` is true if the room must have received the request by now.
  void CheckProlonged(const std::string& roomId, std::int64_t endsAt, bool isAnswered) const;

 private:
  struct Note {
    int tickets = 0;
    std::string roomId = "null";
    std::int64_t endsAt = 0;
  };
  constexpr PaidRequest(const char* key, const char* sink, const char* reported)
      : key_(key), sink_(sink), reported_(reported) {}
  Note Read() const;
  void Report(FlowType flow, int tickets, const std::string& roomId) const;

  // The preference that stores the paid tickets, in the form "TICKETS ROOM END" or only as their number.
  const char* key_;
  const char* sink_;
  // The name under which the tickets that the player has paid are reported to analytics; null if they aren't.
  const char* reported_;
};

}  // namespace veloria
