#pragma once

#include <functional>
#include <string>

#include "engine/Routine.h"

namespace veloria {

// What a game has brought, played out one after the other: cups, then money, then experience. Part of GameManager.
class GameRewards {
 public:
  using Done = std::function<void()>;

  // The one way to more experience: with the VIP bonus.
  void IncreaseExp(int value, Done onDone = {});
  // The same experience, noted as the player's own but not yet added; the next IncreaseExp does that.
  void EarnExp(int value);

  // After a game against computer players, whose rewards were settled when it ended.
  void GetUiCup(Done onDone = {});

  struct OnlineReward {
    std::string tableName;
    int ticketReward = 0;  // tickets, already added; coins for a draw that was played for coins
    int onlineXp = 0;
    bool isDraw = false;
    bool isTicketFee = true;
    bool wasPaid = false;  // the coins of a draw were given back before
  };
  // After an online game.
  void GetUiCup(OnlineReward reward, Done onDone = {});
  // The cups that a game has brought the player's clan, or taken from it.
  void GetClanExp(bool win, int onlineXp);

 private:
  Routine ShowCups();
};

}  // namespace veloria
