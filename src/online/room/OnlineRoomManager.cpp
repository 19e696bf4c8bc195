/*
 * Takes the player through one room, from coming in to leaving. Each new state of the records goes
 * through `Take` and then `Follow`, which updates the screens, begins the table once, passes
 * changes on to it and settles the end once. `CatchUp` wraps `Follow` for a player who has come
 * back to a running game. Leaving goes through `KickPlayerOut` and `Dispose`, which clear the
 * state that the callbacks share; the room id is what tells later callbacks whether they still
 * concern this stay.
 */
#include "online/room/OnlineRoomManager.h"

#include "engine/platform/Preferences.h"
#include "online/core/DebugUtil.h"
#include "online/core/RejoinRecord.h"

namespace veloria {

using models::RoomState;
using net::PlayerState;

namespace {

constexpr const char* managerName = "OnlineRoomManager";
constexpr Words gameOver{"بازی تمام شده است!", "Game was over!"};
constexpr Words idle{"به دلیل عدم فعالیت بازی شما قطع شد", "You Kicked From The Game Due to InActivity"};
constexpr Words tooSlowToStay{"به علت داشتن تأخیر در بازی از میز خارج می شوید",
                              "You Kicked From The Game Due to Slow Play Game"};

}  // namespace

// --- Coming in ---

void OnlineRoomManager::OnCreatedRoom(const RoomMoment& moment) {
  if (!core_.currentGameModeData) return Dispose(false);  // he waits no longer
  DebugUtil::LogNormal(managerName, "OnCreatedRoom", "Local Player Create Room " + moment.roomId);
  const bool isWell = DebugUtil::Guard(managerName, "OnCreatedRoom", [&] {
    const RoomMoment now = Take(moment);
    SetCurrentPlayerProperties(now);
    Follow(RoomView(now));
  });
  if (isWell) return;
  core_.screens.ShowPopup(somethingWentWrong);
  KickPlayerOut(false, false, false);
}

void OnlineRoomManager::OnJoinedRoom(const RoomMoment& moment) {
  if (!core_.currentGameModeData) return Dispose(false);
  DebugUtil::LogNormal(managerName, "OnJoinedRoom",
                       "Local Player Joined To Room " + moment.roomId + ", so Set Player Properties...");
  const bool isWell = DebugUtil::Guard(managerName, "OnJoinedRoom", [&] {
    const RoomMoment now = Take(moment);
    const RoomView room(now);
    if (room.meta.roomState == RoomState::Ended) {
      core_.screens.ShowPopup(gameOver);
      // Who was away from this very game still gets its result.
      if (RejoinRecord::roomId.Get() != now.roomId) return KickPlayerOut(false, false, false);
    }
    // A player who is already listed in a game that is being prepared or running keeps the entry
    // they have; all others announce themselves.
    if (!room.FindPlayer(now.localPlayerId) || room.meta.roomState < RoomState::Preparing) {
      SetCurrentPlayerProperties(now);
    }
    CatchUp(room, Seen::Nothing);
  });
  if (isWell) return;
  core_.screens.ShowPopup(somethingWentWrong);
  // Leaving as inactive keeps the rejoin record, so the way back into this room stays open.
  // `OnCreatedRoom` gives it up instead.
  KickPlayerOut(true, false, true);
}

void OnlineRoomManager::SetCurrentPlayerProperties(const RoomMoment& now) {
  const bool isSent = calls.SendData(GetCurrentOnlinePlayer(core_.describePlayer(), now.joinOrder));
  DebugUtil::LogNormal(managerName, "SetCurrentPlayerProperties",
                       std::string("Set Local Player Properties ") + (isSent ? "Done!" : "Fail!"));
  // The error ends the guarded step of the caller, so the room isn't followed without the player's
  // entry.
  if (!isSent) throw Error("the room can't be told who has come");
}

RoomMoment OnlineRoomManager::Take(const RoomMoment& moment) {
  RoomMoment now = moment;
  now.records.Reuse(last_);
  // Updates are matched against this id. `Dispose` clears it, so those that arrive after leaving
  // are dropped.
  roomId_ = now.roomId;
  return now;
}

// --- What the server writes ---

void OnlineRoomManager::OnRoomPropertiesUpdate(const RoomMoment& moment) {
  if (moment.roomId.empty() || moment.roomId != roomId_) return;  // left meanwhile
  DebugUtil::Guard(managerName, "OnRoomPropertiesUpdate", [&] {
    const RoomMoment now = Take(moment);
    Follow(RoomView(now));
  });
}

void OnlineRoomManager::Follow(const RoomView& room, Seen seen) {
  isVisitor_ = room.IsVisitor();
  core_.screens.ShowRoom(room);
  // The flag is exchanged only when the state fits, so the screen opens once per room, however
  // many updates come in this state.
  if (room.meta.roomState == RoomState::Preparing && !std::exchange(isGamePreparing_, true)) {
    core_.screens.ShowReadyGame();
  }
  // `>=` also lets in a game that has already ended: its table must exist before `End` can give
  // the result. The flag is set before `Begin` runs, so a failed start isn't tried again.
  if (room.meta.roomState >= RoomState::Started && !std::exchange(isGameStarted_, true)) {
    if (!DebugUtil::Guard(managerName, "StartGame", [&] { Begin(room, seen == Seen::Nothing); })) {
      core_.screens.ShowPopup(somethingWentWrong);
      // `KickPlayerOut` has cleared everything by now; going on would store this room's records in
      // `last_` again.
      return KickPlayerOut(false, false, true);
    }
  }
  if (isGameStarted_ && table_) {
    const bool isOver = room.meta.roomState == RoomState::Ended;
    // What he has missed of a game that is over isn't played any more.
    if (!isOver || seen == Seen::All) DebugUtil::Guard(managerName, "Follow", [&] { table_->Follow(room.now); });
    // Further updates may arrive in the ended state. The exchange makes sure that the result is
    // worked out and reported only once.
    if (isOver && !std::exchange(hasEnded_, true)) {
      RejoinRecord::ResetRejoinProperties();
      DebugUtil::Guard(managerName, "CheckEndGame", [&] {
        const TableResult result = table_->End(room.now);
        if (onGameEnded) onGameEnded(room, result);
      });
    }
  }
  last_ = room.now.records;
  // Once the game has ended, nobody is sent out for being idle, so they can see the result.
  if (!queue.HasToGo() || hasEnded_) return;
  core_.screens.ShowPopup(idle);
  KickPlayerOut(true, false, true);
}

void OnlineRoomManager::Begin(const RoomView& room, bool isRejoin) {
  const auto maker = tables.find(room.now.roomType);
  // The error reaches the guard in `Follow`, which takes the player out of the room.
  if (maker == tables.end()) throw Error("There is no table for a " + room.now.roomType);
  table_ = maker->second(*this);
  table_->Begin(room.now, isRejoin);
  // Spectators stop here: they have no seat to return to and `onGameStarted` isn't called for
  // them.
  if (isVisitor_) return RejoinRecord::ResetRejoinProperties();
  if (core_.currentGameModeData) {
    RejoinRecord::SetOrUpdateRoomName(roomId_, core_.CurrentServerId(), *core_.currentGameModeData);
  }
  if (onGameStarted) DebugUtil::Guard(managerName, "PayRoomCost", [&] { onGameStarted(room); });
  Preferences::Save();  // who is killed now has paid, and finds his way back
}

void OnlineRoomManager::CatchUp(const RoomView& room, Seen seen) {
  // In any other state there is no running game to catch up with, so the room isn't told that the
  // player is synced.
  if (room.meta.roomState != RoomState::Started) return Follow(room, seen);
  // Syncing has to start before `Follow`, which begins the table and hands it the records. The
  // check afterwards shows the syncing screen only if something is still waiting in the queue.
  queue.StartSyncing([this] {
    core_.screens.ShowSyncing(false);
    calls.SendPlayerSynced();
  });
  Follow(room, seen);
  if (queue.IsSyncing() && !queue.IsEmpty()) core_.screens.ShowSyncing(true);
}

std::optional<models::Audience> OnlineRoomManager::GetAudience() const {
  if (!last_.Get<models::RoomMetaData>().haveVisitor) return {};
  // A room without the text of a `RoomRoundData` record is taken for Ludo, whose count of visitors
  // is kept in its own record.
  const bool isLudo = !last_.TextOf(RecordPlace<models::RoomRoundData>::key);
  return models::Audience{
      .visitors = isLudo ? last_.Get<models::ludo::RoomDynamicData>().visitorsUniqueCounter
                         : last_.Get<models::RoomRoundData>().visitorsUniqueCounter,
      .donations = static_cast<int>(last_.Get<models::RoomPlayerDonationData>().roomPlayerDonations.size()),
      .predictions = static_cast<int>(last_.Get<models::RoomPlayerPredictionData>().roomPlayerPredictions.size())};
}

// --- The links of the players ---

void OnlineRoomManager::OnLocalPlayerStateChanged(const RoomMoment& moment, PlayerState state) {
  if (state != PlayerState::Connected || moment.roomId != roomId_ || roomId_.empty()) return;
  DebugUtil::Guard(managerName, "OnLocalPlayerStateChanged", [&] {
    const RoomMoment now = Take(moment);
    const RoomView room(now);
    if (!room.FindPlayer(now.localPlayerId)) SetCurrentPlayerProperties(now);
    // The table may still stand from before, and then `Begin` isn't called again. If the game
    // ended meanwhile, `Some` makes `Follow` skip the missed moves and go straight to the result.
    CatchUp(room, Seen::Some);
  });
}

void OnlineRoomManager::OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) {
  // During a game, a player who leaves is shown like one whose link is lost. Before it, nothing is
  // shown.
  if (isGameStarted_) OnRemotePlayerStateChanged(now, playerId, PlayerState::Connecting);
}

void OnlineRoomManager::OnRemotePlayerStateChanged(const RoomMoment& now, const std::string& playerId,
                                                   PlayerState state) {
  if (state == PlayerState::Connected) core_.screens.ShowLowConnection(playerId, false);
  if (state != PlayerState::Connecting) return;
  const auto* const players = now.records.Find<models::RoomPlayersData>();
  const bool isSpectator =
      players && std::ranges::any_of(players->onlinePlayers, [&](const auto& player) {
        return player.playerId == playerId && player.playerType == models::OnlinePlayerType::Visitor;
      });
  // Without the list of players nobody is marked, since a spectator couldn't be told from a
  // player.
  if (players && !isSpectator) core_.screens.ShowLowConnection(playerId, true);
}

// --- What others say ---

void OnlineRoomManager::OnLocalPlayerPropertiesUpdate(const RoomMoment& now) {
  if (!now.playerRecords.TextOf(RecordPlace<models::PlayerMessageData>::key)) return;
  const auto* const message = now.playerRecords.Find<models::PlayerMessageData>();
  if (!message || message->type == models::MessageType::NotSet) return;
  core_.screens.ShowPlayerMessage(*message);
  // The player isn't inactive here, so the rejoin record is cleared as well.
  if (message->kickPlayerOut) KickPlayerOut(false, false, false);
}

void OnlineRoomManager::OnRoomSendDataReceived(const RoomMoment& now, const std::string& senderId,
                                               const net::Bytes& data) {
  const auto notice = ReadNotice(data);
  if (!notice) return;
  if (notice->type == models::RoomNotifyType::ReportPlayer) OnReported(now, senderId);
  if (notice->type == models::RoomNotifyType::DisableHokmUI) core_.screens.DisableHokmChoice();
}

void OnlineRoomManager::OnReported(const RoomMoment& now, const std::string& reporterId) {
  // The set holds each reporter once, so repeated reports from the same player don't add up.
  if (!reporters_.insert(reporterId).second) return;
  DebugUtil::LogNormal(managerName, "RoomNotifyDataReportReceived", "Player " + reporterId + " Report You!");
  const auto* const players = now.records.Find<models::RoomPlayersData>();
  if (!players) return;
  const auto people = std::ranges::count(players->onlinePlayers, models::OnlinePlayerType::Player,
                                         &models::RoomOnlinePlayer::playerType);
  // More than half of the players must have reported. The division rounds down: with 4 players 2
  // reports aren't enough and 3 are; with 5 players it also takes 3.
  if (static_cast<std::ptrdiff_t>(reporters_.size()) <= people / 2) return;
  core_.screens.ShowPopup(tooSlowToStay);
  KickPlayerOut(true, false, true);
}

// --- Leaving ---

void OnlineRoomManager::OnLocalPlayerLeftRoom(bool becomeInactive) {
  // `Dispose` clears the id before it asks the room to let the player go, so the answer ends here
  // and doesn't start a second leaving.
  if (roomId_.empty()) return;  // the answer to his own leaving
  KickPlayerOut(becomeInactive, false, false);
}

void OnlineRoomManager::KickPlayerOut(bool inactive, bool needCoolDown, bool goToMainMenu) {
  // This must be filled in before `Dispose`, which resets the flags it is made from. Someone who
  // leaves as inactive doesn't count as having been playing, because they may come back.
  const Leaving leaving{.becomesInactive = inactive,
                        .needsCoolDown = needCoolDown && !isVisitor_,
                        .goesToMainMenu = goToMainMenu,
                        .wasPlaying = isGameStarted_ && !hasEnded_ && !isVisitor_ && !inactive};
  if (!inactive) RejoinRecord::ResetRejoinProperties();
  Dispose(inactive);
  // The screens are told last, when no trace of the room is left here.
  core_.screens.OnLeft(leaving);
}

void OnlineRoomManager::Dispose(bool becomeInactive) {
  queue.Dispose();
  table_.reset();
  last_ = {};
  roomId_.clear();
  reporters_.clear();
  isGamePreparing_ = isGameStarted_ = hasEnded_ = isVisitor_ = false;
  core_.currentGameModeData.reset();
  RejoinRecord::isRealTimeRoom.Set(false);
  DebugUtil::Guard(managerName, "Dispose", [&] {
    const std::shared_ptr<RealTimeRoom> room = core_.service.CurrentRoom();
    // If the room can't be left in the regular way, the whole connection is closed instead.
    if (room && !room->LeaveRoom(becomeInactive)) core_.Disconnect();
  });
}

}  // namespace veloria
