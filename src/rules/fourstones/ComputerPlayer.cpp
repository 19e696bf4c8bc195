#include "rules/fourstones/ComputerPlayer.h"

#include <algorithm>

namespace veloria::rules::fourstones {
namespace {

int Weight(Card card) {
  constexpr int weights[] = {0, 0, 1, 3, 3, 4, 6};  // how valuable a card of each `Kind` is to a computer player
  return weights[static_cast<int>(KindOf(card))] + (StoneOf(card) == Stone::Ruby ? 2 : 0);
}

// How valuable the best cards are that this card can take from the table. Returns nothing if it can't take any.
std::optional<int> BestScore(Card card, const Cards& table) {
  std::optional<int> best;
  for (const Cards& capture : GetPossibilities(card, table))
    best = std::max(best, std::optional(Weight(card) + CalculateCardScore(capture)));
  return best;
}

}  // namespace

int CalculateCardScore(const Cards& cards) {
  int score = 0;
  for (Card card : cards) score += Weight(card);
  return score;
}

Card GetLowScoreCard(const Cards& hand, Random& random) {
  const auto rank = [](Card card) {
    const Kind kind = KindOf(card);
    if (kind == Kind::Two || kind == Kind::Ten) return 4;
    if (kind == Kind::A || kind == Kind::Jack) return 3;
    if (StoneOf(card) != Stone::Ruby) return 0;
    return kind == Kind::Picture ? 1 : 2;
  };
  const Card lowest = *std::ranges::min_element(hand, {}, rank);
  return rank(lowest) < 4 ? lowest : hand[random.Range(0, static_cast<int>(hand.size()))];
}

Card AiPlayCard(const Cards& table, const Cards& hand, Random& random) {
  std::optional<int> best;
  Card chosen;
  for (Card card : hand)
    if (const std::optional<int> score = BestScore(card, table); score > best) {
      best = score;
      chosen = card;
    }
  return best ? chosen : GetLowScoreCard(hand, random);
}

Move AiMove(const Game& game, int seat, Random& random) {
  const Cards& cards = game.table.cards;
  if (game.table.phase != Phase::Choose) return PlayCard{AiPlayCard(cards, game.hands[seat], random)};
  return TakeCards{GetPossibilities(cards.back(), Cards(cards.begin(), cards.end() - 1)).front()};
}

}  // namespace veloria::rules::fourstones
