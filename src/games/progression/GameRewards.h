#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

namespace veloria {

class Animation;
class Text;

// Shows in the menu what a game has brought, one after another: cups, then money, then experience.
class GameRewards : public Component {
 public:
  using Done = std::function<void()>;
  static inline Ref<GameRewards> instance;

  Ref<Animation> cupRewardPanel;
  Ref<Text> cupRewardTextPanel;
  Ref<Animation> clanCupRewardPanel;
  Ref<Text> clanCupRewardTextPanel;

  // Gives the player experience, with a bonus for VIP players. All code that gives experience uses this function or
  // `EarnExp`.
  void IncreaseExp(int value, Done onDone = {});
  // Stores that the player has earned experience, with a bonus for VIP players. The next call of `IncreaseExp` adds it
  // to their level.
  static void EarnExp(int value);

  // The coins and cups that an offline game has brought the player.
  struct OfflineReward {
    std::string tableName;
    int coins = 0;
    int cups = 0;
  };
  void GetUiCup(OfflineReward reward, Done onDone = {});

  struct OnlineReward {
    std::string tableName;
    int cups = 0;
    // The prize in tickets, which the player already owns. If a game for coins ended in a draw, this is an amount of
    // coins.
    int ticketReward = 0;
    int onlineXp = 0;
    bool isDraw = false;
    bool isTicketFee = true;
    bool wasPaid = false;  // after a draw in an online game for coins: whether the player already has their coins back
  };
  // Shows the rewards of an online game.
  void GetUiCup(OnlineReward reward, Done onDone = {});
  // Shows the cups that a game has brought the player's clan, or has cost it.
  void GetClanExp(bool win, int cups, int onlineXp, Done onDone = {});

  static void Describe(Type& type);

 private:
  // Keeps windows from opening by themselves over the menu until all rewards were shown.
  static Done BeginShow(Done onDone);
  Routine ShowCups(int cups);
  static Routine Show(Ref<Animation> panel, Ref<Text> label, std::string cups);
};

}  // namespace veloria
