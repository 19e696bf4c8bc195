#pragma once

#include <optional>

#include "models/offline/OfflineRoom.h"

namespace veloria {

// Saves the running offline game on the device, so that the player can continue it later. The settings and the state of
// the game are saved separately.
class OfflineRoomManager {
 public:
  static void SetRoomMetaData(const models::OfflineRoomMetaData& meta);
  static void SetRoomRoundData(const models::OfflineRoomRoundData& round);
  // Reads the settings of the saved offline game; empty if there is no such game or it can't be read.
  static std::optional<models::OfflineRoomMetaData> GetRoomMetaData();
  static std::optional<models::OfflineRoomRoundData> GetRoomRoundData();
  // Called after every move. Saves the new state of the game, or nothing if the game is over. So players can't undo a
  // move by ending the program.
  static void Keep(const std::optional<models::OfflineRoomRoundData>& round);
  // Forgets the saved offline game.
  static void ResetRejoinProperties();
};

// Further data that are saved together with an offline game: whether the player may continue it later, whether they get
// especially good cards in it, and its prize.
class OfflineGameHelper {
 public:
  // The saved value which means that the player may continue the offline game later.
  static constexpr int canRejoin = 3;

  static int RejoinGameMode();
  static void SetRejoinGameMode(int mode);
  static bool RejoinLucky();
  static void SetRejoinLucky(bool isLucky);
  // The prize for winning the saved offline game. Empty if an earlier version of the program has saved the game without
  // its prize.
  static std::optional<int> RejoinReward();
  static void SetRejoinReward(int reward);
  // Whether the player can leave the table now without losing anything.
  static bool OfflineLeaveWarningRejoin();
  static void SetOfflineLeaveWarningRejoin(bool canRejoin);
  // Whether the app configuration allows offline games to be continued later at all.
  static bool IsSyncingEnabled();
};

}  // namespace veloria
