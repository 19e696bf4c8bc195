/*
 * Brings up the wheel's free spin button in place of the one with advertisements, and a log panel
 * that is created once and then shown again.
 */
#include "app/devtools/SpinOptions.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/scene/SceneFiles.h"
#include "rewards/wheel/SpinManager.h"
#include "rewards/wheel/UISpin.h"

namespace veloria {

VELORIA_COMPONENT(SpinOptions)

void SpinOptions::Describe(Type& type) { VELORIA_OPERATIONS(SpinOptions, ShowSpin, ShowConsole); }

void SpinOptions::ShowSpin() {
  SpinManager::instance->ShowSpinButton(true);
  // The wheel's screen may not exist yet; then only SpinManager's button is shown.
  if (!UISpin::instance) return;
  UISpin::instance->spinBtn->SetActive(true);
  UISpin::instance->spinWithAdsBtn->SetActive(false);
}

void SpinOptions::ShowConsole() {
  if (!console) {
    console = Instantiate("console", nullptr);
    World::Get().Keep(*console);
  }
  console->SetActive(true);
}

}  // namespace veloria
