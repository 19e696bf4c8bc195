#include "app/ExitPanel.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "games/progression/ExpManager.h"
#include "games/table/LevelPrizes.h"
#include "player/economy/Economy.h"
#include "rewards/wheel/SpinManager.h"

namespace veloria {

VELORIA_COMPONENT(ExitPanel)

namespace {

// What waits for the player: the next level if it brings something and isn't far, or else tomorrow's turn of the wheel.
// Whoever is too new for the wheel always reads of the level.
Words Reason() {
  const int level = Economy::Level();
  const int full = ExpManager::CurrentLvl().maxValue;
  const int missing = full - ExpManager::instance->CurrentExp();
  const bool isNear = level < SpinManager::firstLevel || missing <= full / 2;
  if (const Words promise = PromiseOf(level + 1); isNear && !promise.en.empty()) {
    const std::string points = FormatInteger(missing);
    return {.fa = promise.fa + "؛\nفقط " + points + " امتیاز تجربه مانده است.",
            .en = promise.en + ":\nonly " + points + " experience to go."};
  }
  if (level < SpinManager::firstLevel) {
    return {.fa = "هر وقت برگردید، همین‌جا منتظر شماییم.",
            .en = "We will be here whenever you return."};
  }
  return {.fa = "فردا گردونهٔ شانس هدیهٔ دیگری برایتان دارد.",
          .en = "Tomorrow the lucky wheel has another gift for you."};
}

}  // namespace

void ExitPanel::Describe(Type& type) { VELORIA_FIELDS(ExitPanel, comeBack); }

void ExitPanel::OnEnable() {
  const Words reason = Reason();
  comeBack->Set({.fa = "سکه‌ها و پیشرفت شما ذخیره شده است.\n" + reason.fa,
                 .en = "Your coins and progress are saved.\n" + reason.en});
}

}  // namespace veloria
