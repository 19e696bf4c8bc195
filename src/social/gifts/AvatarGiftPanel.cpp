#include "social/gifts/AvatarGiftPanel.h"

#include "engine/scene/SceneFiles.h"
#include "social/friends/AvatarGift.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/UiFriendRequest.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(AvatarGiftPanel)

void AvatarGiftPanel::Describe(Type& type) { type.Field("favourites", &AvatarGiftPanel::favourites); }

void AvatarGiftPanel::Open() {
  static Ref<Object> panel;
  UIManager& ui = *UIManager::instance;
  if (!panel) {
    panel = BuildPart("main/avatar-gift", ui.GetObject().Get("pages"));
    AvatarGift::sent.Add(panel->Get<AvatarGiftPanel>(), [] { UIManager::instance->ClosePanel(panel); });
  }
  panel->MoveLast();
  ui.OpenPopup(panel);
}

void AvatarGiftPanel::OnEnable() {
  std::vector<Friend> friends = Friend::SortData(FriendsManager::instance->friendsData);
  std::erase_if(friends, [](const Friend& one) { return !one.IsFavorite() || !one.IsAccepted(); });
  favourites->LoadData(std::move(friends));
}

}  // namespace veloria
