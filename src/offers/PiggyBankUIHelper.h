#pragma once

#include "engine/Component.h"

namespace veloria {

struct OnlineGameModeInfo;
namespace models {
struct GameResultData;
}

// The piggy bank in the main menu. At the start it is opened if there is a period for it. Won online games fill it.
class PiggyBankUIHelper : public Component {
 public:
  static inline Ref<PiggyBankUIHelper> instance;

  int ticketsAtStart = -1;  // the number of tickets in the piggy bank at the start of the game

  void Init();
  // Reads the steps and the prices from the configuration.
  static void LoadPiggyInfos();
  static void LoadPiggyPrice();
  void OpenPiggyBankPanel();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Begin();
  void Fill(const OnlineGameModeInfo& map, models::GameResultData& result);
  void PlayPiggyBankIncreaseAnim();

  bool canShowPiggyBank_ = false;  // whether the next tickets that the player gets fly to the piggy bank, too
};

}  // namespace veloria
