#include "games/rules/TrickThinker.h"

#include <span>

#include "games/rules/HiddenCards.h"
#include "games/rules/SensibleCards.h"

namespace veloria::rules {
namespace {

// A card that may be played, and how much better than the first such card it was in the same deals.
struct Candidate {
  Card card;
  int place;
  double sum = 0, squares = 0;

  void Add(double gain) {
    sum += gain;
    squares += gain * gain;
  }
  bool IsClearlyBetter(int deals) const {
    constexpr double standardErrors = 1.5;
    const double mean = sum / deals;
    // When all deals agree, rounding could make the variance slightly negative, and its root would be no number.
    const double variance = std::max(0.0, squares / deals - mean * mean);
    return mean > standardErrors * std::sqrt(variance / deals);
  }
};

class Thought {
 public:
  Thought(const TrickView& view, const TrickStakes& stakes)
      : view_(view),
        stakes_(stakes),
        trump_(*view.table.trump),
        deck_(trump_, stakes.pointsOf),
        start_(deck_, view.table.seats, view.table.trick.empty() ? view.seat : view.table.trick.front().seat) {
    start_.taken.tricks = view.table.tricks;
    for (const Play& play : view.table.played) start_.unplayed &= ~BitAt(PlaceOf(play.card, trump_));
    for (const Play& play : view.table.trick) start_.Lay(PlaceOf(play.card, trump_));
    start_.hands[view.seat] = BitsOf(view.hand, trump_);
  }

  // The sensible cards, beginning with the habit or, if it isn't among them, with the lowest card. If nobody else can
  // hold a card between two of them, one stands for both: the higher one when this player leads, so that their partner
  // can tell that the card wins.
  std::vector<Candidate> Candidates(Card habit) const {
    Cards cards = SensibleCards(view_, stakes_.pointsOf);
    std::ranges::sort(cards, {}, [&](Card card) {
      return std::tuple(card != habit, IsTrump(card, trump_), view_.table.Value(card));
    });
    // With few cards left, thoughts find nearly the best card, so they may try all. What is sensible as a rule would
    // hide some of the best ones, such as a five that is lost to save a King.
    if (isNearEnd_) {
      for (const Card card : LegalCards(view_.hand, view_.table.trick)) {
        if (std::ranges::find(cards, card) == cards.end()) cards.push_back(card);
      }
    }
    std::vector<Candidate> candidates;
    for (const Card card : cards) {
      const int place = PlaceOf(card, trump_);
      const auto twin =
          std::ranges::find_if(candidates, [&](const Candidate& other) { return AreTwins(place, other.place); });
      if (twin == candidates.end()) {
        candidates.push_back({card, place});
      } else if (view_.table.trick.empty() && place > twin->place) {
        *twin = {card, place};
      }
    }
    return candidates;
  }

  // What the hand is worth to the player if they now play this card and the others hold these hands.
  double Try(int place, const std::array<CardBits, 4>& others) const {
    QuickHand hand = start_;
    for (int seat = 0; seat < view_.table.seats; ++seat) hand.hands[seat] |= others[seat];
    const int team = TeamOf(view_.seat), theirTricks = hand.taken.tricks[1 - team];
    hand.Lay(place);
    hand.FinishTrick();
    const bool losesGift = deck_.gifts & BitAt(place) && hand.taken.tricks[1 - team] > theirTricks;
    hand.PlayOut(stakes_.tricksToWin);
    return stakes_.worth(hand.taken, team) - (losesGift && !isNearEnd_ ? stakes_.lostGift : 0);
  }

 private:
  bool AreTwins(int a, int b) const {
    const CardBits others = start_.unplayed & ~start_.hands[view_.seat];
    return a / 16 == b / 16 && deck_.points[a] == deck_.points[b] && Above(others, a) == Above(others, b);
  }

  const TrickView& view_;
  const TrickStakes& stakes_;
  const Trump trump_;
  const DeckBits deck_;
  const bool isNearEnd_ = view_.hand.size() <= 5;
  QuickHand start_;
};

}  // namespace

Card ThinkAhead(const TrickView& view, Card habit, const TrickStakes& stakes, int deals, Random& random) {
  // Partners expect that an Ace that wins is played at once.
  if (view.IsSafeAce(habit)) return habit;

  const Thought thought(view, stakes);
  std::vector<Candidate> candidates = thought.Candidates(habit);
  const Candidate* best = &candidates.front();
  if (candidates.size() == 1) return best->card;
  const std::span others = std::span(candidates).subspan(1);
  const HiddenCards hidden(view);
  for (int i = 0; i < deals; ++i) {
    const std::array<CardBits, 4> hands = hidden.Deal(random);
    const double usual = thought.Try(best->place, hands);
    for (Candidate& other : others) other.Add(thought.Try(other.place, hands) - usual);
  }
  for (const Candidate& other : others) {
    if (other.sum > best->sum && other.IsClearlyBetter(deals)) best = &other;
  }
  return best->card;
}

}  // namespace veloria::rules
