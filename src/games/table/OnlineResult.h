#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/Routine.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "games/table/OtherGames.h"
#include "models/offline/GameResultData.h"
#include "models/room/Players.h"

namespace veloria {

class TableView;

// Pays a player for a finished online game, and shows the result. Not used for spectators.
class OnlineResult {
 public:
  using Outcome = models::GameOutcome;

  // `players` are the people at the table, the local player first.
  OnlineResult(const OnlineGameModeInfo& map, Outcome outcome, const std::vector<models::RoomOnlinePlayer>& players);
  // Used if the program ended after the prize was paid, but before the player saw the result. Prepares the saved result
  // for being shown.
  OnlineResult(const OnlineGameModeInfo& map, models::GameResultData unseen) : map_(map), result_(std::move(unseen)) {}

  // Pays the prize and adds the game to the player's statistics, where it has counted as lost until now. All of this is
  // saved at once, so that nothing is lost if the program ends. The result is kept until the player has seen it.
  void Settle(models::MapType table, std::optional<std::array<int, 2>> points = {}, std::optional<int> winner = {},
              const std::vector<int>& counts = {});
  // Notes that friends have played together, who may want to go on to another game.
  void NoteCompany() { hasCompany_ = true; }
  // Shows the result until the player continues.
  Routine Show(Ref<TableView> table);
  // Whether the player has to return to the menu before the next game, because something is shown there: cups for their
  // clan, a new level, or a friend's invitation.
  bool LeadsOverMenu() const;
  // Whether the player has chosen to play again, on the same map or on `OtherMap`.
  bool PlaysAgain() const { return playsAgain_; }
  // The map to which the player wants to bring their friends; nothing if it is the same one.
  const std::optional<OnlineGameModeInfo>& OtherMap() const { return otherMap_; }
  // Shows in the menu what the player has won. If `playAgain` is given, it is called afterwards and begins the next
  // game.
  void ShowGain(std::function<void()> playAgain = {}) const;

 private:
  bool HasPrize() const;
  bool MayAskForRating() const;
  Company FindCompany() const;
  int ClanCups() const;
  // Whether the player gets coins for this game, and not tickets. The prize for a won game is always in tickets. After
  // a draw, players get their entry fee back, which is in coins at some tables.
  bool PaysCoins() const { return result_.outcome == Outcome::Draw && map_.coinFee; }

  const OnlineGameModeInfo map_;
  models::GameResultData result_;
  // Whether the player is experienced and has played with newcomers, which earns an achievement.
  bool isSupporter_ = false;
  bool hasCompany_ = false;
  bool playsAgain_ = false;
  std::optional<OnlineGameModeInfo> otherMap_;
};

}  // namespace veloria
