#pragma once

#include "models/room/Ludo.h"
#include "models/room/RoomRoundData.h"
#include "rules/Card.h"

// What has happened between two states of a room's records. Games whose cards or dice only the server knows can't be
// played again by the client; their tables ask here.
namespace veloria::changes {

// The cards of a list that weren't there before, in its order.
std::vector<models::PlayCard> NewCards(const models::List<models::PlayCard>& before,
                                       const models::List<models::PlayCard>& now);

// Zeviz Izevad and Uno.
template <typename Card>
struct Shedding {
  std::optional<Card> firstCard;        // that opens the game, once it lies on the table
  std::vector<models::PlayCard> taken;  // who got which card into his hand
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
