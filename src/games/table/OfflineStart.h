#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "games/table/OfflineResult.h"

namespace veloria {

class OfflineTable;

// Starts and ends all offline games.
class OfflineStart : public Component {
 public:
  static inline Ref<OfflineStart> instance;

  // The object that contains the tables of all offline and online games that were played since the program's start.
  Ref<Object> tables;

  // The game map on which the player is playing an offline game or has played the last one.
  OfflineMapRecord currentGameModeInfo;
  int winGameConditionNum = 7;

  // Starts a game on a map of the catalogue: checks the player's level, takes the entry fee, chooses the opponents,
  // then begins. Players who have an unfinished game are asked about that one first. `company` are computer players who
  // shall sit at the table in this order; if their number doesn't fit the game, others are chosen.
  void StartNewGame(int value, std::vector<int> company = {});
  // Whether an offline game is just being started.
  bool IsStarting() const { return starting_.IsRunning(); }
  // Starts a game on a map that only VIP holders may enter.
  void StartVipNewGame(int value);
  // Continues a saved game. Returns false when that game can't be played here.
  bool Resume(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round);
  // Sets whether the player wants another game on the same map. It begins after the menu has shown the experience
  // points that they have won.
  void PlayAgain(bool wants = true) { playsAgain_ = wants; }
  // Leaves the table for the menu. A running game stays saved, so that it can be continued later.
  void EndGame();

  // Pays the player for a finished offline game at once, so that nothing is lost if the program ends.
  void SettleGame(OfflineResult::Outcome outcome, std::optional<std::array<int, 2>> points = {},
                  std::optional<int> winner = {}, const std::vector<int>& counts = {});
  // Whether the present game is over and its prize was paid. The player may not have seen the result yet.
  bool IsSettled() const { return settled_.has_value(); }
  // Shows the result until the player continues, then what they have won.
  Routine ShowResult();

  // Picks this many different computer players at random, and returns their indexes in the catalogue.
  static std::vector<int> SetPlayerIndexes(int aiPlayerCount);

  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Routine StartNewGameRoutine(OfflineMapRecord map, std::vector<int> company);
  Routine EnterVip(int value);
  // If the program ended before the player could see the result of their last game, shows the result now, at the table
  // of that game.
  Routine ShowUnseenResult();
  Routine ShowOnlineResult(OnlineGameModeInfo map, models::GameResultData unseen);
  // Shows the table for a game on this map, and seats the player and the computer players there.
  OfflineTable& SetTable(OfflineMapRecord map, std::vector<int> playerIndexes);
  void ClearGame();
  void EndLeftGame();
  // Shows in the menu what the player has won in the last game. This happens only once for each game.
  void ShowGains();
  // Starts another game on the same map, with the same computer players in the same seats.
  void StartAgain(std::vector<int> company);

  Ref<OfflineTable> table_;  // the table at which the player is playing an offline game now
  RoutineHandle starting_;
  RoutineHandle entering_;
  // The routine that shows the result of an earlier offline game if the player hasn't seen it yet.
  RoutineHandle showing_;
  bool playsAgain_ = false;
  // The result of a finished offline game, kept until the menu has shown the player what they have won.
  std::optional<models::GameResultData> settled_;
};

}  // namespace veloria
