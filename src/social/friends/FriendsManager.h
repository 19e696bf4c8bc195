#pragma once

#include <deque>

#include "engine/ui/Event.h"
#include "realtime/chat/RevavIzodaroChat.h"
#include "social/friends/Friend.h"

namespace veloria {

class FriendChat;

// The player's friends and the people who ask to be, each with the last private message. Screens listen to `changed`.
class FriendsManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  using Done = std::function<void()>;
  static constexpr int mostFriends = 20;  // people whom the player has asked count, too
  static inline Ref<FriendsManager> instance;

  std::vector<Friend> friendsData;
  std::vector<Friend> friendsRequest;
  bool knowsFriends = false;   // false until the services have answered
  bool knowsMessages = false;  // false until the chat has told everybody's last message
  bool knowsRequests = false;
  bool getFriends = false;   // whether the friends were already asked for; set to false to ask again
  std::string chatPlayerId;  // the friend whose chat is open
  models::FriendPrivateMessages privateMessages;

  // Told when the friends, their requests or their last messages have changed.
  Event<> changed;

  // --- Lists ---
  void GetRequest();
  void SetFriendsProfile(Done onDone = {});
  void Refetch(Done onDone = {});
  std::vector<Friend> NewRequests() const;
  Friend* Find(std::string_view clientId);
  // Whether this friend accepts messages from the player.
  bool NotifValue(std::string_view clientId);

  // --- Chats with friends ---
  void OpenChat(const std::string& playerId, const std::string& playerName);
  void CloseChat(const std::string& playerId);
  // Whether the player has the chat with this friend before them.
  bool IsReading(std::string_view clientId) const;
  // Called when a notification tells of a friend's message. At most tables the chat isn't connected, so the game
  // wouldn't know of it otherwise.
  void HearOfMessage(const std::string& clientId);
  static void GetLastPrivateMessage(const std::string& playerId);
  // Counts a message to the friend whose chat is open: the friend gets a notice for the first one, and then for every
  // tenth.
  void CheckFriendNotification();
  // Tells the favourite friends, one after the other, that the player is online. Start this as a routine.
  Routine SendMessageToOnlineFriends();

  // --- Opening the screen ---
  void Open();
  void OpenRequests();
  // Lists the favourite friends who can be called to the present table.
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
  // Asks for the last message of each friend, once both the friends and the chat are there.
  void AskForMessages();
  void AskNext();
  void AskForHistory();
  // Waits until the chat service returns the private message that the player has just sent. If it doesn't, finds out
  // whether the receiver is still a friend.
  Routine AwaitLetter();
  void SetLast(Friend& person, const chat::PrivateMessage& message);

  Ref<FriendChat> chat_;
  std::deque<std::string> toScan_;   // friends whose last message isn't known yet
  std::string scanned_;              // the friend whose last message was asked for
  std::map<std::string, int> sent_;  // how many messages each friend was sent since the last notification to them
  RoutineHandle awaitingLetter_;
};

}  // namespace veloria
