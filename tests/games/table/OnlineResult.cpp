#include "games/table/OnlineResult.h"

#include "engine/draw/Text.h"
#include "games/maps/MapCatalogue.h"
#include "games/progression/GameRewards.h"
#include "games/table/GameEndPanel.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineTable.h"
#include "games/table/TableView.h"
#include "player/UnseenResult.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/UnlockMapHelper.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"
#include "ui/doors/RatingDoor.h"
#include "ui/menu/MenuCounters.h"

namespace veloria {
namespace {

using Outcome = OnlineResult::Outcome;

class OnlineResultTest : public MainScene {
 protected:
  // The player has level 5, the first one at which players win tournament cups.
  OnlineResultTest() { Economy::SetLevel(5); }
};

TEST_F(OnlineResultTest, PaysByMapAndOutcome) {
  struct Case {
    const char* map;
    models::MapType type;
    bool coinFee;
    Outcome outcome;
    bool canClaim;
    int tickets, coins, cups;
  };
  using enum models::MapType;
  const Case cases[] = {
      {"Sahand", Hokm, true, Outcome::Won, true, 10, 0, 3},
      {"Sahand", Hokm, true, Outcome::Lost, true, 0, 0, 0},
      {"Stones", FourBarg, true, Outcome::Draw, true, 0, 200, 3},
      {"Stones", FourBarg, false, Outcome::Draw, true, 200, 0, 3},
      {"PrivateDuel", ClanWars, false, Outcome::Won, true, 0, 0, 0},
      {"HokmDuel", ClanWars, false, Outcome::Won, true, 0, 0, 3},
      // In a game between clans, a player who wins gets their own tournament cups even if their clan gets none.
      {"HokmDuel", ClanWars, false, Outcome::Won, false, 0, 0, 3},
      {"FourStonesDuel", ClanWars, false, Outcome::Draw, true, 0, 0, 3},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(std::string(c.map) + " " + std::to_string(static_cast<int>(c.outcome)));
    OnlineGameModeInfo map;
    map.id = c.map;
    map.mapType = c.type;
    map.coinFee = c.coinFee;
    map.pay = 200;
    map.reward = 10;
    map.cupReward = 3;
    models::RoomOnlinePlayer me;
    me.canClaimDuelCups = c.canClaim;
    Economy::IncreaseGameModeOnlineLose(map.id);
    const int coins = Economy::Coin(), cups = Economy::ScoreOnline(), losses = Economy::LoseCount();
    const float tickets = Economy::Ticket();
    const int lossesOfMap = Economy::LoseOnline().GetOr(c.map, 0);

    OnlineResult(map, c.outcome, {me}).Settle(models::MapType::Hokm);
    EXPECT_EQ(Economy::Ticket() - tickets, c.tickets);
    EXPECT_EQ(Economy::Coin() - coins, c.coins);
    EXPECT_EQ(Economy::ScoreOnline() - cups, c.cups);
    EXPECT_EQ(losses - Economy::LoseCount(), c.outcome == Outcome::Lost ? 0 : 1);
    EXPECT_EQ(Economy::LoseOnline().GetOr(c.map, 0) - lossesOfMap, c.outcome == Outcome::Lost ? 0 : -1);
  }
}

TEST_F(OnlineResultTest, FriendsAtTheirOwnTableShareWhatTheyHavePaid) {
  OnlineGameModeInfo map;
  map.isCustom = true;
  map.pay = 10;
  map.reward = 20;
  constexpr std::uint8_t computer = models::firstComputerOrder;
  // The order in which the players have joined, by seat: the winner, an opponent, the winner's partner, an opponent.
  const std::pair<std::array<std::uint8_t, 4>, int> cases[] = {
      {{1, 2, 3, 4}, 20}, {{1, 2, 3, computer}, 15}, {{1, 2, computer, 3}, 30}, {{1, 2, computer, computer}, 20}};
  for (const auto& [orders, prize] : cases) {
    std::vector<models::RoomOnlinePlayer> players;
    for (const std::uint8_t order : orders) players.push_back({.firstJoinOrder = order});
    const int tickets = Economy::Ticket();
    OnlineResult(map, Outcome::Won, players).Settle(models::MapType::Hokm);
    EXPECT_EQ(Economy::Ticket() - tickets, prize);
  }
}

TEST_F(OnlineResultTest, WhoeverHasntWonYetIsStillInvitedToPractise) {
  for (const Outcome outcome : {Outcome::Lost, Outcome::Draw, Outcome::Won}) {
    OnlineResult({}, outcome, {}).Settle(models::MapType::Hokm);
    EXPECT_EQ(Preferences::GetInt("Tutorial_Step_1") != 0, outcome == Outcome::Won);
  }
}

TEST_F(OnlineResultTest, TournamentsArePlayedForCupsAloneButAtTheSheddingGames) {
  // From level 5 on, the shop opens a window with its offer of the day by itself. So this test uses level 4.
  Economy::SetLevel(4);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  world.LoadScene("Scenes/MainGame");
  Run(3);
  struct Rating final : RatingDoor {
    int questions = 0;
    bool Ask() override { return ++questions > 0; }
  } rating;
  RatingDoor* const usual = std::exchange(RatingDoor::instance, &rating);
  for (const auto& [game, pays] : {std::pair(models::MapType::Hokm, false), {models::MapType::UNO, true}}) {
    OnlineGameModeInfo map;
    map.tournament = map.isRevavIzodaroRoom = true;
    map.mapType = game;
    map.expReward = 100;
    map.reward = 10;
    const float tickets = Economy::Ticket();
    OnlineResult result(map, Outcome::Won, {{}});
    result.Settle(game);
    EXPECT_EQ(Preferences::GetInt("earned_exp"), pays ? 100 : 0);
    EXPECT_EQ(Economy::Ticket() - tickets, pays ? 10 : 0);
    result.ShowGain();
    Run(8);
    EXPECT_EQ(rating.questions, pays ? 1 : 0);
    result.ShowGain([] {});
    Run(8);
    EXPECT_EQ(rating.questions, pays ? 1 : 0) << "whoever plays on isn't asked";
  }
  RatingDoor::instance = usual;
}

TEST_F(OnlineResultTest, MastersWhoPlayWithNewcomersAreSupporters) {
  Economy::SetLevel(500);
  std::vector<models::RoomOnlinePlayer> players(4);
  for (auto& player : players) player.level = 500;
  players[1].level = 20;
  OnlineResult({}, Outcome::Lost, players).Settle(models::MapType::Hokm);
  EXPECT_EQ(Economy::Varzan(), 0) << "one newcomer is not enough";
  players[2].level = 1;
  OnlineResult({}, Outcome::Lost, players).Settle(models::MapType::Hokm);
  EXPECT_EQ(Economy::Varzan(), 1);
}

// A player who wants another game on the same map pays the fee that is valid now, even if they have paid a different
// fee for the last game.
TEST_F(OnlineResultTest, WhatAnotherGameCostsDoesntFollowFromThisOne) {
  TableView& table = OfflineGames::TableOf(models::MapType::Hokm, *OfflineStart::instance->tables).View();
  table.TableInit();
  table.OnlinePlayersSetup(std::vector<models::RoomOnlinePlayer>(4));
  const struct {
    const char* map;
    int paid, coins, tickets;
    std::string price;
    bool canPay;
  } cases[] = {{"Sahand", 0, 200, 0, "200", true},
               {"Sahand", 0, 199, 0, "200", false},
               {"OwnHokm", 60, 0, 10, "", true},
               {"OwnHokm", 60, 0, 9, "", false}};
  for (const auto& [id, paid, coins, tickets, price, canPay] : cases) {
    OnlineGameModeInfo map = *MapCatalogue::FindOnlineMap(id);
    map.pay = paid;
    Economy::SetCoin(coins);
    Economy::SetTicket(tickets);
    OnlineResult result(map, Outcome::Lost, {{}});
    RoutineHandle shown = Ui().StartRoutine(result.Show(Ref<TableView>(table)));
    GameEndPanel& panel = Ui().panels.at(Panel::Lose)->Get<GameEndPanel>();
    Object& fee = panel.GetObject().Get("fee");
    EXPECT_EQ(fee.IsShown() ? fee.Get("amount").Get<Text>().text : "", price);
    panel.PlayAgain();
    Run(0.1);
    EXPECT_FALSE(shown.IsRunning());
    EXPECT_EQ(result.PlaysAgain(), canPay);
  }
}

TEST_F(OnlineResultTest, FriendsGoOnToTablesThatAllOfThemMayEnter) {
  TableView& table = OfflineGames::TableOf(models::MapType::Hokm, *OfflineStart::instance->tables).View();
  table.TableInit();
  table.OnlinePlayersSetup(std::vector<models::RoomOnlinePlayer>(4));
  Economy::SetLevel(11);
  Economy::SetTicket(10);
  const std::tuple<int, const char*, const char*> cases[] = {{11, "Mench", "Anfield"}, {1, "Mench", "OwnLudo"}};
  for (const auto& [friendsLevel, game, map] : cases) {
    OnlineResult result(*MapCatalogue::FindOnlineMap("LavizanPark"), Outcome::Lost,
                        {{.level = 11}, {.level = friendsLevel}});
    result.NoteCompany();
    RoutineHandle shown = Ui().StartRoutine(result.Show(Ref<TableView>(table)));
    Ui().panels.at(Panel::Lose)->Get<GameEndPanel>().ChooseOther();
    Panels::Page("main/other-games", "gifts").Get(game).Get<OtherGame>().Play();
    Run(0.1);
    EXPECT_TRUE(result.PlaysAgain());
    ASSERT_TRUE(result.OtherMap());
    EXPECT_EQ(result.OtherMap()->id, map);
  }
}

TEST_F(OnlineResultTest, AnotherGameBeginsOnlyForWhoeverWaitsInTheMenu) {
  // Uses another panel as the page that covers the menu while the player waits to enter a table.
  Ui().waitPage = Ui().exitPanel;
  const struct {
    std::function<void()> goOn;
    bool begins;
  } cases[] = {{[] {}, true},
               {[] { Ui().waitPage->SetActive(true); }, false},
               {[] { Ui().waitPage->SetActive(false), Ui().Sit(Ui().gameMode); }, false}};
  for (const auto& [goOn, begins] : cases) {
    bool isBegun = false;
    OnlineResult({}, Outcome::Lost, {{}}).ShowGain([&] { isBegun = true; });
    goOn();
    Run(3);
    EXPECT_EQ(isBegun, begins);
    Ui().waitPage->SetActive(false);
  }
}

// When a player wants another game after a win, the game looks for a new table at once. It doesn't wait until the menu
// has counted up the prizes. Only a new level is announced before.
TEST_F(OnlineResultTest, WhoeverPlaysOnAfterAWinLooksForTheNextTableAtOnce) {
  const OnlineGameModeInfo map = *MapCatalogue::FindOnlineMap("Sahand");
  // Pretends that the player has already rated the game, so that no question about that interrupts the test.
  Preferences::SetInt("is_rate_before", 1);
  for (const bool reachesLevel : {false, true}) {
    if (reachesLevel) Preferences::SetInt("earned_exp", 100000);
    OnlineResult result(map, Outcome::Won, {{}});
    result.Settle(models::MapType::Hokm);
    bool isBegun = false;
    result.ShowGain([&] { isBegun = true; });
    Run(1.5);
    EXPECT_NE(isBegun, reachesLevel);
    if (isBegun) EXPECT_EQ(MenuCounters::instance->ticket->text, UIManager::SetNut(Economy::Ticket()));
  }
}

// If the game is killed before the player has seen the result, it is shown once, at the next start, without giving the
// prizes a second time.
TEST_F(OnlineResultTest, AnUnseenResultIsShownOnceAfterARestart) {
  Economy::SetLevel(3);  // the player will reach level 4; from level 5 on the shop would open a window by itself
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  // Pretends that the player has already rated the game, so that they aren't asked after the win.
  Preferences::SetInt("is_rate_before", 1);
  const OnlineGameModeInfo map = *MapCatalogue::FindOnlineMap("Sahand");
  std::vector<models::RoomOnlinePlayer> players(4);
  players[2].name = "Darya";
  for (const Outcome outcome : {Outcome::Won, Outcome::Lost}) {
    const bool hasWon = outcome == Outcome::Won;
    OnlineResult(map, outcome, players).Settle(models::MapType::Hokm, std::array{hasWon ? 7 : 4, 5});
    const float tickets = Economy::Ticket();
    const int cups = Economy::ScoreOnline(), wins = Economy::WinCount();
    for (const bool isFirstStart : {true, false}) {
      world.LoadScene("Scenes/MainGame");
      Run(3);
      Object& panel = *Ui().panels.at(hasWon ? Panel::Win : Panel::Lose);
      ASSERT_EQ(panel.IsShown(), isFirstStart);
      if (isFirstStart) {
        EXPECT_EQ(panel.Get("ours").Get<Text>().text, hasWon ? "7" : "4");
        EXPECT_EQ(panel.Get("player02/player").Get<Text>().text, "Darya");
        panel.Get<GameEndPanel>().GoToMenu();
        Run(8);
        UnlockMapHelper::instance->ClosePanel();
        EXPECT_TRUE(Ui().IsMenuOpen());
      }
      EXPECT_EQ(Economy::Ticket(), tickets);
      EXPECT_EQ(Economy::ScoreOnline(), cups);
      EXPECT_EQ(Economy::WinCount(), wins);
    }
  }
}

TEST_F(OnlineResultTest, AnUnseenResultThatFitsNoTableIsForgotten) {
  // From level 5 on, the shop opens a window with its offer of the day by itself. So this test uses level 4.
  Economy::SetLevel(4);
  Preferences::SetInt("rule_ver", GameSettings::RulesVersion());
  OnlineResult(*MapCatalogue::FindOnlineMap("Sahand"), Outcome::Won, {{}}).Settle(models::MapType::Hokm);
  world.LoadScene("Scenes/MainGame");
  Run(8);
  EXPECT_FALSE(UnseenResult::Exists());
  EXPECT_TRUE(Ui().IsMenuOpen());
}

}  // namespace
}  // namespace veloria
