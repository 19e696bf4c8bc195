#include "tournament/TournamentBadgeHelper.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "tournament/TournamentManager.h"

namespace veloria {

VELORIA_COMPONENT(TournamentBadgeHelper)

void TournamentBadgeHelper::Describe(Type& type) {
  VELORIA_FIELDS(TournamentBadgeHelper, tournamentIconObj, tournamentIconImg, tournamentIconText);
}

void TournamentBadgeHelper::Init(TournamentBadgeType type, int score) {
  // Also while the badge is hidden, so it can't wait until it wakes.
  if (!std::exchange(isListening_, true)) TournamentManager::changed.Add(*this, [this] { Show(); });
  type_ = type;
  score_ = score;
  Show();
}

void TournamentBadgeHelper::Show() {
  const bool isShown = TournamentManager::isTournamentRunning && score_ > 0 && type_ != TournamentBadgeType::None;
  tournamentIconObj->SetActive(isShown);
  if (!isShown) return;
  tournamentIconImg->picture = TournamentManager::BadgeIcon();
  // Who makes a table of his own chooses its fee, and with it the points.
  if (type_ == TournamentBadgeType::FreeTable) {
    return tournamentIconText->Set("امتیاز دلخواه جایزه نقدی", "Score of Cash Prize");
  }
  const std::string score = std::to_string(score_);
  tournamentIconText->Set(score + " امتیاز جایزه نقدی", score + " Score of Cash Prize");
}

}  // namespace veloria
