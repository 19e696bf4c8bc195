/*
 * Places a small menu at a tapped picture and keeps the player's id and a callback in it; either
 * choice closes the menu first and then uses what SetPanel stored.
 */
#include "social/profile/ProfileOptionHelper.h"

#include "engine/Describe.h"
#include "social/profile/ProfileManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileOptionHelper)

void ProfileOptionHelper::Describe(Type& type) {
  VELORIA_OPERATIONS(ProfileOptionHelper, ShowProfile, ShowPrivateChat, Close);
}

void ProfileOptionHelper::SetPanel(const Object& anchor, const std::string& playerId,
                                   std::function<void()> onPrivateChat) {
  ProfileOptionHelper& menu = Panels::Page<ProfileOptionHelper>("main/profile-options");
  menu.playerId_ = playerId;
  menu.onPrivateChat_ = std::move(onPrivateChat);
  menu.GetObject().SetPosition(anchor.Position());
  menu.GetObject().SetParent(UIManager::instance->Topmost().Get());
  menu.GetObject().MoveLast();
  menu.GetObject().SetActive(true);
}

void ProfileOptionHelper::ShowProfile() {
  Close();
  ProfileManager::instance->CheckProfile(playerId_);
}

void ProfileOptionHelper::ShowPrivateChat() {
  Close();
  // The callback may be empty, and then this choice only closes the menu.
  if (onPrivateChat_) onPrivateChat_();
}

bool ProfileOptionHelper::StepBack() {
  // Read before Close(), since afterwards the answer would be false even if the menu had been
  // open.
  const bool isOpen = GetObject().IsActive();
  Close();
  return isOpen;
}

}  // namespace veloria
