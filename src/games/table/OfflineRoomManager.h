#pragma once

#include <optional>

#include "models/offline/OfflineRoom.h"

namespace veloria {

// The running offline game as the device keeps it: its set-up, and how far it has come.
class OfflineRoomManager {
 public:
  static void SetRoomMetaData(const models::OfflineRoomMetaData& meta);
  static void SetRoomRoundData(const models::OfflineRoomRoundData& round);
  // Reads the set-up of the saved offline game; nothing when there is no such game or it can't be read.
  static std::optional<models::OfflineRoomMetaData> GetRoomMetaData();
  static std::optional<models::OfflineRoomRoundData> GetRoomRoundData();
  // Called after every move: keeps the game as it stands now, or that it is over. What was seen on the table is not
  // taken back, however soon the program ends.
  static void Keep(const std::optional<models::OfflineRoomRoundData>& round);
  // Forgets the saved offline game.
  static void ResetRejoinProperties();
};

// What the device notes about the saved offline game: whether it may go on, whether the player has luck in it, and its
// prize.
class OfflineGameHelper {
 public:
  static constexpr int canRejoin = 3;  // the mode of a game that may go on

  static int RejoinGameMode();
  static void SetRejoinGameMode(int mode);
  static bool RejoinLucky();
  static void SetRejoinLucky(bool isLucky);
  // The prize for the winner of the saved offline game; none for games that were saved by earlier versions.
  static std::optional<int> RejoinReward();
  static void SetRejoinReward(int reward);
  // Whether leaving the table now loses nothing.
  static bool OfflineLeaveWarningRejoin();
  static void SetOfflineLeaveWarningRejoin(bool canRejoin);
  // Whether the app configuration allows games to go on later at all.
  static bool IsSyncingEnabled();
};

}  // namespace veloria
