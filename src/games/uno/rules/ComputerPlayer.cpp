/*
 * Chooses moves for computer players without changing the game. AiMove looks at the phase first,
 * then at the hand, and calls AiPlayCard only when some card fits. The caller hands the resulting
 * move to the game.
 */
#include "games/uno/rules/ComputerPlayer.h"

namespace veloria::rules::uno {
namespace {

// Black cards are left out of the count because `held` has just four places, and Black, with the
// value 4, would fall outside it.
Color NameColor(const Game& game, int seat, Random& random) {
  if (!game.settings.online) return static_cast<Color>(random.Range(0, 4));
  std::array<int, 4> held{};
  for (const Card card : game.hands[seat]) {
    if (card.color != Color::Black) ++held[static_cast<std::size_t>(card.color)];
  }
  return static_cast<Color>(shedding::LongestSuit(held));
}

}  // namespace

Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes) {
  const bool anyIsClose = sizes[table.ShortestOther(seat, sizes)] < 4;
  const bool nextIsClose = sizes[table.NextSeat(seat)] < 4;
  // Gives each card a rank; the card with the lowest rank is played. Most special cards are saved until another player
  // has only a few cards left.
  constexpr int number = 4, special = 5;
  // Suppose the next player holds three cards: +4 then ranks 0 and a fitting number 4, so +4 is
  // played. If nobody has fewer than four cards, the number goes first, as +4 ranks 5. Among equal
  // ranks, the card that comes first in the hand wins.
  const auto rank = [&](Card card) {
    switch (card.value) {
      case plusFour:
        return nextIsClose ? 0 : special;
      case plusTwo:
        return anyIsClose ? 1 : special;
      case ban:
        return nextIsClose ? 2 : special;
      case switchTurn:
        return nextIsClose ? 3 : special;
      case changeColor:
        return special;
      default:
        return number;
    }
  };
  const Cards playable = LegalCards(hand, table.toMatch);
  return *std::ranges::min_element(playable, {}, rank);
}

Move AiMove(const Game& game, int seat, Random& random) {
  if (game.table.phase == Phase::ChooseSuit) return ChooseColor{NameColor(game, seat, random)};
  if (!game.CheckHand(seat)) return TakeCard{};
  return PlayCard{AiPlayCard(game.table, seat, game.hands[seat], game.CountHands())};
}

}  // namespace veloria::rules::uno
