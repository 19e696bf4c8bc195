#include "social/friends/Friend.h"

#include "social/friends/FriendsManager.h"
#include "tests/MainScene.h"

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

class FriendsManagerTest : public MainScene {};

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

}  // namespace
}  // namespace veloria
