#include "games/table/OfflineResult.h"

#include "engine/platform/Preferences.h"
#include "games/maps/GameEnds.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/ExpManager.h"
#include "games/progression/GameRewards.h"
#include "games/table/GameEndPanel.h"
#include "games/table/OfflineRoomManager.h"
#include "player/LastGames.h"
#include "player/PlayerData.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

using models::GameResultData;

namespace {

// Calculates the experience points for a game. In their very first game, players get enough to reach the next level,
// whether they win or lose.
int EarnedExperience(const OfflineGameModeInfo& map, bool isLost) {
  if (Economy::Level() == 1 && Preferences::GetInt("first_game") == 0) {
    PlayerData::Save("first_game", 1);
    EventUtil::SendEvent("First_Offline_Game_Ended");
    return ExpManager::CurrentLvl().maxValue + 1;
  }
  return isLost ? map.expReward / 10 : map.expReward;
}

const char* ProgressOf(OfflineResult::Outcome outcome) {
  switch (outcome) {
    case OfflineResult::Outcome::Lost:
      return "LoseGame";
    case OfflineResult::Outcome::Draw:
      return "DrawGame";
    default:
      return "WinGame";
  }
}

}  // namespace

OfflineResult::Outcome OfflineResult::OutcomeFor(std::optional<int> winner) {
  return !winner ? Outcome::Draw : *winner == 0 ? Outcome::Won : Outcome::Lost;
}

GameResultData OfflineResult::Settle(const OfflineGameModeInfo& map, Outcome outcome,
                                     std::optional<std::array<int, 2>> points, std::optional<int> winner,
                                     const std::vector<int>& counts) {
  const bool isLost = outcome == Outcome::Lost;
  GameResultData result{.room = OfflineRoomManager::GetRoomMetaData().value_or(models::OfflineRoomMetaData()),
                        .outcome = outcome,
                        .winner = winner.value_or(-1),
                        .cups = !isLost && Economy::CountsCups() ? map.cupReward : 0,
                        .exp = EarnedExperience(map, isLost)};
  if (points) result.points.assign(points->begin(), points->end());
  result.counts.assign(counts.begin(), counts.end());
  OfflineRoomManager::ResetRejoinProperties();
  if (!isLost) Economy::IncreaseCup(result.cups);
  if (outcome == Outcome::Won) {
    result.coins = map.reward;
    // Pays the prize for a won game. Players with a VIP membership get a bonus on top. Some games have no prize. There
    // the VIP players still get their bonus, which then depends on the entry fee.
    const bool hasPrize = map.reward > 0;
    Economy::IncreaseCoin(hasPrize ? map.reward : map.pay, map.id,
                          hasPrize ? Economy::Vip::WithBonus : Economy::Vip::BonusOnly, Economy::Grant::Silent);
    AchievementManager::CheckMapAchievement(map.id, AchievementManager::Mode::Offline, true);
    Economy::CountWin();
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin,
                                        static_cast<float>(map.reward), "WinGame", "Offline_" + map.id);
  } else if (outcome == Outcome::Draw) {
    result.coins = map.pay;
    Economy::IncreaseCoin(map.pay, map.id, Economy::Vip::NoBonus, Economy::Grant::Silent);
    Economy::TakeBackLose(map.id, false);
  }
  if (IsShedding(map.mapType)) {
    LastGames::SaveLastGame(map.id, outcome == Outcome::Won ? "w" : "l");
  }
  GameRewards::EarnExp(result.exp);
  GameAnalyticsUtil::NewProgressionEvent(isLost ? ProgressionStatus::Fail : ProgressionStatus::Complete,
                                         ProgressOf(outcome), map.id);
  // The result must be saved before the event `offlinePaid` is raised, because the functions that this event calls may
  // save other data of the player.
  UnseenResult::Keep(result);
  GameEnds::offlinePaid.Invoke(map, result);
  UnseenResult::Keep(result);
  ProfileUpload::SaveOnline();
  return result;
}

GameEndPanel& OfflineResult::Show(const TableView& table, const GameResultData& result) {
  constexpr bool onlineMode = false, isTicketFee = false;
  GameEndPanel& panel = result.outcome == Outcome::Lost
                            ? GameEndPanel::LoseGame(result.exp)
                            : GameEndPanel::WinGame(result.coins, result.room.roomFee, result.cups, result.exp,
                                                    onlineMode, result.outcome == Outcome::Draw, isTicketFee, 0);
  panel.ShowFee(result.room.roomFee, true);
  panel.ShowPlayers(table, result);
  return panel;
}

void OfflineResult::ShowGain(const GameResultData& result, std::function<void()> onDone) {
  GameRewards& rewards = *GameRewards::instance;
  if (result.outcome == Outcome::Lost) {
    rewards.IncreaseExp(0, std::move(onDone));
  } else {
    rewards.GetUiCup(GameRewards::OfflineReward{result.room.roomName, result.coins, result.cups}, std::move(onDone));
  }
}

}  // namespace veloria
