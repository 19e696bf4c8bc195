/*
 * Runs complete clients against a real-time server on this machine and checks at which table each
 * one ends up. A test builds a Client, signs it in through Connect, sends a request through its
 * actions and lets StepUntil run the world until PlayersSeen reports the expected number. That
 * number comes from the client's own copy of the room's records, so it shows what has arrived
 * there and not merely what was asked for. Preferences and the sign-in are shared by the whole
 * process, so clients are connected one after another, each under its own id. Tests about
 * refusals, voice servers and invitations call the client's parts directly and read what its
 * screens noted or what its state holds.
 */
#include "base/Clock.h"
#include "games/online/core/ConfigDataUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/entry/Online.h"
#include "models/json/Packing.h"
#include "player/economy/Balances.h"
#include "tests/games/online/Fixture.h"
#include "tests/net/realtime/Fixture.h"

namespace veloria {
namespace {

using testing::Contains;
using testing::Not;

// A player with the complete online part of the game, connected to a real server on this machine.
struct Client {
  explicit Client(int level) {
    core.describePlayer = [level] { return PlayerTraits{.level = level}; };
  }

  // Gives 0 while the client is in no room and also while the room has no readable record of its
  // players, so a test can poll it from the moment of the request. The records are unpacked again
  // at each call.
  int PlayersSeen() const {
    const auto& current = service.CurrentRoom();
    if (!current) return 0;
    const RoomRecords records(current->properties);
    const auto* const players = records.Find<models::RoomPlayersData>();
    return players ? static_cast<int>(players->onlinePlayers.size()) : 0;
  }

  // The order of these members matters: `online` gets references to `screens` and `service`, so
  // both must be built before it and destroyed after it. The last three only refer to parts of
  // `online`.
  RevavIzodaroRealTime service;
  ScreenNotes screens;
  Online online{screens, service};
  OnlineCoreManager& core = online.core;
  OnlineRoomManager& room = online.room;
  OnlineActionsManager& actions = online.actions;
};

class MatchmakingTest : public RealTimeTest {
 protected:
  void SetUp() override {
    RealTimeTest::SetUp();
    Preferences::SetInt("VN_PROTOCOL", 1);
    Preferences::SetString("VN_HOKM_URL", "http://127.0.0.1:" + std::to_string(options.port) + "/balancer");
    Preferences::SetString("VOICE_ADDRESSES", "127.0.0.1:1");
  }
  // The id goes into storage that all clients share, so it has to be written immediately before
  // this client connects. The method waits for the connection, so the next client can then change
  // the id.
  void Connect(Client& client, const std::string& id) {
    Preferences::SetString("client_id", id);
    SignIn(id);
    EXPECT_TRUE(client.core.ConnectToServer("REALTIME_SERVER_ADDRESS"));
    StepUntil([&] { return client.service.IsConnected(); });
  }
  // Each call gives an equal recipe, so in the search for a table the players of these tests
  // differ only in their level and id.
  static models::OnlineGameModeData Hokm() {
    models::OnlineGameModeData recipe;
    recipe.roomType = models::RoomType::Normal;
    recipe.gameMode = "Hokm7";
    recipe.publisher = "googlePlay";
    recipe.categoryType = recipe.categorySubType = models::MapType::Hokm;
    recipe.playersCount = 4;
    recipe.condition = 7;
    return recipe;
  }
};

TEST_F(MatchmakingTest, PlayersOfALevelMeetAndBeginnersGetARoomOfTheirOwn) {
  Client first(30), second(30), beginner(10);
  Connect(first, "a");
  Connect(second, "b");
  Connect(beginner, "c");
  first.actions.FindRandomRoom(Hokm());
  // The first player must already sit at a table with free seats before the beginner searches.
  // Otherwise two separate rooms would say nothing about levels.
  StepUntil([&] { return first.PlayersSeen() == 1; });
  beginner.actions.FindRandomRoom(Hokm());
  StepUntil([&] { return beginner.PlayersSeen() == 1; });
  EXPECT_NE(beginner.service.CurrentRoom()->id, first.service.CurrentRoom()->id);
  second.actions.FindRandomRoom(Hokm());
  StepUntil([&] { return second.PlayersSeen() == 2; });
}

TEST_F(MatchmakingTest, TwoWhoLookAtTheSameInstantGetOneTable) {
  Client first(30), second(30);
  Connect(first, "a");
  Connect(second, "b");
  // The world makes no step between the two requests, so neither player has a table that the other
  // could find. Both must still see two people in the end.
  for (Client* client : {&first, &second}) client->actions.FindRandomRoom(Hokm());
  StepUntil([&] { return first.PlayersSeen() == 2 && second.PlayersSeen() == 2; });
}

TEST_F(MatchmakingTest, WhoWantsSomethingElseIsntTakenAwayByALateAnswer) {
  Client client(30);
  Connect(client, "a");
  client.actions.FindRandomRoom(Hokm());
  models::OnlineGameModeData own = Hokm();
  own.roomType = models::RoomType::Custom;
  // The search above hasn't been answered yet, because nothing has stepped the world since.
  client.actions.CreateRoom(own);
  StepUntil([&] { return client.PlayersSeen() == 1; });
  const std::string room = client.service.CurrentRoom()->id;
  // Keeps the world running for another half second, so that an answer to the abandoned search has
  // time to arrive. A count of 1 would fit either room, so the id is compared.
  const auto end = Clock::now() + std::chrono::milliseconds(500);
  StepUntil([&] { return Clock::now() > end; });
  EXPECT_EQ(client.service.CurrentRoom()->id, room);
}

TEST_F(MatchmakingTest, WhoIsKilledComesBackToTheirSeatWhenTheyWant) {
  Client friendly(30);
  // Held by a pointer so that the test can destroy this client in the middle of the game, without
  // a request to leave.
  auto killed = std::make_unique<Client>(30);
  Connect(friendly, "a");
  Connect(*killed, "b");
  friendly.actions.FindRandomRoom(Hokm());
  StepUntil([&] { return friendly.PlayersSeen() == 1; });
  killed->actions.FindRandomRoom(Hokm());
  StepUntil([&] { return friendly.PlayersSeen() == 2; });
  // Looks through the eyes of the player who stayed. A seat counts as deserted both when the
  // player is gone from the list and when they are still there but inactive.
  const auto isAway = [&] {
    const RealTimePlayer* const player = friendly.service.CurrentRoom()->FindPlayer("b");
    return !player || player->isInactive;
  };
  killed.reset();

  Client back(30);
  Connect(back, "b");
  // A player who has restarted the game doesn't come back to their table just by connecting to the server: they must
  // ask for it.
  for (int i = 0; i < 100; ++i) world.Step(0.001);
  // Waits until the server has noticed the loss of the old client, so that the return below really
  // starts from a deserted seat.
  StepUntil(isAway);
  EXPECT_FALSE(back.service.InRoom());
  models::OnlineGameModeData recipe = Hokm();
  recipe.roomName = friendly.service.CurrentRoom()->id;
  back.actions.JoinRoom(recipe);
  // Two people in the room aren't enough as a sign, since an inactive player may still be listed.
  // The other player must also see this one as active.
  StepUntil([&] { return back.PlayersSeen() == 2 && !isAway(); });

  // After a player has returned to their table, what their game sends reaches the server again. Late messages from
  // their old connection can't remove them from the room.
  EXPECT_TRUE(back.service.InRoom());
  back.room.KickPlayerOut({});
  // The change is read from the other player's copy of the room, so it proves that the request
  // went through the server.
  StepUntil([&] { return friendly.PlayersSeen() == 1; });
}

TEST_F(MatchmakingTest, WhoIsTooSlowToPlayWaitsForNoTable) {
  Client client(30), talker(30);
  Connect(client, "a");
  Connect(talker, "b");
  client.actions.FindRandomRoom(Hokm());
  models::OnlineGameModeData talk = Hokm();
  talk.roomType = models::RoomType::ZoruZadaRoom;
  talk.categoryType = talk.categorySubType = models::MapType::ZoruZada;
  talker.actions.CreateRoom(talk);
  StepUntil([&] { return client.PlayersSeen() == 1 && talker.PlayersSeen() == 1; });
  // Taken before the limit is lowered, so the time measured below can't be shorter than the
  // player's real period of grace.
  const auto begin = Clock::now();
  for (Client* slow : {&talker, &client}) {
    // Sets the longest delay that a player's connection may have to an impossible value, so that both players count as
    // too slow.
    slow->core.settings.playerLockHand = -1;
    // Empties the list of what the screens have shown so far, because the check below expects
    // exactly two lines.
    slow->screens.Take();
  }
  StepUntil([&] { return !client.service.InRoom(); });
  EXPECT_GE(Clock::now() - begin, std::chrono::seconds(2)) << "a moment is forgiven";
  EXPECT_THAT(client.screens.Take(), testing::ElementsAre("You can't play because of your slow connection", "left"));
  EXPECT_TRUE(talker.service.InRoom() && talker.core.canPlayGame) << "nobody plays there";
  // With the limit back at 500, one step is enough to let the player play again, even though they
  // have already left the room.
  client.core.settings.playerLockHand = 500;
  world.Step(0.001);
  EXPECT_TRUE(client.core.canPlayGame);
}

TEST_F(MatchmakingTest, WhoeverIsSentAwayReadsLastWhy) {
  using Codes = net::RevavIzodaroErrorCodes;
  // The first pair is written out because it gives the list its element type. The second one, in
  // plain braces, is converted to that type.
  for (const auto& [code, why] : {std::pair(Codes::InvalidAppVersion, "Please update the game!"),
                                  {Codes::HostHasLeft, "The host has ended the evening."}}) {
    // A new client for each code, so that the last line can't come from the case before. It never
    // connects: the two callbacks are called by hand, in the order of a refusal.
    Client client(30);
    client.actions.OnConnectFail(code, "");
    client.actions.OnDisconnected();  // the connection ends at once after the server's refusal
    EXPECT_EQ(client.screens.lines.back(), why);
  }
}

TEST_F(MatchmakingTest, ADeadLoadBalancerLeadsToAFixedAddress) {
  Preferences::SetString("VN_HOKM_URL", "http://127.0.0.1:1/balancer");
  // The balancer's address above has nothing to offer, so the client must use this list, whose
  // first entry is one port above the test server's own.
  Preferences::SetString("REALTIME_SERVER_ADDRESS", "127.0.0.1:" + std::to_string(options.port + 1) + ",127.0.0.1:1");
  Client client(1);
  const auto begin = Clock::now();
  Connect(client, "a");
  // The client gives the balancer at least half a second before the fixed address brings it
  // online.
  EXPECT_GE(Clock::now() - begin, std::chrono::milliseconds(500));
  EXPECT_FALSE(client.core.ConnectToServer("REALTIME_SERVER_ADDRESS")) << "it is connected";
  EXPECT_THAT(client.screens.lines, Not(Contains("time-out")));

  // Checks that the player gets a message at once if the game doesn't know any address of its server.
  Client lost(1);
  lost.core.ConnectToServer("DOMINO_SERVER_ADDRESS");
  StepUntil([&] { return !lost.screens.lines.empty(); });
  EXPECT_THAT(lost.screens.lines, testing::ElementsAre("time-out"));

  // When the player changes to another server, the game closes the old connection itself, so the player isn't told that
  // it was lost.
  Preferences::SetString("VN_LUDO_URL", "http://127.0.0.1:" + std::to_string(options.port) + "/balancer");
  // The same call gave false above for the server that the client was already connected to.
  // Another server's name makes it give true and start a new connection.
  EXPECT_TRUE(client.core.ConnectToServer("LUDO_SERVER_ADDRESS"));
  StepUntil([&] { return client.service.IsConnected(); });
  // A few more steps, so that a late message about the closed connection would still reach the
  // screens before the check.
  for (int i = 0; i < 5; ++i) world.Step(0.001);
  EXPECT_THAT(client.screens.lines, Not(Contains("time-out")));
}

TEST_F(MatchmakingTest, ARoomLeadsOnlyToOurOwnVoiceServers) {
  Preferences::SetString("VOICE_ADDRESSES", "voice.one:8643,voice.two:8643,192.168.1.5:9000");
  const std::pair<const char*, const char*> cases[] = {{"voice.two:8643", "voice.two:8643"},
                                                       {"127.0.0.1:9000", "192.168.1.5:9000"},
                                                       {"stranger:7", "voice.one:8643"},
                                                       {"", "voice.one:8643"}};
  for (const auto& [ofRoom, taken] : cases) EXPECT_EQ(ConfigDataUtil::GetVoiceAddress(ofRoom), taken) << ofRoom;
  Preferences::SetString("VOICE_ADDRESSES", "");
  EXPECT_EQ(ConfigDataUtil::GetVoiceAddress("stranger:7"), "");
}

TEST_F(MatchmakingTest, AnInvitationDoesntSayWhatAMapCostsAndOneThatIsRefusedChangesNothing) {
  Client guest(30);
  Connect(guest, "a");
  Balances::SetCoin(1000);
  OnlineGameModeInfo map;
  map.id = "Hokm7";
  map.mapType = models::MapType::Hokm;
  map.isRevavIzodaroRoom = map.coinFee = true;
  map.pay = 200;
  // Whatever fee the invitation names, negative, zero or huge, the price stays the 200 of the map
  // itself, which the purse of 1000 can pay.
  for (const int named : {-500, 0, 90'000}) {
    guest.online.games.AcceptInvitation(map, {.roomId = "somewhere", .fee = named});
    ASSERT_TRUE(guest.online.games.Info());
    EXPECT_EQ(guest.online.games.Info()->pay, 200);
  }
  OnlineGameModeInfo closed = map, dear = map;
  closed.vip = true;
  dear.pay = 2000;
  // Both invitations are refused, the second because 2000 is more than the 1000 in the purse. The
  // map accepted before must stay in place, which its price of 200 and its missing `vip` mark show
  // together.
  for (const OnlineGameModeInfo& other : {closed, dear}) {
    guest.online.games.AcceptInvitation(other, {.roomId = "elsewhere"});
    EXPECT_EQ(guest.online.games.Info()->pay, 200);
    EXPECT_FALSE(guest.online.games.Info()->vip);
  }
  // This map also costs 200, so only its `vip` mark can show that the invitation was accepted this
  // time.
  guest.online.games.AcceptInvitation(closed, {.roomId = "elsewhere", .onlyWatches = true});
  EXPECT_TRUE(guest.online.games.Info()->vip) << "anybody may watch there";
  // The note must carry the same room id as the invitation. It lets the player in at a price of
  // 2000 with only 1000 coins.
  RejoinRecord::NotePaid("paid");
  guest.online.games.AcceptInvitation(dear, {.roomId = "paid"});
  EXPECT_EQ(guest.online.games.Info()->pay, 2000) << "whoever has paid there comes back with an empty purse";
}

}  // namespace
}  // namespace veloria
