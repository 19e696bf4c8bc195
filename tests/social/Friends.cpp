#include "social/friends/Friend.h"

#include "engine/draw/Text.h"
#include "services/plugins/Notification.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/FriendsScreen.h"
#include "social/push/NotifPanel.h"
#include "social/push/Push.h"
#include "social/push/RevavIzodaroNotificationManager.h"
#include "tests/social/Backend.h"

namespace veloria {
namespace {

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

TEST(Friends, FavouritesComeFirstAndThenWhoWroteLast) {
  const auto sorted =
      Friend::SortData({Person("a", false, 0), Person("b", false, 5), Person("c", true, 0), Person("d", true, 2)});
  std::string order;
  for (const Friend& one : sorted) order += one.clientId;
  EXPECT_EQ(order, "dcba");
}

class FriendsManagerTest : public WithBackend {};

TEST_F(FriendsManagerTest, AFriendIsNewsUntilHisChatIsOpen) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.friendsData = {Person("sara", false, 0)};
  friends.OnPrivateMessageReceived(chat::PrivateMessage(
      net::PrivateMessage{.messageId = "1", .senderId = "sara", .message = "سلام", .createAt = "1764583200000"}));
  EXPECT_TRUE(friends.Find("sara")->isNewMessage);
  friends.OpenChat("sara", "Sara");
  EXPECT_FALSE(friends.Find("sara")->isNewMessage);
  EXPECT_EQ(friends.Find("sara")->lastMessageData->message, "سلام");
  friends.CloseChat("somebody else");
  EXPECT_EQ(friends.chatPlayerId, "sara");
}

TEST_F(FriendsManagerTest, AFriendIsToldOfTheFirstMessageAndOfEveryTenthAfterIt) {
  FriendsManager::instance->chatPlayerId = "sara";
  for (int message = 1; message <= 11; ++message) FriendsManager::instance->CheckFriendNotification();
  push::SendTo("farhad", {});
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("farhad") == 1 && Count("sara") >= 2; }));
  EXPECT_EQ(Count("sara"), 2);
}

TEST_F(FriendsManagerTest, NobodyHasMoreThanTwentyFriends) {
  FriendsManager& friends = *FriendsManager::instance;
  friends.Open();
  FriendsScreen& screen = *Ui().GetObject().FindBelow<FriendsScreen>();
  friends.friendsData.assign(20, Friend());
  screen.SendRequest();
  EXPECT_EQ(screen.resultText->text, "You Have Maximum Friends limit");
}

TEST_F(FriendsManagerTest, WhoPlaysSaysThatHeIsBusy) {
  const Json invitation = Json::Record{{"type", "game"}, {"map", "Alps"}, {"sender_id", "sara"}};
  Ui().table = Ui().mainMenu;
  RevavIzodaroNotificationManager::instance->Receive({.Properties = invitation, .InGame = true});
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));
  EXPECT_FALSE(NotifPanel::instance);
}

TEST_F(FriendsManagerTest, NoNoticeLiesOverTheCards) {
  const auto receive = [](const char* type) {
    const Json sent = Json::Record{{"type", type}, {"map", "Alps"}, {"gift", "code"}, {"sender_id", "sara"}};
    RevavIzodaroNotificationManager::instance->Receive({.Properties = sent, .InGame = true});
    return NotifPanel::instance->panel->IsActive();
  };
  const auto isOpenAt = [&](const Ref<Object>& table) {
    Ui().table = table;
    Run(0.05);
    return NotifPanel::instance->panel->IsActive();
  };
  Ui().table = {};
  EXPECT_TRUE(receive("game"));
  EXPECT_FALSE(isOpenAt(Ui().mainMenu));
  EXPECT_TRUE(DrainUntil(world.queue, [&] { return Count("sara") == 1; }));  // she doesn't wait for him
  EXPECT_FALSE(isOpenAt({}));
  EXPECT_TRUE(receive("gift"));
  EXPECT_FALSE(isOpenAt(Ui().mainMenu));
  EXPECT_TRUE(isOpenAt({}));  // it has waited
}

}  // namespace
}  // namespace veloria
