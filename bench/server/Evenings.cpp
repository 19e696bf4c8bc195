#include <benchmark/benchmark.h>

#include "base/Random.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Steps.h"
#include "server/games/Strength.h"

namespace veloria::server {

using configuration::Condition;

namespace {

// Somebody who plays one game online every evening.
struct Habit {
  int game;  // the `category_type` of its maps
  // The shares of games that they win against opponents of the strengths -3.5, 0 and 1.
  std::array<double, 3> wins;
  double minutes;       // how long a game takes for each point that wins it
  bool climbs = false;  // whether they go to a dearer map as soon as they have ten times its fee
};

// The player's tickets, and their last games on each map.
struct Progress {
  int tickets = 60;
  std::map<std::string, std::vector<models::GameHistoryType>> games;
  int won = 0, played = 0;
};

struct Table {
  std::string map;
  int fee = 0, prize = 0;
  bool costsTickets = false, feeComesBack = false;
  double minutes = 0;
};

int PrizeOf(const Json& step) {
  for (const Json& reward : step["rewards"].Entries()) {
    if (reward["item"] == Json("ticket")) return reward["item_count"].As<int>();
  }
  return 0;
}

std::vector<Table> TablesOf(const Json& steps, const Habit& habit, int level) {
  std::vector<Table> tables;
  for (const Json& step : steps.Entries()) {
    constexpr int startedByHand = 3;
    if (Condition(step, "category_type", 0) != habit.game || Condition(step, "type", 0) == startedByHand ||
        Condition(step, "lvlUnlock", 1) > level) {
      continue;
    }
    tables.push_back({.map = step["name"].As<std::string>(),
                      .fee = step["price"].As<int>(),
                      .prize = PrizeOf(step),
                      .costsTickets = Condition(step, "payType", std::string()) == "ticket",
                      .feeComesBack = Condition(step, "ad_count", 0) > 0,
                      .minutes = habit.minutes * Condition(step, "winCondition", 1)});
  }
  return tables;
}

// The cheapest table for tickets or, for somebody who climbs, the dearest one with which they feel safe. Whoever can't
// pay any plays where coins bring the most tickets.
Table Choose(const std::vector<Table>& tables, const Habit& habit, int tickets) {
  return std::ranges::max(tables, {}, [&](const Table& table) {
    const bool isPayable = table.costsTickets && table.fee <= tickets;
    const bool isDearAndSafe = habit.climbs && 10 * table.fee <= tickets;
    return std::pair(isPayable, table.costsTickets ? (isDearAndSafe ? table.fee : -table.fee) : table.prize);
  });
}

// Plays a game against the opponents whom the player meets there after their last games. Returns whether they win.
bool PlayGame(const Table& table, const Habit& habit, Progress& player, Random& random) {
  models::GameHistory history;
  Stakes stakes{.tickets = table.costsTickets ? table.fee : 0};
  for (const auto& [map, games] : player.games) {
    history.modes.push_back({map, games});
    if (map != table.map) stakes.otherMaps.push_back(map);
  }
  const double strength = StrengthFor(history, table.map, stakes);
  const auto [careless, usual, thinking] = habit.wins;
  const double chance = usual + (strength < 0 ? (usual - careless) / 3.5 : thinking - usual) * std::min(strength, 1.0);
  const bool isWon = random.Range(0.0f, 1.0f) < chance;
  player.games[table.map].push_back(isWon ? models::GameHistoryType::Win : models::GameHistoryType::Lose);
  player.won += isWon;
  ++player.played;
  return isWon;
}

// Plays thirty evenings of 45 minutes, beginning at level 9. Returns how many of them began without a fee.
int PlayMonth(const Json& steps, const Habit& habit, bool watchesFilms, Progress& player, Random& random) {
  constexpr int gifts = 11;           // the tickets that daily gifts and the wheel bring on average
  constexpr int feesThatSuffice = 5;  // whoever has so many gets no fee back for a film
  int poorEvenings = 0;
  for (int evening = 0; evening < 30; ++evening) {
    const std::vector<Table> tables = TablesOf(steps, habit, 9 + evening / 8);
    player.tickets += gifts;
    poorEvenings += !Choose(tables, habit, player.tickets).costsTickets;
    for (double minutes = 45; minutes > 0;) {
      const Table table = Choose(tables, habit, player.tickets);
      minutes -= table.minutes;
      const int fee = table.costsTickets ? table.fee : 0;
      player.tickets -= fee;
      if (PlayGame(table, habit, player, random)) {
        player.tickets += table.prize;
      } else if (watchesFilms && table.feeComesBack && player.tickets < feesThatSuffice * fee) {
        player.tickets += fee;
      }
    }
  }
  return poorEvenings;
}

}  // namespace

// What the prices of the maps do to people who play online for a month. Only the counters matter here, not the time.
void Evenings(benchmark::State& state, const Habit& habit) {
  const configuration::Configuration configuration(configuration::Folder());
  const Json& steps = configuration.GameData("online_maps_data_v2")["steps"];
  constexpr int people = 1000;
  for (auto _ : state) {
    Random random;
    double poorEvenings = 0, tickets = 0, ticketsWithFilms = 0, won = 0, played = 0;
    for (int i = 0; i < people; ++i) {
      Progress plain, withFilms;
      poorEvenings += PlayMonth(steps, habit, false, plain, random);
      PlayMonth(steps, habit, true, withFilms, random);
      tickets += plain.tickets;
      ticketsWithFilms += withFilms.tickets;
      won += plain.won;
      played += plain.played;
    }
    state.counters["won_percent"] = 100 * won / played;
    state.counters["evenings_without_fee"] = poorEvenings / people;
    state.counters["tickets"] = tickets / people;
    state.counters["tickets_with_films"] = ticketsWithFilms / people;
  }
}

// The shares of games won were measured in whole games of Hokm. Weak players choose every second card by chance,
// average ones play sensibly but count no cards, and strong ones think ahead.
constexpr std::array weak{0.62, 0.33, 0.18}, average{0.77, 0.60, 0.40}, strong{0.85, 0.69, 0.50};
constexpr std::array byChance{1 / 6.0, 1 / 6.0, 1 / 6.0};

BENCHMARK_CAPTURE(Evenings, hokm_weak, {.game = 1, .wins = weak, .minutes = 1.5})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, hokm_average, {.game = 1, .wins = average, .minutes = 1.5})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, hokm_strong, {.game = 1, .wins = strong, .minutes = 1.5})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, hokm_climbing, {.game = 1, .wins = strong, .minutes = 1.5, .climbs = true})->Iterations(1);
BENCHMARK_CAPTURE(Evenings, uno, {.game = 7, .wins = byChance, .minutes = 2.2})->Iterations(1);

}  // namespace veloria::server
