/*
 * Shows a hint while the player is at its level and its key is unsaved, and sends the hint's
 * event. A start step marks the keys of levels already passed.
 */
#include "lobby/TutorialHint.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "engine/platform/Preferences.h"
#include "launch/StartSteps.h"
#include "player/PlayerData.h"

namespace veloria {

VELORIA_COMPONENT(TutorialHint)

namespace {

// A player who comes from another device may be past a step without having seen it here.
const bool isPlugged = StartSteps::Plug("TutorialHelper.CheckTutorialsStepIsPass", [] {
  constexpr std::pair<int, const char*> steps[] = {
      {1, "Tutorial_Step_1"}, {2, "Tutorial_Step_4"}, {4, "Tutorial_Step_5"}, {20, "Tutorial_Step_8"}};
  for (const auto& [level, key] : steps) {
    // Only levels strictly above count: at level 3 the steps of levels 1 and 2 are marked, at
    // level 2 only the first.
    if (Economy::Level() > level && Preferences::GetInt(key) == 0) PlayerData::Save(key, 1);
  }
});

}  // namespace

void TutorialHint::Describe(Type& type) {
  type.OptionalField("hint", &TutorialHint::hint);
  type.Field("level", &TutorialHint::level);
  type.Field("key", &TutorialHint::key);
  type.Field("isLast", &TutorialHint::isLast);
  type.Field("event", &TutorialHint::event);
}

void TutorialHint::OnEnable() {
  const bool isDue = Economy::Level() == level && Preferences::GetInt(key) == 0;
  if (hint) hint->SetActive(isDue);
  if (!isDue) return;
  if (!event.empty()) EventUtil::SendEvent(event);
  // Hints can share a key. If an earlier one saved it, those after it would no longer be due.
  if (isLast) PlayerData::Save(key, 1);
}

}  // namespace veloria
