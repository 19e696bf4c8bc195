/*
 * Keeps the player's friends, friend requests and last private messages up to date, and runs the
 * chat with one friend at a time. Refetch loads the friends and adds the unread marks and last
 * messages, which the server's list lacks. Once the friends are known and the chat is connected,
 * AskForMessages requests their last messages one by one. Incoming messages and histories update
 * friendsData, and TellNews then stores the unread marks, sets the counters and raises changed.
 * chatPlayerId decides which messages also go to the chat window.
 */
#include "social/friends/FriendsManager.h"

#include "base/FindBy.h"
#include "base/Json.h"
#include "base/Log.h"
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "services/backend/Social.h"
#include "social/friends/FriendChat.h"
#include "social/friends/FriendsScreen.h"
#include "social/friends/TableInvitation.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

using push::Sentence;

VELORIA_COMPONENT(FriendsManager)

namespace {

// The key under which the device stores which friends have sent a message that the player hasn't read yet.
constexpr const char* unreadKey = "friends_unread";

models::FriendPrivateMessageData ToData(const chat::PrivateMessage& message) {
  models::FriendPrivateMessageData data;
  data.messageId = message.messageId;
  data.message = message.message;
  data.properties = models::Dictionary<std::string, models::Text>();
  for (const auto& [key, value] : message.properties) data.properties[key] = value;
  // The count is read as milliseconds, so createAt must be measured in them.
  data.createdAt = models::DateTime::FromUnixMilliseconds(message.createAt.time_since_epoch().count());
  return data;
}

// Both list requests report to this object when they fail for another reason than an empty list.
const StartRequest friends("FriendsManager.Refetch", [] {
  FriendsManager::instance->GetRequest();
  FriendsManager::instance->Refetch();
});

// The server answers an empty list with an error that holds one of these texts. The error handlers
// must recognise them, or a player without friends would look like a failed request.
bool SaysThereIsNobody(const std::string& answer) {
  return answer == "you haven't any Friends" || answer == "you haven't any Request";
}

}  // namespace

void FriendsManager::Describe(Type& type) { VELORIA_OPERATIONS(FriendsManager, Open, SetFriendWaitingList); }

void FriendsManager::Awake() {
  privateMessages.store = [](const std::string& json) { Preferences::SetString("friends_last_message", json); };
  // Reads the same preference that store writes, so the two keys must stay equal.
  privateMessages.LoadToPrivateMessage(Preferences::GetString("friends_last_message"));
}

void FriendsManager::Open() { OpenPage(false); }

void FriendsManager::OpenRequests() {
  // If the player is at a table, the friend requests wait until they have left it.
  if (!UIManager::instance->IsHeld()) OpenPage(true);
}

// The page opens with the lists known so far; the answers to both requests come later and reach it
// through TellNews.
void FriendsManager::OpenPage(bool showsRequests) {
  FriendsScreen& screen = Panels::Page<FriendsScreen>("main/friends");
  UIManager::instance->OpenPanel(screen.GetObject());
  screen.ShowPage(showsRequests);
  ChatManager::instance->JoinChat(true);  // connects to the chat service, which holds the friends' messages
  GetRequest();
  Refetch();
}

void FriendsManager::SetFriendWaitingList() { FriendWaitingList::Open(); }

// --- Lists ---

void FriendsManager::GetRequest() {
  const Ref<FriendsManager> self = this;
  const auto finish = [self](std::vector<Friend> requests) {
    // The answer may come after the manager is gone.
    if (!self) return;
    self->friendsRequest = std::move(requests);
    self->knowsRequests = true;
    self->TellNews();
  };
  Social::GetFriendRequest(
      [finish](const Post::Respond& reply) {
        // If the text can't be read, finish isn't reached, and the earlier requests stay.
        log::Guard("GetRequest", [&] { finish(Friend::ReadList(Json::Parse(reply.data))); });
      },
      [finish](const Post::Respond& error) {
        if (!SaysThereIsNobody(error.data)) return friends.GotNoAnswer();
        Preferences::SetString("friends_request", "[]");
        finish({});
      });
}

// Clears the flag that makes SetFriendsProfile return early, so each call sends a new request.
void FriendsManager::Refetch(Done onDone) {
  getFriends = false;
  SetFriendsProfile(std::move(onDone));
}

void FriendsManager::SetFriendsProfile(Done onDone) {
  if (getFriends) return;
  getFriends = true;
  askedAt_ = Time::SinceStart();
  Preferences::SetString("spin", "0");
  const Ref<FriendsManager> self = this;
  const auto take = [self](const std::string& json) {
    if (!self) return;
    std::vector<Friend> friends = Friend::ReadList(Json::Parse(json));
    const Json unread = Json::Parse(Preferences::GetString(unreadKey, "[]"));
    for (Friend& one : friends) {
      const Friend* const known = self->Find(one.clientId);
      // A friend already in the list keeps the mark from memory; for others, as at the first load,
      // the stored ids decide. This must happen before friendsData is replaced, because Find
      // searches the old list.
      one.isNewMessage = known ? known->isNewMessage : std::ranges::count(unread.Entries(), Json(one.clientId)) > 0;
    }
    self->privateMessages.ApplyPrivateMessage(friends);
    self->friendsData = std::move(friends);
    Preferences::SetString("friends_data", json);
    const bool wereKnown = std::exchange(self->knowsFriends, true);
    self->TellNews();
    // The chat may have connected before the friends were known, and then
    // OnLocalChatClientStateChanged couldn't ask for messages. Later loads don't repeat this.
    if (!wereKnown) self->AskForMessages();
  };
  Social::GetFriendsProfile(
      [take, onDone](const Post::Respond& reply) {
        // onDone runs only if the list could be read. It also runs if the manager is gone, so
        // callers must check that themselves.
        if (log::Guard("SetFriendsProfile", [&] { take(reply.data); }) && onDone) onDone();
      },
      [take, onDone](const Post::Respond& error) {
        if (!SaysThereIsNobody(error.data)) return friends.GotNoAnswer();
        take("[]");
        if (onDone) onDone();
      });
}

void FriendsManager::FollowPresence() {
  constexpr double pause = 8;
  // Counts from the last request, whoever started it: after one at 20 seconds, this sends the next
  // from 28 seconds on.
  if (Time::SinceStart() >= askedAt_ + pause) Refetch();
}

std::vector<Friend> FriendsManager::NewRequests() const {
  const auto isNew = [](const Friend& one) { return one.accept == "false" && one.seen == "false"; };
  // One request that is neither accepted nor seen is enough to return the whole list: of 5
  // requests with 1 new one, 5 are returned. Without a new one, the result is empty.
  return std::ranges::any_of(friendsRequest, isNew) ? friendsRequest : std::vector<Friend>();
}

// The pointer leads into friendsData, so it must not be kept until a later answer, which replaces
// the list.
Friend* FriendsManager::Find(std::string_view clientId) { return FindBy(friendsData, &Friend::clientId, clientId); }

bool FriendsManager::NotifValue(std::string_view clientId) {
  const Friend* person = Find(clientId);
  return person && person->notif == "true";
}

void FriendsManager::TellNews() {
  Json unread = Json::List();
  for (const Friend& one : friendsData) {
    if (one.isNewMessage) unread.Add(one.clientId);
  }
  // Before the first load friendsData is empty, and writing then would erase the stored marks.
  if (knowsFriends) Preferences::SetString(unreadKey, unread.Write());
  const int requests = static_cast<int>(NewRequests().size());
  NewsMark::Set("requests", requests);
  // The friends mark includes the requests: 2 requests and 3 unread chats show 5.
  NewsMark::Set("friends", requests + static_cast<int>(unread.Size()));
  changed.Invoke();
}

// --- Chats with friends ---

void FriendsManager::OpenChat(const std::string& playerId, const std::string& playerName) {
  auto badge = VerificationType::None;
  // Must be worked out before chatPlayerId is overwritten below.
  const bool isOther = chatPlayerId != playerId;
  if (Friend* person = Find(playerId)) {
    // If the chat with this friend is already open and connected, the player can see the friend's last message, so it
    // counts as read now.
    if (!isOther && RevavIzodaroChat::Get().CanChat()) person->isNewMessage = false;
    badge = static_cast<VerificationType>(person->verificationType);
  }
  chat_ = Panels::Page<FriendChat>("main/friend-chat");
  chatPlayerId = playerId;
  // Each sent message starts the wait in AwaitLetter afresh.
  chat_->chat->input->sent = [this] {
    awaitingLetter_.Stop();
    awaitingLetter_ = StartRoutine(AwaitLetter());
  };
  chat_->Open(playerId, playerName, badge, isOther);
  TellNews();
  if (isOther) AskForHistory();
}

// The id alone isn't enough, since the window can be hidden while chatPlayerId is still set.
bool FriendsManager::IsReading(std::string_view clientId) const {
  return clientId == chatPlayerId && chat_ && chat_->IsShown();
}

void FriendsManager::AskForHistory() {
  constexpr int shownMessages = 100;
  // Without a connection to the chat service, the friend's messages can't be loaded yet. They are loaded as soon as
  // there is a connection.
  if (!RevavIzodaroChat::Get().CanChat()) return;
  log::Guard("OpenChat", [&] { RevavIzodaroChat::Get().GetClientPrivateMessageHistory(chatPlayerId, shownMessages); });
}

void FriendsManager::CloseChat(const std::string& playerId) {
  // A late call from AwaitLetter must not close a chat that the player has since opened with
  // somebody else.
  if (playerId.empty() || playerId != chatPlayerId) return;
  chatPlayerId.clear();
  if (chat_) chat_->Close();
  changed.Invoke();
}

// Runs after the player sends a message, and is stopped when that message comes back through
// OnPrivateMessageReceived. If it doesn't within 3 seconds, the friends are loaded again, and the
// chat closes if the other player is no longer an accepted friend. The id and name are copied
// first, because the chat may change during the wait.
Routine FriendsManager::AwaitLetter() {
  const std::string player = chatPlayerId, name = chat_->chatNameTxt->text;
  co_await Seconds(3);
  Refetch([self = Ref<FriendsManager>(this), player, name] {
    const Friend* const person = self ? self->Find(player) : nullptr;
    if (!self || (person && person->IsAccepted())) return;
    self->CloseChat(player);
    const auto tell = [name](const Post::Respond& reply) {
      if (TellIfGone(reply.data)) return;
      Tell({.fa = name + " دیگر دوست شما نیست", .en = name + " isn't your friend any more"});
    };
    Social::CheckClientBlockAction(player, tell, tell);
  });
}

void FriendsManager::HearOfMessage(const std::string& clientId) {
  Friend* const person = Find(clientId);
  // With a chat connection, OnPrivateMessageReceived sets the mark instead.
  if (!person || RevavIzodaroChat::Get().CanChat()) return;
  person->isNewMessage = true;
  TellNews();
}

void FriendsManager::GetLastPrivateMessage(const std::string& playerId) {
  if (!RevavIzodaroChat::Get().CanChat()) return;
  log::Guard("GetLastPrivateMessage", [&] { RevavIzodaroChat::Get().GetClientPrivateMessageHistory(playerId, 1); });
}

void FriendsManager::CheckFriendNotification() {
  constexpr int untilNext = 10;
  constexpr double between = 60;
  if (chatPlayerId.empty()) return;
  const double now = Time::SinceStart();
  const auto [told, isFirst] = told_.try_emplace(chatPlayerId);
  // The first message to a friend sends a push. After that, nine more within 60 seconds send none;
  // the tenth does, as does any message once 60 seconds have passed.
  if (!isFirst && ++told->second.messagesSince < untilNext && now - told->second.at < between) return;
  told->second = {.at = now};
  push::SendTo(chatPlayerId,
               {.title = Say(Sentence::newMessage), .text = Say(Sentence::newMessageFrom, {push::OwnName()})});
}

Routine FriendsManager::SendMessageToOnlineFriends() {
  while (friendsData.empty()) co_await NextFrame();
  // A copy, because Refetch may replace friendsData during the pauses in the loop.
  const std::vector<Friend> friends = friendsData;
  for (const Friend& one : friends) {
    if (one.notif != "true" || !one.IsFavorite()) continue;
    push::SendTo(one.vnnToken, one.fcmToken,
                 {.title = Say(Sentence::isOnline, {push::OwnName()}),
                  .text = Say(Sentence::playTogether),
                  .type = NotifType::online});
    co_await Seconds(1);
  }
}

void FriendsManager::OnLocalChatClientStateChanged(net::PlayerState playerState) {
  if (playerState != net::PlayerState::Connected) return;
  // Loads the history that AskForHistory had to skip while there was no connection.
  if (!chatPlayerId.empty()) AskForHistory();
  AskForMessages();
}

void FriendsManager::AskForMessages() {
  if (!knowsFriends || !RevavIzodaroChat::Get().CanChat()) return;
  // Drops what is left of an earlier round, so a new connection starts again with the full list.
  toScan_.clear();
  for (const Friend& one : friendsData) toScan_.push_back(one.clientId);
  AskNext();
}

// Requests the last message of the next friend. This is done for one friend after the other, since many requests at
// once would slow the chat down.
void FriendsManager::AskNext() {
  // scanned_ is the friend whose answer continues the round. It is cleared so that, after the end,
  // another answer for the last friend doesn't call AskNext again. If the connection is lost,
  // GetLastPrivateMessage sends nothing, and the round rests until AskForMessages starts a new
  // one.
  scanned_.clear();
  if (toScan_.empty()) {
    knowsMessages = true;
    privateMessages.UpdateLastMessageCache();
    return TellNews();
  }
  scanned_ = toScan_.front();
  toScan_.pop_front();
  GetLastPrivateMessage(scanned_);
}

void FriendsManager::SetLast(Friend& person, const chat::PrivateMessage& message) {
  person.lastMessageData = ToData(message);
  privateMessages.SetMessage(person.clientId, *person.lastMessageData);
}

void FriendsManager::OnPrivateMessageHistoryReceived(const std::string& clientId,
                                                     const std::vector<chat::PrivateMessage>& messages) {
  // The messages of this friend may have been requested for the open chat, or to show the last one in the list of
  // friends. The answer is used for both.
  if (clientId == chatPlayerId && chat_) chat_->ShowHistory(messages);
  Friend* person = Find(clientId);
  if (person && !messages.empty()) {
    // Relies on the newest message being at the end of the list.
    const chat::PrivateMessage& last = messages.back();
    const bool isOwn = last.senderId == RevavIzodaroChat::Get().ChatPlayerId();
    if (IsReading(clientId)) {
      person->isNewMessage = false;
    } else if (!isOwn && privateMessages.IsNewMessage(person->clientId, last.messageId)) {
      person->isNewMessage = true;
      PlaySound(AudioManager::instance->friendPrivateChatReceived);
    }
    SetLast(*person, last);
  } else if (person) {
    person->lastMessageData.reset();
    person->isNewMessage = false;
    privateMessages.RemoveLastMessageCache(clientId, false);
  }
  // During a round, TellNews waits until AskNext has no friend left, so the counters aren't
  // updated for each answer.
  if (clientId == scanned_) {
    AskNext();
  } else {
    TellNews();
  }
}

void FriendsManager::OnPrivateMessageReceived(const chat::PrivateMessage& message) {
  const bool isOwn = message.senderId == RevavIzodaroChat::Get().ChatPlayerId();
  // The friend is the other side of the message: the receiver of the player's own, the sender of
  // any other.
  Friend* const person = Find(isOwn ? message.receiverId : message.senderId);
  if (!person) {
    // A message has come from somebody who isn't in the list of friends. They may have just become a friend, so the
    // list is loaded again.
    if (isOwn) return;
    return Refetch([self = Ref<FriendsManager>(this), message] {
      // Tried again only if the sender is now in the list; otherwise a stranger's message would
      // cause one reload after another.
      if (self && self->Find(message.senderId)) self->OnPrivateMessageReceived(message);
    });
  }
  const bool isOfChat = person->clientId == chatPlayerId && chat_;
  if (!isOwn && !IsReading(person->clientId)) {
    person->isNewMessage = true;
    PlaySound(AudioManager::instance->friendPrivateChatReceived);
  }
  SetLast(*person, message);
  privateMessages.UpdateLastMessageCache();
  if (isOfChat) chat_->Receive(message);
  if (isOfChat && isOwn) {
    // The player's message has come back from the chat service, so AwaitLetter needn't check the
    // friendship.
    awaitingLetter_.Stop();
    CheckFriendNotification();
  }
  TellNews();
}

}  // namespace veloria
