/*
 * Creates the pieces for the game being shown, finds where they stand, and turns taps into a
 * choice of piece. Positions come from the shown game's table and are translated into places on
 * the board, so that game must be set before pieces are added. For a turn, the movable pieces and
 * their destinations are lit up; a tap is then matched to the nearest piece and its number
 * reported.
 */
#include "games/ludo/table/LudoPieces.h"

#include "engine/platform/Phone.h"
#include "engine/scene/SceneFiles.h"
#include "engine/space/SpaceView.h"
#include "games/ludo/table/BoardPlan.h"
#include "games/ludo/table/LudoNut.h"
#include "games/ludo/table/PooledParticleManager.h"
#include "services/settings/GameSettings.h"

namespace veloria {

using namespace rules::ludo;

void LudoPieces::AddNuts(int seat, const PlatformsColorHelper& platform) {
  // The list is appended, not placed by seat, so seats must be added in order from 0 for Nut to
  // find them.
  std::vector<Ref<LudoNut>>& nuts = nuts_.emplace_back();
  for (int i = 0; i < shown_.NutCount(); ++i) {
    LudoNut& nut = Instantiate("ludo/nut", &*pieces).Get<LudoNut>();
    nut.Init(seat, i, shown_.BoardSeat(seat), platform);
    nut.StandAt(PlaceOf(seat, i, shown_.table.places[seat][i]));
    nut.OnInteract = [this, seat](const PointerEvent& event) { Choose(seat, event); };
    nuts.push_back(nut);
  }
}

void LudoPieces::ClearNuts() {
  effects->DisableAllTargetablePlacesParticles();
  pieces->DestroyChildren();
  nuts_.clear();
}

LudoNut& LudoPieces::Nut(int seat, int nut) const {
  return *nuts_.at(static_cast<std::size_t>(seat)).at(static_cast<std::size_t>(nut));
}

Vec3 LudoPieces::PlaceOf(int seat, int nut, int place) const {
  const BoardPlan& plan = BoardPlan::For(corners);
  // A negative place means the yard, where each corner has a block of maxNuts spots: if maxNuts is
  // 4, piece 2 of corner 3 gets spot 14.
  if (place < 0) return plan.yards.at(static_cast<std::size_t>(shown_.BoardSeat(seat) * maxNuts + nut));
  return plan.places.at(static_cast<std::size_t>(place));
}

bool LudoPieces::CheckAnyWinNut() const {
  int home = 0;
  for (int seat = 0; seat < shown_.settings.seats; ++seat) home += shown_.WinNutCount(seat);
  return home > 0;
}

LudoNut* LudoPieces::FindNut(int place, const LudoNut* except) const {
  for (const auto& nuts : nuts_) {
    for (const Ref<LudoNut>& nut : nuts) {
      if (nut != except && shown_.table.places[nut->seat][nut->index] == place) return nut.Get();
    }
  }
  return nullptr;
}

void LudoPieces::ReadyNutsToPlay(int seat, const std::vector<int>& nuts, int moveAmount) {
  for (const int index : nuts) {
    LudoNut& nut = Nut(seat, index);
    const std::optional<int> place = shown_.GetCurrentNutPossibility(seat, index, moveAmount);
    nut.ToggleInteractable(true);
    // Without a destination the piece can still be tapped itself, but no square is marked.
    if (!place) continue;
    const Vec3 target = PlaceOf(seat, index, *place);
    // The second argument tells whether another piece, of whichever seat, stands on the
    // destination.
    effects->ActivateTargetablePlaceParticle(target, FindNut(*place, &nut) != nullptr);
    nut.SetTargetColliderPlace(target);
  }
}

void LudoPieces::DisableLocalPlayerNutInteract() {
  effects->DisableAllTargetablePlacesParticles();
  for (const auto& nuts : nuts_) {
    for (const Ref<LudoNut>& nut : nuts) {
      if (nut->CanMove()) nut->ToggleInteractable(false);
    }
  }
}

// Finds the piece that the player wants to select by a tap. Pieces often stand close together, so the piece nearest to
// the tap is chosen. A tap near a piece's destination also counts for this piece. If the piece can't move, nothing is
// selected.
void LudoPieces::Choose(int seat, const PointerEvent& event) {
  const LudoNut* meant = nullptr;
  float nearest = 1e9f;
  const auto compare = [&](const LudoNut& nut, Vec3 place) {
    const auto seen = view->See(place);
    if (!seen) return;
    // Brings the point into the canvas coordinates of the tap, so that the two can be compared.
    const Vec3 onCanvas = view->GetObject().WorldMatrix() * Vec3(seen->place);
    const float distance = (onCanvas.Xy() - event.position).Length();
    if (distance >= nearest) return;
    nearest = distance;
    meant = &nut;
  };
  for (const Ref<LudoNut>& nut : nuts_.at(static_cast<std::size_t>(seat))) {
    const Vec3 place = nut->GetObject().LocalPosition();
    // Measures at two heights, so that a tap on the upper part of a piece counts as well as one
    // near its foot.
    for (const float height : {0.2f, 0.9f}) compare(*nut, place + Vec3(0, height, 0));
    if (nut->target->IsActive()) compare(*nut, place + nut->target->LocalPosition());
  }
  // Checked after the search, because pieces that can't move compete too: a tap nearest to one of
  // them isn't passed on to its neighbour.
  if (!meant || !meant->CanMove()) return;
  if (GameSettings::VibrateOn()) Phone::Vibrate();
  OnNut.Invoke(meant->index);
}

}  // namespace veloria
