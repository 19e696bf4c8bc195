#include "cosmetics/AvatarUtil.h"

#include "base/FindBy.h"
#include "economy/Levels.h"
#include "engine/platform/Preferences.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

namespace {

constexpr int firstAvatar = 43;  // everybody begins with it

// The place of the one with this id; -1 when there is none.
int IndexOf(const auto& items, auto id, int wanted) {
  const auto found = std::ranges::find(items, wanted, id);
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

}  // namespace

Picture AvatarUtil::GetAvatarSpriteById(int id) {
  const AvatarInfo* avatar = GetAvatarById(id);
  return avatar ? avatar->sprite : Picture::Named("missing/avatar");
}

Picture AvatarUtil::GetSelectedAvatar() {
  return GetAvatarSpriteById(Preferences::GetInt("avatarselected", firstAvatar));
}

AvatarInfo* AvatarUtil::GetAvatarById(int id) { return FindBy(Catalogues::Get().avatarInfo, &AvatarInfo::id, id); }

int AvatarUtil::GetAvatarIndex(int id) {
  const Catalogues& all = Catalogues::Get();
  const int known = IndexOf(all.avatarInfo, &AvatarInfo::id, id);
  if (known >= 0) return known;
  const int missing = IndexOf(all.newAvatarList, &AssetBundlePack::Avatar::avatarId, id);
  // Places in `newAvatarList` count on from the end of `avatarInfo`: with 50 avatars there, the
  // third new one gets 50 + 2 = 52. These numbers shift when `avatarInfo` grows.
  return missing < 0 ? -1 : static_cast<int>(all.avatarInfo.size()) + missing;
}

void AvatarUtil::SetThisAvatarIdToBought(int id) {
  if (AvatarInfo* avatar = GetAvatarById(id)) avatar->bought = true;
}

Picture BorderUtil::GetNormalBorderSpriteWithLevelIndex(int level) { return LevelAt(level).avatarBorder; }

Picture BorderUtil::GetLegendaryBorderSprite(int index) {
  // Numbers from 0 to 9 get a leading zero, so 7 asks for "borders/legend-07" and 12 for
  // "borders/legend-12".
  return Picture::NamedOr("borders/legend-" + std::string(index < 10 ? "0" : "") + std::to_string(index),
                          "borders/legend-00");
}

}  // namespace veloria
