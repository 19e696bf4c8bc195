#pragma once

#include <functional>
#include <string>

namespace veloria {

namespace models {
struct DozuRizRoomPayload;
}
struct NotifData;

// The way to the online tables for other parts of the game: the seats, the chat and friends' invitations lead there,
// but don't know the tables themselves.
class TableDoor {
 public:
  // The online tables; null in a program without them.
  static inline TableDoor* instance = nullptr;
  // Whether the player waits for a game to begin.
  static bool IsAwaited() { return instance && instance->IsWaiting(); }

  // --- The player's own table ---
  virtual bool IsWaiting() const { return false; }
  // Leaves the table if its game hasn't begun yet.
  virtual void StopWaiting(bool becomesInactive) {}
  virtual void Leave() {}
  // Closes the panel that a spectator has opened over the table. False if none is open.
  virtual bool ClosePanel() { return false; }
  virtual bool HasPaid() const { return false; }
  // Whether the game is over, though the table still shows it.
  virtual bool IsOver() const { return false; }

  // --- Somebody else at it ---
  // Reports that this player has a bad connection.
  virtual void Report(const std::string& playerId, std::function<void()> onFailed) {}
  // Votes for sending somebody away who keeps all waiting. False if the vote couldn't be sent.
  virtual bool VoteOut(const std::string& playerId) { return false; }

  // --- Other tables ---
  // Leads the player to the table of an invitation in the chat.
  virtual void Join(const models::DozuRizRoomPayload& room) {}
  // Leads the player to the table to which a friend has invited them. False if they can't go there; then they are told
  // why.
  virtual bool Join(const NotifData& invitation) { return false; }
  // Seats the player among the spectators of a room. False if its map isn't known.
  virtual bool Watch(const std::string& roomId, const std::string& gameMode) { return false; }

 protected:
  ~TableDoor() = default;
};

}  // namespace veloria
