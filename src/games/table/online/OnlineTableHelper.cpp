#include "games/table/online/OnlineTableHelper.h"

#include "base/FindBy.h"
#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Window.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/GameEndPanel.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"
#include "games/table/Player.h"
#include "player/PresentGame.h"
#include "ui/UIManager.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

constexpr float alarmPart = 0.2f;  // the warning sound begins when this share of the time for the player's turn is left
constexpr float voteStands = 60;   // seconds for which others can vote to remove a player whose turn time has run out
constexpr float visitorsLook = 6;  // seconds for which a spectator sees the result of the game

}  // namespace

Object& OnlineTableHelper::TableOf(models::MapType game) {
  return OfflineGames::TableOf(game, *OfflineStart::instance->tables).GetObject();
}

void OnlineTableHelper::SetTable(const std::vector<models::RoomOnlinePlayer>& players) {
  PresentGame::gameMode = PresentGame::GameMode::Online;
  TableView& view = View();
  view.TableInit();
  view.OnlinePlayersSetup(players);
  view.Clear();
  view.ShowLucky(false);
  const models::RoomMetaData& meta = room_->MetaData();
  if (std::optional<OnlineGameModeInfo> map = games_->Info()) {
    // Players who create a table can choose how many points win the game. Otherwise the settings of the map, the kind
    // of table that is played, decide this.
    if (meta.roomCondition > 0) map->winCondition = meta.roomCondition;
    PresentGame::map = map->Game();
    PresentGame::hasOldRules = map->HasOldRules();
    view.SetFeeUi(map->pay, map->coinFee);
    view.ShowMap(*map, table_, map->color);
  }
  view.SetWatched(room_->IsVisitor());
  const bool sharesCards =
      room_->IsVisitor() || (games_->Info() && games_->Info()->mapType == models::MapType::HokmThree);
  if (sharesCards && meta.cardIndex >= 0 && meta.backCardIndex >= 0) {
    view.WearCards(meta.cardIndex, meta.backCardIndex);
  }
}

// --- Time ---

void OnlineTableHelper::StartTime(int seat, std::vector<int> seconds) {
  StopTime();
  time_ = StartRoutine(RunTime(seat, std::move(seconds)));
}

void OnlineTableHelper::StopTime() {
  time_.Stop();
  for (const int seat : View().Seats()) {
    BasePlayer& player = *View().Seat(seat).basePlayer;
    player.ShowKick(false);
    player.myTurnImage->isUrgent = false;
  }
  AudioManager::instance->StopAlarm();
}

Routine OnlineTableHelper::RunTime(int seat, std::vector<int> seconds) {
  const Ref<BasePlayer> player = View().Seat(seat).basePlayer;
  const Ref<BeadRing> ring = player->myTurnImage;
  const bool isOwn = seat == 0 && !room_->IsVisitor();
  const bool canVote = seat != 0 && !room_->IsVisitor();
  const float patience = room_->PatienceWithLate();
  if (isOwn) Window::CallPlayer();
  for (const int& time : seconds) {
    // If a player takes very long, the others can vote to remove them. The button for this appears when three quarters
    // of the player's last countdown have passed.
    const bool isLast = &time == &seconds.back();
    const int late = time - time * 3 / 4;
    bool isAlarmed = false, isLate = false;
    // The first countdown is the player's normal time for a turn. When it has run out, the next one begins as a
    // reserve, and the ring around their picture shows that it is urgent.
    ring->isUrgent = &time != &seconds.front();
    for (float left = static_cast<float>(time); left > 0; left -= Time::DeltaTime()) {
      ring->fillAmount = left / static_cast<float>(time);
      player->SetKickTime(static_cast<int>(std::ceil(left)));
      if (canVote && patience == 0 && isLast && left <= static_cast<float>(late) && !player->isBot &&
          !std::exchange(isLate, true)) {
        player->ShowKick(true);
      }
      if (isOwn && ring->fillAmount < alarmPart && !std::exchange(isAlarmed, true)) {
        AudioManager::instance->PlayTimerAlarm();
      }
      co_await NextFrame();
    }
  }
  if (!canVote || patience == 0) co_return;
  co_await Seconds(patience);
  if (player->isBot) co_return;
  player->ShowKick(true);
  for (float left = voteStands; left > 0 && !player->isBot; left -= Time::DeltaTime()) {
    player->SetKickTime(static_cast<int>(std::ceil(left)));
    co_await NextFrame();
  }
  player->ShowKick(false);
}

// --- The end ---

void OnlineTableHelper::Settle(const RoomView& room, const TableResult& result) {
  using Outcome = OnlineResult::Outcome;
  ended_.reset();
  next_ = FindNext(room);
  if (!games_->Info() || result.isVisitor) return;
  const Outcome outcome = result.hasWon ? Outcome::Won : result.isDraw ? Outcome::Draw : Outcome::Lost;
  std::vector<models::RoomOnlinePlayer> players;
  for (const RoomView::TableSeat& seat : room.TableSeats()) players.push_back(*seat.player);
  // Whether the player can win cups for their clan was decided when they sat down at the table. This is copied into the
  // result of the game, which shows the cups.
  for (const models::RoomOnlinePlayer& seated : room.meta.orderedRoomOnlinePlayers) {
    if (room.IsLocal(seated)) players.front().canClaimDuelCups = seated.canClaimDuelCups;
  }
  ended_ = std::make_unique<OnlineResult>(*games_->Info(), outcome, players);
  if (room.IsWithFriends()) ended_->NoteCompany();
  ended_->Settle(table_, result.winner ? std::nullopt : std::optional(result.points), result.winner, result.counts);
}

NextRoom OnlineTableHelper::FindNext(const RoomView& room) const {
  const auto& recipe = core_->currentGameModeData;
  if (!recipe) return {};
  // Only a company's own table begins by itself.
  const bool isOwn = games_->Info() && games_->Info()->isCustom;
  if (!room.meta.startRoomManually) return isOwn ? NextRoom(CompanysRoom{}) : NextRoom();
  if (room.IsCreator()) return OwnRoom{room.meta.roomName, recipe->password, veloria::TableOf(room.meta)};
  const auto* const host =
      FindBy(room.players.onlinePlayers, &models::RoomOnlinePlayer::firstJoinOrder, std::uint8_t{1});
  if (!host || host->playerType != models::OnlinePlayerType::Player) return {};
  return HostsRoom{host->playerId, host->name, recipe->password, room.meta.roomFee};
}

Routine OnlineTableHelper::EndGame(TableResult result, ActionPipe::Turn turn) {
  StopTime();
  View().ShowTurn({});
  View().audience = room_->GetAudience();
  const std::unique_ptr<OnlineResult> ended = std::move(ended_);
  co_await View().ShowFinalScore(result.points);
  if (ended) {
    co_await ended->Show(Ref<TableView>(View()));
  } else {
    GameEndPanel::WatchGame().ShowPlayers(View(), result.winner ? std::nullopt : std::optional(result.points),
                                          result.winner, result.counts);
    co_await Seconds(visitorsLook);
  }
  std::function<void()> playAgain = [map = games_->Info(), server = core_->CurrentServerId(), next = next_] {
    // If the player wants another duel between clans, all conditions are checked again. The season may be over, or the
    // clan may have played all duels that it is allowed today.
    map->IsClanWar() ? OnlineDoor::lobby->StartMap(*map) : OnlineDoor::play->PlayAgain(*map, server, next);
  };
  if (ended && ended->OtherMap()) {
    const auto* const game =
        FindBy(MapCatalogue::onlineCategories, &CategoryModel::categoryType, ended->OtherMap()->mapType);
    playAgain = [map = *ended->OtherMap(), server = game->serverId] {
      OnlineDoor::play->PlayAgain(map, server, CompanysRoom{});
    };
  }
  // Leaving the room removes the table, and this routine would stop at its next pause. So the lines below must not wait
  // for anything.
  room_->KickPlayerOut({.goesToMainMenu = true});
  UIManager::instance->Leave();
  if (ended && ended->PlaysAgain() && !ended->LeadsOverMenu()) {
    core_->screens.ShowWaitPage(findingGame);
  }
  if (ended) ended->ShowGain(ended->PlaysAgain() ? playAgain : nullptr);
}

}  // namespace veloria
