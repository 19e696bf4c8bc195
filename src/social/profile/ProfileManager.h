#pragma once

#include "engine/Component.h"

namespace veloria {

// The one way to a player's profile: opens the page at once and fills it when the back end has answered.
class ProfileManager : public Component {
 public:
  static inline Ref<ProfileManager> Instance;

  Ref<Object> ownResults;  // what this device has counted, for a player without an account

  void CheckProfile(const std::string& playerId, bool goToAvatarSection, bool goToCitySection);
  void OpenOwn();
  void OpenOwnAvatars() { ShowOwn(true, false); }
  void OpenOwnCity() { ShowOwn(false, true); }

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowOwn(bool goToAvatarSection, bool goToCitySection);
};

}  // namespace veloria
