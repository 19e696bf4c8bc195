#include "social/AvatarUtil.h"

#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

constexpr int firstAvatar = 43;  // everybody begins with it
constexpr int borders = 8;
constexpr int levelsOfOneBorder = 10;

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

Picture AvatarUtil::GetAvatarSpriteById(int id) {
  return Picture::NamedOr("avatars/" + TwoDigits(id), "missing/avatar");
}

Picture AvatarUtil::GetSelectedAvatar() {
  return GetAvatarSpriteById(Preferences::GetInt("avatarselected", firstAvatar));
}

Picture BorderUtil::GetNormalBorderSpriteWithLevelIndex(int level) {
  const int border = std::clamp(level / levelsOfOneBorder, 0, borders - 1);
  return Picture::Named("borders/level-" + TwoDigits(border));
}

}  // namespace veloria
