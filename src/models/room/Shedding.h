#pragma once

#include "models/room/Cards.h"

// The state of a round in the games Zeviz Izevad and Uno, which a player wins by getting rid of all their cards.
namespace veloria::models {

VELORIA_ENUM(UnoSpecialCardType, std::uint8_t, None, ChangeDirection, ChangeColor, TakeTwoCard,
             TakeFourCardAndChangeColor, Block)

VELORIA_ENUM(TurnDirectionType, std::uint8_t, None, Clockwise, UnClockwise)

VELORIA_ENUM(CustomBehaviourType, std::uint8_t, None, PenaltyCards, PassCard, BonusCard, ChangeHokm, IgnoreNextPlayer,
             ChangeTurnType)

struct UnoCardData {
  UnoColorType colorType = UnoColorType::None;
  UnoSpecialCardType specialCardType = UnoSpecialCardType::None;
  std::uint8_t value = 0;
  std::uint8_t index = 0;

  bool IsSpecialCard() const { return specialCardType != UnoSpecialCardType::None; }

  static const Members members;
};

// The effect of a special card that was played, such as a skipped turn or cards that a player must draw. Stored until
// the effect is over.
struct CustomBehaviourData {
  CustomBehaviourType customBehaviourType = CustomBehaviourType::None;
  Text targetPlayerId = nullptr;
  List<HokmCardData> behaviourHokmCards = nullptr;
  List<UnoCardData> behaviourUnoCards = nullptr;
  bool waitingToChangeColor = false;

  static const Members members;
};

// The state of a round of Zeviz Izevad or Uno, which differ in the type of their cards. `playersData` keeps its order
// during the whole game.
template <typename Card>
struct SheddingData {
  TurnDirectionType turnDirectionType = TurnDirectionType::None;
  List<PlayerHandData> playersData;
  std::optional<Card> firstCard;
  std::optional<CustomBehaviourData> behaviourData;
  List<Card> shuffleStack;
  Text winnerPlayerId = nullptr;

  static const Members members;
};

using SevenDevilsData = SheddingData<HokmCardData>;
using UnoData = SheddingData<UnoCardData>;

template <>
const Members SevenDevilsData::members;
template <>
const Members UnoData::members;

}  // namespace veloria::models
