/*
 * Feeds room states made by hand into one player's game, without a network, and checks how the
 * game reacts. The HokmServer holds the state, a test edits it or lets it advance, and For packs
 * it as one player would receive it. The test then passes that moment to a callback of the room,
 * so the player learns of a change only when this happens. Calls to the server and lines on the
 * screens are recorded, and taking the lines empties their list, so each check covers what has
 * happened since the last one. Other tests read a RoomView or RoomRecords directly.
 */
#include "games/online/room/QuickPhrases.h"
#include "tests/games/online/Fixture.h"
#include "tests/games/online/HokmServer.h"

namespace veloria {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using RoomTest = OnlineTest;

// Packs a notice into the bytes that OnRoomSendDataReceived expects from another player.
net::Bytes Notice(models::RoomNotifyType type) {
  const std::string packed = models::Serialize(models::RoomNotifyData{.type = type});
  return net::Bytes(packed.begin(), packed.end());
}

TEST_F(RoomTest, ARoomThatCameTooLateIsLeft) {
  OnlinePlayer player("a");
  // The player has cancelled the search for a table before the server has created the room.
  player.core.currentGameModeData.reset();
  player.room.OnCreatedRoom(HokmServer({"a", "b"}, 7, 1).For("a"));
  // The room is dropped quietly: the game neither makes a recorded call nor shows the player
  // anything.
  EXPECT_THAT(player.calls.calls, IsEmpty());
  EXPECT_THAT(player.screens.Take(), IsEmpty());
}

TEST_F(RoomTest, AnEndedOrBrokenRoomSendsThePlayerBack) {
  HokmServer server({"a", "b"}, 7, 1);
  server.meta.roomState = models::RoomState::Ended;
  OnlinePlayer player("a");
  player.room.OnJoinedRoom(server.For("a"));
  EXPECT_THAT(player.screens.Take(), ElementsAre("The game is over!", "left"));

  RoomMoment broken = server.For("a");
  // Only the records are replaced, so the moment still names its room and its player. The failure
  // comes from the text that can't be unpacked.
  broken.records = RoomRecords(RoomProperties{{"room_meta_data", "not packed"}});
  // The player has just left the first room. A current game is set again so that the second room
  // counts as one they asked for, unlike in the test above.
  player.core.currentGameModeData.emplace();
  player.room.OnJoinedRoom(broken);
  EXPECT_THAT(player.screens.Take(), ElementsAre("Something went wrong", "left inactive to menu"));
}

TEST_F(RoomTest, APlayersOwnCardsAreSentAsPlayedByNobodyElse) {
  OnlinePlayer player("a");
  player.calls.PlayCard(3, 1, 2);
  player.calls.FourStonesPlayCard(3, 1);
  for (const auto& [function, arguments] : player.calls.calls) {
    // A call without arguments, or with a first one that isn't text, makes this line throw, which
    // fails the test too.
    EXPECT_THAT(std::get<std::string>(arguments.at(0).kind), testing::HasSubstr(R"("1":null)"));
  }
}

TEST_F(RoomTest, AGameThatCantBeginCostsNothing) {
  HokmServer server({"a", "b"}, 7, 1);
  OnlinePlayer player("a");
  // This callback is where the player pays, so the test fails as soon as it is called.
  player.room.onGameStarted = [](const RoomView&) { FAIL() << "paid"; };
  player.room.OnCreatedRoom(server.For("a"));
  // The player has only seen the waiting room so far. These two steps change the server's state
  // alone, and the update below brings the start of the game to the player.
  server.Prepare();
  server.Start();
  // The game on this player's device doesn't know the kind of game that is played in the room.
  player.room.OnRoomPropertiesUpdate(server.For("a"));
  EXPECT_THAT(player.screens.Take(), ElementsAre("Something went wrong", "left to menu"));
}

// The fourth player doesn't count in either pass, so three people remain, and the reports of b and
// c are more than half of them. If the fourth counted, two out of four wouldn't be enough.
TEST_F(RoomTest, MoreThanHalfOfThePeopleMustFindSomebodySlow) {
  for (const bool isResident : {false, true}) {
    HokmServer server({"a", "b", "c", "d"}, 7, 1);
    // The server itself plays for the fourth player, so the other players' devices never report them as too slow.
    models::RoomOnlinePlayer& played = server.people.onlinePlayers[3];
    // One pass marks the fourth player as a bot. The other gives them the type of a person, so
    // that only the join order below tells them apart.
    played.playerType = isResident ? models::OnlinePlayerType::Player : models::OnlinePlayerType::Bot;
    played.firstJoinOrder = models::firstResidentOrder;
    OnlinePlayer player("a");
    player.room.OnCreatedRoom(server.For("a"));
    const auto report = [&](const char* reporter) {
      player.room.OnRoomSendDataReceived(server.For("a"), reporter, Notice(models::RoomNotifyType::ReportPlayer));
      return player.screens.Take();
    };
    EXPECT_THAT(report("b"), IsEmpty());
    EXPECT_THAT(report("b"), IsEmpty()) << "each counts once";
    EXPECT_THAT(report("c"), ElementsAre("You were removed from the game for slow play", "left inactive to menu"));
  }
}

TEST_F(RoomTest, TheWaitingRoomSeatsPartnersOppositeEachOther) {
  using models::PlayerPositionType;
  HokmServer server({"a", "b", "c"}, 7, 1);
  // Four seats for three people leave one seat free.
  server.meta.playersCount = 4;
  // For people in the room the first seat is their own, and seats two places apart are opposite
  // each other. Under TypeOne player a sees "acb-", so b sits opposite; without partners it is
  // "abc-", with c opposite. The last case shows that partners don't matter when all play against
  // each other: TypeOne then gives the same seats as None.
  const struct {
    PlayerPositionType partners;
    // The seats round the table as players a, b and c see them, and as somebody sees them who isn't in the room. "-" is
    // a free seat.
    std::vector<std::string> seats;
    models::LudoGameType ludo = models::LudoGameType::None;
  } cases[] = {
      {PlayerPositionType::None, {"abc-", "bc-a", "c-ab", "-abc"}},
      {PlayerPositionType::TypeOne, {"acb-", "b-ac", "cb-a", "-acb"}},
      {PlayerPositionType::TypeThree, {"ab-c", "b-ca", "cab-", "-cab"}},
      {PlayerPositionType::TypeOne, {"abc-", "bc-a", "c-ab", "-abc"}, models::LudoGameType::AllPlayerOpponents}};
  for (const auto& one : cases) {
    server.meta.playerPositionType = one.partners;
    server.meta.ludoGameType = one.ludo;
    for (std::size_t i = 0; i < one.seats.size(); ++i) {
      // The letter d belongs to nobody in the room, so the fourth string is the view of an
      // outsider.
      const RoomMoment now = server.For(std::string(1, "abcd"[i]));
      std::string seats;
      for (const auto& seat : RoomView(now).WaitingSeats()) seats += seat.player ? seat.player->playerId : "-";
      EXPECT_EQ(seats, one.seats[i]);
    }
  }
}

TEST_F(RoomTest, WhoeverHasMadeARoomMaySendOthersOut) {
  HokmServer server({"a", "b", "c"}, 7, 1);
  server.meta.playersCount = 4;
  server.meta.startRoomManually = true;
  // Both moments are kept in variables so that they live as long as the views made from them.
  const RoomMoment mine = server.For("a"), theirs = server.For("b");
  const RoomView owner(mine), guest(theirs);
  EXPECT_EQ(owner.MissingPlayers(), 1);
  // Seats are counted from the viewer. Player b sees b, c, the free seat and then a, so a, who
  // made the room, has index 3 here but index 0 in their own view.
  EXPECT_TRUE(guest.WaitingSeats()[3].isCreator);
  EXPECT_FALSE(guest.WaitingSeats()[3].canRemove);
  EXPECT_TRUE(owner.WaitingSeats()[1].canRemove);
  EXPECT_FALSE(owner.WaitingSeats()[0].canRemove);
  EXPECT_TRUE(RoomView(server.For("stranger")).IsVisitor());
}

TEST_F(RoomTest, RecordsAreReadOnceAndDamagedOnesAreNone) {
  HokmServer server({"a", "b"}, 7, 1);
  const RoomRecords before = server.For("a").records;
  const auto* const meta = before.Find<models::RoomMetaData>();
  // Changes one record only, so the others are packed into the same text as before.
  ++server.round.round;
  RoomRecords now = server.For("a").records;
  now.Reuse(before);
  // Compares addresses and not contents: an unchanged record must be the very object that was
  // unpacked earlier. The changed one has to be read anew, which the next check shows.
  EXPECT_EQ(now.Find<models::RoomMetaData>(), meta);
  EXPECT_EQ(now.Get<models::RoomRoundData>().round, before.Get<models::RoomRoundData>().round + 1);
  // The three ways of reading differ on bad data. Find gives null, Get throws, here for a record
  // that isn't there at all, and NumberOf gives the default passed to it.
  const RoomRecords damaged(RoomProperties{{"room_round_data", "?"}, {"category_type", "x12"}});
  EXPECT_EQ(damaged.Find<models::RoomRoundData>(), nullptr);
  EXPECT_THROW(damaged.Get<models::RoomPlayersData>(), Error);
  EXPECT_EQ(damaged.NumberOf("category_type", 0), 0);
}

TEST_F(RoomTest, ThePingHasItsColor) {
  // The values lie on both sides of each limit: 400 is still good and 401 fair, 800 is still fair
  // and 801 bad. A negative ping and one of 10'001 have no quality at all.
  const std::pair<int, PingQuality> pings[] = {
      {-1, PingQuality::None},  {0, PingQuality::Good},  {400, PingQuality::Good},   {401, PingQuality::Fair},
      {800, PingQuality::Fair}, {801, PingQuality::Bad}, {10'001, PingQuality::None}};
  for (const auto& [ping, quality] : pings) EXPECT_EQ(QualityOf(ping), quality) << ping;
}

TEST_F(RoomTest, EachGameHasItsPhrases) {
  // Only the number of phrases is compared, not their words.
  const auto count = [](models::MapType type, models::MapType variant = models::MapType::None) {
    return QuickPhrasesFor(type, variant).size();
  };
  EXPECT_EQ(count(models::MapType::HokmThree), count(models::MapType::Hokm));
  // A clan war has no phrases of its own kind here: the variant decides, and it leads to as many
  // as Mench has.
  EXPECT_EQ(count(models::MapType::ClanWars, models::MapType::MenchClassic), count(models::MapType::Mench));
  EXPECT_NE(count(models::MapType::Mench), 0u);
  EXPECT_EQ(FindQuickPhrase(1000), nullptr);
}

}  // namespace
}  // namespace veloria
