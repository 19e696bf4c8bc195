/*
 * Binds the fields of a finished game's result to the keys under which they are stored as JSON.
 */
#include "models/offline/GameResultData.h"

#include "models/json/Members.h"

namespace veloria::models {

// Stored results are read by these keys, so a key has to stay even if its field is renamed.
const Members GameResultData::members = MembersOf<GameResultData>({
    {"room", &GameResultData::room},
    {"outcome", &GameResultData::outcome},
    {"points", &GameResultData::points},
    {"winner", &GameResultData::winner},
    {"counts", &GameResultData::counts},
    {"coins", &GameResultData::coins},
    {"cups", &GameResultData::cups},
    {"exp", &GameResultData::exp},
    {"piggyTickets", &GameResultData::piggyTickets},
    {"tournamentPoints", &GameResultData::tournamentPoints},
    {"fee", &GameResultData::fee},
    {"players", &GameResultData::players},
});

}  // namespace veloria::models
