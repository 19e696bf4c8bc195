#pragma once

#include "social/friends/UiFriendRequest.h"
#include "social/profile/Profile.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Toggle;

// A list of people in a profile, two in a row: friends, or visitors of the profile.
class ProfileFriendController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {
 public:
  ProfileFriendController() { numberOfCellsPerRow = 2; }
};

// The list of a player's friends in their profile. Players can hide this list from others.
class ProfileFriends : public Component, public ProfileSection {
 public:
  Ref<ProfileFriendController> friendController;
  Ref<Object> profileFriendsNoContent;
  Ref<Object> profileFriendsPrivate;

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

// The list of people who have visited a player's profile. Players see only their own visitors, and have to buy access
// to the list; moderators see it in every profile.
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
