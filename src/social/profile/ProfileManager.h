#pragma once

#include "engine/Component.h"

namespace veloria {

// Opens players' profiles; there is no other way to them. The page opens at once, and is filled when the back end has
// answered.
class ProfileManager : public Component {
 public:
  static inline Ref<ProfileManager> Instance;

  Ref<Object> ownResults;  // what this device has counted, shown to players without an account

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
