/*
 * Shows what the two teams of a card table have: their scores, the crown and the effects of a
 * strong card. Scores come in by the team numbers of the rules and are turned so that the player's
 * own side is first.
 */
#include "games/cardtable/TeamTableView.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "games/cardtable/Card.h"
#include "ui/VFXManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void TeamTableView::Describe(Type& type) {
  CardTableView::Describe(type);
  type.Field("mainScoreALb", &TeamTableView::mainScoreALb);
  type.Field("mainScoreBLb", &TeamTableView::mainScoreBLb);
  type.Field("cutSparks", &TeamTableView::cutSparks);
}

void TeamTableView::SetMainScore(std::array<int, 2> points) {
  // With own team 1, points of {3, 5} show 5 at A and 3 at B.
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  mainScoreALb->text = std::to_string(points[own]);
  mainScoreBLb->text = std::to_string(points[1 - own]);
}

void TeamTableView::ScoreUp(int team) {
  (team == OwnTeam() ? mainScoreALb : mainScoreBLb)->GetObject().Get<Animation>().Play();
  Play(AudioManager::instance->scoreUp);
}

void TeamTableView::ChangeKingImage(int seat) {
  // Goes through all seats, so the former holder loses the crown in the same pass.
  for (const int other : Seats()) Seat(other).kingImage->SetActive(other == seat);
  Play(Seat(seat).index == 0 ? AudioManager::instance->uhakem : AudioManager::instance->magic);
}

void TeamTableView::Strike(Card& card) {
  if (isSyncing) return;
  Play(AudioManager::instance->breake);
  // The sound has started by now, so it is heard even when effects are off.
  if (VFXManager::CurrentVFXMode() == VFXMode::None) return;
  card.Pulse();
  const Object& layer = *card.GetObject().Parent();
  // Uses the card's target, not its present position: the sparks fly where it will land.
  cutSparks->GetObject().SetPosition(layer.Position() + Vec3(card.target));
  cutSparks->Play();
  TabelShake();
}

void TeamTableView::Clear() {
  CardTableView::Clear();
  for (const int seat : Seats()) Seat(seat).kingImage->SetActive(false);
}

}  // namespace veloria
