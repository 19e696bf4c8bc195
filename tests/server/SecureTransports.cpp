/*
 * Starts the services with each secure protocol in turn and connects a player through it, then
 * checks how long a replaced voice key can still be found.
 */
#include "server/voice/VoiceKeys.h"
#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"

namespace veloria::server {

TEST_F(ServicesTest, SecureTransportsWorkWithCertificatesOfTheirOwn) {
  const std::filesystem::path table = OwnData() / "startup.json";
  for (const auto protocol : {net::ConnectionProtocol::TcpSecure, net::ConnectionProtocol::WebSocketSecure}) {
    Json startup = Json::Parse(ReadText(table));
    startup.Set("VN_PROTOCOL", std::to_string(static_cast<int>(protocol)));
    // The temporary stream closes at the end of this statement, so the file is complete before
    // Restart.
    std::ofstream(table) << startup.Write();
    Restart();
    const Peer player(*services, "realtime", "Khosrow", protocol);
    EXPECT_EQ(player.config.playerId, "Khosrow");
  }
}

TEST(VoiceKeys, ANewOneDoesntEndTheAttemptThatJustUsesTheLast) {
  VoiceKeys keys;
  const auto renew = [&] { return net::DatagramKey(keys.Renew("Shirin"), net::DatagramKey::Side::Client).Id(); };
  const std::uint32_t first = renew(), second = renew();
  EXPECT_TRUE(keys.Find(first));
  // The third key pushes out the first; the second is now the previous one and stays valid.
  renew();
  EXPECT_FALSE(keys.Find(first));
  EXPECT_TRUE(keys.Find(second));
}

}  // namespace veloria::server
