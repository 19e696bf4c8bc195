#include "ui/widgets/TournamentBadgeHelper.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "player/tournament/TournamentManager.h"

namespace veloria {

VELORIA_COMPONENT(TournamentBadgeHelper)

void TournamentBadgeHelper::Describe(Type& type) {
  VELORIA_FIELDS(TournamentBadgeHelper, tournamentIconObj, tournamentIconText, accent);
  VELORIA_OPTIONAL_FIELDS(TournamentBadgeHelper, tournamentIconImg);
}

void TournamentBadgeHelper::Init(TournamentBadgeType type, int score) {
  // Listens for changes of the tournament even before the badge is first shown, because a hidden badge must appear when
  // a tournament begins.
  if (!std::exchange(isListening_, true)) TournamentManager::changed.Add(*this, [this] { Show(); });
  type_ = type;
  score_ = score;
  Show();
}

void TournamentBadgeHelper::Show() {
  const bool isShown = TournamentManager::isTournamentRunning && score_ > 0 && type_ != TournamentBadgeType::None;
  tournamentIconObj->SetActive(isShown);
  if (!isShown) return;
  if (tournamentIconImg) tournamentIconImg->picture = TournamentManager::BadgeIcon();
  // Shows the words "Tournament points" without a number for tables whose entry fee the players choose, because the
  // number of points depends on that fee.
  if (type_ == TournamentBadgeType::FreeTable) {
    return tournamentIconText->Set({.fa = "امتیاز دلخواه تورنومنت", .en = "Tournament points"});
  }
  const std::string number = std::to_string(score_);
  const std::string score = accent.empty() ? number : "<color=" + accent + ">" + number + "</color>";
  tournamentIconText->Set(
      {.fa = score + " امتیاز تورنومنت", .en = score + (score_ == 1 ? " tournament point" : " tournament points")});
}

}  // namespace veloria
