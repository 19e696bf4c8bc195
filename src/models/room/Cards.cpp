/*
 * Sets the JSON keys of the card records. Most of these records name a card by its index alone;
 * `HokmCardData` also holds the suit and value.
 */
#include "models/room/Cards.h"

#include "models/json/Members.h"

namespace veloria::models {

// The key "2" isn't used. Closing the gap would move the later fields to other keys, and would
// change the message "OnPlayCard" as well.
const Members PlayCard::members = MembersOf<PlayCard>({
    {"0", &PlayCard::playedAs},
    {"1", &PlayCard::playedBy},
    {"3", &PlayCard::nextPlayer},
    {"4", &PlayCard::cardIndex},
    {"5", &PlayCard::setIndex},
    {"6", &PlayCard::roundIndex},
});

const Members PassCard::members = MembersOf<PassCard>({
    {"0", &PassCard::fromPlayer},
    {"1", &PassCard::targetPlayer},
    {"2", &PassCard::cardIndex},
});

const Members HokmCardData::members = MembersOf<HokmCardData>({
    {"1", &HokmCardData::khal},
    {"2", &HokmCardData::value},
    {"3", &HokmCardData::index},
});

const Members PlayerHandData::members = MembersOf<PlayerHandData>({
    {"0", &PlayerHandData::playerId},
    {"1", &PlayerHandData::hand},
});

const Members ShuffledCard::members = MembersOf<ShuffledCard>({
    {"0", &ShuffledCard::round},
    {"1", &ShuffledCard::cardsIndex},
    {"2", &ShuffledCard::chance},
});

}  // namespace veloria::models
