#include "games/shelem/rules/ComputerPlayer.h"

#include "base/Error.h"
#include "games/rules/SensibleCards.h"
#include "games/rules/TrickPlayer.h"
#include "games/rules/TrickThinker.h"

namespace veloria::rules::shelem {
namespace {

std::optional<Card> FindValue(const Cards& cards, int value) {
  const auto found = std::ranges::find(cards, value, &Card::value);
  return found == cards.end() ? std::nullopt : std::optional(*found);
}

// A computer player of Shelem. It plays as at Hokm, but tries to put cards that bring points, such as tens, only into
// tricks that its own team wins.
class PointPlayer : public TrickPlayer {
 public:
  using TrickPlayer::TrickPlayer;

 protected:
  Card Shed(const Cards& cards) const override {
    for (Card card : cards) {
      if (CalculateCardScore(card) == 0) return card;
    }
    return cards.front();
  }

  Card Feed(const Cards& cards) const override {
    if (const auto ten = FindValue(cards, 10)) return *ten;
    return FindValue(cards, 5).value_or(cards.front());
  }

  // Plays the highest card that is no ten, because a ten brings points and could be lost with the trick.
  Card Strike(const Cards& cards) const override {
    for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
      if (card->value != 10) return *card;
    }
    return cards.back();
  }

  Card SpareHonour(const Cards& cards) const override { return AcePlayed(LedSuit()) ? Second(cards) : Strike(cards); }
};

// The highest bid that a computer player risks with this hand. Length counts most, since the longest suit becomes the
// trump. These weights won most of thousands of games; nearly four in five of such bids succeed.
int HighestBid(const Cards& hand, bool isTimid) {
  std::array<int, suitCount> lengths{};
  int aces = 0, kings = 0;
  for (const Card card : hand) {
    ++lengths[static_cast<std::size_t>(card.suit)];
    aces += card.value == ace;
    kings += card.value == king;
  }
  const int longest = *std::ranges::max_element(lengths);
  return isTimid ? 100 + 2 * longest + 5 * aces + 2 * kings : 30 + 15 * longest + 10 * aces + 5 * kings;
}

// The trump that a computer player names in a room. A long suit of low cards is better there than a short one of high
// cards.
Suit TrumpInRoom(const Cards& hand) { return BestSuit(hand, 10); }

// Chooses the first card that the hakem, the player with the highest bid, leads. Its suit becomes the trump.
Card FirstLead(const Cards& hand, Suit suit) {
  std::optional<Card> lowest;
  for (Card card : hand) {
    if (card == Card{suit, ace}) return card;
    if (card.suit == suit && CalculateCardScore(card) == 0 && (!lowest || card < *lowest)) lowest = card;
  }
  return lowest.value_or(hand.back());
}

// The card that the hakem, the player with the highest bid, puts away next in a room. The future trump stays, and so do
// Aces and the Kings behind them. Of the other suits the shortest goes first, so that the hakem can soon play trumps on
// it.
Card RemoveInRoom(const Cards& hand) {
  const Suit trump = TrumpInRoom(hand);
  const auto wins = [&](Card card) {
    const bool hasAce = std::ranges::find(hand, Card{card.suit, ace}) != hand.end();
    return card.value == ace || (card.value == king && hasAce);
  };
  std::array<int, suitCount> lengths{};
  for (const Card card : hand) ++lengths[static_cast<int>(card.suit)];
  // These are the reasons to keep a card; the first weighs most.
  return *std::ranges::min_element(hand, {}, [&](Card card) {
    return std::tuple(card.suit == trump, wins(card), lengths[static_cast<int>(card.suit)], -CalculateCardScore(card),
                      card.value);
  });
}

Card CardInRoom(const Game& game, int seat, bool thinksAhead, Random& random) {
  const Table& table = game.table;
  if (!table.trump) return FirstLead(game.hands[seat], TrumpInRoom(game.hands[seat]));
  const TrickView view(table, seat, game.hands[seat]);
  const auto safeAce = std::ranges::find_if(view.hand, [&](Card card) { return view.IsSafeAce(card); });
  if (table.trick.empty() && safeAce != view.hand.end()) return *safeAce;

  const auto worth = [&](const Taken& taken, int team) {
    std::array<int, 2> points = table.roundScores;
    for (const int each : {0, 1}) points[each] += taken.points[each] + 5 * (taken.tricks[each] - table.tricks[each]);
    const HandEnded hand = CalculateHandScore(points, *table.hakem, table.bid, game.settings.haveYasa);
    return hand.results[team] - hand.results[1 - team];
  };
  const Card habit = AiPlayCard(view.table, seat, view.hand, random);
  // With habit alone, computer players would lose most games even to newcomers. Three deals make them equal opponents.
  const int deals = thinksAhead ? 200 : 3;
  return ThinkAhead(view, habit, {.pointsOf = CalculateCardScore, .worth = worth, .lostGift = 30}, deals, random);
}

}  // namespace

Obligate ObligateByAi(const Table& table, int seat, Random& random) {
  const bool onlyPartnersLeft = table.passed[(seat + 1) % 4] && table.passed[(seat + 3) % 4];
  const int needed = std::max(100, table.bid + 5);
  if (needed > 110 || (onlyPartnersLeft && !table.passed[table.FindFriend(seat)])) return {0};
  return {100 + 5 * random.Range(0, 3) >= needed ? needed : 0};
}

Obligate ObligateByHand(const Table& table, int seat, const Cards& hand, bool isTimid) {
  // Nobody calls Shelem, since all points count 165 whatever was bid.
  const int limit = std::min(HighestBid(hand, isTimid) / 5 * 5, 160);
  if (table.bid == 0) return {limit < 100 ? 0 : std::max(limit - 20, 100)};
  // Finds out whether the highest bid so far is the partner's: it belongs to the last player before this seat who has
  // not passed.
  const bool isPartners = table.passed[(seat + 3) % 4] && !table.passed[table.FindFriend(seat)];
  return {limit >= table.bid + (isPartners ? 20 : 5) ? table.bid + 5 : 0};
}

Card GetBestRemoveCard(const Cards& hand) {
  if (const auto ten = FindValue(hand, 10)) return *ten;
  return FindValue(hand, 5).value_or(*std::ranges::min_element(hand, {}, &Card::value));
}

Suit FindMaxValueKhal(const Cards& hand) { return BestSuit(hand, 0); }

Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random) {
  return table.trump ? PointPlayer(table, seat, hand, random).Choose() : FirstLead(hand, FindMaxValueKhal(hand));
}

Move AiMove(const Game& game, int seat, Random& random) {
  const Cards& hand = game.hands[seat];
  switch (game.table.phase) {
    case Phase::Obligation:
      return ObligateByAi(game.table, seat, random);
    case Phase::SelectFourCard:
      return RemoveCard{GetBestRemoveCard(hand)};
    case Phase::PlayCard:
      return PlayCard{AiPlayCard(game.table, seat, hand, random)};
    default:
      throw Error("Shelem: nobody has to move");
  }
}

Move MoveInRoom(const Game& game, int seat, bool thinksAhead, Random& random) {
  switch (game.table.phase) {
    case Phase::Obligation:
      return ObligateByHand(game.table, seat, game.hands[seat], !thinksAhead);
    case Phase::SelectFourCard:
      return RemoveCard{RemoveInRoom(game.hands[seat])};
    default:
      return PlayCard{CardInRoom(game, seat, thinksAhead, random)};
  }
}

std::vector<Move> CarelessMoves(const Game& game, int seat) {
  const Cards& hand = game.hands[seat];
  if (game.table.phase == Phase::Obligation) return {ObligateByHand(game.table, seat, hand, true)};
  if (game.table.phase == Phase::SelectFourCard) return {RemoveCard{RemoveInRoom(hand)}};
  if (!game.table.trump) return {PlayCard{FirstLead(hand, TrumpInRoom(hand))}};
  return SensiblePlays<Move>({game.table, seat, hand}, CalculateCardScore);
}

}  // namespace veloria::rules::shelem
