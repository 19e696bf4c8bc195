/*
 * Runs one game of Shelem as a state machine whose whole state lies in `table`, `hands` and
 * `tableCards`. `Deal` opens a hand; after that, `Apply` checks each move against `LegalMoves` and
 * passes it to the `Do` overload for its type. Bidding leads to putting four cards away, then to
 * the tricks, and the last trick either ends the game or makes the table ready for another `Deal`.
 * Each step appends to one list of events, so their order is the order in which things happened.
 */
#include "games/shelem/rules/Game.h"

#include "base/Error.h"

namespace veloria::rules::shelem {

int CalculateCardScore(Card card) { return card.value == 5 ? 5 : card.value == 10 || card.value == ace ? 10 : 0; }

int CalculateRoundScore(const Cards& cards) {
  // The trick itself counts 5, so a trick with a ten and a five brings 5 + 10 + 5 = 20.
  int score = 5;
  for (Card card : cards) score += CalculateCardScore(card);
  return score;
}

HandEnded CalculateHandScore(const std::array<int, 2>& taken, int hakem, int bid, bool haveYasa) {
  const int team = TeamOf(hakem);
  HandEnded hand{team, bid, ScoreType::Positive, taken, taken};
  // With a bid of 120 and 80 points taken, the result is -240 with Yasa and -120 without. Exactly
  // 85 points is still a plain miss.
  if (taken[team] < bid) {
    const bool yasa = haveYasa && taken[team] < 85;
    hand.type = yasa ? ScoreType::Yasa : ScoreType::Negative;
    hand.results[team] = yasa ? -2 * bid : -bid;
  }
  return hand;
}

Cards DeckOf(const DeckOrder& order, int firstSeat) {
  Cards deck;
  // Rotates the first 48 positions: with `firstSeat` 1, card 0 comes from position 12 and card 36
  // wraps to position 0. The last four stay in place for the table.
  for (int i = 0; i < deckSize; ++i) deck.push_back(Card::At(order.at(i < 48 ? (12 * firstSeat + i) % 48 : i)));
  return deck;
}

Events Game::Deal(const Cards& deck, int firstSeat) {
  if (table.phase != Phase::Deal || deck.size() != deckSize) throw Error("Shelem: no deal now, or not a whole deck");
  const std::array<int, 2> totals = table.totalScores;
  // Resetting the whole table drops the old bid, passes, hakem and trump; only the totals are
  // carried over.
  table = {};
  table.totalScores = totals;
  table.phase = Phase::Obligation;
  table.turn = firstSeat;

  Events events;
  auto next = deck.begin();
  for (int i = 0, seat = firstSeat; i < 4; ++i, seat = table.NextSeat(seat), next += 12) {
    hands[seat].assign(next, next + 12);
    events.push_back(CardsDealt{seat, hands[seat]});
  }
  tableCards.assign(next, deck.end());
  return events;
}

std::vector<Move> Game::LegalMoves(int seat) const {
  std::vector<Move> moves;
  // The hakem's 16 cards are the longest list; bidding offers at most 15 moves, a pass and 100 to
  // 165.
  moves.reserve(16);
  if (seat != table.turn) return moves;
  if (table.phase == Phase::Obligation) {
    moves.push_back(Obligate{0});
    for (int value = std::max(100, table.bid + 5); value <= shelemBid; value += 5) moves.push_back(Obligate{value});
  } else if (table.phase == Phase::SelectFourCard) {
    for (Card card : hands[seat]) moves.push_back(RemoveCard{card});
  } else if (table.phase == Phase::PlayCard) {
    for (Card card : LegalCards(hands[seat], table.trick)) moves.push_back(PlayCard{card});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  const std::vector<Move> moves = LegalMoves(seat);
  return std::ranges::find(moves, move) != moves.end();
}

Events Game::Apply(int seat, const Move& move) {
  if (!IsLegal(seat, move)) throw Error("Shelem: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(seat, known, events); }, move);
  return events;
}

void Game::Do(int seat, const Obligate& move, Events& events) {
  events.push_back(Obligated{seat, move.value});
  // The order matters: everybody is marked as passed, then the next line takes the bidder out
  // again, which leaves exactly three passes and ends the bidding.
  if (move.value == shelemBid) table.passed.fill(true);
  table.passed[seat] = move.value == 0;
  if (move.value > 0) table.bid = move.value;

  const bool allButOne = std::ranges::count(table.passed, true) == 3;
  // Three passes without a bid are enough, so the fourth player isn't asked.
  if (allButOne && table.bid == 0) {
    table.phase = Phase::Deal;
    events.push_back(Redealt{});
    return;
  }
  // At least one seat hasn't passed, so this ends. After three passes it stops at the highest
  // bidder, even if that is the seat that has just moved.
  do {
    table.turn = table.NextSeat(table.turn);
  } while (table.passed[table.turn]);
  if (allButOne) GiveTableCardsToHakem(events);
}

void Game::GiveTableCardsToHakem(Events& events) {
  table.hakem = table.turn;
  table.phase = Phase::SelectFourCard;
  Cards& hand = hands[table.turn];
  hand.insert(hand.end(), tableCards.begin(), tableCards.end());
  events.push_back(TableCardsTaken{table.turn, table.bid, std::move(tableCards)});
  // A moved-from vector has no guaranteed content, so it is emptied explicitly.
  tableCards.clear();
}

void Game::Do(int seat, const RemoveCard& move, Events& events) {
  std::erase(hands[seat], move.card);
  table.played.push_back({seat, move.card});
  events.push_back(CardRemoved{seat, move.card});
  // The turn stays with the hakem, who puts away four cards in a row and then leads.
  if (table.played.size() < 4) return;

  Cards removed;
  for (const Play& play : table.played) removed.push_back(play.card);
  events.push_back(TrickTaken{seat});
  TakePoints(seat, removed, events);
  table.phase = Phase::PlayCard;
}

void Game::Do(int seat, const PlayCard& move, Events& events) {
  // Must come first, because the trump is dereferenced below.
  if (!table.trump) {
    table.trump = static_cast<Trump>(move.card.suit);
    events.push_back(TrumpChosen{seat, *table.trump});
  }
  std::erase(hands[seat], move.card);
  const CardPlayed played = table.Put(seat, move.card);
  events.push_back(played);
  if (played.kind == PlayKind::Lead && IsTrump(move.card, *table.trump)) table.memory[seat].needHokm = true;

  table.turn = table.NextSeat(seat);
  if (table.trick.size() < 4) return;
  Cards cards;
  for (const Play& play : table.trick) cards.push_back(play.card);
  const TrickTaken taken = table.TakeTrick();
  events.push_back(taken);
  table.turn = taken.seat;
  TakePoints(taken.seat, cards, events);
  // Everyone plays one card per trick, so when the last player's hand is empty, all are.
  if (hands[seat].empty()) EndHand(events);
}

void Game::TakePoints(int seat, const Cards& cards, Events& events) {
  const int points = CalculateRoundScore(cards);
  table.roundScores[TeamOf(seat)] += points;
  events.push_back(PointsTaken{TeamOf(seat), points});
}

void Game::EndHand(Events& events) {
  const HandEnded hand = CalculateHandScore(table.roundScores, *table.hakem, table.bid, settings.haveYasa);
  events.push_back(hand);
  auto& [a, b] = table.totalScores;
  a += hand.results[0];
  b += hand.results[1];

  // If both teams reach the limit in the same hand, the higher total wins, and equal totals are a
  // draw.
  const bool isWon = std::max(a, b) >= settings.winCondition;
  const bool isFarAhead = settings.haveScoreDifference && std::abs(a - b) >= settings.winCondition;
  table.phase = isWon || isFarAhead ? Phase::Over : Phase::Deal;
  if (table.phase != Phase::Over) return;
  events.push_back(GameOver{.team = a == b ? std::nullopt : std::optional(a > b ? 0 : 1), .isByDifference = !isWon});
}

std::string ToString(const Game& game) {
  const Table& table = game.table;
  const auto pair = [](const std::array<int, 2>& of) { return std::to_string(of[0]) + ":" + std::to_string(of[1]); };
  std::string text = "total " + pair(table.totalScores) + ", hand " + pair(table.roundScores) + ", bid " +
                     std::to_string(table.bid) + (table.hakem ? " by " + std::to_string(*table.hakem) : "") +
                     ", turn " + std::to_string(table.turn) + ", trump " +
                     (table.trump ? ToString(*table.trump) : "open") + "\ntable:";
  for (const Play& play : table.trick) text += " " + std::to_string(play.seat) + "-" + ToString(play.card);
  for (int seat = 0; seat < 4; ++seat) text += "\nseat " + std::to_string(seat) + ": " + ToString(game.hands[seat]);
  return text + "\n";
}

}  // namespace veloria::rules::shelem
