/*
 * Checks how web pages in a browser reach the servers through the one HTTP port, and which pages
 * are turned away. A link goes to a path that holds the port of the wanted server, either as a
 * WebSocket or, where the browser refuses those, as one long answer together with numbered POST
 * requests. Other tests cover foreign origins and host names, the cookie and the pass by which a
 * device is known again, the files of the page, and the opening of the services to other machines.
 * Most addresses are cut from those that the services report, because the ports change from run to
 * run.
 */
#include "net/transport/WebSocketLink.h"
#include "server/http/HttpServer.h"
#include "server/page/DeviceCookie.h"
#include "tests/net/Fixture.h"
#include "tests/server/Fixture.h"
#include "tests/server/LinkToken.h"

namespace veloria::server {

namespace {

// A web page's link to one of the servers, which goes through the port of the HTTP server.
class PageLink final : net::LinkOwner {
 public:
  // The target is the port of the config server, while the path names the server that is really
  // wanted. If place ends in ":4711" and path is "/vnr", the way becomes "/link/4711/vnr". Cutting
  // at the colon works whatever the length of the host is.
  PageLink(const Services& services, const std::string& station, const std::string& path) {
    const std::string config = services.Address("config"), place = services.Address(station);
    const net::LinkTarget target{.protocol = net::ConnectionProtocol::WebSocketSecure,
                                 .host = "127.0.0.1",
                                 .port = static_cast<std::uint16_t>(std::stoi(config.substr(config.rfind(':') + 1))),
                                 .authorityFile = services.Address("authority")};
    const std::string way = "/link" + place.substr(place.find(':')).replace(0, 1, "/") + path;
    loop_.Run([&] { link_ = net::OpenWebSocketLink(loop_, target, *this, {way}); });
  }
  // Closes the link on the loop, where it was also opened, before the members that its callbacks
  // use are destroyed.
  ~PageLink() {
    loop_.Run([this] { link_->Close(); });
  }

  // Greets the server as this player, and returns what it answers.
  net::Envelope Greet(const std::string& player, const std::string& token) {
    const net::ConnectPacket greeting{configuration::Configuration().ProductToken(), 1, player};
    // Nothing can be sent before the link is up, so this works through the queue until then, and
    // after sending until an answer is there.
    net::PumpUntil(queue_, [&] { return link_->IsUp(); });
    link_->Send(net::Encode(net::Envelope{.action = net::OutgoingPacketActions::ConnectWithRemoteConfig,
                                          .clientToken = token,
                                          .payload = net::Encode(greeting)}),
                net::SendType::Reliable);
    net::PumpUntil(queue_, [&] { return !answers_.empty(); });
    // If no answer has come, an empty envelope lets the test report a wrong action, where front()
    // on an empty vector would be undefined.
    return answers_.empty() ? net::Envelope() : answers_.front();
  }

 private:
  // Called by the link with bytes that are only lent, so the message is decoded here and the
  // result travels in the task. The task runs when Greet pumps the queue, which keeps answers_ out
  // of the loop's hands.
  void OnLinkMessage(std::span<const std::uint8_t> message) override {
    queue_.Post([this, answer = *net::Decode<net::Envelope>(message)] { answers_.push_back(answer); });
  }
  // A broken or closed link needs no handling of its own: it leaves answers_ empty, and Greet
  // shows that.
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string&, bool) override {}

  // Members are destroyed from the last to the first, so the link and the loop are gone before the
  // queue and the answers that OnLinkMessage reaches through this.
  MainThreadQueue queue_;
  std::vector<net::Envelope> answers_;
  net::Loop loop_;
  std::shared_ptr<net::Link> link_;
};

}  // namespace

TEST_F(ServicesTest, PagesReachEveryServerThroughThePortFromWhichTheyCome) {
  options.address = "0.0.0.0";
  Restart();
  const std::string token = LinkTokenOf(*services, "Khosrow");
  for (const char* const station : {"realtime", "chat", "voice"}) {
    // The link lives until the end of this statement. The answer is returned by value and outlives
    // it.
    const net::Envelope answer = PageLink(*services, station, "/vnr").Greet("Khosrow", token);
    EXPECT_EQ(answer.action, net::OutgoingPacketActions::ConnectWithRemoteConfig) << station;
  }
}

// The page's side of a WebSocket is sent in pieces by POST, and the server's side comes as the
// body of a first answer that stays open. The pieces are parts of one stream of bytes, so they may
// be cut anywhere, even within a frame.
TEST_F(ServicesTest, PagesWhoseBrowserRefusesWebSocketsSendOrdinaryRequests) {
  const std::string config = services->Address("config");
  const std::string path = "/link" + services->Address("realtime").replace(0, 10, "/") + "/vnr";
  const auto greetingOf = [&](const std::string& player) {
    const net::ConnectPacket packet{configuration::Configuration().ProductToken(), 1, player};
    const net::Bytes greeting = net::Encode(net::Envelope{.action = net::OutgoingPacketActions::ConnectWithRemoteConfig,
                                                          .clientToken = LinkTokenOf(*services, player),
                                                          .payload = net::Encode(packet)});
    // A whole binary message of more than 125 bytes, with a mask that changes nothing.
    std::string frame = "\x82\xfe";
    // The length follows in two bytes, the higher one first: 300 bytes give 1 and 44, as 1 * 256 +
    // 44 = 300. This form holds up to 65535 bytes. The four zero bytes of the mask come next, then
    // the message.
    frame += static_cast<char>(greeting.size() / 256);
    frame += static_cast<char>(greeting.size() % 256);
    return frame.append(4, '\0').append(greeting.begin(), greeting.end());
  };
  // Two connections are needed, because the first stays busy with the answer that doesn't end
  // while the other sends the pieces.
  Client answer(config.substr(0, config.rfind('/'))), requests(config.substr(0, config.rfind('/')));
  const Client::Answer begin = answer.Send("POST", path);
  const std::string& head = begin.head;
  const std::size_t name = head.find("X-Link: ");
  // The test must stop here if the header is missing. Otherwise npos + 8 would wrap round to 7,
  // and a piece of some other header would be taken for the link's name.
  ASSERT_NE(name, head.npos) << head;
  // Sends one piece under its number, counted from 0, and returns the status.
  const auto send = [&](int number, const std::string& piece, const std::string& link) {
    requests.extraHeads = "X-Link: " + link + "\r\nX-Piece: " + std::to_string(number) + "\r\n";
    return requests.Send("POST", path, piece).status;
  };
  // "X-Link: " has eight characters, and the name after it has 32.
  const std::string link = head.substr(name + 8, 32), greeting = greetingOf("Khosrow");
  EXPECT_EQ(send(0, greeting, std::string(32, '0')), 404) << "nobody guesses a link's name";
  EXPECT_EQ(send(0, greeting.substr(0, 50), link), 200);
  // The repeated piece is accepted but must not be added to the stream again. With its first 50
  // bytes doubled the greeting would be unreadable, and the answer awaited below wouldn't come.
  EXPECT_EQ(send(0, greeting.substr(0, 50), link), 200) << "a browser repeats a request whose answer was lost";
  EXPECT_EQ(send(1, greeting.substr(50), link), 200);
  // Part of the answer may have arrived together with the head of the first one, so both parts are
  // searched.
  EXPECT_THAT(begin.body + answer.HearUntil("Khosrow"), testing::HasSubstr("HTTP/1.1 101"));
  // After pieces 0 and 1 the next would be 2. A gap can't be filled in the stream, so number 3
  // ends the whole link instead of being kept.
  EXPECT_EQ(send(3, greeting, link), 404) << "a piece is missing";
  EXPECT_THROW(answer.HearUntil("more"), Error) << "so the link has ended";
}

TEST_F(ServicesTest, PagesOfOthersGetNothing) {
  const std::string config = services->Address("config"), own = config.substr(0, config.rfind('/'));
  // A request that names no origin is served, and so is one from the page's own origin. From
  // another site only a navigation by GET gets through, as when somebody follows a link, but not
  // into a frame. A form sent to "/coming" from elsewhere is a navigation too, yet it is refused
  // because it would change something.
  const struct {
    std::string path, heads;
    bool isServed;
  } cases[] = {
      {"/rules", "", true},
      {"/rules", "Origin: http://127.0.0.1", true},
      {"/rules", "Origin: https://elsewhere.example", false},
      {"/rules", "Origin: null", false},
      {"/rules", "Sec-Fetch-Site: same-origin", true},
      {"/rules", "Sec-Fetch-Site: same-site", false},
      {"/rules", "Sec-Fetch-Site: cross-site\r\nSec-Fetch-Mode: navigate\r\nSec-Fetch-Dest: document", true},
      {"/rules", "Sec-Fetch-Site: cross-site\r\nSec-Fetch-Mode: navigate\r\nSec-Fetch-Dest: empty", true},
      {"/rules", "Sec-Fetch-Site: cross-site\r\nSec-Fetch-Mode: no-cors\r\nSec-Fetch-Dest: empty", false},
      {"/rules", "Sec-Fetch-Site: cross-site\r\nSec-Fetch-Mode: navigate\r\nSec-Fetch-Dest: iframe", false},
      {"/coming", "Sec-Fetch-Site: cross-site\r\nSec-Fetch-Mode: navigate\r\nSec-Fetch-Dest: document", false},
      {"/link" + services->Address("realtime").replace(0, 10, "/") + "/vnr", "Origin: https://elsewhere.example",
       false},
  };
  for (const auto& [path, heads, isServed] : cases) {
    Client client(own);
    // An empty heads must add nothing, since a lone line end would close the header too early.
    if (!heads.empty()) client.extraHeads = heads + "\r\n";
    const std::string method = path == "/rules" ? "GET" : "POST";
    EXPECT_EQ(client.Send(method, path).status, isServed ? 200 : 403) << path << " " << heads;
  }
  // This request has neither an Origin nor a Sec-Fetch header, so the foreign Host is what gets it
  // refused. To the browser, a page under such a name would have the same origin as the server.
  EXPECT_EQ(Client(own).SendRaw("GET /rules HTTP/1.1\r\nHost: elsewhere.example:8640\r\n\r\n").status, 403)
      << "its name leads here";
}

TEST_F(ServicesTest, ABrowsersDeviceIsKnownAgainByItsCookie) {
  const std::string config = services->Address("config");
  Client page(config.substr(0, config.rfind('/')));
  const auto ask = [&](const std::string& heads, const std::string& id) {
    page.extraHeads = heads + "\r\n";
    return page.Send("POST", "/device", id);
  };
  // The heads with which a browser sends a form as a navigation. Even so, a foreign origin doesn't
  // get to set the device.
  const std::string own = "Origin: http://127.0.0.1", form = "\r\nSec-Fetch-Mode: navigate\r\nSec-Fetch-Dest: document";
  const std::string head = ask(own, "f17").head;
  // "Set-Cookie: " has twelve characters. The cookie is cut off at the first semicolon, because a
  // browser sends back only the name and the value, not the attributes.
  const std::size_t begin = head.find("Set-Cookie: ") + 12;
  const std::string cookie = head.substr(begin, head.find(';', begin) - begin);
  // An empty body asks who this is, and the answer must come from the cookie that the server
  // itself has set, not from the similar ones around it.
  EXPECT_EQ(ask(own + "\r\nCookie: device-1=e9; " + cookie + "; other=f18", "").body, "f17");
  EXPECT_EQ(ask(own + "\r\nCookie: device-1=e9", "").body, "");
  // An id that holds a line break would begin a header of its own in the answer, so it is refused.
  EXPECT_EQ(ask(own, "f17\r\nSet-Cookie: all=1").status, 400);
  EXPECT_EQ(ask("Origin: http://elsewhere.example" + form, "f18").status, 403);
}

TEST_F(ServicesTest, APassBringsTheDeviceAlongToAnotherAddressOfTheHost) {
  const Core& core = services->Shared();
  HttpRequest page{.method = Method::Post, .headers = {{"origin", "http://ali"}, {"host", "ali"}}, .body = "f17"};
  page.from = "192.168.1.7";
  // For this request the body of the answer is a pass, which is tied to the address in from. The
  // clock is moved only afterwards, so the days below count from here.
  const std::string pass = DeviceCookie(core, page).body;
  std::string changed = pass;
  // Flips the lowest bit of one character in the middle. The length stays the same, so only a
  // check of the contents can notice it.
  changed[changed.size() / 2] ^= 1;
  EXPECT_THAT(pass, testing::Not(testing::HasSubstr("f17")));
  // The first two cases are alike on purpose: a pass may be used more than once. It fails from
  // another address, when it was changed, when it is just the bare id, and after three days,
  // though after one day it is still good.
  const struct {
    std::string pass, from;
    int days;
    bool isValid;
  } cases[] = {{pass, "192.168.1.7", 1, true},     {pass, "192.168.1.7", 1, true},   {pass, "192.168.1.8", 1, false},
               {changed, "192.168.1.7", 1, false}, {"f17", "192.168.1.7", 1, false}, {pass, "192.168.1.7", 3, false}};
  for (const auto& [brought, from, days, isValid] : cases) {
    SetClock(std::chrono::days(days));
    HttpRequest request{.query = {{"talk", ""}}};
    request.from = from;
    const HttpResponse answer = ComeByPass(core, brought, request);
    EXPECT_EQ(answer.status, isValid ? 302 : 403) << from << " after " << days << " days";
    // The device's cookie may come only with an accepted pass, so a refusal must not carry the id.
    EXPECT_EQ(answer.heads.find("=f17;") != answer.heads.npos, isValid);
  }
  page.isFromElsewhere = true;
  EXPECT_EQ(DeviceCookie(core, page).body, "") << "all guests from one home have the same address";
}

TEST_F(ServicesTest, AGameThatWasOpenedBeforeAnUpdateStillGetsItsMusic) {
  options.page = options.data / "page";
  // Each file holds its own path as its text, so the body of an answer tells from which folder it
  // was served.
  for (const char* file : {"page/index.html", "page.old/index.html", "page.old/music-0123456789.mp3"}) {
    std::filesystem::create_directories((options.data / file).parent_path());
    std::ofstream(options.data / file) << file;
  }
  Restart();
  const std::string config = services->Address("config");
  Client page(config.substr(0, config.rfind('/')));
  // The new page has no such file, so the old folder helps out. The index is in both, and there
  // the new one must win.
  EXPECT_EQ(page.Send("GET", "/play/music-0123456789.mp3").body, "page.old/music-0123456789.mp3");
  EXPECT_EQ(page.Send("GET", "/play/").body, "page/index.html");
}

// A page at this machine's number loads the icon by the machine's name, and goes there if it gets one.
TEST_F(ServicesTest, PagesAtOtherAddressesGetOnlyTheIcon) {
  options.page = options.data / "page";
  std::filesystem::create_directories(options.page);
  for (const char* file : {"index.html", "icon.svg"}) std::ofstream(options.page / file) << file;
  Restart();
  const std::string config = services->Address("config");
  Client page(config.substr(0, config.rfind('/')));
  // This header tells browsers whether pages of another origin may load the file. The line end in
  // the pattern makes sure that the value stops there.
  EXPECT_THAT(page.Send("GET", "/play/icon.svg").head, testing::HasSubstr("Resource-Policy: cross-origin\r"));
  EXPECT_THAT(page.Send("GET", "/play/").head, testing::HasSubstr("Resource-Policy: same-origin\r"));
}

TEST_F(ServicesTest, PagesOfOthersOpenNoLinkToTheMatchServer) {
  options.hasMatches = true;
  Restart();
  // Ends without the empty line that closes a header, so that each request below can add its last
  // lines.
  const std::string greeting =
      "GET /socket.io/ HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
      "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n";
  EXPECT_EQ(Client(services->Address("matches")).SendRaw(greeting + "\r\n").status, 101);
  // Programs send no Origin, but browsers do, so any Origin is a sign of a page here. Even the
  // server's own address is refused, and by hanging up, not with a status.
  EXPECT_THROW(Client(services->Address("matches")).SendRaw(greeting + "Origin: http://127.0.0.1\r\n\r\n"), Error);
}

TEST_F(ServicesTest, TheHostLetsOtherMachinesInAndOutAgain) {
  // Blocks of four ports by process: process 3002 gets 2 * 4 = 8, so 20008, and the rooms are then
  // at 20009.
  options.networkPort = 20'000 + getpid() % 3000 * 4;
  Restart();
  const std::string network = "http://127.0.0.1:" + std::to_string(options.networkPort);
  // The parameter hides the fixture's services within this lambda. It is the address of the server
  // that is asked, and the result is the address at which that server says the rooms are.
  const auto findRooms = [&](const std::string& services) {
    return Json::Parse(Client(services).Send("GET", "/balancer/v1/realtime/get").body)["Data"]["Address"]
        .As<std::string>();
  };
  // The braces matter: with parentheses the statement would declare a variable named network
  // instead of connecting to that address.
  EXPECT_THROW(Client{network}, Error);
  const std::string here = services->Address("realtime");
  services->SetOpen(true);
  // Who asks through the network port is sent to a network port, and who asks at the local one
  // still gets the address from before the opening. The server must therefore go by the port at
  // which the question came in.
  EXPECT_EQ(findRooms(network), "127.0.0.1:" + std::to_string(options.networkPort + 1));
  EXPECT_EQ(findRooms(services->Address("push").substr(0, services->Address("push").rfind('/'))), here);
  EXPECT_THAT(ReadText(options.data / "address"), testing::EndsWith(":" + std::to_string(options.networkPort) + "\n"));
  // The file with the address must go together with the open port, or it would name a place where
  // nobody answers.
  services->SetOpen(false);
  EXPECT_THROW(Client{network}, Error);
  EXPECT_FALSE(std::filesystem::exists(options.data / "address"));
}

}  // namespace veloria::server
