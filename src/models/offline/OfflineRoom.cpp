/*
 * Gives the records of a saved offline game their JSON keys. The round record holds the played and
 * dealt cards as lists of the smaller records, and has optional parts for single games such as
 * Ludo or Shelem. The room's settings are a separate record, which the stored game results contain
 * too.
 */
#include "models/offline/OfflineRoom.h"

#include "models/json/Members.h"

namespace veloria::models {

// A game that was saved earlier is read by these keys. So a new field needs an unused number, and
// an old number can't pass to another field.
const Members OfflineRoomMetaData::members = MembersOf<OfflineRoomMetaData>({
    {"0", &OfflineRoomMetaData::roomName},
    {"1", &OfflineRoomMetaData::roomFee},
    {"2", &OfflineRoomMetaData::roomCondition},
    {"3", &OfflineRoomMetaData::playerIndexes},
    {"4", &OfflineRoomMetaData::roomType},
    {"5", &OfflineRoomMetaData::playersCount},
    {"6", &OfflineRoomMetaData::diceIndexes},
    {"7", &OfflineRoomMetaData::ludoGameType},
});

const Members OfflinePlayCardData::members = MembersOf<OfflinePlayCardData>({
    {"0", &OfflinePlayCardData::playedAs},
    {"1", &OfflinePlayCardData::cardIndex},
    {"2", &OfflinePlayCardData::cardsIndexes},
    {"3", &OfflinePlayCardData::playerIndex},
});

const Members OfflineShuffleCardData::members = MembersOf<OfflineShuffleCardData>({
    {"0", &OfflineShuffleCardData::cardsIndexes},
    {"1", &OfflineShuffleCardData::rndDefs},
    {"2", &OfflineShuffleCardData::rndAis},
});

// `currentSymbol` is saved as text, since the same key serves a suit, an Uno colour or a stone,
// depending on the game. Of the optional parts, only `shelemData` is filled in a new record; the
// other four start empty.
const Members OfflineRoomRoundData::members = MembersOf<OfflineRoomRoundData>({
    {"0", &OfflineRoomRoundData::round},
    {"1", &OfflineRoomRoundData::khalType},
    {"2", &OfflineRoomRoundData::teamARoundScore},
    {"3", &OfflineRoomRoundData::teamBRoundScore},
    {"4", &OfflineRoomRoundData::teamASetScore},
    {"5", &OfflineRoomRoundData::teamBSetScore},
    {"6", &OfflineRoomRoundData::hakemPlayerIndex},
    {"7", &OfflineRoomRoundData::playCards},
    {"8", &OfflineRoomRoundData::shuffledCards},
    {"9", &OfflineRoomRoundData::hakemCardsChoices},
    {"10", &OfflineRoomRoundData::currentSymbol},
    {"11", &OfflineRoomRoundData::fourStoneData},
    {"12", &OfflineRoomRoundData::currentSet},
    {"13", &OfflineRoomRoundData::sevenDevilsData},
    {"14", &OfflineRoomRoundData::unoData},
    {"15", &OfflineRoomRoundData::ludoData},
    {"16", &OfflineRoomRoundData::nextPlayerIndex},
    {"17", &OfflineRoomRoundData::playerCards},
    {"18", &OfflineRoomRoundData::shelemData},
});

}  // namespace veloria::models
