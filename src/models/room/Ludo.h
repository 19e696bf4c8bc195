#pragma once

#include "models/room/Cards.h"

namespace veloria::models::ludo {

using models::ToString;
using models::operator==;

VELORIA_ENUM(LudoSpecialCardType, std::uint8_t, None, OneElevenEnter, OneSeven, FourPlusMinus, ThirteenEnter, Swap,
             Joker)

struct Dice {
  std::int32_t value = 0;
  Text rolledBy = nullptr;
  // Counts how often the dice were rolled, so that the game notices a new roll with the same number.
  std::int32_t rollCounter = 0;
  bool isWaitingForRoll = false;

  static const Members members;
};

// A card of the Ludo variant that is played with cards. The game doesn't offer this variant, and only passes these
// cards on.
struct LudoCard {
  LudoSpecialCardType specialCardType = LudoSpecialCardType::None;
  std::int32_t value = 0;
  std::uint8_t index = 0;

  bool IsSpecialCard() const { return specialCardType != LudoSpecialCardType::None; }

  static const Members members;
};

// A player's request to move a piece that is on the board. Content of the network message "OnMoveNut".
struct MoveNut {
  Text movedAs;
  Text movedBy;
  Text nextPlayer;
  std::int32_t nutId = -1;
  std::int32_t targetPosition = -1;

  static const Members members;

  // Two moves are equal if the same piece goes to the same place, whoever has sent the move.
  friend bool operator==(const MoveNut& left, const MoveNut& right) {
    return left.targetPosition == right.targetPosition && left.nutId == right.nutId && left.movedAs == right.movedAs &&
           left.nextPlayer == right.nextPlayer;
  }
  std::int32_t GetHashCode() const { return HashOf(targetPosition, nutId, movedAs, nextPlayer); }
};

// One Ludo piece and its position. Also the content of the network message "OnEnterNut", with which a player brings a
// piece onto the board.
struct PlayerNut {
  std::int32_t id = 0;
  Text ownerId = nullptr;
  // The piece's position on the board; negative as long as it waits in its owner's yard.
  std::int32_t nutPlacePosition = 0;
  bool isKickOut = false;

  static const Members members;

  // Two records are equal if the same piece is at the same position.
  friend bool operator==(const PlayerNut& left, const PlayerNut& right) {
    return left.id == right.id && left.ownerId == right.ownerId && left.nutPlacePosition == right.nutPlacePosition;
  }
  std::int32_t GetHashCode() const { return HashOf(id, ownerId, nutPlacePosition); }
};

// The whole Ludo board. The server writes it into the room's property "room_dynamic_data".
struct RoomDynamicData {
  std::uint8_t round = 0;
  Text nextPlayerId;
  std::int32_t visitorsUniqueCounter = 0;
  List<LudoCard> shuffleStack;
  List<PlayerNut> playersNuts;
  List<PlayCard> playCards = nullptr;
  std::optional<Dice> dice = Dice();
  Text winnerPlayerId;
  // How many more turns each player may miss, by the player's id.
  Dictionary<std::string, std::int32_t> notPlayCounterRemaining;
  std::int32_t turnTimeCounter = 0;  // the number of turns since the start of the game
  TeamType winnerTeamType = TeamType::None;

  static const Members members;
};

}  // namespace veloria::models::ludo
