#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "games/table/OfflineResult.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class OfflineTable;

// The way into and out of every offline game.
class OfflineStart : public Component {
 public:
  static inline Ref<OfflineStart> instance;

  Ref<Object> tables;  // holds the tables that have been played at

  OfflineMapRecord currentGameModeInfo;  // the map being played, or the one played last
  int winGameConditionNum = 7;

  // Starts a map of the catalogue: checks the level, takes the entry fee, draws the opponents, then begins the game.
  // Players who have an unfinished game are asked about that one first.
  void StartNewGame(int value);
  // Whether a game is on its way to the table.
  bool IsStarting() const { return starting_.IsRunning(); }
  // Starts a map that only VIP holders may enter.
  void StartVipNewGame(int value);
  // Goes on with a saved game. False when that game can't be played here.
  bool Resume(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round);
  // Notes whether the player wants to play the last map once more, which begins as soon as their experience was added.
  void PlayAgain(bool wants = true) { playsAgain_ = wants; }
  // Leaves the table for the menu. What was saved of a running game stays, so that the game can go on later.
  void EndGame();

  // Pays for a finished offline game: whatever happens next, the game is settled.
  void SettleGame(OfflineResult::Outcome outcome, std::optional<std::array<int, 2>> points = {},
                  std::optional<int> winner = {});
  // Whether the game at the table is over and paid, though its result may not have been seen yet.
  bool IsSettled() const { return settled_.has_value(); }
  // Shows the result until the player goes on, then what they have gained.
  Routine ShowResult();

  // Draws so many different opponents from the catalogue of computer players, and returns their places in it.
  static std::vector<int> SetPlayerIndexes(int aiPlayerCount);

  void Awake() override { instance = this; }
  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Routine StartNewGameRoutine(OfflineMapRecord map);
  Routine EnterVip(int value);
  // Shows a result that the player was kept from seeing, at the table where the game was played.
  Routine ShowUnseenResult();
  Routine ShowOnlineResult(OnlineGameModeInfo map, models::GameResultData unseen);
  // Brings the table of this map to the front, with its players.
  OfflineTable& SetTable(OfflineMapRecord map, std::vector<int> playerIndexes);
  void ClearGame();
  void EndLeftGame();
  // Shows in the menu, once, what the player has gained by the last game.
  void ShowGains();
  void StartAgain();

  Ref<OfflineTable> table_;  // the table of the present game
  RoutineHandle starting_;
  RoutineHandle entering_;
  RoutineHandle showing_;  // shows the result of a game that ended unseen
  bool playsAgain_ = false;
  std::optional<models::GameResultData> settled_;  // the settled game whose gains the menu has yet to show
};

}  // namespace veloria
