#pragma once

#include "models/offline/OfflineRoom.h"

namespace veloria::models {

VELORIA_ENUM(GameOutcome, std::uint8_t, Lost, Won, Draw)

// How a game against computer players ended and what it paid, stored until the player has seen it.
struct OfflineResultData {
  OfflineRoomMetaData room;
  GameOutcome outcome = GameOutcome::Lost;
  List<std::int32_t> points;  // of the two teams; empty in games without
  std::int32_t winner = -1;   // the seat that has won alone
  std::int32_t coins = 0;
  std::int32_t cups = 0;
  std::int32_t exp = 0;

  static const Members members;
};

}  // namespace veloria::models
