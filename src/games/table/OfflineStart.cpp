#include "games/table/OfflineStart.h"

#include "ads/GameAds.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "games/progression/GameRewards.h"
#include "games/table/AiPlayers.h"
#include "games/table/GameEndPanel.h"
#include "games/table/LuckyCards.h"
#include "games/table/MapEnterPanel.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineTable.h"
#include "games/table/OfflineUIHelper.h"
#include "games/table/OnlineResult.h"
#include "player/PlayerData.h"
#include "player/PresentGame.h"
#include "player/UnseenResult.h"
#include "player/cosmetics/AvatarUtil.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/VipManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(OfflineStart)

namespace {

// Finds a game map by its id in the catalogue. Returns null if the catalogue doesn't contain it.
template <typename MapRecord>
MapRecord FindMap(const std::vector<MapRecord>& maps, const std::string& id) {
  const auto map = std::ranges::find_if(maps, [&](const MapRecord& entry) { return entry->id == id; });
  return map == maps.end() ? nullptr : *map;
}

// Finds the game map of a saved game, with the fee and the prize that were valid when the game began. If the map is no
// longer in the catalogue, or belongs to another game now, it is restored from the saved data. If the prize wasn't
// saved, it is taken from the catalogue as long as the fee there is still the same; otherwise it is twice the fee.
OfflineMapRecord MapOf(const models::OfflineRoomMetaData& room) {
  const OfflineMapRecord known = FindMap(MapCatalogue::offlineGameModeInfo, room.roomName);
  const bool isSameGame = known && known->mapType == room.roomType;
  auto map = std::make_shared<OfflineGameModeInfo>(isSameGame ? *known : OfflineGameModeInfo());
  if (!isSameGame) {
    map->id = room.roomName;
    map->name = known ? known->name : Words::Same(room.roomName);
    map->index = -1;
    map->mapType = room.roomType;
  }
  const int fee = std::max(room.roomFee, 0);
  const bool costsTheSame = isSameGame && map->pay == fee;
  map->pay = fee;
  map->reward = OfflineGameHelper::RejoinReward().value_or(costsTheSame ? map->reward : 2 * fee);
  map->playersCount = room.playersCount;
  map->winCondition = room.roomCondition;
  map->ludoGameType = room.ludoGameType;
  return map;
}

}  // namespace

void OfflineStart::Describe(Type& type) {
  VELORIA_FIELDS(OfflineStart, tables);
  VELORIA_OPERATIONS(OfflineStart, EndGame);
}

// --- Into a game ---

void OfflineStart::StartVipNewGame(int value) {
  const OfflineGameModeInfo& map = *MapCatalogue::offlineGameModeInfo.at(static_cast<std::size_t>(value));
  if ((map.vip && VipManager::VIP()) || (map.vipm && VipManager::VIPm())) {
    if (!entering_.IsRunning()) entering_ = StartRoutine(EnterVip(value));
    return;
  }
  PlaySound(AudioManager::instance->vipError);
  Tell(map.VipRefusal());
}

Routine OfflineStart::EnterVip(int value) {
  UIManager& ui = *UIManager::instance;
  PlaySound(AudioManager::instance->vipEnter);
  ui.ShowLoading(true);
  co_await Seconds(3);
  ui.ShowLoading(false);
  if (ui.gameMode->IsShown()) StartNewGame(value);
}

void OfflineStart::StartNewGame(int value, std::vector<int> company) {
  UIManager& ui = *UIManager::instance;
  const OfflineMapRecord map = MapCatalogue::offlineGameModeInfo.at(static_cast<std::size_t>(value));
  // Checks whether the player may start this game before they pay the entry fee.
  if (!OfflineGames::Has(map->mapType)) return ui.ComingSoon();
  if (OfflineUIHelper::instance->OfferRejoin()) return;
  if (Economy::Level() < map->lvlNeed) return Tell(lowLevel);
  if (!Economy::CheckCanPay(map->pay, true)) return;
  playsAgain_ = false;  // the player has chosen a new game, so an earlier wish to repeat the last one no longer counts
  starting_.Stop();
  starting_ = StartRoutine(StartNewGameRoutine(map, std::move(company)));
}

Routine OfflineStart::StartNewGameRoutine(OfflineMapRecord map, std::vector<int> company) {
  LuckyCards& luck = *LuckyCards::instance;
  const auto isFree = std::make_shared<bool>();
  GameAds::instance->BeforeGame(luck.isLucky, [this, isFree, &luck](std::optional<bool> isLucky) {
    if (!isLucky) return starting_.Stop();
    *isFree = true;
    if (*isLucky) luck.Give();
  });
  if (!*isFree) co_await Until([isFree] { return *isFree; });
  MapEnterPanel::instance->EnterAnimation(*map);
  UIManager::instance->ChangePage();
  co_await Seconds(0.5f);
  if (luck.isLuckyMan) Economy::DecreaseLucky();
  luck.NeedChance();

  models::OfflineRoomMetaData meta;
  meta.roomName = map->id;
  meta.roomFee = map->pay;
  meta.roomCondition = map->winCondition;
  meta.roomType = map->mapType;
  meta.playersCount = map->playersCount;
  meta.ludoGameType = map->ludoGameType;
  const int opponents = OfflineGames::TableOf(map->mapType, *tables).SeatCount(*map) - 1;
  meta.playerIndexes = std::ssize(company) == opponents ? std::move(company) : SetPlayerIndexes(opponents);
  OfflineTable& table = SetTable(map, meta.playerIndexes);

  // Takes the entry fee and saves the new game in one step. So if the program ends now, the player has either not paid,
  // or can continue the game. The game counts as lost until the player wins it.
  Economy::DecreaseCoin(map->pay, map->id);
  Economy::IncreaseGameModeOfflineLose(map->id);
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Coin, static_cast<float>(map->pay),
                                      "StartGame", "Offline_" + map->id);
  if (Preferences::GetInt("firstgame") == 0) {
    PlayerData::Save("firstgame", 1);
    EventUtil::SendEvent("First_Offline_Game_Started");
  }
  OfflineRoomManager::SetRoomMetaData(meta);
  OfflineGameHelper::SetRejoinReward(map->reward);
  if (OfflineGameHelper::IsSyncingEnabled()) {
    OfflineGameHelper::SetRejoinGameMode(OfflineGameHelper::canRejoin);
    OfflineGameHelper::SetRejoinLucky(luck.isLucky);
  }
  ProfileUpload::SaveOnline();
  GameAds::instance->CountGame();
  table.StartGame();
}

bool OfflineStart::Resume(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) {
  if (!OfflineGames::Has(meta.roomType)) return false;
  LuckyCards::instance->Set(OfflineGameHelper::RejoinLucky());
  OfflineTable& table = SetTable(MapOf(meta), meta.playerIndexes);
  table.View().SetFeeUi(0, true);  // a continued game shows no entry fee, because the player has already paid it
  GameAds::instance->CountGame();
  table.ResumeGame(meta, round);
  return true;
}

OfflineTable& OfflineStart::SetTable(OfflineMapRecord map, std::vector<int> playerIndexes) {
  // An advert may have led the player away from the table during the last game. Then that game is still running and is
  // stopped here.
  if (table_) table_->ResetGame();
  showing_.Stop();
  PresentGame::gameMode = PresentGame::GameMode::Offline;
  settled_.reset();
  PresentGame::map = map->mapType;
  PresentGame::hasOldRules = false;
  winGameConditionNum = map->winCondition;
  currentGameModeInfo = std::move(map);
  const OfflineGameModeInfo& info = *currentGameModeInfo;

  OfflineTable& table = OfflineGames::TableOf(info.mapType, *tables);
  table_ = table;
  TableView& view = table.View();
  view.TableInit();
  // Adds computer players if a saved game has fewer of them than the table has seats.
  const auto opponents = static_cast<std::size_t>(table.SeatCount(info) - 1);
  for (int other = 0; playerIndexes.size() < opponents; ++other) {
    if (std::ranges::find(playerIndexes, other) == playerIndexes.end()) playerIndexes.push_back(other);
  }
  view.OfflinePlayersSetup(playerIndexes);
  view.SetFeeUi(info.pay, true);
  view.ShowMap(info, info.mapType, info.bgColor);
  view.ShowLucky(LuckyCards::instance->isLucky);
  return table;
}

std::vector<int> OfflineStart::SetPlayerIndexes(int aiPlayerCount) {
  // Computer players who look like the player stay away, so that nobody sits across from their own face.
  const Picture own = AvatarUtil::GetSelectedAvatar();
  std::vector<int> all;
  for (std::size_t i = 0; i < AiPlayers().size(); ++i) {
    if (AiPlayers()[i].avatar != own) all.push_back(static_cast<int>(i));
  }
  World::Get().random.Shuffle(all);
  all.resize(std::min(all.size(), static_cast<std::size_t>(std::max(aiPlayerCount, 0))));
  return all;
}

// --- Out of a game ---

void OfflineStart::ClearGame() {
  showing_.Stop();
  if (table_) {
    table_->ResetGame();
    table_->GetObject().SetActive(false);
    table_ = {};
  }
  LuckyCards::instance->Set(false);
}

void OfflineStart::EndGame() {
  starting_.Stop();
  UIManager::instance->Leave();
  EndLeftGame();
}

void OfflineStart::EndLeftGame() {
  ClearGame();
  // The player may leave the table after the last move, but before the result is shown. Then the menu still shows what
  // they have won.
  playsAgain_ = false;
  ShowGains();
}

// An advert can lead the player from the table directly to the menu. In this case the game at the table is ended here.
void OfflineStart::Update() {
  if (table_ && UIManager::instance->mainMenu->IsShown()) EndLeftGame();
}

void OfflineStart::SettleGame(OfflineResult::Outcome outcome, std::optional<std::array<int, 2>> points,
                              std::optional<int> winner, const std::vector<int>& counts) {
  settled_ = OfflineResult::Settle(*currentGameModeInfo, outcome, points, winner, counts);
}

void OfflineStart::Start() {
  if (UnseenResult::Exists()) StartRoutine(ShowUnseenResult());
}

Routine OfflineStart::ShowUnseenResult() {
  const WindowTurn turn(WindowTurn::Rank::Result);
  co_await turn.Comes();
  const std::optional<models::GameResultData> result = UnseenResult::Get();
  if (result && !result->players.empty()) {
    const OnlineMapRecord map = FindMap(MapCatalogue::onlineGameModeInfo, result->room.roomName);
    if (map && OfflineGames::Has(result->room.roomType)) {
      if (co_await ShowOnlineResult(*map, *result)) co_return;
      UIManager::instance->Leave();
    }
  }
  if (!result || !result->players.empty() || !OfflineGames::Has(result->room.roomType)) {
    UnseenResult::Forget();
    GameRewards::instance->IncreaseExp(0);
    co_return;
  }
  SetTable(MapOf(result->room), result->room.playerIndexes).ResetGame();
  settled_ = result;
  showing_ = StartRoutine(ShowResult());
  co_await showing_;
}

Routine OfflineStart::ShowOnlineResult(OnlineGameModeInfo map, models::GameResultData unseen) {
  PresentGame::gameMode = PresentGame::GameMode::Online;
  TableView& view = OfflineGames::TableOf(unseen.room.roomType, *tables).View();
  view.TableInit();
  view.OnlinePlayersSetup(unseen.players);
  view.Clear();
  view.SetFeeUi(0, map.coinFee);
  view.ShowMap(map, unseen.room.roomType, map.color);
  OnlineResult result(map, std::move(unseen));
  co_await result.Show(Ref<TableView>(view));
  UIManager::instance->Leave();
  // The connection to the server of the last online game no longer exists. If the player wants another game, they start
  // it from the online lobby.
  const std::function<void()> playAgain = [] { OnlineDoor::play->ConnectToLobby(nullptr); };
  result.ShowGain(result.PlaysAgain() ? playAgain : nullptr);
}

Routine OfflineStart::ShowResult() {
  const auto& points = settled_->points;
  co_await table_->View().ShowFinalScore(points.size() == 2 ? std::array{points[0], points[1]} : std::array{0, 0});
  const GameEndPanel& panel = OfflineResult::Show(table_->View(), *settled_);
  co_await Until([&panel] { return panel.answer.has_value(); });
  playsAgain_ = panel.answer == GameEndPanel::Answer::Again;
  UIManager::instance->Leave();
  if (playsAgain_) UIManager::instance->OpenPanel(UIManager::instance->gameMode);
  ShowGains();
  ClearGame();  // clearing the table also stops this routine, so this must be its last line
}

void OfflineStart::ShowGains() {
  const std::optional<models::GameResultData> result = std::exchange(settled_, {});
  // A player who leaves the table before the result is shown doesn't get to see it at the next start of the program,
  // because they know how the game has ended.
  if (result) UnseenResult::Forget();
  if (result && playsAgain_) {
    Economy::changed.Invoke(Economy::Currency::Coin);
    return GameRewards::instance->IncreaseExp(0, [this, company = result->room.playerIndexes] {
      GameEndPanel::BeginNext([this, company] { StartAgain(company); });
    });
  }
  // If it is time for an advert, it comes first. Otherwise it would cover the message about what the player has won.
  GameAds::instance->CheckForForceStuff([result] {
    if (!result) return;
    OfflineResult::ShowGain(*result, [result] { GameAds::instance->AfterGame(*result); });
  });
}

void OfflineStart::StartAgain(std::vector<int> company) {
  const bool isWaiting = UIManager::instance->gameMode->IsShown();
  const int map = currentGameModeInfo->index;
  if (std::exchange(playsAgain_, false) && isWaiting && map >= 0) StartNewGame(map, std::move(company));
}

}  // namespace veloria
