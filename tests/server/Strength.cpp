#include "server/games/Strength.h"

#include <gtest/gtest.h>

using namespace veloria;
using namespace veloria::server;
using enum models::GameHistoryType;

namespace {

TEST(Strength, FollowsFromTheLastGamesAndTheFee) {
  const struct {
    const char* why;
    Form form;
    Stakes stakes;
    double strength;
  } cases[] = {
      {"a first game is gentle", {}, {.tickets = 10}, -1},
      {"also for coins", {}, {}, -1},
      {"but not a dear one", {}, {.tickets = 200}, 1},
      {"nor one in between", {}, {.tickets = 50}, 0.5},
      {"as many won as lost", {10, 10}, {.tickets = 10}, 0},
      {"a few more won", {11, 9}, {.tickets = 10}, 0.5},
      {"nobody is stronger than the strongest", {20, 0}, {.tickets = 1000}, 1},
      {"a dear table is easier for whoever loses there", {8, 12}, {.tickets = 200}, 0},
      {"but not one with a history of cheap games", {0, 20}, {.tickets = 500, .isOwn = true}, 1},
  };
  for (const auto& c : cases) EXPECT_EQ(StrengthFor(c.form, c.stakes), c.strength) << c.why;
}

TEST(Strength, CountsTheLastTwentyGamesOnThisMap) {
  std::vector<models::GameHistoryType> results(100'000, Lose);
  results.insert(results.end(), 19, Win);
  const models::GameHistory history{{{"Sahand", {Win}}, {"Nile", results}}};
  const Form form = FormOn("Nile", history);
  EXPECT_EQ(form.wins, 19);
  EXPECT_EQ(form.losses, 1);
  EXPECT_EQ(FormOn("Karun", history).losses, 0);
  EXPECT_EQ(FormOn("Karun", {}).wins, 0);
}

}  // namespace
