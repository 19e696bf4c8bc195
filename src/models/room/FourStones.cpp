/*
 * Finds played cards in the deck of the game Four Stones, and gives the game's records their JSON
 * keys. A played card carries just its index, from which `ToFourStoneCard` gets the stone, kind
 * and value. `FourStoneData` joins the hands, the undealt cards, the table and the scores.
 */
#include "models/room/FourStones.h"

#include "base/Error.h"
#include "models/json/Members.h"

namespace veloria::models {

FourStoneCard FourStonePlayCard::ToFourStoneCard(std::span<const FourStoneCard> deck) const {
  // `cardIndex` starts as `noIndex`, which is 255, so with a deck of 52 cards a record without a
  // card throws too.
  if (cardIndex >= deck.size()) throw Error("the deck has no card " + std::to_string(cardIndex));
  FourStoneCard card = deck[cardIndex];
  // The position in the deck counts, whatever number the deck's own entry has.
  card.index = cardIndex;
  // Only the copy changes, and the deck keeps its 14. An ace and a 10 now add up to 11 instead of
  // 24.
  if (card.value == 14) card.value = 1;
  return card;
}

const Members FourStoneCard::members = MembersOf<FourStoneCard>({
    {"1", &FourStoneCard::stoneType},
    {"2", &FourStoneCard::specialCardType},
    {"3", &FourStoneCard::value},
    {"4", &FourStoneCard::index},
});

const Members FourStonePlayCard::members = MembersOf<FourStonePlayCard>({
    {"0", &FourStonePlayCard::playedAs},
    {"1", &FourStonePlayCard::playedBy},
    {"2", &FourStonePlayCard::nextPlayer},
    {"3", &FourStonePlayCard::cardIndex},
    {"4", &FourStonePlayCard::setIndex},
});

const Members FourStoneCheckCardsData::members = MembersOf<FourStoneCheckCardsData>({
    {"0", &FourStoneCheckCardsData::senderPlayerId},
    {"1", &FourStoneCheckCardsData::cardsData},
});

const Members FourStoneScoreData::members = MembersOf<FourStoneScoreData>({
    {"0", &FourStoneScoreData::totalScores},
    {"1", &FourStoneScoreData::clearTableCount},
    {"2", &FourStoneScoreData::aCards},
    {"3", &FourStoneScoreData::jackCards},
    {"4", &FourStoneScoreData::rubyCards},
    {"5", &FourStoneScoreData::haveTwo},
    {"6", &FourStoneScoreData::haveTen},
});

const Members FourStoneData::members = MembersOf<FourStoneData>({
    {"0", &FourStoneData::playersData},
    {"1", &FourStoneData::shuffleStack},
    {"2", &FourStoneData::tableCards},
    {"3", &FourStoneData::playCards},
    {"4", &FourStoneData::fourStoneRoundScores},
    {"5", &FourStoneData::fourStoneGameScores},
    {"6", &FourStoneData::showRoundResult},
    {"7", &FourStoneData::isLastSet},
});

}  // namespace veloria::models
