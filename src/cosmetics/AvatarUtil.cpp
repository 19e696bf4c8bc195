#include "cosmetics/AvatarUtil.h"

#include "economy/Levels.h"
#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr int firstAvatar = 43;  // everybody begins with it

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

Picture AvatarUtil::GetAvatarSpriteById(int id) {
  return Picture::NamedOr("avatars/" + TwoDigits(id), "missing/avatar");
}

Picture AvatarUtil::GetSelectedAvatar() {
  return GetAvatarSpriteById(Preferences::GetInt("avatarselected", firstAvatar));
}

Picture BorderUtil::GetNormalBorderSpriteWithLevelIndex(int level) { return LevelAt(level).avatarBorder; }

}  // namespace veloria
