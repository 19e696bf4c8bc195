/*
 * Runs chat clients against a real server in the same process and compares what they are told with
 * expected lines of text. A Talker turns the callbacks of its service into lines in `heard`; a
 * test sends a request, then Await steps the world until the expected line is there and drops it
 * with those before it. Lines must therefore be awaited in the order in which one player hears
 * them, while the two players' lists don't affect each other.
 */
#include "Fixture.h"

namespace veloria {
namespace {

// A player who is connected to the chat server. They write down every message and event that they receive.
class Talker : public chat::IConnectionCallbacks, public chat::IChatCallbacks {
 public:
  Talker() { service.callbacks.AddCallbackTarget(*this); }
  virtual ~Talker() = default;

  void OnConnected() override { heard.Add("connected"); }
  // A channel's stored messages follow its name after colons: "listens to garden:dorood" is one
  // channel with one message.
  void OnSubscribeReceived(const std::vector<chat::SubscribeChannelResult>& results) override {
    std::string line = "listens to";
    for (const auto& result : results) {
      line += " " + result.channelName;
      for (const auto& message : result.channelMessages) line += ":" + message.message;
    }
    heard.Add(line);
  }
  void OnChannelMessageReceived(const chat::ChannelMessage& message) override {
    heard.Add(message.senderId + " in " + message.channelName + ": " + message.message);
    last = message.messageId;
  }
  void OnChannelMessageUpdated(const chat::ChannelMessage& message) override {
    heard.Add(std::string(message.editedAt ? "edited: " : "?") + message.message);
  }
  void OnChannelMessageRemoved(const std::string& channel, const std::string& id) override {
    heard.Add("removed " + id + " in " + channel);
  }
  void OnPrivateMessageReceived(const chat::PrivateMessage& message) override {
    heard.Add(message.senderId + " to " + message.receiverId + ": " + message.message);
  }
  void OnPrivateMessageHistoryReceived(const std::string& other,
                                       const std::vector<chat::PrivateMessage>& messages) override {
    std::string line = "with " + other;
    for (const auto& message : messages) line += " " + message.message;
    heard.Add(line);
  }

  RevavIzodaroChat service;
  Heard heard;
  std::string last;
};

class ChatTest : public RealTimeTest {
 protected:
  void Await(Talker& talker, const std::string& line) {
    SCOPED_TRACE(line);
    StepUntil([&] { return talker.heard.Take(line); });
  }
  Talker shirin, farhad;
};

TEST_F(ChatTest, TwoPlayersTalkAlsoAfterARestart) {
  Connect(shirin.service, "Shirin");
  Connect(farhad.service, "Farhad");
  shirin.service.Subscribe({"garden", "tower"}, 10);
  farhad.service.Subscribe({"garden"}, 10);
  Await(shirin, "listens to garden tower");
  Await(farhad, "listens to garden");
  shirin.service.PublishMessage("garden", "salam", 60, {{{"avatar", "4"}}});
  Await(shirin, "Shirin in garden: salam");
  Await(farhad, "Shirin in garden: salam");
  shirin.service.UpdateChannelMessage("garden", shirin.last, "dorood");
  Await(farhad, "edited: dorood");
  farhad.service.PublishMessage("garden", "bad", 60);
  Await(shirin, "Farhad in garden: bad");
  // Shirin's `last` has moved on from "salam" to "bad", because the Await above made sure that she
  // has heard it.
  farhad.service.RemoveChannelMessage("garden", shirin.last);
  Await(shirin, "removed " + shirin.last + " in garden");
  farhad.service.SendPrivateMessage("Shirin", "hush", 60);
  Await(shirin, "Farhad to Shirin: hush");
  Await(farhad, "Farhad to Shirin: hush");

  shirin.heard.lines.clear();
  services.reset();
  // The client must notice the loss first, or CanChat would still tell of the old connection. The
  // same options then give the new server the old port and data folder, where the edited message
  // is found again.
  StepUntil([&] { return !shirin.service.CanChat(); });
  services = std::make_unique<server::Services>(options);
  Await(shirin, "connected");
  EXPECT_THAT(shirin.service.SubscribedChannels(), testing::ElementsAre("garden", "tower"));
  shirin.service.Subscribe({"garden"}, 10);
  Await(shirin, "listens to garden:dorood");
  // Subscribing again to a channel that came back by itself must not list it twice.
  EXPECT_THAT(shirin.service.SubscribedChannels(), testing::ElementsAre("garden", "tower"));
  shirin.service.GetClientPrivateMessageHistory("Farhad", 5);
  Await(shirin, "with Farhad hush");
}

TEST_F(ChatTest, ComponentsHearWhileTheyAreEnabled) {
  struct Window : RevavIzodaroChatSceneletCallbacks {
    int connections = 0;
    void OnConnected() override { ++connections; }
  };
  Object& object = Object::Create("window");
  const Window& window = object.Add<Window>();
  RevavIzodaroChat& chat = RevavIzodaroChat::Get();
  Connect(chat, "Shirin");
  StepUntil([&] { return window.connections == 1; });
  chat.Disconnect();
  // The second connection is made while the object is inactive, so the count stays at 1.
  object.SetActive(false);
  Connect(chat, "Shirin");
  Step(5);
  EXPECT_EQ(window.connections, 1);
  // The test ends here without closing the connection to the chat, to check that this causes no crash.
}

TEST(ChatMessages, TimesAreReadOrRefused) {
  net::ChannelMessage packet{.createAt = "1700000000000", .editedAt = ""};
  EXPECT_EQ(chat::ChannelMessage(packet).createAt.time_since_epoch().count(), 1700000000000);
  EXPECT_FALSE(chat::ChannelMessage(packet).editedAt);
  // The text decides, not the number: "" means no edit, while "0" is a time.
  packet.editedAt = "0";
  EXPECT_TRUE(chat::ChannelMessage(packet).editedAt);
  packet.createAt = "abc";
  // Braces are needed: with parentheses the statement would declare a new variable called packet
  // and convert nothing.
  EXPECT_THROW(chat::ChannelMessage{packet}, Error);
}

}  // namespace
}  // namespace veloria
