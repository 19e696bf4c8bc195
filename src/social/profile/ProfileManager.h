#pragma once

#include <functional>

#include "engine/Component.h"

namespace veloria {

// The one way to a player's profile: opens the page at once and fills it when the back end has answered.
class ProfileManager : public Component {
 public:
  static inline Ref<ProfileManager> Instance;

  // True while a game is being looked for, when no profile can be shown. Set by whoever knows of it.
  static inline std::function<bool()> isWaitingForGame;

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
