#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"

namespace veloria::server {

TEST_F(ServicesTest, SecureTransportsWorkWithCertificatesOfTheirOwn) {
  const std::filesystem::path table = OwnData() / "startup.json";
  for (const auto protocol : {net::ConnectionProtocol::TcpSecure, net::ConnectionProtocol::WebSocketSecure}) {
    Json startup = Json::Parse(ReadText(table));
    startup.Set("VN_PROTOCOL", std::to_string(static_cast<int>(protocol)));
    std::ofstream(table) << startup.Write();
    Restart();
    const Peer player(*services, "realtime", "Khosrow", protocol);
    EXPECT_EQ(player.config.playerId, "Khosrow");
  }
}

}  // namespace veloria::server
