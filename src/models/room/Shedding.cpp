/*
 * Defines the keys for rounds of the two shedding games and for their cards and effects. Both
 * games share one table, written as a template, because their records differ only in the card
 * type.
 */
#include "models/room/Shedding.h"

#include "models/json/Members.h"

namespace veloria::models {

// The keys of a card begin at "1", not at "0" as in the other tables here.
const Members UnoCardData::members = MembersOf<UnoCardData>({
    {"1", &UnoCardData::colorType},
    {"2", &UnoCardData::specialCardType},
    {"3", &UnoCardData::value},
    {"4", &UnoCardData::index},
});

const Members CustomBehaviourData::members = MembersOf<CustomBehaviourData>({
    {"0", &CustomBehaviourData::customBehaviourType},
    {"1", &CustomBehaviourData::targetPlayerId},
    {"2", &CustomBehaviourData::behaviourHokmCards},
    {"3", &CustomBehaviourData::behaviourUnoCards},
    {"4", &CustomBehaviourData::waitingToChangeColor},
});

namespace {

template <typename Data>
Members SheddingMembers() {
  return MembersOf<Data>({
      {"0", &Data::turnDirectionType},
      {"1", &Data::playersData},
      {"2", &Data::firstCard},
      {"3", &Data::behaviourData},
      {"4", &Data::shuffleStack},
      {"5", &Data::winnerPlayerId},
  });
}

}  // namespace

// The header declares these two specializations; the initializer makes each a definition.
template <>
const Members SevenDevilsData::members = SheddingMembers<SevenDevilsData>();
template <>
const Members UnoData::members = SheddingMembers<UnoData>();

}  // namespace veloria::models
