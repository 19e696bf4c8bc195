#include "net/server/Server.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Fixture.h"
#include "base/Log.h"
#include "net/transport/TcpFrames.h"

using namespace veloria;
using namespace veloria::net;

namespace {

// A client that can send any bytes to the server, even if they make no sense.
class PlainSocket {
 public:
  explicit PlainSocket(std::uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(socket_, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
  }
  ~PlainSocket() { close(socket_); }

  void Say(const Bytes& bytes) {
    for (std::size_t sent = 0; sent < bytes.size();) {
      const ssize_t count = send(socket_, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
      if (count <= 0) return;
      sent += count;
    }
  }
  void SayFramed(const Bytes& body) {
    Bytes out;
    AppendFrame(out, body);
    Say(out);
  }
  // Reads what the server sends, and tells whether the server then closes the connection.
  bool IsClosed() {
    timeval longest{.tv_sec = 10};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    char buffer[65536];
    ssize_t count = 1;
    while (count > 0) count = recv(socket_, buffer, sizeof buffer, 0);
    return count == 0 || errno == ECONNRESET;
  }

 private:
  int socket_;
};

Bytes Greeting() {
  return Encode(Envelope{.action = OutgoingPacketActions::ConnectWithRemoteConfig,
                         .payload = Encode(ConnectPacket{.appVersion = 1, .clientId = "stranger"})});
}

TEST(Server, ClosesOnlyTheLinkOfAPeerThatMisbehaves) {
  MainThreadQueue queue;
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.config.pingInterval = 50;
  options.config.peerDefaultTtl = 1000;
  Server server(loop, options, handler);
  std::mutex mutex;
  std::string log;
  log::SetListener([&](log::Level, std::string_view line) {
    std::scoped_lock lock(mutex);
    log += line;
    log += '\n';
  });

  VNRConnection friendly(queue, "any", 1, "127.0.0.1", server.Port(), false, ConnectionProtocol::Tcp, LogType::None);
  std::vector<PlayerState> states;
  friendly.onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) {
    states.push_back(state);
    friendly.SetIsReady(state == PlayerState::Connected);
  };
  friendly.Init();
  ASSERT_TRUE(PumpUntil(queue, [&] { return friendly.State() == PlayerState::Connected; }));

  const auto nested = [] {
    Bytes bytes = {0x81, 0xA1, 'x'};
    bytes.insert(bytes.end(), 100'000, 0x91);
    return bytes;
  }();
  const struct {
    const char* reason;
    std::function<void(PlainSocket&)> act;
  } cases[] = {
      {"bytes was announced", [](PlainSocket& peer) { peer.Say(Bytes(64, 0xFF)); }},
      {"garbage (MessagePack: cut off)", [](PlainSocket& peer) { peer.SayFramed({0x85, 0xA1}); }},
      {"garbage (MessagePack: nested too deeply)", [&](PlainSocket& peer) { peer.SayFramed(nested); }},
      {"no greeting", [](PlainSocket& peer) { peer.SayFramed(Encode(Envelope{})); }},
      {"it floods",
       [](PlainSocket& peer) {
         peer.SayFramed(Greeting());
         Bytes pings;
         for (int i = 0; i < 20'000; ++i) AppendFrame(pings, Encode(Envelope{}));
         peer.Say(pings);
       }},
      // A client that sends half a message, and then nothing more.
      {"silent",
       [](PlainSocket& peer) {
         peer.SayFramed(Greeting());
         peer.Say({200, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3});
       }},
  };
  for (const auto& [reason, act] : cases) {
    PlainSocket peer(server.Port());
    act(peer);
    EXPECT_TRUE(peer.IsClosed()) << reason;
    EXPECT_TRUE(PumpUntil(queue, [&] {
      std::scoped_lock lock(mutex);
      return log.find(reason) != std::string::npos;
    })) << reason;
  }
  log::SetListener({});

  queue.Drain();
  EXPECT_THAT(states, testing::ElementsAre(PlayerState::Connecting, PlayerState::Connected));
  EXPECT_TRUE(PumpUntil(queue, [&] { return handler.disconnects == 2; }));
}

TEST(Server, AFullServerLetsGoWhoIsSilentTheLongest) {
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.mostSessions = 2;
  Server server(loop, options, handler);
  PlainSocket first(server.Port());
  PlainSocket second(server.Port());
  second.SayFramed(Greeting());
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  PlainSocket third(server.Port());
  EXPECT_TRUE(first.IsClosed());
  third.SayFramed(Encode(Envelope{}));
  EXPECT_TRUE(third.IsClosed()) << "it was let in, to be refused";
}

}  // namespace
