#include "progression/TutorialHint.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "engine/Describe.h"
#include "engine/platform/Preferences.h"
#include "launch/StartSteps.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "progression/ExpManager.h"

namespace veloria {

VELORIA_COMPONENT(TutorialHint)

namespace {

// Raised when the player has reached a level, or has done what a hint asks for.
Event<> advanced;
int firstLevel = 0;  // the player's level at the beginning of this run

const bool isFollowing = [] {
  ExpManager::Follow({.news = ExpManager::News::Hints, .show = []() -> Routine {
                        advanced.Invoke();
                        co_return;
                      }});
  return true;
}();

// If the player has moved their account from another device, they may already have done there what some hints ask for.
const bool isPlugged = StartSteps::Plug("TutorialHelper.CheckTutorialsStepIsPass", [] {
  constexpr std::pair<int, const char*> steps[] = {
      {1, "Tutorial_Step_1"}, {2, "Tutorial_Step_4"}, {4, "Tutorial_Step_5"}, {20, "Tutorial_Step_8"}};
  firstLevel = Economy::Level();
  for (const auto& [level, key] : steps) {
    if (Economy::Level() > level && Preferences::GetInt(key) == 0) PlayerData::Save(key, 1);
  }
});

}  // namespace

void TutorialHint::Describe(Type& type) {
  VELORIA_OPTIONAL_FIELDS(TutorialHint, hint);
  VELORIA_FIELDS(TutorialHint, level, key, isLast, isForGuests, event);
}

void TutorialHint::Awake() {
  // Updates the hint when the player advances. The last hint of the series stays visible until the player leaves the
  // screen.
  advanced.Add(*this, [this] {
    if (!isLast && IsActiveAndEnabled()) OnEnable();
  });
}

bool TutorialHint::IsDue() const {
  // Whether the player still has the name of a guest, and can change it, which needs an account.
  const bool isGuest = Preferences::GetString("name").starts_with("Guest") && !OwnId().empty();
  if (Preferences::GetInt(key) != 0 || (isForGuests && !isGuest)) return false;
  const int present = Economy::Level();
  // Shows the hint only to players of its level. The hint about the name also stays at later levels, because a single
  // game may bring two levels at once.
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

void TutorialHint::Follow(const std::string& key, const std::string& event) {
  if (Preferences::GetInt(key) != 0) return;
  PlayerData::Save(key, 1);
  if (!event.empty()) EventUtil::SendEvent(event);
  followed.Invoke(key);
  advanced.Invoke();
}

}  // namespace veloria
