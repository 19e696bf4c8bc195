#pragma once

#include <array>
#include <functional>
#include <optional>

#include "games/maps/OfflineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

class GameEndPanel;
class TableView;

// Pays the player for a finished offline game, and shows the result.
class OfflineResult {
 public:
  using Outcome = models::GameOutcome;

  // Whether the player has won or lost, or the game has ended in a draw. `winner` is the seat or team that has won, and
  // is empty in a draw. The player's own number is always 0.
  static Outcome OutcomeFor(std::optional<int> winner);
  // Pays the player for a finished game, adds the game to their statistics and deletes the saved game. All of this is
  // saved at once, so that nothing is lost if the program ends now. `points` are only given for games between two
  // teams, and `counts` for others: how many pieces each seat has brought home, or how many cards it has left.
  static models::GameResultData Settle(const OfflineGameModeInfo& map, Outcome outcome,
                                       std::optional<std::array<int, 2>> points, std::optional<int> winner,
                                       const std::vector<int>& counts = {});
  // Opens the panel with the result of the game. From now on the result counts as seen, so that it isn't shown again
  // after a restart.
  static GameEndPanel& Show(const TableView& table, const models::GameResultData& result);
  // Shows in the menu what the player has won in the last game, and then calls `onDone`.
  static void ShowGain(const models::GameResultData& result, std::function<void()> onDone);
};

}  // namespace veloria
