#include "social/profile/ProfileOptionHelper.h"

#include "engine/input/Input.h"
#include "social/profile/ProfileManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileOptionHelper)

void ProfileOptionHelper::Describe(Type& type) {
  type.Field("panelChild", &ProfileOptionHelper::panelChild);
  type.Operation("ShowProfile", &ProfileOptionHelper::ShowProfile);
  type.Operation("ShowPrivateChat", &ProfileOptionHelper::ShowPrivateChat);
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
  GetObject().SetActive(false);
  ProfileManager::Instance->CheckProfile(playerId_, false, false);
}

void ProfileOptionHelper::ShowPrivateChat() {
  GetObject().SetActive(false);
  if (onPrivateChat_) onPrivateChat_();
}

bool ProfileOptionHelper::StepBack() {
  const bool isOpen = GetObject().IsActive();
  GetObject().SetActive(false);
  return isOpen;
}

void ProfileOptionHelper::Update() {
  const Input& input = Input::Get();
  if (input.WasPointerPressed() && !panelChild->WorldRect().Contains(input.PointerPosition())) {
    GetObject().SetActive(false);
  }
}

}  // namespace veloria
