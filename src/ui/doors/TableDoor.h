#pragma once

#include <functional>
#include <string>

namespace veloria {

namespace models {
struct DozuRizRoomPayload;
}
struct NotifData;

// What others ask of the tables at which people play online: the seats, the chat and friends' invitations don't know
// these tables.
class TableDoor {
 public:
  // Null in a program without tables of people.
  static inline TableDoor* instance = nullptr;
  // Whether the player waits for a game to begin.
  static bool IsAwaited() { return instance && instance->IsWaiting(); }

  // --- The player's own table ---
  virtual bool IsWaiting() const { return false; }
  // Leaves the table if its game hasn't begun yet.
  virtual void StopWaiting(bool becomesInactive) {}
  virtual void Leave() {}
  virtual bool HasPaid() const { return false; }
  // Whether the game is over, though the table still shows it.
  virtual bool IsOver() const { return false; }

  // --- Somebody else at it ---
  // Reports a bad connection.
  virtual void Report(const std::string& playerId, std::function<void()> onFailed) {}
  // Votes for sending somebody away who keeps all waiting. False if the vote couldn't be sent.
  virtual bool VoteOut(const std::string& playerId) { return false; }

  // --- Other tables ---
  // Follows an invitation from the chat.
  virtual void Join(const models::DozuRizRoomPayload& room) {}
  // Follows a friend's invitation. False if the player can't come, and then the player is told why.
  virtual bool Join(const NotifData& invitation) { return false; }
  // Seats the player among the spectators of a room. False if its map isn't known.
  virtual bool Watch(const std::string& roomId, const std::string& gameMode) { return false; }

 protected:
  ~TableDoor() = default;
};

}  // namespace veloria
