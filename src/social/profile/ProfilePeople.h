#pragma once

#include "lists/PooledList.h"
#include "social/friends/UiFriendRequest.h"
#include "social/profile/Profile.h"

namespace veloria {

class Toggle;

// People in small boxes, two in a row: friends, and who has seen the profile.
class ProfileFriendController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {
 public:
  ProfileFriendController() { numberOfCellsPerRow = 2; }
};

// The friends of a player, unless he keeps them to himself.
class ProfileFriends : public Component, public ProfileSection {
 public:
  Ref<ProfileFriendController> friendController;
  Ref<Object> profileFriendsNoContent;
  Ref<Object> profileFriendsPrivate;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

// Who has seen the profile; for its owner, who may have to unlock it, and for those who keep order.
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
