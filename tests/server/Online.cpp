#include "models/backend/Replies.h"
#include "tests/server/Peer.h"
#include "tests/server/Player.h"

namespace veloria::server {

TEST_F(ServicesTest, WhoGoesOnlineIsToldWhatHeMayAndHowManyPlay) {
  Player shirin(*services, "one");
  const Json data = shirin.Read("get_online_data/");
  EXPECT_EQ(data["is_online_active"], Json(true));
  EXPECT_FALSE(data.Has("client_status"));
  EXPECT_NE(data["categories"]["steps"].Size(), 0u);

  Peer farhad(services->Address("realtime"), "Farhad");
  const auto room = farhad.Ask<net::CreateRoomResponsePacket>(
      Peer::Action::CreateRoom,
      net::CreateRoomRequestPacket{"DefaultRoom",
                                   net::RoomOption{.properties = {{{"game_mode", "Hokm7"}, {"category_type", "1"}}}}});
  EXPECT_FALSE(room.id->empty());
  const auto counters = models::FromJson<models::CounterResponse>(shirin.Get("get_counters/").Data());
  EXPECT_EQ(counters->allPlayers, 1);
  EXPECT_EQ(counters->allRooms, 1);
  EXPECT_EQ(counters->categoriesCounter.at(models::MapType::Hokm).roomCounter, 1);
  EXPECT_EQ(counters->gameModesCounter.at(models::MapType::Hokm).at(0).gameMode, "Hokm7");
}

}  // namespace veloria::server
