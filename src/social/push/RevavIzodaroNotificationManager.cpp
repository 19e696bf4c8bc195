#include "social/push/RevavIzodaroNotificationManager.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "clans/Clans.h"
#include "economy/ProfileUpload.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/table/GameEndPanel.h"
#include "launch/StartSteps.h"
#include "maps/MapCatalogue.h"
#include "online/core/PresentRoom.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "services/backend/VelorServices.h"
#include "services/plugins/Notification.h"
#include "settings/GameSettings.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/TableInvitation.h"
#include "social/friends/UiFriendRequest.h"
#include "social/gifts/GiftManager.h"
#include "social/inbox/MessageManager.h"
#include "social/push/Moment.h"
#include "social/push/NotifPanel.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/doors/ShopDoor.h"
#include "ui/doors/TableDoor.h"

namespace veloria {

VELORIA_COMPONENT(RevavIzodaroNotificationManager)

namespace {

using push::Sentence;
using Kind = NotifPanel::type;

const StartQuestion notices("RevavIzodaroNotificationManager.Init",
                            [] { RevavIzodaroNotificationManager::instance->Init(); });

const WindowTurn friendsCall(WindowTurn::Rank::Call, [] {
  const auto& manager = RevavIzodaroNotificationManager::instance;
  return manager && manager->IsCalled();
});

bool IsAtTable() { return UIManager::instance->IsAtTable(); }

// Whether a notification with this title is a friend's answer to the player's invitation.
bool IsAnswer(const std::string& title) { return NamesIn(Sentence::answerFrom, title).has_value(); }

// Whether the player is too busy to see this notification. For predictions they never are, because these are made at
// the table.
bool IsBusyFor(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  if (type == "game") return push::PresentMoment(data.sender_id) == push::Moment::Busy;
  if (IsAnswer(title)) return !push::HearsAnswers();
  return type != "prediction" && (IsAtTable() || (type == "gift" && TableDoor::IsAwaited()));
}

// Whether a notification with this title reports a friend's private message.
bool IsLetter(const std::string& title) { return title == Say(Sentence::newMessage); }

// Loads the data that a notification is about as soon as it arrives, so that the menu's badges and the player's tickets
// are up to date, even when the player is too busy to see the notification.
void AskForNews(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  constexpr std::string_view letters[] = {"alarm",         "donate",       "prediction",    "gift",
                                          "birthday_gift", "profile_gift", "souvenir_gift", "souvenircity_gift"};
  if (type == "game") return;
  if (IsAnswer(title)) {
    UiFriendRequest::invited.erase(data.sender_id);  // allows the player to invite this friend again
    TableInvitation::NoteAnswer(data.sender_id);
  }
  if (std::ranges::find(letters, type) != std::end(letters)) {
    MessageManager::instance->GetMessages();
    if (type == "alarm") Clans::Load();  // loads the clans again, since one may have accepted or removed the player
  } else if (type == "invite") {
    FriendsManager::instance->GetRequest();
  } else if (type == "auction") {
    if (ShopDoor::instance) ShopDoor::instance->HearOfHigherBid();
  } else {
    // Loads the friends again, because the notification says that a friend has accepted a request or has written a
    // message.
    FriendsManager::instance->Refetch(
        [sender = IsLetter(title) ? data.sender_id : ""] { FriendsManager::instance->HearOfMessage(sender); });
  }
}

// Declines a friend's invitation to a table, and tells the friend why.
void Refuse(const NotifData& data, Sentence why) {
  push::SendTo(data.sender_id, {.title = Say(Sentence::answerFrom, {push::OwnName()}), .text = Say(why)});
}

// Declines a friend's invitation, unless the player is already at that very table.
void Decline(const NotifData& data) {
  if (PresentRoom::IsIn() && data.room_id == PresentRoom::id) return;
  if (push::LeavesAnswerTo(data.sender_id)) return;
  Refuse(data, push::PresentMoment() == push::Moment::Free ? Sentence::notNow : Sentence::isBusy);
}

void Accept(const NotifData& data) {
  if (data.map.empty() || data.room_id.empty()) return;  // the friend invites to no table
  GameEndPanel::LeaveFor([data] {
    if (TableDoor::instance && !TableDoor::instance->Join(data)) Refuse(data, Sentence::cannotCome);
  });
}

// The text of a friend's invitation. The price for joining the table is computed here, whatever the sender has written.
Words TextOf(const NotifData& data, const std::string& body) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(data.map);
  if (!map) return push::InBoth(body);
  if (map->mapType == models::MapType::ZoruZada) return push::Sentences().at(Sentence::waitsInRoom);
  const int fee = map->FeeOf(IntegerOrNone(data.room_fee));
  const std::string amount = FormatInteger(fee);
  const Words price = fee <= 0 ? Words{.fa = "رایگان", .en = "free"}
                      : map->coinFee
                          ? Words{.fa = amount + " سکه", .en = amount + (fee == 1 ? " coin" : " coins")}
                          : Words{.fa = amount + " بلیت", .en = amount + (fee == 1 ? " ticket" : " tickets")};
  const Words& sentence = push::Sentences().at(Sentence::waitsAtTable);
  const Words& table = MapCatalogue::TableName(*map);
  return {.fa = push::Fill(sentence.fa, {table.fa, price.fa}), .en = push::Fill(sentence.en, {table.en, price.en})};
}

}  // namespace

// --- Registering ---

bool RevavIzodaroNotificationManager::IsCalled() const {
  const auto isInvitation = [](const Waiting& one) { return one.data.msg_type == "game"; };
  return NotifPanel::IsInvitation() || std::ranges::any_of(waiting_, isInvitation);
}

void RevavIzodaroNotificationManager::Init() {
  const std::string clientId = OwnId();
  if (clientId.empty()) return;
  log::Guard("RevavIzodaro Init Err", [&] {
    constexpr int daysKept = 365;
    const Ref<RevavIzodaroNotificationManager> self = this;
    RevavIzodaroNotification::ConfigurationInstance({.BaseAddress = Preferences::GetString("VNN_URL"),
                                                     .ProductClientToken = VelorServices::Setting().productToken,
                                                     .ClientId = clientId,
                                                     .CheckInterval = GameSettings::Setting("vnn_interval", 1),
                                                     .ExpiredAt = daysKept,
                                                     .OnRegisterResultReceived =
                                                         [](const RegisterResult& result) {
                                                           if (!result.IsSuccess)
                                                             return log::Warning("OnRevavIzodaroTokenReceived Err: " +
                                                                                 result.Error);
                                                           OnToken(result.ClientToken);
                                                         },
                                                     .OnNotificationReceived =
                                                         [self](const Notification& notification) {
                                                           if (self) self->Receive(notification);
                                                         }});
  });
}

void RevavIzodaroNotificationManager::OnToken(const std::string& token) {
  const bool isNew = Preferences::GetString("vnn_token") != token;
  Preferences::Delete("fcm_token");
  PlayerData::Save("vnn_token", token);
  if (Preferences::GetString("pop_group", "not") == "not") Preferences::SetString("pop_group", "ok");
  if (isNew) ProfileUpload::SaveOnline();
}

void RevavIzodaroNotificationManager::OnQuit() { RevavIzodaroNotification::Dispose(); }

// --- Acting ---

void RevavIzodaroNotificationManager::Receive(const Notification& notification) {
  if (notification.Properties.Size() == 0) return;
  log::Guard("OnRevavIzodaroMessageReceived, Err", [&] {
    const NotifData data = NotifData::Read(notification.Properties);
    if (notification.InGame) {
      AskForNews(data, notification.NotificationObject.Title);
      ExecuteInGame(data, notification.NotificationObject.Title, notification.NotificationObject.Body);
    } else {
      ExecuteInBackground(data, notification.NotificationOpened);
    }
  });
}

void RevavIzodaroNotificationManager::ExecuteInBackground(const NotifData& data, bool wasOpened) {
  if (!data.gift.empty()) {
    GiftManager::instance->GetGiftFromPush(data.gift, data.sender_id);
  } else if (!data.link.empty()) {
    Application::OpenAddress(data.link);
  } else if (wasOpened) {
    Accept(data);
  }
}

void RevavIzodaroNotificationManager::ExecuteInGame(const NotifData& data, const std::string& title,
                                                    const std::string& body) {
  const std::string& type = data.msg_type;
  if (type == "donate") return;  // shows no message, since the letter that comes with the gift explains it
  if (IsBusyFor(data, title)) {
    if (type == "game") Decline(data);
    return;
  }
  // Whether a friend's invitation has come while the player is between two games. Then it waits for a moment.
  const bool comesTooEarly = type == "game" && push::PresentMoment() == push::Moment::Between;
  // Whether a friend invites the player again while the last invitation is still shown. The new one replaces the old
  // one.
  const bool callsAgain =
      type == "game" && NotifPanel::IsInvitation() && NotifPanel::instance->caller == data.sender_id;
  if (!callsAgain && (comesTooEarly || NotifPanel::IsInvitation() || (NotifPanel::IsAnswer() && IsAnswer(title)))) {
    std::erase_if(waiting_, [&](const Waiting& one) {
      return type == "game" && one.data.msg_type == type && one.data.sender_id == data.sender_id;
    });
    return waiting_.push_back({data, title, body, comesTooEarly ? std::optional(Time::Now()) : std::nullopt});
  }
  if (type == "prediction") return NotifPanel::IngameNotif(title, push::InBoth(body), Kind::Prediction, false, {});

  const auto show = [&](Kind kind, std::function<void()> onYes, std::function<void()> onNo = {}) {
    NotifPanel::IngameNotif(title, type == "game" ? TextOf(data, body) : push::InBoth(body), kind, !data.gift.empty(),
                            [=](bool answer) {
                              if (const auto& act = answer ? onYes : onNo) act();
                            });
  };
  const auto take = [data](bool isFromSender) {
    if (!data.gift.empty()) GiftManager::instance->GetGiftFromPush(data.gift, isFromSender ? data.sender_id : "");
  };
  // Takes the gift that came with the notification, and loads the inbox again, because a letter belongs to the gift.
  const auto takeFromLetter = [take](bool isFromSender) {
    return [=] {
      take(isFromSender);
      MessageManager::instance->GetMessages();
    };
  };
  if (type == "gift") {
    show(Kind::Gift, [=] { take(true); });
  } else if (type == "game") {
    show(Kind::Game, [=] { Accept(data); }, [=] { Decline(data); });
    NotifPanel::instance->caller = data.sender_id;
  } else if (type == "invite") {
    show(Kind::Invite, [] { FriendsManager::instance->OpenRequests(); });
  } else if (type == "auction") {
    show(Kind::Normal, [] {
      if (ShopDoor::instance) ShopDoor::instance->OpenAuction();
    });
  } else if (type == "alarm") {
    NotifPanel::IngameNotif(Say(Sentence::newMessage), push::Sentences().at(Sentence::lookIntoInbox), Kind::Normal,
                            false, {});
  } else if (type == "birthday_gift") {
    show(Kind::Birthday, takeFromLetter(false));
  } else if (type == "profile_gift") {
    show(Kind::ProfileGift, takeFromLetter(false));
  } else if (type == "souvenir_gift") {
    show(Kind::SouvenirGift, takeFromLetter(true));
  } else if (type == "souvenircity_gift") {
    show(Kind::SouvenirCityGift, takeFromLetter(true));
  } else {
    if (IsLetter(title) && FriendsManager::instance->IsReading(data.sender_id)) return;
    show(Kind::Normal, {});
    if (IsLetter(title)) NotifPanel::instance->writer = data.sender_id;
  }
}

void RevavIzodaroNotificationManager::Update() {
  // How many seconds a friend's invitation waits while the player looks at the result of a game. After that the
  // friend's table begins without them.
  constexpr double tableWaits = 20;
  const bool isBetween = push::PresentMoment() == push::Moment::Between;
  std::erase_if(waiting_, [isBetween](const Waiting& one) {
    const bool isTooLate = isBetween && one.calledAt && Time::Now() >= *one.calledAt + tableWaits;
    if (isTooLate) Decline(one.data);
    return isTooLate;
  });
  // Finds the next notification that can be shown. While the player is in a game, only friends' invitations and their
  // answers are handled, and all others wait.
  const auto next = std::ranges::find_if(waiting_, [isBetween](const Waiting& notice) {
    const std::string& type = notice.data.msg_type;
    if (type == "game" && isBetween) return false;
    if (IsBusyFor(notice.data, notice.title)) return type == "game" || IsAnswer(notice.title);
    // A friend's invitation replaces an older notification; all others wait until no notification is shown.
    return notice.calledAt ? !NotifPanel::IsInvitation() : !NotifPanel::IsOpen();
  });
  if (next == waiting_.end()) return;
  const Waiting notice = std::move(*next);
  waiting_.erase(next);
  ExecuteInGame(notice.data, notice.title, notice.body);
}

}  // namespace veloria
