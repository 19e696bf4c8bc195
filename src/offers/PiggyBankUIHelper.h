#pragma once

#include "engine/Component.h"

namespace veloria {

struct OnlineGameModeInfo;
namespace models {
struct GameResultData;
}

// The money jar in the main menu: opens it at the start while a period runs, fills it when an online game is won, and
// shows its sign.
class PiggyBankUIHelper : public Component {
 public:
  static inline Ref<PiggyBankUIHelper> instance;

  int ticketsAtStart = -1;  // what it held when this run of the game opened it

  void Init();
  // Takes steps and prices out of the configuration.
  static void LoadPiggyInfos();
  static void LoadPiggyPrice();
  void OpenPiggyBankPanel();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Begin();
  void Fill(const OnlineGameModeInfo& map, models::GameResultData& result);
  void PlayPiggyBankIncreaseAnim();

  bool canShowPiggyBank_ = false;  // the next tickets that are counted fly to the jar too
};

}  // namespace veloria
