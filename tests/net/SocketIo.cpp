#include <gmock/gmock.h>

#include "Fixture.h"
#include "base/Encoding.h"
#include "net/socketio/Server.h"
#include "net/socketio/StickyConnection.h"
#include "net/transport/WebSocketLink.h"

namespace veloria {
extern std::atomic<long> asleep;  // for how many seconds the computer has slept, as the tests pretend
}
using namespace veloria;
using namespace veloria::net;
using testing::ElementsAre;

namespace {

// Tests of a session with the server that continues after a lost connection. The test's server greets each client and
// writes down what it sends; the tests themselves decide on the answers.
class StickyConnectionTest : public testing::Test, public socketio::ServerHandler {
 protected:
  void SetUp() override {
    loop.Run([&] {
      server = std::make_unique<socketio::Server>(
          loop, socketio::ServerOptions{.pingInterval = std::chrono::milliseconds(50), .mostClients = 3}, *this);
    });
    sticky = std::make_unique<StickyConnection>(queue, "127.0.0.1", server->Port());
    sticky->OnConnectedToServer = [&] { ++begun; };
    sticky->OnDisconnected = [&](StickyConnection::DisconnectMode mode) { ends.push_back(mode); };
    sticky->OnReceivedPacket = [&](const Json&, const std::string& act) { acts.push_back(act); };
    sticky->Connect();
    ASSERT_TRUE(Hears(1));
    ASSERT_THAT(Take(), ElementsAre("Begin"));
  }
  void TearDown() override {
    sticky.reset();
    loop.Run([&] { server.reset(); });
  }

  void OnConnect(socketio::Socket& socket) override {
    client = &socket;
    socket.Emit({"ConnectedToServer", {}});
  }
  void OnEvent(socketio::Socket&, const socketio::Event& event) override {
    std::scoped_lock lock(mutex);
    heard.push_back(event.name + (event.data.IsNull() ? "" : event.data.Write()));
  }
  void OnDisconnect(socketio::Socket& socket) override {
    if (client == &socket) client = nullptr;
  }

  void Answer(const char* name, const char* data) {
    loop.Run([&] { client->Emit({name, Json::Parse(data)}); });
  }
  void Cut() {
    loop.Run([&] { client->Close("cut by the test"); });
  }
  bool Hears(std::size_t count) {
    return PumpUntil(queue, [&] {
      std::scoped_lock lock(mutex);
      return heard.size() >= count;
    });
  }
  std::vector<std::string> Take() {
    std::scoped_lock lock(mutex);
    return std::exchange(heard, {});
  }
  static std::string Packet(int number, const char* body) {
    return "OnReceivedPacket{\"PacketNumber\":" + std::to_string(number) + ",\"Data\":\"" + EncodeBase64(body) + "\"}";
  }

  MainThreadQueue queue;
  Loop loop;
  std::unique_ptr<socketio::Server> server;
  std::unique_ptr<StickyConnection> sticky;
  // The server's connection to the client; only the thread that runs the server may use it.
  socketio::Socket* client = nullptr;
  std::mutex mutex;
  std::vector<std::string> heard;
  int begun = 0;
  std::vector<StickyConnection::DisconnectMode> ends;
  std::vector<std::string> acts;
};

TEST_F(StickyConnectionTest, SaysAgainWhatWasNotConfirmed) {
  Answer("Begin", R"({"StickyConnectionId":"s1"})");
  for (const char* act : {"a", "b", "c"}) sticky->SendPacket(Json::Record{{"act", act}});
  ASSERT_TRUE(Hears(3));
  Take();
  // The server confirms one packet and answers another one. When the client has got the answer, it has got the
  // confirmation, too, because that was sent first.
  Answer("OnDeliveryPacket", R"({"PacketNumber":"2"})");
  Answer("OnReceivedPacket", R"({"PacketId":7,"Data":{"act":"Loggedin"}})");
  ASSERT_TRUE(Hears(1));
  EXPECT_THAT(Take(), ElementsAre(R"(OnDeliveryPacket{"PacketId":"7"})"));
  EXPECT_THAT(acts, ElementsAre("Loggedin"));
  sticky->StartKeepAlive();

  Cut();
  ASSERT_TRUE(Hears(1));
  EXPECT_THAT(Take(), ElementsAre(R"(Resume{"StickyConnectionId":"s1"})"));
  Answer("OnResume", R"({"result":"Success"})");
  ASSERT_TRUE(Hears(2));
  EXPECT_THAT(Take(), ElementsAre(Packet(1, R"({"act":"a"})"), Packet(3, R"({"act":"c"})")));

  Answer("OnResume", R"({"result":"UnSuccess"})");
  ASSERT_TRUE(PumpUntil(queue, [&] { return !ends.empty(); }));
  EXPECT_THAT(ends, ElementsAre(StickyConnection::DisconnectMode::ServerDisconnect));
  EXPECT_FALSE(sticky->ConnectedToServer());
  EXPECT_EQ(begun, 1);
}

TEST_F(StickyConnectionTest, TakesANewLinkAfterASleep) {
  sticky->StartKeepAlive();
  asleep += 60;
  sticky->Update(0.1f, 0.1f);
  ASSERT_TRUE(Hears(1));
  EXPECT_THAT(Take(), ElementsAre(R"(Resume{"StickyConnectionId":""})"));
}

TEST_F(StickyConnectionTest, BeginsAnewBeforeTheLogin) {
  Cut();
  ASSERT_TRUE(Hears(1));
  EXPECT_THAT(Take(), ElementsAre("Begin"));
  EXPECT_EQ(begun, 2);
}

TEST_F(StickyConnectionTest, ConfirmsWhatHasANumber) {
  Answer("OnReceivedPacket", R"({"Data":{"act":"nameless"}})");
  Answer("OnReceivedPacket", R"({"PacketId":"1","Data":"{garbage"})");
  Answer("OnReceivedPacket", R"({"PacketId":"2","Data":"{\"act\":\"fine\"}"})");
  ASSERT_TRUE(Hears(2));
  EXPECT_THAT(Take(), ElementsAre(R"(OnDeliveryPacket{"PacketId":"1"})", R"(OnDeliveryPacket{"PacketId":"2"})"));
  EXPECT_THAT(acts, ElementsAre("fine"));
}

TEST_F(StickyConnectionTest, GivesASilentServerUp) {
  sticky->StartKeepAlive();
  sticky->Update(0.1f, 0.1f);
  ASSERT_TRUE(Hears(1));
  EXPECT_THAT(Take(), ElementsAre("KeepAlive.Req"));
  sticky->Update(0.6f, 0.6f);
  const float ping = sticky->Ping();
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  sticky->Update(0.6f, 0.6f);
  EXPECT_GT(sticky->Ping(), ping);

  EXPECT_FALSE(sticky->IsLowConnection());
  sticky->Update(3, 0);
  EXPECT_TRUE(sticky->IsLowConnection());
  Answer("KeepAlive.Res", "null");
  ASSERT_TRUE(PumpUntil(queue, [&] { return !sticky->IsLowConnection(); }));

  const auto now = std::chrono::system_clock::now();
  sticky->Pause(now);
  sticky->Resume(now + std::chrono::seconds(31));
  EXPECT_THAT(ends, ElementsAre());
  sticky->Update(0.01f, 0.01f);
  EXPECT_THAT(ends, ElementsAre(StickyConnection::DisconnectMode::LowConnection));
}

// A client that sends some messages to the server, and then nothing more.
class RudeClient final : public LinkOwner {
 public:
  RudeClient(std::uint16_t port, std::vector<std::string> words) : words_(std::move(words)) {
    const LinkTarget target{.protocol = ConnectionProtocol::WebSocket, .host = "127.0.0.1", .port = port};
    loop_.Run(
        [&] { link_ = OpenWebSocketLink(loop_, target, *this, {"/socket.io/?EIO=4&transport=websocket", true}); });
  }
  ~RudeClient() {
    loop_.Run([this] { link_->Close(); });
  }
  std::atomic<bool> isClosed = false;

 private:
  void OnLinkOpened() override {
    for (const std::string& word : words_) {
      link_->Send({reinterpret_cast<const std::uint8_t*>(word.data()), word.size()}, SendType::Reliable);
    }
  }
  void OnLinkMessage(std::span<const std::uint8_t>) override {}
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string&, bool) override { isClosed = true; }

  const std::vector<std::string> words_;
  Loop loop_;
  std::shared_ptr<Link> link_;
};

TEST_F(StickyConnectionTest, SharesItsServerWithStrangers) {
  socketio::Socket* friendly = nullptr;
  loop.Run([&] { friendly = client; });
  for (const char* garbage : {"42{", "42", "42[]", "42[7]", "42/admin,[\"Begin\"]", "41"}) {
    RudeClient stranger(server->Port(), {"40", garbage});
    EXPECT_TRUE(PumpUntil(queue, [&] { return stranger.isClosed.load(); })) << garbage;
  }
  RudeClient flood(server->Port(), std::vector<std::string>(20'000, "3"));
  EXPECT_TRUE(PumpUntil(queue, [&] { return flood.isClosed.load(); }));
  const RudeClient silent(server->Port(), {}), later(server->Port(), {}), last(server->Port(), {});
  EXPECT_TRUE(PumpUntil(queue, [&] { return silent.isClosed.load(); })) << "nobody else would find a place";
  loop.Run([&] { client = friendly; });
  Answer("OnReceivedPacket", R"({"PacketId":"1","Data":{"act":"still here"}})");
  ASSERT_TRUE(PumpUntil(queue, [&] { return !acts.empty(); }));
  EXPECT_EQ(begun, 1);
}

}  // namespace
