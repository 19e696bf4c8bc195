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

// A computer player at an online table, who weighs what a card takes against what it leaves to the next player.
class RoomPlayer {
 public:
  RoomPlayer(const Table& table, const Cards& hand) : isLastSet_(table.IsLastSet()), unseen_(FullDeck()) {
    for (const Cards* seen : {&hand, &table.cards, &table.won[0].cards, &table.won[1].cards})
      std::erase_if(unseen_, [&](Card card) { return std::ranges::find(*seen, card) != seen->end(); });
  }

  Card ChooseCard(const Cards& hand, const Cards& table) const {
    return *std::ranges::max_element(hand, {},
                                     [&](Card card) { return Judge(card, ChooseCapture(card, table), table); });
  }

  // The best cards that a card can take from the table; none if it can't take any.
  Cards ChooseCapture(Card played, const Cards& table) const {
    const std::vector<Cards> captures = GetPossibilities(played, table);
    const auto judge = [&](const Cards& taken) { return Judge(played, taken, table); };
    return captures.empty() ? Cards() : *std::ranges::max_element(captures, {}, judge);
  }

 private:
  // How good it is to play a card and take these cards with it.
  double Judge(Card played, const Cards& taken, const Cards& table) const {
    Cards left = table;
    std::erase_if(left, [&](Card card) { return std::ranges::find(taken, card) != taken.end(); });
    if (taken.empty()) left.push_back(played);
    // A Jack takes nearly everything, so it is kept until much lies on the table, and never thrown away.
    const double jackCost = played.value != jack ? 0 : taken.empty() ? 10 : 4;
    return Gain(played, taken, table) - jackCost - NextGain(left);
  }

  // What a capture brings: the points of the cards, something for each Ruby, since a team needs seven of them, and the
  // points for an empty table.
  double Gain(Card played, const Cards& taken, const Cards& table) const {
    const auto worth = [](Card card) { return CalculateScore({{card}}) + (StoneOf(card) == Stone::Ruby ? 1.5 : 0); };
    if (taken.empty()) return 0;
    double gain = worth(played);
    for (const Card card : taken) gain += worth(card);
    const bool isSoor = taken.size() == table.size() && played.value != jack && !isLastSet_;
    return gain + (isSoor ? 5 : 0);
  }

  // What the next player can be expected to take with the best of four cards.
  double NextGain(const Cards& table) const {
    std::vector<double> gains;
    for (const Card card : unseen_) {
      double best = 0;
      for (const Cards& taken : GetPossibilities(card, table)) best = std::max(best, Gain(card, taken, table));
      gains.push_back(best);
    }
    std::ranges::sort(gains, std::greater());
    double expected = 0, noneBetter = 1;  // the chance that the next player has none of the better cards
    for (double left = static_cast<double>(gains.size()); const double gain : gains) {
      const double has = std::min(1.0, 4 / left--);
      expected += noneBetter * has * gain;
      noneBetter *= 1 - has;
    }
    return expected;
  }

  const bool isLastSet_;
  Cards unseen_;  // the cards that the others may hold
};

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

Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random) {
  if (!thinksAhead) return AiMove(game, seat, random);
  const Cards &hand = game.hands[seat], &cards = game.table.cards;
  const RoomPlayer player(game.table, hand);
  if (game.table.phase != Phase::Choose) return PlayCard{player.ChooseCard(hand, cards)};
  return TakeCards{player.ChooseCapture(cards.back(), Cards(cards.begin(), cards.end() - 1))};
}

}  // namespace veloria::rules::fourstones
