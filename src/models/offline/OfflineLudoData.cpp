/*
 * Gives the records of a saved Ludo game short numeric JSON keys.
 */
#include "models/offline/OfflineLudoData.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members OfflineLudoDiceData::members = MembersOf<OfflineLudoDiceData>({
    {"0", &OfflineLudoDiceData::playedAs},
    {"1", &OfflineLudoDiceData::value},
});

const Members OfflineLudoNutData::members = MembersOf<OfflineLudoNutData>({
    {"0", &OfflineLudoNutData::nutIndex},
    {"1", &OfflineLudoNutData::placeIndex},
    {"2", &OfflineLudoNutData::playerIndex},
});

// Each nested record has its own numbering: "0" here holds the dice data, and "0" inside that
// holds `playedAs`.
const Members OfflineLudoData::members = MembersOf<OfflineLudoData>({
    {"0", &OfflineLudoData::diceData},
    {"1", &OfflineLudoData::nutData},
    {"2", &OfflineLudoData::nextPlayerIndex},
});

}  // namespace veloria::models
