#include "games/online/room/RoomStay.h"

#include "games/online/core/DebugUtil.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/core/RejoinRecord.h"

namespace veloria {

// --- Coming in ---

void RoomStay::OnCreatedRoom(const RoomMoment& moment) {
  // The player has cancelled the search for a room, so they leave this one at once.
  if (!core_.currentGameModeData) return Dispose(false);
  DebugUtil::LogNormal(Name(), "OnCreatedRoom", "Local Player Create Room " + moment.roomId);
  const bool isWell = DebugUtil::Guard(Name(), "OnCreatedRoom", [&] {
    const RoomMoment now = Take(moment);
    SetCurrentPlayerProperties(now);
    Follow(now);
  });
  if (!isWell) LeaveAfterError({});
}

void RoomStay::SetCurrentPlayerProperties(const RoomMoment& now) {
  if (RejoinRecord::isChatAdmin.Get()) return;
  const bool isSent = calls.SendData(GetCurrentOnlinePlayer(core_.describePlayer(), now.joinOrder));
  DebugUtil::LogNormal(Name(), "SetCurrentPlayerProperties",
                       std::string("Set Local Player Properties ") + (isSent ? "Done!" : "Fail!"));
  // A missing connection isn't an error here: the room is told that the player has joined as soon as the connection is
  // back.
  if (!isSent && core_.service.IsConnected()) throw Error("the room can't be told who has come");
}

RoomMoment RoomStay::Take(const RoomMoment& moment) {
  RoomMoment now = moment;
  now.records.Reuse(last_);
  PresentRoom::id = roomId_ = now.roomId;
  PresentRoom::records = now.records;
  return now;
}

void RoomStay::OnRoomPropertiesUpdate(const RoomMoment& moment) {
  // Ignores news about a room that the player has already left.
  if (moment.roomId.empty() || moment.roomId != roomId_) return;
  DebugUtil::Guard(Name(), "OnRoomPropertiesUpdate", [&] { Follow(Take(moment)); });
}

// --- What others say ---

void RoomStay::OnLocalPlayerPropertiesUpdate(const RoomMoment& now) {
  if (!now.playerRecords.TextOf(models::propertyOf<models::PlayerMessageData>)) return;
  const auto* const message = now.playerRecords.Find<models::PlayerMessageData>();
  if (!message || message->type == models::MessageType::NotSet) return;
  core_.screens.ShowPlayerMessage(*message);
  if (message->kickPlayerOut) KickPlayerOut({});
}

void RoomStay::OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId, const net::Bytes& data) {
  const auto notice = ReadNotice(data);
  if (!notice) return;
  if (notice->type == models::RoomNotifyType::ReportPlayer) OnReported(now, senderId);
  if (notice->type == models::RoomNotifyType::DisableHokmUI) core_.screens.DisableHokmChoice();
}

void RoomStay::OnReported(const RoomMoment& now, const std::string& reporterId) {
  if (!reporters_.insert(reporterId).second) return;
  DebugUtil::LogNormal(Name(), "RoomNotifyDataReportReceived", "Player " + reporterId + " Report You!");
  const auto* const players = now.records.Find<models::RoomPlayersData>();
  if (!players) return;
  const auto people = std::ranges::count_if(players->onlinePlayers, [](const models::RoomOnlinePlayer& player) {
    // Counts the people in the room who could report the player's bad connection. Residents, computer players that look
    // like people, are left out, because they never report anybody.
    return player.playerType == models::OnlinePlayerType::Player && !IsResident(player);
  });
  if (static_cast<std::ptrdiff_t>(reporters_.size()) <= people / 2) return;
  core_.screens.Warn(slow);
  KickPlayerOut({.becomesInactive = true, .goesToMainMenu = true});
}

// --- Leaving ---

void RoomStay::LeaveAfterError(const Leaving& leaving) {
  core_.screens.ShowPopup(somethingWentWrong);
  KickPlayerOut(leaving);
}

void RoomStay::OnLocalPlayerLeftRoom(bool becomeInactive) {
  if (roomId_.empty()) return;  // the player has left the room by their own wish, which was handled already
  // Finds out whether the player could lose something by leaving the room: a running game, or a talk that they have
  // paid for. If so, the main menu asks the server later whether their seat is still there.
  const bool isAtStake = IsPlaying() || (!hasEnded_ && RejoinRecord::IsPaid(roomId_));
  const bool hadSeat = isAtStake && RejoinRecord::roomId.Get() == roomId_;
  // Tells the player that they have lost their place in the room, unless the main menu can bring them back to a running
  // game. The creator of a talk is told, too, because the talk may be over by now.
  if (!(hadSeat && IsPlaying()) && !hasEnded_) core_.screens.ShowPopup(placeLost);
  // Leaves the room but remembers it if the player had a seat there, so that the main menu can offer to go back.
  KickPlayerOut({.becomesInactive = becomeInactive || hadSeat, .goesToMainMenu = becomeInactive});
}

void RoomStay::KickPlayerOut(Leaving leaving) {
  leaving.wasPlaying = IsPlaying() && !leaving.becomesInactive;
  const auto& wanted = core_.currentGameModeData;
  leaving.roomId = IsInRoom() || !wanted ? roomId_ : wanted->roomName;
  if (!leaving.becomesInactive) {
    RejoinRecord::Forget(leaving.roomId);
    RejoinRecord::isChatAdmin.Set(false);
  }
  Dispose(leaving.becomesInactive);
  core_.screens.OnLeft(leaving);
}

void RoomStay::Dispose(bool becomeInactive) {
  Forget();
  if (PresentRoom::id == roomId_) PresentRoom::id.clear();
  last_ = {};
  roomId_.clear();
  reporters_.clear();
  isGamePreparing_ = isGameStarted_ = hasEnded_ = false;
  core_.currentGameModeData.reset();
  core_.onlyWatches = false;
  RejoinRecord::isRealTimeRoom.Set(false);
  DebugUtil::Guard(Name(), "Dispose", [&] {
    const std::shared_ptr<RealTimeRoom> room = core_.service.CurrentRoom();
    if (room && !room->LeaveRoom(becomeInactive)) core_.Disconnect();
  });
}

}  // namespace veloria
