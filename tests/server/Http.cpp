/*
 * Sends requests over real connections and checks how the server answers, refuses or drops them.
 * Some tests start a bare HTTP server with a small handler and a short time limit, to see how it
 * copes with slow, silent or greedy clients. The others run the whole services and check tokens,
 * repeated requests, file ranges, compression and the addresses that clients are given. Some
 * settings hold for the whole process, such as the pretended network address and the pretended
 * address of the client, so what one test changes can be seen by the next.
 */
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/resource.h>

#include <list>
#include <regex>

#include "base/Encoding.h"
#include "tests/ClientAddress.h"
#include "tests/server/Fixture.h"

namespace {

// Read again whenever the addresses are listed, so a test can move the machine to another network
// while the services run.
std::string network = "192.168.1.5";  // this machine's address in the local network, as the test pretends

}  // namespace

// Replaces the system's functions that list the network addresses of this machine, so that the test can decide on them.
extern "C" int getifaddrs(ifaddrs** first) noexcept {
  // Everything here is static, because the caller reads the list after this function has returned.
  static char name[] = "card";
  static sockaddr_in address{.sin_family = AF_INET};
  // The pointer to a next entry stays null, so the machine seems to have this one network card.
  static ifaddrs card{.ifa_name = name, .ifa_flags = IFF_RUNNING, .ifa_addr = reinterpret_cast<sockaddr*>(&address)};
  // Written anew on each call, since `network` may have changed since the last one.
  inet_pton(AF_INET, network.c_str(), &address.sin_addr);
  *first = &card;
  return 0;
}
// Has to be replaced together with `getifaddrs`: the system's version would try to free the static
// entry above.
extern "C" void freeifaddrs(ifaddrs*) noexcept {}

namespace veloria::server {

TEST_F(ServicesTest, MalformedRequestsAreRefused) {
  Client client = Api();
  client.SignIn("device");
  // These cases fail at different steps: text that isn't JSON, JSON that isn't a record, a wrong
  // type inside the record, a wrong method, an unknown path, a broken percent code and an unknown
  // leaderboard.
  const struct {
    const char* method;
    const char* path;
    const char* body;
    int status;
  } cases[] = {
      {"PUT", "profile/", "no json", 400},
      {"PUT", "profile/", "[1]", 400},
      {"PUT", "profile/", R"({"data":5})", 400},
      {"PUT", "profile/", R"({"data":"[1]"})", 400},
      {"POST", "login/", "{}", 405},
      {"GET", "nowhere/", "", 404},
      {"GET", "profile/?client_id=%z1", "", 400},
      {"PUT", "collectReward/", R"({"lb_name":"yearly"})", 404},
  };
  for (const auto& [method, path, body, status] : cases) {
    EXPECT_EQ(client.Send(method, path, body).status, status) << method << " " << path << " " << body;
  }
  EXPECT_EQ(Client(services->Address("api")).SendRaw("GARBAGE\r\n\r\n").status, 400);
  // No body is sent, so the server must refuse the request by the announced length alone.
  EXPECT_EQ(Client(services->Address("api")).SendRaw("PUT / HTTP/1.1\r\nContent-Length: 99999999\r\n\r\n").status, 413);
  // The first text begins a chunk extension and the second a trailer field. Neither line ever
  // ends, so the server has to stop reading at some length.
  for (const char* const endless : {"5;", "0\r\na: "}) {
    const std::string head = "PUT / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n";
    EXPECT_EQ(Client(services->Address("api")).SendRaw(head + endless + std::string(70'000, 'x')).status, 400);
  }
}

TEST_F(ServicesTest, AHugeRequestIsRefusedAndHoldsUpNobody) {
  Client client = Api();
  client.SignIn("device");
  // Makes a record with `count` + 1 entries, because the last one is added without a comma.
  const auto manyKeys = [](int count) {
    std::string text = "{";
    for (int i = 0; i < count; ++i) text += "\"key" + std::to_string(i) + "\":\"1\",";
    return text + "\"last\":\"1\"}";
  };
  // The profile is sent as a JSON text inside a JSON record, so it is parsed in two steps with
  // limits of their own.
  const auto upload = [](const std::string& record) { return Json(Json::Record{{"data", record}}).Write(); };
  // In turn: too many bytes, far too many keys, too many keys in the outer record, too many in the
  // inner one, and lists nested 100 deep. 1000 keys are too many outside, while 5000 pass inside.
  const std::string refused[] = {std::string(2'000'000, ' '), manyKeys(200'000), manyKeys(1000),
                                 upload(manyKeys(30'000)),
                                 upload("{\"a\":" + std::string(100, '[') + std::string(100, ']') + "}")};
  const auto begin = std::chrono::steady_clock::now();
  for (const std::string& body : refused) {
    const Client::Answer answer = client.Send("PUT", "profile/", body);
    EXPECT_EQ(answer.status, 413);
    EXPECT_EQ(answer.Data(), "request_too_large");
  }
  EXPECT_EQ(client.Send("PUT", "profile/", upload(manyKeys(5000))).status, 200);
  // The limit covers all the requests above together, so none of them may keep the server busy for
  // long.
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(5));
  // If a request is too large, the server refuses it at once, while the client is still sending.
  EXPECT_EQ(client.Send("PUT", "profile/", std::string(20'000'000, ' ')).status, 413);
}

TEST_F(ServicesTest, TheirFolderIsTheirsAlone) {
  // Two servers on the same folder would write to the same database. The restart then shows that
  // the folder is free again once its owner has ended.
  EXPECT_THROW(Services second(options), FolderTaken);
  Restart();
}

TEST(HttpServer, WhoSendsHalfARequestAndWaitsLosesTheConnection) {
  // Port 0 lets the system choose a free port, which `Port` then tells. Whoever is silent for 300
  // milliseconds in the middle of a request loses the connection.
  HttpServer server("127.0.0.1", 0, {}, std::chrono::milliseconds(300));
  server.Start([](auto& request) { return HttpResponse{.body = request.body}; });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  std::list<Client> idle;
  // These connections are opened but say nothing. If each of them held a thread, the request below
  // would get no answer.
  for (int i = 0; i < 100; ++i) idle.emplace_back(address);
  Client half(address);
  // Some clients send only half a request. The server must still answer another client at once.
  EXPECT_EQ(Client(address).Send("POST", "/", "hello").body, "hello");
  // Five bytes are promised and three are sent. The server closes the connection without an
  // answer, which the client reports as an error.
  EXPECT_THROW(half.SendRaw("POST / HTTP/1.1\r\nContent-Length: 5\r\n\r\nhel"), Error);
  EXPECT_THROW(idle.front().SendRaw("GET"), Error);
  EXPECT_EQ(Client(address).Send("POST", "/", "hello").body, "hello");
}

TEST(HttpServer, AnErrorEndsOnlyTheConnectionThatHasCausedIt) {
  HttpServer server("127.0.0.1", 0);
  // Throws a plain text rather than an exception object, so a handler for `std::exception` alone
  // wouldn't catch it.
  server.Start([](auto& request) { return request.path == "/" ? HttpResponse{.body = "hello"} : throw "unexpected"; });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  Client other(address);
  // As many errors as there are threads: if each error ended one, nobody would be left to answer
  // the last request.
  for (int i = 0; i < HttpServer::threadCount; ++i) EXPECT_THROW(Client(address).Send("GET", "/error"), Error);
  EXPECT_EQ(other.Send("GET", "/").body, "hello");
}

TEST(HttpServer, ALongUploadOverASlowLinkComesThrough) {
  HttpServer server("127.0.0.1", 0, {}, std::chrono::milliseconds(300));
  server.Start([](auto& request) { return HttpResponse{.body = std::to_string(request.body.size())}; });
  Client client("http://127.0.0.1:" + std::to_string(server.Port()));
  // The upload takes at least 1.6 seconds, much longer than the limit of 300 milliseconds. It
  // passes because a piece arrives about every 100 milliseconds, so the limit can't be meant for
  // the whole request.
  client.Ask("POST / HTTP/1.1\r\nContent-Length: 1600000\r\n\r\n");
  for (int i = 0; i < 16; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    client.Ask(std::string(100'000, 'x'));
  }
  EXPECT_EQ(client.Hear().body, "1600000");
}

TEST(HttpServer, HalfRequestsShareWhatTheyTakeAndShortOnesStillPass) {
  HttpServer server("127.0.0.1", 0);
  server.Start([](auto& request) { return HttpResponse{.body = std::to_string(request.body.size())}; });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  // 100,000 bytes fewer than the head announces, so such a request stays unfinished and the server
  // has to keep what it has received.
  const std::string head = "POST / HTTP/1.1\r\nContent-Length: 4000000\r\n\r\n", large(3'900'000, 'x');
  const auto sendLarge = [&] { return Client(address).Send("POST", "/", large).status; };
  std::list<Client> half;
  // Adds unfinished requests until a complete large one is refused for lack of room. The limit of
  // 100 keeps the test from running on if that never happens.
  while (sendLarge() != 503) {
    ASSERT_LT(half.size(), 100u);
    half.emplace_back(address).Ask(head + large);
  }
  // A request of 200,000 bytes still finds room while a large one doesn't.
  EXPECT_EQ(Client(address).Send("POST", "/", std::string(200'000, 'x')).body, "200000");
  // Closes the unfinished requests. The server notices this a little later, so the large request
  // is tried several times.
  half.clear();
  int tries = 0;
  while (sendLarge() != 200) ASSERT_LT(++tries, 100) << "the server soon hears who has left";
}

TEST(HttpServer, WhoTakesNothingHoldsUpNobodyAndLosesTheConnection) {
  // Much more than the buffers of a connection usually hold, so the server can't finish sending to
  // somebody who doesn't read.
  constexpr std::size_t size = 16 * 1024 * 1024;
  const std::string film = testing::TempDir() + "film";
  std::ofstream(film) << std::string(size, 'x');
  HttpServer server("127.0.0.1", 0, {}, std::chrono::milliseconds(500));
  server.Start(
      [&](auto& request) { return HttpResponse{.body = request.body, .file = request.path == "/film" ? film : ""}; });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  std::list<Client> greedy;
  // Asks for the film but doesn't read the answer.
  for (int i = 0; i < 20; ++i) greedy.emplace_back(address).Ask("GET /film HTTP/1.1\r\n\r\n");
  EXPECT_EQ(Client(address).Send("POST", "/", "hello").body, "hello");
  // Three times the limit of 500 milliseconds, so the server has given up on these clients before
  // one of them begins to read.
  std::this_thread::sleep_for(std::chrono::milliseconds(1500));
  EXPECT_THROW(greedy.front().Hear(), Error);
  EXPECT_EQ(Client(address).Send("GET", "/film").body.size(), size);
}

TEST(HttpServer, WhoHasAskedForSomethingStaysWhateverStrangersOpen) {
  HttpServer server("127.0.0.1", 0, {}, std::chrono::seconds(20), "key");
  server.Start([](auto&) { return HttpResponse{.body = "page"}; });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
  Client guest(address);
  // The guest asks for the path that matches the key given to the server. This sets the connection
  // apart from those that have asked for nothing.
  EXPECT_EQ(guest.SendRaw("GET /key HTTP/1.1\r\n\r\n").body, "page");
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  // Both ends of each connection belong to this process, so 1100 strangers need about 2200 open
  // files. The usual soft limit is often lower, and is raised as far as the system allows.
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  std::list<Client> strangers;
  for (int i = 0; i < 1100; ++i) strangers.emplace_back(address);
  EXPECT_EQ(guest.SendRaw("GET /key HTTP/1.1\r\n\r\n").body, "page");
}

TEST_F(ServicesTest, FilmsAreServedPieceByPiece) {
  options.packs = options.data / "packs";
  std::filesystem::create_directories(options.packs);
  std::ofstream(options.packs / "film") << "0123456789";
  Restart();
  Client client(services->Address("packs"));
  // The file has ten bytes, numbered 0 to 9. An end beyond the file is cut to 9, "-3" means the
  // last three bytes, and a start at 10 can't be satisfied. A reversed range, several ranges or an
  // unknown unit are ignored, and the whole file is sent.
  const struct {
    const char* range;
    int status;
    const char* body;
    const char* place;
  } cases[] = {
      {"bytes=0-3", 206, "0123", "Content-Range: bytes 0-3/10\r\n"},
      {"bytes=4-", 206, "456789", "Content-Range: bytes 4-9/10\r\n"},
      {"bytes=8-99", 206, "89", "Content-Range: bytes 8-9/10\r\n"},
      {"bytes=-3", 206, "789", "Content-Range: bytes 7-9/10\r\n"},
      {"bytes=10-", 416, "", "Content-Range: bytes */10\r\n"},
      {"bytes=5-4", 200, "0123456789", ""},
      {"bytes=0-1,4-5", 200, "0123456789", ""},
      {"pages=1-2", 200, "0123456789", ""},
  };
  for (const auto& [range, status, body, place] : cases) {
    // Assigned rather than added, so that each request carries a single range.
    client.extraHeads = std::string("Range: ") + range + "\r\n";
    const Client::Answer answer = client.Send("GET", "film");
    EXPECT_EQ(answer.status, status) << range;
    EXPECT_EQ(answer.body, body) << range;
    // An empty text is found in any head, so the last three cases check nothing here.
    EXPECT_THAT(answer.head, testing::HasSubstr(place)) << range;
  }
}

TEST_F(ServicesTest, PacksAreServedButNothingBesideThem) {
  // The folder lies inside the data folder, right beside the services' database, which the paths
  // with ".." below try to reach.
  options.packs = options.data / "packs";
  std::filesystem::create_directories(options.packs / "stickers");
  std::ofstream(options.packs / "stickers/101") << "content";
  Restart();
  Client client(services->Address("packs"));
  const Client::Answer pack = client.Send("GET", "stickers/101");
  EXPECT_EQ(pack.status, 200);
  EXPECT_EQ(pack.body, "content");
  const std::string endless(300, 'x');
  // Besides a folder and a missing file, these are an absolute path, a way upwards in two
  // spellings and a name longer than file systems usually allow. All must look like files that
  // don't exist.
  for (const char* path :
       {"stickers", "nothing", "/etc/passwd", "../services.db", "..%2Fservices.db", endless.c_str()}) {
    EXPECT_EQ(client.Send("GET", path).status, 404) << path;
  }
}

TEST_F(ServicesTest, LongAnswersComePackedToWhoeverCanUnpackThem) {
  Client client = Api();
  client.token = services->Shared().configuration.ProductToken();
  // Asked for without `Accept-Encoding`, so this is the unpacked text to compare with.
  const std::string plain = client.Send("GET", "sync/").body;
  const auto isPacked = [&](const Client::Answer& answer) {
    return answer.head.find("Content-Encoding: gzip\r\n") != answer.head.npos;
  };
  // Removes the server's time from an answer, so that two answers can be compared.
  const auto withoutTime = [](const std::string& text) {
    // The quotes are escaped in the pattern because the time stands in a JSON text inside another
    // JSON text.
    return std::regex_replace(text, std::regex(R"((server_time\\":\\")[^"]*)"), "$1");
  };
  client.extraHeads = "Accept-Encoding: gzip, deflate\r\n";
  for (int i = 0; i < 2; ++i) {
    const Client::Answer packed = client.Send("GET", "sync/");
    EXPECT_TRUE(isPacked(packed));
    EXPECT_LT(packed.body.size(), plain.size() / 5);
    EXPECT_EQ(withoutTime(Gunzip(packed.body, plain.size())), withoutTime(plain));
  }
  // This answer is too short to be worth packing, though the client would accept it.
  EXPECT_FALSE(isPacked(client.Send("GET", "serverTime/")));
  client.extraHeads += "Range: bytes=0-9\r\n";
  // The range counts bytes of the plain text. A piece of packed data would be of no use on its
  // own.
  EXPECT_EQ(client.Send("GET", "sync/").body, plain.substr(0, 10));
}

TEST_F(ServicesTest, EveryRequestNeedsItsToken) {
  Client client = Api();
  EXPECT_EQ(client.Send("PUT", "login/").status, 401);
  EXPECT_EQ(client.Send("GET", "sync/").status, 401);
  client.token = services->Shared().configuration.ProductToken();
  EXPECT_EQ(client.Send("GET", "sync/").status, 200);
  // The product token is enough for general data, but signing in needs another one and answers as
  // if this one had run out.
  EXPECT_EQ(client.Send("PUT", "login/").Data(), "token_expired");
}

TEST_F(ServicesTest, OtherMachinesGetNothingInPlainText) {
  const auto ask = [&](const std::string& path) {
    const std::string config = services->Address("config");
    // Cuts off the last part of the address, so that the test can ask for any path on the server.
    Client client(config.substr(0, config.rfind('/')));
    client.token = services->Shared().configuration.ProductToken();
    return client.Send("GET", path);
  };
  EXPECT_EQ(ask("/api/sync/").status, 200);
  // From here on, the server takes the client for another machine in the local network.
  clientAddress = "192.168.1.7";
  // "%61" is the letter a, so the second path is the first one in another spelling. The check has
  // to look at the decoded path.
  for (const char* path : {"/api/sync/", "/%61pi/sync/", "/files/a", "/packs/a", "/push/a", "/balancer/v1/voice/key"}) {
    EXPECT_EQ(ask(path).status, 403) << path;
  }
  EXPECT_EQ(ask("/config/../api/sync/").status, 404);
  EXPECT_EQ(ask("/rules").status, 200) << "browsers warn of certificates that no authority has signed";
  EXPECT_THAT(ask("/config/v1/client/get").body, testing::HasSubstr("CLOSED")) << "older games have to be updated";
  // The setting outlives this test and would make requests of later tests look like those of a
  // stranger.
  clientAddress = nullptr;
}

TEST_F(ServicesTest, ARepeatedRequestHasItsEffectOnce) {
  Client client = Api();
  client.SignIn("device");
  const std::string souvenir = R"({"client_id":"GiftUI","item_id":"3","anonymous":"0"})";
  client.repeatKey = "key";
  const std::string first = client.Send("POST", "apply_souvenor/", souvenir).Data();
  // The answer to a repeated request must survive a restart and 20 days, so it can't be kept in
  // memory alone.
  Restart();
  SetClock(std::chrono::hours(24 * 20));
  Client again = Api();
  again.SignIn("device");  // the player signs in again and gets a new login token
  // The login token is a new one, so the key has to be remembered for the player and not for the
  // token.
  again.repeatKey = "key";
  EXPECT_EQ(again.Send("POST", "apply_souvenor/", souvenir).Data(), first);
  again.repeatKey = "";
  EXPECT_EQ(Json::Parse(again.Send("GET", "get_client_souvenirs/?page=0").Data())["total_count"], Json(1));
  // Without a key, the same request counts as a new wish, and a second souvenir is added.
  again.Send("POST", "apply_souvenor/", souvenir);
  EXPECT_EQ(Json::Parse(again.Send("GET", "get_client_souvenirs/?page=0").Data())["total_count"], Json(2));
}

TEST_F(ServicesTest, ARepeatedRequestWaitsForTheFirst) {
  Client slow = Api();
  slow.SignIn("device");
  Client impatient = Api();
  // The same token and the same key make both clients look like one device that has sent its
  // request twice.
  impatient.token = slow.token;
  impatient.repeatKey = slow.repeatKey = "key";
  services->Tests().Add({.path = "/api/userStatistics/", .delay = std::chrono::milliseconds(300)});

  std::thread first([&] { EXPECT_EQ(slow.Send("PUT", "userStatistics/", "{}").status, 200); });
  // The first answer is held back for 300 milliseconds, so after 100 the second request arrives
  // while the first is still being handled.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  const Client::Answer early = impatient.Send("PUT", "userStatistics/", "{}");
  EXPECT_EQ(early.status, 202);
  EXPECT_EQ(early.Data(), "already_processing");
  first.join();
  EXPECT_EQ(impatient.Send("PUT", "userStatistics/", "{}").status, 200);
}

TEST_F(ServicesTest, TestsCanPlanAnswersOverHttp) {
  // Has to be set before the restart, because the running services were started without it.
  options.testable = true;
  Restart();
  Client client = Api();
  client.SignIn("device");
  const std::string base = services->Address("config").substr(0, services->Address("config").rfind('/'));
  // The planned answer is given twice. The third login is handled normally again.
  EXPECT_EQ(Client(base).Send("POST", "/test/answers", R"({"path":"/api/login/","status":503,"times":2})").status, 200);
  EXPECT_EQ(client.Send("PUT", "login/").status, 503);
  EXPECT_EQ(client.Send("PUT", "login/").status, 503);
  EXPECT_EQ(client.Send("PUT", "login/").status, 200);
}

TEST_F(ServicesTest, AddressesAreThoseByWhichTheClientCame) {
  Client client(services->Address("config"));
  client.token = services->Shared().configuration.ProductToken();
  const std::string port = std::to_string(std::stoi(services->Address("api").substr(17)));
  const auto base = [&](const std::string& host) {
    const std::string text = client
                                 .SendRaw("GET /config/v1/client/get HTTP/1.1\r\nHost: " + host +
                                          "\r\nx-access-token: " + client.token + "\r\n\r\n")
                                 .body;
    return Json::Parse(text)["data"]["properties"]["BASE_URL_V2"].As<std::string>();
  };
  EXPECT_EQ(base("192.168.1.7:" + port), "http://192.168.1.7:" + port + "/api/");
  // A quote can't be part of a host name, so the server uses its own address instead of repeating
  // what the client has sent.
  EXPECT_EQ(base("a\"b"), "http://127.0.0.1:" + port + "/api/");

  const Json rooms =
      Json::Parse(Client(services->Address("api"))
                      .SendRaw("GET /balancer/v1/realtime/get?protocol=4 HTTP/1.1\r\nHost: 127.0.0.1\r\n\r\n")
                      .body);
  EXPECT_EQ(rooms["Data"]["Address"].As<std::string>(), services->Address("realtime"));
  // The client has asked for protocol 4, but is told the one that the server offers.
  EXPECT_EQ(rooms["Data"]["Protocol"], Json(1));
}

TEST_F(ServicesTest, WhoeverPlaysOnTheHostsOwnMachineInvitesOthersToItInEveryNetwork) {
  // The services listen in all networks, but this is no address that a client could connect to.
  // They have to name a real one, depending on who is asking.
  options.address = "0.0.0.0";
  Restart();
  const std::string config = services->Address("config"), here = "http://127.0.0.1:";
  EXPECT_THAT(config, testing::StartsWith(here)) << "the player finds them there themselves";
  EXPECT_EQ(ReadText(options.data / "ready"), services->ReadyLine());
  Client client = Api();
  client.token = services->Shared().configuration.ProductToken();
  for (const char* const address : {"192.168.1.5", "10.0.0.7"}) {
    // The machine changes its network without a restart, so an address found earlier must not be
    // kept.
    network = address;
    Client(config).Send("GET", "/v1/client/get");
    const std::string invitations = Json::Parse(client.Send("GET", "sync/").Data())["data"].As<std::string>();
    // The rest of `config` after `here` is the port and "/config", so both sides end in the same
    // way and differ only if the host is wrong.
    EXPECT_EQ(Json::Parse(invitations)["invitation_address"].As<std::string>() + "/config",
              "http://" + std::string(address) + ":" + config.substr(here.size()));
  }
}

}  // namespace veloria::server
