/*
 * Checks what a table shows around its players: signs for computer players, news about who leaves,
 * and remarks. Show builds the room's records from a list of players, seats them at the table and
 * passes the same records to AroundTable, as one update of the room. A test that calls it again
 * with changed players plays the next update. TableInit has to come before the first Show, and the
 * settings and the door to the profiles are shared with other tests, so they are put back
 * afterwards.
 */
#include "rooms/AroundTable.h"

#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "services/backend/VelorServices.h"
#include "tests/MainScene.h"
#include "ui/doors/ProfileDoor.h"
#include "ui/seats/BasePlayer.h"
#include "ui/widgets/DestroyMe.h"

namespace veloria {
namespace {

using PurchaseType = VelorServicesSetting::PurchaseType;

class AroundTableTest : public MainScene {
 protected:
  // The setting outlives the test, so a changed purchase type would otherwise affect the tests
  // that follow.
  ~AroundTableTest() override { VelorServices::Setting().purchaseType = usual; }

  // Shows a table of Hokm at which the first of these players is the local one.
  void Show(std::vector<models::RoomOnlinePlayer> people, bool isForBeginners = false) {
    models::RoomMetaData meta;
    models::RoomPlayersData players;
    meta.orderedRoomOnlinePlayers.assign(people.begin(), people.end());
    meta.haveFirstPlayAi = isForBeginners;
    players.onlinePlayers = meta.orderedRoomOnlinePlayers;
    RoomMoment now;
    now.localPlayerId = people.front().playerId;
    now.records = RoomRecords({{"room_meta_data", models::Serialize(meta)},
                               {"room_players_data", models::Serialize(players)},
                               {"room_players_prediction_data", models::Serialize(models::RoomPlayerPredictionData())},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())}});
    // The seats need their players before the line below shows the signs that belong to them.
    table.OnlinePlayersSetup(people);
    OnlineGameModeInfo map;
    map.mapType = MapType::Hokm;
    around.Show(RoomView(now), map);
    Run(0.1);
  }

  // Tells for each of so many people at a table whether they have the sign for a computer player.
  std::vector<bool> Marked(std::size_t count) {
    std::vector<models::RoomOnlinePlayer> people;
    for (const char* id : {"a", "b", "c", "d"}) {
      if (people.size() < count) people.push_back({.playerId = id, .playerType = models::OnlinePlayerType::Player});
    }
    Show(people);
    std::vector<bool> marked;
    for (const int seat : table.Seats()) {
      const BasePlayer& player = *table.Seat(seat).basePlayer;
      // The sign is separate from the player's kind: even a marked player here still counts as a
      // person.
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
  // Seat 0 is the local player and seat 2 the partner opposite, so the signs go to seats 1 and 3.
  // With two players, the only other one is an opponent. The extra parentheses keep the macro from
  // splitting the list at its commas.
  EXPECT_EQ(Marked(4), (std::vector<bool>{false, true, false, true}));
  EXPECT_EQ(Marked(2), (std::vector<bool>{false, true}));
}

// A resident is a computer player with a name and a profile.
TEST_F(AroundTableTest, ResidentsDontPretendToBePeople) {
  // Stands in for the window with the profile and notes whose profile was asked for.
  struct Profiles : ProfileDoor {
    std::string opened;
    void Open(const std::string& playerId, bool) override { opened = playerId; }
  } profiles;
  ProfileDoor* const usualDoor = std::exchange(ProfileDoor::instance, &profiles);
  table.TableInit();
  using enum models::OnlinePlayerType;
  const models::RoomOnlinePlayer me{.playerId = "a", .playerType = Player};
  const models::RoomOnlinePlayer person{.playerId = "b", .firstJoinOrder = 2, .playerType = Player};
  // Their type says Player, just as for the person above; what sets these two apart is the high
  // firstJoinOrder, 80 and 90 against 2.
  const models::RoomOnlinePlayer called{.playerId = "c", .firstJoinOrder = 80, .playerType = Player};
  const models::RoomOnlinePlayer uncalled{
      .playerId = "d", .firstJoinOrder = 90, .playerType = Player, .verificationType = models::VerificationType::Blue};
  for (const bool isForBeginners : {false, true}) {
    Show({me, person, called, uncalled}, isForBeginners);
    for (const int seat : {1, 2, 3}) {
      BasePlayer& player = *table.Seat(seat).basePlayer;
      const bool isResident = seat > 1;
      EXPECT_EQ(player.isBotObj->IsActive(), isResident && !isForBeginners) << seat;
      EXPECT_EQ(player.verifyClient->IsShown(), seat == 3 && isForBeginners) << "the mark has the badge's place";
      // Only the person at seat 1 can be reported. The sign and the verified badge depend on the
      // table for beginners, but this button doesn't.
      EXPECT_EQ(player.reportBtn->IsActive(), !isResident) << seat;
      player.OpenPlayerPanel();
      EXPECT_EQ(profiles.opened, player.playerId);
    }
  }
  // The replacement lives on this function's stack, so the shared pointer must not keep its
  // address after the test.
  ProfileDoor::instance = usualDoor;
}

TEST_F(AroundTableTest, TheOthersHearWhenAPersonLeaves) {
  table.TableInit();
  using enum models::OnlinePlayerType;
  const models::RoomOnlinePlayer me{.playerId = "a", .playerType = Player};
  const models::RoomOnlinePlayer computer{.playerId = "c", .playerType = Bot};
  models::RoomOnlinePlayer friendly{.playerId = "b", .name = "Sara", .firstJoinOrder = 2, .playerType = Player};
  Show({me, friendly, computer});
  // The first update only gives the state to compare with: the computer player who was there from
  // the start is no news.
  EXPECT_FALSE(TableSeats::IsBusy());
  TableSeats::ShowNews({.fa = "نوبت شما", .en = "Your turn"});
  friendly.playerType = Bot;
  Show({me, friendly, computer});
  EXPECT_EQ(table.tableNewsText->en, "Your turn") << "another message is read first";
  Run(3);
  EXPECT_EQ(table.tableNewsText->en, "Sara has left:\nthe computer plays on");
  Run(3);
  // The same state again, with Sara still replaced by the computer, must not repeat the message.
  Show({me, friendly, computer});
  EXPECT_FALSE(TableSeats::IsBusy()) << "it is said once";
  // Each Show lasts 0.1 seconds, so the player is away for only that long. The news therefore has
  // to wait a little before it is said, and is dropped if the player returns.
  for (const auto type : {Player, Bot, Player}) {
    friendly.playerType = type;
    Show({me, friendly, computer});
  }
  EXPECT_FALSE(TableSeats::IsBusy()) << "a game that is opened again leaves the room for an instant";
}

TEST_F(AroundTableTest, WordsThatTheResultCoversReturnAfterItButNotAtAnotherTable) {
  table.TableInit();
  // Called just to seat four people; the signs are of no interest here.
  Marked(4);
  const auto isSeen = [&] { return around.GetObject().FindBelow<DestroyMe>() != nullptr; };
  const auto say = [&] {
    OnlineUIHelper::instance->GetOnline().core.said.Invoke({Remark::Kind::Emoji, 3, "b"});
    Run(0.3);
    EXPECT_TRUE(isSeen());
  };
  say();
  // Hiding the table stands for the result that covers it. The five seconds are longer than the
  // remark needs to disappear in view, so it can be there afterwards only if its time stood still
  // meanwhile.
  table.GetObject().SetActive(false);
  Run(5);
  table.GetObject().SetActive(true);
  Run(1);
  EXPECT_TRUE(isSeen());
  Run(3);
  EXPECT_FALSE(isSeen());
  say();
  // Switching off the surroundings themselves means leaving the table, and that discards the
  // remark instead of pausing it.
  around.GetObject().SetActive(false);
  around.GetObject().SetActive(true);
  Run(0.1);
  EXPECT_FALSE(isSeen());
}

}  // namespace
}  // namespace veloria
