#pragma once

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Button;
class ClassicLudoUIHelper;
class Text;
class Toggle;
class Translation;

// Tries out a Ludo board: rolls its die and passes the turn from seat to seat.
class LudoTestManager : public Component {
 public:
  Ref<ClassicLudoUIHelper> classicLudoHelper;
  Ref<Text> diceText;
  Ref<Translation> playerMessage;
  Ref<Button> testButton;
  // The switch that starts the test of the Ludo board; its state is saved as the preference "test_toggle".
  Ref<Toggle> testToggle;
  bool initializeTestDice = false;
  bool testBool = false;
  float changeTurnDelay = 3;
  int currentPlayerIndex = 0;

  static bool IsToggleOn();
  void RollDice();

  void OnEnable() override;
  void Start() override;
  static void Describe(Type& type);

 private:
  Routine Roll(int value);
  void SetPlayerMessage(const Words& words);
  void Report(const char* event) const;

  RoutineHandle rolling_;
};

}  // namespace veloria
