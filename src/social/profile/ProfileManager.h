#pragma once

#include "engine/Component.h"

namespace veloria {

// Opens the profile of any player. The page opens at once, and is filled when the server has answered.
class ProfileManager : public Component {
 public:
  static inline Ref<ProfileManager> instance;

  Ref<Object> ownResults;  // the page with the player's own results, shown instead of a profile if they have no account

  void CheckProfile(const std::string& playerId, bool goToAvatarSection = false, bool goToCitySection = false);
  void OpenOwn();
  void OpenOwnAvatars();
  void OpenOwnCity();

  static void Describe(Type& type);
};

}  // namespace veloria
