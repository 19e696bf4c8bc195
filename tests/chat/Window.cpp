// The lobby's chat, with the service's words put into its mouth.

#include "chat/Chat.h"
#include "chat/ChatActions.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/DozuRizUtil.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "chat/pins/PinHelper.h"
#include "economy/Balances.h"
#include "tests/MainScene.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

namespace {

class ChatTest : public MainScene {
 protected:
  ChatTest() {
    Preferences::SetString("client_id", "me");
    manager.configs.levelChatTiers = {{.maximumLevel = 100, .serverID = "tier", .isEnable = true}};
    manager.configs.chatAdmins = {"boss"};
    manager.OpenGlobalChat();
    Run(0.2);
  }

  static chat::ChannelMessage Said(const std::string& id, const std::string& who, const std::string& text,
                                   chat::Properties properties = {}, const std::string& channel = "Global") {
    net::ChannelMessage packet{.messageId = id, .channelName = channel, .senderId = who, .message = text};
    packet.createAt = "1700000000000";
    chat::ChannelMessage message(packet);
    message.properties = std::move(properties);
    return message;
  }
  void Hear(const chat::ChannelMessage& message) {
    manager.OnChannelMessageReceived(message);
    Run(0.1);
  }
  Chat& Window() const { return *manager.globalChat; }

  ChatManager& manager = *ChatManager::instance;
};

TEST_F(ChatTest, EachMessageIsListedOnceInItsTab) {
  Hear(Said("1", "sara", "hello"));
  manager.OnSubscribeReceived({{"Global", {Said("1", "sara", "hello"), Said("2", "sara", "again")}}});
  Hear(Said("3", "sara", "to my level", {}, "tier"));
  EXPECT_TRUE(Window().Find("1") && Window().Find("2"));
  EXPECT_FALSE(Window().Find("3"));
  Window().OnClickOpenLevelChat();
  EXPECT_TRUE(Window().Find("3"));
  EXPECT_FALSE(Window().Find("1"));
}

TEST_F(ChatTest, ARemovedMessageIsGoneForAllWhoQuoteIt) {
  Hear(Said("1", "sara", "rude words"));
  Hear(Said("2", "omid", "hey", {{"reply", "True"}, {"r_messageId", "1"}, {"r_msg", "rude words"}}));
  manager.OnChannelMessageRemoved("Global", "1");
  EXPECT_TRUE(Window().Find("1")->isRemoved);
  EXPECT_TRUE(Window().Find("2")->isReplyRemoved);
}

TEST_F(ChatTest, OnlyModeratorsCommandAndOnlyWhomTheyMean) {
  const auto toMe = [](const char* who) { return chat::Properties{{"reply", "True"}, {"r_clientId", who}}; };
  Hear(Said("1", "sara", "mute 30", toMe("me")));
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  EXPECT_TRUE(Window().Find("1"));
  Hear(Said("2", "boss", "mute 30", toMe("omid")));
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  Hear(Said("3", "boss", "mute 30", toMe("me")));
  EXPECT_GT(manager.SecondsOfPause(), 25);
  EXPECT_FALSE(Window().Find("3"));
  // What was ordered before the player came doesn't hit him again.
  manager.OnSubscribeReceived({{"Global", {Said("4", "boss", "fullmute 3", toMe("me"))}}});
  EXPECT_EQ(manager.BanReason(), "");
  // A closed chat is that of the channel, whatever tab is shown.
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Public}, {.chatConfigType = ChatConfigType::Tiers}};
  Hear(Said("5", "boss", "close chat", {{"reply", "False"}}, "tier"));
  EXPECT_FALSE(manager.configs.GetChatConfig(ChatConfigType::Public).isClosed);
  EXPECT_TRUE(manager.configs.GetChatConfig(ChatConfigType::Tiers).isClosed);
}

TEST_F(ChatTest, PinsComeFromModeratorsAndStayUntilTheyAreTaken) {
  PinHelper& pins = *Window().pinHelper;
  const std::string pin = PinData::Make(PinType::Text, {{"message", "Friday at nine"}}).Write();
  Hear(Said("1", "sara", "pin", {{"pin_payload", pin}, {"reply", "True"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
  for (const char* id : {"2", "3"}) Hear(Said(id, "boss", "pin", {{"pin_payload", pin}, {"reply", "True"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::Text);
  EXPECT_EQ(pins.GetObject().Children().size(), 1u);
  Hear(Said("4", "boss", "unpin", {{"unpin_type", "1"}, {"reply", "False"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
}

TEST_F(ChatTest, AnInvitationThatCantBeReadHarmsNobody) {
  DozuRizUtil::joinRoom = [](const models::DozuRizRoomPayload&) {};
  for (const char* payload : {"", "{", "[1]", "null", R"({"3": "Nowhere"})"}) {
    const MsgProperty link =
        MsgProperty::Read({{"dozuriz_message_type", "RoomId"}, {"dozuriz_message_payload", payload}});
    EXPECT_EQ(ChatActions::LinkText(link), "Message not supported") << payload;
    EXPECT_FALSE(ChatActions::LeadsSomewhere(link)) << payload;
  }
  // Strangers lead nobody anywhere but into the web.
  std::string opened;
  Application::addressOpener = [&](const std::string& address) { opened = address; };
  Window().actions->FollowLink(
      MsgProperty::Read({{"dozuriz_message_type", "Url"}, {"dozuriz_message_payload", "file:///etc/passwd"}}));
  EXPECT_EQ(opened, "");
  Window().actions->FollowLink(
      MsgProperty::Read({{"dozuriz_message_type", "Url"}, {"dozuriz_message_payload", "https://veloria.example"}}));
  EXPECT_EQ(opened, "https://veloria.example");
  Application::addressOpener = nullptr;
  DozuRizUtil::joinRoom = nullptr;
}

TEST_F(ChatTest, ForbiddenWordsAndTooManyMessagesAreHeldBack) {
  EXPECT_TRUE(manager.IsChatOk("you play well"));
  EXPECT_FALSE(manager.IsChatOk("you i d i o t"));
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(manager.CountMessage());
  EXPECT_FALSE(manager.CountMessage());
  EXPECT_GT(manager.SecondsOfPause(), 0);
  Run(11);
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  EXPECT_TRUE(manager.CountMessage());
}

TEST_F(ChatTest, PacksAreBoughtOnceAndKeptByTheirIds) {
  StickerHelper& stickers = *StickerHelper::Instance;
  stickers.Init();
  const auto pack = [&](int id) {
    const std::vector<ChatPack> packs = stickers.Packs();
    return *std::ranges::find(packs, id, &ChatPack::id);
  };
  // One that no catalogue lists at the moment stays owned.
  Preferences::SetString("shop_info", R"({"AS": 7, "SPB": [999]})");
  Balances::SetCoin(pack(1).price);
  for (int i = 0; i < 2; ++i) {
    stickers.Buy(pack(1));
    if (i == 0) PopupManager::instance->OnSubmit(true);
  }
  EXPECT_EQ(Balances::Coin(), 0);
  EXPECT_TRUE(pack(1).isBought);
  EXPECT_EQ(Preferences::GetString("shop_info"), R"({"AS":7,"SPB":[999,1]})");
  stickers.Buy(pack(2));
  Balances::SetTicket(0);
  PopupManager::instance->OnSubmit(true);
  EXPECT_FALSE(pack(2).isBought);
}

TEST_F(ChatTest, WhatIsUsedMostComesFirst) {
  StickerHelper& stickers = *StickerHelper::Instance;
  stickers.Init();
  EXPECT_TRUE(stickers.GetFavoritePack().items.empty());
  const std::vector<ChatPack> packs = stickers.Packs();
  for (const ChatPack& pack : packs) {
    for (const ChatPackItem& item : pack.items) stickers.AddToFavorite(item);
  }
  const ChatPackItem last = packs.back().items.back();
  stickers.AddToFavorite(last);
  const ChatPack favorites = stickers.GetFavoritePack();
  EXPECT_LE(favorites.items.size(), 20u);
  EXPECT_EQ(favorites.items.front().sprite, last.sprite);
}

}  // namespace

}  // namespace veloria
