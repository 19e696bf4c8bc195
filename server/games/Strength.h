#pragma once

#include <algorithm>
#include <string>

#include "models/room/Players.h"

// How strong the computer players are whom people meet at a table. Everybody gets opponents of their own strength, and
// whoever wants stronger ones plays for more.
namespace veloria::server {

// How a player has done in their last games on one map.
struct Form {
  int wins = 0, losses = 0;
};

// Reads how a player has done on a map from what their game has sent. Only the last 20 games count.
inline Form FormOn(const std::string& map, const models::GameHistory& history) {
  constexpr std::ptrdiff_t mostGames = 20;
  Form form;
  const auto mode = std::ranges::find(history.modes, map, &models::GameHistoryMode::gameMode);
  if (mode == history.modes.end()) return form;
  const auto& games = mode->history;
  const auto first = games.end() - std::min(mostGames, std::ssize(games));
  form.wins = static_cast<int>(std::count(first, games.end(), models::GameHistoryType::Win));
  form.losses = static_cast<int>(games.end() - first) - form.wins;
  return form;
}

// The strength of opponents in duels that count for a clan, in which it is the same for everybody.
inline constexpr double strengthInClanDuels = 0;

// What makes a table harder or easier for everybody.
struct Stakes {
  int tickets = 0;     // what the game costs; 0 where it costs coins or nothing
  bool isOwn = false;  // whether a player has made the table, and chosen what it costs
};

// The strength of opponents, from -2 to 1. Above 0 it is the share of moves for which they think ahead. Below 0 it is,
// without its sign, the share of moves that they choose as carelessly as computer players do at home. Below -1,
// where all moves are careless, they also take cards in the exchange of a duel without looking, which decides most of
// it.
constexpr double StrengthFor(const Form& form, const Stakes& stakes) {
  constexpr int cheap = 20, dear = 200;
  const double beginning = stakes.tickets >= dear ? 1 : stakes.tickets > cheap ? 0.5 : 0;
  int lead = form.wins - form.losses;
  // Newcomers begin gently: games that they haven't played yet count as lost.
  if (beginning == 0 && !stakes.isOwn) lead -= std::max(0, 4 - form.wins - form.losses);
  const double strength = std::clamp(beginning + lead / 4.0, -2.0, 1.0);
  // All tables that players make share one history. Otherwise games lost at a cheap one would make a dear one easy.
  return stakes.isOwn ? std::max(strength, beginning) : strength;
}

}  // namespace veloria::server
