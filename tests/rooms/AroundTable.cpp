#include "rooms/AroundTable.h"

#include "engine/scene/SceneFiles.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "rooms/OnlineUIHelper.h"
#include "seats/BasePlayer.h"
#include "services/backend/VelorServices.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using PurchaseType = VelorServicesSetting::PurchaseType;

class AroundTableTest : public MainScene {
 protected:
  ~AroundTableTest() override { VelorServices::Setting().purchaseType = usual; }

  // Shows a table of Hokm with so many people. Tells for each seat whether it has the sign for a computer player.
  std::vector<bool> Marked(std::size_t count) {
    models::RoomMetaData meta;
    models::RoomPlayersData players;
    for (const char* id : {"a", "b", "c", "d"}) {
      if (meta.orderedRoomOnlinePlayers.size() == count) break;
      meta.orderedRoomOnlinePlayers.push_back({.playerId = id, .playerType = models::OnlinePlayerType::Player});
    }
    players.onlinePlayers = meta.orderedRoomOnlinePlayers;
    RoomMoment now;
    now.localPlayerId = "a";
    now.records = RoomRecords({{"room_meta_data", models::Serialize(meta)},
                               {"room_players_data", models::Serialize(players)},
                               {"room_players_prediction_data", models::Serialize(models::RoomPlayerPredictionData())},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())}});
    table.OnlinePlayersSetup({players.onlinePlayers.begin(), players.onlinePlayers.end()});
    OnlineGameModeInfo map;
    map.mapType = MapType::Hokm;
    around.Show(RoomView(now), map);
    Run(0.1);
    std::vector<bool> marked;
    for (const int seat : table.Seats()) {
      const BasePlayer& player = *table.Seat(seat).basePlayer;
      EXPECT_FALSE(player.isBot);
      marked.push_back(player.isBotObj->IsActive());
    }
    return marked;
  }

  const PurchaseType usual = VelorServices::Setting().purchaseType;
  TableView& table = BuildPart("tables/hokm", Ui().GetObject()).Get<TableView>();
  AroundTable& around = BuildPart("rooms/around-table", *OnlineUIHelper::instance->onlineRooms).Get<AroundTable>();
};

TEST_F(AroundTableTest, OneMarketShowsOpponentsAsComputerPlayers) {
  table.TableInit();
  EXPECT_EQ(Marked(4), std::vector<bool>(4));
  VelorServices::Setting().purchaseType = PurchaseType::cafebazaar;
  EXPECT_EQ(Marked(4), (std::vector<bool>{false, true, false, true}));
  EXPECT_EQ(Marked(2), (std::vector<bool>{false, true}));
}

}  // namespace
}  // namespace veloria
