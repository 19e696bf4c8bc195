/*
 * Checks what players are told about playing online and what becomes of their rooms. A Player
 * sends the HTTP requests, and a Peer with the same player's id holds a link to the realtime or
 * chat server, so what happens on a link can be read back through get_online_data. Both work on
 * the services of the fixture, which a test can start anew with changed options. The tests go from
 * counters and seats through restarts, bans and names to donations.
 */
#include "models/backend/Replies.h"
#include "models/json/Packing.h"
#include "models/room/ZoruZada.h"
#include "server/http/HttpServer.h"
#include "server/rooms/Room.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"
#include "tests/server/Program.h"

namespace veloria::server {

TEST_F(ServicesTest, WhoGoesOnlineIsToldWhatTheyMayAndHowManyPlay) {
  Player shirin(*services, "one");
  const Json data = shirin.Read("get_online_data/");
  EXPECT_EQ(data["is_online_active"], Json(true));
  EXPECT_FALSE(data.Has("client_status"));
  EXPECT_NE(data["categories"]["steps"].Size(), 0u);
  EXPECT_EQ(data["room_id"], Json(""));

  // Held by pointer so that the link can be dropped without leaving the room first. The room id
  // must still be in her data afterwards, which shows that the seat hangs on the player and not on
  // the link.
  auto link = std::make_unique<Peer>(*services, "realtime", shirin.id);
  const auto room = link->Ask<net::CreateRoomResponsePacket>(
      Peer::Action::CreateRoom,
      net::CreateRoomRequestPacket{"DefaultRoom",
                                   net::RoomOption{.properties = {{{"game_mode", "Hokm7"}, {"category_type", "1"}}}}});
  link.reset();
  EXPECT_EQ(shirin.Read("get_online_data/")["room_id"], Json(*room.id)) << "her seat is kept";
  // She now has a seat and a chat link, and Farhad has a chat link only. That makes three things
  // to count but two players.
  const Peer chatting(*services, "chat", shirin.id), other(*services, "chat", "Farhad");
  // From here on her requests carry the product token in place of her own, up to the last one of
  // this test.
  shirin.token = services->Shared().configuration.ProductToken();
  const auto counters = models::FromJson<models::CounterResponse>(shirin.Get("get_counters/").Data());
  EXPECT_EQ(counters->allPlayers, 2) << "each counts once";
  EXPECT_EQ(counters->chatSubscribers, 1);
  EXPECT_EQ(counters->allRooms, 1);
  // The category and game mode given as properties when the room was made come back as the keys
  // here. A missing entry makes at() throw, so the test fails instead of reading a wrong one.
  EXPECT_EQ(counters->categoriesCounter.at(models::MapType::Hokm).roomCounter, 1);
  EXPECT_EQ(counters->gameModesCounter.at(models::MapType::Hokm).at(0).gameMode, "Hokm7");
  // A new link can give up the seat that was taken on the old one. Ask waits for the response, so
  // the counters are read after the room has been left.
  Peer(*services, "realtime", shirin.id)
      .Ask<net::LeaveRoomResponsePacket>(Peer::Action::LeaveRoom, net::LeaveRoomRequestPacket{room.id});
  EXPECT_EQ(models::FromJson<models::CounterResponse>(shirin.Get("get_counters/").Data())->allRooms, 0);
}

TEST_F(ServicesTest, OnlyTheLossOfARoomGivesItsFeeBack) {
  // Every call makes a new Player, but the device name is the same, so it is the same account
  // again, also after a restart.
  const auto runningSince = [&](const char* device) {
    return Player(*services, device).Read("get_online_data/")["running_since"].As<std::int64_t>();
  };
  const auto seatOf = [&](const char* device) { return Player(*services, device).Read("get_online_data/")["room_id"]; };
  const std::int64_t begun = runningSince("deserter");
  // This Peer ends with the statement, so the player loses the link but keeps the seat. The
  // restarts below look for that seat.
  Peer(*services, "realtime", Player(*services, "seated").id)
      .Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, net::CreateRoomRequestPacket{"DefaultRoom"});
  Peer maker(*services, "realtime", Player(*services, "maker").id);
  const std::string setup = models::Serialize(models::zoruzada::RoomStaticData{.lifeTimeInMinutes = 45});
  const auto talk = maker.Ask<net::CreateRoomResponsePacket>(
      Peer::Action::CreateRoom,
      net::CreateRoomRequestPacket{"ZoruZadaRoom", net::RoomOption{.properties = {{{"room_static_data", setup}}}}});
  // The maker enters her talk and then leaves it, so she has no seat when the services stop. Her
  // running_since must stay the same nevertheless, unlike that of the deserter, who has no room at
  // all.
  maker.Send(Peer::Action::RoomRpc,
             net::RpcRequestPacket{.roomId = talk.id,
                                   .functionName = "OnPlayerJoinData",
                                   .functionParameters = {{models::ToString(models::RoomOnlinePlayer())}}});
  maker.Ask<net::LeaveRoomResponsePacket>(Peer::Action::LeaveRoom, net::LeaveRoomRequestPacket{talk.id});
  const Json seat = seatOf("seated");

  // Occupies a port, so that the next start with that port must fail. The failed start comes
  // before the checks below, because it mustn't cost anybody a seat. Port 0 then lets the system
  // choose a free one again.
  const HttpServer other("127.0.0.1", 0);
  options.port = other.Port();
  EXPECT_THROW(Restart(), std::exception);
  options.port = 0;
  for (const bool isKilled : {false, true}) {
    // The services must have ended before another program starts with the same options. In the
    // second round that program is killed at once, so its run has no orderly end, and the services
    // start from what it left behind.
    services.reset();
    if (isKilled) Program(options).Kill();
    Restart();
    EXPECT_EQ(seatOf("seated"), seat);
    EXPECT_EQ(runningSince("seated"), begun);
    EXPECT_EQ(runningSince("maker"), begun) << "her talk waits for her";
    // After the orderly end the deserter's value is still begun, so the comparison is false, as
    // isKilled is. After the kill it is later than begun, and both sides are true.
    EXPECT_EQ(runningSince("deserter") > begun, isKilled) << "a room of a crash's last moment is lost";
  }

  // With eleven minutes gone, the seat is lost and running_since moves on. That holds for the
  // maker too, although her talk was made to last 45 minutes.
  options.clockOffset = std::chrono::minutes(11);
  Restart();
  EXPECT_EQ(seatOf("seated"), Json(""));
  EXPECT_GT(runningSince("seated"), begun);
  EXPECT_GT(runningSince("maker"), begun);
}

TEST_F(ServicesTest, WhoMayNotPlayOnlineIsToldWhyAndForHowLong) {
  // The account of device "one" gets its office first, and the next line comes back to the same
  // account by the same device name.
  Appoint(Player(*services, "one").id);
  Player moderator(*services, "one"), farhad(*services, "two");
  moderator.Put("ban_account/", {{"reason", "online_ban"}, {"duration", "3"}, {"client_id", farhad.id}});
  const Json data = farhad.Read("get_online_data/");
  EXPECT_EQ(data["client_status"], Json("banned"));
  EXPECT_THAT(data["ban_reason_en"].As<std::string>(), testing::HasSubstr("You are banned until"));
  // The moderator mutes herself, first the chat for 3 and then everything for 1. The second mute
  // is over sooner, so the text must go on naming the end of the first.
  moderator.Put("ban_account/", {{"reason", "mute_chat"}, {"duration", "3"}, {"client_id", moderator.id}});
  const auto silence = [&] { return moderator.Read("get_online_data/")["ban_reason_en"].As<std::string>(); };
  const std::string until = silence();
  EXPECT_THAT(until, testing::HasSubstr("You can't write until"));
  moderator.Put("ban_account/", {{"reason", "mute_full"}, {"duration", "1"}, {"client_id", moderator.id}});
  EXPECT_EQ(silence(), until) << "the other one still holds when the graver one has ended";
  // A banned player still gets a link, and the refusal comes when they make a room. It arrives
  // under an action of its own, which is why this sends and then awaits the error instead of
  // asking for a response.
  Peer link(*services, "realtime", farhad.id);
  link.Send(Peer::Action::CreateRoom, net::CreateRoomRequestPacket{"DefaultRoom"});
  EXPECT_EQ(link.Await<net::ErrorPacket>(Peer::Action::CreateRoomError).code, RoomRefusal::InternalError);
}

TEST_F(ServicesTest, WhoSitsDownIsCalledByTheirOwnName) {
  const Player farhad(*services, "one");
  Peer link(*services, "realtime", farhad.id);
  const auto room =
      link.Ask<net::CreateRoomResponsePacket>(Peer::Action::CreateRoom, net::CreateRoomRequestPacket{"DuelRoom"});
  // Four claims by the client: the server must replace the name, the border and the verification,
  // and keep only the avatar.
  const models::RoomOnlinePlayer disguise{
      .name = "Support", .border = -1, .avatar = 7, .verificationType = models::VerificationType::Gold};
  link.Send(Peer::Action::RoomRpc, net::RpcRequestPacket{.roomId = room.id,
                                                         .functionName = "OnPlayerJoinData",
                                                         .functionParameters = {{models::ToString(disguise)}}});
  const auto told = link.Await<net::RoomPropertiesResponsePacket>(Peer::Action::RoomPropertiesUpdate);
  const auto people = models::Deserialize<models::RoomPlayersData>(told.roomProperties->at("room_players_data"));
  // A reference into people, which therefore has to live until the last check. The maker is alone
  // in the room, so hers is the first entry.
  const models::RoomOnlinePlayer& seated = people->onlinePlayers.at(0);
  EXPECT_THAT(seated.name, testing::StartsWith("Guest_"));
  EXPECT_EQ(seated.verificationType, models::VerificationType::None);
  EXPECT_GE(seated.border, 0);
  EXPECT_EQ(seated.avatar, 7);
}

// Two people and two bots sit at the table. 13 is a quarter of the 50 tickets, 12.5, rounded up,
// and not the half of 25, so the bots' seats count in the division though only two gifts have a
// receiver.
TEST_F(ServicesTest, ATablesPlayersShareADonation) {
  Player donor(*services, "donor"), shirin(*services, "one"), farhad(*services, "two");
  const auto donate = [&](const char* index) {
    return donor.Post("donate/", {{"backer", "x"},
                                  {"index", index},
                                  {"piggy_share", "0"},
                                  {"p1", shirin.id},
                                  {"p2", "bot_1"},
                                  {"p3", farhad.id},
                                  {"p4", "bot_2"}});
  };
  // The server has a numbered list of amounts that can be given; number 3 stands for 50 tickets.
  EXPECT_EQ(donate("3").status, 200);
  EXPECT_EQ(donate("9").status, 400);
  // The server refuses a gift of tickets to a table at which only computer players sit, because nobody would get it.
  EXPECT_EQ(donor.Post("donate/", {{"index", "3"}, {"p1", "bot_1"}, {"p2", "bot_2"}}).status, 400);
  Core& core = services->Shared();
  // A failed ASSERT leaves only this lambda, which is enough to keep gifts[0] from being read when
  // the list is empty. The rest of the test still runs.
  core.database.Transaction([&] {
    const Json::List gifts = core.database.Query("SELECT reward FROM gifts WHERE receiver IS NOT NULL");
    ASSERT_EQ(gifts.size(), 2u);
    EXPECT_EQ(gifts[0]["reward"], Json(R"({"ticket":13})"));
  });
  // The first donation left one message with each of the two. After the block the second one still
  // succeeds, but only Farhad's count rises to 2.
  shirin.Put("action_block/", {{"action", "block"}, {"client_id", donor.id}});
  EXPECT_EQ(donate("3").status, 200);
  EXPECT_EQ(shirin.Read("getMessages/").Size(), 1u) << "she hears no more of him";
  EXPECT_EQ(farhad.Read("getMessages/").Size(), 2u);
}

}  // namespace veloria::server
