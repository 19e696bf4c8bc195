#pragma once

#include "games/rules/Card.h"
#include "models/room/Ludo.h"
#include "models/room/RoomRoundData.h"

// Functions that find out what has happened between two states of a room's records. They serve games in which only the
// server knows the cards or dice, so that the client can't compute the moves itself.
namespace veloria::changes {

// Finds the cards that were added to a list since its earlier state, in the list's order.
std::vector<models::PlayCard> NewCards(const models::List<models::PlayCard>& before,
                                       const models::List<models::PlayCard>& now);

struct Ludo {
  std::optional<models::ludo::Dice> rolled;
  std::vector<models::ludo::PlayerNut> moved;
  bool isTurnPassed = false;
};
Ludo Compare(const models::ludo::RoomDynamicData& before, const models::ludo::RoomDynamicData& now);

}  // namespace veloria::changes
