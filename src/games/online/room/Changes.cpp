/*
 * Derives what happened in a room by comparing its newer state with the older one; entries that
 * exist only in the older state go unreported.
 */
#include "games/online/room/Changes.h"

#include "games/records/Cards.h"

namespace veloria::changes {

using models::PlayCard;

std::vector<PlayCard> NewCards(const models::List<PlayCard>& before, const models::List<PlayCard>& now) {
  std::vector<PlayCard> fresh;
  for (const PlayCard& card : now) {
    // Cards are compared by equality, so a second copy of a card that was already there isn't new.
    if (std::ranges::find(before, card) == before.end()) fresh.push_back(card);
  }
  return fresh;
}

Ludo Compare(const models::ludo::RoomDynamicData& before, const models::ludo::RoomDynamicData& now) {
  Ludo changes;
  changes.isTurnPassed = before.turnTimeCounter < now.turnTimeCounter;
  // Needs dice in both states. If the counter goes from 4 to 6, only the latest roll is reported.
  if (now.dice && before.dice && before.dice->rollCounter < now.dice->rollCounter) changes.rolled = now.dice;
  for (const models::ludo::PlayerNut& nut : now.playersNuts) {
    const auto old = std::ranges::find_if(before.playersNuts, [&](const models::ludo::PlayerNut& other) {
      return other.id == nut.id && other.ownerId == nut.ownerId;
    });
    // A nut that the older state lacks doesn't count as moved.
    if (old != before.playersNuts.end() && old->nutPlacePosition != nut.nutPlacePosition) changes.moved.push_back(nut);
  }
  return changes;
}

}  // namespace veloria::changes
