#pragma once

#include "online/room/OnlineTable.h"
#include "online/room/RoomStay.h"
#include "online/room/RoomView.h"

namespace veloria {

// The rooms in which games are played, from coming in to leaving. What a game does with the room's records is the
// matter of its OnlineTable; all else is the same for every game.
class OnlineRoomManager : public RoomStay {
 public:
  using RoomStay::RoomStay;

  // The games by the class of their rooms, such as "DuelRoom". A room of another class can be waited in, no more.
  using TableMaker = std::function<std::unique_ptr<OnlineTable>(OnlineRoomManager& room)>;
  std::map<std::string, TableMaker> tables;

  TableQueue queue;

  // The game has begun and the player has a seat: the entry fee is due. Called again for the same room after a rejoin.
  std::function<void(const RoomView& room)> onGameStarted;

  // It is over, and has to be paid, though the table may still be showing how it came to that.
  std::function<void(const RoomView& room, const TableResult& result)> onGameEnded;

  // Whether the player only watches.
  bool IsVisitor() const { return isVisitor_; }
  // Nothing at a table that can't be watched.
  std::optional<models::Audience> GetAudience() const;
  // As it was told last.
  const models::RoomMetaData& MetaData() const { return last_.Get<models::RoomMetaData>(); }
  // Whether the link is good enough for a move.
  bool CanPlay() const { return core_.canPlayGame; }
  // Whether it has to be: while others are awaited, and at most tables.
  bool LocksHands() const { return !table_ || table_->LocksHands(); }
  // Whether the table shows a player who came back to it what it had shown before he left. A link that was lost leaves
  // the table as it was, so what it shows after that is new.
  bool IsRepeating() const { return isRepeating_ && queue.IsSyncing(); }
  // Seconds after his time from which on a player can be voted out; 0 where that is so before it is over.
  virtual float PatienceWithLate() const { return 0; }

  // A spectator has nothing to rest from.
  void KickPlayerOut(Leaving leaving) override {
    leaving.needsCoolDown &= !isVisitor_;
    RoomStay::KickPlayerOut(leaving);
  }
  // Once a frame.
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
  // What the player has seen of the room so far. A lost link leaves out some, but for a mere hiccup.
  enum class Seen { Nothing, Some, All };
  // Brings screens and table to where the room is.
  void Follow(const RoomView& room, Seen seen = Seen::All);
  void Begin(const RoomView& room, bool isRejoin);
  // The same for a player who was away: he sees in a hurry what he has missed, and then tells that he is back.
  void CatchUp(const RoomView& room, Seen seen);

  std::unique_ptr<OnlineTable> table_;
  bool isVisitor_ = false;
  bool isRepeating_ = false;
  Clock::time_point lostAt_;  // when his link was
};

}  // namespace veloria
