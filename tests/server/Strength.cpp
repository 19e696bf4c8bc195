/*
 * Checks the number that StrengthFor makes of a player's results and the stakes of a table: the
 * higher it is, the stronger the opponents. Tables of cases hold the expected numbers, first for
 * games on the same map, then for a map that is new to the player, where results on similar maps
 * stand in. Which maps are similar comes from termsOf, which has a test of its own here.
 */
#include "server/games/Strength.h"

#include "server/realtime/MakeRoomServices.h"
#include "tests/server/Fixture.h"

using namespace veloria;
using namespace veloria::server;
using enum models::GameHistoryType;

namespace {

using Games = std::vector<models::GameHistoryType>;

// Games that were lost, won and then lost again.
Games Results(int lost, int won, int lostAgain = 0) {
  Games games(lost, Lose);
  games.insert(games.end(), won, Win);
  games.insert(games.end(), lostAgain, Lose);
  return games;
}

// The newest game stands last. After 100,000 losses, 20 wins still give 1.5, because only they are
// counted.
TEST(Strength, FollowsFromTheLastGamesAndTheFee) {
  const struct {
    const char* why;
    Games games;
    Stakes stakes;
    double strength;
  } cases[] = {
      {"a first game is gentle", {}, {.tickets = 10}, -3.5},
      {"also for coins", {}, {}, -3.5},
      {"but not a dear one", {}, {.tickets = 200}, 1},
      {"nor one in between", {}, {.tickets = 50}, 0.5},
      {"whoever has lost for long soon meets equals again", Results(20, 8), {.tickets = 10}, 0.25},
      {"and so does whoever has won for long", Results(0, 20, 4), {.tickets = 10}, 0},
      {"games before the last twenty don't count", Results(100'000, 20), {.tickets = 10}, 1.5},
      {"a dear table is easier for whoever loses there", Results(0, 0, 20), {.tickets = 200}, 0},
      {"but not one with a history of cheap games", Results(0, 0, 20), {.tickets = 500, .isOwn = true}, 1},
  };
  for (const auto& c : cases) {
    // The win on Sahand may not matter: the stakes name no other maps, so only the games on Nile
    // count.
    const models::GameHistory history{{{"Sahand", {Win}}, {"Nile", c.games}}};
    EXPECT_NEAR(StrengthFor(history, "Nile", c.stakes), c.strength, 1e-9) << c.why;
  }
  // A history without maps gives the same as a map without games.
  EXPECT_EQ(StrengthFor({}, "Nile", {.tickets = 10}), -3.5);
}

TEST(Strength, FollowsOnANewMapFromTheGamesOnOthers) {
  const struct {
    const char* why;
    Games here, there, elsewhere;
    int tickets;
    double strength;
  } cases[] = {
      {"whoever wins elsewhere is no newcomer", {}, Results(0, 20), {}, 10, 1.5},
      {"whoever loses there still begins gently", {}, Results(20, 0), {}, 10, -3.5},
      {"a map that they have only tried counts little", {}, Results(0, 20), {Lose}, 10, 1.26},
      {"their own games here replace the others", Results(20, 0), Results(0, 20), {}, 10, -3.5},
      {"dear tables are hard enough", {}, Results(0, 20), {}, 200, 1},
  };
  for (const auto& c : cases) {
    // Alps has a game but isn't among the other maps, and Volga is among them but has no games.
    // Neither may change the result. A single loss on Danube lowers the 1.5 of twenty wins on
    // Karun only to 1.26.
    const models::GameHistory history{
        {{"Nile", c.here}, {"Karun", c.there}, {"Danube", c.elsewhere}, {"Alps", {Lose}}}};
    EXPECT_NEAR(StrengthFor(history, "Nile", {.tickets = c.tickets, .otherMaps = {"Karun", "Danube", "Volga"}}),
                c.strength, 0.01)
        << c.why;
  }
}

TEST_F(ServicesTest, AMapNamesTheOthersOfItsGame) {
  const auto termsOf = MakeRoomServices(services->Shared(), {}).termsOf;
  // A map's own name may not be among its others, or its games would count twice.
  const auto others = [&](const char* map, int rounds = 0) { return termsOf(map, rounds).otherMaps; };
  EXPECT_THAT(others("Sabalan"), testing::IsSupersetOf({"Sahand", "Elbrus"}));
  for (const char* other : {"Sabalan", "OwnHokm", "GlobalDuelV2", "Alps", "HokmDuel"}) {
    EXPECT_THAT(others("Sabalan"), testing::Not(testing::Contains(other)));
  }
  EXPECT_THAT(others("Alps"), testing::IsSupersetOf({"Zagros", "Sabalan"})) << "the Stone House is Hokm for three";
  EXPECT_THAT(others("HokmDuel"), testing::Not(testing::Contains("ClassicLudoDuel")));
  EXPECT_THAT(others("OwnHokm", 7), testing::IsEmpty());
}

TEST(Strength, ForgetsTheOldestGameGently) {
  Games games;
  // Ten pairs fill the twenty games that count. Turning the oldest win into a loss leaves 9 wins
  // instead of 10 and may move the strength by 0.2 at most.
  for (int i = 0; i < 10; ++i) games.insert(games.end(), {Win, Lose});
  const auto measure = [&games] { return StrengthFor({{{"Nile", games}}}, "Nile", {.tickets = 10}); };
  const double before = measure();
  games[0] = Lose;
  EXPECT_NEAR(measure(), before, 0.2);
}

}  // namespace
