/*
 * Gives the Ludo board, its pieces, the dice and the players' moves their JSON keys.
 * `RoomDynamicData` contains the dice, pieces and cards as nested records, while `MoveNut` is no
 * part of it.
 */
#include "models/room/Ludo.h"

#include "models/json/Members.h"

namespace veloria::models::ludo {

const Members Dice::members = MembersOf<Dice>({
    {"0", &Dice::value},
    {"1", &Dice::rolledBy},
    {"2", &Dice::rollCounter},
    {"3", &Dice::isWaitingForRoll},
});

const Members LudoCard::members = MembersOf<LudoCard>({
    {"1", &LudoCard::specialCardType},
    {"2", &LudoCard::value},
    {"3", &LudoCard::index},
});

// The numbers jump from "1" to "3", just as in `PlayCard`.
const Members MoveNut::members = MembersOf<MoveNut>({
    {"0", &MoveNut::movedAs},
    {"1", &MoveNut::movedBy},
    {"3", &MoveNut::nextPlayer},
    {"4", &MoveNut::nutId},
    {"5", &MoveNut::targetPosition},
});

// `isKickOut` is written too, though `==` ignores it, so two pieces that are equal can still
// differ in their JSON.
const Members PlayerNut::members = MembersOf<PlayerNut>({
    {"1", &PlayerNut::id},
    {"2", &PlayerNut::ownerId},
    {"3", &PlayerNut::nutPlacePosition},
    {"4", &PlayerNut::isKickOut},
});

const Members RoomDynamicData::members = MembersOf<RoomDynamicData>({
    {"0", &RoomDynamicData::round},
    {"1", &RoomDynamicData::nextPlayerId},
    {"2", &RoomDynamicData::visitorsUniqueCounter},
    {"3", &RoomDynamicData::shuffleStack},
    {"4", &RoomDynamicData::playersNuts},
    {"5", &RoomDynamicData::playCards},
    {"6", &RoomDynamicData::dice},
    {"7", &RoomDynamicData::winnerPlayerId},
    {"8", &RoomDynamicData::notPlayCounterRemaining},
    {"9", &RoomDynamicData::turnTimeCounter},
    {"10", &RoomDynamicData::winnerTeamType},
});

}  // namespace veloria::models::ludo
