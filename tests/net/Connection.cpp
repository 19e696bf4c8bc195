#include <gmock/gmock.h>

#include "Fixture.h"
#include "net/server/Certificates.h"

using namespace veloria;
using namespace veloria::net;

namespace {

struct Way {
  const char* name;
  ConnectionProtocol protocol;
  bool isEncrypted = false;
};

class ConnectionTest : public testing::TestWithParam<Way> {
 protected:
  std::unique_ptr<Server> Serve(std::uint16_t port) {
    ServerOptions options;
    options.listen.protocol = GetParam().protocol;
    options.listen.isEncrypted = GetParam().isEncrypted;
    options.listen.port = port;
    options.listen.certificateFile = certificates.certificate;
    options.listen.keyFile = certificates.key;
    options.appToken = "token of the game";
    options.config.pingInterval = 100;
    options.config.peerDefaultTtl = 1500;
    return std::make_unique<Server>(loop, options, handler);
  }

  std::unique_ptr<VNRConnection> Connect(std::uint16_t port, int version = 7) {
    auto connection =
        std::make_unique<VNRConnection>(queue, "token of the game", version, "127.0.0.1", port, GetParam().isEncrypted,
                                        GetParam().protocol, LogType::Error, certificates.authority);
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
    connection->Init();
    return connection;
  }

  bool Echoes(VNRConnection& connection, std::size_t size) {
    const Bytes data(size, 0x5A);
    last = {};
    RoomSendDataRequestPacket request{.roomId = "r", .sendOption = SendOption{}, .rawData = data};
    if (!connection.SendOp(OutgoingPacketActions::RoomSendData, request)) return false;
    if (!PumpUntil(queue, [&] { return last.payload.has_value(); })) return false;
    return Decode<RoomSendDataRequestPacket>(*last.payload)->rawData == data;
  }

  const Certificates certificates = LocalCertificates(testing::TempDir() + "veloria-net-certificates");
  MainThreadQueue queue;
  EchoHandler handler;
  Loop loop;
  std::vector<std::string> heard;
  Envelope last;
};

TEST_P(ConnectionTest, ComesBackByItselfWhenTheServerWasGone) {
  auto server = Serve(0);
  const std::uint16_t port = server->Port();
  const auto connection = Connect(port);
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, LeaveRoomRequestPacket{}));
  ASSERT_TRUE(PumpUntil(queue, [&] { return heard.size() == 5; }));
  EXPECT_THAT(heard, testing::ElementsAre("state 2", "token", "state 1 room of Shirin", "action 101", "action 300"));
  EXPECT_TRUE(connection->IsAvailable());
  EXPECT_TRUE(Echoes(*connection, 10));
  EXPECT_TRUE(Echoes(*connection, 60'000));
  EXPECT_TRUE(PumpUntil(queue, [&] { return connection->GetPing() >= 0 && connection->GetPing() < 50; }));

  heard.clear();
  server.reset();
  ASSERT_TRUE(PumpUntil(queue, [&] { return !heard.empty(); }));
  EXPECT_FALSE(connection->SendOp(OutgoingPacketActions::LeaveRoom, LeaveRoomRequestPacket{}));
  server = Serve(port);
  ASSERT_TRUE(PumpUntil(queue, [&] { return heard.size() == 4; }));
  // The same token as before the break, so nothing is heard of a new one.
  EXPECT_THAT(heard, testing::ElementsAre("state 2", "state 1 room of Shirin", "action 101", "action 300"));
  EXPECT_TRUE(Echoes(*connection, 10));
}

INSTANTIATE_TEST_SUITE_P(
    Transports, ConnectionTest,
    testing::Values(Way{"Tcp", ConnectionProtocol::Tcp}, Way{"TcpSecure", ConnectionProtocol::TcpSecure},
                    Way{"WebSocket", ConnectionProtocol::WebSocket},
                    Way{"WebSocketSecure", ConnectionProtocol::WebSocketSecure}, Way{"Enet", ConnectionProtocol::Enet},
                    Way{"EnetEnciphered", ConnectionProtocol::Enet, true}, Way{"Kcp", ConnectionProtocol::Kcp},
                    Way{"KcpEnciphered", ConnectionProtocol::Kcp, true}),
    [](const auto& info) { return info.param.name; });

}  // namespace
