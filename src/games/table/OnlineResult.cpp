#include "games/table/OnlineResult.h"

#include "ads/VideoAdHelper.h"
#include "engine/platform/Preferences.h"
#include "games/maps/GameEnds.h"
#include "games/maps/MapCatalogue.h"
#include "games/progression/AchievementManager.h"
#include "games/progression/ExpManager.h"
#include "games/progression/GameRewards.h"
#include "games/progression/TutorialHint.h"
#include "games/table/GameEndPanel.h"
#include "games/table/TableView.h"
#include "player/LastGames.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/doors/RatingDoor.h"

namespace veloria {

using models::MapType;
using models::RoomOnlinePlayer;

namespace {

bool IsPerson(const RoomOnlinePlayer& player) { return player.firstJoinOrder < models::firstResidentOrder; }

// What a victory brings. `players` begins with the local player, whose partner sits opposite. At tables that players
// make, three people may sit with one computer player; the winners then share what the three have paid. By the usual
// prize, two friends would win more than that whenever the third one loses on purpose.
int PrizeAt(const OnlineGameModeInfo& map, const std::vector<RoomOnlinePlayer>& players) {
  const bool haveTeams = players.size() == 4 && map.ludoGameType != models::LudoGameType::AllPlayerOpponents;
  if (!map.isCustom || !haveTeams || std::ranges::count_if(players, IsPerson) != 3) return map.reward;
  return map.pay * 3 / (IsPerson(players[2]) ? 2 : 1);
}

}  // namespace

OnlineResult::OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<RoomOnlinePlayer>& players)
    : map_(map) {
  result_.room.roomName = map.id;
  result_.outcome = outcome;
  result_.fee = map.pay;
  result_.players.assign(players.begin(), players.end());
  const auto isNewcomer = [](const RoomOnlinePlayer& player) {
    return player.level <= GameSettings::VarzanOtherPlayerMaxLevel();
  };
  isSupporter_ =
      Economy::Level() >= GameSettings::VarzanSupporterMinLevel() && std::ranges::count_if(players, isNewcomer) > 1;
  if (!map.IsForCupsAlone()) result_.exp = outcome == Outcome::Lost ? map.expReward / 10 : map.expReward;
  // Duels within a clan bring no prize, and duels between clans bring only cups.
  if (outcome == Outcome::Lost || map.IsPrivateDuel()) return;
  if (!map.IsForCupsAlone() && !map.IsClanDuel()) {
    result_.coins = outcome == Outcome::Won ? PrizeAt(map, players) : map.pay;
  }
  if (Economy::CountsCups()) result_.cups = map.cupReward;
}

// How many cups the player's clan gets for this game. Some players can't win cups for their clan; then the clan gets
// none.
int OnlineResult::ClanCups() const {
  const auto& players = result_.players;
  return players.empty() || players.front().canClaimDuelCups ? map_.cupReward : 0;
}

void OnlineResult::Settle(MapType table, std::optional<std::array<int, 2>> points, std::optional<int> winner,
                          const std::vector<int>& counts) {
  result_.room.roomType = table;
  if (points) result_.points.assign(points->begin(), points->end());
  result_.winner = winner.value_or(-1);
  result_.counts.assign(counts.begin(), counts.end());
  if (PaysCoins()) {
    Economy::IncreaseCoin(result_.coins, map_.id, Economy::Vip::NoBonus, Economy::Grant::Silent);
  } else if (result_.coins > 0) {
    Economy::IncreaseTicket(static_cast<float>(result_.coins), map_.id, Economy::Grant::Silent);
  }
  if (result_.outcome == Outcome::Won) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Ticket,
                                        static_cast<float>(result_.coins), "WinGame",
                                        "Online_" + NameOf(map_.mapType) + "_" + map_.id);
    Economy::CountWin();
    AchievementManager::CheckMapAchievement(map_.id, AchievementManager::Mode::Online, true);
  } else if (result_.outcome == Outcome::Draw) {
    Economy::TakeBackLose(map_.id, true);
  }
  Economy::IncreaseCup(result_.cups);
  if (isSupporter_) AchievementManager::CheckAchievement("Varzan");
  GameRewards::EarnExp(result_.exp);
  // Who has played online needs no hint that leads to the online tables, and who has won there no invitation to
  // practise first.
  TutorialHint::MarkDone("Tutorial_Step_4");
  if (result_.outcome == Outcome::Won) TutorialHint::MarkDone("Tutorial_Step_1");
  // The list of the player's last games only contains games that they have won or lost, and no draws.
  if (result_.outcome != Outcome::Draw) {
    const bool hasWon = result_.outcome == Outcome::Won;
    LastGames::SaveLastGame(map_.id, hasWon ? "w" : "l");
    GameAnalyticsUtil::NewProgressionEvent(hasWon ? ProgressionStatus::Complete : ProgressionStatus::Fail,
                                           hasWon ? "WinGame" : "LoseGame", "Online");
  }
  // The result must be saved before the event `onlinePaid` is raised, because the functions that this event calls may
  // save other data of the player.
  UnseenResult::Keep(result_);
  GameEnds::onlinePaid.Invoke(map_, result_);
  UnseenResult::Keep(result_);
  // Writes everything to the disk immediately, because the player can't return to a finished online game if the program
  // ends now.
  Preferences::Save();
  ProfileUpload::SaveOnline();
}

Routine OnlineResult::Show(Ref<TableView> table) {
  const bool isDraw = result_.outcome == Outcome::Draw;
  GameEndPanel& panel = result_.outcome == Outcome::Lost
                            ? GameEndPanel::LoseGame(result_.exp)
                            : GameEndPanel::WinGame(result_.coins, map_.pay, result_.cups, result_.exp, true, isDraw,
                                                    !PaysCoins(), result_.piggyTickets);
  // The button for another game shows what that game costs now, which may differ from what the player has paid for this
  // one. At tables that players create themselves, the price isn't known yet.
  const OnlineMapRecord listed = MapCatalogue::FindOnlineMap(map_.id);
  const OnlineGameModeInfo& next = listed ? *listed : map_;
  panel.ShowFee(next.LeastFee(), next.coinFee, !next.isCustom);
  panel.ShowPlayers(*table, result_);
  if (hasCompany_) panel.ShowOtherGames(FindCompany());
  co_await Until([&panel] { return panel.answer.has_value(); });
  playsAgain_ = panel.answer == GameEndPanel::Answer::Again;
  otherMap_ = panel.otherMap;
}

Company OnlineResult::FindCompany() const {
  Company company{.lowestLevel = Economy::Level()};
  for (const RoomOnlinePlayer& player : result_.players) {
    if (!IsPerson(player)) continue;
    ++company.people;
    company.lowestLevel = std::min(company.lowestLevel, static_cast<int>(player.level));
  }
  return company;
}

bool OnlineResult::HasPrize() const { return result_.outcome != Outcome::Lost && result_.coins + result_.cups != 0; }

bool OnlineResult::MayAskForRating() const {
  return result_.outcome == Outcome::Won && !map_.isPrivate && !map_.IsForCupsAlone() && RatingDoor::instance;
}

bool OnlineResult::LeadsOverMenu() const {
  return (HasPrize() && map_.IsClanWar()) || ExpManager::instance->ReachesLevel() ||
         !WindowTurn::IsNext(WindowTurn::Rank::WayBack);
}

void OnlineResult::ShowGain(std::function<void()> playAgain) const {
  GameRewards& rewards = *GameRewards::instance;
  // The player may have started something else while the result was shown. Then they aren't asked any questions, and no
  // other game begins.
  UIManager& ui = *UIManager::instance;
  const auto isFree = [&ui, isForThis = ui.IsOnTheWay()] {
    return ui.mainMenu->IsShown() && (isForThis || !ui.IsOnTheWay());
  };
  std::function<void()> onDone;
  if (playAgain) {
    const auto begin = [playAgain = std::move(playAgain), isFree] {
      if (isFree()) playAgain();
    };
    onDone = [begin, awaited = GameEndPanel::AwaitNext()] { GameEndPanel::BeginNext(begin); };
    if (!LeadsOverMenu()) {
      for (const auto currency : {Economy::Currency::Coin, Economy::Currency::Ticket}) {
        Economy::changed.Invoke(currency);
      }
      return rewards.IncreaseExp(0, std::move(onDone));
    }
  }
  const auto end = [onDone, mayAsk = MayAskForRating(), result = result_] {
    // Players who want another game begin it immediately, because friends may wait for them there.
    if (onDone) return onDone();
    // The others may be asked to rate the app after a won game, or be offered a reward for watching an advert. If
    // another window is shown first, the question waits until the next won game.
    if (mayAsk && WindowTurn(WindowTurn::Rank::Result).HasCome() && RatingDoor::instance->Ask()) return;
    VideoAdHelper::instance->CheckCanShowRefundAdOrDoubleXpAd(true, result);
  };
  if (!HasPrize() || map_.IsForCupsAlone()) return rewards.IncreaseExp(0, end);
  if (map_.IsClanWar()) return rewards.GetClanExp(true, ClanCups(), 0, std::move(onDone));
  rewards.GetUiCup(GameRewards::OnlineReward{.tableName = map_.id,
                                             .cups = result_.cups,
                                             .ticketReward = result_.coins,
                                             .isDraw = result_.outcome == Outcome::Draw,
                                             .isTicketFee = !PaysCoins(),
                                             .wasPaid = true},
                   end);
}

}  // namespace veloria
