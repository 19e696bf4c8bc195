// Tests of the chat in the lobby. The messages come from the tests themselves and not from a server.

#include <fstream>

#include "base/FindBy.h"
#include "base/OutsideWork.h"
#include "chat/AdminCommands.h"
#include "chat/Chat.h"
#include "chat/ChatActions.h"
#include "chat/ChatInput.h"
#include "chat/ChatManager.h"
#include "chat/ChatObstacle.h"
#include "chat/DozuRizUtil.h"
#include "chat/packs/PackPicker.h"
#include "chat/packs/StickerHelper.h"
#include "chat/pins/LiveGamePin.h"
#include "chat/pins/OfferPin.h"
#include "chat/pins/PinHelper.h"
#include "chat/voice/MicrophoneRecorder.h"
#include "chat/voice/VoicePlayer.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "models/packs/PackFile.h"
#include "net/voice/AudioUtil.h"
#include "player/economy/Balances.h"
#include "player/economy/Economy.h"
#include "services/packs/AssetBundleManager.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/packs/PackCache.h"
#include "tests/MainScene.h"
#include "tests/net/http/ScriptedServer.h"
#include "ui/UIManager.h"
#include "ui/doors/CinemaDoor.h"
#include "ui/doors/ShopDoor.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// Fixture for the chat: the player is "me", the level channel is "tier" and the moderator is
// "boss". The constructor opens the window; afterwards the tests call the manager's handlers
// directly and step the scene so that the window can catch up. Tests that need a moderator's
// rights change client_id to "boss".
class ChatTest : public MainScene {
 protected:
  ChatTest() {
    Preferences::SetString("client_id", "me");
    // The tiers and moderators are set before the chat is opened, so the window starts with them.
    // A maximum level of 100 puts the player into this tier.
    manager.configs.levelChatTiers = {{.maximumLevel = 100, .serverID = "tier", .isEnable = true}};
    manager.configs.chatAdmins = {"boss"};
    manager.OpenGlobalChat();
    Run(0.2);
  }

  // Builds a message as a handler receives it. Each one carries the same time, so a test that
  // depends on the order in time shifts createAt itself.
  static chat::ChannelMessage Said(const std::string& id, const std::string& who, const std::string& text,
                                   chat::Properties properties = {}, const std::string& channel = "Global") {
    net::ChannelMessage packet{.messageId = id, .channelName = channel, .senderId = who, .message = text};
    packet.createAt = "1700000000000";
    chat::ChannelMessage message(packet);
    message.properties = std::move(properties);
    return message;
  }
  // Delivers one message and lets 0.1 seconds pass for the list to be laid out. Tests that want
  // many messages within one frame call the handler themselves and run the scene once at the end.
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
  // Message 3 came through "tier" while the public tab was open, so it must wait for the level
  // tab.
  EXPECT_FALSE(Window().Find("3"));
  Window().OnClickOpenLevelChat();
  EXPECT_TRUE(Window().Find("3"));
  EXPECT_FALSE(Window().Find("1"));
}

// Goes through three acts twice, first with a mouse and then with a finger, and types an x after
// each. With a mouse the line must have the focus again by itself; after a finger it must not, so
// the x is lost.
TEST_F(ChatTest, TakesWhatIsTypedAtOnceUnlessAFingerIsUsed) {
  using Kind = RawInput::Kind;
  InputField& line = *Window().input->GetObject().FindBelow<InputField>();
  Window().input->publish = [](const std::string&, const chat::Properties&) {};
  const std::function<void()> acts[] = {[&] {
                                          Window().GetObject().SetActive(false);
                                          Run(0.1);
                                          Window().GetObject().SetActive(true);
                                        },
                                        [&] { Window().OnClickOpenLevelChat(); },
                                        [&] { Window().input->SendPreDefineChat("hi"); }};
  for (const bool isByFinger : {false, true}) {
    for (const auto& act : acts) {
      line.SetText("");
      // The TouchDown ahead of the pointer events is the only difference between the two rounds;
      // the TouchUp is sent in both.
      if (isByFinger) input.Add({.kind = Kind::TouchDown});
      for (const Kind kind : {Kind::PointerDown, Kind::PointerLost, Kind::TouchUp}) input.Add({.kind = kind});
      Run(0.1);
      act();
      Run(0.1);
      input.Add({.kind = Kind::Text, .text = "x"});
      Run(0.1);
      EXPECT_EQ(line.Text(), isByFinger ? "" : "x") << &act - acts;
    }
  }
}

TEST_F(ChatTest, WhatThePlayerHasReportedStaysAway) {
  const chat::ChannelMessage reported = Said("1", "boor", "...");
  Hear(reported);
  // From here on the id has to be remembered. If the message were only taken off the list, both
  // the live handler and the history would bring it back.
  Window().Drop("1");
  // The message that the player has reported arrives again, because a talk room sends all its messages with every
  // change.
  Hear(reported);
  manager.OnSubscribeReceived({{"Global", {reported, Said("2", "sara", "hello")}}});
  EXPECT_FALSE(Window().Find("1"));
  EXPECT_TRUE(Window().Find("2"));
}

TEST_F(ChatTest, WhatWasSaidWhileTheLinkWasLostStandsBeforeLaterWords) {
  const chat::ChannelMessage missed = Said("1", "sara", "hello");
  chat::ChannelMessage later = Said("2", "me", "here I am");
  later.createAt += std::chrono::minutes(1);
  Hear(later);
  // The missed message is a minute older than the one already listed, so it has to be put in
  // before it and not appended.
  manager.OnSubscribeReceived({{"Global", {missed, later}}});
  const std::vector<MessageData>& listed = Window().GetObject().FindBelow<ChatList>()->GetData();
  ASSERT_EQ(listed.size(), 2u);
  EXPECT_EQ(listed.back().messageId, "2");
  // If the chat's history no longer contains a message after the connection was lost, a moderator has removed that
  // message in the meantime.
  chat::ChannelMessage older = Said("0", "omid", "salam");
  older.createAt -= std::chrono::minutes(1);
  Hear(older);
  // This history reaches from a minute before message 1 to a minute after it and leaves it out, so
  // that message counts as removed: older and later remain.
  manager.OnSubscribeReceived({{"Global", {older, later}}});
  EXPECT_FALSE(Window().Find("1"));
  EXPECT_EQ(listed.size(), 2u);
}

TEST_F(ChatTest, AReaderAtTheEndIsTakenAlongWhenManySpeakAtOnce) {
  // The scene doesn't run between the messages, so all 30 arrive in one frame and following the
  // end has to work for the whole batch.
  for (int i = 0; i < 30; ++i) manager.OnChannelMessageReceived(Said(std::to_string(i), "sara", "hello"));
  Run(1);
  EXPECT_TRUE(Window().GetObject().FindBelow<ChatList>()->List().IsAtEnd());
}

// Measures where a message stands on the screen, changes what lies around the list and measures
// again. This is tried at the end of the list, there with the stickers open, in the middle and
// near the first message, because the list has different room to move in each place.
TEST_F(ChatTest, NobodyLosesWhatTheyReadWhilePinsAndStickersTakeRoom) {
  for (int i = 0; i < 30; ++i) manager.OnChannelMessageReceived(Said(std::to_string(i), "sara", "hello"));
  Run(1);
  const ListView& list = Window().GetObject().FindBelow<ChatList>()->List();
  // A message out of view may have no cell. The result is then 1e9, which the first check in
  // pinsComeAndGo turns into a failure.
  const auto placeOf = [&](int message) {
    for (const ListCell* cell : list.Cells()) {
      if (cell->dataIndex == message) return cell->GetObject().WorldRect().y;
    }
    return 1e9f;
  };
  // Adds a text pin and a vote, takes the text pin off and then clears everything, so no pin is
  // left for the next call. After each change the message may move by at most 1, and the list must
  // stay higher than 200.
  const auto pinsComeAndGo = [&](int message) {
    const float place = placeOf(message);
    EXPECT_LT(place, 1e9f);
    const auto pin = [&](PinType type, const char* key) {
      Window().pinHelper->SetPinData(PinData::Make(type, {{key, std::string(200, 'o')}}));
    };
    for (const std::function<void()>& change : std::vector<std::function<void()>>{
             [&] { pin(PinType::Text, "message"); }, [&] { pin(PinType::Vote, "title"); },
             [&] { Window().pinHelper->UnpinMessage(PinType::Text); }, [&] { Window().pinHelper->SetAll({}); }}) {
      change();
      // Six frames are checked one by one, because a jump that is put right a frame later would
      // still be seen.
      for (int frame = 0; frame < 6; ++frame) {
        world.Step(0.02);
        EXPECT_NEAR(placeOf(message), place, 1);
        EXPECT_GT(list.GetObject().Size().y, 200);
      }
    }
  };
  const float end = placeOf(29);
  pinsComeAndGo(29);
  Window().input->OpenStickerPanel();
  Run(0.2);
  // The panel lifts the last message by more than 500; once it is closed, the message must be back
  // where it was.
  EXPECT_GT(placeOf(29), end + 500);
  pinsComeAndGo(29);
  Window().input->ClosePickers();
  Run(0.2);
  EXPECT_NEAR(placeOf(29), end, 1);
  Window().GoToReply("12");
  Run(1);
  pinsComeAndGo(14);
  // If a panel opens above the list of messages and moves it, a player who is reading the first message must still see
  // it.
  Window().GoToReply("0");
  Run(1);
  Window().pinHelper->SetPinData(PinData::Make(PinType::Text, {{"message", std::string(600, 'o')}}));
  Run(0.2);
  Window().GoToReply("0");
  Run(1);
  const float start = placeOf(1);
  for (int i = 0; i < 2; ++i) {
    Window().input->OpenStickerPanel();
    Run(0.2);
  }
  EXPECT_NEAR(placeOf(1), start, 1);
}

TEST_F(ChatTest, OfHoursOfUnseenTalkTheEndIsKept) {
  const auto hear = [&](int begin, int end) {
    for (int i = begin; i < end; ++i) manager.OnChannelMessageReceived(Said(std::to_string(i), "sara", "hello"));
  };
  hear(0, 400);
  EXPECT_TRUE(Window().Find("0")) << "while it is open, all can be read";
  UIManager::instance->ClosePanel(Window().GetObject());
  hear(400, 10'000);
  // 9999 is the last id, so 9000 is the thousandth from the end: with the window closed even that
  // one is dropped, while message 0 was still there among 400 with the window open.
  EXPECT_FALSE(Window().Find("9000"));
  manager.OpenGlobalChat();
  Run(0.2);
  const std::vector<ListCell*> seen = Window().GetObject().FindBelow<ChatList>()->List().Cells();
  ASSERT_FALSE(seen.empty());
  EXPECT_EQ(Window().GetObject().FindBelow<ChatList>()->GetData()[seen.back()->dataIndex].messageId, "9999");
}

TEST_F(ChatTest, ARemovedMessageIsGoneForAllWhoQuoteIt) {
  Hear(Said("1", "sara", "rude words"));
  Hear(Said("2", "omid", "hey", {{"reply", "True"}, {"r_messageId", "1"}, {"r_msg", "rude words"}}));
  // The player is writing an answer to the message that is about to be removed.
  Window().input->reply = *Window().Find("1");
  // The removal has to reach three places: the message itself, the quote in message 2 and the
  // answer that is being written.
  manager.OnChannelMessageRemoved("Global", "1");
  EXPECT_TRUE(Window().Find("1")->isRemoved);
  EXPECT_TRUE(Window().Find("2")->isReplyRemoved);
  EXPECT_EQ(Window().input->reply->Quote(), RemovalNotice());
  // When a message is removed, a notice in one of the game's two languages replaces its text. If another message quotes
  // this notice, the quoted message must count as removed, whatever the language is.
  Hear(Said("3", "omid", "hey", {{"reply", "True"}, {"r_messageId", "0"}, {"r_msg", "Removed By Admin"}}));
  // Message 0 was never listed here, so the quoted notice alone has to tell.
  EXPECT_TRUE(Window().Find("3")->isReplyRemoved);
}

TEST_F(ChatTest, TheLastOrderHidesTheChatAlsoFromWhoComesLater) {
  // These messages bear the same time, so their place in the history tells which order is the
  // last.
  const auto hide = Said("1", "boss", "hide chat"), show = Said("2", "boss", "show chat");
  const auto isOpenAfter = [&](std::vector<chat::ChannelMessage> history) {
    manager.OpenGlobalChat();
    manager.OnSubscribeReceived({{"Global", std::move(history)}});
    return Window().GetObject().IsActive();
  };
  UIManager::instance->ClosePanel(Window().GetObject());
  // Sara is no moderator, so her words at the end don't count and the boss's "hide chat" is the
  // last order.
  EXPECT_FALSE(isOpenAfter({show, hide, Said("3", "sara", "show chat")}));
  manager.OnDisconnected();
  EXPECT_TRUE(isOpenAfter({hide, show}));
}

TEST_F(ChatTest, OnlyModeratorsCommandAndOnlyWhomTheyMean) {
  const auto toMe = [](const char* who) { return chat::Properties{{"reply", "True"}, {"r_clientId", who}}; };
  // From someone who is no moderator these are plain words: no pause begins and the message is
  // listed.
  Hear(Said("1", "sara", "mute 30", toMe("me")));
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  EXPECT_TRUE(Window().Find("1"));
  Hear(Said("2", "boss", "mute 30", toMe("omid")));
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  Hear(Said("3", "boss", "mute 30", toMe("me")));
  EXPECT_GT(manager.SecondsOfPause(), 25);
  EXPECT_FALSE(Window().Find("3"));
  // Moderators write orders such as "mute 300" into the chat. Such an order also works as a private message.
  chat::Properties order = toMe("me");
  order["channelName"] = "Global";
  net::PrivateMessage packet{.messageId = "6", .senderId = "boss", .message = "mute 300"};
  packet.createAt = "1700000000000";
  chat::PrivateMessage secret(packet);
  secret.properties = order;
  manager.OnPrivateMessageReceived(secret);
  EXPECT_GT(manager.SecondsOfPause(), 295);
  // An old order of a moderator that is only found in the chat's history has no effect any more.
  manager.OnSubscribeReceived({{"Global", {Said("4", "boss", "fullmute 3", toMe("me"))}}});
  EXPECT_EQ(manager.BanReason(), "");
  // A moderator's order to close the chat closes the channel in which it was written, and not the channel that the
  // player is reading.
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Public}, {.chatConfigType = ChatConfigType::Tiers}};
  Hear(Said("5", "boss", "close chat", {{"reply", "False"}}, "tier"));
  EXPECT_FALSE(manager.configs.GetChatConfig(ChatConfigType::Public).isClosed);
  EXPECT_TRUE(manager.configs.GetChatConfig(ChatConfigType::Tiers).isClosed);
}

TEST_F(ChatTest, ModeratorsCommandOnlyInTheLobby) {
  Preferences::SetString("client_id", "boss");
  Hear(Said("1", "sara", "hello"));
  // Returns true if the words went out before SendCommand returned. False covers two cases: the
  // order waits for the answer to a question, or it is refused.
  const auto isSaidAtOnce = [&](ChatType type, const char* words = "ban him from it, please", bool answers = true) {
    Window().chatType = type;
    Window().keepsOrder = true;
    Window().input->reply.reset();
    if (answers) Window().input->reply = *Window().Find("1");
    bool isSaid = false;
    AdminCommands::SendCommand(Window(), {.text = words}, [&](const ChatDraft&) { isSaid = true; });
    return isSaid;
  };
  EXPECT_TRUE(isSaidAtOnce(ChatType::clan));
  EXPECT_FALSE(isSaidAtOnce(ChatType::global)) << "the player is asked first";
  EXPECT_FALSE(isSaidAtOnce(ChatType::global, "fullmute 3")) << "the back end is asked first";
  // The text starts like an order but has no number. With one, even in Persian digits as in the
  // next line, it goes out.
  EXPECT_FALSE(isSaidAtOnce(ChatType::global, "mute shodi?"));
  EXPECT_TRUE(isSaidAtOnce(ChatType::global, "mute ۳۰"));
  EXPECT_FALSE(isSaidAtOnce(ChatType::global, "Unpin"));
  EXPECT_FALSE(isSaidAtOnce(ChatType::global, "ban", false)) << "whom?";
  EXPECT_TRUE(isSaidAtOnce(ChatType::global, "hello", false));
}

TEST_F(ChatTest, WordsThatWereBegunForFewAreNotToldToMore) {
  InputField& line = *Window().GetObject().FindBelow<InputField>();
  // Types a text in one tab, changes to another and tells whether the text is still there. It is
  // dropped on the way to a larger circle, from level to public or from private to level, and kept
  // from public to level.
  const auto isKept = [&](auto from, auto to) {
    (Window().*from)();
    line.SetText("between us");
    (Window().*to)();
    return !line.Text().empty();
  };
  EXPECT_FALSE(isKept(&Chat::OnClickOpenLevelChat, &Chat::OnClickOpenPublicChatsPanel));
  EXPECT_FALSE(isKept(&Chat::OnClickOpenPrivateChatsPanel, &Chat::OnClickOpenLevelChat));
  EXPECT_TRUE(isKept(&Chat::OnClickOpenPublicChatsPanel, &Chat::OnClickOpenLevelChat));
}

TEST_F(ChatTest, WherePhrasesAreAllowedPeopleAnswerWithThem) {
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Public,
                                  .chatVisibility = ChatVisibility::PreDefine,
                                  .minLevel = 0,
                                  .needVip = false}};
  std::vector<std::string> said;
  Window().input->publish = [&](const std::string& text, const chat::Properties&) { said.push_back(text); };
  Hear(Said("1", "sara", "hello"));
  InputField& line = *Window().GetObject().FindBelow<InputField>();
  // Tapping begins an answer even where free words are forbidden, because a ready phrase can serve
  // as one.
  Window().OnTapped(*Window().Find("1"));
  ASSERT_TRUE(Window().input->reply);
  line.SetText("my own words");
  Window().input->SendMsg();
  EXPECT_TRUE(said.empty());
  Window().input->SendPreDefineChat("Well played");
  EXPECT_THAT(said, testing::ElementsAre("Well played"));
}

TEST_F(ChatTest, AClansHeadKeepsToReadyPhrasesToo) {
  manager.configs.chatConfigs = {
      {.chatConfigType = ChatConfigType::Clans, .chatVisibility = ChatVisibility::PreDefine, .needVip = false}};
  Window().chatType = ChatType::clan;
  Window().keepsOrder = true;
  EXPECT_TRUE(ChatObstacle::Find(Window(), false));
  Preferences::SetString("client_id", "boss");
  EXPECT_FALSE(ChatObstacle::Find(Window(), false)) << "moderators are free everywhere";
}

TEST_F(ChatTest, WithoutMembershipPlayersAnswerAtLeastTheirOwnLevel) {
  // needVip is left at its default here, unlike in the tests that switch it off, so a player
  // without membership can't begin an answer in the public tab.
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Public, .minLevel = 0},
                                 {.chatConfigType = ChatConfigType::Tiers}};
  Hear(Said("1", "sara", "hello", {}, "tier"));
  Hear(Said("2", "sara", "hello"));
  Window().OnTapped(*Window().Find("2"));
  EXPECT_FALSE(Window().input->reply);
  Window().OnClickOpenLevelChat();
  // An obstacle still stands in the level tab, and yet an answer can be begun there: the two are
  // decided separately.
  EXPECT_TRUE(ChatObstacle::Find(Window(), false));
  Window().OnTapped(*Window().Find("1"));
  EXPECT_TRUE(Window().input->reply);
}

TEST_F(ChatTest, WordsForOneStayInThePrivateTab) {
  InputField& line = *Window().GetObject().FindBelow<InputField>();
  Window().OnClickOpenPrivateChatsPanel();
  line.SetText("between us");
  // A running recording is also something begun for one person, so leaving the private tab has to
  // close it along with the text.
  Window().input->StartRecording();
  Window().OnClickOpenPublicChatsPanel();
  EXPECT_EQ(line.Text(), "");
  EXPECT_FALSE(Window().GetObject().FindBelow<MicrophoneRecorder>()->GetObject().IsActive());
  line.SetText("for all");
  Window().OnClickOpenLevelChat();
  EXPECT_EQ(line.Text(), "for all");
}

TEST_F(ChatTest, WhatWasBegunForOneWaitsForThem) {
  Preferences::SetString("client_id", "boss");
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Private, .needVip = false}};
  InputField& line = *Window().GetObject().FindBelow<InputField>();
  Window().OnClickOpenPrivateChatsPanel();
  const auto answer = [&](const char* id) {
    MessageData message;
    message.senderId = id;
    Window().actions->Open(message);
    Window().actions->PrivateChat();
  };
  answer("sara");
  line.SetText("between us");
  answer("farhad");
  // Farhad gets an empty line. The text for Sara is kept for her and comes back below, even after
  // a visit to the public tab.
  EXPECT_EQ(line.Text(), "");
  Window().OnClickOpenPublicChatsPanel();
  Window().OnClickOpenPrivateChatsPanel();
  answer("sara");
  EXPECT_EQ(line.Text(), "between us");
  // While the player is writing an answer to a message, they can send a ready-made phrase as the answer instead. What
  // they have typed until then is kept for later.
  Window().input->publish = [](const std::string&, const chat::Properties&) {};
  Window().input->SendPreDefineChat("hello");
  EXPECT_EQ(line.Text(), "");
  answer("sara");
  EXPECT_EQ(line.Text(), "between us");
  Window().input->StartRecording();
  // A recording for Sara is running, so the change to Farhad must be refused, or her recording
  // would be meant for him.
  answer("farhad");
  ASSERT_TRUE(Window().input->reply);
  EXPECT_EQ(Window().input->reply->senderId, "sara");
}

TEST_F(ChatTest, AVoiceThatCantBeSentYetIsKept) {
  Window().input->StartRecording();
  // Nothing has been put in place of publish and there is no link, so sending fails, and the
  // recording must not be lost with it.
  Window().input->SendVoiceChat();
  EXPECT_TRUE(Window().GetObject().FindBelow<MicrophoneRecorder>()->IsShown()) << "there is no link";
}

TEST_F(ChatTest, ARecorderToBeHeldListensWhileItsRedKeyIsDown) {
  Window().input->StartRecording();
  MicrophoneRecorder& recorder = *Window().GetObject().FindBelow<MicrophoneRecorder>();
  RecordKey& key = *recorder.GetObject().FindBelow<RecordKey>();
  // The recording that StartRecording began is stopped first, so that the next one can only come
  // from the key.
  recorder.StopRecording();
  recorder.holdToRecord = true;
  key.OnPress({});
  EXPECT_TRUE(recorder.IsRecording());
  key.OnRelease({});
  // The tap after the release belongs to the same press and must not start a new recording.
  key.OnTap({});
  EXPECT_FALSE(recorder.IsRecording());
}

TEST_F(ChatTest, PinsComeFromModeratorsAndStayUntilTheyAreTaken) {
  PinHelper& pins = *Window().pinHelper;
  const std::string pin = PinData::Make(PinType::Text, {{"message", "Friday at nine"}}).Write();
  Hear(Said("1", "sara", "pin", {{"pin_payload", pin}, {"reply", "True"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
  // The same pin is ordered twice under different message ids; the second takes the place of the
  // first, so only one child is left.
  for (const char* id : {"2", "3"}) Hear(Said(id, "boss", "pin", {{"pin_payload", pin}, {"reply", "True"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::Text);
  EXPECT_EQ(pins.GetObject().Child(0).Children().size(), 1u);
  // unpin_type names the kind of pin by its number; 1 takes the text pin off.
  Hear(Said("4", "boss", "unpin", {{"unpin_type", "1"}, {"reply", "False"}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
  // `SetAll` replaces all pinned messages. It is used after a lost connection, because moderators may have changed them
  // in the meantime.
  pins.SetPinData(PinData::Read(pin));
  pins.SetAll({PinData::Make(PinType::Vote, {{"title", "Well?"}})});
  EXPECT_EQ(pins.GetLastPinType(), PinType::Vote);
  pins.SetAll({});
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
}

TEST_F(ChatTest, GamesAndOffersArePinnedOnlyWhenTheyCanBeShown) {
  PinHelper& pins = *Window().pinHelper;
  // Builds the pin of a live game with the given number of players. Three are too few for it to be
  // shown, four are enough.
  const auto game = [](int seats) {
    Json players = Json::List();
    for (int i = 0; i < seats; ++i) {
      players.Add(Json::Parse(models::ToString(models::RoomOnlinePlayer{.name = "Sara"})));
    }
    return PinData::Make(PinType::LiveGame, {{"players", players}, {"id", "room"}, {"game_mode", "Sahand"}});
  };
  pins.SetPinData(game(3));
  EXPECT_EQ(pins.GetLastPinType(), PinType::None);
  Run(0.1);
  pins.SetPinData(game(4));
  EXPECT_EQ(pins.GetLastPinType(), PinType::LiveGame);
  struct Table final : TableDoor {
    std::string watched;
    bool Watch(const std::string& room, const std::string& map) override { return watched = room + map, true; }
  } table;
  // The door is a global pointer to a local object, so it is cleared again before the object ends.
  // The same goes for the shop below.
  TableDoor::instance = &table;
  pins.GetObject().FindBelow<LiveGamePin>()->Act();
  EXPECT_EQ(table.watched, "roomSahand");
  TableDoor::instance = nullptr;

  const PinData offer =
      PinData::Make(PinType::VelorOfferFive, {{"title", "Backs_پشت‌ها"}, {"info", "Two_دو تا"}});
  pins.SetPinData(offer);
  // There is no shop yet, so the offer is refused and the game stays the last pin.
  EXPECT_EQ(pins.GetLastPinType(), PinType::LiveGame);
  struct Shop final : ShopDoor {
    std::optional<Offer> SpecialOffer() const override { return Offer(); }
  } shop;
  ShopDoor::instance = &shop;
  // A title in only one language with an empty text is refused, although the shop now has an
  // offer.
  pins.SetPinData(PinData::Make(PinType::VelorOfferThree, {{"title", "only English"}, {"info", ""}}));
  EXPECT_EQ(pins.GetLastPinType(), PinType::LiveGame);
  pins.SetPinData(offer);
  EXPECT_EQ(pins.GetLastPinType(), PinType::VelorOfferFive);
  ShopDoor::instance = nullptr;
}

TEST_F(ChatTest, AnInvitationThatCantBeReadHarmsNobody) {
  struct Table final : TableDoor {
  } table;
  TableDoor::instance = &table;
  // The door exists, so only the payload can be at fault: empty, cut short, a list, null, or a
  // name that isn't known.
  for (const char* payload : {"", "{", "[1]", "null", R"({"3": "Nowhere"})"}) {
    const MsgProperty link =
        MsgProperty::Read({{"dozuriz_message_type", "RoomId"}, {"dozuriz_message_payload", payload}});
    EXPECT_EQ(ChatActions::LinkText(link), "Message not supported") << payload;
    EXPECT_FALSE(ChatActions::LeadsSomewhere(link)) << payload;
  }
  // A link in a chat message can only open web pages, and no programs or files.
  std::string opened;
  // Addresses go into a local string and no browser is opened. The function is taken away at the
  // end of the test, before the string ends.
  Application::addressOpener = [&](const std::string& address) { opened = address; };
  Window().actions->FollowLink(
      MsgProperty::Read({{"dozuriz_message_type", "Url"}, {"dozuriz_message_payload", "file:///etc/passwd"}}));
  EXPECT_EQ(opened, "");
  Window().actions->FollowLink(
      MsgProperty::Read({{"dozuriz_message_type", "Url"}, {"dozuriz_message_payload", "https://veloria.example"}}));
  EXPECT_EQ(opened, "https://veloria.example");
  // A button in a message opens another part of the game only if that part has registered for it.
  using Kind = models::DozuRizMessageType;
  EXPECT_FALSE(DozuRizUtil::WayOf(Kind::Shop, R"({"1": 0, "2": 3})")) << "there is no shop";
  // Static, because the member functions of a local struct can't use the automatic variables
  // around it.
  static std::string way;
  struct Shop final : ShopDoor {
    void Open(int tab, int place) override { way = std::to_string(tab) + "/" + std::to_string(place); }
  } shop;
  struct Cinema final : CinemaDoor {
    void OpenContent(int film) override { way = std::to_string(film); }
  } cinema;
  ShopDoor::instance = &shop;
  CinemaDoor::instance = &cinema;
  // The shop needs both numbers, so 4 alone leads nowhere. For a film "17" is accepted as text,
  // but "1a" isn't. News goes through the same door as the cinema, and Message leads nowhere.
  const std::tuple<Kind, const char*, const char*> ways[] = {
      {Kind::Shop, R"({"1": 0, "2": 3})", "0/3"}, {Kind::Shop, R"({"1": 4})", ""},
      {Kind::Cinema, R"({"1": "17"})", "17"},     {Kind::Cinema, R"({"1": "1a"})", ""},
      {Kind::News, R"({"1": 8})", "8"},           {Kind::Message, R"({"1": 8})", ""}};
  for (const auto& [kind, payload, expected] : ways) {
    way.clear();
    if (const auto go = DozuRizUtil::WayOf(kind, payload)) go();
    EXPECT_EQ(way, expected) << payload;
  }
  ShopDoor::instance = nullptr;
  // A web address in a message isn't opened by itself, but the reader can tap it.
  for (const auto& [words, address] : {std::pair("see https://a.example/x?y=1 now", "https://a.example/x?y=1"),
                                       std::pair("look at cinema://17 once", "17"), std::pair("cinema://1a", "none"),
                                       std::pair("file:///etc/passwd", "none")}) {
    // Both start as "none", so the check can tell which way was taken: the cinema writes way, the
    // browser writes opened.
    opened = way = "none";
    Window().actions->Open(MessageData(Said("9", "sara", words)));
    if (Window().actions->GetObject().Find("linkButton")->IsActive()) Window().actions->OpenAddress();
    EXPECT_EQ(way == "none" ? opened : way, address);
  }
  Application::addressOpener = nullptr;
  CinemaDoor::instance = nullptr;
  TableDoor::instance = nullptr;
}

TEST_F(ChatTest, ForbiddenWordsAndTooManyMessagesAreHeldBack) {
  EXPECT_TRUE(manager.IsChatOk("you play well"));
  EXPECT_FALSE(manager.IsChatOk("you i d i o t"));
  // Five messages in a row are let through; the sixth is refused and starts a pause, which is over
  // after 11 seconds.
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(manager.CountMessage());
  EXPECT_FALSE(manager.CountMessage());
  EXPECT_GT(manager.SecondsOfPause(), 0);
  Run(11);
  EXPECT_EQ(manager.SecondsOfPause(), 0);
  EXPECT_TRUE(manager.CountMessage());
}

TEST_F(ChatTest, AVoiceIsHeardWithoutEffectsButNotByTheMicrophone) {
  using State = VoicePlayer::State;
  std::vector<float> samples(Microphone::rate);
  // A tone of full strength for one second, far louder than the music below, which stays at a
  // level of 0.1.
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = std::sin(static_cast<float>(i) * 0.1f);
  VoicePlayer& voices = *VoicePlayer::instance;
  voices.Keep("voice", AudioUtil::ToMp3Data(samples, 1, Microphone::rate, 48));
  ASSERT_TRUE(StepUntil([] { return !OutsideWork::IsAwaited(); }));
  EXPECT_EQ(voices.StateOf("voice"), State::Ready);

  // Effects are turned down to -80 decibels. A mix above 0.1 can then come neither from them nor
  // from the music alone, so the voice must be in it.
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, -80);
  AudioSource& music = AudioManager::instance->mainMusicAudioSource();
  music.clip = SoundClip::FromSamples(std::vector<float>(SoundClip::rate, 0.1f), 1, SoundClip::rate);
  music.Play();
  voices.Play("voice");
  std::vector<float> heard(Microphone::rate);
  Mixer::Get().Mix(heard);
  EXPECT_EQ(music.Position(), 0) << "the music rests";
  EXPECT_GT(std::ranges::max(heard), 0.1f);
  // Without an audio driver the recording can't start, so the voice goes on. With the dummy driver
  // it starts, and the voice stops so that the microphone doesn't pick it up.
  setenv("SDL_AUDIODRIVER", "none", 1);
  Window().input->StartRecording();
  EXPECT_EQ(voices.StateOf("voice"), State::Playing) << "there is no microphone";
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Window().input->StartRecording();
  EXPECT_EQ(voices.StateOf("voice"), State::Ready);
  Mixer::Get().Mix(heard);
  EXPECT_GT(music.Position(), 0);
}

TEST_F(ChatTest, WhatIsSaidInAVoiceRoomIsNotCounted) {
  manager.configs.chatConfigs = {{.chatConfigType = ChatConfigType::Public, .minLevel = 0, .needVip = false}};
  int said = 0;
  Window().input->publish = [&](const std::string&, const chat::Properties&) { ++said; };
  // CountMessage lets five through, so nine phrases would start a pause if they were counted
  // anywhere on this way.
  for (int i = 0; i < 9; ++i) Window().input->SendPreDefineChat("hello");
  EXPECT_EQ(said, 9);
  EXPECT_EQ(manager.SecondsOfPause(), 0);
}

TEST_F(ChatTest, PacksAreBoughtOnceAndKeptByTheirIds) {
  StickerHelper& stickers = *StickerHelper::instance;
  stickers.Init();
  // Asks for the packs anew each time, because a copy taken before the purchase wouldn't show that
  // the pack is bought.
  const auto pack = [&](int id) {
    const std::vector<ChatPack> packs = stickers.Packs();
    return *std::ranges::find(packs, id, &ChatPack::id);
  };
  // The player owns a sticker pack, number 999, that is no longer in the shop.
  Preferences::SetString("shop_info", R"({"AS": 7, "SPB": [999]})");
  Balances::SetCoin(pack(1).price);
  for (int i = 0; i < 2; ++i) {
    stickers.Buy(pack(1));
    // Only the first round is confirmed. In the second the pack is owned already, and the coins
    // must stay at 0.
    if (i == 0) PopupManager::instance->OnSubmit(true);
  }
  EXPECT_EQ(Balances::Coin(), 0);
  EXPECT_TRUE(pack(1).isBought);
  // The old entries AS and 999 survive, although 999 has no pack in the shop, and the new id is
  // added at the end.
  EXPECT_EQ(Preferences::GetString("shop_info"), R"({"AS":7,"SPB":[999,1]})");
}

TEST_F(ChatTest, RarePacksComeOnlyAsGifts) {
  StickerHelper& stickers = *StickerHelper::instance;
  stickers.Init();
  std::vector<AssetBundlePack::StickerPack>& all = Catalogues::Get().stickerPacks;
  FindBy(all, &AssetBundlePack::StickerPack::id, 1)->stickerType = AssetBundlePack::StickerType::rare;
  const std::vector<ChatPack> packs = stickers.Packs();
  const ChatPack rare = *std::ranges::find(packs, 1, &ChatPack::id);
  // There are enough coins and the popup is confirmed, so only the rarity can stop the purchase. A
  // gift is saved by SaveBoughtItem, which doesn't look at the rarity.
  Balances::SetCoin(rare.price);
  stickers.Buy(rare);
  PopupManager::instance->OnSubmit(true);
  EXPECT_FALSE(stickers.IsBought(1));
  stickers.SaveBoughtItem(1);
  EXPECT_TRUE(stickers.IsBought(1));
}

TEST_F(ChatTest, TicketsOfAnAuctionBuyNothingElse) {
  StickerHelper& stickers = *StickerHelper::instance;
  // 60 of the 100 tickets are held for an auction, so 40 are free: a price of 50 is refused and
  // leaves 100, and a price of 30 leaves 70.
  Economy::SetTicketBlock(60);
  for (const auto& [price, left] : {std::pair(50, 100), std::pair(30, 70)}) {
    Balances::SetTicket(100);
    stickers.Buy({.id = 500 + price, .price = price, .payment = PackPayment::Ticket});
    PopupManager::instance->OnSubmit(true);
    EXPECT_EQ(Balances::Ticket(), left);
    EXPECT_EQ(stickers.IsBought(500 + price), left < 100);
  }
}

TEST_F(ChatTest, OldMessagesGoUnlessTheyAreRead) {
  std::vector<MessageData> history;
  for (int i = 0; i < 9999; ++i) history.emplace_back(Said(std::to_string(i), "sara", "hello"));
  Window().ReceiveHistory(GlobalChatType::Public, std::move(history));
  ChatList& list = *Window().GetObject().FindBelow<ChatList>();
  // The reader is near the start of the list, among the oldest messages, so nothing is dropped:
  // 9999 + 3 = 10002.
  list.List().Reload(0.05f);
  Run(0.1);
  for (const char* id : {"a", "b", "c"}) Hear(Said(id, "omid", "new"));
  EXPECT_EQ(list.GetData().size(), 10002u);
  list.List().Reload(0.5f);
  Run(0.1);
  const int seen = list.List().Cells().front()->dataIndex;
  // The reader is now in the middle, so the oldest 1000 may go: 10002 + 1 - 1000 = 9003.
  Hear(Said("d", "omid", "new"));
  EXPECT_EQ(list.GetData().size(), 9003u);
  // The same message stays in view, and its index is 1000 lower because that many went before it.
  EXPECT_EQ(list.List().Cells().front()->dataIndex, seen - 1000);
}

TEST_F(ChatTest, AContentPackMayRedrawShippedStickersAndSayWhatTheyMean) {
  std::vector<AssetBundlePack::StickerPack>& all = Catalogues::Get().stickerPacks;
  const Picture star = Picture::Named("icons/star");
  all = {{.id = 0, .stickerItems = {{.id = 1, .sprite = star, .emoji = "🌷"}}}};
  // Init runs after the catalogue is replaced, so that it works with the new pack.
  StickerHelper::instance->Init();
  EXPECT_EQ(StickerHelper::instance->GetSticker(0, 1), star);
  EXPECT_TRUE(all[0].bought) << "everybody has these";
  const auto quote = [](const char* item) {
    return MessageData(Said("1", "sara", "sticker", {{"sticker_pack_id", "0"}, {"sticker_item_id", item}})).Quote();
  };
  EXPECT_EQ(quote("1"), "🌷");
  // The pack has no item 2, so a general word is quoted instead of an emoji.
  EXPECT_EQ(quote("2"), "Sticker");
}

TEST_F(ChatTest, AStickerLeadsToItsPack) {
  StickerHelper::instance->Init();
  Hear(Said("1", "sara", "sticker", {{"sticker_pack_id", "2"}, {"sticker_item_id", "1"}}));
  Window().GetObject().FindBelow<ChatList>()->List().Cells().front()->GetObject().Get<ChatObject>().GoToSticker();
  Run(0.5);
  const auto cells = Window().GetObject().FindBelow<PackPicker>()->List().Cells();
  EXPECT_TRUE(std::ranges::any_of(
      cells, [](ListCell* cell) { return cell->GetObject().FindBelow<Translation>()->en == "A glass of tea"; }));
}

TEST_F(ChatTest, AStickerShowsWhatItAnswers) {
  Hear(Said(
      "1", "sara", "sticker",
      {{"sticker_pack_id", "0"}, {"sticker_item_id", "1"}, {"reply", "True"}, {"r_name", "omid"}, {"r_msg", "hi"}}));
  const ChatObject& cell =
      Window().GetObject().FindBelow<ChatList>()->List().Cells().front()->GetObject().Get<ChatObject>();
  EXPECT_TRUE(cell.replied->IsShown());
  EXPECT_EQ(cell.nickNameReplayed->text, "omid");
}

TEST_F(ChatTest, PacksComeOneAfterTheOther) {
  using Pack = AssetBundlePack::StickerPack;
  StickerHelper& stickers = *StickerHelper::instance;
  std::vector<Pack>& all = Catalogues::Get().stickerPacks;
  all.clear();
  // Puts a pack with one sticker where downloads are kept, or a file that can't be read, so that
  // Fetch finds it on the disk.
  const auto save = [](int id, bool isDamaged) {
    packs::PackFile file{
        .record = Json::Record{
            {"stickerPacks",
             Json::List{Json::Record{{"id", id},
                                     {"contentType", "Bundle"},
                                     {"stickerItems", Json::List{Json::Record{{"id", 1}, {"sprite", "a.svg"}}}}}}}}};
    file.files["a.svg"] = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"/>)";
    std::filesystem::create_directories(std::filesystem::path(AssetBundleConst::StickerFile(id)).parent_path());
    std::ofstream(AssetBundleConst::StickerFile(id)) << (isDamaged ? "damaged" : file.Write());
  };
  for (const int id : {201, 202, 203}) {
    all.push_back({.id = id, .baseUrl = "http://localhost", .contentType = AssetBundlePack::StickerContentType::URL});
    save(id, id == 202);
  }
  std::vector<int> come;
  // While the listeners are called, the progress must still be there but the pack no longer on its
  // way, so that a listener which reads the stickers gets them.
  const auto listener = stickers.changed.Add([&](int id) {
    come.push_back(id);
    EXPECT_EQ(stickers.ProgressOf(id).has_value(), true);
    EXPECT_FALSE(stickers.IsOnItsWay(id)) << "its stickers would stay hidden";
  });
  // The three are asked for at once, 203 even twice. It has no progress while it waits for the
  // ones before it, and the second request must not announce it again.
  for (const int id : {201, 202, 203}) stickers.Fetch(id, true);
  stickers.Fetch(203, true);
  EXPECT_FALSE(stickers.ProgressOf(203));
  // The game loads the stickers' files on another thread, so the test has to wait for them.
  StepUntil([&] { return come.size() == 2; }, 0.05);
  // 202 is damaged: it isn't announced, and it doesn't hold up 203 behind it.
  EXPECT_THAT(come, testing::ElementsAre(201, 203));
  EXPECT_EQ(stickers.Packs().front().items.size(), 1u);
  EXPECT_FALSE(AssetBundleStorageHelper::IsStickerPackDownloaded(202)) << "it can be fetched anew";

  // The sticker pack was damaged. A view that already shows one of its stickers gets the right picture as soon as the
  // pack has been downloaded again, even if one more attempt fails before.
  stickers.changed.Remove(listener);
  // The pack can't be read yet, so this is the picture shown meanwhile; its name is kept to notice
  // the change later.
  Picture seen = stickers.GetSticker(202, 1);
  const std::string standIn = seen.Name();
  // Acts as the view and asks for the picture again at each announcement. The earlier listener is
  // gone, since its checks belong to the first part.
  stickers.changed.Add([&](int) { seen = stickers.GetSticker(202, 1); });
  std::atomic<bool> isLate = false;
  ScriptedServer slow([&](const ScriptedServer::Received&, ScriptedServer::Line& line) {
    while (!isLate) line.Wait(2);
    line.Answer(404, "");
  });
  FindBy(all, &Pack::id, 202)->baseUrl = slow.Url("");
  stickers.Fetch(202, true);
  // The server holds its answer back for 11 seconds of the scene's time and then answers 404, so
  // this attempt fails.
  Run(11);
  isLate = true;
  ASSERT_TRUE(StepUntil([&] { return !stickers.ProgressOf(202); }));
  // The good file is saved only after the failed attempt, and the test doesn't call Fetch again:
  // the picture has to change without that.
  save(202, false);
  EXPECT_TRUE(StepUntil([&] { return seen.Name() != standIn; }, 0.05));
}

TEST_F(ChatTest, WhatIsUsedMostComesFirst) {
  StickerHelper& stickers = *StickerHelper::instance;
  EXPECT_TRUE(stickers.GetFavoritePack().items.empty());
  const Picture picture = Picture::Named("missing/sticker");
  AssetBundlePack::StickerPack pack{.id = 7};
  for (int id = 1; id <= 25; ++id) pack.stickerItems.push_back({.id = id, .packId = 7, .sprite = picture});
  Catalogues::Get().stickerPacks = {pack};
  stickers.AddToFavorite({.packId = 8, .id = 1});  // the player has used a sticker from a pack that no longer exists
  for (int id = 1; id <= 25; ++id) stickers.AddToFavorite({.packId = 7, .id = id});
  // Sticker 25 now has two uses and goes to the front. The others have one each and keep the order
  // in which they were used, so 1 is second and 19 is the last of 20. The sticker of pack 8 was
  // used first but takes no place.
  stickers.AddToFavorite({.packId = 7, .id = 25});
  const std::vector<ChatPackItem> favorites = stickers.GetFavoritePack().items;
  EXPECT_EQ(favorites.size(), 20u);
  EXPECT_EQ(favorites[0].id, 25);
  EXPECT_EQ(favorites[1].id, 1);
  EXPECT_EQ(favorites[19].id, 19);
}

}  // namespace

}  // namespace veloria
