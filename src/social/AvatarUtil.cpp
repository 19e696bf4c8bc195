/*
 * Turns avatar ids and player levels into pictures. The selected avatar's id comes from the
 * preferences, while level borders come from the experience manager's table.
 */
#include "social/AvatarUtil.h"

#include "engine/platform/Preferences.h"
#include "progression/ExpManager.h"

namespace veloria {

namespace {

// Stands in for the id when the preferences hold no choice yet.
constexpr int firstAvatar = 43;  // everybody begins with it

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

// Id 7 asks for "avatars/07" and id 43 for "avatars/43", so the picture names need two digits.
Picture AvatarUtil::GetAvatarSpriteById(int id) {
  return Picture::NamedOr("avatars/" + TwoDigits(id), "missing/avatar");
}

Picture AvatarUtil::GetSelectedAvatar() {
  return GetAvatarSpriteById(Preferences::GetInt("avatarselected", firstAvatar));
}

// Levels outside the table use its nearest end: with 50 entries, level 0 gets entry 1 and level 80
// gets entry 49.
Picture BorderUtil::GetNormalBorderSpriteWithLevelIndex(int level) {
  const auto& levels = ExpManager::instance->Levels();
  const int last = static_cast<int>(levels.size()) - 1;
  return levels.at(static_cast<std::size_t>(std::clamp(level, 1, last))).avatarBorder;
}

}  // namespace veloria
