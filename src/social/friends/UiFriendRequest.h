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

// A row for one person in a list: a friend, somebody who has sent a friend request, or a visitor of a profile. The
// template decides which buttons there are. If a request to the server takes time, its result still applies to the
// person who was shown when the button was pressed.
class UiFriendRequest : public Component {
 public:
  Ref<Object> friendNotif;  // shown if the player accepts notifications from this friend
  std::vector<Ref<Object>> friendFavorite;
  Ref<Object> settings;  // a drawer with buttons for all actions, which is shown instead of `summary`
  Ref<Object> summary;
  Ref<Text> nameBesideKeys;  // the friend's name within the opened drawer
  Ref<Translation> lastMessageText;
  Ref<Translation> lastMessageTime;
  Ref<Object> newMessageObj;
  Ref<Button> sendNotificationBtn;
  Ref<Object> selectedObj;  // shown while the chat with this friend is open
  // The button that invites the friend to the table; after a tap `lockTimer` is shown instead for a while.
  Ref<Object> inviteBtn;
  Ref<Translation> fromLevel;  // shown instead of the invitation button if the friend's level is too low for the table
  Ref<Object> lockTimer;
  Ref<Text> timer;
  int maxLastMessageCharLimit = 40;

  // The friends whose drawers with buttons are open; these stay open when the order of the list changes.
  static inline std::set<std::string> opened;
  // The friends who were invited to the table, with the time from which they can be invited again, in seconds since the
  // start of the app.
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
  // Sends the friend a notification to come and play, at most once a minute.
  void SendNotifMessage();
  // Invites the friend to the current table, at most every five minutes.
  void SendMapNotif();
  // Gives the friend the avatar that is offered in the open letter of the inbox.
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

// The list of friends or friend requests, sorted by Friend::SortData.
class FriendsController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {};

}  // namespace veloria
