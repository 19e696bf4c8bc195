#include "base/KnownHost.h"

#include <gmock/gmock.h>

#include "Fixture.h"
#include "base/Random.h"
#include "net/transport/Certificate.h"

namespace veloria::net {
namespace {

class KnownHostTest : public testing::Test {
 protected:
  ~KnownHostTest() override { KnownHost::Visit("", folder); }

  // Whether a game talks to this machine, after its player has named a host and one of the game's texts another one.
  bool Connects(const Certificate& certificate, const std::string& host, const std::string& told = "",
                ConnectionProtocol asked = ConnectionProtocol::Tcp, const std::string& authority = "",
                ConnectionProtocol served = ConnectionProtocol::TcpSecure) {
    KnownHost::Visit("https://" + host + ":8640/config", folder);
    EchoHandler handler;
    Loop loop;
    ServerOptions options;
    options.listen.protocol = served;
    options.listen.certificate = certificate;
    Server server(loop, options, handler);
    MainThreadQueue queue;
    std::string logged;
    VNRConnection connection(queue, "any", 1, told.empty() ? host : told, server.Port(), false, asked, LogType::Error,
                             authority);
    connection.onLogReceived = [&](const LogData& record) { logged += record.data; };
    connection.Init();
    EXPECT_TRUE(PumpUntil(queue, [&] { return handler.connects > 0 || logged.find("Retry") != logged.npos; }));
    return handler.connects > 0;
  }

  const std::string folder = testing::TempDir() + "veloria-hosts-" + NewRandomId();
  const Certificate ali = OwnCertificate(folder + "/ali");
  const Certificate baran = OwnCertificate(folder + "/baran");
};

TEST_F(KnownHostTest, IsRecognisedByTheKeyOfTheFirstVisit) {
  EXPECT_TRUE(Connects(ali, "ali.local"));
  EXPECT_TRUE(Connects(ali, "Ali.local")) << "however its name is written";
  EXPECT_TRUE(Connects(baran, "baran.local"));
  EXPECT_FALSE(Connects(baran, "ALI.local")) << "another known host can't pass for this one";
  EXPECT_TRUE(KnownHost::HasChanged());
  EXPECT_TRUE(Connects(ali, "ali.local"));
  EXPECT_FALSE(KnownHost::HasChanged());
  EXPECT_TRUE(Connects(ali, "ali-anew.local")) << "a host may get another address";

  EXPECT_FALSE(Connects(baran, "ali.local"));
  KnownHost::Forget();
  EXPECT_TRUE(Connects(baran, "ali.local"));
  EXPECT_FALSE(Connects(ali, "ali.local"));
}

TEST_F(KnownHostTest, IsAskedAboutIfItsFileIsDamaged) {
  EXPECT_TRUE(Connects(ali, "ali.local"));
  std::filesystem::resize_file(KnownHost::Certificate(), 100);
  EXPECT_FALSE(Connects(ali, "ali.local"));
  EXPECT_TRUE(KnownHost::HasChanged()) << "otherwise the player could never go back there";
  KnownHost::Forget();
  EXPECT_TRUE(Connects(ali, "ali.local"));
}

TEST_F(KnownHostTest, IsTrustedOnlyIfItCanBeRecognisedLater) {
  const std::string draft = folder + "/ali.local_8640.pem.new";
  std::filesystem::create_directory(draft);  // so writing the key fails, as on a full disk
  EXPECT_FALSE(Connects(ali, "ali.local"));
  EXPECT_TRUE(KnownHost::IsDiskFull());
  std::filesystem::remove(draft);
  EXPECT_TRUE(Connects(ali, "ali.local"));
  EXPECT_FALSE(KnownHost::IsDiskFull());
}

TEST_F(KnownHostTest, VouchesForNobodyElse) {
  constexpr auto secure = ConnectionProtocol::TcpSecure;
  EXPECT_TRUE(Connects(ali, "ali.local"));
  EXPECT_FALSE(Connects(ali, "ali.local", "baran.local", secure)) << "nobody has named this one";
  EXPECT_FALSE(Connects(ali, "both.example", "", secure)) << "an authority has to vouch for a public host";
  EXPECT_FALSE(Connects(ali, "both.example", "", secure, ali.file)) << "the certificate is for another name";
  EXPECT_TRUE(Connects(ali, "ali.local", "localhost", secure, ali.file));
}

TEST_F(KnownHostTest, MayBeThisMachineByItsName) {
  for (const auto plain : {ConnectionProtocol::Tcp, ConnectionProtocol::WebSocket}) {
    EXPECT_TRUE(Connects(ali, "own.local", "", plain, "", plain)) << "players on the services' machine don't encrypt";
  }
}

TEST(Certificate, StaysTheSameForGood) {
  const std::string folder = testing::TempDir() + "veloria-certificate-" + NewRandomId();
  const auto written = [&] { return std::filesystem::last_write_time(OwnCertificate(folder).keyFile); };
  const auto first = written();
  std::filesystem::remove(folder + "/host.pem");
  EXPECT_EQ(written(), first) << "guests know the host by its key";
}

}  // namespace
}  // namespace veloria::net
