/*
 * Places a souvenir on the grid, and lets a finger select, drag and drop it. A new place or size
 * is checked first and then goes through `ApplyPlacement`, which updates the fields, the grid and
 * the position on the screen together. A drag moves only the object: `gridPosition` keeps the old
 * place until `Drop` accepts another, so a refused drop can go back there. The selected, held and
 * dragged souvenirs are shared through `CityWorld`.
 */
#include "city/world/CityTileController.h"

#include "base/Log.h"
#include "city/CityConfig.h"
#include "city/world/CityTileHelper.h"
#include "city/world/CityWorld.h"
#include "engine/Describe.h"
#include "engine/input/Input.h"
#include "player/cosmetics/Souvenirs.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CityTileController)

namespace {

GridManager& Grid() { return *GridManager::instance; }
CityWorld& TheCity() { return *CityWorld::instance; }

}  // namespace

void CityTileController::Describe(Type& type) { VELORIA_FIELDS(CityTileController, dragAlpha, helper); }

void CityTileController::Setup(int souvenir) {
  const AssetBundlePack::Souvenir item = SouvenirUtil::GetSouvenirById(souvenir);
  souvenirId = souvenir;
  GetObject().name = "souvenir-" + std::to_string(souvenir);
  // Needed before a stored placement or a change of size, because it limits the first and is the
  // divisor in `NextScale`.
  maxScaleMultiplier = CityConfig::GetSouvenirMaxScaleMultiplier(item);
  helper->Setup(item.sprite);
}

// --- Its place ---

bool CityTileController::PlaceInFirstAvailableCell() {
  GridCell free;
  if (!Grid().FindFreePlace(free)) {
    log::Warning("Cannot place souvenir " + std::to_string(souvenirId) + ": city grid is full.");
    return false;
  }
  ApplyPlacement(free, 1);
  return true;
}

bool CityTileController::RestorePlacement(GridCell anchor, int requestedScaleMultiplier, bool isFlipX) {
  const int scale = std::clamp(requestedScaleMultiplier, 1, maxScaleMultiplier);
  if (!Grid().CanOccupy(anchor, scale, this)) return false;
  // The picture is mirrored only after the check, so a refused placement leaves it as it was.
  helper->SetFlipX(isFlipX);
  ApplyPlacement(anchor, scale);
  return true;
}

void CityTileController::ApplyPlacement(GridCell anchor, int newScaleMultiplier) {
  // Nothing is checked here; the callers do that before. The fields are set first, because
  // `RestoreLastValidPosition` computes the new centre from them.
  scaleMultiplier = newScaleMultiplier;
  gridPosition = anchor;
  GetObject().SetLocalScale(static_cast<float>(scaleMultiplier));
  Grid().UpdateOccupation(*this);
  RestoreLastValidPosition();
}

void CityTileController::RestoreLastValidPosition() {
  const Vec2 before = GetObject().AnchoredPosition();
  MoveTo(GridManager::GetFootprintCenterWorld(gridPosition, scaleMultiplier));
  // Only a held souvenir glides. The offset is divided by the scale because the picture moves
  // inside the scaled object: 60 units at scale 2 become 30.
  if (isHeld_) helper->SlideFrom((before - GetObject().AnchoredPosition()) / static_cast<float>(scaleMultiplier));
}

// Moves the souvenir. Souvenirs nearer to the lower edge of the screen are drawn in front of others.
void CityTileController::MoveTo(Vec2 place) {
  GetObject().SetAnchoredPosition(place);
  helper->UpdateSortOrder(static_cast<int>(std::lrint(-place.y)));
}

// --- What its owner does to it ---

void CityTileController::FlipX(bool canPlaySound) {
  if (canPlaySound) {
    PlaySound(AudioManager::instance->zing);
    TheCity().edited.Invoke();
    helper->PlayCreateAnimation();
  }
  helper->FlipX();
}

bool CityTileController::IsFlipX() const { return helper->IsFlipX(); }

// The sizes go round: if the largest is 3, then 1 leads to 2, 2 to 3, and 3 back to 1. The anchor
// cell stays the same.
bool CityTileController::CanChangeScale() const { return Grid().CanOccupy(gridPosition, NextScale(), this); }

void CityTileController::ChangeScale(bool canPlaySound) {
  if (!CanChangeScale()) return log::Warning("Cannot scale – blocked or out of bounds.");
  if (canPlaySound) {
    PlaySound(AudioManager::instance->bubble);
    TheCity().edited.Invoke();
    helper->PlayCreateAnimation();
  }
  ApplyPlacement(gridPosition, NextScale());
}

void CityTileController::Remove(bool canPlaySound) {
  if (canPlaySound) {
    PlaySound(AudioManager::instance->losingLightClip);
    TheCity().edited.Invoke();
  }
  Grid().ClearOccupation(*this);
  TheCity().removed.Invoke(souvenirId);
  GetObject().Destroy();
}

// --- The finger ---

bool CityTileController::IsSelected() const { return TheCity().currentSelectedTile == this; }

void CityTileController::OnPress(const PointerEvent& event) {
  pressPosition_ = event.position;
  if (!IsSelected()) {
    // The souvenir isn't selected yet, so it can't be dragged. The touch moves the view of the city instead.
    return ForEachAbove<PressHandler>(GetObject(), [&](PressHandler& above) { above.OnPress(event); });
  }
  isHeld_ = true;
  // With the souvenir at (100, 50) and the finger at (90, 45) this is (10, 5). A finger at (120,
  // 45) then puts the souvenir at (130, 50), so it doesn't jump when the drag begins.
  offset_ = GetObject().AnchoredPosition() - TheCity().PointerPlace();
  helper->SetDragAlpha(dragAlpha);
  TheCity().heldTile = this;
}

void CityTileController::Follow() {
  if (!TheCity().currentDraggedItem) {
    // A finger that hasn't moved yet starts no drag. Once a drag has begun, this test is skipped,
    // so the souvenir can also follow back to the starting point.
    if (Input::Get().PointerPosition() == pressPosition_) return;
    TheCity().currentDraggedItem = this;
    TheCity().selectionChanged.Invoke();
  }
  MoveTo(TheCity().PointerPlace() + offset_);
}

void CityTileController::OnRelease(const PointerEvent& event) {
  if (isHeld_) {
    Drop();
    // Cleared only after `Drop`, because the glide in `RestoreLastValidPosition` depends on it.
    isHeld_ = false;
    return;
  }
  ForEachAbove<PressHandler>(GetObject(), [&](PressHandler& above) { above.OnRelease(event); });
  constexpr float tapRoom = 4;
  // A movement by (2, 3) is about 3.6 long and still counts as a tap; one by (4, 0) doesn't.
  if ((event.position - pressPosition_).Length() < tapRoom) TheCity().Choose(*this);
}

void CityTileController::Drop() {
  const GridCell anchor = GridManager::GetAnchorFromWorldPosition(GetObject().AnchoredPosition(), scaleMultiplier);
  if (TheCity().IsPointerOverInterface()) {
    log::Warning("Can't place here! The interface lies above.");
  } else if (!Grid().IsFootprintWithinBounds(anchor, scaleMultiplier)) {
    log::Warning("Out of grid bounds!");
  } else if (!Grid().CanOccupy(anchor, scaleMultiplier, this)) {
    log::Warning("Can't place here! Cell(s) occupied.");
  } else {
    PlaySound(AudioManager::instance->dicePress);
    ApplyPlacement(anchor, scaleMultiplier);
    TheCity().edited.Invoke();
    helper->PlayCreateAnimation();
    return TheCity().CloseSelection();
  }
  PlaySound(AudioManager::instance->vipError);
  RestoreLastValidPosition();
  TheCity().CloseSelection();
}

}  // namespace veloria
