#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "engine/Type.h"
#include "lobby/OfflineGameModeInfo.h"

namespace veloria {

// The way into and out of every game against computer players, as part of GameManager.
class OfflineStart {
 public:
  OfflineMapRecord currentGameModeInfo;  // the map being played, or played last

  // What is played for.
  int winGameConditionNum = 7;
  int tableFee = 0;
  int tableReward = 0;
  int tableCup = 0;
  int tableExp = 0;

  bool gameOn = false;     // cards may be played
  bool skipPanel = false;  // the result panel was dismissed

  // Starts a map of UIManager::offlineGameModeInfo: level, entry fee, opponents, then the game itself.
  void StartNewGAme(int value);
  // The same for a map that only VIP holders may enter.
  void StartVipNewGame(int value);
  // The map that was played last, once more, as soon as its experience was added. False takes the wish back.
  void PlayAgain(bool wants = true) { playsAgain_ = wants; }
  // Leaves the table for the menu. What was saved of a running game stays, so that it can go on later.
  void EndGame();

  // After each hand: luck comes and goes, and lost hands bring it nearer.
  void CountHand(bool hasWon);
  // Takes over what this map costs and pays.
  void UseMap(OfflineMapRecord map);
  // Pays for a finished game and forgets what was saved of it, in one go: whatever happens next, it is settled.
  void SettleGame(bool hasWon);
  // Shows the result until the player goes on, then what he has gained.
  Routine ShowResult(bool hasWon, std::array<int, 2> points);
  void SkipPanel() { skipPanel = true; }

  // Different places in a catalogue, drawn by chance.
  static std::vector<int> SetPlayerIndexes(int aiPlayerCount);

  static void Describe(Type& type);

 private:
  Routine StartNewGAmeCroutine(OfflineMapRecord map);
  // New players are lucky, and sometimes those who have lost much.
  void NeedChance();
  void ClearGame();
  void StartAgain();

  RoutineHandle starting_;
  bool playsAgain_ = false;
};

}  // namespace veloria
