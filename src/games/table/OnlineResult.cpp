#include "games/table/OnlineResult.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "games/table/GameEndPanel.h"
#include "games/table/TableView.h"
#include "player/LastGames.h"
#include "progression/AchievementManager.h"
#include "progression/GameRewards.h"
#include "settings/GameSettings.h"

namespace veloria {

using models::MapType;
using models::RoomOnlinePlayer;

OnlineResult::OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<RoomOnlinePlayer>& players)
    : map_(map), outcome_(outcome) {
  const auto isNewcomer = [](const RoomOnlinePlayer& player) {
    return player.level <= GameSettings::VarzanOtherPlayerMaxLevel();
  };
  isSupporter_ =
      Economy::Level() >= GameSettings::VarzanSupporterMinLevel() && std::ranges::count_if(players, isNewcomer) > 1;
  experience_ = outcome == Outcome::Lost ? map.expReward / 10 : map.expReward;
  // Duels within a clan are played for honour, and those between clans for cups alone.
  if (outcome == Outcome::Lost || map.IsPrivateDuel()) return;
  if (!map.tournament && map.id != "HokmDuel") money_ = outcome == Outcome::Won ? map.reward : map.pay;
  const bool isClanWar = map.mapType == MapType::ClanWars && !map.isPrivate;
  const bool canClaim = !isClanWar || players.empty() || players.front().canClaimDuelCups;
  if (canClaim && Economy::CountsCups()) cups_ = map.cupReward;
}

void OnlineResult::Settle() const {
  if (PaysCoins()) {
    Economy::IncreaseCoin(money_, map_.id, Economy::Vip::NoBonus, Economy::Grant::Silent);
  } else if (money_ > 0) {
    Economy::IncreaseTicket(static_cast<float>(money_), map_.id, Economy::Grant::Silent);
  }
  if (outcome_ == Outcome::Won) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket, static_cast<float>(money_),
                                        "WinGame", "Online_" + NameOf(map_.mapType) + "_" + map_.id);
    Economy::CountWin();
    AchievementManager::CheckMapAchievement(map_.id, true);
  } else if (outcome_ == Outcome::Draw) {
    Economy::TakeBackLose(map_.id, true);
  }
  Economy::IncreaseCup(cups_);
  if (isSupporter_) AchievementManager::CheckAchievement("Varzan");
  GameRewards::EarnExp(experience_);
  // A draw is neither won nor lost, so it has no place among the last games.
  if (outcome_ != Outcome::Draw) {
    const bool hasWon = outcome_ == Outcome::Won;
    LastGames::SaveLastGame(map_.id, hasWon ? "w" : "l");
    GameAnalyticsUtil::NewProgressionEvent(hasWon ? ProgressionStatus::Complete : ProgressionStatus::Fail,
                                           hasWon ? "WinGame" : "LoseGame", "Online");
  }
  ProfileUpload::SaveOnline();
}

Routine OnlineResult::Show(Ref<TableView> table, std::optional<std::array<int, 2>> points, std::optional<int> winner) {
  const bool isDraw = outcome_ == Outcome::Draw;
  GameEndPanel& panel = outcome_ == Outcome::Lost ? GameEndPanel::LoseGame(experience_)
                                                  : GameEndPanel::WinGame(money_, map_.pay, cups_, experience_, true,
                                                                          isDraw, !PaysCoins(), 0);
  panel.ShowPlayers(*table, points, winner);
  co_await Until([&panel] { return panel.answer.has_value(); });
  playsAgain_ = panel.answer == GameEndPanel::Answer::Again;
}

void OnlineResult::ShowGain(std::function<void()> onDone) const {
  GameRewards& rewards = *GameRewards::instance;
  if (outcome_ == Outcome::Lost || money_ + cups_ == 0) {
    return rewards.IncreaseExp(0, [onDone, hasWon = outcome_ != Outcome::Lost] {
      if (onDone) onDone();
      GameRewards::onlineGameEnded.Invoke(hasWon);
    });
  }
  if (map_.mapType == MapType::ClanWars && !map_.isPrivate)
    return rewards.GetClanExp(true, cups_, 0, std::move(onDone));
  rewards.GetUiCup(GameRewards::OnlineReward{.tableName = map_.id,
                                             .cups = cups_,
                                             .ticketReward = money_,
                                             .isDraw = outcome_ == Outcome::Draw,
                                             .isTicketFee = !PaysCoins(),
                                             .wasPaid = true},
                   std::move(onDone));
}

}  // namespace veloria
