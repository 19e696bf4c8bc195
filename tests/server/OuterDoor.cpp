/*
 * Checks the port through which a host lets in people from outside, and who gets an answer there.
 * OpenToHomes sets the link: a key at its end becomes a path that hands out a cookie, and an empty
 * address shuts the door. At a plain http address strangers get no answer at all, while at an
 * https address, where a web server stands in front, they get a refusal to read. Plain requests go
 * to the fifth port after networkPort, and the certificate is read from networkPort itself.
 */
#include "server/page/OuterDoor.h"

#include <openssl/ssl.h>

#include "tests/server/Fixture.h"

namespace veloria::server {

// Starts the services with a network port and opens them before each test. A test that restarts
// them has to open them again, by SetOpen or OpenToHomes.
class OuterDoorTest : public ServicesTest {
 protected:
  void SetUp() override {
    // Each process gets a block of eight ports, since the tests use networkPort and the fifth port
    // after it. Process 1501 gets 1501 % 1500 * 8 = 8, so 20008, and asks at 20013. The highest
    // block begins at 31992. Processes that run side by side seldom meet.
    options.networkPort = 20'000 + getpid() % 1500 * 8;
    Restart();
    services->SetOpen(true);
  }
  // Each request has a connection of its own and carries no cookie unless the caller adds one. If
  // the server hangs up without an answer, this throws an Error, which the tests take as the sign
  // of a closed door.
  Client::Answer Ask(const std::string& request) {
    return Client("http://127.0.0.1:" + std::to_string(options.networkPort + 5)).SendRaw(request);
  }
  // Every line in heads must bring its own line end, because the empty line that closes the header
  // follows directly.
  Client::Answer Get(const std::string& path, const std::string& heads = "") {
    return Ask("GET " + path + " HTTP/1.1\r\nHost: 127.0.0.1:8640\r\n" + heads + "\r\n");
  }
};

TEST_F(OuterDoorTest, OnlyTheLinkOpensIt) {
  EXPECT_THROW(Get("/"), Error);
  services->OpenToHomes("http://5.6.7.8:8640/goodkey", true);
  // Each of these tries another way in: the root, a wrong cookie, the configuration, the device,
  // the TLS link and the API. Not even an error status may come back, since that would show that
  // somebody is there.
  const std::string strangers[] = {
      "GET / HTTP/1.1\r\n\r\n",
      "GET /play/ HTTP/1.1\r\nCookie: badkey=1\r\n\r\n",
      "GET /config/v1/client/get HTTP/1.1\r\n\r\n",
      "POST /device HTTP/1.1\r\nContent-Length: 0\r\n\r\n",
      "GET /tls HTTP/1.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
      "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n",
      "PUT /api/profile/ HTTP/1.1\r\nContent-Length: 3000000\r\n\r\n",  // refused before anything more is read
  };
  for (const std::string& request : strangers) EXPECT_THROW(Ask(request), Error) << request;

  // The key as a path earns a cookie that has the key as its name, and the way on to the game. The
  // game's page is then served for the cookie alone, also when other cookies stand before it.
  const Client::Answer welcome = Get("/goodkey");
  EXPECT_EQ(welcome.status, 302);
  EXPECT_THAT(welcome.head, testing::ContainsRegex("Location: [^\r]*/play/\r"));
  EXPECT_THAT(welcome.head, testing::HasSubstr("Set-Cookie: goodkey=1;"));
  EXPECT_THAT(Get("/play/", "Cookie: a=b; goodkey=1\r\n").body, testing::HasSubstr("Veloria"));

  // A new key makes the old cookies worthless without any list of them, because the cookie's name
  // no longer fits.
  services->OpenToHomes("http://5.6.7.8:8640/newkey", true);
  EXPECT_THROW(Get("/play/", "Cookie: goodkey=1\r\n"), Error);
  services->OpenToHomes("", false);
  EXPECT_THROW(Get("/newkey"), Error);
}

// The number by which a browser can tell the certificate that it gets for a public name.
unsigned long CertificateAt(int port) {
  const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
  const std::unique_ptr<BIO, decltype(&BIO_free_all)> link(BIO_new_ssl_connect(context.get()), BIO_free_all);
  // Belongs to the chain that link frees, so it must not be freed here.
  SSL* browser = nullptr;
  BIO_get_ssl(link.get(), &browser);
  // Has to be set before the handshake, since the client names the host in its first message and
  // the server can choose the certificate by it.
  SSL_set_tlsext_host_name(browser, "play.example.org");
  BIO_set_conn_hostname(link.get(), ("127.0.0.1:" + std::to_string(port)).c_str());
  if (BIO_do_handshake(link.get()) != 1) throw Error("No handshake");
  // Made from the issuer and the serial number, so two certificates with different serials can be
  // told apart. The get0 call hands out no reference of its own, and nothing has to be released.
  return X509_issuer_and_serial_hash(SSL_get0_peer_certificate(browser));
}

TEST_F(OuterDoorTest, ShowsARenewedCertificateAtOnce) {
  const std::filesystem::path folder = options.data / "certificates";
  const auto put = [&](const std::string& from, const char* name) {
    // Without overwrite_existing the second copy to the same name would fail. The folder isn't
    // created here, so it must be there since the first start.
    std::filesystem::copy_file(from, folder / name, std::filesystem::copy_options::overwrite_existing);
  };
  const net::Certificate first = net::OwnCertificate(options.data / "first", "first");
  const net::Certificate second = net::OwnCertificate(options.data / "second", "second");
  put(first.file, "host.pem");
  put(first.keyFile, "key.pem");
  Restart();
  services->SetOpen(true);
  const unsigned long old = CertificateAt(options.networkPort);
  // A renewal replaces two files one after the other. In between, the new certificate stands
  // beside the old key, and the server must keep showing the old pair until both fit.
  put(second.file, "host.pem");
  EXPECT_EQ(CertificateAt(options.networkPort), old) << "its key hasn't come yet";
  put(second.keyFile, "key.pem");
  const unsigned long renewed = CertificateAt(options.networkPort);
  EXPECT_NE(renewed, old);
  // No restart follows, so the server has to go on with the last pair that it could use.
  std::ofstream(folder / "host.pem") << "damaged";
  EXPECT_EQ(CertificateAt(options.networkPort), renewed);
}

TEST_F(OuterDoorTest, BehindAWebServerEverybodyMayComeOrOnlyFriends) {
  options.page = options.data / "page";
  std::filesystem::create_directories(options.page);
  std::ofstream(options.page / "index.html") << "the game";
  std::ofstream(options.page / "veloria.webmanifest") << R"({"start_url": "./"})";
  Restart();
  services->OpenToHomes("https://play.example.org", true);
  EXPECT_EQ(Get("/play/").body, "the game");
  // Write gives the setting as JSON text, hence the quotes within the string.
  EXPECT_EQ(services->Shared().configuration.Setting("invitation_address").Write(), "\"https://play.example.org\"");

  services->OpenToHomes("https://play.example.org/goodkey", true);
  const Client::Answer refusal = Get("/play/", "Cookie: badkey=1\r\n");
  EXPECT_EQ(refusal.status, 403);
  EXPECT_THAT(refusal.body, testing::HasSubstr("Only who has this host's link gets in"));
  EXPECT_THAT(Get("/goodkey").head, testing::HasSubstr("Location: /play/\r"));
  // A phone's home screen brings no cookies along.
  const std::string start = Get("/play/veloria.webmanifest", "Cookie: goodkey=1\r\n").body;
  EXPECT_EQ(start, R"({"start_url": "./?goodkey"})");
  // The key in the query does the work of the cookie for this first request, and the answer sets
  // the cookie for those that follow.
  const Client::Answer atHomeScreen = Get("/play/?goodkey");
  EXPECT_EQ(atHomeScreen.body, "the game");
  EXPECT_THAT(atHomeScreen.head, testing::HasSubstr("Set-Cookie: goodkey=1;"));
}

// Strangers tell the web server in front who they claim to be, but it adds who they are.
TEST_F(OuterDoorTest, OnlyTheWebServerInFrontTellsWhoCalls) {
  services->OpenToHomes("https://play.example.org", true);
  constexpr const char* crowd = "9.9.9.9";
  Core& core = services->Shared();
  // Uses up the whole allowance of new players for this one address, so a registration counted
  // against it must fail and one counted against another address succeeds.
  core.allowances.CountAction(limits::newPlayers, crowd, core.Now(), limits::newPlayers.most);
  const auto mayRegister = [&](const std::string& callers) {
    Client client("http://127.0.0.1:" + std::to_string(options.networkPort + 5) + "/api/");
    client.extraHeads = "X-Forwarded-For: " + callers + "\r\n";
    client.token = configuration::Configuration().ProductToken();
    return client.Send("POST", "register/", R"({"device_id": ")" + callers + "\"}").status == 200;
  };
  EXPECT_FALSE(mayRegister("1.2.3.4, 9.9.9.9"));
  EXPECT_TRUE(mayRegister("9.9.9.9, 1.2.3.4"));
}

TEST_F(OuterDoorTest, InvitationsHoldTheLink) {
  // Reads the setting anew each time. It must change only when the second argument of OpenToHomes
  // is true, and return to the former address once the door is shut.
  const auto invitation = [&] { return services->Shared().configuration.Setting("invitation_address").Write(); };
  const std::string near = invitation();
  services->OpenToHomes("http://5.6.7.8:8640/key", false);
  EXPECT_EQ(invitation(), near);
  services->OpenToHomes("http://5.6.7.8:8640/key", true);
  EXPECT_EQ(invitation(), "\"http://5.6.7.8:8640/key\"");
  services->OpenToHomes("", false);
  EXPECT_EQ(invitation(), near);
}

}  // namespace veloria::server
