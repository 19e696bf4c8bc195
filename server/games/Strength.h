#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "models/room/Players.h"

// How strong the computer players are whom people meet at a table. Everybody gets opponents of their own strength, and
// whoever wants stronger ones plays for more.
namespace veloria::server {

// The strength of opponents in duels that count for a clan, in which it is the same for everybody.
inline constexpr double strengthInClanDuels = 0;

// What a table's map tells about the opponents there.
struct Stakes {
  int tickets = 0;                     // what the game costs; 0 where it costs coins or nothing
  bool isOwn = false;                  // whether a player has made the table, and chosen what it costs
  std::vector<std::string> otherMaps;  // where the same game is played at tables that no player has made
};

// The strength of a player's opponents on a map, from -3.5 to 1.5. Above 0 it is the share of moves for which they
// think ahead. Below 0 they leave moves to chance (`ShareOfChance`).
//
// Each win makes the next opponents stronger by one step, and each loss makes them weaker by one. So nobody gains by
// losing on purpose: every easier game was paid for with a lost one.
inline double StrengthFor(const models::GameHistory& history, const std::string& map, const Stakes& stakes) {
  constexpr int cheap = 20, dear = 200;
  constexpr std::ptrdiff_t gamesThatCount = 20;
  // Above 1 opponents don't get better, but it takes more than one lost game until they get worse.
  constexpr double step = 0.5, strongest = 1.5;
  const bool isCheap = stakes.tickets <= cheap;
  const double beginning = stakes.tickets >= dear ? 1 : 0.5;
  double weakest = isCheap ? -3.5 : 0;
  // All tables that players make share one history. Games lost at a cheap one may not make a dear one easy.
  if (stakes.isOwn) weakest = isCheap ? 0 : beginning;

  const auto gamesOn = [&history](const std::string& name) {
    const auto mode = std::ranges::find(history.modes, name, &models::GameHistoryMode::gameMode);
    return mode == history.modes.end() ? models::List<models::GameHistoryType>() : mode->history;
  };
  const auto games = gamesOn(map);
  const std::ptrdiff_t count = std::min(gamesThatCount, std::ssize(games));
  double strength = beginning;
  if (isCheap) {
    // At cheap tables newcomers begin gently; the games that they haven't played yet make their opponents weaker. Those
    // who know the game from other maps begin there as strong as they are on average, mostly where they play most.
    double sum = 0, gamesElsewhere = 0;
    for (const std::string& other : stakes.otherMaps) {
      const auto weight = static_cast<double>(std::min(gamesThatCount, std::ssize(gamesOn(other))));
      if (weight > 0) sum += weight * StrengthFor(history, other, {.tickets = stakes.tickets});
      gamesElsewhere += weight;
    }
    const double first = gamesElsewhere > 0 ? std::max(weakest, sum / gamesElsewhere) : weakest;
    strength += (first - beginning) * static_cast<double>(gamesThatCount - count) / gamesThatCount;
  }
  for (std::ptrdiff_t age = count; age > 0; --age) {
    // So that nothing changes suddenly, the newest game counts by a third, the one before by two thirds, and those of
    // the older half less and less until they are forgotten.
    const double weight =
        std::min({age / 3.0, 1.0, 2.0 * static_cast<double>(gamesThatCount + 1 - age) / gamesThatCount});
    const bool isWon = *(games.end() - age) == models::GameHistoryType::Win;
    strength = std::clamp(strength + (isWon ? step : -step) * weight, weakest, strongest);
  }
  return strength;
}

// The share of moves that opponents of this strength leave to chance: seven eighths when they are weakest. One step
// changes it only a little, since chance decides much, above all in duels.
constexpr double ShareOfChance(double strength) { return std::max(0.0, -0.25 * strength); }

}  // namespace veloria::server
