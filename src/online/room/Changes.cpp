/*
 * Compares an earlier and a later state of a room's records and lists what differs, so that a
 * table can show it. The functions keep nothing between calls: the caller holds the earlier state
 * and passes both. Just these two states are seen, so several steps between them merge into one
 * difference.
 */
#include "online/room/Changes.h"

#include "records/Cards.h"

namespace veloria::changes {

using models::FourStonePlayCard;
using models::PlayCard;

namespace {

bool Holds(const auto& list, std::uint8_t cardIndex) {
  return std::ranges::any_of(list, [&](const auto& card) { return card.cardIndex == cardIndex; });
}

}  // namespace

// Cards are compared as a whole, not by index alone as in `Holds`. A card that stands twice in the
// new list and not in the old one is returned twice.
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
  // Players are matched by their place in the list, not by id. The smaller size keeps the index
  // inside both lists; with no players before, nothing counts as taken.
  const std::size_t players = std::min(before.playersData.size(), now.playersData.size());
  for (std::size_t i = 0; i < players; ++i) {
    const auto& old = before.playersData[i].hand;
    // If a hand goes from 3, 7 to 3, 9, 12, this reports 9 and 12. The 7 that has left the hand
    // isn't reported.
    for (const std::uint8_t card : now.playersData[i].hand) {
      if (std::ranges::find(old, card) != old.end()) continue;
      PlayCard& taken = changes.taken.emplace_back();
      taken.playedAs = before.playersData[i].playerId;
      taken.cardIndex = card;
    }
  }
  return changes;
}
// The template is defined in this file alone, so each kind of game needs its instance here for
// other files to link.
template Shedding<models::HokmCardData> Compare(const models::SevenDevilsData&, const models::SevenDevilsData&);
template Shedding<models::UnoCardData> Compare(const models::UnoData&, const models::UnoData&);

FourStones Compare(const models::FourStoneData& before, const models::FourStoneData& now) {
  FourStones changes;
  for (const FourStonePlayCard& card : now.tableCards) {
    if (!card.playedAs.empty() && !Holds(before.tableCards, card.cardIndex)) changes.played.push_back(card);
  }
  for (const FourStonePlayCard& card : before.tableCards) {
    const auto known = records::CardAt(card.cardIndex);
    if (known && !Holds(now.tableCards, card.cardIndex)) changes.captured.push_back(*known);
  }
  // A team without an earlier score is skipped, as there is nothing to subtract from. From 2 to 3
  // gives 1; a count that falls back to 0 gives no entry.
  for (const auto& [team, score] : now.fourStoneRoundScores) {
    const auto old = before.fourStoneRoundScores.find(team);
    if (old == before.fourStoneRoundScores.end()) continue;
    const int more = score.clearTableCount - old->second.clearTableCount;
    if (more > 0) changes.soor[team] = more;
  }
  const auto isEmpty = [](const models::PlayerHandData& player) { return player.hand.empty(); };
  const auto isFull = [](const models::PlayerHandData& player) { return player.hand.size() > 3; };
  // `all_of` is true for an empty list, so an earlier state without players passes; the later one
  // must therefore have some.
  changes.isDealt = !before.showRoundResult && std::ranges::all_of(before.playersData, isEmpty) &&
                    !now.playersData.empty() && std::ranges::all_of(now.playersData, isFull);
  changes.hasRoundEnded = !before.showRoundResult && now.showRoundResult;
  changes.hasGameEnded = before.fourStoneGameScores.IsNull() && !now.fourStoneGameScores.IsNull();
  changes.hasNewRound = before.showRoundResult && !now.showRoundResult && now.fourStoneGameScores.IsNull();
  return changes;
}

Shelem Compare(const models::ShelemData& before, const models::ShelemData& now) {
  Shelem changes;
  const std::size_t bids = now.currentRoundObligations.size();
  // Without any bids this is true even if there were none before.
  changes.hasNewBids = bids == 0 || bids > before.currentRoundObligations.size();
  if (now.gameState == models::ShelemGameState::Obligation) {
    // While bidding lasts, each further bid counts as a new state, though `gameState` stays the
    // same.
    changes.isNewState = bids > before.currentRoundObligations.size() || before.gameState != now.gameState;
  } else {
    changes.isNewState = now.gameState != models::ShelemGameState::None && now.gameState != before.gameState;
  }
  return changes;
}

Ludo Compare(const models::ludo::RoomDynamicData& before, const models::ludo::RoomDynamicData& now) {
  Ludo changes;
  changes.isTurnPassed = before.turnTimeCounter < now.turnTimeCounter;
  // A die that appears for the first time isn't reported, because there is no earlier counter to
  // compare. After two rolls between the states, only the later one is seen.
  if (now.dice && before.dice && before.dice->rollCounter < now.dice->rollCounter) changes.rolled = now.dice;
  for (const models::ludo::PlayerNut& nut : now.playersNuts) {
    // A piece is known by its id together with its owner. One that is missing from the earlier
    // state doesn't count as moved.
    const auto old = std::ranges::find_if(before.playersNuts, [&](const models::ludo::PlayerNut& other) {
      return other.id == nut.id && other.ownerId == nut.ownerId;
    });
    if (old != before.playersNuts.end() && old->nutPlacePosition != nut.nutPlacePosition) changes.moved.push_back(nut);
  }
  return changes;
}

}  // namespace veloria::changes
