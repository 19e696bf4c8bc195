#pragma once

#include "models/json/Hash.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

// The value that means "no card", "no trick" or "no round" in the numeric fields of card records.
inline constexpr std::uint8_t noIndex = 255;

// A card that was played, put away or chosen. Also the content of the network message "OnPlayCard".
struct PlayCard {
  Text playedAs;  // the id of the player from whose hand this card was played, put away or chosen
  // Who has chosen the card: null if the owner of the hand has played it themselves, and the room's id if the server
  // has played for them.
  Text playedBy;
  Text nextPlayer;
  std::uint8_t cardIndex = noIndex;
  std::uint8_t setIndex = noIndex;
  std::uint8_t roundIndex = noIndex;

  static const Members members;

  // Two values are equal if they mean the same card of the same trick and deal, whoever played it.
  friend bool operator==(const PlayCard& left, const PlayCard& right) {
    return left.cardIndex == right.cardIndex && left.setIndex == right.setIndex && left.roundIndex == right.roundIndex;
  }
  std::int32_t GetHashCode() const { return HashOf(cardIndex, setIndex, roundIndex); }
};

// The player whom another player has chosen to receive a card. Also the content of the network message "OnPassCard".
struct PassCard {
  Text fromPlayer;
  Text targetPlayer;
  std::uint8_t cardIndex = noIndex;

  std::int32_t GetHashCode() const { return HashOf(cardIndex); }

  static const Members members;
};

// A card with its suit, its value, and its number in the deck.
struct HokmCardData {
  KhalType khal = KhalType::None;
  std::uint8_t value = 0;  // the card's value, from 2 to 14; an ace is 14
  std::uint8_t index = 0;

  static const Members members;
};

// The cards in one player's hand. Each is stored as its position in the unshuffled deck.
struct PlayerHandData {
  Text playerId = nullptr;
  List<std::uint8_t> hand;

  static const Members members;
};

// A shuffled deck that was prepared for one round.
struct ShuffledCard {
  std::uint8_t round = 0;
  List<std::uint8_t> cardsIndex = nullptr;
  std::int32_t chance = 0;  // the chance that this prepared deck is used for its round, in percent

  static const Members members;
};

}  // namespace veloria::models
