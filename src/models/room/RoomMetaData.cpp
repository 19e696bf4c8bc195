/*
 * Gives each setting of a card or Ludo table its numeric key. GenerateRoomMetaData fills the
 * record, and Property pairs its serialized text with the name "room_meta_data". A setting
 * therefore needs a field in the struct, a row here and, if it comes from the recipe or the
 * creator, an assignment there.
 */
#include "models/room/RoomMetaData.h"

#include "models/json/Members.h"

namespace veloria::models {

// The rows stand in the order of the struct's fields, so the two lists can be compared side by
// side, but the keys jump: shuffleType has "27" and the shuffleMinCap after it "25". The keys "0"
// to "40" are all taken, and so is "47".
const Members RoomMetaData::members = MembersOf<RoomMetaData>({
    {"0", &RoomMetaData::roomType},
    {"1", &RoomMetaData::roomState},
    {"2", &RoomMetaData::roomName},
    {"3", &RoomMetaData::roomFee},
    {"4", &RoomMetaData::haveVisitor},
    {"5", &RoomMetaData::haveAi},
    {"34", &RoomMetaData::isOpponentBot},
    {"20", &RoomMetaData::isDevelopment},
    {"16", &RoomMetaData::startRoomManually},
    {"6", &RoomMetaData::visitorPlayersCount},
    {"30", &RoomMetaData::playersCount},
    {"7", &RoomMetaData::roomCondition},
    {"12", &RoomMetaData::lastPredictRound},
    {"23", &RoomMetaData::sevenDevilsShuffleCount},
    {"8", &RoomMetaData::playerPositionType},
    {"9", &RoomMetaData::shuffledCards},
    {"10", &RoomMetaData::orderedRoomOnlinePlayers},
    {"11", &RoomMetaData::generatedBots},
    {"17", &RoomMetaData::kickedPlayerInWaiting},
    {"13", &RoomMetaData::roomPassword},
    {"14", &RoomMetaData::includeChances},
    {"15", &RoomMetaData::predictionFactor},
    {"18", &RoomMetaData::cardIndex},
    {"19", &RoomMetaData::backCardIndex},
    {"21", &RoomMetaData::haveFirstPlayAi},
    {"22", &RoomMetaData::isGameHistoryShuffleEnabled},
    {"24", &RoomMetaData::haveVisitorVoice},
    {"27", &RoomMetaData::shuffleType},
    {"25", &RoomMetaData::shuffleMinCap},
    {"26", &RoomMetaData::shuffleMaxCap},
    {"28", &RoomMetaData::shuffleBestValue},
    {"29", &RoomMetaData::simulateShuffleRatio},
    {"31", &RoomMetaData::aiSystemId},
    {"32", &RoomMetaData::abnormalDicePercent},
    {"33", &RoomMetaData::notPlayCounter},
    {"35", &RoomMetaData::moveNutDelayInMilliseconds},
    {"36", &RoomMetaData::ludoStartDelayInMilliseconds},
    {"37", &RoomMetaData::predictAmount},
    {"38", &RoomMetaData::ludoGameType},
    {"39", &RoomMetaData::haveYasaInShelem},
    {"40", &RoomMetaData::haveScoreDifferenceInShelem},
    {"47", &RoomMetaData::haveSarasAndNaras},
});

}  // namespace veloria::models
