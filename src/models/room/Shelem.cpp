/*
 * Sets the keys for the bids and scores of Shelem. ShelemData contains the other two records as
 * lists, under "4" and "5".
 */
#include "models/room/Shelem.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members ShelemObligation::members = MembersOf<ShelemObligation>({
    {"0", &ShelemObligation::type},
    {"1", &ShelemObligation::owner},
    {"2", &ShelemObligation::value},
});

// A key has meaning only within its own record: teamARoundScore is "4" here but "2" in
// RoomRoundData, and "4" in ShelemData is the list of bids.
const Members ShelemScoreData::members = MembersOf<ShelemScoreData>({
    {"0", &ShelemScoreData::round},
    {"1", &ShelemScoreData::roundObligateValue},
    {"2", &ShelemScoreData::scoreType},
    {"3", &ShelemScoreData::roundHakemTeam},
    {"4", &ShelemScoreData::teamARoundScore},
    {"5", &ShelemScoreData::teamBRoundScore},
    {"6", &ShelemScoreData::roundHakemScore},
});

const Members ShelemData::members = MembersOf<ShelemData>({
    {"0", &ShelemData::gameState},
    {"1", &ShelemData::roundObligateValue},
    {"2", &ShelemData::teamATotalScore},
    {"3", &ShelemData::teamBTotalScore},
    {"4", &ShelemData::currentRoundObligations},
    {"5", &ShelemData::allRoundsScore},
    {"6", &ShelemData::firstShufflePlayer},
});

}  // namespace veloria::models
