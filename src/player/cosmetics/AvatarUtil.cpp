/*
 * Finds avatars by id in the shop's catalogue, and the pictures of borders by level or number. The
 * avatar methods share one lookup, and each decides for itself what an id without an entry means.
 */
#include "player/cosmetics/AvatarUtil.h"

#include <algorithm>

#include "base/FindBy.h"
#include "engine/platform/Preferences.h"
#include "player/economy/Levels.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

constexpr int firstAvatar = 43;  // the id of the avatar with which every player begins

}  // namespace

Picture AvatarUtil::GetAvatarSpriteById(int id) {
  const CosmeticInfo* avatar = GetAvatarById(id);
  return avatar ? avatar->sprite : Picture::Named("missing/avatar");
}

Picture AvatarUtil::GetSelectedAvatar() {
  // Without a stored choice the player wears the first avatar.
  return GetAvatarSpriteById(Preferences::GetInt("avatarselected", firstAvatar));
}

CosmeticInfo* AvatarUtil::GetAvatarById(int id) { return FindBy(Catalogues::Get().avatars, &CosmeticInfo::id, id); }

void AvatarUtil::SetThisAvatarIdToBought(int id) {
  // Ignores an unknown id; `ShopInfo::GrantAvatar` notes such ids in `unknownAvatars` instead.
  if (CosmeticInfo* avatar = GetAvatarById(id)) avatar->bought = true;
}

bool AvatarUtil::IsOwned(int id) {
  const CosmeticInfo* avatar = GetAvatarById(id);
  // An entry in the catalogue decides alone; the list of unknown ids counts only without one.
  return avatar ? avatar->bought : std::ranges::count(Catalogues::Get().unknownAvatars.owned, id) > 0;
}

Picture BorderUtil::GetNormalBorderSpriteWithLevelIndex(int level) { return LevelAt(level).avatarBorder; }

Picture BorderUtil::GetLegendaryBorderSprite(int index) {
  // Numbers have at least two digits: 7 gives "borders/legend-07", and 12 gives
  // "borders/legend-12".
  return Picture::NamedOr("borders/legend-" + std::string(index < 10 ? "0" : "") + std::to_string(index),
                          "borders/legend-00");
}

}  // namespace veloria
