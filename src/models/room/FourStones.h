#pragma once

#include <span>

#include "models/room/Cards.h"

namespace veloria::models {

// The kinds of cards that count differently in the score of the game Four Stones, whose suits are called stones. `Two`
// is only the 2 of Ruby, and `Ten` only the 10 of Emerald.
VELORIA_ENUM(FourStoneSpecialCardType, std::uint8_t, None, Normal, Picture, Jack, A, Two, Ten)

struct FourStoneCard {
  StoneType stoneType = StoneType::None;
  FourStoneSpecialCardType specialCardType = FourStoneSpecialCardType::None;
  std::uint8_t value = 0;
  std::uint8_t index = 0;

  bool IsSpecialCard() const { return specialCardType > FourStoneSpecialCardType::Normal; }

  static const Members members;
};

// A card that was laid on the table. Also the content of the network message "OnPlayCard" in the game Four Stones.
struct FourStonePlayCard {
  Text playedAs;  // the id of the player who has laid the card; empty for a card that was dealt to the table
  Text playedBy;
  Text nextPlayer;
  std::uint8_t cardIndex = noIndex;
  std::uint8_t setIndex = noIndex;

  // Finds this card in the deck. In the deck an ace has the value 14, though it counts one when values are added up.
  // Throws Error if the deck has no such card.
  FourStoneCard ToFourStoneCard(std::span<const FourStoneCard> deck) const;

  static const Members members;
};

// The cards on the table that a player wants to take. Content of the network message "OnCheckCards".
struct FourStoneCheckCardsData {
  Text senderPlayerId = nullptr;
  List<FourStoneCard> cardsData;

  static const Members members;
};

// The cards that one team has taken in the round.
struct FourStoneScoreData {
  std::int32_t totalScores = 0;
  std::int32_t clearTableCount = 0;
  List<FourStoneCard> aCards;
  List<FourStoneCard> jackCards;
  List<FourStoneCard> rubyCards;
  bool haveTwo = false;
  bool haveTen = false;

  static const Members members;
};

struct FourStoneData {
  List<PlayerHandData> playersData;
  List<FourStoneCard> shuffleStack;  // the undealt cards; the last one in the list is dealt next
  List<FourStonePlayCard> tableCards;
  List<FourStonePlayCard> playCards;
  Dictionary<TeamType, FourStoneScoreData> fourStoneRoundScores = nullptr;
  // The scores of both teams; null in online games until the game ends.
  Dictionary<TeamType, std::int32_t> fourStoneGameScores = nullptr;
  bool showRoundResult = false;
  bool isLastSet = false;

  static const Members members;
};

}  // namespace veloria::models
