/*
 * Checks how a client recognises a host that it has visited before. Connects does one whole visit:
 * it tells KnownHost the address, starts a server with the given certificate and reports whether
 * the client's request got through. What one visit leaves in the fixture's folder decides the
 * next, so the order of calls within a test matters. The names ending with ".local" and
 * "both.example" lead to this machine through the getaddrinfo in HostSearch.cpp.
 */
#include "base/KnownHost.h"

#include <gmock/gmock.h>
#include <openssl/x509v3.h>

#include <fstream>

#include "Fixture.h"
#include "base/Random.h"
#include "net/transport/Certificate.h"
#include "tests/ClientAddress.h"
#include "tests/SignedAnew.h"

namespace veloria::net {
namespace {

class KnownHostTest : public testing::Test {
 protected:
  // KnownHost's state is static and outlives the fixture, so the last visit is replaced before the
  // next test.
  ~KnownHostTest() override { KnownHost::Visit("", folder); }

  // Whether a game talks to this machine, after its player has named a host and one of the game's texts another one.
  bool Connects(const Certificate& certificate, const std::string& host, const std::string& told = "",
                ConnectionProtocol asked = ConnectionProtocol::Tcp, const std::string& authority = "",
                ConnectionProtocol served = ConnectionProtocol::TcpSecure) {
    // Has to come before the connection, which is judged by the host visited last. The port 8640
    // only belongs to the address; the connection itself goes to the server's own port.
    KnownHost::Visit("https://" + host + ":8640/config", folder);
    EchoHandler handler;
    Loop loop;
    ServerOptions options;
    options.listen.protocol = served;
    options.listen.certificate = certificate;
    Server server(loop, options, handler);
    MainThreadQueue queue;
    std::string logged;
    // By default the client asks for plain Tcp while the server speaks TcpSecure, so success shows
    // that the client encrypts to a visited host of its own accord.
    VNRConnection connection(queue, "any", 1, told.empty() ? host : told, server.Port(), false, asked, LogType::Error,
                             authority);
    connection.onLogReceived = [&](const LogData& record) { logged += record.data; };
    connection.Init();
    // A refused client tries again and again, so the first "Retry" in the log counts as the answer
    // no.
    EXPECT_TRUE(PumpUntil(queue, [&] { return handler.connects > 0 || logged.find("Retry") != logged.npos; }));
    return handler.connects > 0;
  }

  // The random part keeps keys of earlier tests and runs out. The certificates below are made
  // inside this folder, so it must be declared before them.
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
  // The flag tells about the latest visit only: a visit with the right key clears it.
  EXPECT_FALSE(KnownHost::HasChanged());
  EXPECT_TRUE(Connects(ali, "ali-anew.local")) << "a host may get another address";

  EXPECT_FALSE(Connects(baran, "ali.local"));
  // Drops the key of the host visited last, so the next visit counts as a first one and baran's
  // key takes the place of ali's.
  KnownHost::Forget();
  EXPECT_TRUE(Connects(baran, "ali.local"));
  EXPECT_FALSE(Connects(ali, "ali.local"));
}

TEST_F(KnownHostTest, IsAskedAboutIfItsFileIsDamaged) {
  EXPECT_TRUE(Connects(ali, "ali.local"));
  // A file that can't be read must not count as a missing one, or any key would be accepted as on
  // a first visit.
  std::filesystem::resize_file(KnownHost::Certificate(), 100);
  EXPECT_FALSE(Connects(ali, "ali.local"));
  EXPECT_TRUE(KnownHost::HasChanged()) << "otherwise the player could never go back there";
  KnownHost::Forget();
  EXPECT_TRUE(Connects(ali, "ali.local"));
}

TEST_F(KnownHostTest, IsTrustedOnlyIfItCanBeRecognisedLater) {
  // The name is made of the host and the port that Connects passes to Visit.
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
  // The player has visited ali.local, but the connection goes to baran.local, so the known key
  // doesn't help although the server shows it.
  EXPECT_FALSE(Connects(ali, "ali.local", "baran.local", secure)) << "nobody has named this one";
  EXPECT_FALSE(Connects(ali, "both.example", "", secure)) << "an authority has to vouch for a public host";
  EXPECT_FALSE(Connects(ali, "both.example", "", secure, ali.file)) << "the certificate is for another name";
  EXPECT_TRUE(Connects(ali, "ali.local", "localhost", secure, ali.file));
}

// Gives a certificate a public name and number. It stands for an authority's one, since it vouches for itself.
void Publish(X509* certificate) {
  // X509_delete_ext hands the removed extension to the caller, who has to free it. If there is
  // none, the index is -1, the result is null, and freeing null does nothing.
  X509_EXTENSION_free(X509_delete_ext(certificate, X509_get_ext_by_NID(certificate, NID_subject_alt_name, -1)));
  X509_EXTENSION* const names =
      X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:both.example,IP:127.0.0.1");
  X509_add_ext(certificate, names, -1);
  // X509_add_ext has stored a copy, so this one is still ours to free.
  X509_EXTENSION_free(names);
}

TEST_F(KnownHostTest, KeepsItsKeyThoughAnAuthorityVouchesForItsName) {
  constexpr auto secure = ConnectionProtocol::TcpSecure;
  EXPECT_TRUE(Connects(ali, "ali.local"));
  // ali's own files stay in the folder, and the authority's certificate with baran's key joins
  // them there. The server then has two to choose from.
  const std::string vouched = folder + "/ali/host.pem";
  SignAnew(baran, vouched, Publish);
  std::filesystem::copy(baran.keyFile, folder + "/ali/key.pem");
  const Certificate both = OwnCertificate(folder + "/ali");
  EXPECT_TRUE(Connects(both, "ali.local"));
  EXPECT_TRUE(Connects(both, "both.example", "", secure, vouched));
  EXPECT_FALSE(Connects(both, "127.0.0.1", "", secure, vouched)) << "guests in the same network know the host's key";
  // Makes the client seem to come from outside the network, so the server shows it the authority's
  // certificate.
  clientAddress = "203.0.113.7";
  EXPECT_TRUE(Connects(both, "127.0.0.1", "", secure, vouched));
  // This is a global variable, so later tests would inherit the address.
  clientAddress = nullptr;
}

TEST_F(KnownHostTest, MayBeThisMachineByItsName) {
  for (const auto plain : {ConnectionProtocol::Tcp, ConnectionProtocol::WebSocket}) {
    EXPECT_TRUE(Connects(ali, "own.local", "", plain, "", plain)) << "players on the services' machine don't encrypt";
  }
}

TEST(Certificate, StaysTheSameForGood) {
  const std::string folder = testing::TempDir() + "veloria-certificate-" + NewRandomId();
  const auto read = [](const std::string& file) {
    // The temporary stream lives until the end of the whole expression, when the string is
    // complete.
    return std::string(std::istreambuf_iterator(std::ifstream(file).rdbuf()), {});
  };
  const Certificate own = OwnCertificate(folder);
  const std::string key = read(own.keyFile);
  std::filesystem::remove(own.file);
  OwnCertificate(folder);
  EXPECT_EQ(read(own.keyFile), key) << "guests know the host by its key";

  // Older versions kept both under other names.
  const std::string certificate = read(own.file);
  // With no files under the present names, OwnCertificate has to take over these two instead of
  // making a new key.
  std::filesystem::rename(own.file, folder + "/host.pem");
  std::filesystem::rename(own.keyFile, folder + "/key.pem");
  OwnCertificate(folder);
  EXPECT_EQ(read(own.keyFile), key);
  EXPECT_EQ(read(own.file), certificate) << "films compare all of it";
}

}  // namespace
}  // namespace veloria::net
