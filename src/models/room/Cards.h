#pragma once

#include "models/json/Hash.h"
#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

// Stands for "no card", "no trick" or "no deal" in the byte members of card records.
inline constexpr std::uint8_t noIndex = 255;

// A played, removed or chosen card; also the payload of "OnPlayCard".
struct PlayCard {
  Text playedAs;  // The player whose hand the card is from.
  Text playedBy;  // Null when that player played it; the room's identifier when the server did.
  Text nextPlayer;
  std::uint8_t cardIndex = noIndex;
  std::uint8_t setIndex = noIndex;
  std::uint8_t roundIndex = noIndex;

  static const Members members;

  // The same card of the same trick and deal, whoever played it.
  friend bool operator==(const PlayCard& left, const PlayCard& right) {
    return left.cardIndex == right.cardIndex && left.setIndex == right.setIndex && left.roundIndex == right.roundIndex;
  }
  std::int32_t GetHashCode() const { return HashOf(cardIndex, setIndex, roundIndex); }
};

// The choice of a player after a pass-card effect; payload of "OnPassCard".
struct PassCard {
  Text fromPlayer;
  Text targetPlayer;
  std::uint8_t cardIndex = noIndex;

  std::int32_t GetHashCode() const { return HashOf(cardIndex); }

  static const Members members;
};

// A card with its own description.
struct HokmCardData {
  KhalType khal = KhalType::None;
  std::uint8_t value = 0;  // 2 to 14, the ace being 14.
  std::uint8_t index = 0;

  static const Members members;
};

// The deck indexes in one player's hand.
struct PlayerHandData {
  Text playerId = nullptr;
  List<std::uint8_t> hand;

  static const Members members;
};

// A prepared deal of a table: the deck in dealing order.
struct ShuffledCard {
  std::uint8_t round = 0;
  List<std::uint8_t> cardsIndex = nullptr;
  std::int32_t chance = 0;  // Weight of the deal in percent.

  static const Members members;
};

}  // namespace veloria::models
