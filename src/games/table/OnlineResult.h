#pragma once

#include <array>
#include <optional>

#include "engine/Routine.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"
#include "models/room/Players.h"

namespace veloria {

class TableView;

// The end of an online game for somebody who played: what it brings, and how he is told. Spectators have no part in it.
class OnlineResult {
 public:
  using Outcome = models::GameOutcome;

  // `players` are the people at the table, himself first.
  OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<models::RoomOnlinePlayer>& players);
  // One that was settled before the program ended, but not seen.
  OnlineResult(const OnlineGameModeInfo& map, models::GameResultData unseen) : map_(map), result_(std::move(unseen)) {}

  // Pays and counts, in one go: whatever happens next, it is settled. The game was counted as lost when it began. The
  // result itself is kept until it is shown, at the table of this game.
  void Settle(models::MapType table, std::optional<std::array<int, 2>> points = {}, std::optional<int> winner = {});
  // Shows the result until the player goes on.
  Routine Show(Ref<TableView> table);
  // Whether the menu has more to tell than the result before the next game: a clan's cups, a new level, a friend's
  // call, or the question how he likes the game.
  bool LeadsOverMenu() const;
  // Whether he went on to another game on the same map.
  bool PlaysAgain() const { return playsAgain_; }
  // Over the menu: what he has gained, and then the next game, if he wants one. That begins at once if it can.
  void ShowGain(std::function<void()> playAgain = {}) const;

 private:
  bool HasPrize() const;
  bool MayAskForRating() const;
  int ClanCups() const;
  // A draw gives back what was paid; the winner gets tickets.
  bool PaysCoins() const { return result_.outcome == Outcome::Draw && map_.coinFee; }

  const OnlineGameModeInfo map_;
  models::GameResultData result_;
  bool isSupporter_ = false;  // played with newcomers, as a master
  bool playsAgain_ = false;
};

}  // namespace veloria
