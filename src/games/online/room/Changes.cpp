#include "games/online/room/Changes.h"

#include "games/records/Cards.h"

namespace veloria::changes {

using models::PlayCard;

std::vector<PlayCard> NewCards(const models::List<PlayCard>& before, const models::List<PlayCard>& now) {
  std::vector<PlayCard> fresh;
  for (const PlayCard& card : now) {
    if (std::ranges::find(before, card) == before.end()) fresh.push_back(card);
  }
  return fresh;
}

template <typename Card>
Shedding<Card> Compare(const models::SheddingData<Card>& before, const models::SheddingData<Card>& now) {
  Shedding<Card> changes;
  if (!before.firstCard) changes.firstCard = now.firstCard;
  const std::size_t players = std::min(before.playersData.size(), now.playersData.size());
  for (std::size_t i = 0; i < players; ++i) {
    const auto& old = before.playersData[i].hand;
    for (const std::uint8_t card : now.playersData[i].hand) {
      if (std::ranges::find(old, card) != old.end()) continue;
      PlayCard& taken = changes.taken.emplace_back();
      taken.playedAs = before.playersData[i].playerId;
      taken.cardIndex = card;
    }
  }
  return changes;
}
template Shedding<models::HokmCardData> Compare(const models::SevenDevilsData&, const models::SevenDevilsData&);
template Shedding<models::UnoCardData> Compare(const models::UnoData&, const models::UnoData&);

Ludo Compare(const models::ludo::RoomDynamicData& before, const models::ludo::RoomDynamicData& now) {
  Ludo changes;
  changes.isTurnPassed = before.turnTimeCounter < now.turnTimeCounter;
  if (now.dice && before.dice && before.dice->rollCounter < now.dice->rollCounter) changes.rolled = now.dice;
  for (const models::ludo::PlayerNut& nut : now.playersNuts) {
    const auto old = std::ranges::find_if(before.playersNuts, [&](const models::ludo::PlayerNut& other) {
      return other.id == nut.id && other.ownerId == nut.ownerId;
    });
    if (old != before.playersNuts.end() && old->nutPlacePosition != nut.nutPlacePosition) changes.moved.push_back(nut);
  }
  return changes;
}

}  // namespace veloria::changes
