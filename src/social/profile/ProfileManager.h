#pragma once

#include "engine/Component.h"

namespace veloria {

// Opens players' profiles; all other code does so through this class. The page opens at once, and is filled when the
// server has answered.
class ProfileManager : public Component {
 public:
  static inline Ref<ProfileManager> Instance;

  Ref<Object> ownResults;  // the statistics saved on this device, shown to players without an account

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
