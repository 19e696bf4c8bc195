/*
 * Takes a player through an offline game, from the entry checks and the fee to the prize and the
 * result panel. StartNewGAme checks, then a routine pays and hands over to the game registered for
 * the map type. UseMap copies the map's stakes into the table fields, which SettleGame may still
 * change and ShowResult then displays, so settling has to come before showing. The map stays set
 * after the table is cleared, which lets StartAgain find it.
 */
#include "games/cardtable/OfflineStart.h"

#include "app/GameManager.h"
#include "app/analytics/GameAnalyticsUtil.h"
#include "app/player/PlayerData.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "games/cardtable/AiPlayers.h"
#include "games/cardtable/OfflineGames.h"
#include "games/cardtable/OfflineRoomManager.h"
#include "lobby/OfflineGameMode.h"
#include "progression/AchievementManager.h"
#include "progression/ExpManager.h"
#include "shop/VipManager.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

void ReportCoins(FlowType flow, int coins, const char* reason, const OfflineGameModeInfo& map) {
  GameAnalyticsUtil::NewResourceEvent(flow, GameAnalyticsCurrencyType::Coin, static_cast<float>(coins), reason,
                                      "Offline_" + map.id);
}

}  // namespace

void OfflineStart::Describe(Type& type) { type.Operation("EndGame", &OfflineStart::EndGame); }

// Checks only the membership; level and coins are left to StartNewGAme. Either membership is
// enough if the map asks for it, and a map that asks for neither is refused here.
void OfflineStart::StartVipNewGame(int value) {
  UIManager& ui = *UIManager::instance;
  const OfflineGameModeInfo& map = *ui.offlineGameModeInfo.at(static_cast<std::size_t>(value));
  if ((map.vip && VipManager::VIP()) || (map.vipm && VipManager::VIPm())) {
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->vipEnter);
    StartNewGAme(value);
    return;
  }
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->vipError);
  if (map.vipm) {
    ui.OpenErrorPanel("You Don't Have VIP Account", "برای ورود به این میز نیاز به اشتراک VIP دارید");
  } else {
    ui.OpenErrorPanel("You Don't Have VIP+ Account", "برای ورود به این میز نیاز به اشتراک VIP+ دارید");
  }
}

void OfflineStart::StartNewGAme(int value) {
  UIManager& ui = *UIManager::instance;
  const OfflineMapRecord map = ui.offlineGameModeInfo.at(static_cast<std::size_t>(value));
  // Nothing is paid before it is sure that there is something to play.
  if (!OfflineGames::Find(map->mapType)) return ui.ComingSoon();
  if (GameManager::instance->Level() < map->lvlNeed) {
    return ui.OpenErrorPanel("Not Enough LVL", "سطح شما برای ورود به این نقشه کافی نیست");
  }
  if (GameManager::instance->Coin() < map->pay) {
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->dontPlay);
    return ui.OpenPopup(ui.notEnoughMoney);
  }
  // A second tap during the page change replaces the first start, which has not paid yet, so the
  // fee is taken once.
  starting_.Stop();
  starting_ = GameManager::instance->StartRoutine(StartNewGAmeCroutine(map));
}

// The half second is the only wait. Stopping the routine during it leaves coins and saved data as
// they were; after it, everything up to the start of the game runs without a break.
Routine OfflineStart::StartNewGAmeCroutine(OfflineMapRecord map) {
  // No map can be opened while the page changes. EndGame sets this back too, since it may stop the
  // routine before the line below the wait is reached.
  OfflineGameMode::CanOpenMap = false;
  UIManager::instance->ChangePage();
  co_await Seconds(0.5f);
  OfflineGameMode::CanOpenMap = true;
  UseMap(map);
  GameManager& manager = *GameManager::instance;
  if (manager.isLuckyMan) manager.DecreaseLucky();
  // Has to come before the luck is saved below, so that a resumed game has the same luck.
  NeedChance();

  models::OfflineRoomMetaData meta;
  meta.roomName = map->id;
  meta.roomFee = map->pay;
  meta.roomCondition = map->winCondition;
  meta.roomType = map->mapType;
  meta.playersCount = map->playersCount;
  meta.ludoGameType = map->ludoGameType;
  meta.playerIndexes = SetPlayerIndexes(3);
  UIManager::instance->OfflinePlayersSetup(meta.playerIndexes);

  // Paid, counted and kept in one go: a game killed now has either not begun, or goes on. It counts as lost until it
  // is won.
  manager.DecreaseCoin(map->pay, map->id);
  manager.IncreaseGameModeOfflineLose(map->id);
  ReportCoins(FlowType::Sink, map->pay, "StartGame", *map);
  if (OfflineGameHelper::IsSyncingEnabled()) {
    OfflineRoomManager::SetRoomMetaData(meta);
    OfflineGameHelper::SetRejoinGameMode(OfflineGameHelper::canRejoin);
    OfflineGameHelper::SetRejoinLucky(manager.isLucky);
  }
  manager.SaveOnline();
  // Find cannot return null here: StartNewGAme has checked the type, and registered games are not
  // removed.
  OfflineGames::Find(map->mapType)->start();
}

// Level 1 always gets luck. Others need at least three counted losses and then a favourable draw,
// and no number is drawn before that. Granting luck sets the count to 0, so the next bad run
// starts afresh.
void OfflineStart::NeedChance() {
  GameManager& manager = *GameManager::instance;
  const bool hasBadRun = manager.LoseNum() >= 3 && World::Get().random.Range(0, 2) == 1;
  if (manager.Level() != 1 && !hasBadRun) return;
  manager.isLucky = manager.luckyMan = true;
  manager.SetLoseNum(0);
}

void OfflineStart::CountHand(bool hasWon) {
  GameManager& manager = *GameManager::instance;
  manager.CheckForLucky();
  if (!hasWon) manager.SetLoseNum(manager.LoseNum() + 1);
}

// The stakes are copied afresh for each game because SettleGame overwrites the experience and
// cups. They are read before the record is moved into currentGameModeInfo; from there on only that
// member may be used.
void OfflineStart::UseMap(OfflineMapRecord map) {
  winGameConditionNum = map->winCondition;
  tableFee = map->pay;
  tableReward = map->reward;
  tableCup = map->cupReward;
  tableExp = map->expReward;
  currentGameModeInfo = std::move(map);
  UIManager& ui = *UIManager::instance;
  ui.SetFeeUi(tableFee, true);
  ui.SetIngameNameCity(LanguageManager::IsFarsi() ? currentGameModeInfo->nameFa : currentGameModeInfo->nameEn,
                       winGameConditionNum);
  if (currentGameModeInfo->background) {
    GameManager::instance->SetMapBackground(currentGameModeInfo->background, currentGameModeInfo->bgColor);
  }
}

// Before any map was used there is no game to reset, but the table is hidden all the same.
void OfflineStart::ClearGame() {
  if (currentGameModeInfo) OfflineGames::Find(currentGameModeInfo->mapType)->reset();
  UIManager::instance->table->SetActive(false);
  UIManager::instance->ResetLucky(false);
}

void OfflineStart::EndGame() {
  starting_.Stop();
  OfflineGameMode::CanOpenMap = true;
  ClearGame();
  UIManager::instance->GoToMainMenu();
}

// Call it once for each finished game, before ShowResult: it adjusts tableExp and tableCup, which
// the panel reads, and a second call would pay again.
void OfflineStart::SettleGame(bool hasWon) {
  GameManager& manager = *GameManager::instance;
  const OfflineGameModeInfo& map = *currentGameModeInfo;
  OfflineRoomManager::ResetRejoinProperties();
  if (manager.Level() == 1 && Preferences::GetInt("first_game") == 0) {
    // Whoever plays his first game reaches the next level, won or lost.
    tableExp = ExpManager::instance->CurrentLvl().maxValue * (hasWon ? 1 : 10) + (hasWon ? 1 : 10);
    PlayerData::Save("first_game", 1);
    EventUtil::SendEvent("First_Offline_Game_Ended");
  }
  if (!manager.CountsCups()) tableCup = 0;
  if (hasWon) {
    // A map without a prize still pays VIP holders their share, counted on the fee.
    const bool hasPrize = tableReward > 0;
    manager.IncreaseCoin(hasPrize ? tableReward : tableFee, map.id,
                         hasPrize ? Economy::Vip::WithBonus : Economy::Vip::BonusOnly, Economy::Grant::Silent);
    manager.IncreaseCup(tableCup);
    AchievementManager::CheckMapAchievement(map.id, true);
    manager.SetWinCount(manager.WinCount() + 1);
    manager.SetLoseCount(std::max(manager.LoseCount() - 1, 0));
    ReportCoins(FlowType::Source, tableReward, "WinGame", map);
  }
  manager.EarnExp(hasWon ? tableExp : tableExp / 10);
  GameAnalyticsUtil::NewProgressionEvent(hasWon ? ProgressionStatus::Complete : ProgressionStatus::Fail,
                                         hasWon ? "WinGame" : "LoseGame", map.id);
  manager.SaveOnline();
}

// Both flags are cleared before the panel opens, so an earlier dismissal or wish cannot count for
// this result. The table stays until SkipPanel is called. The wish to play again is read right
// after that, so PlayAgain has to be called first.
Routine OfflineStart::ShowResult(bool hasWon, std::array<int, 2> points) {
  UIManager& ui = *UIManager::instance;
  skipPanel = playsAgain_ = false;
  if (hasWon) {
    ui.WinGame(tableReward, tableFee, tableCup, tableExp, false, false, true, 0);
  } else {
    ui.LoseGame(tableCup, tableExp / 10);
  }
  ui.ShowPlayersOn(*ui.activePanel, points);
  co_await Until([this] { return skipPanel; });
  ClearGame();
  GameManager& manager = *GameManager::instance;
  if (playsAgain_) {
    ui.ShowCoin();
    manager.MapActivate();
    // The new game waits for this callback; until then PlayAgain(false) can still call it off.
    manager.IncreaseExp(0, [this] { StartAgain(); });
  } else if (hasWon) {
    manager.GetUiCup();
  } else {
    manager.IncreaseExp(0);
  }
}

void OfflineStart::StartAgain() {
  const bool isWaiting = UIManager::instance->gameMode->IsShown();
  // The exchange stands first so that the wish is used up even when the map screen is no longer
  // shown. Otherwise it could start a game later.
  if (std::exchange(playsAgain_, false) && isWaiting) StartNewGAme(currentGameModeInfo->index);
}

// Shuffles all places and keeps the first few, so none comes twice. A negative count gives an
// empty list, and a count above the catalogue's size gives the whole of it.
std::vector<int> OfflineStart::SetPlayerIndexes(int aiPlayerCount) {
  std::vector<int> all(AiPlayers().size());
  for (std::size_t i = 0; i < all.size(); ++i) all[i] = static_cast<int>(i);
  World::Get().random.Shuffle(all);
  all.resize(std::min(all.size(), static_cast<std::size_t>(std::max(aiPlayerCount, 0))));
  return all;
}

}  // namespace veloria
