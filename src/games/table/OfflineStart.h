#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "games/table/OfflineResult.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class OfflineTable;

// Starts and ends all offline games.
class OfflineStart : public Component {
 public:
  static inline Ref<OfflineStart> instance;

  Ref<Object> tables;  // holds the game tables that have been created so far

  OfflineMapRecord currentGameModeInfo;  // the map being played, or the one played last
  int winGameConditionNum = 7;

  // Starts a game on a map of the catalogue: checks the player's level, takes the entry fee, chooses the opponents,
  // then begins. Players who have an unfinished game are asked about that one first.
  void StartNewGame(int value);
  // Whether an offline game is just being started.
  bool IsStarting() const { return starting_.IsRunning(); }
  // Starts a game on a map that only VIP holders may enter.
  void StartVipNewGame(int value);
  // Continues a saved game. Returns false when that game can't be played here.
  bool Resume(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round);
  // Sets whether the player wants to play on the last map again. That game begins as soon as they have been shown their
  // new experience points.
  void PlayAgain(bool wants = true) { playsAgain_ = wants; }
  // Leaves the table for the menu. A running game stays saved, so that it can be continued later.
  void EndGame();

  // Pays the player for a finished offline game at once, so that nothing is lost if the program ends.
  void SettleGame(OfflineResult::Outcome outcome, std::optional<std::array<int, 2>> points = {},
                  std::optional<int> winner = {});
  // Whether the game at the table is over and paid, though its result may not have been seen yet.
  bool IsSettled() const { return settled_.has_value(); }
  // Shows the result until the player continues, then what they have won.
  Routine ShowResult();

  // Picks this many different computer players at random, and returns their indexes in the catalogue.
  static std::vector<int> SetPlayerIndexes(int aiPlayerCount);

  void Awake() override { instance = this; }
  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Routine StartNewGameRoutine(OfflineMapRecord map);
  Routine EnterVip(int value);
  // Shows a result that the player couldn't see when the game ended, at the table where the game was played.
  Routine ShowUnseenResult();
  Routine ShowOnlineResult(OnlineGameModeInfo map, models::GameResultData unseen);
  // Shows the table for this map, with its players.
  OfflineTable& SetTable(OfflineMapRecord map, std::vector<int> playerIndexes);
  void ClearGame();
  void EndLeftGame();
  // Shows in the menu, once, what the player has won in the last game.
  void ShowGains();
  void StartAgain();

  Ref<OfflineTable> table_;  // the table of the present game
  RoutineHandle starting_;
  RoutineHandle entering_;
  RoutineHandle showing_;  // shows the result of a game that the player hasn't seen yet
  bool playsAgain_ = false;
  // The result of a finished game whose prizes the menu has still to show.
  std::optional<models::GameResultData> settled_;
};

}  // namespace veloria
