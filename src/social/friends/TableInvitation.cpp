#include "social/friends/TableInvitation.h"

#include <set>

#include "base/FindBy.h"
#include "base/Log.h"
#include "base/WebAddress.h"
#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/core/RejoinRecord.h"
#include "net/realtime/rooms/RevavIzodaroRealTime.h"
#include "player/OwnId.h"
#include "player/clans/Clans.h"
#include "player/economy/Economy.h"
#include "services/backend/Social.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/FriendsTable.h"
#include "social/friends/TimeForFriends.h"
#include "social/friends/UiFriendRequest.h"
#include "social/push/NotifData.h"
#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/CooldownButton.h"

namespace veloria {

using push::Sentence;

VELORIA_COMPONENT(FriendWaitingList)

namespace {

bool IsTalk(const RoomRecords& records) {
  return records.TextOf(models::propertyOf<models::zoruzada::RoomStaticData>) != nullptr;
}

// The map of the player's table; null when they are at none.
OnlineMapRecord PresentMap() {
  const std::string* const mode = PresentRoom::IsIn() ? PresentRoom::records.TextOf("game_mode") : nullptr;
  return mode ? MapCatalogue::FindOnlineMap(*mode) : nullptr;
}

// What a game at the player's table costs, for a letter to friends; nothing if it is free.
Words EntryFeeInBrackets() {
  const OnlineMapRecord map = PresentMap();
  if (!map) return {};
  const auto* const table = PresentRoom::records.Find<models::RoomMetaData>();
  const int fee = map->FeeOf(table ? table->roomFee : 0);
  if (fee <= 0) return {};
  const std::string number = std::to_string(fee);
  return {.fa = " (ورودی: " + number + (map->coinFee ? " سکه)" : " بلیت)"),
          .en = " (entry fee: " + number + (map->coinFee ? " coins)" : " tickets)")};
}

// Whether the player waits for members of their own clan, who play a friendly duel.
bool IsForClan() {
  const OnlineMapRecord map = PresentMap();
  return map && map->isPrivate;
}

// The favourite friends who can be invited to the player's table.
std::vector<Friend> FindGuests() {
  std::vector<Friend> friends = Friend::SortData(FriendsManager::instance->friendsData);
  const auto& members = Clans::Own().membersData;
  std::erase_if(friends, [&, isForClan = IsForClan()](const Friend& one) {
    const bool isStranger = isForClan && !FindBy(members, &MemberData::clientId, one.clientId);
    return !one.IsFavorite() || !one.IsAccepted() || isStranger;
  });
  return friends;
}

struct Call {
  std::string room;
  double sentAt = 0;
  bool isAnswered = false;
};
std::map<std::string, Call> calls;  // the last invitation that the player has sent to each friend, by the friend's id

// Whether the waiting room in which the player sits waits for this friend.
bool IsAwaited(const std::string& friendId) {
  if (!PresentRoom::IsIn() || !PresentRoom::records.TextOf(models::propertyOf<models::RoomMetaData>)) return false;
  const auto* const meta = PresentRoom::records.Find<models::RoomMetaData>();
  return meta && meta->roomState == models::RoomState::Waiting &&
         FindBy(meta->orderedRoomOnlinePlayers, &models::RoomOnlinePlayer::playerId, std::string_view(friendId));
}

std::set<std::string> hosts;  // the friends whose invitations the player has followed

// What it costs to announce the player's table in the public chat.
struct Announcement {
  int cost = 0;
  int fee = 0;  // the entry fee of the game; the player must keep so many tickets when they pay for the announcement
};

// Finds out what it costs to announce the player's table in the public chat. Returns nothing if that isn't possible.
std::optional<Announcement> FindAnnouncement() {
  const auto room = RevavIzodaroRealTime::Get().CurrentRoom();
  if (!room || !ChatManager::instance->BanReason().empty()) return {};
  const RoomRecords records(room->properties);
  if (IsTalk(records)) return {};  // the panel for inviting friends can't announce talk rooms in the public chat
  const models::RoomMetaData* meta = records.Find<models::RoomMetaData>();
  const std::string* mode = records.TextOf("game_mode");
  const OnlineMapRecord map = mode ? MapCatalogue::FindOnlineMap(*mode) : nullptr;
  if (!meta || !map || map->notificationCost < 0 || !meta->roomPassword.empty()) return {};
  const auto* players = records.Find<models::RoomPlayersData>();
  const auto me = RevavIzodaroRealTime::Get().LocalPlayer();
  const bool isFirst = players && me && !players->onlinePlayers.empty() &&
                       std::string_view(players->onlinePlayers.front().playerId) == std::string_view(me->id);
  if (!isFirst) return {};
  const bool isSettled = map->coinFee || RejoinRecord::IsPaid(room->id);
  return Announcement{map->notificationCost, isSettled ? 0 : map->FeeOf(meta->roomFee)};
}

}  // namespace

std::optional<push::Message> TableInvitation::MakeMessage() {
  const std::string title = Say(Sentence::invitationFrom, {push::OwnName()});
  if (!PresentRoom::IsIn()) {
    return push::Message{.title = title, .text = Say(Sentence::wantsToPlay)};
  }
  const RoomRecords& records = PresentRoom::records;
  const std::string* mode = records.TextOf("game_mode");
  if (IsTalk(records)) {
    const auto* const talk = records.Find<models::zoruzada::RoomStaticData>();
    if (!talk) return std::nullopt;
    const NotifData data{
        .map = mode ? *mode : "", .room_id = PresentRoom::id, .room_name = talk->roomName, .pass = talk->roomPassword};
    return push::Message{
        .title = title, .text = Say(Sentence::waitsInRoom), .type = NotifType::game, .data = data.ToJson()};
  }
  const models::RoomMetaData* meta = records.Find<models::RoomMetaData>();
  if (!meta) return std::nullopt;
  const NotifData data{.map = mode ? *mode : "",
                       .room_id = PresentRoom::id,
                       .room_name = meta->roomName,
                       .pass = meta->roomPassword,
                       .win_condition = std::to_string(meta->roomCondition),
                       .room_fee = std::to_string(meta->roomFee),
                       .players_count = std::to_string(meta->playersCount),
                       .ludo_game_type = std::to_string(static_cast<int>(meta->ludoGameType)),
                       .yasa = meta->haveYasaInShelem ? "True" : "False",
                       .score_deference = meta->haveScoreDifferenceInShelem ? "True" : "False"};
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(data.map);
  const std::string table = !data.room_name.empty() ? data.room_name
                            : map                   ? MapCatalogue::TableName(*map).fa
                                                    : data.map;
  return push::Message{.title = title,
                       .text = Say(Sentence::waitsAtTable, {table, data.room_fee}),
                       .type = NotifType::game,
                       .data = data.ToJson()};
}

int TableInvitation::LevelNeeded() {
  const OnlineMapRecord map = PresentMap();
  return map ? map->lvlNeed : 0;
}

Words TableInvitation::MapFor(int level) {
  const OnlineMapRecord present = PresentMap();
  const OnlineMapRecord cheapest = present ? MapCatalogue::CheapestFor(present->mapType, level, 0) : nullptr;
  return cheapest ? cheapest->name : Words();
}

bool TableInvitation::IsHere(const std::string& friendId) {
  if (!PresentRoom::IsIn() || !PresentRoom::records.TextOf(models::propertyOf<models::RoomPlayersData>)) return false;
  const auto* const players = PresentRoom::records.Find<models::RoomPlayersData>();
  if (!players) return false;
  const auto* const person =
      FindBy(players->onlinePlayers, &models::RoomOnlinePlayer::playerId, std::string_view(friendId));
  // A friend whose connection is lost stays in the room's list, marked as left, and can be called back. A resident who
  // only fills in can be called, too: then they stay, and become the player's partner.
  return person && person->playerState != models::OnlinePlayerState::Left && !IsFillingIn(*person);
}

void TableInvitation::NoteCalled(const std::string& friendId) { calls[friendId] = {PresentRoom::id, Time::Now()}; }

void TableInvitation::NoteFollowed(const std::string& friendId) { hosts.insert(friendId); }

bool TableInvitation::HasExchangedInvitation(const std::string& friendId) {
  return calls.contains(friendId) || hosts.contains(friendId) || IsAwaited(friendId);
}

bool TableInvitation::AwaitsAnswer(const std::string& friendId) {
  // If two friends invite each other within this number of seconds, neither has seen the other's invitation yet.
  constexpr double crossing = 15;
  const auto call = calls.find(friendId);
  return PresentRoom::IsIn() && call != calls.end() && call->second.room == PresentRoom::id &&
         !call->second.isAnswered && Time::Now() < call->second.sentAt + crossing;
}

void TableInvitation::NoteAnswer(const std::string& friendId) { calls[friendId].isAnswered = true; }

bool TableInvitation::IsPossible() {
  if (!PresentRoom::IsIn() || IsTalk(PresentRoom::records)) return true;
  const auto* const meta = PresentRoom::records.Find<models::RoomMetaData>();
  return !meta || meta->playersCount != 2 || IsForClan();
}

void FriendWaitingList::Describe(Type& type) {
  VELORIA_FIELDS(FriendWaitingList, favourites, forTwo, sendButton, startButton, announceButton, price, priceText);
  VELORIA_OPERATIONS(FriendWaitingList, SendLink, Announce, StartGame);
}

bool FriendWaitingList::IsUseful() {
  if (IsForClan()) return !FindGuests().empty();
  if (TableInvitation::IsPossible() || FindAnnouncement()) return true;
  // Friends can't be invited to a table for two. For such a table the panel tells how a friend finds it, unless only
  // members of clans may play there.
  const OnlineMapRecord map = PresentMap();
  return map && map->mapType != models::MapType::ClanWars;
}

void FriendWaitingList::Open() { UIManager::instance->OpenPopup(Panels::Page("main/invite-friends")); }

void FriendWaitingList::ShowFriends(Reload how) {
  std::vector<Friend> friends = FindGuests();
  // People come first, since computer players can also be had without an invitation.
  std::ranges::stable_partition(friends, [](const Friend& one) { return one.resident != "true"; });
  favourites->LoadData(std::move(friends), how);
}

void FriendWaitingList::Awake() {
  FriendsManager::instance->changed.Add(*this, [this] { ShowFriends(Reload::InPlace); });
}

void FriendWaitingList::OnEnable() {
  UiFriendRequest::invited.clear();  // forgets whom the player has invited, so that they can invite all friends again
  ShowFriends(Reload::FromStart);
  // Loads the friends again, since some of them may have reached the level that this table needs.
  FriendsManager::instance->Refetch();
  const bool isPossible = TableInvitation::IsPossible();
  favourites->GetObject().SetActive(isPossible);
  forTwo->SetActive(!isPossible);
  sendButton->SetActive(isPossible && !IsForClan());
  link_.clear();
  if (sendButton->IsActive()) AskForLink();
  ShowKeys();
  if (isPossible && TableDoor::instance) TableDoor::instance->ChooseFriends(true);
}

void FriendWaitingList::OnDisable() {
  if (TableDoor::instance) TableDoor::instance->ChooseFriends(false);
}

void FriendWaitingList::AskForLink(std::function<void()> onLink) {
  const std::optional<push::Message> invitation = TableInvitation::MakeMessage();
  if (!invitation) return;
  const auto take = [self = Ref(this), onLink](const Post::Respond& reply) {
    if (!self) return;
    self->link_ = reply.data;
    if (onLink) onLink();
  };
  const auto fail = [onLink](const Post::Respond& error) {
    log::Warning("A link to the table: " + error.data);
    if (onLink) TellOfBadLink();
  };
  if (!onLink) return Social::MakeTableLink(invitation->data, take, fail);
  Social::MakeTableLink(invitation->data, WhileLoading(take), WhileLoading(fail));
}

void FriendWaitingList::SendLink() {
  if (link_.empty()) return AskForLink([this] { SendLink(); });
  const Words fee = EntryFeeInBrackets();
  const std::string text = LanguageManager::IsFarsi()
                               ? "سر میز بازی در ولوریا" + fee.fa +
                                     " منتظرت هستم. همین حالا با گوشی یا رایانه بیا، چیزی لازم نیست نصب کنی:\n\n"
                               : "I'm waiting for you at a table in Veloria" + fee.en +
                                     ". Come and play on your phone or computer, there is nothing to install:\n\n";
  const bool isCopied = !Application::Share(text + link_);
  FriendsTable::hasMet = true;
  TimeForFriends::NoteCompany();
  if (IsThisMachine(HostOf(link_))) {
    return Tell(
        {.fa =
             "این پیوند فقط روی همین رایانه باز می‌شود. برای دوستانتان ./host را اجرا کنید",
         .en = "This link only opens on this computer. Run ./host to let your friends in"});
  }
  if (TableDoor::instance) TableDoor::instance->AwaitGuests();
  Words news;
  if (isCopied) news = {.fa = "پیوند کپی شد. آن را برای دوستتان بفرستید", .en = "Link copied. Send it to your friend"};
  if (const int level = TableInvitation::LevelNeeded(); level > 1) {
    const std::string number = std::to_string(level);
    news.fa += (isCopied ? ".\n" : "") + ("دوستتان برای این میز باید در سطح " + number + " باشد");
    news.en += (isCopied ? ".\n" : "") + ("Your friend must have level " + number + " for this table");
  }
  if (!news.en.empty()) Tell(news);
}

void FriendWaitingList::ShowKeys() {
  constexpr double lasts = 0.5;
  nextLook_ = Time::Now() + lasts;
  const std::optional<Announcement> announcement = FindAnnouncement();
  const int cost = announcement ? announcement->cost : 0;
  const bool isFull = TableDoor::instance && TableDoor::instance->CanStart();
  if (isFull != startButton->IsActive()) shiftedAt = Time::SinceStart();
  startButton->SetActive(isFull);
  announceButton->GetObject().SetActive(announcement && !isFull);
  price->SetActive(cost > 0);
  priceText->text = std::to_string(cost);
}

void FriendWaitingList::Update() {
  // Updates the buttons regularly, because the player may now be able to start the game or to announce the table.
  if (Time::Now() >= nextLook_) ShowKeys();
  FriendsManager::instance->FollowPresence();
}

void FriendWaitingList::StartGame() {
  UIManager::instance->GoBack();
  TableDoor::instance->Start();
}

void FriendWaitingList::Announce() {
  const std::optional<Announcement> announcement = FindAnnouncement();
  if (!announcement) return;
  const auto [cost, fee] = *announcement;
  if (cost > 0 && Economy::CanPay(cost, false) && !Economy::CanPay(cost + fee, false)) {
    return Tell({.fa = "این بلیت‌ها را برای ورودی همین بازی لازم دارید",
                 .en = "You need these tickets for the entry fee of this game"});
  }
  DozuRizUtil::NotifyGameInChat(cost, [self = Ref<FriendWaitingList>(this)](double seconds) {
    if (self) self->announceButton->DisableFor(seconds);
  });
}

}  // namespace veloria
