#pragma once

#include "models/room/FourStones.h"
#include "models/room/Shedding.h"
#include "models/room/Shelem.h"

namespace veloria::models {

// The state of the present round at a card table. Stored in the room's property "room_round_data", which only the
// server writes. In the names of the fields, a "round" lasts from one deal to the next, and a "set" is a trick.
struct RoomRoundData {
  std::uint8_t round = 0;
  // The name of the suit or colour that counts now, such as the trump suit. In the game Four Stones the suits are
  // called stones. The functions below convert the name.
  Text currentSymbol;
  std::int32_t teamARoundScore = 0;
  std::int32_t teamBRoundScore = 0;
  std::int32_t teamASetScore = 0;
  std::int32_t teamBSetScore = 0;
  std::int32_t firstHakemIndex = 0;
  Text hakemPlayerId;
  List<PlayCard> playCards;
  List<PlayCard> removedCards;
  List<PlayCard> chosenCards;
  Text nextPlayerId;
  bool isChoosingCardStarted = false;
  bool isDuelStarted = false;
  std::int32_t visitorsUniqueCounter = 0;
  std::optional<SevenDevilsData> sevenDevilsData;
  std::optional<UnoData> unoData;
  std::optional<FourStoneData> fourStoneData;
  std::optional<ShelemData> shelemData = ShelemData();

  // One function for each kind of card game: tells which suit, Uno colour or stone (a suit of the game Four Stones)
  // counts now. Throws Error if the stored name is none of these.
  KhalType GetKhalType() const { return FromName<KhalType>(currentSymbol); }
  UnoColorType GetUnoColorType() const { return FromName<UnoColorType>(currentSymbol); }
  StoneType GetStoneType() const { return FromName<StoneType>(currentSymbol); }

  static const Members members;
};

}  // namespace veloria::models
