#pragma once

#include "engine/draw/Picture.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// The faces that players choose from.
class AvatarUtil {
 public:
  // The picture of a face, or a stand-in when there is no such face.
  static Picture GetAvatarSpriteById(int id);
  // The face of the player at this device.
  static Picture GetSelectedAvatar();

  // Finds an avatar in the catalogue, whose entry the caller may change. Null when the catalogue doesn't have it.
  static CosmeticInfo* GetAvatarById(int id);
  static bool HaveThisAvatar(int id) { return GetAvatarById(id) != nullptr; }
  static void SetThisAvatarIdToBought(int id);
};

// The ring around a face, which is finer for higher levels.
class BorderUtil {
 public:
  static Picture GetNormalBorderSpriteWithLevelIndex(int level);
  static Picture GetLegendaryBorderSprite(int index);
};

}  // namespace veloria
