#include "games/online/room/OnlineRoomManager.h"

#include "base/Words.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/MapInfo.h"
#include "games/online/core/DebugUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "player/economy/Economy.h"

namespace veloria {

using models::RoomState;
using net::PlayerState;

namespace {

constexpr const char* managerName = "OnlineRoomManager";
// If the connection was lost for less time than this, the player counts as having seen all moves.
constexpr std::chrono::seconds hiccup{10};
const Words tooLate{.fa = "بازی شروع شده است و شما تماشا می‌کنید",
                    .en = "The game has begun, you are watching"};
const Words notBegun{.fa = "این بازی هنوز شروع نشده است", .en = "This game hasn't begun yet"};
const Words idle{.fa = "به دلیل عدم فعالیت، بازی شما قطع شد", .en = "You were removed from the game for inactivity"};

}  // namespace

// --- Coming in ---

void OnlineRoomManager::OnJoinedRoom(const RoomMoment& moment) {
  if (!core_.currentGameModeData) return Dispose(false);
  DebugUtil::LogNormal(managerName, "OnJoinedRoom",
                       "Local Player Joined To Room " + moment.roomId + ", so Set Player Properties...");
  const bool isWell = DebugUtil::Guard(managerName, "OnJoinedRoom", [&] {
    const RoomMoment now = Take(moment);
    const RoomView room(now);
    if (room.meta.roomState == RoomState::Ended) {
      core_.screens.ShowPopup(gameWasOver);
      // Removes the player from a room whose game is over, unless they took part in that game and were away at its end:
      // then they still see the result.
      if (RejoinRecord::roomId.Get() != now.roomId) return KickPlayerOut({});
    }
    if (core_.onlyWatches && room.meta.roomState < RoomState::Preparing) {
      KickPlayerOut({});
      // People come only to watch if their level is too low to play, or if they were told that the game has begun.
      const std::string* const mode = now.records.TextOf("game_mode");
      const OnlineMapRecord map = mode ? MapCatalogue::FindOnlineMap(*mode) : nullptr;
      const bool mayPlay = map && Economy::Level() >= map->lvlNeed;
      return core_.screens.ShowRefusal(mayPlay ? notBegun : lowLevel);
    }
    const bool isNew = !room.FindPlayer(now.localPlayerId);
    const bool comesToPlay = isNew && !core_.onlyWatches;
    if (isNew || room.meta.roomState < RoomState::Preparing) SetCurrentPlayerProperties(now);
    CatchUp(room, Seen::Nothing);
    const bool hasBegun = room.meta.roomState == RoomState::Preparing || room.meta.roomState == RoomState::Started;
    if (!comesToPlay || !hasBegun) return;
    if (!room.HasSeatsForFriends() || !calls.SendSitDown()) core_.screens.ShowPopup(tooLate);
  });
  if (!isWell) LeaveAfterError({.becomesInactive = true, .goesToMainMenu = true});
}

void OnlineRoomManager::OnLocalPlayerLeftRoom(bool becomeInactive) {
  // When the game is over, the server closes the room. A player who still looks at the result isn't removed from the
  // screen then, because they may read it for as long as they like.
  if (!hasEnded_ || isVisitor_) RoomStay::OnLocalPlayerLeftRoom(becomeInactive);
}

// --- What the server writes ---

void OnlineRoomManager::Follow(const RoomView& room, Seen seen) {
  // A spectator who has got a seat sees the table anew, as its player.
  if (isGameStarted_ && isVisitor_ && room.IsMember()) {
    Forget();
    isGameStarted_ = false;
    return CatchUp(room, Seen::Nothing);
  }
  isVisitor_ = room.IsVisitor();
  core_.screens.ShowRoom(room);
  if (room.meta.roomState == RoomState::Preparing && !std::exchange(isGamePreparing_, true)) {
    core_.screens.ShowReadyGame();
  }
  if (room.meta.roomState >= RoomState::Started && !std::exchange(isGameStarted_, true)) {
    if (!DebugUtil::Guard(managerName, "StartGame", [&] { Begin(room, seen == Seen::Nothing); })) {
      return LeaveAfterError({.goesToMainMenu = true});
    }
  }
  if (isGameStarted_ && table_) {
    const bool isOver = room.meta.roomState == RoomState::Ended;
    // Skips the moves of a finished game that a player has missed while they were away, and shows only its result.
    if (!hasEnded_ && (!isOver || seen == Seen::All)) {
      DebugUtil::Guard(managerName, "Follow", [&] {
        table_->SeatNewcomers(room);
        table_->Follow(room.now);
      });
    }
    if (isOver && !std::exchange(hasEnded_, true)) {
      RejoinRecord::Forget(roomId_);
      DebugUtil::Guard(managerName, "CheckEndGame", [&] {
        const TableResult result = table_->End(room.now);
        if (onGameEnded) onGameEnded(room, result);
      });
    }
  }
  last_ = room.now.records;
  if (queue.TakeWarning() && !hasEnded_) core_.screens.Warn(lastIdleTurn);
  if (!queue.HasToGo() || hasEnded_) return;
  core_.screens.Warn(idle);
  KickPlayerOut({.becomesInactive = true, .goesToMainMenu = true});
}

void OnlineRoomManager::Begin(const RoomView& room, bool isRejoin) {
  const auto maker = tables.find(room.now.roomType);
  if (maker == tables.end()) throw Error("There is no table for a " + room.now.roomType);
  table_ = maker->second(*this);
  table_->Begin(room.now, isRejoin);
  if (isVisitor_) return RejoinRecord::Forget(roomId_);
  if (core_.currentGameModeData) {
    RejoinRecord::SetOrUpdateRoomName(roomId_, core_.CurrentServerId(), *core_.currentGameModeData);
  }
  if (onGameStarted) DebugUtil::Guard(managerName, "PayRoomCost", [&] { onGameStarted(room); });
  // Saves the room's id and the paid entry fee at once, so that they are still known after a crash.
  Preferences::Save();
}

void OnlineRoomManager::CatchUp(const RoomView& room, Seen seen) {
  if (room.meta.roomState != RoomState::Started) return Follow(room, seen);
  StartSyncing(seen == Seen::Nothing);
  Follow(room, seen);
  if (queue.IsSyncing() && !queue.IsEmpty()) core_.screens.ShowSyncing(true);
}

void OnlineRoomManager::StartSyncing(bool isRepeating) {
  if (!queue.IsSyncing()) isRepeating_ = isRepeating;
  queue.StartSyncing([this] {
    core_.screens.ShowSyncing(false);
    calls.SendPlayerSynced();
  });
}

void OnlineRoomManager::OnHidden() {
  if (table_ && !hasEnded_) StartSyncing(false);
}

std::optional<models::Audience> OnlineRoomManager::GetAudience() const {
  if (!last_.Get<models::RoomMetaData>().haveVisitor) return {};
  const bool isLudo = !last_.TextOf(models::propertyOf<models::RoomRoundData>);
  return models::Audience{
      .visitors = isLudo ? last_.Get<models::ludo::RoomDynamicData>().visitorsUniqueCounter
                         : last_.Get<models::RoomRoundData>().visitorsUniqueCounter,
      .donations = static_cast<int>(last_.Get<models::RoomPlayerDonationData>().roomPlayerDonations.size()),
      .predictions = static_cast<int>(last_.Get<models::RoomPlayerPredictionData>().roomPlayerPredictions.size())};
}

// --- The links of the players ---

void OnlineRoomManager::OnLocalPlayerStateChanged(const RoomMoment& moment, PlayerState state) {
  if (moment.roomId != roomId_ || roomId_.empty()) return;
  if (state == PlayerState::Connecting) lostAt_ = Clock::now();
  if (state != PlayerState::Connected) return;
  DebugUtil::Guard(managerName, "OnLocalPlayerStateChanged", [&] {
    const RoomMoment now = Take(moment);
    const RoomView room(now);
    if (!room.FindPlayer(now.localPlayerId)) SetCurrentPlayerProperties(now);
    CatchUp(room, Clock::now() < lostAt_ + hiccup ? Seen::All : Seen::Some);
  });
}

void OnlineRoomManager::OnRemotePlayerLeftRoom(const RoomMoment& now, const std::string& playerId) {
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
  if (players && !isSpectator) core_.screens.ShowLowConnection(playerId, true);
}

void OnlineRoomManager::Forget() {
  queue.Dispose();
  table_.reset();
  isVisitor_ = false;
}

}  // namespace veloria
