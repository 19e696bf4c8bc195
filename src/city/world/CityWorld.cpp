/*
 * Tracks which souvenir of the city is selected, and tells listeners when that changes. Choosing a
 * souvenir closes the previous selection first, so the glow and the larger touch area move from
 * one souvenir to the next. While `heldTile` is set, each update lets it follow the finger.
 */
#include "city/world/CityWorld.h"

#include "city/world/CityTileController.h"
#include "city/world/CityTileHelper.h"
#include "engine/Describe.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneFiles.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CityWorld)

void CityWorld::Describe(Type& type) { VELORIA_FIELDS(CityWorld, tilePrefabParent); }

void CityWorld::Update() {
  if (heldTile) heldTile->Follow();
}

CityTileController& CityWorld::Create(int souvenirId) {
  auto& tile = Instantiate("city/souvenir", tilePrefabParent.Get()).Get<CityTileController>();
  tile.Setup(souvenirId);
  return tile;
}

void CityWorld::Choose(CityTileController& tile) {
  PlaySound(AudioManager::instance->bubble);
  // Visitors leave here, so nothing is ever selected by their taps.
  if (isVisitor) return looked.Invoke(tile.souvenirId);
  CloseSelection();
  currentSelectedTile = tile;
  tile.helper->EnableGlowEffect();
  // A selected souvenir can be touched in a larger area.
  tile.helper->EnlargeCollider(1.5f);
  selectionChanged.Invoke();
}

void CityWorld::CloseSelection() {
  heldTile = currentDraggedItem = nullptr;
  // The reference is emptied before the event is raised, so listeners already see no selection,
  // and a nested call ends at the next line.
  const Ref<CityTileController> tile = std::exchange(currentSelectedTile, {});
  if (!tile) return;
  tile->helper->DisableGlowEffect();
  tile->helper->ResetColliderToDefault();
  selectionChanged.Invoke();
}

Vec2 CityWorld::PointerPlace() const {
  return (tilePrefabParent->WorldMatrix().Inverse() * Vec3(Input::Get().PointerPosition())).Xy();
}

// Climbs from the touched object through its parents; reaching this component's object means that
// the city itself was touched.
bool CityWorld::IsPointerOverInterface() const {
  const Object* under = Input::Get().UnderPointer();
  while (under && under != &GetObject()) under = under->Parent();
  return !under;
}

}  // namespace veloria
