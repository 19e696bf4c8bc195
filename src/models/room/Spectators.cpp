/*
 * Ties each field of the prediction and donation records to a numeric key through member pointers.
 * The two outer records hold just one list each under key "0", whose entries use the tables of the
 * inner records.
 */
#include "models/room/Spectators.h"

#include "models/json/Members.h"

namespace veloria::models {

// The keys, not the C++ names, identify the fields, so renumbering them would break the match with
// data written earlier.
const Members RoomPlayerPrediction::members = MembersOf<RoomPlayerPrediction>({
    {"0", &RoomPlayerPrediction::playerId},
    {"1", &RoomPlayerPrediction::round},
    {"2", &RoomPlayerPrediction::prediction},
    {"3", &RoomPlayerPrediction::cupValue},
    {"4", &RoomPlayerPrediction::predictWinnerPlayerId},
});

const Members RoomPlayerPredictionData::members = MembersOf<RoomPlayerPredictionData>({
    {"0", &RoomPlayerPredictionData::roomPlayerPredictions},
});

const Members RoomPlayerDonation::members = MembersOf<RoomPlayerDonation>({
    {"0", &RoomPlayerDonation::playerId},
    {"1", &RoomPlayerDonation::playerName},
    {"2", &RoomPlayerDonation::round},
    {"3", &RoomPlayerDonation::amount},
    {"4", &RoomPlayerDonation::donatedAt},
});

const Members RoomPlayerDonationData::members = MembersOf<RoomPlayerDonationData>({
    {"0", &RoomPlayerDonationData::roomPlayerDonations},
});

}  // namespace veloria::models
