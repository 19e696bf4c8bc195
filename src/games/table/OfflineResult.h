#pragma once

#include <array>
#include <functional>
#include <optional>

#include "maps/OfflineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

class GameEndPanel;
class TableView;

// The end of an offline game: what the player wins, and how this is shown.
class OfflineResult {
 public:
  using Outcome = models::GameOutcome;

  // The result for the player, who has seat 0 and belongs to team 0: won, lost or a draw. In a draw there is no winner.
  static Outcome OutcomeFor(std::optional<int> winner);
  // Pays and counts the result and deletes the saved game, all at once, so that nothing is lost if the program ends
  // now. The result itself is kept until it has been shown. Games without teams have no points, but a winning seat.
  static models::GameResultData Settle(const OfflineGameModeInfo& map, Outcome outcome,
                                       std::optional<std::array<int, 2>> points, std::optional<int> winner);
  // Shows the result over the table; from now on it counts as seen.
  static GameEndPanel& Show(const TableView& table, const models::GameResultData& result);
  // Shows over the menu what the player has won.
  static void ShowGain(const models::GameResultData& result, std::function<void()> onDone);
};

}  // namespace veloria
