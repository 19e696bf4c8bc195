/*
 * Keeps the results of recent games under two keys: `last_games`, one list for all modes with the
 * times, and `game_history`, the wins and losses of each mode with their totals. SaveLastGame
 * reads both, adds the game and writes both back whole.
 */
#include "player/LastGames.h"

#include "base/DateTime.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

using models::GameHistoryMode;
using models::GameHistoryType;

namespace {

constexpr std::size_t mostGames = 20;

// The oldest game stands first. One is added per call, so removing one holds a full list at 20.
void Add(auto& games, auto game) {
  games.push_back(std::move(game));
  if (games.size() > mostGames) games.erase(games.begin());
}

}  // namespace

// Reads the results of the player's last games from the device. If they can't be read, the list is empty.
std::vector<LastGames::LastGame> LastGames::Last_games() {
  std::vector<LastGame> games;
  Preferences::ForEach("last_games", [&](const Json& game) {
    // The order of mode, result and time must match the lists that SaveLastGame writes.
    games.push_back({game[0].As<std::string>(), game[1].As<std::string>(), game[2].As<std::string>()});
  });
  return games;
}

models::GameHistory LastGames::GameHistory() {
  models::GameHistory history;
  log::Guard("Game history", [&] {
    history = models::FromJson<models::GameHistory>(Preferences::GetString("game_history", "{}"))
                  .value_or(models::GameHistory());
  });
  return history;
}

void LastGames::SaveLastGame(const std::string& mode, const std::string& result) {
  std::vector<LastGame> games = Last_games();
  Add(games, LastGame{mode, result, DateTime::Now().Format(storedDatePattern)});
  UpdateGameHistory(mode, result);
  Json stored = Json::List();
  for (const LastGame& game : games) stored.Add(Json::List{game.mode, game.result, game.time});
  PlayerData::Save("last_games", stored.Write());
}

void LastGames::UpdateGameHistory(const std::string& mode, const std::string& result) {
  models::GameHistory history = GameHistory();
  auto& modes = history.modes;
  auto own = std::ranges::find_if(modes, [&](const GameHistoryMode& other) { return other.gameMode == mode; });
  // Inserting may move the entries, so `own` takes the place that insert returns.
  if (own == modes.end()) own = modes.insert(own, GameHistoryMode{.gameMode = mode});
  // Any result other than "w" counts as lost.
  Add(own->history, result == "w" ? GameHistoryType::Win : GameHistoryType::Lose);
  // Counted anew instead of raised by one, since Add may just have dropped an old result. A mode
  // with 20 kept results, 12 of them won, gives 12 wins and 8 losses.
  history.wins = history.lose = 0;
  for (const GameHistoryMode& each : modes) {
    const auto wins = static_cast<int>(std::ranges::count(each.history, GameHistoryType::Win));
    history.wins += wins;
    history.lose += static_cast<int>(each.history.size()) - wins;
  }
  PlayerData::Save("game_history", ToString(history, models::Writer::Enums::AsNumbers));
}

}  // namespace veloria
