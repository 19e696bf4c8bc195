#pragma once

#include "models/offline/OfflineLudoData.h"
#include "models/room/FourStones.h"
#include "models/room/Shedding.h"
#include "models/room/Shelem.h"

// An offline game as the device saves it, so that the player can continue it later. Both records are stored in
// compressed form.
namespace veloria::models {

// The settings of the game, written when it starts.
struct OfflineRoomMetaData {
  Text roomName;
  std::int32_t roomFee = -1;
  std::int32_t roomCondition = 0;
  List<std::int32_t> playerIndexes;  // the numbers of the computer players in this game
  MapType roomType = MapType::None;
  std::int32_t playersCount = 4;
  List<std::int32_t> diceIndexes;  // the dice that the computer players use; empty in games other than Ludo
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

// The cards dealt to one seat, with the random numbers that decided on each of them.
struct OfflineShuffleCardData {
  List<std::int32_t> cardsIndexes;
  List<std::int32_t> rndDefs;
  List<std::int32_t> rndAis;

  static const Members members;
};

// The state of the present round of the card game, written after each move.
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
  // The suit, color or stone that counts now, such as the trump. The getters below read it.
  Text currentSymbol;
  std::optional<FourStoneData> fourStoneData;
  std::int32_t currentSet = 0;
  std::optional<SevenDevilsData> sevenDevilsData;
  std::optional<UnoData> unoData;
  std::optional<OfflineLudoData> ludoData;
  std::int32_t nextPlayerIndex = -1;
  List<List<OfflinePlayCardData>> playerCards;
  std::optional<ShelemData> shelemData = ShelemData();

  // The suit, color or stone that counts now, such as the trump. Each getter throws Error if its game has none of that
  // name.
  KhalType GetKhalType() const { return FromName<KhalType>(currentSymbol); }
  UnoColorType GetUnoColorType() const { return FromName<UnoColorType>(currentSymbol); }
  StoneType GetStoneType() const { return FromName<StoneType>(currentSymbol); }

  static const Members members;
};

}  // namespace veloria::models
