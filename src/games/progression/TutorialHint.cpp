#include "games/progression/TutorialHint.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

VELORIA_COMPONENT(TutorialHint)

namespace {

// Raised when the player has reached a new level, or has done what a tutorial hint asks for.
Event<> advanced;
int firstLevel = 0;  // the player's level when the game was started

VELORIA_AT_START {
  ExpManager::Register({.news = ExpManager::News::Hints, .show = []() -> Routine {
                          advanced.Invoke();
                          co_return;
                        }});
}

// At the start of the game, marks the tutorial hints of earlier levels as done. Players who have moved their account
// from another device may have followed them there.
VELORIA_AT_START {
  StartSteps::Register("TutorialHelper.CheckTutorialsStepIsPass", [] {
    constexpr std::pair<int, const char*> steps[] = {
        {1, "Tutorial_Step_1"}, {2, "Tutorial_Step_4"}, {4, "Tutorial_Step_5"}, {20, "Tutorial_Step_8"}};
    firstLevel = Economy::Level();
    for (const auto& [level, key] : steps) {
      if (Economy::Level() > level && Preferences::GetInt(key) == 0) PlayerData::Save(key, 1);
    }
  });
}

}  // namespace

void TutorialHint::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(TutorialHint, hint);
  VELORIA_FIELDS(TutorialHint, level, key, isLast, isForGuests, event);
}

void TutorialHint::Awake() {
  // Shows or hides the hint again when the player has reached a new level or followed a hint. The last hint of the
  // tutorial stays visible until the player leaves the screen.
  advanced.Add(*this, [this] {
    if (!isLast && IsActiveAndEnabled()) OnEnable();
  });
}

bool TutorialHint::IsDue() const {
  // Whether the player still has a name like "Guest123" and can change it. Without an account they can't.
  const bool isGuest = Preferences::GetString("name").starts_with("Guest") && !OwnId().empty();
  if (Preferences::GetInt(key) != 0 || (isForGuests && !isGuest)) return false;
  const int present = Economy::Level();
  // Shows the hint only to players of its level. The hint that asks guests to choose a name also stays at later levels,
  // because a single game may bring two levels at once.
  return level == 0 || present == level || (isForGuests && firstLevel <= level && level < present);
}

void TutorialHint::OnEnable() {
  const bool isDue = IsDue();
  if (hint) hint->SetActive(isDue);
  if (!isDue) return;
  for (const std::string& name : event) EventUtil::SendEvent(name);
  if (!isLast) return;
  PlayerData::Save(key, 1);
  advanced.Invoke();
}

void TutorialHint::MarkDone(const std::string& key, const std::string& event) {
  if (Preferences::GetInt(key) != 0) return;
  PlayerData::Save(key, 1);
  if (!event.empty()) EventUtil::SendEvent(event);
  done.Invoke(key);
  advanced.Invoke();
}

}  // namespace veloria
