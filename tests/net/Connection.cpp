/*
 * Plays clients against servers in one process over TCP, WebSocket, ENet and KCP, and compares
 * what the client's callbacks report, in order. The fixture's Serve and Connect build the two ends
 * from the current Way, EchoHandler answers, and the callbacks fill heard and last. Network events
 * arrive while PumpUntil or Drain empties the queue on the test's thread, so a test sends, pumps
 * and then checks. The later tests build their own ends for refused arguments, failed certificate
 * checks, sleep, ping smoothing and destruction amid traffic.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "Fixture.h"
#include "base/Log.h"
#include "base/Random.h"
#include "net/transport/Certificate.h"
#include "tests/ComputerSleep.h"

using namespace veloria;
using namespace veloria::net;

namespace {

struct Way {
  const char* name;
  ConnectionProtocol protocol;
  // Set only for Enet and Kcp below, since TCP and WebSocket have separate protocol values for
  // encryption.
  bool isEncrypted = false;
};

class ConnectionTest : public testing::TestWithParam<Way> {
 protected:
  // Port 0 lets the system choose a free port, which Port() then tells. Passing that number again
  // puts a new server where a client already looks for the old one.
  std::unique_ptr<Server> Serve(std::uint16_t port) {
    ServerOptions options;
    options.listen.protocol = GetParam().protocol;
    options.listen.isEncrypted = GetParam().isEncrypted;
    options.listen.port = port;
    options.listen.certificate = certificate;
    options.appToken = "token of the game";
    options.config.pingInterval = 100;
    options.config.peerDefaultTtl = 1500;
    return std::make_unique<Server>(loop, options, handler);
  }

  // EchoHandler refuses versions below 1, so 7 gets in and 0 doesn't.
  std::unique_ptr<VNRConnection> Connect(std::uint16_t port, int version = 7) {
    auto connection =
        std::make_unique<VNRConnection>(queue, "token of the game", version, "localhost", port, GetParam().isEncrypted,
                                        GetParam().protocol, LogType::Error, certificate.file);
    // The callback keeps the bare pointer because the local unique_ptr is gone once Connect has
    // returned.
    connection->onPlayerStateChanged = [&, made = connection.get()](PlayerState state, const auto& room, const auto&) {
      heard.push_back("state " + std::to_string(static_cast<int>(state)) + (room ? " " + *room->id : ""));
      if (state == PlayerState::Connected) made->SetIsReady(true);
    };
    connection->onPacketReceived = [&](const Envelope& envelope) {
      heard.push_back("action " + std::to_string(static_cast<int>(envelope.action)));
      last = envelope;
    };
    connection->onNewClientTokenReceived = [&](const Text&) { heard.push_back("token"); };
    connection->SetPlayerId("Shirin");
    // Init comes last, so that the callbacks are in place for the first event, "state 2".
    connection->Init();
    return connection;
  }

  // Any packet with a payload ends the wait, not just the echo. So last is emptied first, and a
  // test has to hear the packets of the handshake before it calls this. A refused send or a
  // timeout gives false.
  bool Echoes(VNRConnection& connection, std::size_t size) {
    const Bytes data(size, 0x5A);
    last = {};
    RoomSendDataRequestPacket request{.roomId = "r", .sendOption = SendOption{}, .rawData = data};
    if (!connection.SendOp(OutgoingPacketActions::RoomSendData, request)) return false;
    if (!PumpUntil(queue, [&] { return last.payload.has_value(); })) return false;
    return Decode<RoomSendDataRequestPacket>(*last.payload)->rawData == data;
  }

  // Serves both ends: the server shows it, and Connect passes its file as the authority, so the
  // client accepts a certificate that vouches for itself.
  const Certificate certificate = OwnCertificate(testing::TempDir() + "veloria-net-certificates");
  MainThreadQueue queue;
  EchoHandler handler;
  Loop loop;
  std::vector<std::string> heard;
  Envelope last;
};

TEST_P(ConnectionTest, ComesBackByItselfWhenTheServerWasGone) {
  auto server = Serve(0);
  const std::uint16_t port = server->Port();
  // The first server still holds the port, so a second one has to fail and name that port in its
  // message.
  EXPECT_THAT([&] { Serve(port); }, testing::ThrowsMessage<Error>(testing::HasSubstr(std::to_string(port))));
  const auto connection = Connect(port);
  // Nothing has been pumped yet, so the client isn't connected and must refuse to send.
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, LeaveRoomRequestPacket{}));
  ASSERT_TRUE(PumpUntil(queue, [&] { return heard.size() == 5; }));
  // The room's name comes from the configuration that OnConnect fills in. OnConnect sends RoomData
  // (action 300) before it returns, yet the client must hear the configuration (action 101) first.
  EXPECT_THAT(heard, testing::ElementsAre("state 2", "token", "state 1 room of Shirin", "action 101", "action 300"));
  EXPECT_TRUE(connection->IsAvailable());
  EXPECT_TRUE(Echoes(*connection, 10));
  // This length no longer fits in one byte, nor the message in one datagram of the usual network
  // size.
  EXPECT_TRUE(Echoes(*connection, 60'000));
  // The ping is -1 until a round trip has been measured, so the lower bound is needed.
  EXPECT_TRUE(PumpUntil(queue, [&] { return connection->GetPing() >= 0 && connection->GetPing() < 50; }));

  heard.clear();
  server.reset();
  // Waits until the client has noticed the loss, so that the next send is tried while no server is
  // there. The "state 2" heard here is the first of the four entries expected below.
  ASSERT_TRUE(PumpUntil(queue, [&] { return !heard.empty(); }));
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, LeaveRoomRequestPacket{}));
  server = Serve(port);
  ASSERT_TRUE(PumpUntil(queue, [&] { return heard.size() == 4; }));
  // After the connection was lost and restored, the game isn't told the player's login token again, because it is still
  // the same.
  EXPECT_THAT(heard, testing::ElementsAre("state 2", "state 1 room of Shirin", "action 101", "action 300"));
  EXPECT_TRUE(Echoes(*connection, 10));
}

TEST_P(ConnectionTest, HearsWhyItIsRefused) {
  const auto server = Serve(0);
  const auto connection = Connect(server->Port(), 0);
  ASSERT_TRUE(PumpUntil(queue, [&] { return last.payload.has_value(); }));
  // No "state 1" follows when the server refuses the player. The number -101 appears both as the
  // action and as the code in the payload.
  EXPECT_THAT(heard, testing::ElementsAre("state 2", "token", "action -101"));
  EXPECT_EQ(Decode<ErrorPacket>(*last.payload)->code, -101);
}

// The names become parts of the test names, so they must be unique and consist of letters, digits
// or underscores.
INSTANTIATE_TEST_SUITE_P(
    Transports, ConnectionTest,
    testing::Values(Way{"Tcp", ConnectionProtocol::Tcp}, Way{"TcpSecure", ConnectionProtocol::TcpSecure},
                    Way{"WebSocket", ConnectionProtocol::WebSocket},
                    Way{"WebSocketSecure", ConnectionProtocol::WebSocketSecure}, Way{"Enet", ConnectionProtocol::Enet},
                    Way{"EnetEnciphered", ConnectionProtocol::Enet, true}, Way{"Kcp", ConnectionProtocol::Kcp},
                    Way{"KcpEnciphered", ConnectionProtocol::Kcp, true}),
    [](const auto& info) { return info.param.name; });

TEST(VNRConnection, RefusesWhatItCantUse) {
  MainThreadQueue queue;
  // Takes the protocol as a number so that a test can pass 7, which the constructor refuses.
  const auto make = [&](const char* token, const char* ip, int protocol) {
    return std::make_unique<VNRConnection>(queue, token, 1, ip, 1, false, static_cast<ConnectionProtocol>(protocol),
                                           LogType::Error);
  };
  EXPECT_THAT([&] { make("", "", 1); }, testing::ThrowsMessage<RevavIzodaroException>("appToken Cant Be NullOrEmpty"));
  EXPECT_THAT([&] { make("a", "", 1); }, testing::ThrowsMessage<RevavIzodaroException>("ip Cant Be NullOrEmpty"));
  EXPECT_THAT([&] { make("a", "b", 7); }, testing::ThrowsMessage<Error>(testing::HasSubstr("connectionProtocol")));

  const auto connection = make("a", "127.0.0.1", 1);
  std::vector<std::string> logged;
  // Joins the method's name and the text without a space, so "SendOp" and "Action 306 takes
  // another packet" give the first line expected below.
  connection->onLogReceived = [&](const LogData& record) { logged.push_back(record.callingMethod + record.data); };
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, JoinRoomRequestPacket{}));
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::VoiceMasterClientSwitched, VoiceUnSubscribeRequest{}));
  connection->Dispose();
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, LeaveRoomRequestPacket{}));
  EXPECT_THAT(logged,
              testing::ElementsAre("SendOpAction 306 takes another packet", "SendOpClients can't send action 503",
                                   "SendOpThe connection is disposed of"));
  EXPECT_EQ(connection->GetPing(), -1);
}

TEST(VNRConnection, TalksToNoServerWhoseCertificateItCantCheck) {
  const Certificate certificate = OwnCertificate(testing::TempDir() + "veloria-net-certificates");
  EchoHandler handler;
  Loop loop;
  for (const auto protocol : {ConnectionProtocol::TcpSecure, ConnectionProtocol::WebSocketSecure}) {
    ServerOptions options;
    options.listen.protocol = protocol;
    options.listen.certificate = certificate;
    Server server(loop, options, handler);
    // The two cases fail at different points: in the first, the server's certificate doesn't pass
    // the check; in the second, the file to check it against can't be used.
    for (const auto& [authority, reason] :
         {std::pair("", "certificate verify failed"), {"/missing", "\"/missing\" can't be used"}}) {
      MainThreadQueue queue;
      // Declared before the connection, so it outlives the callback that writes to it.
      std::string logged;
      VNRConnection connection(queue, "any", 1, "127.0.0.1", server.Port(), false, protocol, LogType::Error, authority);
      connection.onLogReceived = [&](const LogData& record) { logged += record.data + '\n'; };
      connection.Init();
      // If the server refuses a connection, the client logs the reason and tries again.
      EXPECT_TRUE(PumpUntil(queue, [&] { return logged.find("Retry 1") != std::string::npos; })) << logged;
      EXPECT_THAT(logged, testing::HasSubstr(reason));
    }
  }
  // The handler was not asked once, so the check failed before any request to connect got through.
  EXPECT_EQ(handler.connects, 0);
}

TEST(VNRConnection, ASleepCountsAsSilence) {
  EchoHandler handler;
  Loop loop;
  ServerOptions options;
  options.config.pingInterval = 20;
  options.config.peerDefaultTtl = 30'000;
  Server server(loop, options, handler);
  MainThreadQueue queue;
  VNRConnection connection(queue, "any", 1, "127.0.0.1", server.Port(), false, options.listen.protocol, LogType::Error);
  connection.onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) {
    connection.SetIsReady(state == PlayerState::Connected);
  };
  connection.Init();
  ASSERT_TRUE(PumpUntil(queue, [&] { return connection.GetPing() >= 0; }));
  // Pretends a sleep of 31 seconds, just over the limit of 30,000 milliseconds. PumpUntil gives up
  // after 15 real seconds, so only the pretended time can bring about the second connect.
  asleep += 31;
  EXPECT_TRUE(PumpUntil(queue, [&] { return handler.connects == 2; }));
}

TEST(VNRConnection, FillsInTheRoomOptionsThatServersNeed) {
  CreateRoomRequestPacket request{.type = "x",
                                  .roomOption = RoomOption{.maxPlayer = 2, .playersTtl = 60, .password = ""}};
  const auto sent = Decode<CreateRoomRequestPacket>(HandleAction(OutgoingPacketActions::CreateRoom, request));
  ASSERT_TRUE(sent && sent->roomOption);
  // HandleAction also changes the request it is given: the filled-in values, and the password that
  // is dropped, must be the same in the caller's packet and in the bytes.
  EXPECT_EQ(Encode(*sent), Encode(request));
  EXPECT_EQ(sent->roomOption->emptyRoomTtl, -1);
  EXPECT_TRUE(sent->roomOption->properties);
  EXPECT_FALSE(sent->roomOption->password);
}

TEST(PingUtil, SmoothsTheRoundTrips) {
  Loop loop;
  std::vector<int> pings;
  loop.Run([&] {
    PingUtil ping(loop, [] {});
    pings.push_back(ping.GetLastPing());
    // With an hour between pings, the timer adds no measurement of its own.
    ping.Start(std::chrono::hours(1));
    // Each new value moves the ping a fifth of the way to the round trip: 60 + (100 - 60) / 5 =
    // 68, then 68 + (100 - 68) / 5 = 74.4, kept as 74. The second pair was received 100 before it
    // was sent and counts as 100, too. The last one is cut to INT16_MAX.
    for (const auto& [received, sent] : {std::pair(1100, 1000), {1000, 1100}, {100, 0}, {INT32_MAX, 0}}) {
      ping.SetLastPing(received, sent);
      pings.push_back(ping.GetLastPing());
    }
  });
  EXPECT_THAT(pings, testing::ElementsAre(-1, 60, 68, 74, INT16_MAX));
}

// Checks that a connection can be destroyed at any moment, even while many messages are arriving.
TEST(VNRConnection, CanBeDisposedOfAtAnyMomentOfTheTraffic) {
  EchoHandler handler;
  Loop loop;
  const std::vector<ConnectionProtocol> protocols = {ConnectionProtocol::Tcp, ConnectionProtocol::WebSocket,
                                                     ConnectionProtocol::Enet, ConnectionProtocol::Kcp};
  std::vector<std::unique_ptr<Server>> servers;
  for (const ConnectionProtocol protocol : protocols) {
    ServerOptions options;
    options.config.pingInterval = 1;
    options.listen.protocol = protocol;
    servers.push_back(std::make_unique<Server>(loop, options, handler));
  }
  log::SetLevel(log::Level::Warning);
  // All rounds share this queue, so tasks left by a destroyed connection may run in a later round
  // and must not touch it.
  MainThreadQueue queue;
  Random chance(1);
  int echoes = 0;
  for (int round = 0; round < 1000; ++round) {
    auto connection = std::make_unique<VNRConnection>(queue, "any", 1, "127.0.0.1", servers[round % 4]->Port(), false,
                                                      protocols[round % 4], LogType::Exception);
    const auto send = [&] {
      RoomSendDataRequestPacket request{.rawData = Bytes(100)};
      connection->SendOp(OutgoingPacketActions::RoomSendData, request);
    };
    // Gives 0 to 39. A 0 becomes -1 at the first packet and doesn't hit 0 again, so such a
    // connection ends by the clock instead.
    int left = chance.Range(0, 40);
    connection->onPlayerStateChanged = [&](PlayerState state, const auto&, const auto&) {
      connection->SetIsReady(state == PlayerState::Connected);
      for (int i = 0; i < 10 && state == PlayerState::Connected; ++i) send();
    };
    connection->onPacketReceived = [&](const Envelope&) {
      // Sending has to come before the countdown, because send uses the connection, which reset
      // leaves empty.
      ++echoes;
      send();
      // Destroys the connection while it is reporting a message, as the game does when the server refuses the player.
      if (--left == 0) connection.reset();
    };
    connection->Init();
    // Ends the round after less than 4 milliseconds, possibly at once, unless the callback has
    // destroyed the connection before.
    const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(chance.Range(0, 4000));
    while (connection && std::chrono::steady_clock::now() < end) queue.Drain();
  }
  log::SetLevel(log::Level::Info);
  // Makes sure that the rounds had any traffic at all.
  EXPECT_GT(echoes, 0);
}

}  // namespace
