#pragma once

#include "lists/PooledList.h"
#include "social/friends/UiFriendRequest.h"
#include "social/profile/Profile.h"

namespace veloria {

class Toggle;

// People in small boxes, two in a row: friends, or visitors of the profile.
class ProfileFriendController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {
 public:
  ProfileFriendController() { numberOfCellsPerRow = 2; }
};

// The friends of a player, unless the player hides them.
class ProfileFriends : public Component, public ProfileSection {
 public:
  Ref<ProfileFriendController> friendController;
  Ref<Object> profileFriendsNoContent;
  Ref<Object> profileFriendsPrivate;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

// Who has visited the profile. Its owner sees them, perhaps after unlocking them, and so do moderators.
class ProfileVisitors : public Component, public ProfileSection {
 public:
  Ref<ProfileFriendController> visitorsController;
  Ref<Object> visitorsNoContent;
  Ref<Object> locked;

  void Fill(const Profile& profile) override;
  void UnlockWhoSawMe();
  void Subscribe();
  static void Describe(Type& type);

 private:
  void Lock(bool isLocked);
};

}  // namespace veloria
