/*
 * Adds the two teams to the card table: their names and scores, the crown, and the panel with the
 * final score. The running scores come in arrays indexed by team number, and OwnTeam decides which
 * entry belongs to the A side, where the player's own team is shown. Names depend on the number of
 * seats and on whether the player only watches, so the seats have to be set before the names are
 * written.
 */
#include "games/table/cards/TeamTableView.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void TeamTableView::Describe(Type& type) {
  CardTableView::Describe(type);
  VELORIA_FIELDS(TeamTableView, mainScoreALb, mainScoreBLb, scoreParticleA, scoreParticleB);
  // A table that has endGamePanel needs both score texts too, since ShowFinalScore checks only the
  // panel before it uses them.
  VELORIA_OPTIONAL_FIELDS(TeamTableView, endGamePanel, yourScore, opponentScore);
}

void TeamTableView::SetSeats(int count, int ownSeat) {
  CardTableView::SetSeats(count, ownSeat);
  // Place 2 lies opposite the player. With two seats the opponent sits there, otherwise the
  // partner, so the colour tells the two cases apart.
  const Color side = Color::Hex(count == 2 ? 0xF0566E : 0x26C9C0);
  const Object& opposite = players.at(2)->basePlayer->GetObject();
  opposite.Get("ring").Get<Box>().fill = side;
  opposite.Get("plate").Get<Box>().border = side;
}

void TeamTableView::SetWatched(bool isWatched) {
  CardTableView::SetWatched(isWatched);
  for (Translation* const label : GetObject().AllBelow<Translation>()) {
    const std::string& side = label->GetObject().name;
    if (side != "ownTeam" && side != "otherTeam") continue;
    // If there is only one opponent, the table calls them "Rival", since their whole name would need more room.
    const bool isRival = !isWatched && SeatCount() == 2 && side == "otherTeam";
    const Words name =
        isRival ? Words{.fa = "حریف", .en = "Rival"} : NameOf(side == "ownTeam" ? OwnTeam() : 1 - OwnTeam());
    label->Set(name);
  }
}

Words TeamTableView::NameOf(int team) const {
  const bool isOwn = team == OwnTeam();
  if (IsWatched()) return isOwn ? Words::Same("A") : Words::Same("B");
  if (SeatCount() > 2) return isOwn ? Words{.fa = "ما", .en = "Us"} : Words{.fa = "حریف", .en = "Them"};
  const std::string& opponent = players.at(2)->name;
  return isOwn ? Words{.fa = "شما", .en = "You"} : Words::Same(opponent);
}

std::string TeamTableView::Whose(int team) const {
  const bool isOwn = team == OwnTeam();
  if (IsWatched() || (SeatCount() == 2 && !isOwn)) return NameOf(team).en + "'s";
  // With two seats, the other team has already returned above, so only the player's own team can
  // get "Your".
  return SeatCount() == 2 ? "Your" : isOwn ? "Our" : "Their";
}

void TeamTableView::SetMainScore(std::array<int, 2> points) {
  // If the player's team is 1, points {3, 5} put 5 in the A text and 3 in the B text.
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  mainScoreALb->text = std::to_string(points[own]);
  mainScoreBLb->text = std::to_string(points[1 - own]);
}

void TeamTableView::ScoreUp(std::array<bool, 2> rises) {
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  const auto rise = [this](const Text& score, Object& light) {
    score.GetObject().Get<Animation>().Play();
    Flash(light);
  };
  if (rises[own]) rise(*mainScoreALb, *scoreParticleA);
  if (rises[1 - own]) rise(*mainScoreBLb, *scoreParticleB);
  if (rises[0] || rises[1]) Play(AudioManager::instance->scoreUp);
}

void TeamTableView::ChangeKingImage(int seat) {
  for (const int other : Seats()) Seat(other).kingImage->SetActive(other == seat);
  if (isSyncing) Seat(seat).kingImage->Get<Animation>().PlayFrom("", 1);  // the crown has fallen long ago
  Play(Seat(seat).index == 0 ? AudioManager::instance->uhakem : AudioManager::instance->magic);
}

Routine TeamTableView::FlyToBar(Ref<Object> sign, Vec2 point, float seconds) {
  const Vec2 from = sign->Position().Xy();
  for (float part = 0; part < 1;) {
    part = std::min(part + Time::DeltaTime() / seconds, 1.0f);
    // The sideways part slows down while the upward part speeds up: at half the time the sign has
    // covered three quarters of the way in x, but one quarter in y. Since `part` is capped at 1,
    // the last step lands exactly on the point.
    sign->SetPosition({Lerp(from.x, point.x, part * (2 - part)), Lerp(from.y, point.y, part * part)});
    co_await NextFrame();
  }
}

Routine TeamTableView::ShowFinalScore(std::array<int, 2> points) {
  ClearHands();
  // The hands are cleared even at a table without the panel.
  if (!endGamePanel) co_return;
  if (roundResult) roundResult->SetActive(false);
  yourScore->text = std::to_string(points[0]);
  opponentScore->text = std::to_string(points[1]);
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
  endGamePanel->SetActive(true);
  co_await Seconds(4);
  endGamePanel->SetActive(false);
}

bool TeamTableView::IsCovered() const {
  return CardTableView::IsCovered() || (endGamePanel && endGamePanel->IsShown());
}

void TeamTableView::Clear() {
  CardTableView::Clear();
  // ShowFinalScore hides the panel only after its four seconds, so a routine stopped before then
  // would leave it open.
  if (endGamePanel) endGamePanel->SetActive(false);
  for (const int seat : Seats()) Seat(seat).kingImage->SetActive(false);
}

}  // namespace veloria
