#include "server/games/Strength.h"

#include <gtest/gtest.h>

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

TEST(Strength, FollowsFromTheLastGamesAndTheFee) {
  const struct {
    const char* why;
    Games games;
    Stakes stakes;
    double strength;
  } cases[] = {
      {"a first game is gentle", {}, {.tickets = 10}, -0.75},
      {"also for coins", {}, {}, -0.75},
      {"but not a dear one", {}, {.tickets = 200}, 1},
      {"nor one in between", {}, {.tickets = 50}, 0.5},
      {"whoever has lost for long soon meets equals again", Results(20, 3), {.tickets = 10}, 0},
      {"and so does whoever has won for long", Results(0, 20, 4), {.tickets = 10}, 0},
      {"games before the last twenty don't count", Results(100'000, 20), {.tickets = 10}, 1},
      {"a dear table is easier for whoever loses there", Results(0, 0, 20), {.tickets = 200}, 0.25},
      {"but not one with a history of cheap games", Results(0, 0, 20), {.tickets = 500, .isOwn = true}, 1},
  };
  for (const auto& c : cases) {
    const models::GameHistory history{{{"Sahand", {Win}}, {"Nile", c.games}}};
    EXPECT_EQ(StrengthFor(history, "Nile", c.stakes), c.strength) << c.why;
  }
  EXPECT_EQ(StrengthFor({}, "Nile", {.tickets = 10}), -0.75);
}

}  // namespace
