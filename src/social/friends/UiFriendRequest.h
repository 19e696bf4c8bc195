#pragma once

#include <map>
#include <set>

#include "lists/PooledList.h"
#include "social/friends/Friend.h"

namespace veloria {

class BasePlayer;
class Button;
class Text;
class Translation;

// One person in a list: a friend, somebody who asks to be one, or a visitor of a profile. The template decides which
// buttons there are for this person. An answer that takes time concerns the person who was shown when the button was
// pressed.
class UiFriendRequest : public Component {
 public:
  Ref<Object> friendNotif;  // the switches for notices
  std::vector<Ref<Object>> friendFavorite;
  Ref<Object> settings;  // a drawer with all that can be done, which takes the place of `summary`
  Ref<Object> summary;
  Ref<Text> nameBesideKeys;  // the name within the drawer
  Ref<Translation> lastMessageText;
  Ref<Translation> lastMessageTime;
  Ref<Object> newMessageObj;
  Ref<Button> sendNotificationBtn;
  Ref<Object> selectedObj;  // shown while the chat with this friend is open
  // The button that calls the friend to the table; after a tap `lockTimer` is shown instead for a while.
  Ref<Object> inviteBtn;
  Ref<Translation> fromLevel;  // shown instead of the button if the friend's level is too low for the table
  Ref<Object> lockTimer;
  Ref<Text> timer;
  int maxLastMessageCharLimit = 40;

  // The friends whose drawers are open; these stay open while the list changes its order.
  static inline std::set<std::string> opened;
  // The friends who were called to the table, with the time until which they can't be called again, in seconds since
  // the start.
  static inline std::map<std::string, double> invited;

  void SetData(const Friend& person);

  void OnClickOpenSetting();
  void OnClickCloseSetting();
  void OnClickChat();
  void AcceptRequest();
  void RejectRequest();
  void DeleteFriends();
  void FavoriteOffOn() { Switch("favorite", &Friend::favorite); }
  void NotifOffOn() { Switch("notif", &Friend::notifFriend); }
  // Asks the friend to come and play, at most once a minute.
  void SendNotifMessage();
  // Calls the friend to the present table, at most every five minutes.
  void SendMapNotif();
  // Gives the friend the avatar that the open letter of the inbox offers.
  void SendAvatar();

  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowSettings();
  void ShowLock();
  void ShowLastMessage();
  void Switch(const char* action, std::string Friend::* flag);

  Friend person_;
};

// Friends and requests, in the order of Friend::SortData.
class FriendsController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {};

}  // namespace veloria
