#pragma once

#include <optional>
#include <string_view>

#include "games/rules/Card.h"

// How the records of an online table name cards that lie face down. Everybody in the room reads the same records, so a
// number from 52 on stands there for such a card. A room property of its own tells each player the cards that they may
// see: one letter for each number in turn, and a point for every other card.
namespace veloria::records {

inline constexpr const char* coveredCards = "room_covered_cards";
inline constexpr int firstCovered = rules::deckSize;
inline constexpr char unseenCard = '.';

// A to Z stand for the first 26 cards of the unshuffled deck, a to z for the others.
constexpr char LetterOf(int card) { return static_cast<char>(card < 26 ? 'A' + card : 'a' + card - 26); }
constexpr int CardOfLetter(char letter) { return letter < 'a' ? letter - 'A' : letter - 'a' + 26; }

// Finds out for which card a number stands. Nothing if it is a covered card that the player may not see.
constexpr std::optional<int> SeenCard(std::string_view seen, int number) {
  if (number < firstCovered) return number;
  const auto place = static_cast<std::size_t>(number - firstCovered);
  if (place >= seen.size() || seen[place] == unseenCard) return std::nullopt;
  return CardOfLetter(seen[place]);
}

}  // namespace veloria::records
