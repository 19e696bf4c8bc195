#include "rooms/lobby/MapEffect.h"

#include "base/FindBy.h"
#include "base/Log.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFiles.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

void AddMapEffect(const std::string& id, Object& picture) {
  // The effect's name comes from the configuration. It must be a plain file name, so that it can't lead to files
  // outside the folder of effects.
  if (!IsPlainFileName(id)) return;
  const auto* const packed =
      FindBy(AssetBundleManager::instance->mapParticlesCache, &AssetBundlePack::MapParticle::particleId, id);
  if (packed) {
    packed->mapParticle.Instantiate(picture);
  } else if (!log::Guard("Map effect", [&] { Instantiate("effects/" + id, &picture); })) {
    Instantiate("effects/" + AssetBundleManager::instance->missingMapParticle, &picture);
  }
}

}  // namespace veloria
