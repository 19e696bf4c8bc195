#pragma once

#include <optional>

#include "models/offline/OfflineRoom.h"

namespace veloria {

// The running offline game as it is saved on the device: its settings, and its current state.
class OfflineRoomManager {
 public:
  static void SetRoomMetaData(const models::OfflineRoomMetaData& meta);
  static void SetRoomRoundData(const models::OfflineRoomRoundData& round);
  // Reads the settings of the saved offline game; empty if there is no such game or it can't be read.
  static std::optional<models::OfflineRoomMetaData> GetRoomMetaData();
  static std::optional<models::OfflineRoomRoundData> GetRoomRoundData();
  // Called after every move: saves the game's new state, or that the game is over. So a move that was shown can't be
  // undone by ending the program.
  static void Keep(const std::optional<models::OfflineRoomRoundData>& round);
  // Forgets the saved offline game.
  static void ResetRejoinProperties();
};

// What is saved about the offline game besides its state: whether it can be continued, whether the player has luck in
// it, and its prize.
class OfflineGameHelper {
 public:
  static constexpr int canRejoin = 3;  // the mode of a game that can be continued later

  static int RejoinGameMode();
  static void SetRejoinGameMode(int mode);
  static bool RejoinLucky();
  static void SetRejoinLucky(bool isLucky);
  // The prize for the winner of the saved offline game; none for games that were saved by earlier versions.
  static std::optional<int> RejoinReward();
  static void SetRejoinReward(int reward);
  // Whether the player can leave the table now without losing anything.
  static bool OfflineLeaveWarningRejoin();
  static void SetOfflineLeaveWarningRejoin(bool canRejoin);
  // Whether the app configuration allows offline games to be continued later at all.
  static bool IsSyncingEnabled();
};

}  // namespace veloria
