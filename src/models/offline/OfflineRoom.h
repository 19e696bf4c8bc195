#pragma once

#include "models/offline/OfflineLudoData.h"
#include "models/room/FourStones.h"
#include "models/room/Shedding.h"
#include "models/room/Shelem.h"

// The records in which the device saves an offline game, so that the player can continue it later. They are stored in
// compressed form.
namespace veloria::models {

// The settings of an offline game. They are saved when the game starts.
struct OfflineRoomMetaData {
  Text roomName;
  std::int32_t roomFee = -1;
  std::int32_t roomCondition = 0;
  List<std::int32_t> playerIndexes;  // the numbers of the computer players that take part in the game
  MapType roomType = MapType::None;
  std::int32_t playersCount = 4;
  List<std::int32_t> diceIndexes;  // the designs of the computer players' dice; empty in games other than Ludo
  LudoGameType ludoGameType = LudoGameType::None;

  static const Members members;
};

struct OfflinePlayCardData {
  Text playedAs;
  std::int32_t cardIndex = -1;
  List<std::int32_t> cardsIndexes;
  std::int32_t playerIndex = -1;

  static const Members members;
};

// The cards that one player was dealt, and the random numbers that were used to choose them.
struct OfflineShuffleCardData {
  List<std::int32_t> cardsIndexes;
  List<std::int32_t> rndDefs;
  List<std::int32_t> rndAis;

  static const Members members;
};

// The state of the present round of an offline game, saved after each move.
struct OfflineRoomRoundData {
  std::int32_t round = 0;
  KhalType khalType = KhalType::None;
  std::int32_t teamARoundScore = 0;
  std::int32_t teamBRoundScore = 0;
  std::int32_t teamASetScore = 0;
  std::int32_t teamBSetScore = 0;
  std::int32_t hakemPlayerIndex = -1;
  List<OfflinePlayCardData> playCards;
  List<OfflineShuffleCardData> shuffledCards;
  List<std::int32_t> hakemCardsChoices;
  // The name of the suit or colour that counts now, such as the trump suit. In the game Four Stones the suits are
  // called stones. The functions below convert the name.
  Text currentSymbol;
  std::optional<FourStoneData> fourStoneData;
  std::int32_t currentSet = 0;
  std::optional<SevenDevilsData> sevenDevilsData;
  std::optional<UnoData> unoData;
  std::optional<OfflineLudoData> ludoData;
  std::int32_t nextPlayerIndex = -1;
  List<List<OfflinePlayCardData>> playerCards;
  std::optional<ShelemData> shelemData = ShelemData();

  // One function for each kind of card game: tells which suit, Uno colour or stone (a suit of the game Four Stones)
  // counts now. Throws Error if the stored name is none of these.
  KhalType GetKhalType() const { return FromName<KhalType>(currentSymbol); }
  UnoColorType GetUnoColorType() const { return FromName<UnoColorType>(currentSymbol); }
  StoneType GetStoneType() const { return FromName<StoneType>(currentSymbol); }

  static const Members members;
};

}  // namespace veloria::models
