#pragma once

#include <functional>
#include <string>

namespace veloria {

namespace models {
struct DozuRizRoomPayload;
}
struct NotifData;

// The interface through which other parts of the game, such as the chat and friends' invitations, use the online tables
// without depending on their code.
class TableDoor {
 public:
  // The object that gives access to the online tables; null in a program without them.
  static inline TableDoor* instance = nullptr;
  // Whether the player sits at a table and waits for its game to begin.
  static bool IsAwaited() { return instance && instance->IsWaiting(); }

  // --- The player's own table ---
  virtual bool IsWaiting() const { return false; }
  // Whether the player may begin the game at the table now.
  virtual bool CanStart() const { return false; }
  virtual void Start() {}
  // Tells the table that the player looks through their friends to invite some of them, or no longer does. Meanwhile it
  // waits a little longer before others take the free seats.
  virtual void ChooseFriends(bool isChoosing) {}
  // Tells the table that the player has sent a link to friends, for whom it waits some minutes.
  virtual void AwaitGuests() {}
  // Leaves the table if its game hasn't begun yet.
  virtual void StopWaiting(bool becomesInactive) {}
  virtual void Leave() {}
  // Closes the panel that a spectator has opened while watching a table. Gives false if no panel is open.
  virtual bool ClosePanel() { return false; }
  virtual bool HasPaid() const { return false; }
  // Whether the player watches the game at the table without a seat of their own.
  virtual bool IsWatching() const { return false; }
  // Whether the game at the player's table is over, though the table is still visible.
  virtual bool IsOver() const { return false; }

  // --- Somebody else at it ---
  // Reports another player at the table, because their connection is bad.
  virtual void Report(const std::string& playerId, std::function<void()> onFailed) {}
  // Votes for removing a player who keeps the others waiting. Gives false if the vote couldn't be sent.
  virtual bool VoteOut(const std::string& playerId) { return false; }

  // --- Other tables ---
  // Lets the player go to friends who wait for them at this table, also past an unfinished game that keeps a seat for
  // them. `go` isn't called if they prefer that game.
  virtual void LeaveSeatForFriends(const std::string& roomId, std::function<void()> go) { go(); }
  // Leads the player to the table to which a chat message invites them.
  virtual void Join(const models::DozuRizRoomPayload& room) {}
  // Leads the player to the table to which a friend has invited them. If they can't enter it, tells them why and gives
  // false.
  virtual bool Join(const NotifData& invitation) { return false; }
  // Lets the player enter a room as a spectator. Gives false if the game doesn't know `gameMode`, the map of this room.
  virtual bool Watch(const std::string& roomId, const std::string& gameMode) { return false; }

 protected:
  ~TableDoor() = default;
};

}  // namespace veloria
