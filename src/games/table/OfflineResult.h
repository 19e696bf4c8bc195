#pragma once

#include <array>
#include <functional>
#include <optional>

#include "maps/OfflineGameModeInfo.h"
#include "models/offline/GameResultData.h"

namespace veloria {

class GameEndPanel;
class TableView;

// The end of an offline game: what it brings the player, and how they are told.
class OfflineResult {
 public:
  using Outcome = models::GameOutcome;

  // The outcome for the player, who has seat 0 and plays in team 0. Nobody wins a draw.
  static Outcome OutcomeFor(std::optional<int> winner);
  // Pays, counts and forgets the saved game, in one go: whatever happens next, the game is settled. The result itself
  // is kept until it is shown. Games without teams have no points, but a seat that has won.
  static models::GameResultData Settle(const OfflineGameModeInfo& map, Outcome outcome,
                                       std::optional<std::array<int, 2>> points, std::optional<int> winner);
  // Shows the result over the table; from now on it counts as seen.
  static GameEndPanel& Show(const TableView& table, const models::GameResultData& result);
  // Shows over the menu what the player has gained.
  static void ShowGain(const models::GameResultData& result, std::function<void()> onDone);
};

}  // namespace veloria
