#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "games/table/OfflineResult.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class OfflineTable;

// The way into and out of every game against computer players.
class OfflineStart : public Component {
 public:
  static inline Ref<OfflineStart> instance;

  Ref<Object> tables;  // holds the tables that were played at

  OfflineMapRecord currentGameModeInfo;  // the map being played, or played last
  int winGameConditionNum = 7;

  // Starts a map of the catalogue: level, entry fee, opponents, then the game itself. Whoever has an unfinished game is
  // asked about that one first.
  void StartNewGame(int value);
  // Whether a game is on its way to the table.
  bool IsStarting() const { return starting_.IsRunning(); }
  // The same for a map that only VIP holders may enter.
  void StartVipNewGame(int value);
  // Goes on with a saved game. False when nobody can play it here.
  bool Resume(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round);
  // The map that was played last, once more, as soon as its experience was added. False takes the wish back.
  void PlayAgain(bool wants = true) { playsAgain_ = wants; }
  // Leaves the table for the menu. What was saved of a running game stays, so that it can go on later.
  void EndGame();

  // Pays for a finished game: whatever happens next, it is settled.
  void SettleGame(OfflineResult::Outcome outcome, std::optional<std::array<int, 2>> points = {},
                  std::optional<int> winner = {});
  // Whether the game at the table is over and paid, though its result may not have been seen yet.
  bool IsSettled() const { return settled_.has_value(); }
  // Shows the result until the player goes on, then what he has gained.
  Routine ShowResult();

  // Different places in a catalogue, drawn by chance.
  static std::vector<int> SetPlayerIndexes(int aiPlayerCount);

  void Awake() override { instance = this; }
  void Start() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  Routine StartNewGameRoutine(OfflineMapRecord map);
  Routine EnterVip(int value);
  // At the table where it was played, for whoever was interrupted before he saw it.
  Routine ShowUnseenResult();
  Routine ShowOnlineResult(OnlineGameModeInfo map, models::GameResultData unseen);
  // Brings the table of this map, with its players.
  OfflineTable& SetTable(OfflineMapRecord map, std::vector<int> playerIndexes);
  void ClearGame();
  void EndLeftGame();
  // Lets the menu show what a settled game has brought, once.
  void ShowGains();
  void StartAgain();

  Ref<OfflineTable> table_;  // the one that is played at
  RoutineHandle starting_;
  RoutineHandle entering_;
  RoutineHandle showing_;  // the result of a game that was interrupted before he saw it
  bool playsAgain_ = false;
  std::optional<models::GameResultData> settled_;  // whose gains the menu has yet to show
};

}  // namespace veloria
