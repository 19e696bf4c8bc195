/*
 * Checks what it costs to enter an online room and when the player gets it back. A fee is checked,
 * paid once for a room id, and returned if the services lose the room. Requests bought inside a
 * room are paid, then confirmed or returned. Balances and records are reached through static
 * calls, so the tests first set the balances they depend on.
 */
#include "games/online/entry/ClientData.h"
#include "games/online/entry/EntryFee.h"
#include "games/online/entry/OnlineGameManager.h"
#include "games/online/entry/OnlineSession.h"
#include "games/online/entry/PaidRequest.h"
#include "player/economy/Economy.h"
#include "tests/games/online/Fixture.h"
#include "tests/games/online/HokmServer.h"

namespace veloria {
namespace {

using models::MapType;
using models::RoomType;

class EntryTest : public OnlineTest {
 protected:
  // The fee is in tickets unless coinFee is set.
  static OnlineGameModeInfo Map(int pay, bool coinFee = false) {
    OnlineGameModeInfo map;
    map.id = "Hokm7";
    map.mapType = MapType::Hokm;
    map.pay = pay;
    map.coinFee = coinFee;
    return map;
  }
};

TEST_F(EntryTest, TicketsHeldByABidDontPayAndARoomIsPaidOnce) {
  Balances::SetTicket(15);
  // 15 tickets less 6 blocked leave 9, one short of the fee of 10. With 4 blocked, as further
  // down, 11 are free and the fee can be paid.
  Preferences::SetInt("ticket_blocked", 6);
  std::vector<std::string> told;
  const auto listener =
      Economy::refused.Add([&](const Economy::Refusal& refusal) { told.push_back(refusal.words.en); });
  EXPECT_FALSE(EntryFee::Check(Map(10)));
  // The player can't pay this fee. They get no message, because the shop opens and tells them what is missing.
  EXPECT_FALSE(EntryFee::Check(Map(1'000'000, true)));
  EXPECT_THAT(told, testing::ElementsAre("Some of your tickets are held for the auction", ""));
  // The listener refers to a local vector, so it has to go before the test ends.
  Economy::refused.Remove(listener);
  EXPECT_FALSE(EntryFee::Pay(Map(10), "room", {}));
  Preferences::SetInt("ticket_blocked", 4);
  EXPECT_TRUE(EntryFee::Check(Map(10)));
  EXPECT_EQ(Balances::Ticket(), 15);

  for (int visits = 0; visits < 2; ++visits) EXPECT_TRUE(EntryFee::Pay(Map(10), "room", {}));
  EXPECT_EQ(Balances::Ticket(), 5);

  Balances::SetCoin(20);
  const std::chrono::system_clock::time_point now(std::chrono::milliseconds(150));
  for (int visits = 0; visits < 2; ++visits) EXPECT_TRUE(EntryFee::Pay(Map(5, true), "other", now));
  EXPECT_EQ(Balances::Coin(), 15);
  ScreenNotes screens;
  // Half of 5 is rounded down to 2, so 15 coins become 17.
  EntryFee::Refund(Map(5, true), false, screens);
  EXPECT_EQ(Balances::Coin(), 17);
  EXPECT_THAT(screens.lines, testing::ElementsAre("Half of the entry fee was refunded"));

  // The number is when the services began, in milliseconds. The room was paid for at 150, so
  // services that began at 100 were already running, while a start at 200 means that they lost it.
  EXPECT_FALSE(EntryFee::RefundLostRoom(Map(5, true), "other", 100, screens)) << "the services knew how it ended";
  EXPECT_FALSE(EntryFee::RefundLostRoom(Map(5, true), "room", 200, screens))
      << "the player has played another one since";
  // This map asks for 7 tickets, but the 5 coins of the recorded payment come back, so 17 becomes
  // 22.
  EXPECT_TRUE(EntryFee::RefundLostRoom(Map(7), "other", 200, screens));
  EXPECT_FALSE(EntryFee::RefundLostRoom(Map(5, true), "other", 200, screens)) << "once";
  EXPECT_EQ(Balances::Coin(), 22) << "as much as the player has paid, and in the same currency";
}

TEST_F(EntryTest, AGameThatEndedWithTheServicesWasNeverLost) {
  Balances::SetCoin(100);
  const int before = Balances::LoseCount();
  // A room without a fee has nothing to return, but its loss is still taken back and the player is
  // still told.
  for (const int fee : {0, 5}) {
    const std::string room = "duel" + std::to_string(fee);
    EntryFee::Pay(Map(fee, true), room, {});
    RejoinRecord::countedRoomId.Set(room);
    Economy::IncreaseGameModeOnlineLose("Hokm7");
    ScreenNotes screens;
    EXPECT_TRUE(EntryFee::RefundLostRoom(Map(fee, true), room, 200, screens));
    EXPECT_EQ(Balances::LoseCount(), before);
    EXPECT_EQ(Balances::LoseOnline().GetOr("Hokm7", 0), 0);
    EXPECT_EQ(screens.lines.size(), 1u) << "the player reads why it is gone";
  }
}

TEST_F(EntryTest, MoreTimeForATalkComesBackWithItsFee) {
  // The talk ends at second 1000, and two extensions of 900 move that to 2800. Services that began
  // at 2,799,000 ms cut it short, so the fee of 100 and twice 200 for more time come back. At
  // exactly 2,800,000 ms the talk is over and nothing is returned.
  const struct {
    std::string room;
    std::int64_t servicesBegan;
    int back;
  } cases[] = {{"talk", 2'799'000, 500}, {"over", 2'800'000, 0}};
  for (const auto& [room, servicesBegan, back] : cases) {
    Balances::SetTicket(500);
    EntryFee::Pay(Map(100), room, {}, 1000);
    for (const int end : {1000, 1900}) {
      PaidRequest::extraTime.Pay(200, room, end);
      PaidRequest::extraTime.CheckProlonged(room, end + 900, false);
    }
    EXPECT_EQ(Balances::Ticket(), 0);
    // The player has already left this room, so the fee that they paid for it isn't returned.
    EntryFee::Pay(Map(0), "other", {});
    ScreenNotes screens;
    for (int starts = 0; starts < 2; ++starts) EntryFee::RefundLostTalks(servicesBegan, screens);
    EXPECT_EQ(Balances::Ticket(), back);
    EXPECT_FALSE(EntryFee::HasTalk());
  }
}

TEST_F(EntryTest, EachTalkThatEndedWithTheServicesIsPaidBack) {
  Balances::SetTicket(300);
  for (const char* const room : {"first", "second"}) EntryFee::Pay(Map(100), room, {}, 1000);
  ScreenNotes screens;
  // This pays back the second talk and settles it. If it stayed open, the next call would pay for
  // it again and leave 400 tickets, not 300.
  EXPECT_TRUE(EntryFee::RefundLostRoom(Map(100), "second", 900'000, screens)) << "she was there as they ended";
  EntryFee::RefundLostTalks(900'000, screens);
  EXPECT_EQ(Balances::Ticket(), 300);
  EXPECT_FALSE(EntryFee::HasTalk());
}

// Checks that a player who buys something in a talk room pays for it once or not at all, even if the game is killed at
// any moment. The tests restart the game from what it has saved.
TEST_F(EntryTest, AWishCostsItsTicketsOnceOrNothing) {
  // Opens a copy of the saved folder without saving first, so what was only in memory is lost, as
  // in a kill. Then both requests give back what was paid but never confirmed.
  const auto restart = [this] {
    const std::string copy = testing::TempDir() + "online-" + NewRandomId();
    std::filesystem::copy(folder, copy);
    Preferences::Open(copy);
    std::filesystem::remove_all(std::exchange(folder, copy));
    PaidRequest::prediction.Return();
    PaidRequest::extraTime.Return();
  };
  const auto sent = [] { PaidRequest::prediction.MarkConfirmed(); };
  const auto guess = [] { PaidRequest::prediction.Pay(20, "room"); };
  const auto moreTime = [] { PaidRequest::extraTime.Pay(20, "room", 1000); };
  const struct {
    const char* what;
    std::vector<std::function<void()>> steps;
    // The tickets that must be left of 100. In the last case both requests cost 20 but only the
    // guess is confirmed, so 80 remain.
    int left;
  } cases[] = {
      {"a guess that was never sent", {guess}, 100},
      {"one that was sent", {guess, sent}, 80},
      {"one that the table doesn't take", {guess, sent, [] { PaidRequest::prediction.Return(20, "room"); }}, 100},
      {"more time for a room that is over", {moreTime}, 100},
      {"more time that came", {moreTime, [] { PaidRequest::extraTime.CheckProlonged("room", 1900, false); }}, 80},
      {"more time that was lost", {moreTime, [] { PaidRequest::extraTime.CheckProlonged("room", 1000, true); }}, 100},
      {"what another room says", {moreTime, [] { PaidRequest::extraTime.CheckProlonged("other", 1900, true); }}, 100},
      {"both at once", {guess, moreTime, sent}, 80},
  };
  for (const auto& [what, steps, left] : cases) {
    Balances::SetTicket(100);
    // Without this, a restart could bring back the balance of the case before.
    Preferences::Save();
    for (const auto& step : steps) step();
    // Two restarts without a save show that the steps store what they change themselves, and that
    // a second start returns nothing more. The last pass saves first and must end the same.
    for (const bool isKilledAtOnce : {true, true, false}) {
      if (!isKilledAtOnce) Preferences::Save();
      restart();
      EXPECT_EQ(Balances::Ticket(), left) << what;
    }
  }
}

TEST_F(EntryTest, EachMapLeadsToTheRoomsOfItsGame) {
  // A clan war takes its game from the sub type.
  const std::tuple<MapType, MapType, RoomType, RejoinGameModeEnum> kinds[] = {
      {MapType::Hokm, MapType::None, RoomType::Normal, RejoinGameModeEnum::Normal},
      {MapType::Hokm, MapType::Duel, RoomType::Duel, RejoinGameModeEnum::Duel},
      {MapType::FourBarg, MapType::None, RoomType::FourStones, RejoinGameModeEnum::FourStones},
      {MapType::ClanWars, MapType::MenchClassic, RoomType::Mench, RejoinGameModeEnum::Mench},
      {MapType::Shelem, MapType::None, RoomType::Shelem, RejoinGameModeEnum::Shelem}};
  for (const auto& [type, subType, room, mode] : kinds) {
    OnlineGameModeInfo map;
    map.mapType = type;
    map.subMapType = subType;
    EXPECT_EQ(KindOf(map).roomType, room);
    EXPECT_EQ(KindOf(map).gameMode, mode);
  }
}

TEST_F(EntryTest, AnOwnersFeeIsPaidWhenTheGameBeginsAndWithoutItNothingIsWon) {
  OnlinePlayer player("a");
  RoomEngines engines(player.room);
  OnlineActionsManager actions(player.core, engines);
  OnlineGameManager games(player.core, player.room, actions);
  OnlineGameModeInfo map = Map(10);
  map.isCustom = true;
  map.customOnlineGameModeInfos = {{.rounds = 7, .maxFee = 500, .playersCount = 4, .rewardMultiplier = 2}};
  HokmServer server({"a", "b"}, 7, 1);
  // The balance carries over between rooms: 50, 10, 10, 5, 5. The second room asks 40 when 10 are
  // left, so it is played for nothing. The third isn't a custom room, so the 5 that the player was
  // told counts and not 400. In the last, a negative fee counts as 0 and adds no tickets.
  const struct {
    RoomType calledItself;
    int told, fee, ticketsLeft, paid, reward;
    int news;
  } rooms[] = {{RoomType::Custom, 40, 40, 10, 40, 80, 0},
               {RoomType::Custom, 40, 40, 10, 0, 0, 2},
               {RoomType::Normal, 5, 400, 5, 5, 10, 0},
               {RoomType::Custom, 40, -1000, 5, 0, 0, 0}};
  Balances::SetTicket(50);
  for (const auto& [type, told, fee, ticketsLeft, paid, reward, news] : rooms) {
    RejoinRecord::fee.Set(told);
    games.RejoinRoom(map);
    server.meta.roomType = type;
    server.meta.roomFee = fee;
    RoomMoment moment = server.For("a");
    moment.roomId = NewRandomId();
    const int losses = Balances::LoseCount();
    const auto comeIn = [&] {
      // The same room starts again on a second link, which must not charge twice.
      for (int links = 0; links < 2; ++links) player.room.onGameStarted(RoomView(moment));
    };
    comeIn();
    // The number of tickets that the player gets as a gift before they come back to their game.
    constexpr int gift = 500;
    Balances::SetTicket(Balances::Ticket() + gift);
    // The player could now pay, but a room that was entered without paying stays that way, so the
    // gift remains whole.
    games.RejoinRoom(map);
    comeIn();
    EXPECT_EQ(Balances::LoseCount(), losses + 1) << "a win takes it back";
    Balances::SetTicket(Balances::Ticket() - gift);
    EXPECT_EQ(Balances::Ticket(), ticketsLeft);
    EXPECT_EQ(games.Info()->pay, paid) << "a draw gives it back";
    EXPECT_EQ(games.Info()->reward, reward);
    const auto toldOfIt = [](const std::string& line) { return line.ends_with("you play for experience alone"); };
    EXPECT_EQ(std::ranges::count_if(player.screens.Take(), toldOfIt), news);
  }
}

TEST_F(EntryTest, WithoutAConnectionNothingIsRemembered) {
  OnlinePlayer player("a");
  RoomEngines engines(player.room);
  OnlineActionsManager actions(player.core, engines);
  OnlineGameManager games(player.core, player.room, actions);
  // The map is free, so a lack of tickets can't be what stops the player.
  games.SelectGameMode(Map(0));
  EXPECT_THAT(player.screens.Take(), testing::ElementsAre(testing::HasSubstr("Cannot connect to server")));
  EXPECT_EQ(RejoinRecord::mapName.Get(), "");
}

TEST_F(EntryTest, ProfilesCountGamesByMapInAnyCase) {
  // The counts are JSON text inside a JSON string. The input has no lost games at all, and they
  // still count as 0.
  const auto data = models::FromJson<ClientData>(R"({"win_online": "{\"Hokm\": 3}", "client_level": 7})");
  EXPECT_EQ(ClientData::CountOf(data->winOnline, "hokm"), 3);
  EXPECT_EQ(ClientData::CountOf(data->winOnline, "shelem"), 0);
  EXPECT_EQ(ClientData::CountOf(data->loseOnline, "hokm"), 0);
  EXPECT_FALSE(data->GetGameHistory());
}

TEST_F(EntryTest, OldVersionsStayOutside) {
  EXPECT_TRUE(OnlineSession::IsNewEnough(3.9f, "3"));
  // The version isn't rounded, so 2.99 is still below 3.
  EXPECT_FALSE(OnlineSession::IsNewEnough(2.99f, "3"));
}

}  // namespace
}  // namespace veloria
