#include <benchmark/benchmark.h>

#include "base/Random.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Steps.h"

namespace veloria::server {

using configuration::Condition;

namespace {

// Somebody who plays one game online every evening.
struct Habit {
  int game;          // the `category_type` of its maps
  double wins;       // the share of games that they win
  double minutes;    // how long a game takes for each point that wins it
  bool climbs;       // whether they go to a dearer map as soon as they have ten times its fee
  int tickets = 60;  // what they begin with
};

struct Table {
  int fee = 0, prize = 0;
  bool costsTickets = false, feeComesBack = false;
  double minutes = 0;
};

int PrizeOf(const Json& step) {
  for (const Json& reward : step["rewards"].Entries())
    if (reward["item"] == Json("ticket")) return reward["item_count"].As<int>();
  return 0;
}

std::vector<Table> TablesOf(const Json& steps, const Habit& habit, int level) {
  std::vector<Table> tables;
  for (const Json& step : steps.Entries()) {
    constexpr int startedByHand = 3;
    if (Condition(step, "category_type", 0) != habit.game || Condition(step, "type", 0) == startedByHand ||
        Condition(step, "lvlUnlock", 1) > level)
      continue;
    tables.push_back({.fee = step["price"].As<int>(),
                      .prize = PrizeOf(step),
                      .costsTickets = Condition(step, "payType", std::string()) == "ticket",
                      .feeComesBack = Condition(step, "ad_count", 0) > 0,
                      .minutes = habit.minutes * Condition(step, "winCondition", 1)});
  }
  return tables;
}

// The cheapest table for tickets or, for somebody who climbs, the dearest one with which they feel safe. Whoever can't
// pay any plays where coins bring the most tickets.
Table Choose(const std::vector<Table>& tables, const Habit& habit) {
  return std::ranges::max(tables, {}, [&](const Table& table) {
    const bool isPayable = table.costsTickets && table.fee <= habit.tickets;
    const bool isDearAndSafe = habit.climbs && 10 * table.fee <= habit.tickets;
    return std::pair(isPayable, table.costsTickets ? (isDearAndSafe ? table.fee : -table.fee) : table.prize);
  });
}

// Plays thirty evenings of 45 minutes, beginning at level 9. Returns how many of them began without a fee.
int PlayMonth(const Json& steps, Habit& habit, bool watchesFilms, Random& random) {
  int poorEvenings = 0;
  for (int evening = 0; evening < 30; ++evening) {
    const std::vector<Table> tables = TablesOf(steps, habit, 9 + evening / 8);
    poorEvenings += !Choose(tables, habit).costsTickets;
    for (double minutes = 45; minutes > 0;) {
      const Table table = Choose(tables, habit);
      minutes -= table.minutes;
      const bool isWon = random.Range(0.0f, 1.0f) < habit.wins;
      const bool isPaidBack = !isWon && watchesFilms && table.feeComesBack;
      if (table.costsTickets && !isPaidBack) habit.tickets -= table.fee;
      if (isWon) habit.tickets += table.prize;
    }
  }
  return poorEvenings;
}

}  // namespace

// What the prices of the maps do to people who play online for a month. Only the counters matter here, not the time.
// The shares of games won were measured with the opponents that computer players are up to level 12: `hokm` is somebody
// who plays like the computer at home.
void Evenings(benchmark::State& state, const Habit& habit) {
  const configuration::Configuration configuration(configuration::Folder());
  const Json& steps = configuration.GameData("online_maps_data_v2")["steps"];
  constexpr int people = 1000;
  for (auto _ : state) {
    Random random;
    double poorEvenings = 0, tickets = 0, ticketsWithFilms = 0;
    for (int i = 0; i < people; ++i) {
      Habit plain = habit, withFilms = habit;
      poorEvenings += PlayMonth(steps, plain, false, random);
      PlayMonth(steps, withFilms, true, random);
      tickets += plain.tickets;
      ticketsWithFilms += withFilms.tickets;
    }
    state.counters["evenings_without_fee"] = poorEvenings / people;
    state.counters["tickets"] = tickets / people;
    state.counters["tickets_with_films"] = ticketsWithFilms / people;
  }
}

BENCHMARK_CAPTURE(Evenings, hokm, {.game = 1, .wins = 0.46, .minutes = 1.5})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, uno, {.game = 7, .wins = 1 / 6.0, .minutes = 2.2})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, strong_hokm, {.game = 1, .wins = 0.6, .minutes = 1.5, .climbs = true})->Iterations(1);

}  // namespace veloria::server
