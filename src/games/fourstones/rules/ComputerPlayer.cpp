#include "games/fourstones/rules/ComputerPlayer.h"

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
  for (const Cards& capture : GetPossibilities(card, table)) {
    best = std::max(best, std::optional(Weight(card) + CalculateCardScore(capture)));
  }
  return best;
}

// A computer player at an online table, who weighs what a card takes against what it leaves to the next player.
class RoomPlayer {
 public:
  // The next player holds four of the cards in `mayCome` or, if there are fewer, all of them.
  RoomPlayer(bool isLastSet, Cards mayCome) : isLastSet_(isLastSet), mayCome_(std::move(mayCome)) {}

  Move Choose(const Game& game) const {
    const Cards& cards = game.table.cards;
    if (game.table.phase != Phase::Choose) return PlayCard{ChooseCard(game.hands[game.table.turn], cards)};
    return TakeCards{ChooseCapture(cards.back(), Cards(cards.begin(), cards.end() - 1))};
  }

 private:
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
    for (const Card card : mayCome_) {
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

  const bool isLastSet_;  // in the last set an empty table brings no points
  const Cards mayCome_;
};

Cards UnseenBy(const Cards& hand, const Table& table) {
  Cards unseen = FullDeck();
  for (const Cards* seen : {&hand, &table.cards, &table.won[0].cards, &table.won[1].cards}) {
    std::erase_if(unseen, [&](Card card) { return std::ranges::find(*seen, card) != seen->end(); });
  }
  return unseen;
}

// How far a team is ahead when all have played their last cards. In this imagined game, each player knows what the next
// one holds.
int PlayOut(Game game, int team) {
  while (game.table.phase == Phase::Play || game.table.phase == Phase::Choose) {
    const int seat = game.table.turn;
    game.Apply(seat, RoomPlayer(true, game.hands[game.table.NextSeat(seat)]).Choose(game));
  }
  return game.table.points[team] - game.table.points[1 - team];
}

// Chooses a move in the last set, in which the others hold exactly the cards that this player hasn't seen: deals these
// as they may lie, and plays each move out.
Move ChooseInLastSet(Game game, int seat, Random& random) {
  const std::vector<Move> moves = game.LegalMoves(seat);
  if (moves.size() == 1) return moves.front();
  Cards unseen = UnseenBy(game.hands[seat], game.table);
  const int deals = game.table.seats == 2 ? 1 : 30;
  std::vector<int> sums(moves.size());
  for (int i = 0; i < deals; ++i) {
    random.Shuffle(unseen);
    auto next = unseen.begin();
    for (int other = 0; other < game.table.seats; ++other) {
      if (other != seat) {
        for (Card& card : game.hands[other]) card = *next++;
      }
    }
    for (std::size_t move = 0; move < moves.size(); ++move) {
      Game imagined = game;
      imagined.Apply(seat, moves[move]);
      sums[move] += PlayOut(std::move(imagined), TeamOf(seat));
    }
  }
  return moves[std::ranges::max_element(sums) - sums.begin()];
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
  for (Card card : hand) {
    if (const std::optional<int> score = BestScore(card, table); score > best) {
      best = score;
      chosen = card;
    }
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
  if (game.table.IsLastSet()) return ChooseInLastSet(game, seat, random);
  return RoomPlayer(false, UnseenBy(game.hands[seat], game.table)).Choose(game);
}

}  // namespace veloria::rules::fourstones
