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

// One person in a list: a friend, somebody who asks to be one, a guest of a profile. The template says what can be
// done with him; whatever takes time acts on the one who was shown when it was pressed.
class UiFriendRequest : public Component {
 public:
  Ref<Object> friendNotif;  // the switches
  std::vector<Ref<Object>> friendFavorite;
  Ref<Object> settings;  // a drawer with all that can be done, in the place of `summary`
  Ref<Object> summary;
  Ref<Text> nameBesideKeys;  // in the drawer
  Ref<Translation> lastMessageText;
  Ref<Translation> lastMessageTime;
  Ref<Object> newMessageObj;
  Ref<Button> sendNotificationBtn;
  Ref<Object> selectedObj;     // his chat is open
  Ref<Object> inviteBtn;       // asks him to the table; `lockTimer` takes its place for a while
  Ref<Translation> fromLevel;  // in its place for a friend who can't play there yet
  Ref<Object> lockTimer;
  Ref<Text> timer;
  int maxLastMessageCharLimit = 40;

  // Whose drawers are open: they stay so while the list changes its order.
  static inline std::set<std::string> opened;
  // Until when somebody isn't asked to the table once more, in seconds since the start.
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
  // Asks the friend to come and play, once a minute.
  void SendNotifMessage();
  // Asks him to the present table, every five minutes at most.
  void SendMapNotif();
  // Gives him the avatar that the shown message of the inbox offers.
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
