/*
 * Fills and runs one row of a list of friends. SetData copies a Friend into the row and must come
 * first, because the Show methods derive the visible parts, texts and colours from that copy, and
 * the tap handlers send their requests and push messages for it. Answers arrive later, when the
 * row may already show another friend, so the callbacks hold the friend's id or a copy instead of
 * reading person_. The pauses after a push are kept by friend id, and Update checks the one for
 * table invitations again in every frame.
 */
#include "social/friends/UiFriendRequest.h"

#include "base/DateTime.h"
#include "base/Log.h"
#include "base/PersianDate.h"
#include "base/Unicode.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/Parts.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "games/online/core/PresentRoom.h"
#include "player/countdowns/TimeManager.h"
#include "services/backend/Social.h"
#include "services/backend/SwitchKey.h"
#include "services/settings/GameSettings.h"
#include "social/friends/AvatarGift.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/TableInvitation.h"
#include "social/friends/TimeForFriends.h"
#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

using push::Sentence;

VELORIA_COMPONENT(UiFriendRequest)
VELORIA_COMPONENT(FriendsController)

namespace {

// The border around a friend's picture, as a number. A border that this version of the game doesn't know is replaced by
// the one for the friend's level.
int SeatBorder(const Friend& person, std::size_t known) {
  if (GameSettings::CheckKing(person.clientId)) return -1;
  // The test for a negative number comes before the cast, which would turn -1 into a huge index.
  // With 4 known borders, 0 to 3 are kept, while 4 and -1 both reach PackBorder as -1.
  const bool isLegendary = person.legendary >= 0 && static_cast<std::size_t>(person.legendary) < known;
  return models::PackBorder(person.clientLevel, isLegendary ? person.legendary : -1);
}

// Shortens a chat message to its beginning, in one line.
std::string Shorten(const std::string& message, int limit) {
  // The limit counts UTF-16 units, not bytes, which matters for Persian text. With a limit of 5,
  // "hello world" becomes "hello...", while "hello" has exactly 5 units and gets no dots.
  std::string line = Utf16Part(message, 0, static_cast<std::size_t>(limit));
  std::ranges::replace(line, '\n', ' ');
  return line + (Utf16Length(message) > static_cast<std::size_t>(limit) ? "..." : "");
}

// A message counts as a sticker only if both properties are present and not empty. With just one
// of them it is shown as ordinary text.
bool IsSticker(const models::FriendPrivateMessageData& message) {
  const auto has = [&](const char* key) {
    const auto found = message.properties.find(key);
    return found != message.properties.end() && !found->second.empty();
  };
  return has("sticker_pack_id") && has("sticker_item_id");
}

// The key under which TimeManager holds the pause after a reminder, such as "Friend_Id:42" for the
// id "42". SetData, SendNotifMessage and its failure callback must build the same key, or the
// button's state and the timer would no longer belong together.
std::string ReminderName(const std::string& clientId) { return "Friend_Id:" + clientId; }

// Handles a push that failed with this word. If TellIfGone returns false, the player gets the
// general message about the connection and the list of friends stays as it is.
void TellWhyNotSent(const std::string& word) {
  if (!TellIfGone(word)) return TellOfBadLink();
  FriendsManager::instance->Refetch();  // loads the list of friends again, because the other player is no longer on it
}

}  // namespace

void UiFriendRequest::Describe(Type& type) {
  // A row may lack these parts, but some belong together. ShowLock uses presence, inviteButton,
  // whyNot and timer without a test, so a row with lockTimer needs them all. In the same way,
  // lastMessageText needs lastMessageTime.
  VELORIA_OPTIONAL_FIELDS(UiFriendRequest, friendNotif, friendFavorite, settings, summary, nameBesideKeys,
                          lastMessageText, lastMessageTime, newMessageObj, sendNotificationBtn, selectedObj,
                          inviteButton, whyNot, lockTimer, timer, presence, watching);
  VELORIA_FIELDS(UiFriendRequest, maxLastMessageCharLimit);
  VELORIA_OPERATIONS(UiFriendRequest, OnClickOpenSetting, OnClickCloseSetting, OnClickChat, AcceptRequest,
                     RejectRequest, DeleteFriends, FavoriteOffOn, NotifOffOn, WatchGame, SendNotifMessage, SendMapNotif,
                     SendAvatar);
}

void UiFriendRequest::SetData(const Friend& person) {
  person_ = person;
  BasePlayer& seat = GetObject().Get<BasePlayer>();
  seat.PlayerSetup({.playerId = person.clientId,
                    .name = person.clientName,
                    .border = SeatBorder(person, seat.legendaryBorders.size()),
                    .avatar = person.avatar,
                    .level = person.clientLevel,
                    .verificationType = person.verificationType},
                   {.level = true});
  Show(friendNotif, person.notifFriend == "true");
  for (const Ref<Object>& star : friendFavorite) star->SetActive(person.IsFavorite());
  if (nameBesideKeys) nameBesideKeys->text = person.clientName;
  Show(newMessageObj, person.isNewMessage);
  Show(selectedObj, person.clientId == FriendsManager::instance->chatPlayerId);
  if (sendNotificationBtn) {
    // The pause belongs to the friend, not to the row, so a row that is filled anew takes the
    // button's state from the timer that may still be running.
    sendNotificationBtn->interactable = !TimeManager::instance->HasTimer(ReminderName(person.clientId));
  }
  ShowSettings();
  if (lockTimer) ShowLock();
  ShowLastMessage();
  ShowPresence();
}

void UiFriendRequest::ShowPresence() {
  if (!presence) return;
  struct Look {
    Words words;
    unsigned color;
  };
  static const std::map<std::string, Look> looks = {
      {"online", {{.fa = "آنلاین", .en = "Online"}, 0x74EBB8}},
      {"table", {{.fa = "سر میز", .en = "At a table"}, 0xF8D67A}},
      {"away", {{.fa = "این‌جا نیست", .en = "Not here"}, 0x8E9AD0}}};
  const auto look = looks.find(person_.presence);
  presence->GetObject().SetActive(look != looks.end());
  // This stands before the early return, so that a friend whose presence has no entry in looks can
  // still be watched if a room is given.
  for (const Ref<Object>& part : watching) part->SetActive(!person_.watchedRoom.empty());
  if (look == looks.end()) return;
  presence->Set(look->second.words);
  presence->GetObject().Get<Text>().color = Color::Hex(look->second.color);
}

void UiFriendRequest::ShowLastMessage() {
  if (!lastMessageText) return;
  Text& shownText = lastMessageText->GetObject().Get<Text>();
  shownText.font = person_.isNewMessage ? Font::Bold : Font::Regular;
  shownText.color = Color::Hex(person_.isNewMessage ? 0xFFF8E6 : 0xB4BEE6);
  // Without a last message there are three cases: the friend hasn't accepted yet, the messages are
  // loaded and there is none, or they aren't loaded yet. In the last case the text stays empty, so
  // as not to claim that there are no messages.
  if (!person_.lastMessageData) {
    if (!person_.IsAccepted()) {
      lastMessageText->Set({.fa = "هنوز پاسخ نداده است", .en = "Hasn't answered yet"});
    } else if (FriendsManager::instance->knowsMessages) {
      lastMessageText->Set({.fa = "هنوز پیامی نیست", .en = "No messages yet"});
    } else {
      lastMessageText->Set({});
    }
    lastMessageTime->Set({});
    return;
  }
  const models::FriendPrivateMessageData& last = *person_.lastMessageData;
  const std::string text = IsSticker(last) ? "Sticker" : Shorten(last.message, maxLastMessageCharLimit);
  lastMessageText->Set(Words::Same(text));

  const DateTime time(last.createdAt.UnixMilliseconds());
  // Compares calendar dates, not elapsed time. A message from 23:50 that is read at 00:10 counts
  // as yesterday's, though it is only 20 minutes old.
  const auto isDay = [&](DateTime day) { return time.Format("yyyyMMdd") == day.Format("yyyyMMdd"); };
  constexpr double day = 24 * 60 * 60;
  if (isDay(DateTime::Now().Plus(-day))) {
    lastMessageTime->Set({.fa = "دیروز", .en = "Yesterday"});
  } else if (isDay(DateTime::Now())) {
    lastMessageTime->Set(Words::Same(time.Format("HH:mm")));
  } else {
    lastMessageTime->Set({.fa = PersianDate::Of(time).Text(), .en = time.Format("yy-MM-dd")});
  }
}

void UiFriendRequest::ShowSettings() {
  // Whether the settings are open is remembered by friend id, so a row that is filled with another
  // friend shows that friend's own state.
  const bool isOpen = opened.contains(person_.clientId);
  Show(settings, isOpen);
  Show(summary, !isOpen);
}

void UiFriendRequest::OnClickOpenSetting() {
  opened.insert(person_.clientId);
  ShowSettings();
}

void UiFriendRequest::OnClickCloseSetting() {
  opened.erase(person_.clientId);
  ShowSettings();
}

void UiFriendRequest::OnClickChat() {
  if (person_.IsAccepted()) FriendsManager::instance->OpenChat(person_.clientId, person_.clientName);
}

void UiFriendRequest::AcceptRequest() {
  const Friend person = person_;
  // Runs after a successful accept and also after "not_found". It looks the friend up only once
  // the new list is there, and that list decides: an accepted friend gets their last message
  // loaded, otherwise the player hears that the request is gone.
  const auto refresh = [id = person.clientId] {
    FriendsManager::instance->GetRequest();
    FriendsManager::instance->Refetch([id] {
      const Friend* const known = FriendsManager::instance->Find(id);
      if (known && known->IsAccepted()) return FriendsManager::GetLastPrivateMessage(id);
      Tell({.fa = "این درخواست دیگر وجود ندارد", .en = "This request no longer exists"});
    });
  };
  const auto greet = [person, refresh](const Post::Respond&) {
    refresh();
    push::SendTo(person.vnnToken, person.fcmToken,
                 {.title = Say(Sentence::requestAccepted), .text = Say(Sentence::newFriend)});
  };
  const auto fail = [refresh](const Post::Respond& error) {
    log::Warning("AcceptRequest: " + error.data);
    // Loads the friends again if the services no longer know the friend request: the other player has accepted the
    // player's own request, or has withdrawn theirs.
    error.data == "not_found" ? refresh() : TellOfBadLink();
  };
  Social::ActionFriendRequest("accept", person.clientId, WhileLoading(greet), WhileLoading(fail));
}

void UiFriendRequest::RejectRequest() {
  // Serves as the answer to both success and failure, so the list of requests is loaded again in
  // either case.
  const auto finish = WhileLoading([] { FriendsManager::instance->GetRequest(); });
  Social::ActionFriendRequest("reject", person_.clientId, finish, finish);
}

void UiFriendRequest::DeleteFriends() {
  const std::string id = person_.clientId;
  PopupManager::Ask(
      {.fa = "آیا از پاک شدن این دوست مطمئن هستید؟", .en = "Are you sure?"},
      [id] {
        Social::ActionFriendRequest(
            "delete", id,
            [id](const Post::Respond& reply) {
              // Only this exact text counts as a deletion. Any other reply leaves the cached
              // message, the chat and the list untouched.
              if (reply.data != "Your Friend is Deleted") return;
              FriendsManager& friends = *FriendsManager::instance;
              friends.privateMessages.RemoveLastMessageCache(id, true);
              friends.CloseChat(id);
              friends.Refetch();
            },
            [](const Post::Respond& error) {
              log::Warning("DeleteFriends: " + error.data);
              TellOfBadLink();
            });
      },
      PopupManager::type::Danger);
}

void UiFriendRequest::NotifOffOn() {
  Switch("notif", &Friend::notifFriend, [name = person_.clientName](bool isOn) {
    Tell(isOn ? Words{.fa = "دعوت‌های " + name + " دوباره به شما می‌رسد",
                      .en = "You hear " + name + "'s calls again"}
              : Words{.fa = "دعوت‌های " + name + " دیگر به شما نمی‌رسد",
                      .en = "You no longer hear " + name + "'s calls"});
  });
}

void UiFriendRequest::WatchGame() {
  if (!TableDoor::instance || !TableDoor::instance->Watch(person_.watchedRoom, person_.watchedMap)) TellOfBadLink();
}

// Flips a flag that is stored as the text "true" or "false". The new value follows from the state
// at the tap, not at the answer: if the flag was "true", it becomes "false" and onDone gets false.
// The local list changes only after the services have agreed.
void UiFriendRequest::Switch(const char* action, std::string Friend::* flag, std::function<void(bool isOn)> onDone) {
  const std::string id = person_.clientId, order = action + id;
  const bool isOn = person_.*flag == "true";
  const auto change = [=](const Post::Respond&) {
    SwitchKey::Answered(order);
    FriendsManager& friends = *FriendsManager::instance;
    // The friend is looked up again by id, because the list may have been loaded anew since the
    // tap and may no longer contain them.
    if (Friend* const known = friends.Find(id)) known->*flag = isOn ? "false" : "true";
    friends.changed.Invoke();
    friends.Refetch();
    if (onDone) onDone(!isOn);
  };
  Social::ActionFriendRequest(action, id, WhileLoading(change),
                              WhileLoading([] { FriendsManager::instance->Refetch(); }), SwitchKey::Of(order, isOn));
}

void UiFriendRequest::SendNotifMessage() {
  constexpr int pause = 60;
  if (FriendsManager::instance->NotifValue(person_.clientId)) {
    push::SendTo(
        person_.vnnToken, person_.fcmToken,
        {.title = Say(Sentence::from, {push::OwnName()}), .text = Say(Sentence::comeAndPlay)},
        [name = ReminderName(person_.clientId)](const std::string& word) {
          constexpr bool onGoing = false, onDone = true;
          TimeManager::instance->RemoveTimer(name, onGoing, onDone);
          TellWhyNotSent(word);
        },
        [] { Tell({.fa = "با موفقیت انجام شد", .en = "Sent successfully"}); });
  }
  // The pause starts even if NotifValue was false and nothing was sent.
  sendNotificationBtn->interactable = false;
  const Ref<UiFriendRequest> self = this;
  const std::string id = person_.clientId;
  TimeManager::instance->AddTimer({.timerName = ReminderName(id), .timerDuration = pause, .onComplete = [self, id] {
                                     // Enables the button for notifying this friend again when the pause is over. If
                                     // the row shows another friend by now, nothing is done.
                                     if (self && self->person_.clientId == id) {
                                       self->sendNotificationBtn->interactable = true;
                                     }
                                   }});
}

// --- To the table ---

void UiFriendRequest::SendMapNotif() {
  constexpr int pause = 300;
  if (FriendsManager::instance->NotifValue(person_.clientId)) {
    // Without a message the method ends here, before any pause is noted, so the player can try
    // again at once.
    const std::optional<push::Message> invitation = TableInvitation::MakeMessage();
    if (!invitation) return;
    TableInvitation::NoteCalled(person_.clientId);
    // Resets the count of tables without a call, so that later tables wait for friends again.
    // Calling a friend whose resident flag is "true" doesn't count, just as TimeForFriends doesn't
    // wait for such friends.
    if (person_.resident != "true") TimeForFriends::NoteCompany();
    push::SendTo(person_.vnnToken, person_.fcmToken, *invitation, [id = person_.clientId](const std::string& word) {
      // Ends the pause early, since the push failed. The next ShowLock finds no entry and can
      // offer the button again.
      invited.erase(id);
      TableInvitation::NoteAnswer(id);  // the friend hasn't got the invitation, so no answer will come
      TellWhyNotSent(word);
    });
    if (PresentRoom::onCalled) PresentRoom::onCalled();
  }
  invited[person_.clientId] = Time::Now() + pause;
  ShowLock();
}

// Shows exactly one of lockTimer, inviteButton and whyNot. A friend who is here gets whyNot, even
// during a pause. Otherwise a running pause shows the timer, and after it the friend's level
// decides: at a needed level of 5, level 5 gets the button and level 3 gets the reason.
void UiFriendRequest::ShowLock() {
  const auto until = invited.find(person_.clientId);
  // Rounds up, so that the lock holds until the pause is really over: 0.2 left still counts as 1.
  // Old entries may stay in the map, because a time in the past gives 0 or less, which counts as
  // no pause.
  const int left = until == invited.end() ? 0 : static_cast<int>(std::ceil(until->second - Time::Now()));
  const int level = TableInvitation::LevelNeeded();
  const bool isHere = TableInvitation::IsHere(person_.clientId);
  const bool canCome = !isHere && person_.clientLevel >= level;
  presence->GetObject().SetActive(!isHere && !person_.presence.empty());
  lockTimer->SetActive(left > 0 && !isHere);
  inviteButton->SetActive(left <= 0 && canCome);
  whyNot->GetObject().SetActive(isHere || (left <= 0 && !canCome));
  if (isHere) {
    whyNot->Set({.fa = "این‌جاست", .en = "Is here"});
  } else if (left <= 0 && !canCome) {
    const std::string number = std::to_string(level);
    const Words map = TableInvitation::MapFor(person_.clientLevel);
    const bool isKnown = !map.en.empty();
    whyNot->Set({.fa = "از سطح " + number + (isKnown ? "\nمیز مناسب: " + map.fa : ""),
                 .en = "From level " + number + (isKnown ? "\nCan play: " + map.en : "")});
  }
  if (left > 0) timer->text = GetTimeInString(left);
}

void UiFriendRequest::Update() {
  // Checks in every frame whether the friend can be invited, because they may come to the player's table or leave it
  // while the list is open.
  if (lockTimer) ShowLock();
}

void UiFriendRequest::SendAvatar() { AvatarGift::SendTo(person_); }

}  // namespace veloria
