/*
 * Plays the friends list, the chat, invitations and notices in the main scene, with requests going
 * to the scripted server. Notifications enter through RevavIzodaroNotificationManager. They then
 * appear in NotifPanel, make the game answer the sender, or fetch data, depending on their type
 * and on where the player is. Tests choose that place by hand: Ui().table for a game,
 * Ui().waitPage for the way to one, PresentRoom and TableDoor::instance for a room.
 * PresentRoom::id and TableDoor::instance are static, so a test that sets one resets it before it
 * ends.
 */
#include "social/friends/Friend.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "games/online/core/PresentRoom.h"
#include "games/table/GameEndPanel.h"
#include "player/economy/Economy.h"
#include "rewards/ReachedNews.h"
#include "services/plugins/Notification.h"
#include "social/birthdays/BirthDayUIHelper.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/FriendsScreen.h"
#include "social/friends/FriendsTable.h"
#include "social/friends/TableInvitation.h"
#include "social/friends/TimeForFriends.h"
#include "social/friends/UiFriendRequest.h"
#include "social/notices/NotifPanel.h"
#include "social/notices/RevavIzodaroNotificationManager.h"
#include "social/push/Push.h"
#include "tests/social/Backend.h"
#include "ui/doors/TableDoor.h"
#include "ui/menu/MenuCounters.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {
namespace {

// A message hour of 0 means that the friend has written nothing, and leaves lastMessageData empty.
// Other hours count from the start of 1970, so 5 becomes 18,000,000 milliseconds.
Friend Person(const char* id, bool isFavorite, int messageHour) {
  Friend person;
  person.clientId = id;
  person.favorite = isFavorite ? "true" : "false";
  if (messageHour > 0) {
    person.lastMessageData.emplace();
    person.lastMessageData->createdAt = models::DateTime::FromUnixMilliseconds(messageHour * 3600000LL);
  }
  return person;
}

// d and c come first as favourites, d before c because only d has a message. Among the others, b
// has written and a hasn't. b's message from hour 5 doesn't lift it above d, whose message is from
// hour 2.
TEST(Friends, FavouritesComeFirstAndThenWhoWroteLast) {
  const auto sorted =
      Friend::SortData({Person("a", false, 0), Person("b", false, 5), Person("c", true, 0), Person("d", true, 2)});
  std::string order;
  for (const Friend& one : sorted) order += one.clientId;
  EXPECT_EQ(order, "dcba");
}

// Adds the two things that reach the game from outside: notifications and touches. The local
// player's id is "me", which matters where ids are compared.
class FriendsManagerTest : public WithBackend {
 protected:
  // Pretends that a notification about a friend arrives while the game is open.
  static void Receive(const char* type, const char* sender = "sara") {
    const Json sent =
        Json::Record{{"type", type}, {"map", "Alps"}, {"room_id", "alps"}, {"gift", "code"}, {"sender_id", sender}};
    RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
  }
  void Tap(Vec2 place) {
    // The scene runs after the press and again after the release, so that each is handled in its
    // own step.
    for (const auto kind : {RawInput::Kind::PointerDown, RawInput::Kind::PointerUp}) {
      input.Add({.kind = kind, .position = place});
      Run(0.05);
    }
  }
};

// Opening the chat isn't enough to clear the mark, because the messages have to be fetched first.
// The history clears it, and gives the friend their last message. Closing the chat of another id
// leaves the present chat open.
TEST_F(FriendsManagerTest, AFriendIsNewsUntilTheirLettersAreThere) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.friendsData = {Person("sara", false, 0)};
  const chat::PrivateMessage letter(
      net::PrivateMessage{.messageId = "1", .senderId = "sara", .message = "سلام", .createAt = "1764583200000"});
  friends.OnPrivateMessageReceived(letter);
  friends.OpenChat("sara", "Sara");
  friends.OpenChat("sara", "Sara");
  EXPECT_TRUE(friends.Find("sara")->isNewMessage) << "there is no link";
  friends.OnPrivateMessageHistoryReceived("sara", {letter});
  EXPECT_FALSE(friends.Find("sara")->isNewMessage);
  EXPECT_EQ(friends.Find("sara")->lastMessageData->message, "سلام");
  friends.CloseChat("somebody else");
  EXPECT_EQ(friends.chatPlayerId, "sara");
}

TEST_F(FriendsManagerTest, WhatThePlayerWritesToOneIsntMeantForTheNext) {
  // Types a text to sara, opens the same window for id, and tells whether the text is still there.
  // With sara as id it must stay, and with farhad it must be gone.
  const auto isKeptFor = [](const char* id, const std::function<void(const char*)>& open, const char* window) {
    open("sara");
    InputField& line = *Panels::Page(window).FindBelow<InputField>();
    line.SetText("between us");
    open(id);
    return line.Text() == "between us";
  };
  const std::pair<const char*, std::function<void(const char*)>> windows[] = {
      {"main/friend-chat", [](const char* id) { FriendsManager::instance->OpenChat(id, id); }},
      {"main/birthday-message", [](const char* id) { SendMessagePanel::Open({.clientId = id}); }},
      {"main/birthday-gift",
       [](const char* id) { SendGiftPanel::Open({.clientId = id}, DonateGiftCardType::Profile); }}};
  for (const auto& [window, open] : windows) {
    EXPECT_TRUE(isKeptFor("sara", open, window)) << window;
    EXPECT_FALSE(isKeptFor("farhad", open, window)) << window;
  }
  // farhad's chat has been opened since. sara's unsent text comes back with her chat, so it was
  // kept for her and not thrown away.
  FriendsManager::instance->OpenChat("sara", "Sara");
  EXPECT_EQ(Panels::Page("main/friend-chat").FindBelow<InputField>()->Text(), "between us");
}

TEST_F(FriendsManagerTest, AnUnreadMessageStaysNewWhenTheListComesAgain) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.friendsData = {Person("sara", false, 5)};
  friends.Find("sara")->isNewMessage = true;
  // The list from the server says nothing about unread messages, so the mark has to be carried
  // over from the old entry with the same id.
  answer = R"([{"client_id": "sara"}])";
  bool isHere = false;
  friends.Refetch([&] { isHere = true; });
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return isHere; }));
  EXPECT_TRUE(friends.Find("sara")->isNewMessage);
}

// With an empty list of friends there is nobody whose messages could have been fetched, so the
// connection alone must not count as knowing them.
TEST_F(FriendsManagerTest, NobodyHasNoMessagesBeforeTheChatHasSaidSo) {
  FriendsManager& friends = *FriendsManager::instance;
  // The chat is connected, but the game doesn't know the player's friends yet.
  friends.OnLocalChatClientStateChanged(net::PlayerState::Connected);
  EXPECT_FALSE(friends.knowsMessages);
}

TEST_F(FriendsManagerTest, AMessageThatIsGoneIsNoNews) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.friendsData = {Person("sara", false, 5)};
  friends.Find("sara")->isNewMessage = true;
  // An empty history means that the unread message no longer exists. Otherwise the mark would stay
  // for something that the player can't read.
  friends.OnPrivateMessageHistoryReceived("sara", {});
  EXPECT_FALSE(friends.Find("sara")->isNewMessage);
}

TEST_F(FriendsManagerTest, AFriendIsToldOfTheFirstMessageOfEveryTenthAndOfOneAMinute) {
  FriendsManager::instance->chatPlayerId = "sara";
  // Twelve messages in a row give two pushes, for the first and the eleventh. After 61 seconds the
  // next message gives the third, and the one after it gives none.
  for (int message = 1; message <= 12; ++message) FriendsManager::instance->CheckFriendNotification();
  Run(61);
  for (int message = 1; message <= 2; ++message) FriendsManager::instance->CheckFriendNotification();
  // This push goes out last. Waiting for it as well gives a surplus push to sara time to arrive
  // before the exact count.
  push::SendTo("farhad", {});
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("farhad") == 1 && Count("sara") >= 3; }));
  EXPECT_EQ(Count("sara"), 3);
}

TEST_F(FriendsManagerTest, NobodyHasMoreThanTwentyFriends) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.knowsMessages = true;
  friends.Open();
  FriendsScreen& screen = *Ui().GetObject().FindBelow<FriendsScreen>();
  friends.friendsData.assign(20, Friend());
  screen.SendRequest();
  EXPECT_EQ(screen.resultText->en, "Your list of friends is full");
  // The player has sent 20 friend requests, and nobody has answered. The screen must list them, so that the player can
  // take one back.
  friends.changed.Invoke();
  EXPECT_EQ(screen.friendsController->GetData().size(), 20u);
  friends.friendsData.pop_back();
  friends.changed.Invoke();
  EXPECT_EQ(screen.friendsController->GetData().size(), 19u);
  EXPECT_EQ(screen.resultText->en, "");
}

TEST_F(FriendsManagerTest, AnIdIsFoundWhateverThePhoneMadeOfIt) {
  FriendsManager::instance->Open();
  FriendsScreen& screen = *Ui().GetObject().FindBelow<FriendsScreen>();
  screen.friendIdInput->SetText("Sr7wk ");
  screen.SendRequest();
  // The quotes make this match the whole value: a capital letter or a space left at the end would
  // give a count of 0.
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("\"sr7wk\"") == 1; }));
}

TEST_F(FriendsManagerTest, NobodyIsAskedAgainBeforeTheAnswer) {
  FriendsManager::instance->Open();
  FriendsScreen& screen = *Ui().GetObject().FindBelow<FriendsScreen>();
  screen.friendIdInput->SetText("sara");
  for (const int asked : {1, 2}) {
    // The second call comes before the answer to the first and must send nothing. So the count is
    // 1 after the first round and 2 after the second.
    screen.SendRequest();
    screen.SendRequest();
    EXPECT_TRUE(DrainUntil(world.queue, [&] { return !screen.resultText->en.empty(); }));
    EXPECT_EQ(Count("\"sara\""), asked);
    // When the player types another id, the message about the last request disappears.
    screen.friendIdInput->changed.Invoke("sara");
  }
}

TEST_F(FriendsManagerTest, TheListBeginsAtTheTopWhenItOpensAndThenStays) {
  FriendsManager& friends = *FriendsManager::instance;
  // Twenty accepted friends make the list long enough to scroll far. An update of the data must
  // keep the position, while going to the menu and opening the page again must reset it to 0.
  for (const char letter : std::string("abcdefghijklmnopqrst")) {
    friends.friendsData.push_back(Person(std::string(1, letter).c_str(), false, 5));
    friends.friendsData.back().accept = "true";
  }
  friends.knowsMessages = true;
  friends.Open();
  Run(0.1);
  const ListView& list = Ui().GetObject().FindBelow<FriendsScreen>()->friendsController->List();
  Ui().GetObject().FindBelow<FriendsScreen>()->friendsController->JumpTo("t", 0);
  Run(0.1);
  friends.changed.Invoke();
  Run(0.1);
  EXPECT_GT(list.Position(), 0.5f);
  Ui().GoToMainMenu();
  friends.Open();
  Run(0.1);
  EXPECT_EQ(list.Position(), 0);
}

TEST_F(FriendsManagerTest, ADrawerStaysWithItsFriend) {
  FriendsManager& friends = *FriendsManager::instance;
  for (const char* id : {"a", "b", "c"}) {
    // a gets hour 9, b 8 and c 7, so that the list begins in the order abc.
    friends.friendsData.push_back(Person(id, false, 9 - id[0] + 'a'));
    friends.friendsData.back().accept = "true";
  }
  friends.knowsMessages = true;
  friends.Open();
  Run(0.1);
  const FriendsController& list = *Ui().GetObject().FindBelow<FriendsScreen>()->friendsController;
  const auto write = [&](const char* id, int hour) {
    friends.Find(id)->lastMessageData = Person(id, false, hour).lastMessageData;
    friends.changed.Invoke();
    std::string order;
    for (const Friend& one : list.GetData()) order += one.clientId;
    return order;
  };
  UiFriendRequest& row = *list.List().Cells()[1]->GetObject().Find<UiFriendRequest>();
  row.OnClickOpenSetting();
  // Row 1 belongs to b, and its drawer is open. c's message from hour 20 would put c first, but
  // the order waits while the drawer is open. Once it is closed, the next change sorts the list: c
  // at 21, a at 9, b at 8.
  EXPECT_EQ(write("c", 20), "abc");
  row.OnClickCloseSetting();
  EXPECT_EQ(write("c", 21), "cab");
}

// The player aims at farhad's button while a new request arrives. sara comes first in the new
// data, and if the rows followed it, the tap would refuse sara. The place of the button is
// therefore taken before the second request.
TEST_F(FriendsManagerTest, ARequestThatComesMeanwhileIsntRefusedInPlaceOfAnother) {
  FriendsManager& friends = *FriendsManager::instance;
  const auto bring = [&](std::vector<const char*> ids) {
    friends.friendsRequest.clear();
    for (const char* id : ids) {
      friends.friendsRequest.push_back(Person(id, false, 0));
      friends.friendsRequest.back().accept = friends.friendsRequest.back().seen = "false";
    }
    friends.changed.Invoke();
  };
  friends.Open();
  FriendsScreen& screen = *Ui().GetObject().FindBelow<FriendsScreen>();
  screen.ShowPage(true);
  bring({"farhad"});
  Run(1);
  const Vec2 reject =
      screen.friendRequestsController->List().Cells()[0]->GetObject().Get("reject").WorldRect().Center();
  bring({"sara", "farhad"});
  Run(1);
  Tap(reject);
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("farhad") == 1; })) << "who keeps their place";
  EXPECT_EQ(Count("sara"), 0);
}

TEST_F(FriendsManagerTest, NobodyIsInvitedToATableForTwo) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.friendsData = {Person("sara", true, 0)};
  friends.friendsData[0].vnnToken = "her-device";
  friends.friendsData[0].notif = "true";
  UiFriendRequest& row = BuildPart("main/invite-row", Ui().GetObject()).Get<UiFriendRequest>();
  PresentRoom::id = "room";
  for (const int seats : {2, 4}) {
    PresentRoom::records =
        RoomRecords({{"room_meta_data", models::Serialize(models::RoomMetaData{.playersCount = seats})}});
    FriendWaitingList::Open();
    const FriendWaitingList& sheet = Ui().Topmost()->Get<FriendWaitingList>();
    EXPECT_EQ(sheet.favourites->GetObject().IsActive(), seats == 4);
    EXPECT_EQ(sheet.forTwo->IsActive(), seats == 2) << "it says why";
    Ui().GoBack();
  }
  row.SetData(friends.friendsData[0]);
  row.SendMapNotif();
  EXPECT_TRUE(row.lockTimer->IsActive());
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("her-device") == 1; }));
  // The player opens the list of friends again. They can invite the same friend a second time, because the first
  // invitation may have got lost.
  FriendWaitingList::Open();
  row.SetData(friends.friendsData[0]);
  EXPECT_TRUE(row.inviteButton->IsActive());
  // Requests to the address of pushes now fail with status 400. The invitation is locked as
  // before, but then its entry leaves UiFriendRequest::invited, and the row offers the button
  // again.
  statuses["/notif/"] = 400;
  row.SendMapNotif();
  EXPECT_TRUE(row.lockTimer->IsActive());
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return UiFriendRequest::invited.empty(); }));
  Run(0.1);
  EXPECT_TRUE(row.inviteButton->IsActive());
  // The friend comes to the player's table without an invitation, while the list of friends is open.
  PresentRoom::records =
      RoomRecords({models::Property(models::RoomPlayersData{.onlinePlayers = {{{.playerId = "sara"}}}})});
  Run(0.1);
  EXPECT_FALSE(row.inviteButton->IsActive());
  EXPECT_EQ(row.whyNot->en, "Is here");
  PresentRoom::id.clear();
}

TEST_F(FriendsManagerTest, ATableWaitsForFriendsWhoAreOnlineUntilNobodyWasCalledTwice) {
  // Counts how often the game offers to wait for friends, which is what the checks below compare.
  struct Door final : TableDoor {
    void ChooseFriends(bool) override { ++waits; }
    int waits = 0;
  } door;
  const auto usual = std::exchange(TableDoor::instance, &door);
  PresentRoom::id = "room";
  PresentRoom::records = RoomRecords(RoomProperties{models::Property(models::RoomMetaData{.playersCount = 4})});
  const auto waits = [&](const char* presence, const char* resident) {
    answer = Json(Json::List{Json::Record{
                      {"client_id", "sara"}, {"accept", "true"}, {"presence", presence}, {"resident", resident}}})
                 .Write();
    const int before = door.waits;
    TimeForFriends::Begin();
    DrainUntil(world.queue, [&] { return !FriendsManager::instance->friendsData.empty(); });
    Run(0.3);
    // Empties the list, because the next round waits until it is filled, and would otherwise go on
    // before its own answer had come.
    FriendsManager::instance->friendsData.clear();
    return door.waits > before;
  };
  EXPECT_FALSE(waits("away", "false"));
  EXPECT_FALSE(waits("online", "true")) << "a resident comes at any time";
  EXPECT_TRUE(waits("online", "false"));
  EXPECT_TRUE(waits("online", "false"));
  // Two offers in a row have brought nobody to the table, so the third is left out. NoteCompany
  // sets this back, and the offer comes again.
  EXPECT_FALSE(waits("online", "false")) << "the player likes to play alone";
  TimeForFriends::NoteCompany();
  EXPECT_TRUE(waits("online", "false"));
  TableDoor::instance = usual;
  PresentRoom::id.clear();
}

TEST_F(FriendsManagerTest, WhoPlaysSaysThatTheyAreBusy) {
  // An object in Ui().table means that the player is at a table. The menu serves for this, as the
  // test needs no real table.
  Ui().table = Ui().mainMenu;
  Receive("game");
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));
  EXPECT_FALSE(NotifPanel::instance);
}

TEST_F(FriendsManagerTest, WhatComesDuringAGameIsThereAfterIt) {
  Ui().table = Ui().mainMenu;
  const std::pair<const char*, const char*> news[] = {{"gift", "getMessages"},
                                                      {"alarm", "getMessages"},
                                                      {"invite", "getFirendRequest"},
                                                      {"normal", "friendsProfile"},
                                                      {"auction", "auction"}};
  for (const auto& [type, request] : news) {
    // Gifts and alarms ask for the same address, so each round compares with the count before it.
    // The words must keep the spelling that the game uses in its requests.
    const auto before = Count(request);
    Receive(type);
    EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count(request) == before + 1; })) << type;
  }
  // A notification says that a friend has written. The game marks this friend in the list, even if the chat isn't
  // connected at the moment.
  answer = R"([{"client_id": "sara"}])";
  RevavIzodaroNotificationManager::instance->Receive(
      {.NotificationObject = {.Title = push::Say(push::Sentence::newMessage)},
       .Properties = Json::Record{{"type", "normal"}, {"sender_id", "sara"}},
       .InGame = true});
  const auto isNews = [](const Friend& one) { return one.isNewMessage; };
  EXPECT_TRUE(
      DrainUntil(world.queue, [&] { return std::ranges::any_of(FriendsManager::instance->friendsData, isNews); }));
  EXPECT_FALSE(NotifPanel::instance);
}

TEST_F(FriendsManagerTest, NoNoticeLiesOverTheCards) {
  const auto isOpenAt = [&](const Ref<Object>& table) {
    Ui().table = table;
    Run(0.05);
    return NotifPanel::instance->panel->IsActive();
  };
  Ui().table = {};
  Receive("game");
  EXPECT_TRUE(isOpenAt({}));
  EXPECT_FALSE(isOpenAt(Ui().mainMenu));
  // While the player is at a table, the game itself declines the friend's invitation at once.
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));
  EXPECT_FALSE(isOpenAt({}));
  Receive("gift");
  EXPECT_TRUE(isOpenAt({}));
  EXPECT_FALSE(isOpenAt(Ui().mainMenu));
  EXPECT_TRUE(isOpenAt({}));  // the window with the gift was only hidden during the game, and appears again after it
}

TEST_F(FriendsManagerTest, NothingLiesOverWhatAFriendAsks) {
  // The covers are short news and the news of an achievement. The invitation comes while one is
  // visible, and stays hidden until the upper edge is free. It is declined at the end, so that the
  // next round begins without a notice.
  for (void (*const cover)() : {+[] { Tell({.fa = "خبر", .en = "News"}); },
                                +[] { TellOfReached("main/achievement-news", {}, [](Object&) {}); }}) {
    cover();
    Run(0.1);
    Receive("game");
    Run(0.1);
    const Ref<Object> notice = NotifPanel::instance->panel;
    EXPECT_FALSE(notice->IsActive());
    while (!UpperEdge::IsFree()) Run(0.05);
    Run(0.05);
    EXPECT_TRUE(notice->IsActive());
    NotifPanel::instance->OnSubmit(false);
  }
}

TEST_F(FriendsManagerTest, ShortNewsLeaveANoticeToBeRead) {
  Receive("gift");
  Tell({.fa = "خبر", .en = "News"});
  Run(0.5);
  const Rect news = Ui().errorPanel->GetObject().WorldRect();
  EXPECT_LE(news.y + news.height, NotifPanel::instance->panel->WorldRect().y);
}

// A tap counts only when a notice has been visible for a moment. The first tap comes 0.1 seconds
// after the call and is ignored. The next, half a second later, declines sara's call, and farhad's
// takes its place. The third tap hits the same spot 0.1 seconds later and must not decline
// farhad's call unread.
TEST_F(FriendsManagerTest, NobodyAnswersACallThatTheyHaventRead) {
  Receive("game");
  Run(0.1);
  const NotifPanel& notice = *NotifPanel::instance;
  const Vec2 no = notice.noBtn->WorldRect().Center();
  Tap(no);
  EXPECT_TRUE(notice.panel->IsActive()) << "it dropped in under the player's finger";
  Receive("game", "farhad");
  Run(0.5);
  Tap(no);
  Run(0.1);
  Tap(no);
  Run(0.1);
  EXPECT_TRUE(notice.panel->IsActive()) << "this is the next one";
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));
  EXPECT_EQ(Count("farhad"), 0);
}

TEST_F(FriendsManagerTest, ARightGuessIsPaidByALetterThatIsFetchedAtOnce) {
  Receive("prediction");
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("getMessages") == 1; }));
}

TEST_F(FriendsManagerTest, WhatBecameOfAGuessNeverCoversAGameOfOnesOwn) {
  struct Table final : TableDoor {
    bool isWatched = false;
    bool IsWatching() const override { return isWatched; }
  } table;
  TableDoor* const usual = std::exchange(TableDoor::instance, &table);
  Ui().table = Ui().mainMenu;
  Receive("prediction");
  EXPECT_FALSE(NotifPanel::instance->panel->IsActive());
  Run(0.1);
  EXPECT_FALSE(NotifPanel::instance->panel->IsActive());
  // Ui().table stays as it is. The notice that has been waiting appears only because the game on
  // the table is now somebody else's.
  table.isWatched = true;
  Run(0.1);
  EXPECT_TRUE(NotifPanel::instance->panel->IsActive());
  Ui().table = {};
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, OtherNoticesWaitUntilAnInvitationIsAnswered) {
  Receive("game");
  const NotifPanel& notice = *NotifPanel::instance;
  // These three wait behind sara's invitation. The buttons tell which notice is open: yesBtn for
  // an invitation, getBtn for a gift, okBtn for the result of a guess. After the gift comes the
  // result, because farhad's invitation has been refused in between.
  for (const char* type : {"gift", "game", "prediction"}) Receive(type, "farhad");
  Run(0.1);
  EXPECT_TRUE(notice.yesBtn->IsShown());
  NotifPanel::instance->OnSubmit(false);
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));
  Run(0.1);
  EXPECT_TRUE(notice.getBtn->IsShown());

  // Farhad has invited the player, who now begins a game instead. Farhad gets a refusal, and other notifications wait
  // until the game is over.
  Ui().table = Ui().mainMenu;
  Run(0.1);
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("farhad") == 1; }));
  Ui().table = {};
  Run(0.1);
  EXPECT_TRUE(notice.getBtn->IsShown());
  NotifPanel::instance->OnSubmit(true);
  Run(0.1);
  EXPECT_TRUE(notice.okBtn->IsShown());
}

TEST_F(FriendsManagerTest, NobodyGivesUpASeatForATableThatTheyCantPay) {
  struct Table final : TableDoor {
    // The calls write their names here in order, so the test sees that the seat is given up before
    // the new table is asked for.
    std::string way;
    void LeaveSeatForFriends(const std::string&, std::function<void()> go) override { way += "leaves ", go(); }
    bool Join(const NotifData&) override { return way += "knocks ", false; }
  } table;
  TableDoor* const usual = std::exchange(TableDoor::instance, &table);
  Economy::SetLevel(50);
  const auto wayFor = [&](int tickets) {
    Economy::SetTicket(tickets);
    answer = R"({"invitation":{"map":"Alps","room_id":"room","room_fee":"20","sender_id":"sara"},)"
             R"("has_begun":false,"is_full":false})";
    FriendsTable::FollowLink("veloria:?table=abc");
    // The condition does work too: each turn runs the scene and confirms a question, if one is
    // open, until one of the door's methods has been called.
    DrainUntil(world.queue, [&] {
      Run(0.1);
      if (PopupManager::instance->popUp->IsShown()) PopupManager::instance->OnSubmit(true);
      return !table.way.empty();
    });
    return std::exchange(table.way, "");
  };
  // The fee is 20. With 19 tickets the player keeps the seat, and the door is only asked to join.
  // With 20 they leave the seat first.
  EXPECT_EQ(wayFor(19), "knocks ");
  EXPECT_EQ(wayFor(20), "leaves knocks ");
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, OfAFriendWhoCallsAgainOnlyTheLastTableCounts) {
  struct Table final : TableDoor {
    std::string joined;
    // The table refuses, which is what makes the game write to sara that the player can't come.
    bool Join(const NotifData& data) override { return joined += data.room_id, false; }
  } table;
  TableDoor* const usual = std::exchange(TableDoor::instance, &table);
  // Both calls come from sara, so the second takes the place of the first. Accepting joins
  // "second" alone, and no notice remains afterwards.
  for (const char* room : {"first", "second"}) {
    const Json sent = Json::Record{{"type", "game"}, {"map", "Alps"}, {"room_id", room}, {"sender_id", "sara"}};
    RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
    Run(0.1);
  }
  NotifPanel::instance->OnSubmit(true);
  Run(0.1);
  EXPECT_EQ(table.joined, "second");
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count(push::Say(push::Sentence::cannotCome)) == 1; }))
      << "whoever waits for the player learns that they can't come";
  EXPECT_FALSE(NotifPanel::IsOpen());
  TableDoor::instance = usual;
}

// Puts the player in a waiting room for as long as TableDoor::instance points to it. There, a
// stranger's call is refused without a notice, while calls from those whom the player is waiting
// for are shown.
struct WaitingRoom final : TableDoor {
  bool IsWaiting() const override { return true; }
} waitingRoom;

TEST_F(FriendsManagerTest, ACallOpensOverAResultAndLeadsAwayFromIt) {
  struct Door final : TableDoor {
    bool Join(const NotifData& data) override {
      joined = data.sender_id;
      return true;
    }
    using TableDoor::Join;
    std::string joined;
  } door;
  const auto usual = std::exchange(TableDoor::instance, &door);
  Ui().table = Ui().mainMenu;
  const GameEndPanel& result = GameEndPanel::LoseGame(0);
  Receive("game");
  Run(0.1);
  ASSERT_TRUE(NotifPanel::instance->panel->IsActive());
  NotifPanel::instance->OnSubmit(true);
  // Accepting only notes the wish and chooses Again on the result panel. Join is called by
  // BeginNext, after the panel is closed and Ui().table is empty, and then in place of the
  // function that would begin another game.
  EXPECT_EQ(result.answer, GameEndPanel::Answer::Again);
  EXPECT_EQ(door.joined, "") << "the table of the last game is still there";
  Ui().ClosePanel(result.GetObject());
  Ui().table = {};
  GameEndPanel::BeginNext([] { ADD_FAILURE() << "another game like the last"; });
  EXPECT_EQ(door.joined, "sara");
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, OfTwoWhoCallEachOtherOneIsAsked) {
  PresentRoom::id = "room";
  const auto usual = std::exchange(TableDoor::instance, &waitingRoom);
  // If two players invite each other, only one of them is asked; their ids decide who. The local player's id "me" comes
  // after "anna" in the alphabet, and before "zari".
  for (const char* const other : {"anna", "zari"}) {
    // Notes that the player has called them too. Otherwise both would count as strangers in the
    // waiting room, and would be refused like the one below.
    TableInvitation::NoteCalled(other);
    Receive("game", other);
    Run(0.1);
  }
  EXPECT_TRUE(NotifPanel::instance->panel->IsActive());
  EXPECT_EQ(NotifPanel::instance->caller, "zari");
  Receive("game", "stranger");
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("stranger") == 1; }));
  EXPECT_EQ(Count("anna"), 0) << "she is asked herself";
  // Anna was busy when the player invited her, and now invites the player.
  NotifPanel::instance->OnSubmit(false);
  // Her answer ends the state in which each has called the other. Her next invitation is therefore
  // shown, although her id comes before "me".
  RevavIzodaroNotificationManager::instance->Receive(
      {.NotificationObject = {.Title = push::Say(push::Sentence::answerFrom, {"Anna"})},
       .Properties = Json::Record{{"type", "normal"}, {"sender_id", "anna"}},
       .InGame = true});
  NotifPanel::instance->OnSubmit(true);
  Receive("game", "anna");
  Run(0.1);
  EXPECT_TRUE(NotifPanel::IsInvitation());
  PresentRoom::id.clear();
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, AFriendWhoHasChangedTheTableIsHeardInTheWaitingRoom) {
  Receive("game", "mina");
  Run(0.1);
  // Accepting mina's call is what lets her be heard later in the waiting room. Receive names the
  // room "alps" each time. While the player is in "alps", her call shows nothing. With "andes" as
  // the present room, the same call leads to another table and is shown.
  NotifPanel::instance->OnSubmit(true);
  PresentRoom::id = "alps";
  const auto usual = std::exchange(TableDoor::instance, &waitingRoom);
  Receive("game", "mina");
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsOpen()) << "the player is at her table already";
  PresentRoom::id = "andes";
  Receive("game", "mina");
  Run(0.1);
  EXPECT_TRUE(NotifPanel::IsInvitation());
  NotifPanel::instance->OnSubmit(false);
  PresentRoom::id.clear();
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, ACallToTheNextGameHoldsNothingBackAndClosesThere) {
  const Json sent = Json::Record{
      {"type", "game"}, {"map", "Alps"}, {"room_id", "alps"}, {"sender_id", "sara"}, {"is_next_game", "True"}};
  RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
  Run(0.1);
  ASSERT_TRUE(NotifPanel::IsInvitation());
  int games = 0;
  // This call is already to the next game, so BeginNext runs its function at once, where an
  // ordinary call would hold it back. When the present room gets the id from the call, the notice
  // goes without a refusal.
  GameEndPanel::BeginNext([&] { ++games; });
  EXPECT_EQ(games, 1);
  PresentRoom::id = "alps";
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsInvitation());
  EXPECT_EQ(Count("sara"), 0) << "the player has come, and declines nothing";
  PresentRoom::id.clear();
}

TEST_F(FriendsManagerTest, WhoeverMissesACallToTheNextGameHasntSaidNo) {
  const auto isShownFor = [this](double seconds) {
    const Json sent = Json::Record{
        {"type", "game"}, {"map", "Alps"}, {"room_id", "alps"}, {"sender_id", "sara"}, {"is_next_game", "True"}};
    RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
    Run(seconds);
    return NotifPanel::IsInvitation();
  };
  // On the way to a game the call is gone after 21 seconds. Without a waiting page it is still
  // there after 46, when the friend's game can be watched, and gone after 46 + 135 = 181. None of
  // these endings sends sara a refusal.
  Ui().waitPage = Ui().mainMenu;
  EXPECT_FALSE(isShownFor(21)) << "the player is still on the way from the last game";
  Ui().waitPage = {};
  EXPECT_TRUE(isShownFor(46)) << "the game has begun, and the player may watch it";
  Run(135);
  EXPECT_FALSE(NotifPanel::IsInvitation()) << "by now the game may have ended";
  EXPECT_EQ(Count("sara"), 0);
}

TEST_F(FriendsManagerTest, ACallKeepsItsPlaceWhileItsWordsChangeAndGoesWithTheGame) {
  Receive("game");
  // Lets the notice come to rest before its place is measured. After 46 seconds in all, the words
  // invite the player to watch, and the panel must not have moved. After 181 the call is gone.
  Run(1);
  const NotifPanel& notice = *NotifPanel::instance;
  const float place = notice.panel->WorldRect().y;
  Run(45);
  EXPECT_EQ(notice.faMsg->en, "We are already playing. Come and watch!");
  EXPECT_EQ(notice.panel->WorldRect().y, place);
  Run(135);
  EXPECT_FALSE(NotifPanel::IsInvitation());
}

TEST_F(FriendsManagerTest, WhoeverAWaitingRoomWaitsForIsHeardThere) {
  models::RoomMetaData table{.roomState = models::RoomState::Waiting};
  // mina belongs to the players of this waiting room, so her call is heard and the stranger's
  // isn't. Declining sends her notNow and not isBusy, since the player isn't in a game.
  table.orderedRoomOnlinePlayers = {{.playerId = std::string("mina")}};
  PresentRoom::id = "room";
  PresentRoom::records = RoomRecords(RoomProperties{models::Property(table)});
  const auto usual = std::exchange(TableDoor::instance, &waitingRoom);
  Receive("game", "stranger");
  EXPECT_FALSE(NotifPanel::IsOpen());
  Receive("game", "mina");
  Run(0.1);
  ASSERT_TRUE(NotifPanel::IsInvitation());
  NotifPanel::instance->OnSubmit(false);
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count(push::Say(push::Sentence::notNow)) == 1; }))
      << "she isn't told that the player is in a game";
  PresentRoom::records = {};
  PresentRoom::id.clear();
  TableDoor::instance = usual;
}

TEST_F(FriendsManagerTest, TheNextGameWaitsForTheAnswerToACall) {
  Ui().table = Ui().mainMenu;
  GameEndPanel& result = GameEndPanel::LoseGame(0);
  const auto hearsThatTheyAreBusy = [this](int times) {
    return DrainUntil(world.queue, [&] { return Count(push::Say(push::Sentence::isBusy)) == times; });
  };
  // The same friend calls twice. This counts as one call, and later as one refusal: the text
  // isBusy is expected exactly once.
  for (int i = 0; i < 2; ++i) Receive("game", "reza");
  Run(0.1);
  int games = 0;
  Ui().ClosePanel(result.GetObject());
  Ui().table = {};
  // The open call holds this game back. The second BeginNext comes while the settings are open,
  // and its function is dropped, while the first goes on waiting.
  GameEndPanel::BeginNext([&] { ++games; });
  Ui().OpenPopup(Ui().setting);
  GameEndPanel::BeginNext([] { ADD_FAILURE() << "the player has gone on to something else"; });
  Ui().ClosePopup(Ui().setting);
  Run(0.1);
  EXPECT_TRUE(NotifPanel::IsInvitation());
  EXPECT_EQ(games, 0);

  // If the player looks for another table instead of answering a friend's invitation, the friend is told that the
  // player is busy.
  Ui().waitPage = Ui().mainMenu;
  Run(0.1);
  EXPECT_TRUE(NotifPanel::IsInvitation());
  EXPECT_FALSE(NotifPanel::instance->panel->IsActive());
  Ui().waitPage = {};
  TableDoor::instance = &waitingRoom;
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsOpen());
  EXPECT_TRUE(hearsThatTheyAreBusy(1));
  TableDoor::instance = nullptr;
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsOpen());
  EXPECT_EQ(games, 1) << "he has not gone to her";

  // A friend's invitation is on the screen, and the player opens another window over it and leaves that open.
  Receive("game");
  GameEndPanel::BeginNext([&] { ++games; });
  // A game that was held back is dropped if another window is open when the call ends. So closing
  // exitPanel later doesn't begin it, and the count stays at 1.
  Ui().ShowOver(Ui().exitPanel);
  NotifPanel::instance->OnSubmit(false);
  Run(0.1);
  Ui().ClosePopup(Ui().exitPanel);
  Run(0.1);
  EXPECT_EQ(games, 1);
}

TEST_F(FriendsManagerTest, EachAnswerToAnInvitationIsRead) {
  const auto answer = [this](const char* name) {
    RevavIzodaroNotificationManager::instance->Receive(
        {.NotificationObject = {.Title = push::Say(push::Sentence::answerFrom, {name})},
         .Properties = Json::Record{{"type", "normal"}, {"sender_id", name}},
         .InGame = true});
    Run(0.05);
  };
  TableDoor::instance = &waitingRoom;
  // Notes an invitation to Omid that is locked for another 300 seconds. His answer removes it
  // before the time is up.
  UiFriendRequest::invited = {{"Omid", Time::Now() + 300}};
  for (const char* name : {"Sara", "Farhad", "Omid"}) answer(name);
  EXPECT_TRUE(UiFriendRequest::invited.empty()) << "the player can be called once more";
  for (const char* name : {"From Sara", "From Farhad"}) {
    EXPECT_EQ(NotifPanel::instance->faTitle->en, name);
    NotifPanel::instance->OnSubmit(true);
    Run(0.05);
  }
  // Some notifications are only useful until the player begins a game. They disappear then.
  Ui().table = Ui().mainMenu;
  // Omid's answer is still unread here, and beginning the game discards it.
  Run(0.1);
  Ui().table = {};
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsOpen());
  TableDoor::instance = nullptr;
}

TEST_F(FriendsManagerTest, AnAnswerSaysFirstThatItIsFromSomebody) {
  // The sender's name stands before the words for "from" here, with doubled spaces around them.
  // The notice puts the words first, tidies the spaces, and makes the English title from the same
  // text.
  NotifPanel::IngameNotif("Farhad  از طرف  ", {}, NotifPanel::type::Normal, false, {});
  EXPECT_EQ(NotifPanel::instance->faTitle->fa, "از طرف Farhad");
  EXPECT_EQ(NotifPanel::instance->faTitle->en, "From Farhad");
  // A friend's answer to an invitation disappears when the game begins, because the friend can't join it any more.
  Ui().table = Ui().mainMenu;
  Run(0.05);
  EXPECT_FALSE(NotifPanel::IsOpen());
}

TEST_F(FriendsManagerTest, ANotificationRingsOnceWhenItAppears) {
  AudioSource& effects = AudioManager::instance->GetObject().Get("fxAudioSource").Get<AudioSource>();
  // Silences what was playing, moves the player to a table or away from it, and tells whether a
  // sound has begun since.
  const auto ringsAfter = [&](const Ref<Object>& table) {
    effects.Stop();
    Ui().table = table;
    Run(0.1);
    return effects.IsPlaying();
  };
  effects.Stop();
  Ui().table = Ui().mainMenu;
  NotifPanel::IngameNotif("", {}, NotifPanel::type::Normal, false, {});
  EXPECT_FALSE(effects.IsPlaying()) << "the player is at a table, and sees it only later";
  EXPECT_TRUE(ringsAfter({}));
  EXPECT_FALSE(ringsAfter(Ui().mainMenu));
  EXPECT_FALSE(ringsAfter({})) << "it is shown again";
}

TEST_F(FriendsManagerTest, NotificationsLeaveTheCountersInSightWhileTheyRise) {
  const auto isShown = [] { return NotifPanel::instance->panel->IsShown(); };
  // The rising coins keep the notices back for more than two seconds, so that they don't cover the
  // counter. Two of the three are read below, and Mina's is no longer shown once the game begins.
  Economy::IncreaseCoin(30, "Gift");
  Run(0.2);
  const auto receive = [](const char* type, const char* title) {
    RevavIzodaroNotificationManager::instance->Receive(
        {.NotificationObject = {.Title = title}, .Properties = Json::Record{{"type", type}}, .InGame = true});
  };
  for (const char* name : {"Sara", "Omid", "Mina"}) receive("normal", name);
  Run(2);
  EXPECT_FALSE(isShown());
  for (const char* name : {"Sara", "Omid"}) {
    EXPECT_TRUE(StepUntil(isShown));
    EXPECT_EQ(NotifPanel::instance->faTitle->en, name) << "each is seen";
    NotifPanel::instance->OnSubmit(true);
  }
  EXPECT_EQ(MenuCounters::instance->coin->text, UIManager::SetNut(Economy::Coin()));
  Run(0.1);
  Ui().table = Ui().mainMenu;
  Run(0.1);
  EXPECT_FALSE(isShown());
  receive("prediction", "Won");
  EXPECT_EQ(NotifPanel::instance->faTitle->en, "Won") << "spectators read it at once";
}

TEST_F(FriendsManagerTest, WhoPlaysInEnglishUnderstandsTheirFriends) {
  // The table's name stays as it is inside the English sentence, while the spaces around it are
  // tidied. A text that is no known sentence comes back unchanged, with its last space.
  const std::pair<const char*, const char*> said[] = {
      {"پیام جدید از طرف *", "New message from *"},
      {" من سر میز  شب شعر  با ورودی  20  منتظرم بدو بیا ", "I'm waiting at the شب شعر table, entry 20. Come quickly!"},
      {"کاربر ", "کاربر "}};
  for (const auto& [persian, english] : said) EXPECT_EQ(push::Shown(persian).en, english);
}

TEST_F(FriendsManagerTest, WhoIsCalledToATableOfSomebodysOwnReadsWhatIsPlayedThere) {
  const Json sent = Json::Record{{"type", "game"}, {"map", "OwnHokm"}, {"room_fee", "20"}, {"sender_id", "sara"}};
  RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
  EXPECT_EQ(NotifPanel::instance->faMsg->en, "I'm waiting at the Hokm table, entry 20 tickets. Come quickly!");
}

TEST_F(FriendsManagerTest, NobodyIsToldOfAMessageThatTheyRead) {
  const auto isToldBy = [&](const char* sender) {
    const Json sent = Json::Record{{"type", "normal"}, {"sender_id", sender}};
    RevavIzodaroNotificationManager::instance->Receive(
        {.NotificationObject = {.Title = push::Say(push::Sentence::newMessage)}, .Properties = sent, .InGame = true});
    return NotifPanel::IsOpen();
  };
  FriendsManager& friends = *FriendsManager::instance;
  friends.OpenChat("sara", "Sara");
  EXPECT_FALSE(isToldBy("sara"));
  EXPECT_TRUE(isToldBy("farhad"));
  // farhad's notice is open at this moment. Opening his chat has to take it away, not merely stop
  // later ones.
  friends.OpenChat("farhad", "Farhad");
  Run(0.1);
  EXPECT_FALSE(NotifPanel::IsOpen());
  // When the player has closed the chat with a friend, notifications tell them again when that friend writes.
  Ui().ClosePanel(Panels::Page("main/friend-chat"));
  EXPECT_TRUE(isToldBy("farhad"));
}

}  // namespace
}  // namespace veloria
