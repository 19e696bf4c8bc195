#pragma once

#include <array>
#include <optional>

#include "engine/Routine.h"
#include "maps/OnlineGameModeInfo.h"
#include "models/offline/GameResultData.h"
#include "models/room/Players.h"

namespace veloria {

class TableView;

// The end of an online game for somebody who played: what they win, and how this is shown. Spectators have no result.
class OnlineResult {
 public:
  using Outcome = models::GameOutcome;

  // `players` are the people at the table, the local player first.
  OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<models::RoomOnlinePlayer>& players);
  // Restores a result that was paid before the program ended, but not shown to the player.
  OnlineResult(const OnlineGameModeInfo& map, models::GameResultData unseen) : map_(map), result_(std::move(unseen)) {}

  // Pays the prize and counts the game, all at once, so that nothing is lost if the program ends now. The game was
  // counted as lost when it began. The result itself is kept until it has been shown, at the table of this game.
  void Settle(models::MapType table, std::optional<std::array<int, 2>> points = {}, std::optional<int> winner = {});
  // Shows the result until the player continues.
  Routine Show(Ref<TableView> table);
  // Whether the menu has something else to show before the next game: a clan's cups, a new level, a friend's call, or
  // the question how the player likes the app.
  bool LeadsOverMenu() const;
  // Whether the player has chosen to play another game on the same map.
  bool PlaysAgain() const { return playsAgain_; }
  // Shows over the menu what the player has won, and then begins the next game, if they want one.
  void ShowGain(std::function<void()> playAgain = {}) const;

 private:
  bool HasPrize() const;
  bool MayAskForRating() const;
  int ClanCups() const;
  // Whether the player is paid in coins: in a draw they get back the fee, which may be coins, while a winner gets
  // tickets.
  bool PaysCoins() const { return result_.outcome == Outcome::Draw && map_.coinFee; }

  const OnlineGameModeInfo map_;
  models::GameResultData result_;
  bool isSupporter_ = false;  // whether an experienced player has played with newcomers, which earns an achievement
  bool playsAgain_ = false;
};

}  // namespace veloria
