/*
 * Plays turns on a Ludo board without a real game. If initializeTestDice is set, Start fills the
 * board and connects its OnRoll to RollDice, which draws a number and starts Roll. Roll shows the
 * number, waits, and then passes the turn on or lets the same seat go again after a 6. The switch
 * and the button work without the board and only save or log their state.
 */
#include "app/devtools/LudoTestManager.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/ludo/table/ClassicLudoUIHelper.h"
#include "games/ludo/table/DiceBoardHelper.h"

namespace veloria {

VELORIA_COMPONENT(LudoTestManager)

void LudoTestManager::Describe(Type& type) {
  VELORIA_FIELDS(LudoTestManager, classicLudoHelper, initializeTestDice, testBool, changeTurnDelay);
  VELORIA_OPTIONAL_FIELDS(LudoTestManager, diceText, playerMessage, testButton, testToggle);
  VELORIA_OPERATIONS(LudoTestManager, RollDice);
}

bool LudoTestManager::IsToggleOn() { return Preferences::GetInt("test_toggle") == 1; }

// Logs the switch on the screen next to the saved preference, so that a difference between them
// shows. Without a switch, the first value is False.
void LudoTestManager::Report(const char* event) const {
  const auto text = [](bool value) { return value ? "True" : "False"; };
  log::Info(std::string(event) + ": UI is " + text(testToggle && testToggle->IsOn()) + " PF is " + text(IsToggleOn()) +
            " and testBool is " + text(testBool));
}

void LudoTestManager::OnEnable() {
  if (!initializeTestDice) return;
  // A roll still under way would otherwise pass the turn on from the seat that is reset here.
  rolling_.Stop();
  currentPlayerIndex = 0;
}

void LudoTestManager::Start() {
  if (testToggle) {
    // The saved state is shown before the handler is added, so it isn't reported or saved again as
    // a change.
    testToggle->SetSilently(IsToggleOn());
    testToggle->changed.Add(*this, [this](bool isOn) {
      Preferences::SetInt("test_toggle", isOn ? 1 : 0);
      Report("onValueChanged");
    });
  }
  if (testButton) testButton->tap.Add(*this, [this] { Report("onClick"); });
  if (!initializeTestDice) return;
  classicLudoHelper->FillNuts(rules::ludo::Game({.seats = classicLudoHelper->corners}));
  classicLudoHelper->ActivatePlayer(currentPlayerIndex);
  classicLudoHelper->dice->ToggleDiceTouch(true);
  classicLudoHelper->OnRoll.Add(*this, [this] { RollDice(); });
}

void LudoTestManager::SetPlayerMessage(const Words& words) {
  if (playerMessage) playerMessage->Set(words);
}

void LudoTestManager::RollDice() {
  SetPlayerMessage({});
  const int value = World::Get().random.Range(1, 7);
  log::Info("Rolled " + std::to_string(value));
  if (diceText) diceText->text = std::to_string(value);
  rolling_.Stop();
  rolling_ = StartRoutine(Roll(value));
}

Routine LudoTestManager::Roll(int value) {
  co_await classicLudoHelper->Show({rules::ludo::Rolled{currentPlayerIndex, value}});
  co_await Seconds(changeTurnDelay);
  if (value != 6) {
    // With 4 corners, seat 3 is followed by (3 + 1) % 4 = 0.
    currentPlayerIndex = (currentPlayerIndex + 1) % classicLudoHelper->corners;
    classicLudoHelper->ActivatePlayer(currentPlayerIndex);
  } else if (currentPlayerIndex == 0) {
    // Only seat 0 waits for a touch after a 6; the other seats roll again by themselves.
    classicLudoHelper->dice->ToggleDiceTouch(true);
    SetPlayerMessage({.fa = "دوباره نوبت شماست، تاس بریزید", .en = "It's your turn again, roll the die"});
  } else {
    // RollDice stops the routine in rolling_, which is this one, so no step may follow this call.
    RollDice();
  }
}

}  // namespace veloria
