/*
 * Plays out rewards as routines, in which each step waits for the one before. Cups are awaited
 * first; experience comes last because it is handed to the money grant as its `onDone`. Money that
 * was added before is only counted up here, which relies on the old balance that Economy kept from
 * the silent grant.
 */
#include "app/economy/GameRewards.h"

#include "app/GameManager.h"
#include "progression/ExpManager.h"
#include "shop/VipManager.h"
#include "ui/UIManager.h"

namespace veloria {

void GameRewards::EarnExp(int value) { ExpManager::Earn(value + VipManager::instance->GetVipXp(value)); }

void GameRewards::IncreaseExp(int value, Done onDone) {
  EarnExp(value);
  GameManager::instance->StartRoutine(ExpManager::instance->IncreaseExp(std::move(onDone)));
}

// Only shows the cups and doesn't add them. With 10 cups and a bonus of 2 it shows "+12"; with
// none it ends at once.
Routine GameRewards::ShowCups() {
  const int cups = GameManager::instance->tableCup;
  if (cups > 0) {
    co_await UIManager::instance->ShowCupReward("+" + std::to_string(cups + VipManager::instance->GetVipCup(cups)));
  }
}

// Without a reward for the table, the fee is the amount that is counted up. The experience of 0 at
// the end adds nothing new but brings in what EarnExp noted before.
void GameRewards::GetUiCup(Done onDone) {
  GameManager& game = *GameManager::instance;
  game.StartRoutine([this, &game, onDone]() -> Routine {
    co_await ShowCups();
    game.IncreaseCoin(game.tableReward > 0 ? game.tableReward : game.tableFee, game.currentGameModeInfo->id,
                      Economy::Vip::NoBonus, Economy::Grant::CountedUp,
                      [&game, onDone] { game.IncreaseExp(0, onDone); });
  });
}

void GameRewards::GetUiCup(OnlineReward reward, Done onDone) {
  GameManager& game = *GameManager::instance;
  game.StartRoutine([this, &game, reward, onDone]() -> Routine {
    co_await ShowCups();
    const auto gainExperience = [&game, reward, onDone] { game.IncreaseExp(reward.onlineXp, onDone); };
    // Only a draw that was played for coins goes to the other branch; a win, a loss and a draw for
    // tickets are all counted in tickets.
    if (!reward.isDraw || reward.isTicketFee) {
      game.IncreaseTicket(static_cast<float>(reward.ticketReward), reward.tableName, Economy::Grant::CountedUp,
                          gainExperience);
    } else {
      // The VIP bonus has an effect only if the coins are added now. If they were paid before,
      // IncreaseCoin skips the adding and the bonus with it.
      game.IncreaseCoin(reward.ticketReward, reward.tableName, Economy::Vip::WithBonus,
                        reward.wasPaid ? Economy::Grant::CountedUp : Economy::Grant::Counted, gainExperience);
    }
  });
}

void GameRewards::GetClanExp(bool win, int onlineXp) {
  GameManager& game = *GameManager::instance;
  game.StartRoutine([&game, win, onlineXp]() -> Routine {
    co_await UIManager::instance->ShowClanCupReward((win ? "+" : "-") + std::to_string(game.tableCup));
    game.IncreaseExp(onlineXp);
  });
}

}  // namespace veloria
