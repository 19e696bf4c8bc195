#include "base/Numbers.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/core/RejoinRecord.h"
#include "games/table/InGameSetting.h"
#include "games/table/OnlineResult.h"
#include "models/backend/ChatPayloads.h"
#include "player/PresentGame.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/WaitPage.h"
#include "social/push/NotifData.h"
#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

using Invitation = OnlineGameManager::Invitation;

// Brings the player to the table to which they were invited. If `canWatch` is set, players whose level is too low for
// the map come as spectators. Returns false if the player can't come.
bool JoinTable(std::string_view mapName, Invitation invitation, bool canWatch) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(mapName);
  if (!map) return false;
  invitation.onlyWatches |= Economy::Level() < map->lvlNeed;
  if (invitation.onlyWatches && !canWatch) {
    Tell(lowLevel);
    return false;
  }
  const auto category = std::ranges::find(MapCatalogue::onlineCategories, map->mapType, &CategoryModel::categoryType);
  if (category == MapCatalogue::onlineCategories.end()) return false;
  if (PresentRoom::id == invitation.roomId) return true;
  OnlineUIHelper& online = *OnlineUIHelper::instance;
  // Checks whether the player can come to the table to which they were invited, before they leave another table at
  // which they may be waiting.
  if (!online.GetOnline().games.CheckInvitation(*map, invitation)) return false;
  online.ConnectToTable([&online, map, invitation, serverId = category->serverId] {
    if (online.LeaveWaitingRoom()) {
      online.ConnectToCategory(
          serverId, [&online, map, invitation] { online.GetOnline().games.AcceptInvitation(*map, invitation); });
    }
  });
  return true;
}

// Reads a number from a notification, which carries only texts; a text that isn't a number counts as 0.
int NumberIn(const std::string& text) { return std::max(IntegerOrNone(text), 0); }

Online& Rooms() { return OnlineUIHelper::instance->GetOnline(); }
RoomEngine& Room() { return Rooms().engines.Present(); }

class TableDoorKeeper final : public TableDoor {
 public:
  TableDoorKeeper() { instance = this; }

  bool IsWaiting() const override { return OnlineUIHelper::instance && OnlineUIHelper::instance->IsWaitingForGame(); }
  bool CanStart() const override { return OnlineUIHelper::instance && OnlineUIHelper::instance->CanStartGame(); }
  void Start() override { Rooms().calls.SendStartRoom(); }
  void ChooseFriends(bool isChoosing) override {
    if (IsWaiting()) Rooms().calls.SendChooseFriends(isChoosing);
  }
  void AwaitGuests() override {
    if (IsWaiting()) Rooms().calls.SendLinkSent(true);
  }
  void StopWaiting(bool becomesInactive) override {
    if (IsWaiting()) Room().KickPlayerOut({.becomesInactive = becomesInactive, .goesToMainMenu = true});
  }
  void Leave() override;
  bool ClosePanel() override {
    // Whether a page covers the table because the player has to wait, for example for a lost connection.
    const bool isCovered = UIManager::instance->IsOnTheWay();
    return !isCovered && OnlineUIHelper::instance->CloseSpectatorsPanel();
  }
  bool HasPaid() const override {
    const auto& map = Rooms().games.Info();
    return map && map->pay > 0 && RejoinRecord::IsPaid(PresentGame::roomId);
  }
  bool IsWatching() const override { return Rooms().room.IsVisitor(); }
  bool IsOver() const override { return Room().IsGameOver(); }

  void Report(const std::string& playerId, std::function<void()> onFailed) override {
    Rooms().seats.ReportUser(playerId, std::move(onFailed));
  }
  bool VoteOut(const std::string& playerId) override { return Room().Calls().NotifyLowConnectionReport(playerId); }

  void LeaveSeatForFriends(const std::string& roomId, std::function<void()> go) override {
    RejoinRecord::HoldsSeatBeside(roomId) ? OnlineUIHelper::instance->LeaveSeatForFriends(std::move(go)) : go();
  }
  void Join(const models::DozuRizRoomPayload& room) override {
    JoinTable(room.gameMode,
              {.roomId = room.roomId,
               .password = room.password,
               .winCondition = room.winCondition,
               .fee = room.roomFee,
               .playersCount = room.playersCount},
              true);
  }
  bool Join(const NotifData& data) override {
    const bool comes = JoinTable(data.map,
                                 {.roomId = data.room_id,
                                  .password = data.pass,
                                  .winCondition = NumberIn(data.win_condition),
                                  .fee = NumberIn(data.room_fee),
                                  .playersCount = NumberIn(data.players_count)},
                                 false);
    // Closes the waiting page if the player can't come to their friend's table after all.
    if (!comes && UIManager::instance->IsOnTheWay()) OnlineUIHelper::instance->Cover().Finish();
    return comes;
  }
  // Leads the player to a running table. If they have no seat there, they watch.
  bool Watch(const std::string& roomId, const std::string& gameMode) override {
    const OnlineMapRecord map = MapCatalogue::FindOnlineMap(gameMode);
    if (map) {
      JoinTable(map->id, {.roomId = roomId, .winCondition = map->winCondition, .onlyWatches = true}, true);
    }
    return map != nullptr;
  }
} tableDoor;

void TableDoorKeeper::Leave() {
  Online& online = Rooms();
  const bool isOver = Room().IsGameOver();
  // A player who leaves a finished game sees their result now, if they haven't seen it yet. Spectators and people in
  // talk rooms have none: a stored result would be that of another game.
  const bool hasPlayed = isOver && !online.room.IsVisitor() && !InGameSetting::isTalk;
  const std::optional<models::GameResultData> result = hasPlayed ? UnseenResult::Get() : std::nullopt;
  const std::optional<OnlineGameModeInfo> map = online.games.Info();
  Room().KickPlayerOut({.needsCoolDown = !isOver, .goesToMainMenu = result.has_value()});
  if (!result || !map) return;
  UnseenResult::Forget();  // deletes the stored result of the finished online game, because the player is shown it now
  OnlineResult(*map, *result).ShowGain();
}

}  // namespace

}  // namespace veloria
