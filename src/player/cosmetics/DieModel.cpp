/*
 * Dresses the `Model` of the same object in the mesh, material and textures of the chosen dice.
 */
#include "player/cosmetics/DieModel.h"

#include "engine/space/Model.h"
#include "player/cosmetics/CosmeticsUtil.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

VELORIA_COMPONENT(DieModel)

void DieModel::Wear(int diceId) {
  const Object3dProductData* const known = CosmeticsUtil::GetDiceWithId(diceId, true);
  // Used when even the first dice aren't in the catalogue.
  const Object3dProductData& look = known ? *known : AssetBundleManager::instance->missingDice;
  Model& model = GetObject().Get<Model>();
  // Kept from the first call, so that a design without a material can return to it after another
  // one.
  if (!usual_) usual_ = model.material;
  model.mesh = look.meshes.empty() ? Mesh::Named("ludo/die") : look.meshes.front();
  model.material = look.materials.empty() || !look.materials.front() ? usual_ : look.materials.front();
  Material& own = model.OwnMaterial();
  if (!look.textures.empty()) own.texture = look.textures[0];
  // Cleared if there is no second texture, or the bumps of the previous design would remain.
  own.bumps = look.textures.size() > 1 ? look.textures[1] : Picture();
}

}  // namespace veloria
