#pragma once

#include <functional>

#include "games/online/room/OnlineTable.h"
#include "games/online/room/RoomStay.h"
#include "games/online/room/RoomView.h"

namespace veloria {

// Leads the player through the rooms in which games are played, from joining to leaving. The room's OnlineTable shows
// the game itself; everything else is the same for every game.
class OnlineRoomManager : public RoomStay {
 public:
  using RoomStay::RoomStay;

  // For each room class, such as "DuelRoom", the function that creates its game table. In a room of any other class the
  // player can only wait.
  using TableMaker = std::function<std::unique_ptr<OnlineTable>(OnlineRoomManager& room)>;
  std::map<std::string, TableMaker> tables;

  TableQueue queue;

  // Called when a game has begun in which the player has a seat, so that the player pays the entry fee. Called again
  // for the same room when the player comes back to it.
  std::function<void(const RoomView& room)> onGameStarted;

  // Called when the game is over, so that the prizes are paid. The table may still be showing the last moves.
  std::function<void(const RoomView& room, const TableResult& result)> onGameEnded;

  // Whether the local player is only a spectator.
  bool IsVisitor() const { return isVisitor_; }
  // The spectators of the room; empty if the table doesn't admit spectators.
  std::optional<models::Audience> GetAudience() const;
  // The room's settings and the stage of its game, as the server has last sent them.
  const models::RoomMetaData& MetaData() const { return last_.Get<models::RoomMetaData>(); }
  // Whether the connection is good enough for the player to make a move.
  bool CanPlay() const { return core_.canPlayGame; }
  // Whether a player with a slow connection is kept from playing. That is so in the waiting room and at most tables.
  bool LocksHands() const { return !table_ || table_->LocksHands(); }
  // Whether the table is repeating moves that it had already shown before the player left and came back. After a mere
  // loss of the connection nothing is repeated, because the table still shows the earlier moves.
  bool IsRepeating() const { return isRepeating_ && queue.IsSyncing(); }
  // When a player's time for a move is over, the others can vote to remove them after this many seconds. 0 means that
  // they can vote even earlier.
  virtual float PatienceWithLate() const { return 0; }

  // Removes the player from the room. After that, players may have to wait before they can play on the same map again;
  // spectators needn't wait.
  void KickPlayerOut(Leaving leaving) override {
    leaving.needsCoolDown &= !isVisitor_;
    RoomStay::KickPlayerOut(leaving);
  }
  // Shows the next waiting event at the table. Called in every frame.
  void Step() { queue.Step(); }
  // Must be called when a phone hides the game. What happens from now on is later shown as after a lost connection, and
  // players aren't removed for turns that they couldn't see.
  void OnHidden();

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
  // How many of the moves in the room the player has seen so far. They miss some while their connection is lost, unless
  // it is back within seconds.
  enum class Seen { Nothing, Some, All };
  // Shows the present state of the room on the screens and at the table.
  void Follow(const RoomView& room, Seen seen = Seen::All);
  void Begin(const RoomView& room, bool isRejoin);
  // Shows the table to a player who was away: the moves that they have missed are shown at high speed, and then the
  // room is told that the player is back.
  void CatchUp(const RoomView& room, Seen seen);
  void StartSyncing(bool isRepeating);

  std::unique_ptr<OnlineTable> table_;
  bool isVisitor_ = false;
  bool isRepeating_ = false;
  Clock::time_point lostAt_;  // when the player's connection to the game server was last lost
};

}  // namespace veloria
