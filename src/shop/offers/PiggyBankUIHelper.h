#pragma once

#include "engine/Component.h"

namespace veloria {

struct OnlineGameModeInfo;
namespace models {
struct GameResultData;
}

// The piggy bank, which can be opened from the main menu. For some days, each online game that the player wins puts
// tickets into it. When there are enough, the player can buy them.
class PiggyBankUIHelper : public Component {
 public:
  static inline Ref<PiggyBankUIHelper> instance;

  int ticketsAtStart = -1;  // how many tickets were in the piggy bank when the game was started

  void Init();
  // These functions read from the configuration which steps the piggy bank has, and what the tickets of each step cost.
  static void LoadPiggyInfos();
  static void LoadPiggyPrice();
  void OpenPiggyBankPanel();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Begin();
  void Fill(const OnlineGameModeInfo& map, models::GameResultData& result);
  void PlayPiggyBankIncreaseAnim();

  // Whether the animation of the player's next gain of tickets also shows tickets that fly into the piggy bank.
  bool canShowPiggyBank_ = false;
};

}  // namespace veloria
