#include "games/cardtable/OfflineStart.h"

#include "app/GameManager.h"
#include "app/player/PlayerData.h"
#include "base/Json.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "games/cardtable/AiPlayers.h"
#include "games/cardtable/OfflineGames.h"
#include "games/cardtable/OfflineRoomManager.h"
#include "lobby/OfflineGameMode.h"
#include "progression/ExpManager.h"
#include "shop/VipManager.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// Experience that is still to be gained.
constexpr const char* experienceKey = "offline_table_exp";
// Hands lost since luck helped last.
constexpr const char* lostHandsKey = "losenum";

void Count(const char* key, int change) { PlayerData::Save(key, std::max(Preferences::GetInt(key) + change, 0)); }

// One map's number in a record of all maps.
void CountMap(const char* key, const std::string& map, int change) {
  Json record = Json::Parse(Preferences::GetString(key, "{}"));
  record.Set(map, std::max(record.Get(map, 0) + change, 0));
  PlayerData::Save(key, record.Write());
}

void CountLoss(const std::string& map, int change) {
  CountMap("lose_offline", map, change);
  Count("losecount", change);
}

}  // namespace

void OfflineStart::Describe(Type& type) { type.Operation("EndGame", &OfflineStart::EndGame); }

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
  starting_.Stop();
  starting_ = GameManager::instance->StartRoutine(StartNewGAmeCroutine(map));
}

Routine OfflineStart::StartNewGAmeCroutine(OfflineMapRecord map) {
  OfflineGameMode::CanOpenMap = false;
  UIManager::instance->ChangePage();
  co_await Seconds(0.5f);
  OfflineGameMode::CanOpenMap = true;
  UseMap(map);
  if (isLuckyMan) GameManager::instance->DecreaseLucky();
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
  GameManager& manager = *GameManager::instance;
  manager.SetCoin(manager.Coin() - map->pay);
  CountLoss(map->id, 1);
  if (OfflineGameHelper::IsSyncingEnabled()) {
    OfflineRoomManager::SetRoomMetaData(meta);
    OfflineGameHelper::SetRejoinGameMode(OfflineGameHelper::canRejoin);
    OfflineGameHelper::SetRejoinLucky(isLucky);
  }
  OfflineGames::Find(map->mapType)->start();
}

void OfflineStart::NeedChance() {
  GameManager& manager = *GameManager::instance;
  const bool hasBadRun = Preferences::GetInt(lostHandsKey) >= 3 && World::Get().random.Range(0, 2) == 1;
  if (manager.Level() != 1 && !hasBadRun) return;
  isLucky = luckyMan = true;
  Preferences::SetInt(lostHandsKey, 0);
}

void OfflineStart::CountHand(bool hasWon) {
  if (luckyMan) isLucky = World::Get().random.Range(0, winGameConditionNum) == 0;
  if (!hasWon) Preferences::SetInt(lostHandsKey, Preferences::GetInt(lostHandsKey) + 1);
}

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
}

void OfflineStart::ClearGame() {
  isLucky = luckyMan = isLuckyMan = false;
  if (currentGameModeInfo) OfflineGames::Find(currentGameModeInfo->mapType)->reset();
  UIManager::instance->table->SetActive(false);
  UIManager::instance->ResetLucky(false);
}

void OfflineStart::EndGame() {
  starting_.Stop();
  ClearGame();
  UIManager::instance->GoToMainMenu();
}

void OfflineStart::SettleGame(bool hasWon) {
  GameManager& manager = *GameManager::instance;
  OfflineRoomManager::ResetRejoinProperties();
  if (manager.Level() == 1 && Preferences::GetInt("first_game") == 0) {
    // Whoever plays his first game reaches the next level, won or lost.
    tableExp = ExpManager::instance->CurrentLvl().maxValue * (hasWon ? 1 : 10) + (hasWon ? 1 : 10);
    PlayerData::Save("first_game", 1);
  }
  // Cups count from the level on that opens the leaderboard.
  if (manager.Level() < manager.Setting("lb_level", 5)) tableCup = 0;
  int experience = hasWon ? tableExp : tableExp / 10;
  if (hasWon) {
    manager.SetCoin(
        std::min(manager.Coin() + tableReward + VipManager::instance->GetVipCoin(tableReward), manager.MaxTotalCoin()));
    Count("score_online", tableCup + VipManager::instance->GetVipCup(tableCup));
    CountMap("win_offline", currentGameModeInfo->id, 1);
    Count("wincount", 1);
    CountLoss(currentGameModeInfo->id, -1);
    experience += VipManager::instance->GetVipXp(experience);
  }
  PlayerData::Save(experienceKey, experience);
}

void OfflineStart::GainExperience() {
  const int experience = Preferences::GetInt(experienceKey);
  PlayerData::Remove(experienceKey);
  if (experience > 0) ExpManager::instance->IncreaseExp(experience);
}

Routine OfflineStart::ShowResult(bool hasWon, std::array<int, 2> points) {
  UIManager& ui = *UIManager::instance;
  skipPanel = false;
  if (hasWon) {
    ui.WinGame(tableReward, tableFee, tableCup, tableExp, false, false, true, 0);
  } else {
    ui.LoseGame(tableCup, tableExp / 10);
  }
  ui.ShowPlayersOn(*ui.activePanel, points);
  co_await Until([this] { return skipPanel; });
  GainExperience();
  ui.ShowCoin();
  ui.SetProfileData(true);
  ui.SetWinGamePercentage();
  GameManager::instance->MapActivate();
  ClearGame();
  if (std::exchange(playsAgain_, false)) StartNewGAme(currentGameModeInfo->index);
}

std::vector<int> OfflineStart::SetPlayerIndexes(int aiPlayerCount) {
  std::vector<int> all(AiPlayers().size());
  for (std::size_t i = 0; i < all.size(); ++i) all[i] = static_cast<int>(i);
  World::Get().random.Shuffle(all);
  all.resize(std::min(all.size(), static_cast<std::size_t>(std::max(aiPlayerCount, 0))));
  return all;
}

}  // namespace veloria
