/*
 * Shows rewards as a chain in which each step starts the next: the cup panel plays in a routine,
 * and the call for the money gets the step for the experience as its callback. The caller's own
 * callback is wrapped by `BeginShow` and handed down to `IncreaseExp`, which passes it to
 * `ExpManager`, so it runs after the stored experience has been added.
 */
#include "games/progression/GameRewards.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "games/progression/Deeds.h"
#include "games/progression/ExpManager.h"
#include "player/clans/ClanSeason.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/menu/MenuCounters.h"

namespace veloria {

VELORIA_COMPONENT(GameRewards)

using Vip = Economy::Vip;
using Grant = Economy::Grant;

void GameRewards::Describe(Type& type) {
  VELORIA_FIELDS(GameRewards, cupRewardPanel, cupRewardTextPanel, clanCupRewardPanel, clanCupRewardTextPanel);
}

void GameRewards::EarnExp(int value) {
  // The bonus goes into both the stored experience and the deed "exp", so callers pass the value
  // without it.
  const int gained = value + VipManager::GetVipXp(value);
  ExpManager::Earn(gained);
  Deeds::Count("exp", gained);
}

void GameRewards::IncreaseExp(int value, Done onDone) {
  EarnExp(value);
  StartRoutine([onDone = std::move(onDone)]() -> Routine {
    // Unless somebody waits for its end, the experience is added when the player sees the menu, where its bar is.
    if (!onDone) co_await Until([] { return UIManager::instance->IsMenuOpen(); });
    // The turn is taken only after the wait, so it holds nothing back while the menu is closed.
    // Callbacks from `GetUiCup` and `GetClanExp` are never empty, so they skip that wait.
    co_await ExpManager::instance->IncreaseExp(BeginShow(onDone));
  });
}

GameRewards::Done GameRewards::BeginShow(Done onDone) {
  // Copies of the returned function share one turn through this pointer. The turn ends before
  // `onDone` runs, so whatever that opens needn't wait for it.
  const auto turn = std::make_shared<std::optional<WindowTurn>>(std::in_place, WindowTurn::Rank::Gain);
  return [onDone = std::move(onDone), turn] {
    turn->reset();
    if (onDone) onDone();
  };
}

Routine GameRewards::Show(Ref<Animation> panel, Ref<Text> label, std::string cups) {
  label->text = std::move(cups);
  panel->GetObject().SetActive(true);
  co_await While([panel] { return panel->IsPlaying(); });
  panel->GetObject().SetActive(false);
}

Routine GameRewards::ShowCups(int cups) {
  if (cups <= 0) co_return;
  constexpr int pictures = 5;
  MenuCounters& counters = *MenuCounters::instance;
  // The cups count in the rankings, so they fly to the button that opens these.
  counters.StartRoutine(
      counters.Obj3D(counters.coin3DParent->Get("cup3D"), UIManager::instance->mainMenu->Get("topTab/icon"), pictures));
  // The flight started above isn't awaited, so the cups fly while the panel plays.
  co_await Show(cupRewardPanel, cupRewardTextPanel, "+" + std::to_string(cups + VipManager::GetVipCup(cups)));
}

void GameRewards::GetUiCup(OfflineReward reward, Done onDone) {
  StartRoutine([this, reward, onDone = BeginShow(std::move(onDone))]() -> Routine {
    co_await ShowCups(reward.cups);
    // The 0 stands for no new experience; the call still adds what `EarnExp` stored before.
    Economy::IncreaseCoin(reward.coins, reward.tableName, Vip::NoBonus, Grant::CountedUp,
                          [this, onDone] { IncreaseExp(0, onDone); });
  });
}

void GameRewards::GetUiCup(OnlineReward reward, Done onDone) {
  StartRoutine([this, reward, onDone = BeginShow(std::move(onDone))]() -> Routine {
    co_await ShowCups(reward.cups);
    const auto gainExperience = [this, reward, onDone] { IncreaseExp(reward.onlineXp, onDone); };
    // Only a draw in a game without a ticket fee leads to the coins below.
    if (!reward.isDraw || reward.isTicketFee) {
      Economy::IncreaseTicket(static_cast<float>(reward.ticketReward), reward.tableName, Grant::CountedUp,
                              gainExperience);
    } else {
      Economy::IncreaseCoin(reward.ticketReward, reward.tableName, Vip::WithBonus,
                            reward.wasPaid ? Grant::CountedUp : Grant::Counted, gainExperience);
    }
  });
}

void GameRewards::GetClanExp(bool win, int cups, int onlineXp, Done onDone) {
  // Three cups won become "+6" here, but an ended season still makes them 0. Then the panel is
  // skipped and the experience is given all the same.
  if (Clans::IsUsed(DonateGoal::DoubleScore)) cups *= 2;
  // If the clans' season has ended during the game, the player's clan neither wins nor loses cups.
  if (ClanSeason::IsKnown() && ClanSeason::Status() != SeasonStatus::active) cups = 0;
  StartRoutine([this, win, cups, onlineXp, onDone = BeginShow(std::move(onDone))]() -> Routine {
    if (cups > 0) {
      co_await Show(clanCupRewardPanel, clanCupRewardTextPanel, (win ? "+" : "-") + std::to_string(cups));
    }
    IncreaseExp(onlineXp, onDone);
  });
}

}  // namespace veloria
