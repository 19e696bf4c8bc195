#include "social/notices/RevavIzodaroNotificationManager.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/PresentRoom.h"
#include "games/table/GameEndPanel.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/backend/VelorServices.h"
#include "services/plugins/Notification.h"
#include "services/settings/GameSettings.h"
#include "social/clans/ClanChat.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/FriendsTable.h"
#include "social/friends/MissedCalls.h"
#include "social/friends/TableInvitation.h"
#include "social/friends/UiFriendRequest.h"
#include "social/gifts/GiftManager.h"
#include "social/inbox/MessageManager.h"
#include "social/notices/Moment.h"
#include "social/notices/NotifPanel.h"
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

const StartRequest notices("RevavIzodaroNotificationManager.Init",
                           [] { RevavIzodaroNotificationManager::instance->Init(); });

const WindowTurn friendsCall(WindowTurn::Rank::Call, [] {
  const auto& manager = RevavIzodaroNotificationManager::instance;
  return manager && manager->IsCalled();
});

bool IsAtTable() { return UIManager::instance->IsAtTable(); }

// Whether a notification with this title is a friend's answer to an invitation from this player.
bool IsAnswer(const std::string& title) { return NamesIn(Sentence::answerFrom, title).has_value(); }

// Whether the player never sees this notification because they are playing. Those about predictions of a winner aren't
// lost: spectators see them at the table, and players after their game.
bool IsBusyFor(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  if (type == "game") return push::PresentMoment(data.sender_id) == push::Moment::Busy;
  if (IsAnswer(title)) return !push::HearsAnswers();
  return type != "prediction" && (IsAtTable() || (type == "gift" && TableDoor::IsAwaited()));
}

// Whether a notification with this title reports a friend's private message.
bool IsLetter(const std::string& title) { return title == Say(Sentence::newMessage); }

// Loads what a notification is about, for example new inbox messages or friend requests. This happens as soon as the
// notification arrives, even if the player sees it only later.
void AskForNews(const NotifData& data, const std::string& title) {
  const std::string& type = data.msg_type;
  constexpr std::string_view letters[] = {"alarm",         "donate",       "prediction",    "gift",
                                          "birthday_gift", "profile_gift", "souvenir_gift", "souvenircity_gift"};
  if (type == "game") return;
  if (IsAnswer(title)) {
    // The friend has answered the player's invitation, so the player can invite them again.
    UiFriendRequest::invited.erase(data.sender_id);
    TableInvitation::NoteAnswer(data.sender_id);
  }
  if (std::ranges::find(letters, type) != std::end(letters)) {
    MessageManager::instance->GetMessages();
    // Loads the player's clan again, because the notification may tell that a clan has accepted or removed them.
    if (type == "alarm") Clans::Load();
  } else if (type == "invite") {
    FriendsManager::instance->GetRequest();
  } else if (type == "auction") {
    if (ShopDoor::instance) ShopDoor::instance->HearOfHigherBid();
  } else if (type == "clan_call") {
    ClanChat::HearCall();
  } else {
    // The notification tells that somebody has accepted a friend request or has sent a private message, so the friends
    // are loaded again.
    FriendsManager::instance->Refetch(
        [sender = IsLetter(title) ? data.sender_id : ""] { FriendsManager::instance->HearOfMessage(sender); });
  }
}

// Whether a friend invites the player to the table at which they already are.
bool IsToPresentTable(const NotifData& data) {
  return data.msg_type == "game" && PresentRoom::IsIn() && data.room_id == PresentRoom::id;
}

// Declines a friend's invitation for the player. Does nothing if the player is already at that table, or if the friend
// will come to the player's own table.
void Decline(const NotifData& data) {
  if (IsToPresentTable(data)) return;
  if (push::LeavesAnswerTo(data.sender_id)) return;
  const push::Moment moment = push::PresentMoment(data.sender_id);
  // Friends from the last game go on waiting for a moment if the player hasn't said no. The player may still look at
  // what that game has brought, or have sat down elsewhere, where they can call these friends.
  const bool isUndecided = moment == push::Moment::Between || (moment == push::Moment::Busy && TableDoor::IsAwaited());
  if (isUndecided && !data.is_next_game.empty()) return;
  FriendsTable::Refuse(data, moment == push::Moment::Free ? Sentence::notNow : Sentence::isBusy);
}

// The text of a friend's invitation to a table: `sentence` with the table's name and entry fee. The fee is determined
// again on this device, because the text that the friend's device has sent may be wrong.
Words TextOf(const NotifData& data, const std::string& body,
             const Words& sentence = push::Sentences().at(Sentence::waitsAtTable).shown) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(data.map);
  if (!map) return push::Shown(body);
  if (map->mapType == models::MapType::ZoruZada) return push::Sentences().at(Sentence::waitsInRoom).shown;
  const int fee = map->FeeOf(IntegerOrNone(data.room_fee));
  const std::string amount = FormatInteger(fee);
  const Words price = fee <= 0 ? Words{.fa = "رایگان", .en = "free"}
                      : map->coinFee
                          ? Words{.fa = amount + " سکه", .en = amount + (fee == 1 ? " coin" : " coins")}
                          : Words{.fa = amount + " بلیت", .en = amount + (fee == 1 ? " ticket" : " tickets")};
  const Words& table = MapCatalogue::TableName(*map);
  return {.fa = push::Fill(sentence.fa, {table.fa, price.fa}), .en = push::Fill(sentence.en, {table.en, price.en})};
}

}  // namespace

// --- Registering ---

bool RevavIzodaroNotificationManager::IsCalled() const {
  const auto holdsBack = [](const NotifData& call) { return call.msg_type == "game" && call.is_next_game.empty(); };
  return (NotifPanel::IsInvitation() && holdsBack(shownCall_)) ||
         std::ranges::any_of(waiting_, holdsBack, &Waiting::data);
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
                                                           if (!result.IsSuccess) {
                                                             return log::Warning("OnRevavIzodaroTokenReceived Err: " +
                                                                                 result.Error);
                                                           }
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
    FriendsTable::Join(data);
  }
}

void RevavIzodaroNotificationManager::ExecuteInGame(const NotifData& data, const std::string& title,
                                                    const std::string& body) {
  const std::string& type = data.msg_type;
  // These show nothing. A message in the inbox tells the player about the gift, and a mark on the way to the clan's
  // chat about the call.
  if (type == "donate" || type == "clan_call" || IsToPresentTable(data)) return;
  if (IsBusyFor(data, title)) {
    if (type != "game") return;
    if (!TableDoor::IsAwaited()) MissedCalls::Note(title);
    return Decline(data);
  }
  // A friend's invitation that comes just after a game waits until the player has seen the result.
  const bool comesTooEarly = type == "game" && push::PresentMoment() == push::Moment::Between;
  // Whether the friend whose invitation is shown now has sent another one. The new invitation replaces the old one.
  const bool callsAgain =
      type == "game" && NotifPanel::IsInvitation() && NotifPanel::instance->caller == data.sender_id;
  // A notification that waits in the menu until the player can see it is replaced only by a friend's invitation. At a
  // table, one from before mustn't hold back what is meant for the players or spectators there.
  const bool isUnseenKept = type != "game" && NotifPanel::IsWaiting() && !IsAtTable();
  if (!callsAgain &&
      (comesTooEarly || isUnseenKept || NotifPanel::IsInvitation() || (NotifPanel::IsAnswer() && IsAnswer(title)))) {
    std::erase_if(waiting_, [&](const Waiting& one) {
      return type == "game" && one.data.msg_type == type && one.data.sender_id == data.sender_id;
    });
    return waiting_.push_back({data, title, body, comesTooEarly ? std::optional(Time::Now()) : std::nullopt});
  }
  if (type == "prediction") return NotifPanel::IngameNotif(title, push::Shown(body), Kind::Prediction, false, {});

  const auto show = [&](Kind kind, std::function<void()> onYes, std::function<void()> onNo = {}) {
    NotifPanel::IngameNotif(title, type == "game" ? TextOf(data, body) : push::Shown(body), kind, !data.gift.empty(),
                            [=](bool answer) {
                              if (const auto& act = answer ? onYes : onNo) act();
                            });
  };
  const auto take = [data](bool isFromSender) {
    if (!data.gift.empty()) GiftManager::instance->GetGiftFromPush(data.gift, isFromSender ? data.sender_id : "");
  };
  // Takes the gift that came with the notification. Then loads the inbox again, because it contains a message about
  // this gift.
  const auto takeFromLetter = [take](bool isFromSender) {
    return [=] {
      take(isFromSender);
      MessageManager::instance->GetMessages();
    };
  };
  if (type == "gift") {
    show(Kind::Gift, [=] { take(true); });
  } else if (type == "game") {
    show(Kind::Game, [=] { FriendsTable::Join(data); }, [=] { Decline(data); });
    NotifPanel::instance->caller = data.sender_id;
    shownCall_ = data;
    shownCallAt_ = Time::Now();
    shownCallSays_ = CallSays::Waits;
  } else if (type == "invite") {
    show(Kind::Invite, [] { FriendsManager::instance->OpenRequests(); });
  } else if (type == "auction") {
    show(Kind::Normal, [] {
      if (ShopDoor::instance) ShopDoor::instance->OpenAuction();
    });
  } else if (type == "alarm") {
    NotifPanel::IngameNotif(Say(Sentence::newMessage), push::Sentences().at(Sentence::lookIntoInbox).shown,
                            Kind::Normal, false, {});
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

void RevavIzodaroNotificationManager::TellOfMissedCall() {
  if (!(UIManager::instance->IsMenuOpen() || TableDoor::IsAwaited()) || NotifPanel::IsOpen()) return;
  if (const auto title = MissedCalls::Take()) {
    NotifPanel::IngameNotif(*title, push::Sentences().at(Sentence::missedCall).shown, Kind::Normal, false, {});
  }
}

void RevavIzodaroNotificationManager::TellHowFarFriendIs(CallSays stage) {
  shownCallSays_ = stage;
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(shownCall_.map);
  if (map && map->isCustom) return;  // there the friend begins the game, and may go on waiting
  // Voice rooms and clans' tables go on waiting, too, and an invitation to a game that can't be watched tells that the
  // friend has called.
  const bool canBeWatched =
      map && map->haveVisitor && map->mapType != models::MapType::ZoruZada && map->mapType != models::MapType::ClanWars;
  if (shownCall_.is_next_game.empty() && !canBeWatched) return;
  const bool hasBegun = stage == CallSays::Plays;
  if (!map || !map->haveVisitor) return hasBegun ? NotifPanel::instance->Withdraw() : void();
  const auto answer = [data = shownCall_, hasBegun](bool comes) {
    if (comes) return FriendsTable::Follow(data);
    if (!hasBegun) Decline(data);
  };
  if (hasBegun) {
    return NotifPanel::instance->Reword({.fa = "ما بازی را شروع کرده‌ایم. بیا تماشا کن!",
                                         .en = "We are already playing. Come and watch!"},
                                        answer);
  }
  const Words begins = {
      .fa =
          "میز *، ورودی *: داریم شروع می‌کنیم. زود بیا، یا بیا تماشا کن!",
      .en = "* table, entry *: we are about to begin. Come quickly, or watch!"};
  NotifPanel::instance->Reword(TextOf(shownCall_, "", begins), answer);
}

void RevavIzodaroNotificationManager::Update() {
  // Nobody has to be told of a letter that they are reading.
  if (NotifPanel::IsOpen() && !NotifPanel::instance->writer.empty() &&
      FriendsManager::instance->IsReading(NotifPanel::instance->writer)) {
    NotifPanel::instance->Withdraw();
  }
  // The player may have found the way to the friend's table without the invitation, or the friend's game may have begun
  // without the player. Nobody tells when that game ends.
  constexpr double gameWaits = 45, gameLasts = 180;
  const double age = Time::Now() - shownCallAt_;
  const bool isNextGame = !shownCall_.is_next_game.empty();
  const double seatIsKept = isNextGame ? 9 : 25;  // the friends from the last game soon play on
  const bool isOver = (isNextGame || NotifPanel::IsLateInvitation()) && age >= gameLasts;
  if (NotifPanel::IsInvitation() && (isOver || IsToPresentTable(shownCall_))) {
    NotifPanel::instance->Withdraw();
  } else if (NotifPanel::IsInvitation()) {
    const CallSays stage = age >= gameWaits ? CallSays::Plays : age >= seatIsKept ? CallSays::Begins : CallSays::Waits;
    if (stage != shownCallSays_) TellHowFarFriendIs(stage);
  }
  // How many seconds a friend's invitation waits while the player is looking at the result of a game. Then it is
  // declined, because the friend's game begins without the player. In the menu, where the player reads the rules or
  // takes a gift, it waits as long as the friend's game lasts: nobody there is busy, and latecomers play or watch.
  constexpr double tableWaits = 20;
  const bool isBetween = push::PresentMoment() == push::Moment::Between;
  const bool isAtResult = GameEndPanel::IsOpen();
  std::erase_if(waiting_, [isBetween, isAtResult](const Waiting& one) {
    const double longest = isAtResult ? tableWaits : gameLasts;
    if (!isBetween || !one.calledAt || Time::Now() < *one.calledAt + longest) return false;
    isAtResult ? Decline(one.data) : MissedCalls::Note(one.title);
    return true;
  });
  // Finds the next notification to handle. While the player is in a game, only invitations are declined and friends'
  // answers are dropped; all other notifications wait.
  const auto next = std::ranges::find_if(waiting_, [isBetween](const Waiting& notice) {
    const std::string& type = notice.data.msg_type;
    if (type == "game" && isBetween) return false;
    if (IsBusyFor(notice.data, notice.title)) return type == "game" || IsAnswer(notice.title);
    // An invitation that came just after a game only waits while another invitation is open. All other notifications
    // wait until no notification is shown.
    return notice.calledAt ? !NotifPanel::IsInvitation() : !NotifPanel::IsOpen();
  });
  if (next == waiting_.end()) return TellOfMissedCall();
  const Waiting notice = std::move(*next);
  waiting_.erase(next);
  ExecuteInGame(notice.data, notice.title, notice.body);
  if (notice.calledAt) shownCallAt_ = *notice.calledAt;  // since then the friend has been waiting
}

}  // namespace veloria
