/*
 * Fills the lists of friends and visitors in a profile, and chooses what stands in for a list that
 * is empty, private or locked. Each Fill sets the state of its section's objects from the profile
 * that it gets. For visitors, Fill also settles whether the section is shown at all and whether it
 * is locked, and UnlockWhoSawMe can later open the list that Fill has loaded.
 */
#include "social/profile/ProfilePeople.h"

#include "engine/Describe.h"
#include "services/settings/GameSettings.h"
#include "social/profile/WhoSawMeManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileFriendController)
VELORIA_COMPONENT(ProfileFriends)
VELORIA_COMPONENT(ProfileVisitors)

void ProfileFriends::Describe(Type& type) {
  VELORIA_FIELDS(ProfileFriends, friendController, profileFriendsNoContent, profileFriendsPrivate);
}

void ProfileFriends::Fill(const Profile& profile) {
  // An empty list is called private only in somebody else's profile; friends that did arrive are
  // shown whatever the setting says.
  const bool isPrivate = profile.friends.empty() && !profile.isOwn &&
                         profile.data.friendsVisibility == static_cast<int>(ProfileFriendsVisibilityType::Private);
  friendController->LoadData(profile.friends);
  profileFriendsPrivate->SetActive(isPrivate);
  profileFriendsNoContent->SetActive(profile.friends.empty() && !isPrivate);
}

void ProfileVisitors::Describe(Type& type) {
  VELORIA_FIELDS(ProfileVisitors, visitorsController, visitorsNoContent, locked);
  VELORIA_OPERATIONS(ProfileVisitors, Subscribe);
}

void ProfileVisitors::Subscribe() { WhoSawMeManager::Buy(); }

void ProfileVisitors::Lock(bool isLocked) {
  locked->SetActive(isLocked);
  // While the list of visitors is locked, it is hidden, because the lock in front of it is transparent.
  visitorsController->GetObject().SetActive(!isLocked);
}

void ProfileVisitors::UnlockWhoSawMe() {
  Lock(false);
  // Fill loads the visitors even while they are locked, so nothing is loaded here. The text for an
  // empty list was held back by the lock and is decided now.
  visitorsNoContent->SetActive(visitorsController->GetData().empty());
}

void ProfileVisitors::Fill(const Profile& profile) {
  // Chat admins see this section in other players' profiles too, and it is never locked for them.
  const bool keepsOrder = GameSettings::IsChatAdmin();
  GetObject().SetActive(profile.isOwn || keepsOrder);
  if (!GetObject().IsActive()) return;
  const bool isLocked = !profile.data.canShowVisitors && !keepsOrder;
  // If the list of visitors is locked, and the shop doesn't sell access to it, this part of the profile is hidden.
  GetObject().SetActive(!isLocked || WhoSawMeManager::GetProfileVisitorPrice() > 0);
  Lock(isLocked);
  std::vector<Friend> visitors;
  for (const models::ClientExposedData& visitor : profile.data.visitors) {
    Friend& shown = visitors.emplace_back();
    shown.clientId = visitor.clientId;
    shown.clientName = visitor.clientName;
    shown.avatar = visitor.avatarIndex;
    shown.clientLevel = visitor.borderLevelIndex;
    shown.legendary = visitor.legendaryBorderIndex;
    shown.verificationType = visitor.verificationType;
  }
  visitorsNoContent->SetActive(visitors.empty() && !isLocked);
  visitorsController->LoadData(std::move(visitors));
}

}  // namespace veloria
