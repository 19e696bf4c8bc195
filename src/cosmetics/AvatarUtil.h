#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The faces that players choose from.
class AvatarUtil {
 public:
  // A stand-in when there is no such face.
  static Picture GetAvatarSpriteById(int id);
  // The one of the player at this device.
  static Picture GetSelectedAvatar();
};

// The ring around a face, which grows finer with the player's level.
class BorderUtil {
 public:
  static Picture GetNormalBorderSpriteWithLevelIndex(int level);
};

}  // namespace veloria
