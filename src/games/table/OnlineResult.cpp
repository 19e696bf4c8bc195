#include "games/table/OnlineResult.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "games/table/GameEndPanel.h"
#include "games/table/TableView.h"
#include "player/LastGames.h"
#include "progression/AchievementManager.h"
#include "progression/GameRewards.h"

namespace veloria {

namespace {

int Experience(const OnlineGameModeInfo& map, OnlineResult::Outcome outcome) {
  return outcome == OnlineResult::Outcome::Won ? map.expReward : map.expReward / 10;
}

}  // namespace

void OnlineResult::Settle(const OnlineGameModeInfo& map, Outcome outcome) {
  if (outcome == Outcome::Won) {
    if (!map.tournament) {
      Economy::IncreaseTicket(static_cast<float>(map.reward), map.id, Economy::Grant::Silent);
      GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket,
                                          static_cast<float>(map.reward), "WinGame",
                                          "Online_" + NameOf(map.mapType) + "_" + map.id);
    }
    Economy::IncreaseCup(map.cupReward);
    Economy::CountWin();
    AchievementManager::CheckMapAchievement(map.id, true);
  }
  GameRewards::EarnExp(Experience(map, outcome));
  // A draw is neither won nor lost, so it has no place among the last games.
  if (outcome != Outcome::Draw) {
    const bool hasWon = outcome == Outcome::Won;
    LastGames::SaveLastGame(map.id, hasWon ? "w" : "l");
    GameAnalyticsUtil::NewProgressionEvent(hasWon ? ProgressionStatus::Complete : ProgressionStatus::Fail,
                                           hasWon ? "WinGame" : "LoseGame", "Online");
  }
  ProfileUpload::SaveOnline();
}

Routine OnlineResult::Show(Ref<TableView> table, OnlineGameModeInfo map, Outcome outcome,
                           std::optional<std::array<int, 2>> points, std::optional<int> winner) {
  const int experience = Experience(map, outcome);
  GameEndPanel& panel = outcome == Outcome::Won ? GameEndPanel::WinGame(map.tournament ? 0 : map.reward, map.pay,
                                                                        map.cupReward, experience, true, false, true, 0)
                                                : GameEndPanel::LoseGame(experience);
  panel.ShowPlayers(*table, points, winner);
  co_await Until([&panel] { return panel.answer.has_value(); });
}

void OnlineResult::ShowGain(const OnlineGameModeInfo& map, Outcome outcome) {
  GameRewards& rewards = *GameRewards::instance;
  if (outcome == Outcome::Won && !map.tournament) {
    rewards.GetUiCup(GameRewards::OnlineReward{.tableName = map.id, .cups = map.cupReward, .ticketReward = map.reward});
  } else {
    rewards.IncreaseExp(0);
  }
}

}  // namespace veloria
