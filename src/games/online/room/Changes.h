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

// The cards that were laid open or drawn between two states of a game of Zeviz Izevad or Uno.
template <typename Card>
struct Shedding {
  // The first open card of the game; empty unless it has just been laid on the table.
  std::optional<Card> firstCard;
  // The cards that were drawn between the two compared states of the game, each with the player who has drawn it.
  std::vector<models::PlayCard> taken;
};
template <typename Card>
Shedding<Card> Compare(const models::SheddingData<Card>& before, const models::SheddingData<Card>& now);

struct Ludo {
  std::optional<models::ludo::Dice> rolled;
  std::vector<models::ludo::PlayerNut> moved;
  bool isTurnPassed = false;
};
Ludo Compare(const models::ludo::RoomDynamicData& before, const models::ludo::RoomDynamicData& now);

}  // namespace veloria::changes
