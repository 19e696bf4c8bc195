/*
 * Plays conversations between real clients and a match server that runs in the same process, over
 * connections to this machine. Add logs a client in, Until drains the queue and updates the
 * clients until a condition holds, and Ask builds on Until to turn a request with a callback into
 * a plain result. A test that expects news from the server has to wait for it inside Until,
 * because nothing else in the fixture drains the queue. Some tests also send packets over a bare
 * connection, past the client's own methods.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

#include "engine/platform/Preferences.h"
#include "games/match/VelorServer.h"
#include "server/Services.h"
#include "tests/server/Client.h"
#include "tools/drive/Network.h"

namespace veloria::server {
namespace {

using matches::CloseRoomResult;
using matches::MatchResult;
using matches::MatchStatus;
using matches::VelorServer;
using testing::ElementsAre;

// Tests of the match server. It sees each player of a test like somebody with a device of their own.
class MatchesTest : public testing::Test {
 protected:
  // mkdtemp writes the folder's real name over the six X's, so the pattern has to be an array that
  // can be changed. A folder of its own keeps what one test stores out of the next.
  explicit MatchesTest(const MatchServer::Options& options = {}) : server(options) {
    char pattern[] = "/tmp/veloria-matches-XXXXXX";
    folder = mkdtemp(pattern);
    Preferences::Open(folder);
  }
  ~MatchesTest() override {
    players.clear();
    std::filesystem::remove_all(folder);
  }

  // The credentials belong to the whole process, so the token is set just before the client that
  // is to use it is made. A token of an earlier client brings back that client's account, as the
  // test of a lost seat shows. The reference stays valid while more clients are added, because the
  // vector holds pointers.
  VelorServer& Add(std::string token = "", std::string host = "127.0.0.1") {
    Credentials::Set("LoginToken", token);
    auto& player = *players.emplace_back(std::make_unique<VelorServer>(
        queue, VelorNetConfig{.hostAddress = host, .port = server.Port(), .bundleId = "game"}));
    player.Connect();
    EXPECT_TRUE(Until([&] { return player.IsLogin(); }));
    return player;
  }

  // Each round sleeps for a millisecond, so the usual patience is at least five seconds. The
  // condition is asked before anything is drained, and once more at the end, so it must bear being
  // asked again after it has held.
  bool Until(const std::function<bool()>& condition, int patience = 5000) {
    for (int i = 0; i < patience && !condition(); ++i) {
      queue.Drain();
      for (const auto& player : players) player->Update(0.001f, 0.001f, true);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  }

  // Sends a request to the match server, waits for the answer and returns it.
  template <typename Request>
  MatchResult Ask(const Request& request) {
    // The callback has its own share of the answer, so an answer that comes after Ask has given up
    // still finds a place to be written to.
    const auto answer = std::make_shared<std::optional<MatchResult>>();
    request([answer](MatchResult result) { *answer = result; });
    EXPECT_TRUE(Until([&] { return answer->has_value(); }));
    return answer->value_or(MatchResult::Fail);
  }
  MatchResult Make(VelorServer& player) {
    // The room is for two players, so the first player's call makes a room, the second one's fills
    // it, and the third one's makes another.
    return Ask([&](auto done) { player.CreateAndJoin("Hokm", 2, {}, Json::Record{{"name", "x"}}, done); });
  }

  std::string folder;
  MainThreadQueue queue;
  MatchServer server;
  std::vector<std::unique_ptr<VelorServer>> players;
};

TEST_F(MatchesTest, BringsPlayersTogetherAndPassesOnWhatTheySay) {
  VelorServer &first = Add(), &second = Add(), &third = Add();
  ASSERT_EQ(Make(first), MatchResult::Succeed);
  EXPECT_TRUE(server.HasPlace(first.CurrentRoom()->roomId));
  ASSERT_EQ(Make(second), MatchResult::Succeed);
  EXPECT_FALSE(server.HasPlace(first.CurrentRoom()->roomId));
  ASSERT_EQ(Make(third), MatchResult::Succeed);
  EXPECT_EQ(first.CurrentRoom()->roomId, second.CurrentRoom()->roomId);
  EXPECT_NE(first.CurrentRoom()->roomId, third.CurrentRoom()->roomId) << "the room was full";
  ASSERT_TRUE(Until([&] { return first.CurrentRoom()->members.size() == 2; }));
  // Players see their own login token in the list of a room's members, but not the tokens of others.
  EXPECT_EQ(second.CurrentRoom()->members[1].loginToken, second.LoginToken());
  EXPECT_NE(second.CurrentRoom()->members[0].loginToken, first.LoginToken());
  EXPECT_EQ(first.CurrentRoom()->members[1].loginToken, second.AccountId());

  std::vector<std::string> heard;
  second.OnReceivedMessage = [&](const matches::RoomMessage& message) {
    heard.push_back(message.sender->loginToken + " " + message.theMessage.Write());
  };
  bool isEcho = false;
  first.OnReceivedMessage = [&](const auto&) { isEcho = true; };
  EXPECT_EQ(Ask([&](auto done) { first.SendMessage(Json::Record{{"card", 7}}, done); }), MatchResult::Succeed);
  ASSERT_TRUE(Until([&] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre(first.AccountId() + R"( {"card":7})"));
  EXPECT_FALSE(isEcho);

  std::vector<std::string> changed;
  second.OnRoomDataUpdated = [&](const std::string& key) { changed.push_back(key); };
  // The first "1" and the "2" change the value, while the second "1" leaves it as it is. So three
  // requests succeed, but the other player hears of two changes.
  for (const char* value : {"1", "1", "2"}) {
    EXPECT_EQ(Ask([&](auto done) { first.SetRoomData("round", value, done); }), MatchResult::Succeed);
  }
  ASSERT_TRUE(Until([&] { return second.CurrentRoom()->roomData["round"] == "2"; }));
  EXPECT_THAT(changed, ElementsAre("round", "round"));

  // If two players' devices report the same step of the game, the server counts it once.
  int steps = 0;
  for (VelorServer* player : {&first, &second}) {
    player->OnGodData = [&](const Json&) { ++steps; };
    player->GodRun(Json::Record{{"deal", 1}}, matches::GoRunMode::Normal, [](auto) {});
  }
  // Two steps are one for each player; if the server counted both reports, there would be four.
  // The request that follows gives a repeated step time to arrive before the count is checked.
  ASSERT_TRUE(Until([&] { return steps >= 2; }));
  EXPECT_EQ(Ask([&](auto done) { second.SetRoomData("end", "", done); }), MatchResult::Succeed);
  EXPECT_EQ(steps, 2);
}

TEST_F(MatchesTest, LocksRoomsWithoutTellingTheWord) {
  VelorServer &host = Add(), &guest = Add();
  const auto create = [&](auto done) { host.Create("Hokm", 4, "ours", "Sesame1", {}, {}, {}, done); };
  bool isFirstAnswered = false;
  // Sends the same request twice without waiting in between. The list of rooms below shows that a
  // single room comes of it.
  create([&](auto) { isFirstAnswered = true; });
  ASSERT_EQ(Ask(create), MatchResult::Succeed);
  EXPECT_FALSE(isFirstAnswered) << "the later request hears the answers";

  std::vector<matches::VIPRoom> rooms;
  const auto list = [&] {
    rooms.clear();
    guest.GetVIPRooms([&](const auto& found) { rooms = found; });
    return Until([&] { return !rooms.empty(); });
  };
  ASSERT_TRUE(list());
  ASSERT_EQ(rooms.size(), 1u);
  EXPECT_EQ(rooms[0].roomName, "ours");
  EXPECT_TRUE(rooms[0].hasPassword);
  const auto join = [&](const char* password) {
    return Ask([&](auto done) { guest.Join(rooms[0].roomId, 4, "ours", password, {}, {}, done); });
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(join("*"), MatchResult::WrongPassword);
  EXPECT_EQ(guest.CurrentRoom(), nullptr);
  // The word is compared without regard to capitals, and the Persian digit counts as a 1, so this
  // opens a room locked with "Sesame1".
  EXPECT_EQ(join("sesame۱"), MatchResult::Succeed);

  guest.Leave();  // the player stays in the room, because nobody can simply leave a room that still waits for players
  ASSERT_NE(guest.CurrentRoom(), nullptr);
  EXPECT_EQ(Ask([&](auto done) { guest.Cancel(done); }), MatchResult::Succeed);
  EXPECT_EQ(guest.CurrentRoom(), nullptr);

  std::vector<CloseRoomResult> closed;
  const auto note = [&](CloseRoomResult result) { closed.push_back(result); };
  host.CloseRoom(note);
  ASSERT_TRUE(Until([&] { return !closed.empty(); }));
  host.CloseRoom(note);
  EXPECT_THAT(closed, ElementsAre(CloseRoomResult::Succeed, CloseRoomResult::IsClosed));
  EXPECT_EQ(Ask([&](auto done) { host.Cancel(done); }), MatchResult::Fail);
  EXPECT_EQ(join("sesame1"), MatchResult::Fail);
}

TEST_F(MatchesTest, NobodyFindsAWordByTryingThemAll) {
  VelorServer &host = Add(), &stranger = Add(), &guest = Add();
  ASSERT_EQ(Ask([&](auto done) { host.Create("Hokm", 4, "ours", "7", {}, {}, {}, done); }), MatchResult::Succeed);
  const std::string room = host.CurrentRoom()->roomId;
  const auto join = [&](VelorServer& player, const std::string& password) {
    return Ask([&](auto done) { player.Join(room, 4, "ours", password, {}, {}, done); });
  };
  // Ten wrong words use up the stranger's tries at this room. The right one is then refused with
  // the same answer, so the stranger can't tell that it was right.
  for (int i = 100; i < 110; ++i) EXPECT_EQ(join(stranger, std::to_string(i)), MatchResult::WrongPassword);
  EXPECT_EQ(join(stranger, "7"), MatchResult::WrongPassword);
  // A player who has tried too many wrong passwords for a room can't go on trying under the name of another new player.
  net::StickyConnection masked(queue, "127.0.0.1", server.Port());
  int refused = 0;
  masked.OnReceivedPacket = [&](const Json&, const std::string& act) { refused += act == "Match.OnJoin"; };
  masked.OnConnectedToServer = [&] {
    // A login comes before the tries 0, 10, 20 and so on. That makes 33 new players with ten tries
    // each, all over one connection.
    for (int i = 0; i < 330; ++i) {
      if (i % 10 == 0) masked.SendPacket(Json::Record{{"act", "Login"}, {"Data", Json::Record()}});
      masked.SendPacket(Json::Record{{"act", "Match.Join"}, {"SessionId", room}, {"Password", "no"}});
    }
  };
  masked.Connect();
  ASSERT_TRUE(Until([&] { return refused == 330; }));
  EXPECT_EQ(join(guest, "7"), MatchResult::Succeed) << "the player keeps nobody else out";
}

TEST_F(MatchesTest, AStrangersGarbageHidesNobodysRoom) {
  VelorServer &host = Add(), &guest = Add();
  net::StickyConnection stranger(queue, "127.0.0.1", server.Port());
  bool isHeard = false;
  stranger.OnConnectedToServer = [&] {
    stranger.SendPacket(Json::Record{{"act", "Login"}, {"Data", Json::Record()}});
    // A description of a room that isn't valid JSON. The server must refuse it, because no player's game could read it.
    stranger.SendPacket(Json::Record{{"act", "Match.Create"}, {"MaxPlayer", 4}, {"RoomPreview", R"("[")"}});
    // A very long description of a room. The server must refuse it, because it would send it to everybody who asks for
    // the list of rooms.
    const std::string endless(100'000, 'x');
    for (const char* const shown : {"Username", "Property"}) {
      stranger.SendPacket(Json::Record{{"act", "Match.Create"}, {"MaxPlayer", 4}, {shown, endless}});
    }
    // Asked last on the same connection, so its answer shows that the server has gone through the
    // requests before it.
    stranger.SendPacket(Json::Record{{"act", "GetAllOnlineUsers"}});
  };
  // Set anew by each packet, so it holds just as long as the latest packet is the answer to the
  // last request.
  stranger.OnReceivedPacket = [&](const Json&, const std::string& act) { isHeard = act.starts_with("OnGetAllOnline"); };
  stranger.Connect();
  ASSERT_TRUE(Until([&] { return isHeard; }));
  ASSERT_EQ(Ask([&](auto done) { host.Create("Hokm", 4, "ours", "", {}, {}, {}, done); }), MatchResult::Succeed);
  std::vector<matches::VIPRoom> rooms;
  guest.GetVIPRooms([&](const auto& found) { rooms = found; });
  EXPECT_TRUE(Until([&] { return !rooms.empty(); }));
  EXPECT_EQ(rooms.size(), 1u);
}

TEST_F(MatchesTest, RoomsWithEndlessNamesHideNoNewOnes) {
  const auto create = [this](const std::string& name) {
    VelorServer& host = Add();
    return Ask([&](auto done) { host.Create(name, 4, name, "", {}, {}, {}, done); });
  };
  constexpr std::size_t strangers = 90;
  // A very long name for a room, which becomes six times as long when it is sent as JSON.
  const std::string endless(1000, '\1');
  for (std::size_t i = 0; i < strangers; ++i) ASSERT_EQ(create(endless), MatchResult::Succeed);
  for (const char* const name : {"first", "second"}) ASSERT_EQ(create(name), MatchResult::Succeed);
  std::vector<std::string> names;
  Add().GetVIPRooms([&](const auto& rooms) {
    for (const matches::VIPRoom& room : rooms) names.push_back(room.roomName);
  });
  ASSERT_TRUE(Until([&] { return !names.empty(); }));
  EXPECT_LT(names.size(), strangers) << "nobody is sent more than they can take";
  // The newest rooms stand at the end of the list, so the ones left out are among the older ones.
  EXPECT_THAT(std::vector(names.end() - 2, names.end()), ElementsAre("first", "second"));
}

// Tests with a match server that removes players when they have been away for three seconds.
class ImpatientMatchesTest : public MatchesTest {
 protected:
  ImpatientMatchesTest() : MatchesTest({.longestAbsence = std::chrono::seconds(3)}) {}
};

TEST_F(ImpatientMatchesTest, KeepsTheSeatOfWhoLostTheirLinkForAWhile) {
  VelorServer &first = Add(), &second = Add();
  ASSERT_EQ(Make(first), MatchResult::Succeed);
  ASSERT_EQ(Make(second), MatchResult::Succeed);
  first.CloseRoom([](auto) {});
  ASSERT_TRUE(Until([&] { return second.CurrentRoom()->isClosed; }));
  std::vector<std::string> news;
  first.OnUserLowConnection = [&](const auto&) { news.push_back("away"); };
  first.OnPlayerLeft = [&](const auto& member) { news.push_back("left " + member.loginToken); };
  // Copied before the client is destroyed, because second refers to nothing afterwards.
  const std::string name = second.AccountId(), token = second.LoginToken();
  // Destroying the client cuts its link without taking the player out of the room, so the server
  // holds the seat for three seconds. The first player hears "away" and then "left", which fits
  // into the five seconds of Until.
  players.erase(players.begin() + 1);
  ASSERT_TRUE(Until([&] { return news.size() == 2; }));
  EXPECT_THAT(news, ElementsAre("away", "left " + name));
  EXPECT_EQ(Add(token).AccountId(), name);
}

TEST_F(MatchesTest, BringsWhoeverReturnsAllThatTheyMissed) {
  constexpr const char* ownWay = "127.0.0.77";
  // Carries what goes to an address that just the second client uses, so cutting it leaves the
  // first player's link alone. It has to be there before that client connects.
  Network network(ownWay, {server.Port()});
  VelorServer &first = Add(), &second = Add("", ownWay);
  ASSERT_EQ(Make(first), MatchResult::Succeed);
  ASSERT_EQ(Make(second), MatchResult::Succeed);
  first.CloseRoom([](auto) {});
  ASSERT_TRUE(Until([&] { return second.CurrentRoom()->isClosed; }));
  std::vector<std::string> seen, heard;
  first.OnUserLowConnection = [&](const auto&) { seen.push_back("away"); };
  first.OnReJoin = [&](const auto&) { seen.push_back("back"); };
  first.OnReceivedMessage = [&](const auto& message) { seen.push_back(message.theMessage.Write()); };
  second.OnReceivedMessage = [&](const auto& message) { heard.push_back(message.theMessage.Write()); };

  network.Cut();
  // Waits until the server has noticed the cut, so that the messages below are sent to somebody
  // whom it counts as away.
  ASSERT_TRUE(Until([&] { return !seen.empty(); }));
  for (const int card : {1, 2, 3}) first.SendMessage(card, [](auto) {});
  // Sent while the link is cut, so it arrives after the link is restored, and the first player
  // gets it before the news that its sender is back.
  second.SendMessage(4, [](auto) {});
  network.Restore();
  ASSERT_TRUE(Until([&] { return heard.size() == 3 && seen.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre("1", "2", "3"));
  EXPECT_THAT(seen, ElementsAre("away", "4", "back"));
}

TEST_F(MatchesTest, NobodyIsTalkedOutOfAGameWhileTheirLinkIsLost) {
  constexpr const char* ownWay = "127.0.0.77";
  Network network(ownWay, {server.Port()});
  VelorServer &first = Add(), &second = Add(), &away = Add("", ownWay);
  for (VelorServer* const player : {&first, &second, &away}) {
    Ask([&](auto done) { player->CreateAndJoin("Hokm", 3, {}, Json::Record{}, done); });
  }
  first.CloseRoom([](auto) {});
  ASSERT_TRUE(Until([&] { return away.CurrentRoom()->isClosed; }));
  std::vector<std::string> news;
  first.OnUserLowConnection = [&](const auto&) { news.push_back("away"); };
  first.OnPlayerLeft = [&](const auto&) { news.push_back("left"); };
  first.OnReJoin = [&](const auto&) { news.push_back("back"); };
  // Cuts the link of one player, lets others talk, and expects the player to come back without
  // having been removed. An ASSERT in here ends just this lambda and not the test.
  const auto leave = [&](const std::function<void()>& talk) {
    news.clear();
    network.Cut();
    ASSERT_TRUE(Until([&] { return !news.empty(); }));
    talk();
    // The result isn't used: for 300 rounds there should be no more news. If the server dropped
    // the player, "left" would follow "away" and fail the check at the end.
    Until([&] { return news.size() > 1; }, 300);
    network.Restore();
    ASSERT_TRUE(Until([&] { return news.size() > 1; }));
    EXPECT_THAT(news, ElementsAre("away", "back"));
  };
  leave([&] {
    for (VelorServer* const player : {&first, &second}) {
      // Two players send 30 messages of 60,000 characters each, together 3.6 million, while the
      // third is away.
      for (int i = 0; i < 30; ++i) player->SendMessage(std::string(60'000, 'x'), [](auto) {});
    }
  });
  std::vector<VelorServer*> strangers;
  for (int i = 0; i < 5; ++i) strangers.push_back(&Add());
  leave([&] {
    for (VelorServer* const stranger : strangers) {
      // Five strangers send 450 messages of 1500 characters each, nearly 3.4 million together.
      for (int i = 0; i < 450; ++i) stranger->PrivateChatMessage(std::string(1500, 'x'), away.AccountId(), {});
    }
  });
}

TEST_F(MatchesTest, CarriesBothChats) {
  VelorServer &first = Add(), &second = Add();
  first.GlobalChatMessage("سلام", Json::Record{});
  std::size_t said = 0;
  // Waiting for this list makes sure that the server has the message before the second player
  // joins and gets the list, too.
  first.JoinToGlobalChat([&](const auto& messages) { said = messages.size(); });
  ASSERT_TRUE(Until([&] { return said == 1; }));
  std::vector<std::string> heard;
  second.JoinToGlobalChat([&](const auto& messages) {
    for (const auto& message : messages) heard.push_back(message.message);
  });
  ASSERT_TRUE(Until([&] { return heard.size() == 1; }));
  second.OnGlobalMessage = [&](const auto& message) { heard.push_back("all: " + message.message); };
  second.OnPrivateMessage = [&](const auto& message) { heard.push_back("you: " + message.message); };
  first.GlobalChatMessage("a", Json::Record{});
  first.PrivateChatMessage("b", second.AccountId(), Json::Record{});
  ASSERT_TRUE(Until([&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre("سلام", "all: a", "you: b"));
}

TEST_F(MatchesTest, StandsBesideTheOtherServicesWhenAskedFor) {
  Options options{.port = 0, .data = folder + "/services"};
  // This server lives just until the end of the statement, so it is gone before the next one uses
  // the same folder.
  EXPECT_FALSE(Json::Parse(Services(options).ReadyLine()).Has("matches"));
  options.hasMatches = true;
  const Services services(options);
  // Checks that players find the match server under another network address of this machine, too.
  const std::string answer = Client(services.Address("api"))
                                 .SendRaw("GET /api/sync/ HTTP/1.1\r\nHost: 127.0.0.5\r\nx-access-token: " +
                                          configuration::Configuration().ProductToken() + "\r\n\r\n")
                                 .Data();
  const Json settings = Json::Parse(Json::Parse(answer)["data"].As<std::string>());
  EXPECT_EQ(settings["velornet_ip"], Json("127.0.0.5"));
  VelorServer player(queue, {.hostAddress = "127.0.0.1", .port = settings["velornet_port"].As<std::uint16_t>()});
  player.Connect();
  EXPECT_TRUE(Until([&] { return player.IsLogin(); }));
}

}  // namespace
}  // namespace veloria::server
