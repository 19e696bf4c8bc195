#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>

#include "Fixture.h"
#include "base/Log.h"

using namespace veloria;
using namespace veloria::net;

namespace {

// A client that knows how to connect to the server, but sends whatever the test wants.
class Stranger final : public LinkOwner {
 public:
  Stranger(const LinkTarget& target, std::vector<Bytes> messages) : messages_(std::move(messages)) {
    loop_.Run([&] { link_ = OpenLink(loop_, target, *this); });
  }
  ~Stranger() {
    loop_.Run([this] { link_->Close(); });
  }

  std::atomic<bool> isClosed = false;

 private:
  void OnLinkOpened() override {
    for (const Bytes& message : messages_) link_->Send(message, SendType::Reliable);
  }
  void OnLinkMessage(std::span<const std::uint8_t>) override {}
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string&, bool) override { isClosed = true; }

  const std::vector<Bytes> messages_;
  Loop loop_;
  std::shared_ptr<Link> link_;
};

Bytes Greeting(const char* id) {
  return Encode(Envelope{.action = OutgoingPacketActions::ConnectWithRemoteConfig,
                         .payload = Encode(ConnectPacket{.appVersion = 1, .clientId = id})});
}

class StrangersTest : public testing::TestWithParam<ConnectionProtocol> {
 protected:
  StrangersTest() {
    log::SetListener([this](log::Level, std::string_view line) {
      std::scoped_lock lock(mutex_);
      (log_ += line) += '\n';
    });
  }
  ~StrangersTest() override { log::SetListener({}); }

  bool IsLogged(const char* text) {
    return PumpUntil(queue, [&] {
      std::scoped_lock lock(mutex_);
      return log_.find(text) != std::string::npos;
    });
  }

  MainThreadQueue queue;

 private:
  std::mutex mutex_;
  std::string log_;
};

TEST_P(StrangersTest, LoseOnlyTheirOwnLinks) {
  const bool isDatagram = GetParam() == ConnectionProtocol::Enet || GetParam() == ConnectionProtocol::Kcp;
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.listen.protocol = GetParam();
  options.listen.isEncrypted = true;
  Server server(loop, options, handler);

  VNRConnection friendly(queue, "any", 1, "127.0.0.1", server.Port(), true, GetParam(), LogType::None);
  std::vector<PlayerState> states;
  friendly.onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) { states.push_back(state); };
  friendly.Init();
  ASSERT_TRUE(PumpUntil(queue, [&] { return friendly.State() == PlayerState::Connected; }));

  struct {
    const char* reason;
    bool isEncrypted;
    std::vector<Bytes> messages;
  } cases[] = {
      {"garbage (MessagePack: cut off)", true, {{0x85, 0xA1}}},
      {"it floods", true, {Greeting("flood")}},
      {"garbage (a frame of another type than the server's)", false, {Greeting("plain")}},
  };
  cases[1].messages.insert(cases[1].messages.end(), 2000, Encode(Envelope{}));
  for (const auto& [reason, isEncrypted, messages] : cases) {
    if (!isEncrypted && !isDatagram) continue;
    const Stranger stranger({GetParam(), "127.0.0.1", server.Port(), isEncrypted}, messages);
    EXPECT_TRUE(IsLogged(reason)) << reason;
    EXPECT_TRUE(PumpUntil(queue, [&] { return stranger.isClosed.load(); })) << reason;
  }
  EXPECT_THAT(states, testing::ElementsAre(PlayerState::Connecting, PlayerState::Connected));
}

// Checks that a client accepts longer messages than it may send itself, because the server describes a room with all
// its properties in one message.
TEST_P(StrangersTest, HearLongerMessagesThanTheyMaySend) {
  struct Talkative final : EchoHandler {
    std::optional<ErrorPacket> OnConnect(Session& session, const ConnectPacket&, RemoteConfigPacket&) override {
      session.Send(OutgoingPacketActions::RoomData, Bytes(100'000));
      return std::nullopt;
    }
  } handler;
  Loop loop;
  ServerOptions options;
  options.listen.protocol = GetParam();
  options.listen.limits.longestMessage = 1000;
  Server server(loop, options, handler);
  VNRConnection connection(queue, "any", 1, "127.0.0.1", server.Port(), false, GetParam(), LogType::None);
  connection.onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) {
    connection.SetIsReady(state == PlayerState::Connected);
  };
  std::size_t longest = 0;
  connection.onPacketReceived = [&](const Envelope& envelope) {
    longest = std::max(longest, envelope.payload->size());
  };
  connection.Init();
  EXPECT_TRUE(PumpUntil(queue, [&] { return longest == 100'000; }));
}

// Checks that an attacker can't block the server by beginning many connections without completing them. Each attempt
// occupies a place for a while, so the attempts from one address only get a few places.
TEST(Greetings, ThatLeadNowhereShutNobodyOut) {
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.listen.protocol = ConnectionProtocol::Enet;
  Server server(loop, options, handler);
  // Builds the first datagram of a connection attempt: the command CONNECT with its fields, of which only the size
  // matters here.
  Bytes greeting(52);
  greeting[0] = 0x8F;
  greeting[1] = 0xFF;
  greeting[4] = 0x82;
  greeting[5] = 0xFF;
  greeting[23] = 2;  // the number of channels that this connection attempt asks for
  const int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
  sockaddr_in place{.sin_family = AF_INET};
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK + 1);
  ASSERT_EQ(bind(socket, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
  place.sin_port = htons(server.Port());
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  for (int i = 0; i < 5000; ++i) {
    std::memcpy(&greeting[44], &i, sizeof i);  // the id of the connection attempt, a new one each time
    sendto(socket, greeting.data(), greeting.size(), 0, reinterpret_cast<sockaddr*>(&place), sizeof place);
    if (i % 100 == 0) loop.Run([] {});
  }
  close(socket);
  MainThreadQueue queue;
  VNRConnection friendly(queue, "any", 1, "127.0.0.1", server.Port(), false, ConnectionProtocol::Enet, LogType::None);
  friendly.Init();
  EXPECT_TRUE(PumpUntil(queue, [&] { return friendly.State() == PlayerState::Connected; }, std::chrono::seconds(3)));
}

TEST(Greetings, WithoutEndAreCutOff) {
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.listen.protocol = ConnectionProtocol::WebSocket;
  Server server(loop, options, handler);
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  const sockaddr_in place{
      .sin_family = AF_INET, .sin_port = htons(server.Port()), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  ASSERT_EQ(connect(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
  std::string text = "GET /vnr HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n5;";
  int sent = 0;
  while (sent < 1000 && send(socket, text.data(), text.size(), MSG_NOSIGNAL) > 0) {
    text.assign(100'000, 'x');
    ++sent;
  }
  close(socket);
  EXPECT_LT(sent, 1000);
}

std::string NameOf(const testing::TestParamInfo<ConnectionProtocol>& info) {
  constexpr const char* names[] = {"", "Tcp", "", "WebSocket", "", "Enet", "Kcp"};
  return names[static_cast<int>(info.param)];
}

INSTANTIATE_TEST_SUITE_P(Transports, StrangersTest,
                         testing::Values(ConnectionProtocol::Tcp, ConnectionProtocol::WebSocket,
                                         ConnectionProtocol::Enet, ConnectionProtocol::Kcp),
                         NameOf);

}  // namespace
