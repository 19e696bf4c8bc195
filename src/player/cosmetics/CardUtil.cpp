#include "player/cosmetics/CardUtil.h"

#include "base/FindBy.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

Picture CardPicture(CardSet set, int id) {
  const CosmeticInfo* card = FindBy(Catalogues::Get().Cards(set), &CosmeticInfo::id, id);
  // Empty both for an unknown id and for an entry whose preview has no picture.
  const Picture own = card ? card->Preview() : Picture();
  return own ? own : AssetBundleManager::instance->missingCard;
}

AssetBundlePack::Cup HonorCupUtil::GetHonorCupById(int id) {
  using Cup = AssetBundlePack::Cup;
  if (const Cup* cup = FindBy(Catalogues::Get().cupData, &Cup::id, id)) return *cup;
  return {.id = id, .sprite = AssetBundleManager::instance->missingCupIcon};
}

}  // namespace veloria
