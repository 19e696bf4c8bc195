/*
 * Describes the part of a saved offline round that only Ludo needs: the dice, the pieces and the
 * next player.
 */
#pragma once

#include "models/json/Model.h"

namespace veloria::models {

struct OfflineLudoDiceData {
  Text playedAs;
  std::int32_t value = -1;

  static const Members members;
};

struct OfflineLudoNutData {
  std::int32_t nutIndex = -1;
  std::int32_t placeIndex = -5;
  std::int32_t playerIndex = -1;

  static const Members members;
};

struct OfflineLudoData {
  // A new record has dice data with the value -1, not null.
  std::optional<OfflineLudoDiceData> diceData = OfflineLudoDiceData();
  List<OfflineLudoNutData> nutData;
  std::int32_t nextPlayerIndex = -1;

  static const Members members;
};

}  // namespace veloria::models
