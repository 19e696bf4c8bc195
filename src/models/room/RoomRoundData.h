#pragma once

#include "models/room/FourStones.h"
#include "models/room/Shedding.h"
#include "models/room/Shelem.h"

namespace veloria::models {

// The state of the current deal at a card table. It lies in the room's property "room_round_data", and only the server
// writes it. A round is a deal, and a set is a trick.
struct RoomRoundData {
  std::uint8_t round = 0;
  Text currentSymbol;  // the name of a suit, color or stone, depending on the game; the getters below read it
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

  // The current symbol as the game names it. Each getter throws Error if its game has no such symbol.
  KhalType GetKhalType() const { return FromName<KhalType>(currentSymbol); }
  UnoColorType GetUnoColorType() const { return FromName<UnoColorType>(currentSymbol); }
  StoneType GetStoneType() const { return FromName<StoneType>(currentSymbol); }

  static const Members members;
};

}  // namespace veloria::models
