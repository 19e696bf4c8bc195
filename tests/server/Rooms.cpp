/*
 * Plays through the life of rooms with simulated players: signing in, creating, searching,
 * joining, sending data, losing a link, coming back and inviting by link. The tests work on the
 * fixture's `services`: a peer sends a packet with Send, picks an answer or a broadcast out of its
 * incoming messages with Await, or does both with Ask. Await passes over messages of other kinds,
 * so the order in which a test reads them is part of what it checks. Where nothing must arrive, a
 * later message that is sure to arrive serves as the end mark. Some tests register their own rules
 * for a room type first, and these then react to what the peers do.
 */
#include <gmock/gmock.h>

#include "base/Log.h"
#include "base/Random.h"
#include "models/json/Packing.h"
#include "models/room/RoomMetaData.h"
#include "server/configuration/Limits.h"
#include "server/realtime/MakeRoomServices.h"
#include "server/realtime/RealTime.h"
#include "server/rooms/Room.h"
#include "tests/server/Fixture.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

using namespace veloria;
using namespace veloria::server;
using net::RoomActions;
using Action = Peer::Action;

namespace {

class RoomsTest : public ServicesTest {
 protected:
  // Gives out a pointer so that a test can close a link at a chosen moment with reset. A temporary
  // peer closes its link at the end of the statement, which some tests use on purpose.
  std::unique_ptr<Peer> Enter(const std::string& id) { return std::make_unique<Peer>(*services, "realtime", id); }
  // Waits for the server's answer, so the room exists when this returns. The id comes from that
  // answer, because a CreateRoom request doesn't name one.
  static std::string Create(Peer& creator, net::RoomOption option, const std::string& type = "DefaultRoom") {
    return *creator.Ask<net::CreateRoomResponsePacket>(Action::CreateRoom, net::CreateRoomRequestPacket{type, option})
                .id;
  }
  // Use this only where the server must refuse: it waits for a JoinRoomError, which a successful
  // join doesn't bring.
  static std::int32_t JoinError(Peer& peer, const std::string& room, const net::Text& password = {}) {
    peer.Send(Action::JoinRoom, net::JoinRoomRequestPacket{room, password});
    return peer.Await<net::ErrorPacket>(Action::JoinRoomError).code;
  }
  static void Join(Peer& peer, const std::string& room) {
    peer.Send(Action::JoinRoom, net::JoinRoomRequestPacket{.roomId = room});
    // Those who already sit in a room get the same JoinRoom message when somebody else comes in. A
    // peer may therefore still have such news unread, and must pass over it until its own id
    // appears. In WhoGoesToAnotherRoomIsNotThrownOutOfIt, Shirin first meets the news of Farhad's
    // arrival in her old room, and then her own entry into the new one.
    while (peer.Await<net::JoinRoomResponsePacket>(Action::JoinRoom).joinedPlayer->id != peer.id) {
    }
  }
};

TEST_F(RoomsTest, OnlyWhoSignedInTakesAPlayersPlace) {
  Client device = Api();
  const std::string id = device.SignIn("device");
  Peer shirin(*services, "realtime", id, device.token);
  ASSERT_FALSE(shirin.isRefused);
  // Gives Shirin a seat, so that the counter further down has something to show that would be lost
  // if her link were disturbed.
  Create(shirin, {.maxPlayer = 2, .playersTtl = 60});
  Client other = Api();
  other.SignIn("another device");
  const std::string fake = players::NewLinkToken(services->Shared(), "Farhad");
  // Four tokens that don't prove this id: none at all, the token of another account, a link token
  // made for Farhad, and that same token with everything after its last dot replaced by Shirin's
  // id. Both the realtime and the chat side must refuse them.
  for (const std::string& token : {std::string(), other.token, fake, fake.substr(0, fake.rfind('.') + 1) + id}) {
    EXPECT_TRUE(Peer(*services, "realtime", id, token).isRefused);
    EXPECT_TRUE(Peer(*services, "chat", id, token).isRefused);
  }
  // Somebody has tried to connect under Shirin's name, and the server has refused them. Shirin's own connection must
  // still work.
  const net::CounterRequestPacket count{.roomType = "DefaultRoom"};
  EXPECT_EQ(shirin.Ask<net::CounterResponsePacket>(Action::Counter, count).roomPlayersCount, 1);
  // A count of one means that the configuration came when she connected and wasn't sent to her
  // again because of the refused attempts.
  EXPECT_EQ(std::ranges::count(shirin.heard, Action::ConnectWithRemoteConfig), 1);
}

TEST_F(RoomsTest, ThePackedPasswordOpensTheRoomAndStaysHidden) {
  // The password stands only inside this packed description. The room is created without the
  // separate password option, so the server has to unpack the text to learn that the room is
  // private.
  const std::string secret = models::Serialize(models::RoomMetaData{.roomPassword = std::string("rose")});
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const std::string room =
      Create(*shirin, {.maxPlayer = 2, .properties = {{{"game_mode", "a"}, {"room_meta_data", secret}}}});

  // The entry have_visitor asks for rooms to watch. A search for a seat would leave out a room
  // with a password, as WhoLooksForASeatIsSentToNoFullTable shows.
  const auto find = [&](const std::string& mode) {
    return *farhad
                ->Ask<net::FindRoomsResponsePacket>(
                    Action::FindRooms,
                    net::FindRoomsRequestPacket{
                        "DefaultRoom", false, {{{"game_mode", mode}, {"have_visitor", "True"}}}})
                .roomInfos;
  };
  EXPECT_TRUE(find("b").empty());
  const auto found = find("a");
  ASSERT_EQ(found.size(), 1u);
  EXPECT_TRUE(found[0].isPrivate);
  // The description is still there and can be unpacked, but a star has taken the place of the
  // password.
  EXPECT_EQ(models::Deserialize<models::RoomMetaData>(found[0].properties->at("room_meta_data"))->roomPassword, "*");

  // The description of a room contains its password. So a search for rooms by their description finds nothing, because
  // players could guess the password in that way.
  for (const bool isRequired : {true, false}) {
    const net::TextMap guess{{{"room_meta_data", secret}}};
    const net::FindRoomsRequestPacket search{"DefaultRoom", isRequired, guess};
    EXPECT_TRUE(farhad->Ask<net::FindRoomsResponsePacket>(Action::FindRooms, search).roomInfos->empty());
    // The counter accepts the same filter as the search, so it must not confirm a guess either.
    const net::CounterRequestPacket count{"DefaultRoom", isRequired, guess};
    EXPECT_EQ(farhad->Ask<net::CounterResponsePacket>(Action::Counter, count).roomsCount, 0);
  }

  EXPECT_EQ(JoinError(*farhad, "nowhere"), RoomRefusal::RoomIdNotExist);
  // The star from the list is a mere placeholder and must not open the room.
  EXPECT_EQ(JoinError(*farhad, room, "*"), RoomRefusal::RoomPasswordMismatch);
  const auto joined =
      farhad->Ask<net::JoinRoomResponsePacket>(Action::JoinRoom, net::JoinRoomRequestPacket{room, "rose"});
  // Whoever has entered with the password gets the description unchanged, with the password in it.
  EXPECT_EQ(joined.properties->at("room_meta_data"), secret);
  EXPECT_EQ(shirin->Await<net::JoinRoomResponsePacket>(Action::JoinRoom).joinedPlayer->id, "Farhad");
  // Shirin and Farhad fill both places, so even the right password is of no use to Khosrow.
  EXPECT_EQ(JoinError(*Enter("Khosrow"), room, "rose"), RoomRefusal::RoomIsNotOpen);

  // The list of rooms leaves out the description of a room if it was changed after the room was created, because it
  // could contain the room's password.
  shirin->Ask<net::RoomPropertiesResponsePacket>(
      Action::RoomPropertiesUpdate,
      net::RoomPropertiesRequestPacket{.roomId = room, .roomProperties = {{{"room_meta_data", secret}}}});
  // The text set here is the very one from the creation, where the list still showed it with a
  // star. So it is the later change that makes the server drop it, not its content.
  EXPECT_THAT(*find("a").at(0).properties, testing::ElementsAre(testing::Pair("game_mode", "a")));

  // The description of this room is short when it is compressed, but a million letters long when it is read. The list
  // of rooms must leave it out.
  const models::Text endless(std::string(1'000'000, 'x'));
  // A game_mode of its own keeps the first room out of the answer, so that at(0) is surely this
  // room.
  Create(*shirin, {.properties = {{{"game_mode", "c"},
                                   {"room_meta_data", models::Serialize(models::RoomMetaData{.roomName = endless})}}}});
  EXPECT_THAT(*find("c").at(0).properties, testing::ElementsAre(testing::Pair("game_mode", "c")));
}

TEST_F(RoomsTest, OnePlayerFindsAndEntersOnlySoManyRoomsAMinute) {
  const auto farhad = Enter("Farhad");
  // Tries to create more rooms than a player may create in two minutes. With the limit of one minute the test could
  // fail, because a new minute may begin meanwhile.
  for (int i = 0; i <= 2 * limits::rooms.most; ++i) {
    // The loop sends one request more than two minutes allow. If the limit were 10, these would be
    // 21 requests, of which two neighbouring minutes accept at most 20, so at least one is
    // refused. Send is used because Ask would wait for a success each time.
    farhad->Send(Action::CreateRoom, net::CreateRoomRequestPacket{"DefaultRoom"});
  }
  EXPECT_EQ(farhad->Await<net::ErrorPacket>(Action::CreateRoomError).code, RoomRefusal::InternalError);
  // The limit counts for each player separately: Shirin can still create a room after Farhad has
  // used up his share.
  Create(*Enter("Shirin"), {});
  for (int i = 0; i <= 2 * limits::searches.most; ++i) {
    farhad->Send(Action::FindRooms, net::FindRoomsRequestPacket{.roomType = "DefaultRoom"});
  }
  // A refused search is answered with RoomDataError, while a refused creation is answered with
  // CreateRoomError.
  EXPECT_EQ(farhad->Await<net::ErrorPacket>(Action::RoomDataError).code, RoomRefusal::InternalError);
}

TEST_F(RoomsTest, LargeRoomsFillNobodysList) {
  const std::string filling(60'000, 'x');
  std::vector<std::unique_ptr<Peer>> peers;
  for (int i = 0; i < 6; ++i) {
    Peer& peer = *peers.emplace_back(Enter("Farhad" + std::to_string(i)));
    // With the three properties added below, each of these rooms carries four texts of 60,000
    // letters, about 240,000 in all.
    const std::string room = Create(peer, {.properties = {{{"0", filling}}}});
    for (const char* const key : {"1", "2", "3"}) {
      peer.Ask<net::RoomPropertiesResponsePacket>(
          Action::RoomPropertiesUpdate,
          net::RoomPropertiesRequestPacket{.roomId = room, .roomProperties = {{{key, filling}}}});
    }
  }
  const auto shirin = Enter("Shirin"), khosrow = Enter("Khosrow");
  const std::string room = Create(*shirin, {});
  const auto found =
      *khosrow->Ask<net::FindRoomsResponsePacket>(Action::FindRooms, net::FindRoomsRequestPacket{"DefaultRoom"})
           .roomInfos;
  // Seven rooms exist, and five are listed. One of them is Shirin's small room, so four large ones
  // came along, about 960,000 letters together, and two were left out. A list cut off by size must
  // still have space for a small room that was created after the large ones.
  EXPECT_EQ(found.size(), 5u);
  EXPECT_EQ(std::ranges::count(found, net::Text(room), &net::RoomInfo::id), 1);
}

TEST_F(RoomsTest, WhoLooksForASeatHearsOfATableThatIsJustBeingMade) {
  using Rooms = std::vector<net::RoomInfo>;
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad"), khosrow = Enter("Khosrow");
  const net::FindRoomsRequestPacket seat{"FourPlayerStandardRoom", false, {{{"game_mode", "a"}}}};
  // Both copies differ from the search for a seat in one point: the first names another game, the
  // second asks for tables to watch.
  net::FindRoomsRequestPacket other = seat, list = seat;
  other.properties->at("game_mode") = "b";
  list.properties->emplace("have_visitor", "True");
  // Returns the number of rooms found and how long the answer took. The time matters because the
  // server may hold back an empty answer while somebody else is likely to create a fitting table.
  const auto find = [](Peer& peer, const net::FindRoomsRequestPacket& search) {
    const auto asked = Clock::now();
    const Rooms found = *peer.Ask<net::FindRoomsResponsePacket>(Action::FindRooms, search).roomInfos;
    return std::pair(found.size(), Clock::now() - asked);
  };
  EXPECT_EQ(find(*shirin, seat).first, 0u);
  // Shirin has searched for a table and found none, so she may create one soon. Farhad searches for another game, and
  // for tables to watch. He gets these answers at once, without waiting for Shirin.
  for (const auto& search : {other, list}) EXPECT_LT(find(*farhad, search).second, std::chrono::seconds(1));

  // Farhad's search is sent without waiting for its answer, because that answer depends on the
  // table Shirin creates next. The pause lets the search reach the server first. Otherwise he
  // would simply find a finished table, and the waiting would go untested.
  farhad->Send(Action::FindRooms, seat);
  std::this_thread::sleep_for(std::chrono::milliseconds(300));
  Create(*shirin, {.maxPlayer = 4, .properties = seat.properties}, *seat.roomType);
  EXPECT_EQ(farhad->Await<net::FindRoomsResponsePacket>(Action::FindRooms).roomInfos->size(), 1u);
  EXPECT_LT(find(*khosrow, seat).second, std::chrono::seconds(1)) << "Farhad has a table to go to";

  // Shirin searches for another game, but doesn't create a table. Bahar, who has waited for Shirin's table, is told
  // after a while that there is none, and creates one herself. Khosrow finds Bahar's table.
  find(*shirin, other);
  const auto bahar = Enter("Bahar");
  // Bahar asks first, and the results below depend on it: she is the one who is sent off to create
  // a table, with 0 rooms found, while Khosrow goes on waiting and gets 1.
  for (Peer* const peer : {bahar.get(), khosrow.get()}) peer->Send(Action::FindRooms, other);
  EXPECT_EQ(bahar->Await<net::FindRoomsResponsePacket>(Action::FindRooms).roomInfos->size(), 0u);
  Create(*bahar, {.maxPlayer = 4, .properties = other.properties}, *other.roomType);
  EXPECT_EQ(khosrow->Await<net::FindRoomsResponsePacket>(Action::FindRooms).roomInfos->size(), 1u);

  // Shirin searches for a third game and creates a table for it. Farhad, who has waited for that, finds it.
  net::FindRoomsRequestPacket third = seat;
  third.properties->at("game_mode") = "c";
  find(*shirin, third);
  farhad->Send(Action::FindRooms, third);
  // As above, the pause makes sure that Farhad is already waiting when the table appears.
  std::this_thread::sleep_for(std::chrono::milliseconds(300));
  Create(*shirin, {.maxPlayer = 4, .properties = third.properties}, *third.roomType);
  EXPECT_EQ(farhad->Await<net::FindRoomsResponsePacket>(Action::FindRooms).roomInfos->size(), 1u);

  // If a player searches again and again without ever creating a table, others who search no longer wait for a table by
  // that player.
  third.properties->at("game_mode") = "d";
  // Each search is answered before the next one starts, so these are ten separate attempts without
  // a table, not one burst.
  for (int i = 0; i < 10; ++i) find(*shirin, third);
  EXPECT_LT(find(*farhad, third).second, std::chrono::seconds(1));
}

TEST_F(RoomsTest, WhoLooksForASeatIsSentToNoFullTable) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad"), khosrow = Enter("Khosrow");
  net::FindRoomsRequestPacket seat{"DuelRoom", false, {{{"game_mode", "a"}}}};
  // The description says that two play, while the room itself lets in 20. Whether a seat is free
  // must be judged by the 2, as the others in the room can only watch.
  const std::string meta = models::Serialize(models::RoomMetaData{.playersCount = 2});
  const std::string room =
      Create(*shirin, {.maxPlayer = 20, .properties = {{{"game_mode", "a"}, {"room_meta_data", meta}}}}, "DuelRoom");
  const auto count = [&](Peer& peer) {
    return peer.Ask<net::FindRoomsResponsePacket>(Action::FindRooms, seat).roomInfos->size();
  };
  EXPECT_EQ(count(*khosrow), 1u);
  // Now two of two seats are taken, although 18 of the 20 places in the room are left. Khosrow no
  // longer finds the table, but Farhad does, because one of the seats is his own.
  Join(*farhad, room);
  EXPECT_EQ(count(*khosrow), 0u);
  EXPECT_EQ(count(*farhad), 1u) << "the player's seat is there";
  const auto bahar = Enter("Bahar"), babak = Enter("Babak");
  // Two more tables that have a free seat by their description but would turn Khosrow away: this
  // one is filled by its maker alone, and the next asks for a password.
  Create(*bahar, {.maxPlayer = 1, .properties = {{{"game_mode", "a"}, {"room_meta_data", meta}}}}, "DuelRoom");
  Create(*babak, {.properties = {{{"game_mode", "a"}, {"room_meta_data", meta}}}, .password = "rose"}, "DuelRoom");
  EXPECT_EQ(count(*khosrow), 0u) << "the player would be refused again and again";
  seat.properties->emplace("have_visitor", "True");
  EXPECT_EQ(count(*khosrow), 3u) << "the player may want to watch";
}

TEST_F(RoomsTest, ATableGoesOnOnlyWithServicesThatCanReadIt) {
  const std::string meta = models::Serialize(models::RoomMetaData{.playersCount = 2});
  // Creates a table, stops the services, changes the stored rooms with one SQL statement and
  // starts the services again. Returns whether a room was there after the start.
  const auto isKept = [&](const char* change) {
    // The peer is a temporary, so Shirin's link closes at the end of this statement. Her seat is
    // kept for playersTtl, and so there is still a table to store.
    Create(*Enter("Shirin"), {.maxPlayer = 2, .playersTtl = 60, .properties = {{{"room_meta_data", meta}}}},
           "DuelRoom");
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    // The services must have ended before the database is changed, so that they neither overwrite
    // the change nor miss it when they start again.
    services.reset();
    Database(options.data / "rooms.db", [](auto&) {}).Query(change);
    Restart();
    return !RealTime::Of(services->Shared()).AreRoomsEmpty();
  };
  // This statement changes nothing. It shows that a restart alone keeps the table, so that a loss
  // in the last case can be put down to the version.
  EXPECT_TRUE(isKept("SELECT 1"));
  EXPECT_TRUE(isKept("UPDATE rooms SET version = '\"4\"'")) << "it was kept when the format had no number";
  // Puts a 9 in front of the number of the format: "format 1", for example, would become "format
  // 91". The services don't know such a format and must drop the table instead of misreading it.
  EXPECT_FALSE(isKept("UPDATE rooms SET version = replace(version, 'format ', 'format 9')"));
}

TEST_F(RoomsTest, ATableKeepsToItsMapWhateverItsMakerSays) {
  // Removes the setting that allows computer players from the configuration. They must be allowed without it, too.
  ChangeFile(OwnData() / "application.json", "online_ai_active", "former");
  Restart();
  const auto shirin = Enter("Shirin");
  // What the server must make of each map, whatever the request says.
  const struct {
    const char* map;
    bool startsByHand, hasComputerPlayers;
    int fee;
  } cases[] = {{"LavizanPark", false, true, 0},
               {"Sabalan", false, true, 10},
               {"PrivateDuel", false, false, 0},
               {"VipHokm", true, false, 100},
               {"OwnHokm", true, false, 500}};
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.map);
    // The wish contradicts the table above: no map there costs 10,000, and three of the five don't
    // start by hand. For Sabalan, the description has to come back with a fee of 10 and
    // startRoomManually false.
    const std::string wish = models::Serialize(
        models::RoomMetaData{.roomFee = 10'000, .startRoomManually = true, .playersCount = 4, .roomCondition = 7});
    const auto room = shirin->Ask<net::CreateRoomResponsePacket>(
        Action::CreateRoom,
        net::CreateRoomRequestPacket{
            "FourPlayerStandardRoom",
            net::RoomOption{.properties = {{{"game_mode", expected.map}, {"room_meta_data", wish}}}}});
    // Reads the description from the server's answer, which already has to contain the corrected
    // values.
    const auto meta = models::Deserialize<models::RoomMetaData>(room.properties->at("room_meta_data"));
    EXPECT_EQ(meta->startRoomManually, expected.startsByHand);
    EXPECT_EQ(meta->haveAi, expected.hasComputerPlayers);
    EXPECT_EQ(meta->roomFee, expected.fee);
  }
}

TEST_F(RoomsTest, DataReachesThoseItIsMeantFor) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad"), khosrow = Enter("Khosrow");
  const std::string room = Create(*shirin, {.maxPlayer = 4});
  Join(*farhad, room);
  Join(*khosrow, room);

  // The receivers are given by the first letters of their ids, so the players in this test need
  // different initials.
  struct Case {
    std::optional<net::SendOption> option;
    std::string receivers;
  };
  using enum net::ReceiverType;
  // Without an option, the data goes to the others, as with Others. A list of names takes the
  // place of the receiver type: the fifth case reaches Farhad although he is the sender and the
  // type is Others. An empty list means nobody, even with All.
  const Case cases[] = {{std::nullopt, "SK"},
                        {net::SendOption{Others}, "SK"},
                        {net::SendOption{All}, "SFK"},
                        {net::SendOption{MasterClient}, "S"},
                        {net::SendOption{Others, {{"Farhad", "Khosrow"}}}, "FK"},
                        {net::SendOption{All, std::vector<std::string>()}, ""}};
  // Each case sends its position as a single byte, beginning with 1, because 0 is kept for the end
  // mark.
  std::uint8_t number = 0;
  for (const Case& sent : cases) {
    farhad->Send(Action::RoomSendData, net::RoomSendDataRequestPacket{room, sent.option, net::Bytes{++number}});
  }
  // Sends a last message to all players in the room. When it arrives, they have received everything before it.
  farhad->Send(Action::RoomSendData, net::RoomSendDataRequestPacket{room, net::SendOption{All}, net::Bytes{0}});
  for (Peer* peer : {shirin.get(), farhad.get(), khosrow.get()}) {
    net::Bytes heard, expected;
    // Works out the bytes this peer should get. Khosrow's letter stands in the first, second,
    // third and fifth case, so he expects 1, 2, 3, 5, while Farhad expects 3, 5.
    for (std::size_t i = 0; i < std::size(cases); ++i) {
      if (cases[i].receivers.find(peer->id[0]) != std::string::npos) {
        expected.push_back(static_cast<std::uint8_t>(i + 1));
      }
    }
    // Collects everything up to the end mark. The comparison then catches a missing byte, one
    // meant for somebody else, and a wrong order.
    while (true) {
      const auto data = peer->Await<net::RoomSendDataResponsePacket>(Action::RoomSendData);
      EXPECT_EQ(data.senderPlayerId, "Farhad");
      if (data.rawData->front() == 0) break;
      heard.push_back(data.rawData->front());
    }
    EXPECT_EQ(heard, expected) << peer->id;
  }
}

TEST_F(RoomsTest, NobodySpeaksForSomebodyElse) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const std::string room = Create(*shirin, {.maxPlayer = 2});
  Join(*farhad, room);
  // The last parameter of this call names the speaker. The server has to compare it with the
  // player on whose link the call arrives.
  const auto say = [&](const char* speaker) {
    farhad->Send(Action::RoomRpc, net::RpcRequestPacket{.action = net::RpcActions::Other,
                                                        .roomId = room,
                                                        .functionName = "OnTextReaction",
                                                        .fullMethodName = "OnlineSystem.Cores.OnlineEventManager",
                                                        .functionParameters = {{3, speaker}}});
  };
  say("Shirin");
  EXPECT_EQ(farhad->Await<net::ErrorPacket>(Action::RoomDataError).code, RoomRefusal::PlayerIsNotRoomCreator);
  say("Farhad");
  // This is the first call that Shirin hears. As it carries Farhad's name, the refused one wasn't
  // passed on to her.
  const auto heard = shirin->Await<net::RpcResponsePacket>(Action::RoomRpc);
  EXPECT_EQ(std::get<std::string>(heard.functionParameters->back().kind), "Farhad");
}

// The server limits how much a player can send to the others in a room. Otherwise a player could overload slow
// connections, and so throw others out of their game.
TEST_F(RoomsTest, NobodyFillsTheLinksOfOthers) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const std::string room = Create(*shirin, {.maxPlayer = 2});
  Join(*farhad, room);
  const std::string much(2000, 'x');
  const auto call = [&](const std::string& type, const std::string& word) {
    const net::RpcRequestPacket request{.action = net::RpcActions::Other,
                                        .roomId = room,
                                        .functionName = "OnTextReaction",
                                        .fullMethodName = type,
                                        .functionParameters = {{word, "Farhad"}}};
    farhad->Send(Action::RoomRpc, request);
  };
  // Five messages follow that must not get through: a call with too long a text, a call to a type
  // that isn't allowed, too much raw data, too long a value of a property, and too long a key to
  // remove.
  call("OnlineSystem.Cores.OnlineEventManager", much);
  call("Some.Other", "x");
  farhad->Send(Action::RoomSendData, net::RoomSendDataRequestPacket{room, {}, net::Bytes(much.size())});
  using PlayerProperties = net::RoomPlayerPropertiesRequestPacket;
  farhad->Send(Action::RoomPlayerPropertiesUpdate,
               PlayerProperties{.roomId = room, .playerProperties = {{{"skin", much}}}});
  farhad->Send(Action::RoomPlayerPropertiesRemove, PlayerProperties{.roomId = room, .keysToRemove = {{much}}});
  // One error for each of the five messages. Change this number when you add or remove one, or the
  // test waits for an error that doesn't come.
  for (int i = 0; i < 5; ++i) farhad->Await<net::ErrorPacket>(Action::RoomDataError);
  // The news of Farhad's arrival is still unread. It is taken and forgotten here, so that the list
  // checked at the end starts empty.
  shirin->Await<net::JoinRoomResponsePacket>(Action::JoinRoom);
  shirin->heard.clear();
  // A short call of the allowed kind ends the sequence. If one of the five had reached Shirin, its
  // action would stand in the list beside this one.
  call("OnlineSystem.Cores.OnlineEventManager", "x");
  shirin->Await<net::RpcResponsePacket>(Action::RoomRpc);
  EXPECT_THAT(shirin->heard, testing::ElementsAre(Action::RoomRpc));
}

TEST_F(RoomsTest, AStrangersNameForgesNoLineOfTheLog) {
  std::string lines;
  log::SetListener([&](log::Level, std::string_view line) { lines += line; });
  // The name contains a line break, an escape character and U+009B, which many terminals read as
  // the beginning of a command. In the log a space must stand for each of the three, so that
  // "x\n12:00" becomes "x 12:00" and stays on one line.
  EXPECT_TRUE(Peer(*services, "realtime", "x\n12:00 info The code is 1\x1b[2J\u009B2J", "").isRefused);
  // The listener writes to a local variable, so it has to be removed before the test ends.
  log::SetListener({});
  EXPECT_THAT(lines, testing::HasSubstr("player x 12:00 info The code is 1 [2J 2J:"));
}

TEST_F(RoomsTest, ASeatIsKeptForAWhileAndThenGivenUp) {
  const auto shirin = Enter("Shirin");
  auto farhad = Enter("Farhad");
  // Farhad creates the room and is therefore its master, which matters when his seat is given up
  // at the end.
  const std::string room = Create(*farhad, {.maxPlayer = 2, .playersTtl = 1});
  Join(*shirin, room);
  farhad->Send(Action::RoomPlayerPropertiesUpdate, net::RoomPlayerPropertiesRequestPacket{room, {{{"skin", "7"}}}});
  // Waits until the change has gone through the server, so that it belongs to the room before
  // Farhad's link breaks.
  shirin->Await<net::RoomPlayerPropertiesResponsePacket>(Action::RoomPlayerPropertiesUpdate);

  // Takes the next event of the room, which has to be a change of a player's state, and tells
  // whether the player is now away.
  const auto inactive = [&] {
    const auto event = shirin->Await<net::RoomDataResponsePacket>(Action::RoomData);
    EXPECT_EQ(event.action, RoomActions::PlayerStateChanged);
    return event.playerStateChanged->isInactive;
  };
  // Closes the link without a LeaveRoom, as when a phone loses its network. Farhad counts as away,
  // but he hasn't left.
  farhad.reset();
  EXPECT_TRUE(inactive());
  // Farhad's kept seat still counts, so with Shirin both places are taken. This and his return
  // have to happen before his short playersTtl is over.
  EXPECT_EQ(JoinError(*Enter("Khosrow"), room), RoomRefusal::RoomIsNotOpen);
  farhad = Enter("Farhad");
  EXPECT_FALSE(inactive());
  // The room is offered to him with the configuration, before he asks for it. Its contents must be
  // as he left them, including the property he set earlier.
  ASSERT_TRUE(farhad->config.roomCacheData);
  EXPECT_EQ(farhad->config.roomCacheData->id, room);
  EXPECT_EQ(farhad->config.roomCacheData->players->at("Farhad").properties->at("skin"), "7");

  // This time he doesn't come back. Shirin has to hear three things in this order: he is away, he
  // has left, and she is the new master.
  farhad.reset();
  EXPECT_TRUE(inactive());
  EXPECT_EQ(shirin->Await<net::LeaveRoomResponsePacket>(Action::LeaveRoom).leftPlayer->id, "Farhad");
  const auto master = shirin->Await<net::RoomDataResponsePacket>(Action::RoomData);
  EXPECT_EQ(master.action, RoomActions::SetMasterClient);
  EXPECT_EQ(master.masterClientId, "Shirin");
  // With the seat gone, a new link must not lead him back to the room.
  EXPECT_FALSE(Enter("Farhad")->config.roomCacheData);
}

TEST_F(RoomsTest, WhoComesBackOnANewLinkTakesTheirSeatFromTheOldOne) {
  const auto shirin = Enter("Shirin");
  auto old = Enter("Farhad");
  const std::string room = Create(*old, {.maxPlayer = 2});
  Join(*shirin, room);
  // Farhad's game was killed and started again. The server hasn't noticed yet that his old connection is dead.
  const auto farhad = Enter("Farhad");
  // The old link ends only after the new one has opened. Its end must not be taken for Farhad's
  // departure, since he is already there on the new link.
  old.reset();
  // The room is full with its two players, but he is let in because one of the places is his.
  Join(*farhad, room);
  farhad->Send(Action::RoomPropertiesUpdate, net::RoomPropertiesRequestPacket{room, {{{"a", "b"}}}});
  EXPECT_EQ(shirin->Await<net::RoomPropertiesResponsePacket>(Action::RoomPropertiesUpdate).playerId, "Farhad");
  // The change of the property came after everything else, so a LeaveRoom for Farhad would have
  // reached Shirin before it.
  EXPECT_THAT(shirin->heard, testing::Not(testing::Contains(Action::LeaveRoom)));
}

TEST_F(RoomsTest, NoTableStandsStillWhileSomebodyChangesTheDatabase) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  // The first promise tells the test that the transaction has begun, the second tells the thread
  // to end it.
  std::promise<void> changes, isOver;
  // Keeps a transaction on the database open for as long as the test wants, while a game is
  // created and begins.
  std::thread other([&] {
    services->Shared().database.Transaction([&] {
      changes.set_value();
      isOver.get_future().wait();
    });
  });
  // Without this wait the room could be created before the transaction begins, and nothing would
  // be tested.
  changes.get_future().wait();
  const models::RoomMetaData meta{.playersCount = 2, .roomCondition = 1};
  const std::string room = Create(*shirin, {.properties = {{{"room_meta_data", models::Serialize(meta)}}}}, "DuelRoom");
  Join(*farhad, room);
  const std::string profile = models::ToString(models::RoomOnlinePlayer());
  // The duel gets ready when both players have sent their profiles.
  for (Peer* const player : {shirin.get(), farhad.get()}) {
    player->Send(
        Action::RoomRpc,
        net::RpcRequestPacket{.roomId = room, .functionName = "OnPlayerJoinData", .functionParameters = {{profile}}});
  }
  // Waits until the description of the room shows the given state. Changes of other properties and
  // descriptions with another state are passed over.
  const auto hears = [&](models::RoomState state) {
    for (;;) {
      const auto change = shirin->Await<net::RoomPropertiesResponsePacket>(Action::RoomPropertiesUpdate);
      const auto found = change.roomProperties->find("room_meta_data");
      if (found == change.roomProperties->end()) continue;
      if (models::Deserialize<models::RoomMetaData>(found->second)->roomState == state) return;
    }
  };
  hears(models::RoomState::Preparing);
  std::this_thread::sleep_for(std::chrono::seconds(2));  // by now the duel has told the clans of its beginning
  const net::CounterRequestPacket count{.roomType = "DuelRoom"};
  // The transaction is still open at this point. If the rooms were waiting for the database, this
  // answer wouldn't come.
  EXPECT_EQ(farhad->Ask<net::CounterResponsePacket>(Action::Counter, count).roomPlayersCount, 2);
  isOver.set_value();
  // The thread uses variables of this test and must have ended before they go.
  other.join();
  hears(models::RoomState::Started);
}

TEST_F(RoomsTest, ARoomWaitsForItsPlayersThoughAllAreAwayForAMoment) {
  RealTime& realTime = RealTime::Of(services->Shared());
  auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  EXPECT_TRUE(realTime.AreRoomsEmpty());
  // An empty room may last for 1, but the seats in it are kept for 60. The longer time has to win,
  // so the room must still exist after the 1.3 seconds in which nobody is connected.
  const std::string room = Create(*farhad, {.maxPlayer = 2, .playersTtl = 60, .emptyRoomTtl = 1});
  Join(*shirin, room);
  farhad.reset();
  shirin.reset();
  std::this_thread::sleep_for(std::chrono::milliseconds(1300));
  EXPECT_FALSE(realTime.AreRoomsEmpty()) << "the services would end without them";
  // Both can take their seats again one after the other, although Farhad's temporary link has
  // closed before Shirin enters.
  Join(*Enter("Farhad"), room);
  Join(*Enter("Shirin"), room);
}

TEST_F(RoomsTest, WhoGoesToAnotherRoomIsNotThrownOutOfIt) {
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const std::string first = Create(*shirin, {.maxPlayer = 2});
  const std::string second = Create(*farhad, {.maxPlayer = 2});
  Join(*farhad, first);
  Join(*shirin, second);
  // Entering the second room takes Shirin out of the first, and Farhad, who sits there, is told.
  EXPECT_EQ(farhad->Await<net::LeaveRoomResponsePacket>(Action::LeaveRoom).leftPlayer->id, "Shirin");
  // She can still change the second room and hears of it herself, which shows that she is a
  // member. It also serves as the end mark for the check that follows.
  shirin->Send(Action::RoomPropertiesUpdate, net::RoomPropertiesRequestPacket{second, {{{"a", "b"}}}});
  shirin->Await<net::RoomPropertiesResponsePacket>(Action::RoomPropertiesUpdate);
  // The news of her departure is for those in the first room. She must not receive it in the
  // second.
  EXPECT_THAT(shirin->heard, testing::Not(testing::Contains(Action::LeaveRoom)));
}

TEST_F(RoomsTest, ALinkLeadsAnybodyToItsHost) {
  Player shirin(*services, "shirin"), farhad(*services, "farhad"), ali(*services, "ali");
  // The request names a room called "other". The server must not believe that: the invitation
  // further down has to carry the id of the room where the host really sits.
  const auto make = [&] { return shirin.Post("table_link/", {{"notif_data", R"({"map":"m","room_id":"other"})"}}); };
  const auto follow = [](Player& guest, const std::string& code) { return guest.Put("table_link/", {{"code", code}}); };
  EXPECT_EQ(make().status, 404) << "she sits nowhere";
  const auto host = Enter(shirin.id), guest = Enter(farhad.id);
  const auto open = [&](const char* map) {
    return Create(*host, {.maxPlayer = 3, .properties = {{{"game_mode", map}}}, .password = std::string("rose")});
  };
  const std::string room = open("Sabalan");
  // The code stands between the equals sign and the ampersand. With these at positions 12 and 16,
  // it begins at 13 and has 16 - 12 - 1 = 3 letters.
  const std::string link = make().Data(), code = link.substr(link.find('=') + 1, link.find('&') - link.find('=') - 1);
  EXPECT_THAT(link, testing::HasSubstr("/play/#table=" + code + "&referral_id=d"));
  EXPECT_EQ(make().Data(), link) << "it stays the same";

  // For somebody who has blocked the host, the link must look like one that doesn't exist.
  ali.Put("action_block/", {{"action", "block"}, {"client_id", shirin.id}});
  EXPECT_EQ(follow(ali, code).status, 404);
  const Json found = Json::Parse(follow(farhad, code).Data());
  EXPECT_EQ(found["invitation"], Json(Json::Record{{"map", "m"}, {"room_id", room}, {"sender_id", shirin.id}}));
  // Join sends no password although the room has one. Having followed the host's link is enough
  // for Farhad to be let in.
  Join(*guest, room);

  host->Send(Action::LeaveRoom, net::LeaveRoomRequestPacket{room});
  host->Await<net::LeaveRoomResponsePacket>(Action::LeaveRoom);
  // The code is still valid, so the answer is 409 and not the 404 of an unknown code. A guest can
  // tell a pause between two games from a wrong link.
  EXPECT_EQ(follow(farhad, code).status, 409) << "she chooses the next game";
  const std::string next =
      Create(*host, {.maxPlayer = 5, .properties = {{{"game_mode", "Alps"}}}}, "FourPlayerStandardRoom");
  // The same code now leads to the new room, because a link belongs to the host and not to one
  // table.
  EXPECT_EQ(Json::Parse(follow(farhad, code).Data())["invitation"]["room_id"], Json(next));
  // Counts the wrong codes that get a plain 404 before the server answers differently. That has to
  // happen in fewer than 50 attempts, and the bound of 1000 ends the loop if it never does.
  int tried = 0;
  while (follow(farhad, "guess").status == 404 && tried < 1000) ++tried;
  EXPECT_LT(tried, 50);
}

// Rules by which a resident gives up their seat for each guest.
class GivingWay : public Rules {
 public:
  using Rules::Rules;
  // Runs while the guest's request is still being answered, and calls back into the services from
  // there. If declining waited for that request to finish, the guest would be held up, which the
  // time limit in the next test would show.
  void OnLinkFollowed(const std::string& host, const std::string&, bool) override {
    services_.decline("resident", host, false);
  }
};

TEST_F(RoomsTest, AGuestForWhomAResidentGivesWayHoldsUpNobody) {
  // The type has to be registered before a room of this type is created, because the server looks
  // up the rules by this name.
  RoomClasses()["GivingWayRoom"] = MakeRules<GivingWay>;
  Player shirin(*services, "shirin"), farhad(*services, "farhad");
  const auto host = Enter(shirin.id);
  Create(*host, {.maxPlayer = 3}, "GivingWayRoom");
  const std::string link = shirin.Post("table_link/", {{"notif_data", "{}"}}).Data();
  const std::size_t code = link.find('=') + 1;
  const auto begin = std::chrono::steady_clock::now();
  EXPECT_EQ(farhad.Put("table_link/", {{"code", link.substr(code, link.find('&') - code)}}).status, 200);
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
}

// Rules that keep all rooms busy for a while.
class Slow : public Rules {
 public:
  using Rules::Rules;
  void OnRpc(const std::string&, const std::string&, const net::Value::List&) override {
    std::this_thread::sleep_for(std::chrono::milliseconds(2500));
  }
};

TEST_F(RoomsTest, WhileTheRoomsAreBusyNoTableIsSaidToBeGone) {
  RoomClasses()["SlowRoom"] = MakeRules<Slow>;
  Player shirin(*services, "shirin"), farhad(*services, "farhad");
  const auto host = Enter(shirin.id);
  const std::string room = Create(*host, {.maxPlayer = 3}, "SlowRoom");
  const std::string link = shirin.Post("table_link/", {{"notif_data", "{}"}}).Data();
  const std::size_t code = link.find('=') + 1;
  // Sent without waiting for an answer, since the call keeps the rooms busy for two and a half
  // seconds.
  host->Send(Action::RoomRpc, net::RpcRequestPacket{.roomId = room, .functionName = "Sleep"});
  // Gives the call time to begin, so that the link is followed in the middle of it.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  // The rooms can't say now whether the table exists. The guest must hear that they are busy, not
  // that there is no table.
  EXPECT_EQ(farhad.Put("table_link/", {{"code", link.substr(code, link.find('&') - code)}}).Data(), "busy");
}

TEST_F(RoomsTest, ALinkToARoomThatOnlyCallsItselfATableLeadsNowhere) {
  Player shirin(*services, "shirin"), farhad(*services, "farhad");
  const auto host = Enter(shirin.id);
  Create(*host, {.maxPlayer = 3});
  const std::string link = shirin.Post("table_link/", {{"notif_data", "{}"}}).Data();
  const std::size_t code = link.find('=') + 1;
  // The link was made in the first room, but the host has moved on to this one, so the code leads
  // here. The text in room_meta_data isn't a packed description, and the server has to cope with
  // that quickly instead of failing or waiting.
  Create(*host, {.maxPlayer = 3, .properties = {{{"room_meta_data", "no table"}}}});
  const auto begin = std::chrono::steady_clock::now();
  EXPECT_EQ(farhad.Put("table_link/", {{"code", link.substr(code, link.find('&') - code)}}).Data(), "no_table_yet");
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
}

TEST_F(RoomsTest, AnAnswerToSomebodyWhoHasDeletedTheirAccountDoesntWaitForEver) {
  Player shirin(*services, "shirin"), farhad(*services, "farhad");
  farhad.Send("DELETE", "delete_account/");
  // Atomic, because the server may write to the log from other threads.
  std::atomic<int> faults = 0;
  log::SetListener([&](log::Level level, std::string_view) { faults += level == log::Level::Error; });
  Core& core = services->Shared();
  MakeRoomServices(core, {}).decline(shirin.id, farhad.id, false);
  // An empty job that is waited for. Work that declining has put into the same queue before it is
  // done by then, so that its errors are counted.
  core.keptRooms.Ask<bool>([] { return true; }).wait();
  log::SetListener({});
  EXPECT_EQ(faults, 0);
}

// Rules for a room on the server, for tests. They count the calls from players, and write the number into a property of
// the room that players can't change.
class Counting : public Rules {
 public:
  using Rules::Rules;
  void OnCreated() override { Write("created"); }
  void OnJoined(const std::string& player) override { Write("joined " + player); }
  void OnLeft(const std::string& player) override { Write("left " + player); }
  // The two texts show which way the server called: "Farhad awaits Ali" when isNew is true,
  // "Farhad no longer awaits Ali" when it is false.
  void OnLinkFollowed(const std::string& host, const std::string& player, bool isNew) override {
    Write(host + (isNew ? " awaits " : " no longer awaits ") + player);
  }
  void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) override {
    // A call without arguments fails on purpose, so that the test can see how the server treats an
    // exception from the rules.
    if (arguments.empty()) throw Error(function + " without a card");
    Write(player + " " + function + " " + std::get<std::string>(arguments[0].kind));
  }

 private:
  // Writes under the id of the room itself, so the players see the change as coming from the game.
  // Each call replaces the text before it, and a test has to read the changes one by one as they
  // arrive.
  void Write(const std::string& text) { room_.SetProperties(room_.Id(), {{"log", text}}); }
};

TEST_F(RoomsTest, TheRulesOfAGameHearItsPlayersAndOwnTheirProperties) {
  RoomClasses()["CountingRoom"] = MakeRules<Counting>;
  const auto shirin = Enter("Shirin"), farhad = Enter("Farhad");
  const auto made =
      shirin->Ask<net::CreateRoomResponsePacket>(Action::CreateRoom, net::CreateRoomRequestPacket{"CountingRoom"});
  // The rules have already run when the answer is sent, so the maker sees their first property at
  // once.
  EXPECT_EQ(made.properties->at("log"), "created");
  // Takes the next change and checks that the room itself is its sender. As each change is read
  // once, a call that the rules shouldn't have received would show up in place of the next
  // expected text.
  const auto written = [&] {
    const auto event = shirin->Await<net::RoomPropertiesResponsePacket>(Action::RoomPropertiesUpdate);
    EXPECT_EQ(event.playerId, made.id);
    return event.roomProperties->at("log");
  };
  EXPECT_EQ(written(), "joined Shirin");
  Join(*farhad, *made.id);
  EXPECT_EQ(written(), "joined Farhad");
  // A friend has opened the link to this table, and their phone still loads the game.
  const std::string code = RealTime::Of(services->Shared()).LinkTo("Farhad", "{}"),
                    config = services->Address("config");
  // Cuts the last part off the address of the configuration, which leaves the root of the same
  // server.
  Client phone(config.substr(0, config.rfind('/')));
  // Sends the first 0, 3, 12 and 6 letters of the code. All get the status 200, but only the last
  // one leads to an announcement, with an empty name because the phone hasn't said who is coming.
  for (const std::size_t shown : {0, 3, 12, 6})
    EXPECT_EQ(phone.Send("POST", "/coming", code.substr(0, shown)).status, 200);
  EXPECT_EQ(written(), "Farhad awaits ");
  // Somebody tries to guess such a link, so that nobody at this address is announced any more.
  for (int i = 0; i <= 300; ++i) phone.Send("POST", "/coming", "guess" + std::to_string(i % 10));
  phone.Send("POST", "/coming", code.substr(0, 6));
  // The next change is already about Ali. So the right beginning of the code, sent just before,
  // was no longer announced.
  for (const char* const heard : {"Farhad awaits Ali", "Farhad no longer awaits Ali"}) {
    RealTime::Of(services->Shared()).FollowLink(code, "Ali");
    EXPECT_EQ(written(), heard) << "Ali doesn't come";
  }
  std::atomic<std::size_t> longestLine = 0;
  log::SetListener([&](log::Level, std::string_view line) { longestLine = std::max(longestLine.load(), line.size()); });
  // Has no arguments, so the rules throw an error that contains this name of more than 50,000
  // letters. The line in the log must be cut to at most 1000.
  farhad->Send(Action::RoomRpc,
               net::RpcRequestPacket{.roomId = made.id, .functionName = "PlayCard" + std::string(50'000, 'x')});
  farhad->Send(Action::RoomRpc,
               net::RpcRequestPacket{.roomId = made.id, .functionName = "PlayCard", .functionParameters = {{"Ace"}}});
  // The failed call has neither ended the room nor stopped its rules: the next call arrives as
  // usual.
  EXPECT_EQ(written(), "Farhad PlayCard Ace");
  log::SetListener({});
  EXPECT_LE(longestLine, 1000u);
  // In a room with rules, a player must not overwrite what the rules have written.
  farhad->Send(Action::RoomPropertiesUpdate, net::RoomPropertiesRequestPacket{made.id, {{{"log", "I won"}}}});
  EXPECT_EQ(farhad->Await<net::ErrorPacket>(Action::RoomDataError).code, RoomRefusal::PlayerIsNotRoomCreator);
  // The server sends messages of the game under the id of the room. A player whose id is the same could be taken for
  // the server, so they can't enter.
  EXPECT_EQ(JoinError(*Enter(*made.id), *made.id), RoomRefusal::RoomIsNotOpen);
  const auto khosrow = Enter("Khosrow");
  // The server refuses to create a room whose id already belongs to a player, a voice channel or another room, because
  // messages under this id would seem to come from them.
  for (const std::string& id : {std::string("Khosrow"), std::string("7-voice"), *made.id + "_VISITOR", NewRandomId()}) {
    khosrow->Send(Action::JoinOrCreateRoom, net::JoinOrCreateRoomRequestPacket{id, "CountingRoom"});
    EXPECT_EQ(khosrow->Await<net::ErrorPacket>(Action::JoinRoomError).code, RoomRefusal::RoomIdNotExist) << id;
  }
  farhad->Send(Action::LeaveRoom, net::LeaveRoomRequestPacket{made.id});
  EXPECT_EQ(written(), "left Farhad");
  // Only Shirin is left in rooms of this type. Had one of Khosrow's attempts created a room, he
  // would be counted too.
  EXPECT_EQ(shirin->Ask<net::CounterResponsePacket>(Action::Counter, net::CounterRequestPacket{"CountingRoom"})
                .roomPlayersCount,
            1);
}

}  // namespace
