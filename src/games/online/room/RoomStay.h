#pragma once

#include <set>

#include "base/Words.h"
#include "games/online/core/OnlineCoreManager.h"
#include "games/online/room/RoomCalls.h"
#include "games/online/room/RoomEngine.h"

namespace veloria {

// Handles the player's stay in a room, from joining to leaving, as far as it is the same for all kinds of rooms.
// Derived classes handle what happens inside the room.
class RoomStay : public RoomEngine {
 public:
  RoomStay(OnlineCoreManager& core, RoomCalls& calls) : calls(calls), core_(core) {}

  RoomCalls& calls;

  RoomCalls& Calls() override { return calls; }
  bool IsInRoom() const override { return !roomId_.empty(); }
  bool IsGameStarted() const override { return isGameStarted_; }
  bool IsGameOver() const override { return hasEnded_; }
  void KickPlayerOut(Leaving leaving) override;

  void OnCreatedRoom(const RoomMoment& now) override;
  void OnRoomPropertiesUpdate(const RoomMoment& now) override;
  void OnLocalPlayerPropertiesUpdate(const RoomMoment& now) override;
  void OnLocalPlayerLeftRoom(bool becomeInactive) override;
  void OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) override;
  void Dispose(bool becomeInactive) override;

 protected:
  // The name of the derived class, for the log.
  virtual const char* Name() const = 0;
  // Shows the present state of the room on the screens.
  virtual void Follow(const RoomMoment& now) = 0;
  // Whether the player would give up a running game by leaving now.
  virtual bool IsPlaying() const { return isGameStarted_ && !hasEnded_; }
  // Called when the room is left, so that the derived class forgets what it knows of the room.
  virtual void Forget() = 0;

  // Stores the room's state that came with an event, and returns it. Records that haven't changed aren't parsed again.
  RoomMoment Take(const RoomMoment& now);
  // Sends the local player's name, avatar and other data to the room that they have joined. If that fails, the player
  // must leave. A moderator who listens secretly sends nothing.
  void SetCurrentPlayerProperties(const RoomMoment& now);
  // Tells the player that something went wrong, and takes them out of the room.
  void LeaveAfterError(const Leaving& leaving);

  static inline const Words slow{
      .fa = "به علت داشتن تأخیر در بازی از میز خارج می‌شوید",
      .en = "You were removed from the game for slow play"};
  // The message for players who have lost their place in a room because their connection was lost. Only players of a
  // running game have their places kept for long.
  static inline const Words placeLost{.fa = "ارتباطتان قطع شده بود و جایتان از دست رفت",
                                      .en = "You were disconnected and lost your place"};

  OnlineCoreManager& core_;
  RoomRecords last_;
  std::string roomId_;  // the id of the online room in which the player is; empty if they are in none
  bool isGamePreparing_ = false;
  bool isGameStarted_ = false;
  bool hasEnded_ = false;

 private:
  void OnReported(const RoomMoment& now, const std::string& reporterId);

  std::set<std::string> reporters_;
};

}  // namespace veloria
