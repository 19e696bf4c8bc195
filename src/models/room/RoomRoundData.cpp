/*
 * Assigns the numeric keys of a round's state. The fields up to "14" are common to the card games,
 * while "15" to "18" hold optional parts for single games; of these only shelemData starts with a
 * value. currentSymbol travels as a name, which the getters of the struct convert.
 */
#include "models/room/RoomRoundData.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members RoomRoundData::members = MembersOf<RoomRoundData>({
    {"0", &RoomRoundData::round},
    {"1", &RoomRoundData::currentSymbol},
    {"2", &RoomRoundData::teamARoundScore},
    {"3", &RoomRoundData::teamBRoundScore},
    {"4", &RoomRoundData::teamASetScore},
    {"5", &RoomRoundData::teamBSetScore},
    {"6", &RoomRoundData::firstHakemIndex},
    {"7", &RoomRoundData::hakemPlayerId},
    {"8", &RoomRoundData::playCards},
    {"9", &RoomRoundData::removedCards},
    {"10", &RoomRoundData::chosenCards},
    {"11", &RoomRoundData::nextPlayerId},
    {"12", &RoomRoundData::isChoosingCardStarted},
    {"13", &RoomRoundData::isDuelStarted},
    {"14", &RoomRoundData::visitorsUniqueCounter},
    {"15", &RoomRoundData::sevenDevilsData},
    {"16", &RoomRoundData::unoData},
    {"17", &RoomRoundData::fourStoneData},
    {"18", &RoomRoundData::shelemData},
});

}  // namespace veloria::models
