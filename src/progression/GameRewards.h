#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

namespace veloria {

class Animation;
class Text;

// What a game has brought, played out over the menu one after the other: cups, then money, then experience.
class GameRewards : public Component {
 public:
  using Done = std::function<void()>;
  static inline Ref<GameRewards> instance;

  Ref<Animation> cupRewardPanel;
  Ref<Text> cupRewardTextPanel;
  Ref<Animation> clanCupRewardPanel;
  Ref<Text> clanCupRewardTextPanel;

  // The one way to more experience: with the VIP bonus.
  void IncreaseExp(int value, Done onDone = {});
  // The same experience, noted as the player's own but not yet added; the next IncreaseExp does that.
  static void EarnExp(int value);

  // After a game against computer players, whose rewards were settled when it ended.
  struct OfflineReward {
    std::string tableName;
    int coins = 0;
    int cups = 0;
  };
  void GetUiCup(OfflineReward reward, Done onDone = {});

  struct OnlineReward {
    std::string tableName;
    int cups = 0;
    int ticketReward = 0;  // tickets, already added; coins for a draw that was played for coins
    int onlineXp = 0;
    bool isDraw = false;
    bool isTicketFee = true;
    bool wasPaid = false;  // the coins of a draw were given back before
  };
  // After an online game.
  void GetUiCup(OnlineReward reward, Done onDone = {});
  // The cups that a game has brought the player's clan, or taken from it.
  void GetClanExp(bool win, int cups, int onlineXp, Done onDone = {});

  void Awake() override { instance = this; }
  static void Describe(Type& type);

 private:
  // Until all of it has been shown, nothing opens by itself over the menu.
  static Done BeginShow(Done onDone);
  Routine ShowCups(int cups);
  static Routine Show(Ref<Animation> panel, Ref<Text> label, std::string cups);
};

}  // namespace veloria
