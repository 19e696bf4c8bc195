/*
 * Fills the list of favourites afresh each time the panel is enabled, and closes the panel once
 * AvatarGift::sent reports that an avatar has gone out.
 */
#include "social/gifts/AvatarGiftPanel.h"

#include "engine/Describe.h"
#include "social/friends/AvatarGift.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/UiFriendRequest.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(AvatarGiftPanel)

void AvatarGiftPanel::Describe(Type& type) { VELORIA_FIELDS(AvatarGiftPanel, favourites); }

void AvatarGiftPanel::Open() { UIManager::instance->OpenPopup(Panels::Page("main/avatar-gift")); }

void AvatarGiftPanel::Awake() {
  AvatarGift::sent.Add(*this, [this](int) { UIManager::instance->ClosePanel(GetObject()); });
}

void AvatarGiftPanel::OnEnable() {
  std::vector<Friend> friends = Friend::SortData(FriendsManager::instance->friendsData);
  // Works on a local list, so friendsData keeps everybody. A favourite stays only if the
  // friendship is accepted too.
  std::erase_if(friends, [](const Friend& one) { return !one.IsFavorite() || !one.IsAccepted(); });
  favourites->LoadData(std::move(friends));
}

}  // namespace veloria
