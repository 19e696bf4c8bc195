#pragma once

#include <array>
#include <optional>

#include "engine/Routine.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"
#include "models/room/Players.h"

namespace veloria {

class TableView;

// The end of an online game for somebody who played: what it brings, and how they are told. Spectators have no result.
class OnlineResult {
 public:
  using Outcome = models::GameOutcome;

  // `players` are the people at the table, the local player first.
  OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<models::RoomOnlinePlayer>& players);
  // Takes up a result that was settled before the program ended, but not seen.
  OnlineResult(const OnlineGameModeInfo& map, models::GameResultData unseen) : map_(map), result_(std::move(unseen)) {}

  // Pays and counts, in one go: whatever happens next, the game is settled. It was counted as lost when it began. The
  // result itself is kept until it is shown, at the table of this game.
  void Settle(models::MapType table, std::optional<std::array<int, 2>> points = {}, std::optional<int> winner = {});
  // Shows the result until the player goes on.
  Routine Show(Ref<TableView> table);
  // Whether the menu has more to tell than the result before the next game: a clan's cups, a new level, a friend's
  // call, or the question how the player likes the game.
  bool LeadsOverMenu() const;
  // Whether the player went on to another game on the same map.
  bool PlaysAgain() const { return playsAgain_; }
  // Shows over the menu what the player has gained, and then begins the next game, if they want one.
  void ShowGain(std::function<void()> playAgain = {}) const;

 private:
  bool HasPrize() const;
  bool MayAskForRating() const;
  int ClanCups() const;
  // Whether the player is paid in coins: a draw gives back the fee, which may be coins, while a winner gets tickets.
  bool PaysCoins() const { return result_.outcome == Outcome::Draw && map_.coinFee; }

  const OnlineGameModeInfo map_;
  models::GameResultData result_;
  bool isSupporter_ = false;  // whether the player, a master, has played with newcomers
  bool playsAgain_ = false;
};

}  // namespace veloria
