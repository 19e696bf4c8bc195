/*
 * Runs the game as a state machine over `table.phase` and reports what happens as a list of
 * events. `Deal` fills the hands, lays the open cards and starts play; `Apply` then checks a move
 * against `LegalMoves` and passes it to `Do`. A card with several captures waits in `Choose` for
 * `TakeCards` or `ForgoChoice`. Finished turns meet in `EndTurn`, which deals the next set or ends
 * the round, after which `Deal` is due again or the game is over.
 */
#include "games/fourstones/rules/Game.h"

#include <algorithm>
#include <span>

#include "base/Error.h"
#include "games/rules/Shuffle.h"

namespace veloria::rules::fourstones {
namespace {

// Also the number of open cards. Two players use 6 sets of 8 cards and four use 3 sets of 16, so
// with the 4 open cards a deck of 52 comes out even.
constexpr std::size_t handSize = 4;

// Takes four cards from the back, the last one first: a stock ending in a, b, c, d gives d, c, b,
// a. The stock must hold at least four.
Cards Draw(Cards& stock) {
  Cards cards(stock.rbegin(), stock.rbegin() + handSize);
  stock.resize(stock.size() - handSize);
  return cards;
}

// Swaps a card that may not lie open on the table at the start of a round with the first undealt card, from the bottom,
// that may.
void Exchange(Cards& stock, Card& card, auto fits) { std::swap(card, *std::ranges::find_if(stock, fits)); }

}  // namespace

// Rubies are counted apart from the kinds, so the 2 of Ruby brings its own 2 points and also
// counts towards the seven. One Soor and seven Rubies, with the 2 but no Ace or Jack among them,
// give 5 + 2 + 7 = 14.
int CalculateScore(const Won& won) {
  int score = 5 * won.soors, rubies = 0;
  for (Card card : won.cards) {
    const Kind kind = KindOf(card);
    if (kind == Kind::A || kind == Kind::Jack) score += 1;
    if (kind == Kind::Two) score += 2;
    if (kind == Kind::Ten) score += 3;
    if (StoneOf(card) == Stone::Ruby) ++rubies;
  }
  return score + (rubies >= 7 ? 7 : 0);
}

Game::Game(Settings settings, int hakem) : settings(settings) {
  if (settings.seats != 2 && settings.seats != 4) throw Error("Four Stones: two or four can play");
  // `Table` has its own copy because `NextSeat` and `IsLastSet` depend on it.
  table.seats = settings.seats;
  table.hakem = table.turn = hakem;
}

Cards Game::NewDeck(Random& random) const {
  Cards deck;
  deck.reserve(deckSize);
  for (int index : FillShuffleDeck(settings.minCap, settings.maxCap, random)) deck.push_back(Card::At(index));
  return deck;
}

Events Game::Deal(Cards deck) {
  if (table.phase != Phase::Deal || deck.size() != deckSize) throw Error("Four Stones: no deal now, or no whole deck");
  stock = std::move(deck);
  table.won = {};
  Events events;
  DealHands(events);
  LayTable(events);
  table.phase = Phase::Play;
  return events;
}

void Game::DealHands(Events& events) {
  events.push_back(SetStarted{table.set, table.IsLastSet()});
  for (int seat = 0; seat < table.seats; ++seat) hands[seat] = Draw(stock);
  for (int i = 0, seat = table.hakem; i < table.seats; ++i, seat = table.NextSeat(seat)) {
    events.push_back(CardsDealt{seat, hands[seat]});
  }
  table.turn = table.hakem;
}

// Lays four open cards on the table, without a Jack and without too many pictures of one kind.
void Game::LayTable(Events& events) {
  // These are the cards that `Draw` takes next. Exchanges stay within the stock, so no card is
  // lost or doubled and the hands dealt before are untouched.
  const std::span<Card> next(stock.end() - handSize, stock.end());
  for (Card& card : next) {
    if (card.value == jack) Exchange(stock, card, [](Card other) { return other.value != jack; });
  }
  for (int picture : {queen, king}) {
    if (std::ranges::count(next, picture, &Card::value) > 2) {
      const auto last = std::ranges::find(next.rbegin(), next.rend(), picture, &Card::value);
      // A card of kind `Normal` can't bring back a Jack or add another picture.
      Exchange(stock, *last, [](Card other) { return KindOf(other) == Kind::Normal; });
    }
  }
  table.cards = Draw(stock);
  events.push_back(TableLaid{table.cards});
}

std::vector<Move> Game::LegalMoves(int seat) const {
  std::vector<Move> moves;
  if (seat != table.turn) return moves;
  if (table.phase == Phase::Play) {
    for (Card card : hands[seat]) moves.push_back(PlayCard{card});
  } else if (table.phase == Phase::Choose) {
    // The last card is the one just played, which can't be part of its own capture.
    const Cards others(table.cards.begin(), table.cards.end() - 1);
    for (Cards& cards : GetChoices(table.cards.back(), others)) moves.push_back(TakeCards{std::move(cards)});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  const auto* taken = std::get_if<TakeCards>(&move);
  return std::ranges::any_of(LegalMoves(seat), [&](const Move& legal) {
    const auto* choice = std::get_if<TakeCards>(&legal);
    // A player may tap the cards in any order, so a capture is compared as a set.
    return taken && choice ? std::ranges::is_permutation(taken->cards, choice->cards) : legal == move;
  });
}

Events Game::Apply(int seat, const Move& move) {
  // Checked before anything changes, so a refused move leaves the game as it was.
  if (!IsLegal(seat, move)) throw Error("Four Stones: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(seat, known, events); }, move);
  return events;
}

Events Game::ForgoChoice() {
  if (table.phase != Phase::Choose) throw Error("Four Stones: nobody chooses");
  Events events;
  EndTurn(events);
  return events;
}

void Game::Do(int seat, const PlayCard& move, Events& events) {
  // Must come before the card is laid down, or a King would find itself on the table and take
  // itself.
  const std::vector<Cards> captures = GetPossibilities(move.card, table.cards);
  std::erase(hands[seat], move.card);
  table.cards.push_back(move.card);
  events.push_back(CardPlayed{seat, move.card});
  if (captures.size() > 1) {
    // The turn stays with this seat, and the played card stays last on the table, where
    // `LegalMoves` and `TakeCards` look for it.
    table.phase = Phase::Choose;
  } else if (captures.size() == 1) {
    Do(seat, TakeCards{captures.front()}, events);
  } else {
    EndTurn(events);
  }
}

void Game::Do(int seat, const TakeCards& move, Events& events) {
  // The played card goes first: the Soor test below and the `CardsTaken` event rely on that.
  Cards taken{table.cards.back()};
  taken.insert(taken.end(), move.cards.begin(), move.cards.end());
  std::erase_if(table.cards, [&](Card card) { return std::ranges::find(taken, card) != taken.end(); });

  Won& won = table.won[TeamOf(seat)];
  won.cards.insert(won.cards.end(), taken.begin(), taken.end());
  if (table.IsLastSet()) table.lastWinner = seat;
  if (table.cards.empty() && !table.IsLastSet() && taken.front().value != jack) {
    ++won.soors;
    events.push_back(Soor{seat});
  }
  events.push_back(CardsTaken{seat, std::move(taken)});
  EndTurn(events);
}

void Game::EndTurn(Events& events) {
  table.phase = Phase::Play;
  table.turn = table.NextSeat(table.turn);
  // With two players the other two hands stay empty, so this holds for both table sizes.
  if (!std::ranges::all_of(hands, &Cards::empty)) return;
  if (table.IsLastSet()) {
    EndRound(events);
  } else {
    // Raised before dealing, because `SetStarted` reports the new number and whether it is the
    // last set.
    ++table.set;
    DealHands(events);
  }
}

void Game::EndRound(Events& events) {
  if (!table.cards.empty()) {
    Cards& won = table.won[TeamOf(table.lastWinner)].cards;
    won.insert(won.end(), table.cards.begin(), table.cards.end());
    // These cards bypass `Do`, so clearing the table here never counts as a Soor.
    events.push_back(CardsTaken{table.lastWinner, std::move(table.cards)});
    table.cards.clear();
  }
  const RoundEnded ended{{CalculateScore(table.won[0]), CalculateScore(table.won[1])}};
  for (int team : {0, 1}) table.points[team] += ended.scores[team];
  events.push_back(ended);

  if (table.round >= settings.rounds) {
    table.phase = Phase::Over;
    const auto [a, b] = table.points;
    // Equal totals leave the winner empty: 12:12 is a draw, 12:9 gives team 0.
    events.push_back(GameOver{a == b ? std::nullopt : std::optional(a > b ? 0 : 1)});
    return;
  }
  table.phase = Phase::Deal;
  ++table.round;
  table.set = 1;
  table.hakem = table.turn = table.NextSeat(table.hakem);
}

std::string ToString(const Game& game) {
  const Table& table = game.table;
  std::string text = "round " + std::to_string(table.round) + ", set " + std::to_string(table.set) + ", points " +
                     std::to_string(table.points[0]) + ":" + std::to_string(table.points[1]) + ", hakem " +
                     std::to_string(table.hakem) + ", turn " + std::to_string(table.turn) +
                     "\ntable: " + ToString(table.cards);
  for (int seat = 0; seat < table.seats; ++seat) {
    text += "\nseat " + std::to_string(seat) + ": " + ToString(game.hands[seat]);
  }
  for (const Won& won : table.won) text += "\nwon: " + ToString(won.cards) + ", soors " + std::to_string(won.soors);
  return text + "\nstock: " + ToString(game.stock) + "\n";
}

}  // namespace veloria::rules::fourstones
