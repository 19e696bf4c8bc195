#pragma once

#include <deque>
#include <functional>

#include "engine/ui/Event.h"
#include "net/realtime/chat/RevavIzodaroChat.h"
#include "social/friends/Friend.h"

namespace veloria {

class FriendChat;

// The player's friends and the people who have sent a friend request, each with the last private message. Screens
// listen to `changed`.
class FriendsManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  using Done = std::function<void()>;
  // The highest number of friends that a player can have. People who haven't answered the player's friend request yet
  // count, too.
  static constexpr int mostFriends = 20;
  static inline Ref<FriendsManager> instance;

  std::vector<Friend> friendsData;
  std::vector<Friend> friendsRequest;
  bool knowsFriends = false;   // whether the list of friends has been loaded
  bool knowsMessages = false;  // whether the last messages of all friends have been loaded
  bool knowsRequests = false;
  bool getFriends = false;   // whether the list of friends was already requested; set to false to load it again
  std::string chatPlayerId;  // the id of the friend whose chat is open
  models::FriendPrivateMessages privateMessages;

  // Called when the list of friends, the friend requests or the last messages have changed.
  Event<> changed;

  // --- Lists ---
  void GetRequest();
  void SetFriendsProfile(Done onDone = {});
  void Refetch(Done onDone = {});
  // Keeps up to date where the friends are, as long as this function is called in every frame.
  void FollowPresence();
  std::vector<Friend> NewRequests() const;
  Friend* Find(std::string_view clientId);
  // Whether this friend accepts notifications from the player.
  bool NotifValue(std::string_view clientId);

  // --- Chats with friends ---
  void OpenChat(const std::string& playerId, const std::string& playerName);
  void CloseChat(const std::string& playerId);
  // Whether the chat with this friend is open on the screen.
  bool IsReading(std::string_view clientId) const;
  // Called when a notification tells that a friend has sent a private message. At most game tables there is no
  // connection to the chat service, so the message itself doesn't arrive.
  void HearOfMessage(const std::string& clientId);
  static void GetLastPrivateMessage(const std::string& playerId);
  // Counts the player's messages to the friend whose chat is open: the friend gets a notification for the first one,
  // and then for every tenth and once a minute.
  void CheckFriendNotification();
  // Notifies the favourite friends, one after the other, that the player is online. Start this function as a routine.
  Routine SendMessageToOnlineFriends();

  // --- Opening the screen ---
  void Open();
  void OpenRequests();
  // Opens the panel that lists the favourite friends, who can be invited to the current table.
  void SetFriendWaitingList();

  void OnLocalChatClientStateChanged(net::PlayerState playerState) override;
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override;
  void OnPrivateMessageHistoryReceived(const std::string& clientId,
                                       const std::vector<chat::PrivateMessage>& messages) override;
  void Awake() override;
  static void Describe(Type& type);

 private:
  void OpenPage(bool showsRequests);
  void TellNews();
  // Requests the last message of each friend, once the list of friends is loaded and the chat is connected.
  void AskForMessages();
  void AskNext();
  void AskForHistory();
  // Checks that the private message that the player has just sent appears in the chat. If it doesn't, finds out whether
  // the receiver is still a friend.
  Routine AwaitLetter();
  void SetLast(Friend& person, const chat::PrivateMessage& message);

  Ref<FriendChat> chat_;
  double askedAt_ = 0;  // when the list of friends was last requested
  // The ids of the friends whose last private message still has to be requested from the server.
  std::deque<std::string> toScan_;
  std::string scanned_;  // the id of the friend whose last private message is being requested
  // The last notification about the player's messages that a friend has got: when, and how many messages followed it.
  struct Told {
    double at = 0;
    int messagesSince = 0;
  };
  std::map<std::string, Told> told_;
  RoutineHandle awaitingLetter_;
};

}  // namespace veloria
