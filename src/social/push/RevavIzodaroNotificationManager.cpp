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

// Whether a notice with this title is a friend's answer to the player's call.
bool IsAnswer(const std::string& title) { return NamesIn(Sentence::answerFrom, title).has_value(); }

// Whether the player is too busy for this notification. For predictions they never are, because these are made at the
// table.
bool IsBusyFor(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  if (type == "game") return push::PresentMoment(data.sender_id) == push::Moment::Busy;
  if (IsAnswer(title)) return !push::HearsAnswers();
  return type != "prediction" && (IsAtTable() || (type == "gift" && TableDoor::IsAwaited()));
}

// Whether a notice with this title tells of a friend's private message.
bool IsLetter(const std::string& title) { return title == Say(Sentence::newMessage); }

// Asks for what a notice tells of as soon as it arrives: so the menu's marks and the player's tickets are right
// afterwards, also when the player is too busy to see the notice.
void AskForNews(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  constexpr std::string_view letters[] = {"alarm",         "donate",       "prediction",    "gift",
                                          "birthday_gift", "profile_gift", "souvenir_gift", "souvenircity_gift"};
  if (type == "game") return;
  if (IsAnswer(title)) {
    UiFriendRequest::invited.erase(data.sender_id);  // this friend may be called once more
    TableInvitation::NoteAnswer(data.sender_id);
  }
  if (std::ranges::find(letters, type) != std::end(letters)) {
    MessageManager::instance->GetMessages();
    if (type == "alarm") Clans::Load();  // perhaps a clan has let the player in, or put them out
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

// Declines a friend's call, and tells the friend why.
void Refuse(const NotifData& data, Sentence why) {
  push::SendTo(data.sender_id, {.title = Say(Sentence::answerFrom, {push::OwnName()}), .text = Say(why)});
}

// Declines a friend's call, unless the player's own search has led them to that very table.
void Decline(const NotifData& data) {
  if (PresentRoom::IsIn() && data.room_id == PresentRoom::id) return;
  if (push::LeavesAnswerTo(data.sender_id)) return;
  Refuse(data, push::PresentMoment() == push::Moment::Free ? Sentence::notNow : Sentence::isBusy);
}

void Accept(const NotifData& data) {
  GameEndPanel::LeaveFor([data] {
    if (!data.map.empty() && TableDoor::instance && !TableDoor::instance->Join(data))
      Refuse(data, Sentence::cannotCome);
  });
}

// The text of a friend's call. What coming to the table costs is computed here, whatever the sender has written.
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
  if (type == "donate") return;  // the letter that comes together with this gift tells everything
  if (IsBusyFor(data, title)) {
    if (type == "game") Decline(data);
    return;
  }
  // Whether a friend calls while the player is between two games. Then the call waits for a moment.
  const bool comesTooEarly = type == "game" && push::PresentMoment() == push::Moment::Between;
  // Whether a friend calls again while their last call is still shown. The new call replaces the old one.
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
  // Takes the gift, and loads the letters again, because one of them has come with this gift.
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
  // How many seconds a friend's call waits while the player looks at the result of a game. After that the friend's
  // table begins without them.
  constexpr double tableWaits = 20;
  const bool isBetween = push::PresentMoment() == push::Moment::Between;
  std::erase_if(waiting_, [isBetween](const Waiting& one) {
    const bool isTooLate = isBetween && one.calledAt && Time::Now() >= *one.calledAt + tableWaits;
    if (isTooLate) Decline(one.data);
    return isTooLate;
  });
  // Finds the next notification that can be shown. While the player plays, only friends' calls and their answers are
  // handled, and all others wait.
  const auto next = std::ranges::find_if(waiting_, [isBetween](const Waiting& notice) {
    const std::string& type = notice.data.msg_type;
    if (type == "game" && isBetween) return false;
    if (IsBusyFor(notice.data, notice.title)) return type == "game" || IsAnswer(notice.title);
    // A friend's call replaces an older notification, and others wait until none is shown.
    return notice.calledAt ? !NotifPanel::IsInvitation() : !NotifPanel::IsOpen();
  });
  if (next == waiting_.end()) return;
  const Waiting notice = std::move(*next);
  waiting_.erase(next);
  ExecuteInGame(notice.data, notice.title, notice.body);
}

}  // namespace veloria
