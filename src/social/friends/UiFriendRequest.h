#pragma once

#include <map>
#include <set>

#include "social/friends/Friend.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class BasePlayer;
class Button;
class Text;
class Translation;

// A row for one person in a list: a friend, somebody who has sent a friend request, or a visitor of a profile. The
// template of the row decides which buttons it has.
class UiFriendRequest : public Component {
 public:
  Ref<Object> friendNotif;  // in the list of friends: the sign that the player accepts notifications from this friend
  std::vector<Ref<Object>> friendFavorite;
  // The part of a friend's row with all buttons; while it is open, the friend's last message is hidden.
  Ref<Object> settings;
  Ref<Object> summary;
  Ref<Text> nameBesideKeys;  // the friend's name, shown beside the buttons of the row while these are open
  Ref<Translation> lastMessageText;
  Ref<Translation> lastMessageTime;
  Ref<Object> newMessageObj;
  Ref<Button> sendNotificationBtn;
  Ref<Object> selectedObj;  // the highlight of a friend's row, shown while the chat with this friend is open
  // The button that invites the friend to the player's table. After a tap it is replaced for some minutes by
  // `lockTimer`, which shows when the friend can be invited again.
  Ref<Object> inviteButton;
  // The text that is shown instead of the invitation button if the friend can't be invited: they are already at the
  // table, or need a higher level for it.
  Ref<Translation> whyNot;
  Ref<Object> lockTimer;
  Ref<Text> timer;
  Ref<Translation> presence;          // the text that tells whether the friend is online, at a table or not here
  std::vector<Ref<Object>> watching;  // the eye that leads to the friend's game, and its touch area
  int maxLastMessageCharLimit = 40;

  // The ids of the friends whose rows show all buttons. They are stored here, so that the buttons stay open when the
  // order of the list changes.
  static inline std::set<std::string> opened;
  // For each friend whom the player has invited to the table: when they can be invited again, in seconds since the
  // start of the game.
  static inline std::map<std::string, double> invited;

  void SetData(const Friend& person);

  void OnClickOpenSetting();
  void OnClickCloseSetting();
  void OnClickChat();
  void AcceptRequest();
  void RejectRequest();
  void DeleteFriends();
  void FavoriteOffOn() { Switch("favorite", &Friend::favorite); }
  // Hears the friend's calls again, or no longer.
  void NotifOffOn();
  void WatchGame();
  // Sends the friend a notification to come and play, at most once a minute.
  void SendNotifMessage();
  // Invites the friend to the current table, at most every five minutes.
  void SendMapNotif();
  // Gives this friend the avatar that a message in the player's inbox offers.
  void SendAvatar();

  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowSettings();
  void ShowLock();
  void ShowLastMessage();
  void ShowPresence();
  // Switches one of the player's settings for this friend on or off. `onDone` is called when the server has done so.
  void Switch(const char* action, std::string Friend::* flag, std::function<void(bool isOn)> onDone = {});

  Friend person_;
};

// The list of friends or friend requests, sorted by Friend::SortData.
class FriendsController : public PooledList<Friend, UiFriendRequest, &Friend::clientId> {};

}  // namespace veloria
