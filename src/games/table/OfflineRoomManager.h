#pragma once

#include <optional>

#include "models/offline/OfflineRoom.h"

namespace veloria {

// The running game against computer players as the device keeps it: its set-up, and how far it has come.
class OfflineRoomManager {
 public:
  static void SetRoomMetaData(const models::OfflineRoomMetaData& meta);
  static void SetRoomRoundData(const models::OfflineRoomRoundData& round);
  // Nothing when there is none or it can't be read.
  static std::optional<models::OfflineRoomMetaData> GetRoomMetaData();
  static std::optional<models::OfflineRoomRoundData> GetRoomRoundData();
  // After every move: the game as it stands now, or that it is over. What was seen on the table is not taken back,
  // however soon the program ends.
  static void Keep(const std::optional<models::OfflineRoomRoundData>& round);
  // Forgets the game.
  static void ResetRejoinProperties();
};

// Whether that game may go on, with what luck and for what prize.
class OfflineGameHelper {
 public:
  static constexpr int canRejoin = 3;  // the mode of a game that may go on

  static int RejoinGameMode();
  static void SetRejoinGameMode(int mode);
  static bool RejoinLucky();
  static void SetRejoinLucky(bool isLucky);
  // What its winner gets. Games of former versions didn't note it.
  static std::optional<int> RejoinReward();
  static void SetRejoinReward(int reward);
  // Leaving the table now loses nothing.
  static bool OfflineLeaveWarningRejoin();
  static void SetOfflineLeaveWarningRejoin(bool canRejoin);
  // The switch of the whole feature, in the app configuration.
  static bool IsSyncingEnabled();
};

}  // namespace veloria
