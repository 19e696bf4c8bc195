#pragma once

#include <deque>

#include "engine/ui/Event.h"
#include "realtime/chat/RevavIzodaroChat.h"
#include "social/friends/Friend.h"

namespace veloria {

class FriendChat;

// The player's friends and those who ask to be, with the last private message of each. Screens listen to `changed`.
class FriendsManager : public RevavIzodaroChatSceneletCallbacks {
 public:
  using Done = std::function<void()>;
  static constexpr int mostFriends = 20;  // asked ones count too
  static inline Ref<FriendsManager> instance;

  std::vector<Friend> friendsData;
  std::vector<Friend> friendsRequest;
  bool knowsFriends = false;   // false until the services have answered
  bool knowsMessages = false;  // false until the chat has told everybody's last one
  bool knowsRequests = false;
  bool getFriends = false;   // the list was asked for; it isn't asked for again until this is cleared
  std::string chatPlayerId;  // the friend whose chat is open
  models::FriendPrivateMessages privateMessages;

  // Friends, requests or messages are others now.
  Event<> changed;

  // --- Lists ---
  void GetRequest();
  void SetFriendsProfile(Done onDone = {});
  void Refetch(Done onDone = {});
  std::vector<Friend> NewRequests() const;
  Friend* Find(std::string_view clientId);
  // Whether a friend takes messages from this player.
  bool NotifValue(std::string_view clientId);

  // --- Chats with friends ---
  void OpenChat(const std::string& playerId, const std::string& playerName);
  void CloseChat(const std::string& playerId);
  // Whether the player sees the chat with this friend.
  bool IsReading(std::string_view clientId) const;
  // A notice tells of a friend's message. At most tables there is no chat that would know it.
  void HearOfMessage(const std::string& clientId);
  static void GetLastPrivateMessage(const std::string& playerId);
  // The open friend was sent a message: he is told of the first one, and then of every tenth.
  void CheckFriendNotification();
  // Tells favourites, one after the other, that the player is here. Start it as a routine.
  Routine SendMessageToOnlineFriends();

  // --- Opening the screen ---
  void Open();
  void OpenRequests();
  // Favourites who can be asked to the present table.
  void SetFriendWaitingList();

  void OnLocalChatClientStateChanged(net::PlayerState playerState) override;
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override;
  void OnPrivateMessageHistoryReceived(const std::string& clientId,
                                       const std::vector<chat::PrivateMessage>& messages) override;
  void Awake() override;
  static void Describe(Type& type);

 private:
  void TellNews();
  // For the last message of each friend, once both the friends and the chat are there.
  void AskForMessages();
  void AskNext();
  void AskForHistory();
  // Finds out whether a friend is still one when a letter to him doesn't come back.
  Routine AwaitLetter();
  void SetLast(Friend& person, const chat::PrivateMessage& message);

  Ref<FriendChat> chat_;
  std::deque<std::string> toScan_;   // friends whose last message isn't known yet
  std::string scanned_;              // the one that was asked for
  std::map<std::string, int> sent_;  // messages since the friend was told last
  RoutineHandle awaitingLetter_;
};

}  // namespace veloria
