/*
 * Checks the client for online rooms against a real server in the same process, with two players
 * who share one world. A Player turns callbacks into short lines, and the tests wait for these
 * lines between requests, so that the next request finds both sides in the state it needs. Enter
 * connects one player and Meet brings both into a room. Tests of a restart destroy the server and
 * build it again with the same options; tests of the load balancer give the server prepared
 * answers. Requests that the client itself refuses are checked by the text of the exception.
 */
#include "Fixture.h"

namespace veloria {
namespace {

// Puts a space before each pair, so that the result can be appended to a word: "room" and {round:
// 1} give "room round=1". No properties give an empty text.
std::string Join(const RoomProperties& properties) {
  std::string text;
  for (const auto& [key, value] : properties) text += " " + key + "=" + value;
  return text;
}

// A player who is connected to the server for online rooms. They write down every event that they receive.
class Player : public IConnectionCallbacks, public IMatchmakingCallbacks, public IRoomCallbacks, public IDataCallbacks {
 public:
  Player() { service.callbacks.AddCallbackTarget(*this); }
  virtual ~Player() = default;

  void OnConnected() override { heard.Add("connected"); }
  void OnConnectFail(std::int32_t code, const std::string&) override { heard.Add("refused " + std::to_string(code)); }
  void OnDisconnected() override { heard.Add("disconnected"); }
  void OnCreatedRoom() override { heard.Add("created"); }
  void OnCreateRoomFailed(std::int32_t code, const std::string&) override {
    heard.Add("create failed " + std::to_string(code));
  }
  void OnJoinedRoom() override { heard.Add("joined"); }
  void OnJoinRoomFailed(std::int32_t code, const std::string&) override {
    heard.Add("join failed " + std::to_string(code));
  }
  void OnLeftRoom(bool becomeInactive) override { heard.Add(becomeInactive ? "left for a while" : "left"); }
  void OnPlayerEnteredRoom(RealTimePlayer& player) override { heard.Add(player.id + " entered"); }
  void OnPlayerLeftRoom(RealTimePlayer& player, bool) override { heard.Add(player.id + " left"); }
  void OnRoomPropertiesUpdate(const RoomProperties& changes) override { heard.Add("room" + Join(changes)); }
  void OnPlayerPropertiesUpdate(RealTimePlayer& player, const RoomProperties& changes) override {
    heard.Add(player.id + Join(changes));
  }
  void OnMasterClientSwitched(RealTimePlayer& player) override { heard.Add(player.id + " is master"); }
  // Any state other than Connected is written as "away".
  void OnPlayerStateChanged(RealTimePlayer& player, PlayerState state) override {
    heard.Add(player.id + " is " + (state == PlayerState::Connected ? "back" : "away"));
  }
  void OnRoomSendDataReceived(RealTimePlayer& player, const net::Bytes& data, const net::SendOption&,
                              net::SendType) override {
    heard.Add(player.id + " sent " + std::to_string(data.size()));
  }
  // The list is stored before the line is added, so a test that has awaited "list" can read
  // `rooms`.
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& list) override { rooms = list, heard.Add("list"); }

  RevavIzodaroRealTime service;
  Heard heard;
  std::vector<RealTimeRoomInfo> rooms;
};

class RoomsTest : public RealTimeTest {
 protected:
  // Connect already waits for the service to be connected. Awaiting the line as well removes it
  // from the list, so that a later "connected" can only mean a new connection.
  void Enter(Player& player, const std::string& id) {
    Connect(player.service, id);
    Await(player, "connected");
  }
  // The trace names the awaited line in a failure's message. When the time runs out, the assertion
  // leaves only StepUntil, and the test goes on with its next statement.
  void Await(Player& player, const std::string& line) {
    SCOPED_TRACE(line);
    StepUntil([&] { return player.heard.Take(line); });
  }
  // Connects both players. Shirin creates a room, and Farhad enters it.
  void Meet(const net::RoomOption& option) {
    Enter(shirin, "Shirin");
    Enter(farhad, "Farhad");
    shirin.service.CreateRoom("DefaultRoom", option);
    // CurrentRoom is read for its id in the next line, so the room must exist by then.
    Await(shirin, "created");
    farhad.service.JoinRoom(shirin.service.CurrentRoom()->id, option.password.value_or(""));
    Await(farhad, "joined");
    // Removes the line of the first entry, so that a test can await a second one.
    Await(shirin, "Farhad entered");
  }

  Player shirin, farhad;
};

TEST_F(RoomsTest, TwoPlayersFindEachOtherAndShareARoom) {
  Enter(shirin, "Shirin");
  Enter(farhad, "Farhad");
  shirin.service.CreateRoom("NoSuchRoom", std::nullopt);
  Await(shirin, "create failed -305");
  shirin.service.CreateRoom("DefaultRoom",
                            net::RoomOption{.maxPlayer = 2, .properties = {{{"mode", "a"}}}, .password = "rose"});
  Await(shirin, "created");
  farhad.service.FindRooms("DefaultRoom", {{"mode", "a"}});
  Await(farhad, "list");
  ASSERT_EQ(farhad.rooms.size(), 1u);
  EXPECT_TRUE(farhad.rooms[0].isPrivate);
  // A wrong password is answered by the server with a code and leaves the player free to try again
  // with the right one.
  farhad.service.JoinRoom(farhad.rooms[0].id, "tulip");
  Await(farhad, "join failed -304");
  farhad.service.JoinRoom(farhad.rooms[0].id, "rose");
  Await(farhad, "joined");
  Await(shirin, "Farhad entered");
  EXPECT_EQ(farhad.service.CurrentRoom()->players.size(), 2u);
  EXPECT_TRUE(farhad.service.CurrentRoom()->FindPlayer("Shirin")->IsMasterClient());

  // Farhad isn't the master, yet he may change the room's properties. The players who make the
  // changes hear of them too, like the other one.
  farhad.service.CurrentRoom()->SetOrUpdateProperties({{"round", "1"}});
  shirin.service.LocalPlayer()->SetOrUpdateProperties({{"skin", "7"}});
  for (Player* player : {&shirin, &farhad}) {
    Await(*player, "room round=1");
    Await(*player, "Shirin skin=7");
    // An update adds to the properties and doesn't replace them: "mode" is still there from the
    // creation of the room.
    EXPECT_EQ(Join(player->service.CurrentRoom()->properties), " mode=a round=1");
  }
  // A player's properties can be changed only through that player's own client; here the call
  // throws before anything is awaited.
  EXPECT_THROW(farhad.service.CurrentRoom()->FindPlayer("Shirin")->SetOrUpdateProperties({}), RevavIzodaroException);
  farhad.service.CurrentRoom()->SendData({1, 2, 3}, {});
  Await(shirin, "Farhad sent 3");

  shirin.service.CurrentRoom()->LeaveRoom(false);
  // The client counts itself out of the room as soon as LeaveRoom returns, before the line "left"
  // is awaited.
  EXPECT_FALSE(shirin.service.InRoom());
  Await(shirin, "left");
  Await(farhad, "Shirin left");
  Await(farhad, "Farhad is master");
  EXPECT_EQ(farhad.service.CurrentRoom()->playerCount, 1);
}

TEST_F(RoomsTest, ALostLinkComesBackToTheSameRoom) {
  Meet({.maxPlayer = 2, .playersTtl = 30});
  // Kept to check below that the same room object is in use after the link has come back, so
  // pointers to it stay good.
  const auto room = farhad.service.CurrentRoom();
  // Checks that the server disconnects a player who sends too many messages.
  for (int i = 0; i < 8000; ++i) room->SendData({}, {.targetPlayers = std::vector<std::string>()});
  Await(shirin, "Farhad is away");
  // This change is made while Farhad is away. He can know of it later only if his client takes
  // over the room's present state when it returns.
  shirin.service.CurrentRoom()->SetOrUpdateProperties({{"round", "2"}});
  Await(shirin, "Farhad is back");
  Await(farhad, "connected");
  EXPECT_EQ(farhad.service.CurrentRoom(), room);
  EXPECT_EQ(room->properties["round"], "2");
  EXPECT_FALSE(farhad.service.LocalPlayer()->isInactive);

  farhad.service.Disconnect();
  // Take instead of Await: Disconnect tells of its end before it returns, without a step of the
  // world.
  EXPECT_TRUE(farhad.heard.Take("disconnected"));
  // Leaving on purpose gives up the place, unlike the lost link above, after which he was only
  // "away". So he has to join the room again by its id.
  Await(shirin, "Farhad left");
  Enter(farhad, "Farhad");
  farhad.service.JoinRoom(room->id);
  Await(farhad, "joined");
  Await(shirin, "Farhad entered");
}

TEST_F(RoomsTest, PlayersComeBackByThemselvesToARestartedServer) {
  Meet({.maxPlayer = 2});
  services.reset();
  // Waits until the loss is noticed, since the state would otherwise still be that of the old
  // connection when the new server starts.
  StepUntil([&] { return shirin.service.CurrentState() != PlayerState::Connected; });
  services = std::make_unique<server::Services>(options);
  Await(shirin, "connected");
  Await(farhad, "connected");
  // Their room is still there, with both of them in it.
  shirin.service.CurrentRoom()->SetOrUpdateProperties({{"i", "1"}});
  Await(farhad, "room i=1");
}

TEST_F(RoomsTest, NothingIsHeardAfterTheEnd) {
  Meet({.maxPlayer = 2});
  for (int i = 0; i < 100; ++i) shirin.service.CurrentRoom()->SetOrUpdateProperties({{"i", std::to_string(i)}});
  // All 100 changes were sent without a step in between. Stopping at number 50 makes it likely
  // that later ones are still on their way when Shirin leaves.
  Await(shirin, "room i=50");
  shirin.service.CurrentRoom()->LeaveRoom(false);
  shirin.service.Disconnect();
  // Also removes the "disconnected" that Disconnect has just added. What is in the list at the end
  // must have come afterwards.
  shirin.heard.lines.clear();
  // Once Farhad has heard the last change, the server has dealt with all of them, and a late one
  // for Shirin would have had its chance to arrive.
  Await(farhad, "room i=99");
  Step(10);
  EXPECT_TRUE(shirin.heard.lines.empty());
  // A second Disconnect succeeds too, but tells nothing.
  EXPECT_TRUE(shirin.service.Disconnect());
  EXPECT_TRUE(shirin.heard.lines.empty());
}

// An object with functions that other players in the room can call over the network.
class Table : public RevavIzodaroRealTimeSceneletCallbacks {
 public:
  // Arguments travel as plain numbers, so 1 arrives as Glad. The underlying type sets the range: 0
  // to 255.
  enum class Mood : std::uint8_t { Glad = 1 };
  void OnReaction(Mood mood, const std::string& player) { heard.push_back(player + std::to_string(int(mood))); }
  void OnReaction(std::int64_t number) { heard.push_back("number " + std::to_string(number)); }
  void OnNumber(std::int64_t number, const std::string&) { OnReaction(number); }

  static const RpcMethods rpcs;
  const RpcMethods* Rpcs() const override { return &rpcs; }

  std::vector<std::string> heard;
};
// The casts choose between the two functions called OnReaction, whose address would be ambiguous
// without them. A call finds its overload by the kinds of its arguments.
const RpcMethods Table::rpcs =
    // Players' games can call functions in each other through the server, but only functions of the class with this
    // name.
    RpcMethods("OnlineSystem.Cores.OnlineEventManager")
        .Add("OnReaction", static_cast<void (Table::*)(Mood, const std::string&)>(&Table::OnReaction))
        .Add("OnReaction", static_cast<void (Table::*)(std::int64_t)>(&Table::OnReaction))
        .Add("OnNumber", &Table::OnNumber);

TEST_F(RoomsTest, CallsRunTheMarkedMethodOfTheComponent) {
  Meet({.maxPlayer = 2});
  const auto room = shirin.service.CurrentRoom();
  Table* table = &Object::Create("table").Add<Table>();
  room->Rpc<Table>("OnReaction", net::RpcActions::Other, {1, "Shirin"});
  // The call has to pass through the server and a step of the world, so nothing has run yet.
  EXPECT_TRUE(table->heard.empty());
  StepUntil([&] { return table->heard == std::vector<std::string>{"Shirin1"}; });

  // A function that is called for all players runs at once in the caller's own game, and later in the others. In this
  // test both players share one object, so the function runs twice there.
  room->Rpc<Table>("OnNumber", net::RpcActions::All, {7, "Shirin"});
  EXPECT_EQ(table->heard.back(), "number 7");
  // Three entries: "Shirin1" from the first call, then "number 7" once from the caller's side and
  // once from Farhad's.
  StepUntil([&] { return table->heard.size() == 3; });

  // Gives the text of the error, or an empty text if the call was accepted.
  const auto failure = [&](const std::string& function, const net::Value::List& arguments) -> std::string {
    try {
      room->Rpc<Table>(function, net::RpcActions::All, arguments);
      return "";
    } catch (const Error& error) {
      return error.what();
    }
  };
  EXPECT_EQ(failure("Nothing", {"a", 1}),
            "Function Nothing (String,Integer) Not Found! .You Must Set RevavIzodaroRPC Attribute For Your Function");
  // A number and a text match the overload with Mood, but 1000 is above 255, so the call is
  // refused instead of being cut to a smaller number.
  EXPECT_EQ(failure("OnReaction", {1000, "Shirin"}), "An argument of a call doesn't fit its parameter");
  table->GetObject().Destroy();
  Step();
  EXPECT_EQ(failure("OnReaction", {7}), "no RevavIzodaroSceneletCallbacks Exist for Function With Name OnReaction");
  // The old pointer leads to a destroyed component. A new one is found without being registered by
  // the test.
  table = &Object::Create("table").Add<Table>();
  EXPECT_EQ(failure("OnReaction", {7}), "");
}

TEST_F(RoomsTest, RequestsThatMakeNoSenseAreRefused) {
  const auto refusal = [](const std::function<void()>& request) -> std::string {
    try {
      request();
      return "";
    } catch (const RevavIzodaroException& error) {
      return error.what();
    }
  };
  RevavIzodaroRealTime& rooms = shirin.service;
  EXPECT_EQ(refusal([&] { rooms.FindRooms("DefaultRoom", {}); }), "You Must Connect Before FindRooms");
  Meet({.maxPlayer = 2});
  const std::string id = rooms.CurrentRoom()->id;
  EXPECT_EQ(refusal([&] { rooms.CreateRoom("", std::nullopt); }), "roomType cant be NullOrEmpty");
  EXPECT_EQ(refusal([&] { rooms.CreateRoom("DefaultRoom", net::RoomOption()); }), "MaxPlayer cant be zero");
  // The id is empty as well, but being in a room already is checked first.
  EXPECT_EQ(refusal([&] { rooms.JoinRoom(""); }), "You Must Leave Current Room Before Join Another");
  EXPECT_EQ(refusal([&] { rooms.CurrentRoom()->SetPassword(""); }), "password cant be NullOrEmpty");
  EXPECT_EQ(refusal([&] { rooms.CurrentRoom()->Rpc("", {}); }), "functionName cant be NullOrEmpty");
}

TEST_F(RoomsTest, ARefusedConnectionEnds) {
  shirin.service.settings = Settings();
  shirin.service.settings.appToken = "of another game";
  shirin.service.Connect("Shirin");
  Await(shirin, "refused -102");
  // Await has taken "refused -102" and all before it, so the end was told after the refusal, and
  // "connected" didn't follow.
  EXPECT_EQ(shirin.heard.lines, std::vector<std::string>{"disconnected"});
  EXPECT_EQ(shirin.service.Connection(), nullptr);
  // After a refusal a new attempt needs no Disconnect. Enter also puts the right token back into
  // the settings.
  Enter(shirin, "Shirin");
}

TEST_F(RoomsTest, FailuresOfTheLoadBalancerAreToldOnce) {
  // Makes one attempt and gives the errors it told. An empty list means that the player is
  // connected.
  const auto connect = [&] {
    std::vector<std::string> errors;
    shirin.service.Connect("Shirin", {}, [&](const std::string& text) { errors.push_back(text); });
    StepUntil([&] { return !errors.empty() || shirin.service.IsConnected(); });
    return errors;
  };
  shirin.service.settings = Settings();
  SignIn("Shirin");
  const std::string path = "/balancer/v1/realtime/get";
  // Each answer leads to another text: without a message in the body the status itself is told, a
  // message is told as it is, and a success without data gets a text of the client's own.
  const std::pair<int, std::string> answers[] = {
      {404, ""}, {500, R"({"message":"all full"})"}, {200, R"({"Status":false,"Data":null})"}};
  for (const auto& [status, body] : answers) {
    services->Tests().Add({.path = path, .status = status, .body = body});
  }
  EXPECT_THAT(connect(), testing::ElementsAre("404"));
  EXPECT_THAT(connect(), testing::ElementsAre("all full"));
  EXPECT_THAT(connect(), testing::ElementsAre("The load balancer knows no server"));

  // If the player cancels a connection attempt, an answer that arrives later must not continue it.
  services->Tests().Add({.path = path, .delay = std::chrono::milliseconds(200)});
  shirin.service.Connect("Shirin");
  Step();
  EXPECT_TRUE(shirin.service.Disconnect());
  // The end is computed once, when the lambda is made. 400 ms are enough for the answer that is
  // delayed by 200 ms to arrive.
  StepUntil([end = std::chrono::steady_clock::now() + std::chrono::milliseconds(400)] {
    return std::chrono::steady_clock::now() > end;
  });
  EXPECT_EQ(shirin.service.Connection(), nullptr);
  EXPECT_THAT(connect(), testing::IsEmpty());
  // The player is still connected, so StepUntil returns at once; the error must have been told
  // within Connect.
  EXPECT_THAT(connect(), testing::ElementsAre("You Must Disconnect Before Connect Again"));
}

}  // namespace
}  // namespace veloria
