#pragma once

#include <set>

#include "online/core/OnlineCoreManager.h"
#include "online/room/OnlineTable.h"
#include "online/room/RoomCalls.h"
#include "online/room/RoomEngine.h"
#include "online/room/RoomView.h"

namespace veloria {

// The rooms in which games are played, from coming in to leaving. What a game does with the room's records is the
// matter of its OnlineTable; all else is the same for every game.
class OnlineRoomManager : public RoomEngine {
 public:
  OnlineRoomManager(OnlineCoreManager& core, RoomCalls& calls) : calls(calls), core_(core) {}

  // The games by the class of their rooms, such as "DuelRoom". A room of another class can be waited in, no more.
  using TableMaker = std::function<std::unique_ptr<OnlineTable>(OnlineRoomManager& room)>;
  std::map<std::string, TableMaker> tables;

  RoomCalls& calls;
  TableQueue queue;

  // The game has begun and the player has a seat: the entry fee is due. Called again for the same room after a rejoin.
  std::function<void(const RoomView& room)> onGameStarted;

  // It is over, and has to be paid, though the table may still be showing how it came to that.
  std::function<void(const RoomView& room, const TableResult& result)> onGameEnded;

  bool IsInRoom() const override { return !roomId_.empty(); }
  bool IsGameStarted() const override { return isGameStarted_; }
  bool IsGameOver() const override { return hasEnded_; }
  // Whether the player only watches.
  bool IsVisitor() const { return isVisitor_; }
  // Nothing at a table that can't be watched.
  std::optional<models::Audience> GetAudience() const;
  // As it was told last.
  const models::RoomMetaData& MetaData() const { return last_.Get<models::RoomMetaData>(); }
  // Whether the link is good enough for a move.
  bool CanPlay() const { return core_.canPlayGame; }

  void KickPlayerOut(bool inactive, bool needCoolDown, bool goToMainMenu) override;
  // Once a frame.
  void Step() { queue.Step(); }

  // --- What happens in the room ---
  bool Handles(const std::string& roomType) const override { return roomType != "ZoruZadaRoom"; }
  void OnCreatedRoom(const RoomMoment& now) override;
  void OnJoinedRoom(const RoomMoment& now) override;
  void OnRoomPropertiesUpdate(const RoomMoment& now) override;
  void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) override;
  void OnLocalPlayerPropertiesUpdate(const RoomMoment& now) override;
  void OnLocalPlayerLeftRoom(bool becomeInactive) override;
  void OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) override;
  void OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId, net::PlayerState state) override;
  void OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) override;
  void Dispose(bool becomeInactive) override;

 private:
  // The records of the moment, with what was read of them before.
  RoomMoment Take(const RoomMoment& now);
  // Tells the room who has come. Without that he can't stay.
  void SetCurrentPlayerProperties(const RoomMoment& now);
  // What the player has seen of the room so far. A lost link leaves out some.
  enum class Seen { Nothing, Some, All };
  // Brings screens and table to where the room is.
  void Follow(const RoomView& room, Seen seen = Seen::All);
  void Begin(const RoomView& room, bool isRejoin);
  // The same for a player who was away: he sees in a hurry what he has missed, and then tells that he is back.
  void CatchUp(const RoomView& room, Seen seen);
  void OnReported(const RoomMoment& now, const std::string& reporterId);

  OnlineCoreManager& core_;
  std::unique_ptr<OnlineTable> table_;
  RoomRecords last_;
  std::string roomId_;  // empty outside of a room
  std::set<std::string> reporters_;
  bool isGamePreparing_ = false;
  bool isGameStarted_ = false;
  bool hasEnded_ = false;
  bool isVisitor_ = false;
};

}  // namespace veloria
