#pragma once

#include "online/room/OnlineTable.h"
#include "online/room/RoomStay.h"
#include "online/room/RoomView.h"

namespace veloria {

// Leads the player through the rooms in which games are played, from coming in to leaving. What a game does with the
// room's records is up to its OnlineTable; all else is the same for every game.
class OnlineRoomManager : public RoomStay {
 public:
  using RoomStay::RoomStay;

  // Makes the table of each room class, such as "DuelRoom". In rooms of another class the player can only wait.
  using TableMaker = std::function<std::unique_ptr<OnlineTable>(OnlineRoomManager& room)>;
  std::map<std::string, TableMaker> tables;

  TableQueue queue;

  // Called when a game has begun in which the player has a seat: the entry fee is due. Called again for the same room
  // after a rejoin.
  std::function<void(const RoomView& room)> onGameStarted;

  // Called when the game is over and has to be paid, though the table may still be showing how it ended.
  std::function<void(const RoomView& room, const TableResult& result)> onGameEnded;

  // Whether the player only watches.
  bool IsVisitor() const { return isVisitor_; }
  // The spectators; nothing at a table that can't be watched.
  std::optional<models::Audience> GetAudience() const;
  // The room's metadata as they were told last.
  const models::RoomMetaData& MetaData() const { return last_.Get<models::RoomMetaData>(); }
  // Whether the link is good enough for a move.
  bool CanPlay() const { return core_.canPlayGame; }
  // Whether a player with a slow link is kept from playing: while they wait for others, and at most tables.
  bool LocksHands() const { return !table_ || table_->LocksHands(); }
  // Whether the table repeats what it had shown before the player left and came back. A link that was lost leaves the
  // table as it was, so what the table shows after that is new.
  bool IsRepeating() const { return isRepeating_ && queue.IsSyncing(); }
  // How many seconds after a player's time they can be voted out; 0 where that is possible before the time is over.
  virtual float PatienceWithLate() const { return 0; }

  // Takes the player out of the room. After that, players may have to wait before they can choose the map again;
  // spectators needn't.
  void KickPlayerOut(Leaving leaving) override {
    leaving.needsCoolDown &= !isVisitor_;
    RoomStay::KickPlayerOut(leaving);
  }
  // Called once a frame.
  void Step() { queue.Step(); }

  // --- What happens in the room ---
  bool Handles(const std::string& roomType) const override { return roomType != "ZoruZadaRoom"; }
  void OnJoinedRoom(const RoomMoment& now) override;
  void OnLocalPlayerLeftRoom(bool becomeInactive) override;
  void OnLocalPlayerStateChanged(const RoomMoment& now, net::PlayerState state) override;
  void OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) override;
  void OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId, net::PlayerState state) override;

 private:
  const char* Name() const override { return "OnlineRoomManager"; }
  void Follow(const RoomMoment& now) override { Follow(RoomView(now)); }
  bool IsPlaying() const override { return RoomStay::IsPlaying() && !isVisitor_; }
  void Forget() override;
  // How much of the room's events the player has seen so far. They miss some while their link is lost, unless it is
  // back within seconds.
  enum class Seen { Nothing, Some, All };
  // Shows the present state of the room on the screens and at the table.
  void Follow(const RoomView& room, Seen seen = Seen::All);
  void Begin(const RoomView& room, bool isRejoin);
  // Shows the table to a player who was away: they see in a hurry what they have missed; then the room is told that
  // they are back.
  void CatchUp(const RoomView& room, Seen seen);

  std::unique_ptr<OnlineTable> table_;
  bool isVisitor_ = false;
  bool isRepeating_ = false;
  Clock::time_point lostAt_;  // when the player's link was lost
};

}  // namespace veloria
