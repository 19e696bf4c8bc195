/*
 * Checks the records that are kept on the device: rooms played offline, selections from the shop
 * and the last message of each friend. Rooms are compared with exact texts and sent through
 * Serialize and Deserialize. Messages leave through the store callback as JSON and return through
 * LoadToPrivateMessage, after which a second object has to know what the first one knew.
 */
#include <gmock/gmock.h>

#include "models/json/Packing.h"
#include "models/offline/FriendPrivateMessages.h"
#include "models/offline/OfflineRoom.h"
#include "models/offline/ShopCaches.h"

namespace veloria::models {
namespace {

TEST(OfflineModels, WriteDefaultsInTheirFixedOrder) {
  // Exact texts hold both the defaults and the order of the members, so a changed default or a
  // moved member shows up here.
  EXPECT_EQ(ToString(OfflineRoomMetaData()), R"({"0":"","1":-1,"2":0,"3":[],"4":"None","5":4,"6":[],"7":"None"})");
  EXPECT_EQ(ToString(OfflineLudoData{.nutData = {{}}}), R"({"0":{"0":"","1":-1},"1":[{"0":-1,"1":-5,"2":-1}],"2":-1})");
  EXPECT_EQ(ToString(OfflineRoomRoundData()),
            R"({"0":0,"1":"None","2":0,"3":0,"4":0,"5":0,"6":-1,"7":[],"8":[],"9":[],"10":"","11":null,"12":0,)"
            R"("13":null,"14":null,"15":null,"16":-1,"17":[],)"
            R"("18":{"0":"None","1":0,"2":0,"3":0,"4":[],"5":[],"6":null}})");
}

TEST(OfflineModels, ASavedRoundComesBackWhole) {
  OfflineRoomRoundData round{.khalType = KhalType::Del, .hakemPlayerIndex = 2, .currentSymbol = "Del"};
  // One hand has a card and the other is empty, so the empty list must survive as well as the
  // optional parts set below.
  round.playerCards = {{{.playedAs = "0", .cardIndex = 51, .playerIndex = 0}}, {}};
  round.unoData = UnoData{.turnDirectionType = TurnDirectionType::UnClockwise, .firstCard = UnoCardData{.value = 9}};
  round.fourStoneData = FourStoneData{.fourStoneGameScores = {{TeamType::TeamA, 62}}};
  EXPECT_EQ(Deserialize<OfflineRoomRoundData>(Serialize(round)), round);
}

TEST(ShopCaches, ANewSelectionTakesThePlaceOfTheOld) {
  auto list = FromJson<ShopItemList>("{}");
  // The 250 milliseconds at the end are written as .25, without a closing zero.
  const DateTime now = DateTime::FromUnixMilliseconds(1710498600250);
  for (const ShopItemType type : {ShopItemType::Avatar, ShopItemType::Dice, ShopItemType::BackCard}) {
    list->Set({type, {1}, now});
  }
  // The type is the key. Dice gets its new items in the middle, where the old entry stood, and
  // isn't added at the end.
  list->Set({ShopItemType::Dice, {7, 8}, now});
  EXPECT_EQ(ToString(*list), R"({"1":[{"1":"Avatar","2":[1],"3":"2024-03-15T10:30:00.25+00:00"},)"
                             R"({"1":"Dice","2":[7,8],"3":"2024-03-15T10:30:00.25+00:00"},)"
                             R"({"1":"BackCard","2":[1],"3":"2024-03-15T10:30:00.25+00:00"}]})");
}

TEST(FriendPrivateMessages, RememberTheLastOfEachFriend) {
  std::string stored;
  FriendPrivateMessages messages;
  messages.store = [&](const std::string& json) { stored = json; };
  // Removing a friend who isn't there still stores the empty state.
  messages.RemoveLastMessageCache("nobody", true);
  EXPECT_EQ(stored, R"({"0":{}})");

  messages.SetMessage("c1", {"m1", "hi", {}, DateTime()});
  // The message set before reaches the stored text by this call at the latest, so it has to come
  // before the check.
  messages.UpdateLastMessageCache();
  EXPECT_EQ(stored, R"({"0":{"c1":{"0":"m1","1":"hi","2":{},"3":"0001-01-01T00:00:00+00:00"}}})");

  FriendPrivateMessages later;
  later.LoadToPrivateMessage(stored);
  // An empty text and one that breaks off leave the messages loaded before untouched, and neither
  // may throw.
  later.LoadToPrivateMessage("");
  later.LoadToPrivateMessage("{\"0\":");
  EXPECT_FALSE(later.IsNewMessage("c1", "m1"));
  // A message is new if its id differs from the remembered one or nothing is remembered for the
  // friend. Without a friend the answer is no.
  EXPECT_TRUE(later.IsNewMessage("c1", "m2"));
  EXPECT_TRUE(later.IsNewMessage("c2", "m1"));
  EXPECT_FALSE(later.IsNewMessage(nullptr, "m1"));

  // ApplyPrivateMessage works on a type declared inside this test, so it relies on the two member
  // names and not on a certain record.
  struct Friend {
    std::string clientId;
    std::optional<FriendPrivateMessageData> lastMessageData;
  };
  std::vector<Friend> friends = {{"c1", {}}, {"c2", {}}};
  later.ApplyPrivateMessage(friends);
  EXPECT_EQ(friends[0].lastMessageData->message, "hi");
  // A friend without a remembered message stays without one.
  EXPECT_FALSE(friends[1].lastMessageData);
}

}  // namespace
}  // namespace veloria::models
