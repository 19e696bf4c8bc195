#include "games/sevendevils/rules/ComputerPlayer.h"

namespace veloria::rules::sevendevils {
namespace {

// Chooses who must draw a card when a computer player has played a 2: the player with the shortest hand. If several
// hands are equally short, offline games choose the lowest seat. In online rooms that would always be the person who
// came first, so there it is the next of these players in turn.
int ChooseTarget(const Game& game, int seat) {
  const Table& table = game.table;
  const HandSizes sizes = game.CountHands();
  const int lowest = table.ShortestOther(seat, sizes);
  if (!game.settings.online) return lowest;
  int next = table.NextSeat(seat);
  while (sizes[next] > sizes[lowest]) next = table.NextSeat(next);
  return next;
}

// Chooses the suit to follow after a Jack: any suit in offline games, and in rooms the one of which the computer player
// holds most.
Suit ChooseSuit(const Game& game, int seat, Random& random) {
  if (!game.settings.online) return static_cast<Suit>(random.Range(0, suitCount));
  std::array<int, suitCount> held{};
  for (const Card card : game.hands[seat]) ++held[static_cast<std::size_t>(card.suit)];
  return static_cast<Suit>(shedding::LongestSuit(held));
}

}  // namespace

Card AiPlayCard(const Table& table, int seat, const Cards& hand, const HandSizes& sizes) {
  const bool anyIsClose = sizes[table.ShortestOther(seat, sizes)] < 4;
  const bool nextIsClose = sizes[table.NextSeat(seat)] < 4;
  const auto canFollow = [&](Card eight) {
    return std::ranges::any_of(hand, [&](Card c) { return c.suit == eight.suit && c.value != eight.value; });
  };
  // Gives each card a rank; the card with the lowest rank is played. Special cards have higher ranks than plain ones,
  // so that they are saved for the right moment.
  constexpr int plain = 5, special = 6;
  const auto rank = [&](Card card) {
    switch (card.value) {
      case 2:
        return anyIsClose ? 0 : special;
      case 8:
        return canFollow(card) ? 1 : special;
      case 7:
        return anyIsClose ? 2 : special;
      case ace:
        return nextIsClose ? 3 : special;
      case 10:
        return nextIsClose ? 4 : special;
      case jack:
        return special;
      default:
        return plain;
    }
  };
  const Cards playable = LegalCards(hand, table.toMatch);
  return *std::ranges::min_element(playable, {}, rank);
}

Move AiMove(const Game& game, int seat, Random& random) {
  const Table& table = game.table;
  if (table.phase == Phase::ChoosePlayer) return ChoosePlayer{ChooseTarget(game, seat)};
  if (table.phase == Phase::ChooseSuit) return ChooseHokm{ChooseSuit(game, seat, random)};
  if (!game.CheckHand(seat)) return TakeCard{};
  return PlayCard{AiPlayCard(table, seat, game.hands[seat], game.CountHands())};
}

Move AiMove(const OldGame& game, int seat) {
  if (game.table.phase == Phase::ChoosePlayer) return ChoosePlayer{game.table.ShortestOther(seat, game.CountHands())};
  if (game.table.phase != Phase::ChooseSuit) return game.LegalMoves(seat).at(0);
  return ChooseHokm{static_cast<Suit>(shedding::LongestSuit(game.held[seat]))};
}

}  // namespace veloria::rules::sevendevils
