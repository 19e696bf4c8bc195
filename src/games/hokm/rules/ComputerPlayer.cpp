#include "games/hokm/rules/ComputerPlayer.h"

#include "base/Error.h"
#include "games/hokm/rules/MatchPlayer.h"
#include "games/rules/SensibleCards.h"
#include "games/rules/TrickPlayer.h"
#include "games/rules/TrickThinker.h"

namespace veloria::rules::hokm {
namespace {

// The trump that a computer player names in a room. Without trumps, high cards decide. So where the map allows that,
// they name a mode in which they hold more high cards than they would have trumps.
Trump TrumpInRoom(const Cards& hand, bool haveModes) {
  const Suit suit = BestSuit(hand, 20);
  Trump best = static_cast<Trump>(suit);
  if (!haveModes) return best;
  auto most = 4 * std::ranges::count(hand, suit, &Card::suit) + 3;
  for (const Trump mode : {Trump::Saras, Trump::Naras, Trump::ANaras, Trump::ASaras}) {
    int worth = 0;
    for (const Card card : hand) {
      const auto isHigher = [&](Card other) {
        return other.suit == card.suit && GetValue(other, mode) > GetValue(card, mode);
      };
      const auto unseen = ace - GetValue(card, mode) - std::ranges::count_if(hand, isHigher);
      worth += unseen == 0 ? 5 : unseen < 3 ? 4 : 0;
    }
    if (worth <= most) continue;
    most = worth;
    best = mode;
  }
  return best;
}

}  // namespace

Trump AiChooseTrump(const Cards& hand) {
  std::array<int, suitCount> counts{};
  for (Card card : hand) ++counts[static_cast<int>(card.suit)];
  int best = 0;
  for (int suit = 1; suit < suitCount; ++suit) {
    if (counts[suit] >= counts[best]) best = suit;
  }
  return static_cast<Trump>(best);
}

Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random) {
  return TrickPlayer(table, seat, hand, random).Choose();
}

Move AiMove(const Game& game, int seat, Random& random) {
  const Cards& hand = game.hands[seat];
  // How valuable a card is to a computer player in a duel, where cards are put away or chosen from pairs. Trumps are
  // the most valuable. Of the other cards, only those from the ten up are worth keeping.
  const auto worth = [&](Card card) { return card.value + (IsTrump(card, *game.table.trump) ? ace : 0); };
  switch (game.table.phase) {
    case Phase::Trump:
      return ChooseTrump{AiChooseTrump(hand)};
    case Phase::Remove:
      return RemoveCard{*std::ranges::min_element(hand, {}, worth)};
    case Phase::Choose: {
      const Cards offer = game.Offer(seat);
      return WantCard{worth(offer[0]) >= (offer.size() == 2 ? worth(offer[1]) : 10)};
    }
    case Phase::Play:
      return PlayCard{AiPlayCard(game.table, seat, hand, random)};
    default:
      throw Error("Hokm: nobody has to move");
  }
}

Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random) {
  if (game.table.phase == Phase::Trump && thinksAhead) {
    return ChooseTrump{TrumpInRoom(game.hands[seat], game.settings.haveModes && game.table.seats > 2)};
  }
  if (game.table.phase != Phase::Play) return AiMove(game, seat, random);
  const TrickView view(game.table, seat, game.hands[seat]);
  const Card habit = MatchPlayer(view.table, seat, view.hand, random).Choose();
  // Besides the points of the hand each trick counts a little, so that nobody gives up a lost hand.
  const auto worth = [hakem = game.table.hakem](const Taken& taken, int team) {
    const HandEnded hand = CalculateHandScore(taken.tricks, hakem);
    return (hand.team == team ? hand.points : -hand.points) + 0.1 * (taken.tricks[team] - taken.tricks[1 - team]);
  };
  const int deals = thinksAhead ? 200 : 0;
  return PlayCard{ThinkAhead(view, habit, {.tricksToWin = game.table.tricksToWin, .worth = worth}, deals, random)};
}

std::vector<Move> CarelessMoves(const Game& game, int seat) {
  const Cards& hand = game.hands[seat];
  if (game.table.phase == Phase::Trump) return {ChooseTrump{AiChooseTrump(hand)}};
  if (game.table.phase != Phase::Play) return game.LegalMoves(seat);
  return SensiblePlays<Move>({game.table, seat, hand}, TrickStakes().pointsOf);
}

}  // namespace veloria::rules::hokm
