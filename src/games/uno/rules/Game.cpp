/*
 * Carries out the rules of Uno on the shared state of shedding games. Apply tests a move against
 * LegalMoves, then sends it to the Do function for its type. These functions change the hands,
 * phase and turn, and append what happened to the events that Apply returns.
 */
#include "games/uno/rules/Game.h"

namespace veloria::rules::uno {

std::string ToString(Card card) {
  constexpr const char* actions[] = {"S", "+2", "B", "C", "+4"};
  const std::string color(1, "YRGBK"[static_cast<int>(card.color)]);
  // The order of `actions` must follow the constants from switchTurn on: a red +2 has the value
  // 11, and 11 - 10 = 1 gives "R+2".
  return color + (card.value < switchTurn ? std::to_string(card.value) : actions[card.value - switchTurn]);
}

bool CheckCard(Card card, Card toMatch) {
  return card.color == toMatch.color || card.value == toMatch.value || card.color == Color::Black;
}

Cards LegalCards(Cards hand, Card toMatch) {
  std::erase_if(hand, [&](Card card) { return !CheckCard(card, toMatch); });
  return hand;
}

bool Game::CheckHand(int seat) const {
  return std::ranges::any_of(hands[seat], [this](Card card) { return CheckCard(card, table.toMatch); });
}

Events Game::Deal(Cards deck, int firstSeat, Direction direction) {
  Events events;
  DealCards(std::move(deck), firstSeat, direction, [](Card card) { return card.color != Color::Black; }, events);
  return events;
}

std::vector<Move> Game::LegalMoves(int seat) const {
  std::vector<Move> moves;
  if (seat != table.turn) return moves;
  moves.reserve(16);
  if (table.phase == Phase::Play) {
    for (Card card : hands[seat]) {
      if (CheckCard(card, table.toMatch)) moves.push_back(PlayCard{card});
    }
    // Drawing is offered only when nothing fits, so a player who can play has to play.
    if (moves.empty()) moves.push_back(TakeCard{});
  } else if (table.phase == Phase::ChooseSuit) {
    for (Color color : {Color::Yellow, Color::Red, Color::Green, Color::Blue}) moves.push_back(ChooseColor{color});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  const std::vector<Move> moves = LegalMoves(seat);
  // Cards are compared with their index too, so a move must name the very card in the hand, even
  // among equal Black cards.
  return std::ranges::find(moves, move) != moves.end();
}

Events Game::Apply(int seat, const Move& move, Random& random) {
  // The Do functions don't test the move themselves, so this check must come before them.
  if (!IsLegal(seat, move)) throw Error("Uno: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  std::visit([&](const auto& known) { Do(seat, known, random, events); }, move);
  return events;
}

void Game::Do(int seat, const PlayCard& move, Random& random, Events& events) {
  Put(seat, move.card, events);
  // A winning last card has no effect: nobody draws, and the phase must stay Over instead of
  // becoming ChooseSuit.
  if (table.phase == Phase::Over) return;
  switch (move.card.value) {
    case switchTurn:
      // The direction must change before the next seat is looked up, or the turn would go the old
      // way.
      Reverse(events);
      table.turn = table.NextSeat(seat);
      break;
    case plusTwo:
      PassPenalty(seat, random, events);
      // This counts on from table.turn, not from `seat`, because a row of +2 cards can carry the
      // penalty further. If seat 0 and seat 1 both play +2, seat 2 draws four and seat 3 is next.
      if (table.phase != Phase::Over) table.turn = table.NextSeat(table.turn);
      break;
    case ban:
      SkipNext(seat, events);
      break;
    case plusFour:
      Take(table.NextSeat(seat), 4, random, events);
      [[fallthrough]];
    case changeColor:
      // The turn stays with this seat, so that LegalMoves offers it the colors. It moves on when
      // the color is named.
      table.phase = Phase::ChooseSuit;
      break;
    default:
      table.turn = table.NextSeat(seat);
  }
}

void Game::Do(int seat, const TakeCard&, Random& random, Events& events) {
  Take(seat, 1, random, events);
  table.turn = table.NextSeat(seat);
}

void Game::Do(int seat, const ChooseColor& move, Random&, Events& events) {
  table.phase = Phase::Play;
  // Only the color is replaced. After a +4 and the choice of Green, the value to match is still
  // 14, which no colored card has, so green and Black cards fit.
  table.toMatch.color = move.color;
  table.turn = table.NextSeat(seat);
  events.push_back(ColorChosen{seat, move.color});
}

}  // namespace veloria::rules::uno
