#pragma once

#include "engine/draw/Picture.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// The avatars: pictures of faces from which players choose.
class AvatarUtil {
 public:
  // The picture of an avatar, or a stand-in when there is no such avatar.
  static Picture GetAvatarSpriteById(int id);
  // The avatar of the player at this device.
  static Picture GetSelectedAvatar();

  // Finds an avatar in the catalogue; null if it isn't there. The caller may change the avatar's entry.
  static CosmeticInfo* GetAvatarById(int id);
  static bool HaveThisAvatar(int id) { return GetAvatarById(id) != nullptr; }
  static void SetThisAvatarIdToBought(int id);
  // Whether the player owns an avatar, even if it belongs to a pack that isn't downloaded.
  static bool IsOwned(int id);
};

// The border around a player's picture, which looks finer for higher levels.
class BorderUtil {
 public:
  static Picture GetNormalBorderSpriteWithLevelIndex(int level);
  static Picture GetLegendaryBorderSprite(int index);
};

}  // namespace veloria
