#pragma once

#include <array>
#include <optional>

#include "games/table/OfflineStart.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class TableView;

// The end of an online game for somebody who played: what it brings, and how he is told. Spectators have no part in it.
class OnlineResult {
 public:
  using Outcome = OfflineStart::Outcome;

  // Pays and counts, in one go: whatever happens next, it is settled. The game was counted as lost when it began.
  static void Settle(const OnlineGameModeInfo& map, Outcome outcome);
  // Shows the result until the player goes on.
  static Routine Show(Ref<TableView> table, OnlineGameModeInfo map, Outcome outcome,
                      std::optional<std::array<int, 2>> points, std::optional<int> winner = {});
  // Over the menu: what he has gained.
  static void ShowGain(const OnlineGameModeInfo& map, Outcome outcome);
};

}  // namespace veloria
